#pragma once

#include "features/bag/BagTabs.h"
#include "widgets/popups/QuantityPopup.h"

namespace plorx {

class GridView;

// What the player holds, in four tabs, and what he can do with the selected entry. Its popups are
// its children, and go with it.
class BagLayer : public Screen {
 public:
  // It opens on that item with its obtain ways, if he still holds it.
  explicit BagLayer(int preselectedItem = 0);

 private:
  // A piece's key may equal an item's id.
  struct Key {
    int number = 0;
    bool isPiece = false;
    friend bool operator==(const Key&, const Key&) = default;
  };
  static Key keyOf(const ItemDataUnit& entry);
  // Null once it is gone.
  const ItemDataUnit* selected() const;
  // -1 when the tab does not list it.
  int indexOf(Key key) const;

  void chooseTab(BagTab tab);
  void showEntries();
  void showCell(const View& cell, const ItemDataUnit& entry);
  void refresh();
  void select(Key key);
  void showDetail();
  void showEmptySigns();
  void offer(const View& button, int action);

  void act(int action);
  void use(const ItemDataUnit& item);
  void askQuantity(QuantityPopup::Mode mode, int itemId);
  void spend(QuantityPopup::Mode mode, int itemId, int count, int choice = 0);
  void onSpent(QuantityPopup::Mode mode);

  Ref<GridView> m_grid;
  BagTab m_tab = BagTab::All;
  ItemData::Items m_entries;
  Key m_selected;
  Weak<QuantityPopup> m_quantity;
};

}  // namespace plorx
