/*
 * Keeps weak references to the screens that asked for clear room and joins them, on request, with
 * the veils that the layout loader reports as shown.
 */
#include "ui/ClearView.h"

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

bool isKeptClear() { return !keptClear().empty(); }

std::vector<const Node*> keptClear() {
  std::vector<Weak<Node>>& kept = screens().kept;
  // Dead entries go first, so the loop below may dereference each one.
  std::erase_if(kept, [](const Weak<Node>& screen) { return !screen; });
  std::vector<const Node*> shown = LayoutLoader::get().shownVeils();
  for (const Weak<Node>& screen : kept) {
    if (screen->onStage()) shown.push_back(screen.get());
  }
  return shown;
}

}  // namespace plorx
