#pragma once

#include "widgets/Screen.h"

namespace plorx {

// The forge's entrance: four workplaces, under a resource bar of its own.
class ForgeMainLayer : public Screen {
 public:
  ForgeMainLayer();

 private:
  void showOwnBar();
  void enter(int module);
  bool lead(int guide);
  void onClose() override;

  View m_cityBar;
  Weak<Window> m_bar;
};

}  // namespace plorx
