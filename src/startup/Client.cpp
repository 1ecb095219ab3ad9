#include "startup/Client.h"

#include "engine/Art.h"
#include "platform/Files.h"
#include "runtime/StartClient.h"
#include "startup/Chain.h"
#include "tables/GameData.h"
#include "tables/PictureNames.h"
#include "ui/ModulesManager.h"

namespace plorx {

Client::Client(const Platform::Setup& device) : platform(device, director.finishedWork()) {
  director.art().setFiles(platform.files.get());
  director.art().setCaptions(
      [](const std::string& picture) { return nameOfPicture(GameData::getInstance(), picture); });
  scripts.keep<ModulesManager>();
  defineStartModules(scripts);
}

void Client::start(const std::string& cfgserver) { startClient(cfgserver); }

}  // namespace plorx
