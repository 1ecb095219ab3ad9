#pragma once

#include <functional>
#include <string>

#include "engine/controls/Panel.h"
#include "ui/View.h"

namespace plorx {

// A cell with a frame of its own for each quality, all in one layout, and a note that stays for a
// moment after the finger has left.
class CommonItemIcon : public Panel {
 public:
  CommonItemIcon();
  static Ref<CommonItemIcon> create() { return make<CommonItemIcon>(); }

  void setItemImgAndFrame(const std::string& picture, int itemType, int quality, int element);
  void setItemNum(int count);
  void setItemName(const std::string& name);
  // `pressed` runs first.
  void setItemClickCB(std::string name, std::string intro, std::function<void()> pressed = {});
  void removeItemlayout();

 protected:
  Ref<Node> newOfSameKind() const override;

 private:
  const View ui{*this};

  void showNote();
  void fadeNote();

  std::string item_name, item_intro;
  Ref<Node> m_note;
};

}  // namespace plorx
