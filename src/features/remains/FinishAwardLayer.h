#pragma once

#include <array>

#include "widgets/Screen.h"

namespace plorx {

// The five boxes at the end of a run. The player opens as many as he will pay for, and at least the
// free one: there is no other way out.
class FinishAwardLayer : public Screen {
 public:
  FinishAwardLayer(int difficulty, Callback<> finished);

 private:
  static constexpr int kBoxes = 5;

  int chosenBoxes() const;
  void toggle(int box);
  void confirm();
  void open();
  void showPrizes();

  const int m_difficulty;
  Callback<> m_finished;
  std::array<bool, kBoxes> m_chosen{};
  bool m_refusedBefore = false;
};

}  // namespace plorx
