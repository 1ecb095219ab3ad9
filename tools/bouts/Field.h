#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Guard.h"
#include "engine/scene/Director.h"
#include "platform/Platform.h"
#include "runtime/ScriptMgr.h"

namespace plorx::bouts {

// As much of the client as a battle needs: no screen, no connection, no player.
class Field {
 public:
  // `installed` holds res/. Only a field that is `drawn` can take pictures.
  explicit Field(const std::string& installed, bool drawn = false);
  ~Field();

  void frame() { m_director.step(Director::kFrameInterval); }
  void takePicture(const std::string& file);

  std::vector<std::string> errors;  // that have reached the trap

 private:
  struct Screen;

  ErrorTrap m_trap;
  std::string m_scratch;
  Director m_director;
  Platform m_platform;
  std::unique_ptr<Screen> m_screen;
  ScriptMgr m_scripts;
};

}  // namespace plorx::bouts
