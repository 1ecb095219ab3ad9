/*
 * Maps module ids to functions that open screens, and keeps weak references to the layers opened
 * under those ids. excuteModuleByID() looks up the function, leaves a layer alone that already
 * stands under the requested parent, and otherwise closes the old one before it opens the new. The
 * functions set by addPopup(), addPanel() and addBarSystem() record their layers through
 * addLayer() or addPopLayer(). The function bar is found through the same records, and its screens
 * are kept under two ids.
 */
#include "ui/ModulesManager.h"

#include "engine/base/Guard.h"
#include "engine/base/TypeName.h"
#include "engine/scene/Director.h"
#include "runtime/Fill.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"
#include "tables/ModuleId.h"
#include "ui/Scenes.h"
#include "ui/Window.h"
#include "ui/WindowsManager.h"

namespace plorx {
namespace {

struct OpenLayers {
  std::map<int, Weak<Node>> byId;
};

std::map<int, Weak<Node>>& openLayers() { return ScriptMgr::current().get<OpenLayers>().byId; }

void closeLayer(Node& layer) {
  // A window closes by its own close(); any other layer is just taken from its parent.
  if (auto* window = dynamic_cast<Window*>(&layer)) return window->close();
  layer.removeFromParent();
}

void placeOver(Node* parent, const Ref<Node>& layer) {
  // The running scene as parent means the same as none: the windows manager places the layer.
  // Under any other node it is hung, brought to the front and announced here.
  if (!parent || parent == Director::get().runningScene()) return WindowsManager::popup(layer);
  parent->addChild(layer, MODULE_ZORDER_POP_LAYER);
  WindowsManager::moveToFront(*layer);
  Director::get().popupOpened(*layer);
}

}  // namespace

void ModuleRequest::wrongType(const std::type_info& given, const std::type_info& wanted) const {
  throw ScriptError(
      fill("module %d was given %s, but takes %s", module_id, typeName(given), typeName(wanted)));
}

ModulesManager& ModulesManager::getInstance() {
  return ScriptMgr::current().kept<ModulesManager>();
}

void ModulesManager::add(int module_id, Open open) { m_modules[module_id] = std::move(open); }

void ModulesManager::addScene(int module_id, MakeScene make) {
  add(module_id, [make = std::move(make)](const ModuleRequest& request) {
    if (const Ref<Scene> scene = make(request)) g_gotoScene(scene);
  });
}

void ModulesManager::addPopup(int module_id, MakeLayer make) {
  // `this` may be captured, since the function is stored in m_modules of this same object.
  add(module_id, [this, make = std::move(make)](const ModuleRequest& request) {
    if (const Ref<Node> layer = make(request))
      addPopLayer(layer, request.module_id, request.parent);
  });
}

void ModulesManager::addPanel(int module_id, ModuleZOrder z, MakeLayer make) {
  add(module_id, [this, z, make = std::move(make)](const ModuleRequest& request) {
    if (const Ref<Node> layer = make(request))
      addLayer(layer, request.module_id, request.parent, z);
  });
}

void ModulesManager::addStacked(int module_id, MakeLayer make) {
  add(module_id, [make = std::move(make)](const ModuleRequest& request) {
    if (const Ref<Node> layer = make(request)) placeOver(request.parent, layer);
  });
}

void ModulesManager::addBarSystem(int module_id, BarSystem system, MakeLayer make,
                                  std::function<bool()> refuse) {
  add(module_id, [=, this](const ModuleRequest& request) {
    if (refuse && refuse()) return;
    FunctionBar* bar = FunctionBar::shown();
    // The bar switches before the new screen is made, and whatever still stands under the system's
    // id is closed next, so the two screens never stand there together.
    Node* host = bar ? &bar->openSystem(system) : nullptr;
    removeModuleByID(moduleOf(system));
    const Ref<Node> layer = make(request);
    if (!layer) return;
    // The parent may have been the screen that has just given way.
    if (request.parent && request.parent->onStage()) host = request.parent;
    addPopLayer(layer, module_id, host);
    // A second record beside the one of `module_id`. Ids that share a system find each other's
    // screen through it, and so the next one closes this one.
    openLayers()[moduleOf(system)] = layer.get();
  });
}

std::vector<int> ModulesManager::ids() const {
  std::vector<int> ids;
  for (const auto& [id, open] : m_modules) ids.push_back(id);
  return ids;
}

bool ModulesManager::excuteModuleByID(int module_id, ModuleRequest request) {
  const auto found = m_modules.find(module_id);
  if (found == m_modules.end()) {
    cclog("module opens nothing", module_id);
    return false;
  }
  if (const Node* layer = getLayerByID(module_id); layer && layer->parent() == request.parent) {
    return true;
  }
  removeModuleByID(module_id);
  request.module_id = module_id;
  // A copy, since what it opens may register functions and so replace this entry while it runs.
  const Open open = found->second;
  open(request);
  // True says that the id is known, even if the function refused or built nothing.
  return true;
}

Node* ModulesManager::getLayerByID(int module_id) const {
  const auto found = openLayers().find(module_id);
  Node* layer = found == openLayers().end() ? nullptr : found->second.get();
  // A layer that something still holds but that has lost its parent counts as closed.
  return layer && layer->parent() ? layer : nullptr;
}

void ModulesManager::removeModuleByID(int module_id) {
  Node* layer = getLayerByID(module_id);
  // The record goes before the layer closes, so code that runs during the close finds the id free.
  openLayers().erase(module_id);
  if (layer) closeLayer(*layer);
}

void ModulesManager::addLayer(const Ref<Node>& layer, int module_id, Node* parent, ModuleZOrder z) {
  // Recorded before it is added, so code that runs as the layer enters can already find it by its
  // id.
  openLayers()[module_id] = layer.get();
  (parent ? parent : Director::get().runningScene())->addChild(layer, z);
}

void ModulesManager::addPopLayer(const Ref<Node>& layer, int module_id, Node* parent) {
  openLayers()[module_id] = layer.get();
  placeOver(parent, layer);
}

void goToCity(int arrival) { openModule(MODULE_MAIN_SCENE, {.varg1 = arrival}); }

bool isInCity() {
  const Scene* scene = Director::get().runningScene();
  return scene && scene->tag() == MODULE_MAIN_SCENE;
}

// --- the systems of the function bar ---

int moduleOf(BarSystem system) {
  // Indexed by the value of the BarSystem, so the order must match that enum, and a new system
  // needs its entry here.
  constexpr int kModules[] = {MODULE_NONE, MODULE_KP_LB, MODULE_BB,    MODULE_ZL,      MODULE_WXZH,
                              MODULE_RW,   MODULE_HY,    MODULE_JB_LB, MODULE_LIANGJIE};
  return kModules[static_cast<size_t>(system)];
}

FunctionBar* FunctionBar::shown() {
  Node* layer = ModulesManager::getInstance().getLayerByID(MODULE_FUNCTION_BAR);
  // Having a parent is not enough: a bar may hang in a scene that is not running.
  return layer && layer->onStage() ? dynamic_cast<FunctionBar*>(layer) : nullptr;
}

void closeBarSystem(Node& screen) {
  // Read before the close, which may take the parent away. A screen that was already gone must not
  // close the system that has since opened in the bar.
  const bool wasOpen = screen.parent() != nullptr;
  closeLayer(screen);
  if (FunctionBar* bar = FunctionBar::shown(); bar && wasOpen) bar->closeSystem();
}

}  // namespace plorx
