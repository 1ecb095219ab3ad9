#include "ui/ClearView.h"

#include <algorithm>
#include <vector>

#include "engine/layout/LayoutLoader.h"
#include "engine/scene/Node.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

struct Screens {
  std::vector<Weak<Node>> kept;
};

Screens& screens() { return ScriptMgr::current().get<Screens>(); }

}  // namespace

void keepClear(Node& screen) { screens().kept.emplace_back(&screen); }

bool isKeptClear() {
  std::vector<Weak<Node>>& kept = screens().kept;
  std::erase_if(kept, [](const Weak<Node>& screen) { return !screen; });
  return LayoutLoader::get().isDarkened() ||
         std::ranges::any_of(kept, [](const Weak<Node>& screen) { return screen->onStage(); });
}

}  // namespace plorx
