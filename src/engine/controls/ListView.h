#pragma once

#include <vector>

#include "engine/controls/ScrollView.h"

namespace plorx {

// Puts its items one after the other, centred across the list. For some dozens of them; a long list
// is a CellTable.
class ListView : public ScrollView {
 public:
  // Points between two items.
  void setGap(float gap);

  void addItem(Ref<Node> item) { insertItem(items(), std::move(item)); }
  void insertItem(int index, Ref<Node> item);
  // Filled again in the same frame, the list stays where it was scrolled to: what it shows has only
  // changed. For other things to see it jumps to the top.
  void removeAllItems();
  int items() const { return static_cast<int>(m_items.size()); }
  // Null beyond the last.
  Node* item(int index) const;
  int indexOf(const Node& item) const;
  // Sets every item in its place, after one of them has changed its size or left by itself.
  void arrange();
  void setContentSize(Size size) override;

 protected:
  Ref<Node> newOfSameKind() const override { return make<ListView>(); }
  void copyLooks(const Node& from) override;

 private:
  void comeBack();

  std::vector<Ref<Node>> m_items;
  float m_gap = 0;
  Vec2 m_emptiedAt;  // distance from the top left
  double m_emptiedTime = -1;
};

}  // namespace plorx
