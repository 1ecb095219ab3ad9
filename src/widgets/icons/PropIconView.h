#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/controls/Panel.h"
#include "ui/View.h"

namespace plorx {

// A bare cell of an item: picture, frame and count. It shows no tip and no element.
class PropIconView : public Panel {
 public:
  // In place of an item's id.
  enum : int { ID_EMPTY_SUIPIAN = 253, ID_EMPTY_ITEM, ID_RANDOM_ITEM };

  PropIconView() : PropIconView(1, "ui/icon/headIcon/img_dawupinkuang_") {}
  static Ref<PropIconView> create() { return make<PropIconView>(); }

  void setData(int id, int count);
  int getId() const { return m_id; }
  void setCount(int count);
  void setNumVisible(bool visible);
  void setIconSelect(bool selected);
  void setEquipDress(bool worn);
  void setClickCallback(std::function<void(PropIconView&)> clicked);
  // The same, and the cell grows a little while it is held.
  void setTouchCallback(std::function<void(PropIconView&)> ended);

 protected:
  const View ui{*this};

  Ref<Node> newOfSameKind() const override { return emptied(make<PropIconView>()); }
  void copyLooks(const Node& from) override;
  // A clone gets its nodes from the cell that it copies.
  static Ref<Node> emptied(const Ref<PropIconView>& cell);
  // `unknownFrame` is the quality in whose frame an item stands that is not known yet.
  PropIconView(int unknownFrame, std::string_view fragmentFrames);

 private:
  int m_unknownFrame, m_id = 0;
  std::string_view m_fragmentFrames;
};

// The same in the frames of a mail's attachments, with a name.
class PropsIcon : public PropIconView {
 public:
  PropsIcon() : PropIconView(2, "ui/icon/itemIcon/ty_suipiankuang") {}
  static Ref<PropsIcon> create() { return make<PropsIcon>(); }

  void setData(int id, int count, const std::string& name);

 protected:
  Ref<Node> newOfSameKind() const override { return emptied(make<PropsIcon>()); }
};

}  // namespace plorx
