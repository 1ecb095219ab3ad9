/*
 * Builds the pause window, whose buttons share one wrapper that closes the window and then runs
 * the chosen callback.
 */
#include "features/fight/hud/PauseMenu.h"

namespace plorx {

PauseMenu::PauseMenu(Callback<> goOn, Callback<> retry, Callback<> quit)
    : Window("1gamelayer/zanting") {
  setName("PauseMenu");
  const auto closeAnd = [this](Callback<> then) {
    return [this, then = std::move(then)] {
      // A second tap finds the window closed, so just one way is taken.
      if (closed()) return;
      close();
      then();
    };
  };
  bindBack("Button_1", "继续游戏", closeAnd(std::move(goOn)));
  ui["Button_1_0_0"].bindBTN("退出战斗", closeAnd(std::move(quit)));
  const View middle = ui["Button_1_0"];
  if (retry) {
    middle.bindBTN("重新挑战", closeAnd(std::move(retry)));
    return;
  }
  // Each remaining button moves halfway to the hidden one: around 300, those at 100 and 500 end at
  // 200 and 400.
  middle.setVisible(false);
  for (const char* other : {"Button_1", "Button_1_0_0"}) {
    ui[other]->setPosition((ui[other]->position() + middle->position()) * 0.5f);
  }
}

}  // namespace plorx
