#pragma once

#include <string>

#include "engine/scene/Director.h"
#include "platform/Platform.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

// One running game: whoever makes it adds the features, starts it and steps its frames, in a
// window, in a tool or in a test.
class Client {
 public:
  explicit Client(const Platform::Setup& device);
  ~Client();

  // Reads the settings, installs what was downloaded, and begins with the logos. A tool may name
  // another configuration server.
  void start(const std::string& cfgserver = {});
  void step(double seconds) { director.step(seconds); }
  bool ended() const { return director.ended(); }

  // In the order in which they need one another; the registry goes first.
  Director director;
  Platform platform;
  ScriptMgr scripts;
};

}  // namespace plorx
