#pragma once

#include <memory>
#include <string>
#include <utility>

#include "engine/scene/Director.h"
#include "platform/Platform.h"
#include "runtime/AppConfig.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "runtime/update/HotKitMgr.h"
#include "support/TempDir.h"

namespace plorx {

// The client just after its start, for tests of everything above the runtime: the shipped files, an
// empty writable directory, an empty registry, and the log's lines.
struct FreshClient {
  FreshClient() : FreshClient(PLORX_SOURCE_DIR) {}
  explicit FreshClient(const std::string& installed)
      : platform({.installed = installed, .writable = dir / "written"},
                 Director::living() ? Director::living()->finishedWork() : nullptr) {
    scripts.keep<Log>(true, [this](std::string_view line) { log.append(line) += "\n"; });
    scripts.keep<Texts>();
    scripts.keep<AppConfig>();
    scripts.keep<HotKitMgr>().init_search_path();
    scripts.get<Texts>().reload();
  }

  // Puts a part of the test's own into the device: use<RecordingSound>(platform.sound).
  template <class T, class Part, class... Args>
  static T& use(Part& part, Args&&... args) {
    auto made = std::make_unique<T>(std::forward<Args>(args)...);
    T& result = *made;
    part = std::move(made);
    return result;
  }

  TempDir dir;
  Platform platform;
  std::string log;
  ScriptMgr scripts;
};

}  // namespace plorx
