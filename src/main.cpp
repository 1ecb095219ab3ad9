#include <string>

#include "engine/Director.h"
#include "engine/Guard.h"
#include "engine/Scene.h"
#include "engine/Sprite.h"
#include "platform/Drawing.h"
#include "platform/Folders.h"
#include "platform/FramePace.h"
#include "platform/Platform.h"
#include "platform/SdlWindow.h"

namespace plorx {
namespace {

Ref<Scene> firstScene() {
  auto scene = make<Scene>();
  if (const auto background = Sprite::create("res/originalRes/background/login.png")) {
    background->setPosition(kWorldSize.width / 2, kWorldSize.height / 2);
    scene->addChild(background);
  }
  return scene;
}

void play(const std::string& folder) {
  Director director;
  Platform platform({.installed = programFolder(), .writable = folder}, director.finishedWork());
  platform.addDesktop();
  SdlWindow window("plorx");
  const Drawing drawing(director, *platform.files, &window.renderer());
  director.replaceScene(firstScene());
  FramePace pace(*platform.clocks, Director::kFrameInterval);
  while (window.poll(director)) director.step(pace.next());
  director.replaceScene(nullptr);
}

}  // namespace
}  // namespace plorx

int main(int count, char** arguments) {
  const std::string folder =
      count == 3 && std::string(arguments[1]) == "--data" ? arguments[2] : plorx::playerFolder();
  return plorx::guarded([&] { plorx::play(folder); }) ? 0 : 1;
}
