#pragma once

#include "engine/art/Art.h"
#include "engine/layout/LayoutLoader.h"
#include "runtime/Texts.h"
#include "support/PlayerFixture.h"
#include "support/SourceFiles.h"

namespace plorx {

// The same player, before whom the shipped layouts can be opened. The files outlive the stage.
class PlayerScreenTest : private SourceFiles, public PlayerTest {
 protected:
  PlayerScreenTest() {
    Art::get().setFiles(this);
    LayoutLoader::get().setTexts(findText);
  }
};

}  // namespace plorx
