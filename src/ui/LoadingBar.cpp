/*
 * Climbs a counter frame by frame and shows it as a percentage on the bar. step() first reports a
 * changed value, then looks for the end, then climbs, so each new value is shown in the next step.
 */
#include "ui/LoadingBar.h"

#include "engine/base/Guard.h"
#include "engine/controls/ProgressBar.h"

namespace plorx {

void LoadingBar::begin(ProgressBar& bar) {
  if (m_bar) return;
  m_bar = &bar;
  bar.schedule("loading bar", [this](double) { step(); });
}

void LoadingBar::setMaxValue(int maximum) {
  m_ended = false;
  m_maximum = maximum;
  show();
}

void LoadingBar::startProgressFromTo(int from, int to) {
  m_value = m_shown = from;
  show();
  m_target = to;
  m_ended = false;
  m_running = true;
}

int LoadingBar::getPercentage() const {
  if (m_maximum <= 0) throw ScriptError("最大值不能为0");
  // Rounds down: 2 of 3 gives 66.
  return m_value * 100 / m_maximum;
}

void LoadingBar::show() const { m_bar->setPercent(static_cast<float>(getPercentage())); }

void LoadingBar::step() {
  // Holds the bar to the end of the step, since a listener may drop it.
  const Ref<ProgressBar> living(m_bar);
  if (m_value != m_shown) {
    m_shown = m_value;
    if (const auto call = m_onChanged) call(getPercentage());
    show();
  }
  if (!m_ended && m_target > 0 && m_value > m_target) {
    m_ended = true;
    m_running = false;
    if (const auto call = m_onEnded) call();
  }
  if (m_running) ++m_value;
}

}  // namespace plorx
