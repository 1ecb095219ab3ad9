/*
 * Puts view-sized pages side by side, so that page n is shown at offset -n times the width.
 * Changes of the current page go through turnTo(), which keeps the number in range and tells the
 * handler; scrollToPage() then glides there and jumpToPage() moves at once. At the end of a touch
 * landing() picks the page.
 */
#include "engine/controls/PageView.h"

#include <algorithm>

#include "engine/base/Guard.h"

namespace plorx {

namespace {
// A flick turns the page, however short its way was.
constexpr float kFlickSpeed = 300;
// So does a notch of the wheel, or as much on a touchpad.
constexpr float kRollDistance = 40;
}  // namespace

void PageView::insertPage(int index, Ref<Node> page) {
  if (index < 0 || index > pages()) {
    throw ScriptError(name() + ": no place for a page " + std::to_string(index));
  }
  inner().addChild(page);
  m_pages.insert(m_pages.begin() + index, std::move(page));
  arrange();
}

void PageView::removeAllPages() {
  for (const Ref<Node>& gone : std::exchange(m_pages, {})) gone->removeFromParent();
  arrange();
}

Node* PageView::page(int index) const {
  return index < 0 || index >= pages() ? nullptr : m_pages[static_cast<size_t>(index)].get();
}

void PageView::arrange() {
  const Size view = contentSize();
  setInnerSize({view.width * static_cast<float>(pages()), view.height});
  for (int i = 0; i < pages(); ++i) {
    Node& page = *m_pages[static_cast<size_t>(i)];
    page.setContentSize(view);
    page.setAnchor({0, 0});
    page.setPosition(offsetOf(i) * -1);
  }
  // Also brings m_current back into range after pages have gone.
  jumpToPage(m_current);
}

void PageView::setContentSize(Size size) {
  ScrollView::setContentSize(size);
  arrange();
}

void PageView::turnTo(int index) {
  const int page = std::clamp(index, 0, std::max(0, pages() - 1));
  if (std::exchange(m_current, page) == page) return;
  callBack(m_onTurn, page);
}

void PageView::scrollToPage(int index) {
  turnTo(index);
  scrollToOffset(offsetOf(m_current));
}

void PageView::jumpToPage(int index) {
  turnTo(index);
  m_wayLeft = 0;
  setOffset(offsetOf(m_current));
}

void PageView::touched(TouchEvent event, Touch& touch) {
  if (event == TouchEvent::Began) m_wayLeft = offset().x - offsetOf(m_current).x;
  ScrollView::touched(event, touch);
}

// Whoever takes hold of a page that is still on its way goes on from there: the next flick counts.
std::optional<Vec2> PageView::landing(Vec2 velocity) {
  const float width = contentSize().width;
  if (pages() == 0 || width <= 0) return std::nullopt;
  // m_wayLeft takes out the way that was still to go at the press. At width 400, page 2 caught at
  // -700 leaves 100; dragged to -760 it gives 860 / 400 = 2.15, which rounds to 2, while a flick
  // to the left makes it 3.
  const float pagesAway = (m_wayLeft - offset().x) / width;
  int next = static_cast<int>(std::lround(pagesAway));
  if (velocity.x < -kFlickSpeed) next = static_cast<int>(std::floor(pagesAway)) + 1;
  if (velocity.x > kFlickSpeed) next = static_cast<int>(std::ceil(pagesAway)) - 1;
  turnTo(std::clamp(next, m_current - 1, m_current + 1));
  return offsetOf(m_current);
}

void PageView::roll(Vec2 by) {
  // Rolls during a turn are dropped, so they do not turn further pages.
  if (moving()) return;
  m_rolled += by.x;
  if (std::abs(m_rolled) < kRollDistance) return;
  scrollToPage(m_current + (std::exchange(m_rolled, 0) < 0 ? 1 : -1));
}

void PageView::copyLooks(const Node& from) {
  ScrollView::copyLooks(from);
  m_pages = inner().children();
  arrange();
}

}  // namespace plorx
