/*
 * Puts a table list in the place of a layout's scroll view and measures its rows. replace() takes
 * over the placeholder's name, size, position and depth, and setTableItem() lifts the sample node
 * out of the layout as the measure for rows.
 */
#include "ui/TableView.h"

#include "engine/base/Guard.h"
#include "ui/MaskLayer.h"

namespace plorx {

TableList::TableList() = default;
TableList::~TableList() = default;

void TableList::replace(ScrollView& placeholder, Node& sample, Direction direction, bool mask) {
  Node* parent = placeholder.parent();
  // Tested before anything is changed, so a failed call leaves the layout as it was.
  if (!parent) throw ScriptError("scroll parent not nil");
  setTableItem(sample);
  setName(placeholder.name());
  setDirection(direction);
  setContentSize(placeholder.contentSize());
  const Rect place = placeholder.getBoundingBox();
  setPosition(place.x, place.y);
  setGlobalZ(placeholder.globalZ());
  // The placeholder marks the place among the siblings, so it is removed last. The mask is made
  // once the list has its final size and position, and goes above it.
  parent->addChildAbove(this, placeholder);
  if (mask) {
    m_mask = MaskLayer::around(*this);
    m_mask->setGlobalZ(globalZ());
    parent->addChildAbove(m_mask, *this);
  }
  placeholder.removeFromParent();
}

void TableList::setTableItem(Node& sample) {
  m_sample = &sample;
  m_sample->removeFromParent();
  m_sample->setAnchor({0, 0});
  m_sample->setPosition(0, 0);
  m_sample->setVisible(true);
}

// The gap is part of the row: a sample of 100 by 40 with a spacing of {0, 5} gives 100 by 45.
Size TableList::sizeOf(int row) const {
  const Size size = itemSizeCallback_ ? itemSizeCallback_(row) : m_sample->contentSize();
  return {size.width + m_spacing.x, size.height + m_spacing.y};
}

// Counts in sample sizes and does not ask itemSizeCallback_. With rows of 40 and a gap of 5, 3
// items change the offset by -135; a negative number goes the other way.
void TableList::scrollItemOffset(int items) {
  const Size sample = m_sample->contentSize();
  const auto count = static_cast<float>(items);
  const bool horizontal = direction() == Direction::Horizontal;
  const Vec2 by = horizontal ? Vec2{count * (sample.width + m_spacing.x), 0}
                             : Vec2{0, count * (sample.height + m_spacing.y)};
  scrollToOffset(offset() - by);
}

}  // namespace plorx
