#pragma once

#include "engine/controls/Text.h"
#include "startup/ReadAhead.h"

namespace plorx {

// The last step before the login scene: a little work in every frame, so that the screen goes on
// moving while the rest of what is read ahead, tables and talismans get ready.
class PreLoading : public Owner {
 public:
  PreLoading();

 private:
  enum class State { Ahead, Data, Complete };

  void start();
  void step();
  void readAhead();
  void runDataStep();
  void showPercent();
  void finish();

  Ref<Text> m_hint;
  ReadAhead m_ahead;
  State m_state = State::Ahead;
  size_t m_index = 0;
  double m_percent = 0;
  bool m_showsTalismans = false;
  Timer m_timer;
};

}  // namespace plorx
