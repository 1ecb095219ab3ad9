/*
 * Draws a fighter's HP as two bars over a background picture, both sliding to each new value, the
 * trailing one more slowly. The front bar is added last, to lie on top. The slides run on the
 * parent node, so a new value can stop both, and a running fade, at once.
 */
#include "battle/fighters/HpBar.h"

#include "engine/controls/ProgressBar.h"

namespace plorx {

namespace {

// In percent a second.
constexpr double kTrailingSpeed = 80, kFrontSpeed = 100;

ActionRef slide(ProgressBar& bar, float percent, double seconds) {
  return action::custom(seconds, [&bar, from = bar.percent(), percent](Node&, float share) {
    bar.setPercent(std::lerp(from, percent, share));
  });
}

}  // namespace

HpBar::HpBar(bool ownSide, float percent) {
  setName("hp_bar");
  showPicture("qx_renwuxuetd.png");
  m_trailing = &addBar("qx_renwuxuetiao3.png", percent);
  m_front = &addBar(ownSide ? "qx_renwuxuetiao1.png" : "qx_renwuxuetiao2.png", percent);
}

ProgressBar& HpBar::addBar(std::string_view picture, float percent) {
  const Ref<ProgressBar> bar = make<ProgressBar>();
  bar->setFillPicture(picture);
  bar->setPosition(contentSize().width / 2, contentSize().height / 2);
  bar->setPercent(percent);
  addChild(bar);
  return *bar;
}

void HpBar::show(float percent) {
  stopAllActions();
  setOpacity(255);
  // Both times come from the trailing bar's distance: from 100 to 60 the front takes 0.4 seconds
  // and the trail 0.5.
  const double distance = std::abs(percent - m_trailing->percent());
  runAction(slide(*m_front, percent, distance / kFrontSpeed));
  const ActionRef trail = slide(*m_trailing, percent, distance / kTrailingSpeed);
  runAction(percent > 0 ? trail : action::sequence({trail, action::fadeOut(0.2)}));
}

void HpBar::setCaptions(const std::vector<Ref<Node>>& captions) {
  if (m_captions) m_captions->removeFromParent();
  m_captions = make<Node>();
  float width = 0;
  for (const Ref<Node>& caption : captions) {
    caption->setAnchor({0, 0.5f});
    caption->setPosition(width, 0);
    m_captions->addChild(caption);
    width += caption->contentSize().width;
  }
  // Centres the row: 60 of captions over a width of 100 start at 20.
  m_captions->setPosition((contentSize().width - width) / 2, 20);
  addChild(m_captions);
}

}  // namespace plorx
