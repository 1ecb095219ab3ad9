#pragma once

#include <memory>

#include "engine/art/Art.h"
#include "engine/layout/LayoutLoader.h"
#include "platform/Clocks.h"
#include "support/FreshClient.h"
#include "support/RecordingSound.h"
#include "support/SourceFiles.h"
#include "support/Stage.h"

namespace plorx {

// A stage on which the shipped layouts can be opened, with a clock that the test turns.
struct ToolkitStage {
  ToolkitStage() {
    Art::get().setFiles(&files);
    LayoutLoader::get().setTexts(findText);
  }

  SourceFiles files;
  Stage stage;
  FreshClient client;
  HandClocks& clocks = FreshClient::use<HandClocks>(client.platform.clocks);
  RecordingSound& sound = FreshClient::use<RecordingSound>(client.platform.sound);
};

}  // namespace plorx
