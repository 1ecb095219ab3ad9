/*
 * Lays items out in a row or column inside the scrolling content. Changes of the list go through
 * arrange(), which drops items that have left, sizes the content and places the rest.
 * removeAllItems() notes the scroll position and the time, and insertItem() restores that position
 * through comeBack() while the time is still the same.
 */
#include "engine/controls/ListView.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/scene/Director.h"

namespace plorx {

void ListView::setGap(float gap) {
  m_gap = gap;
  arrange();
}

void ListView::insertItem(int index, Ref<Node> item) {
  if (index < 0 || index > items()) {
    throw ScriptError(name() + ": no place " + std::to_string(index) + " in the list");
  }
  inner().addChild(item);
  m_items.insert(m_items.begin() + index, std::move(item));
  arrange();
  if (m_emptiedTime >= 0) comeBack();
}

void ListView::removeAllItems() {
  if (m_items.empty()) return;
  // Distance from the top: offset -150 with a minimum of -200 notes 50, and a refilled list with
  // minimum -300 returns to -250.
  m_emptiedAt = offset() - Vec2{0, minOffset().y};
  m_emptiedTime = Director::get().time();
  for (const Ref<Node>& gone : std::exchange(m_items, {})) gone->removeFromParent();
  arrange();
}

void ListView::comeBack() {
  if (m_emptiedTime == Director::get().time()) {
    setOffset(m_emptiedAt + Vec2{0, minOffset().y});
  } else {
    m_emptiedTime = -1;
  }
}

Node* ListView::item(int index) const {
  return index < 0 || index >= items() ? nullptr : m_items[static_cast<size_t>(index)].get();
}

int ListView::indexOf(const Node& item) const {
  const auto it = std::ranges::find(m_items, &item, &Ref<Node>::get);
  return it == m_items.end() ? -1 : static_cast<int>(it - m_items.begin());
}

void ListView::arrange() {
  std::erase_if(m_items, [this](const Ref<Node>& item) { return item->parent() != &inner(); });
  const bool across = direction() == Direction::Horizontal;
  // Starts one gap short, so that heights 20 and 30 with gap 5 make 55.
  float length = items() > 0 ? -m_gap : 0;
  for (const Ref<Node>& item : m_items) {
    const Rect box = item->getBoundingBox();
    length += m_gap + (across ? box.width : box.height);
  }
  setInnerSize(across ? Size{length, 0} : Size{0, length});

  // setInnerSize() may have made the content as large as the view, so its size is read back.
  const Size inner = this->inner().contentSize();
  float at = across ? 0 : inner.height;
  for (const Ref<Node>& item : m_items) {
    const Rect box = item->getBoundingBox();
    const Vec2 corner = across ? Vec2{at, (inner.height - box.height) / 2}
                               : Vec2{(inner.width - box.width) / 2, at - box.height};
    item->setPosition(item->position() + corner - Vec2{box.x, box.y});
    at += across ? box.width + m_gap : -box.height - m_gap;
  }
}

void ListView::setContentSize(Size size) {
  ScrollView::setContentSize(size);
  arrange();
}

void ListView::copyLooks(const Node& from) {
  ScrollView::copyLooks(from);
  m_gap = static_cast<const ListView&>(from).m_gap;
  // The base has cloned the content, so the items are its new children.
  m_items = inner().children();
  arrange();
}

}  // namespace plorx
