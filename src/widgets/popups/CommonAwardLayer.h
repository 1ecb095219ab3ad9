#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "ui/dialogs/Dialog.h"

namespace plorx {

class Button;
class ItemIcon;

struct AwardItemStruct {
  int item_id, item_count;
};

// Shows a set of items with a glow and one button: those just received, with the claim's sound and
// before a new team level, or those that can be. Fill it, call reloadData() once, then put it on
// the screen.
class CommonAwardLayer : public Dialog {
 public:
  enum Type { eLINGQU, eYULAN };  // received; to be received

  CommonAwardLayer();
  static Ref<CommonAwardLayer> create() { return make<CommonAwardLayer>(); }

  void setType(Type type) { m_type = type; }
  void appendAwardItem(AwardItemStruct item) { m_items.push_back(item); }
  void reloadData();

  // Runs before the popup goes.
  void setBtnClickCallback(Callback<> clicked) { m_clicked = std::move(clicked); }
  Button& getSureBtn() const;
  void setTitleTexture(std::string_view picture);
  // A line below the title, such as what the items are for.
  void setNote(const std::string& note);
  // The luck in force on the exploration board: 0 none, 1 bad, 2 good.
  void setBuffStatus(int status);

 private:
  void showInPlaces(const std::vector<Ref<ItemIcon>>& icons);
  void showInRows(const std::vector<Ref<ItemIcon>>& icons);
  void addEffects();

  Type m_type = eLINGQU;
  std::vector<AwardItemStruct> m_items;
  Callback<> m_clicked;
};

}  // namespace plorx
