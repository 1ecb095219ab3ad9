#pragma once

#include "engine/base/Ref.h"
#include "runtime/update/CheckVersion.h"
#include "startup/WaitingScene.h"

namespace plorx {

// Reads again whatever was read of the client's files, and takes the running scene off the stage:
// it keeps the looks of the old theme.
void useNewFiles();

// What the player sees while updates are looked for, downloaded and installed.
class CheckVersionScreen : public Owner, private CheckVersion::Screen {
 public:
  CheckVersionScreen();

 private:
  void showHint(const std::string& text) override;
  void showWaiting(const std::string& text, const std::vector<std::string>& endings) override;
  void showOk(bool visible) override;
  void endGame() override;
  void filesChanged() override;

  WaitingScene m_scene;
  CheckVersion m_check{*this};
};

}  // namespace plorx
