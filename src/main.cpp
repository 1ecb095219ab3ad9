#include <langinfo.h>
#include <locale.h>

#include <csignal>
#include <cstdlib>
#include <string>
#include <string_view>

#include "engine/base/Guard.h"
#include "engine/base/Usage.h"
#include "engine/scene/Director.h"
#include "features/Features.h"
#include "platform/Drawing.h"
#include "platform/FolderLock.h"
#include "platform/Folders.h"
#include "platform/FramePace.h"
#include "platform/Heap.h"
#include "platform/SdlWindow.h"
#include "platform/Sound.h"
#include "runtime/StartClient.h"
#include "startup/Client.h"

namespace plorx {
namespace {

// A closed terminal is one more wish that the game may end, unless it was started to outlive it.
void endWithTerminal() {
  const auto before = std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
  if (before == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

// The system's message boxes have only the letters of the user's language. Where that is none, or
// any part of it is not installed, not even the dates', they would be empty.
void haveAllLetters() {
  const locale_t language = ::newlocale(LC_ALL_MASK, "", nullptr);
  const bool hasAll = language && std::string_view(::nl_langinfo_l(CODESET, language)) == "UTF-8";
  if (language) ::freelocale(language);
  if (!hasAll) ::setenv("LC_ALL", "C.UTF-8", 1);
}

bool play(const std::string& folder) {
  // Two clients would each make a device code, and the guest of one of them would be lost.
  const FolderLock lock(folder);
  Client client({.installed = programFolder(), .writable = folder});
  client.platform.addDesktop();
  if (lock.refused()) {
    tellAlreadyRunning();
    return false;
  }
  SdlWindow window("plorx");
  const Drawing drawing(client.director, *client.platform.files, &window.renderer());
  addFeatures();
  // Guarded while the client lives: only then can it tell the player what is wrong.
  if (!guarded([&] { client.start(); })) return false;
  FramePace pace(*client.platform.clocks, client.director);
  while (!client.ended() && window.poll(client.director)) {
    client.platform.sound->rest(window.isMinimised());
    window.wantsFrame() ? pace.step() : pace.stepUnseen();
  }
  return true;
}

}  // namespace
}  // namespace plorx

int main(int count, char** arguments) {
  const std::string option = count > 1 ? arguments[1] : "";
  if (count > 1 && (count != 3 || option != "--data")) {
    return plorx::tellUsage(option,
                            "plorx [--data FOLDER]\nPlays the game. Its own files lie in that "
                            "folder, else where the system keeps a user's data.\n");
  }
  plorx::prepareHeap();
  plorx::endWithTerminal();
  plorx::haveAllLetters();
  const std::string folder = count > 1 ? arguments[2] : plorx::playerFolder();
  bool played = false;
  plorx::guarded([&] { played = plorx::play(folder); });
  return played ? 0 : 1;
}
