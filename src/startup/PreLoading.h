#pragma once

#include <string>
#include <vector>

#include "engine/controls/Text.h"

namespace plorx {

// The last step before the login scene: a little work in every frame, so that the screen goes on
// moving while modules, tables and talismans get ready.
class PreLoading : public Owner {
 public:
  PreLoading();

 private:
  enum class State { Modules, Data, Complete };

  void start();
  void step();
  void loadModules();
  void runDataStep();
  void showPercent();
  void finish();

  Ref<Text> m_hint;
  std::vector<std::string> m_modules;
  State m_state = State::Modules;
  size_t m_index = 0;
  double m_percent = 0;
  bool m_showsTalismans = false;
  Timer m_timer;
};

}  // namespace plorx
