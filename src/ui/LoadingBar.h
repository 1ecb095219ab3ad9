#pragma once

#include <functional>

namespace plorx {

class ProgressBar;

// Drives a bar by whole steps of a maximum. While it runs it climbs one step a frame and ends when
// it has passed its target. QKUI::bindLoadingBar() makes it; it ends when the bar leaves the stage.
class LoadingBar {
 public:
  void begin(ProgressBar& bar);

  void setMaxValue(int maximum);
  void setValue(int value) { m_value = value; }
  void startProgressFromTo(int from, int to);
  int getPercentage() const;

  void setOnValueChangedListener(std::function<void(int percent)> call) {
    m_onChanged = std::move(call);
  }
  void setOnProgressEndedListener(std::function<void()> call) { m_onEnded = std::move(call); }

 private:
  void step();
  void show() const;

  ProgressBar* m_bar = nullptr;
  int m_maximum = 0, m_value = 0, m_shown = 0, m_target = 0;
  bool m_running = false, m_ended = false;
  std::function<void(int)> m_onChanged;
  std::function<void()> m_onEnded;
};

}  // namespace plorx
