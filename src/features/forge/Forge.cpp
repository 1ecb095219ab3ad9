/*
 * Registers the forge's screens with the module manager, each as a function that builds its screen
 * when asked for, and opens the paged forge window for a given set of pieces.
 */
#include "features/forge/Forge.h"

#include "features/forge/ForgeMainLayer.h"
#include "features/forge/MyEquipListLayer.h"
#include "features/forge/MyStrengthLayer.h"
#include "features/forge/ResloveLayer.h"
#include "features/forge/SynthetiseView.h"
#include "player/Modules.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addForge() {
  ModulesManager& modules = ModulesManager::getInstance();
  modules.addBarSystem<ForgeMainLayer>(MODULE_ZL, BarSystem::ZHULIAN);
  modules.addStacked(MODULE_ZL_QH, [](auto&) { return make<MyStrengthLayer>(FORGE_STRENGTHEN); });
  modules.addStacked(MODULE_ZL_JL, [](auto&) { return make<MyStrengthLayer>(FORGE_REFINE); });
  modules.addStacked(MODULE_ZL_FJ, [](auto&) { return make<ResloveLayer>(); });
  modules.addPopup(MODULE_ZL_HC, [](auto&) -> Ref<Node> {
    // A null result stands for no window. The check sits here because this popup can be opened
    // without passing through the hub.
    if (refuseLocked(MODULE_ZL_HC)) return nullptr;
    return make<SynthetiseView>(SynthetiseView::ALONE);
  });
}

void openForgePages(const std::vector<int>& keys, int entry, int chosenKey) {
  // create() may give null, in which case nothing is pushed.
  if (const auto pages = MyEquipListLayer::create(keys, entry, chosenKey)) {
    WindowsManager::popup(pages);
  }
}

}  // namespace plorx
