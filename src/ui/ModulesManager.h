#pragma once

#include <any>
#include <functional>
#include <map>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/scene/Scene.h"
#include "ui/BarSystem.h"

namespace plorx {

// The order of what stands in a scene. Popups and dialogs stand in front of all that is there.
enum ModuleZOrder {
  MODULE_ZORDER_NONE,
  MODULE_ZORDER_BACKGROUND,
  MODULE_ZORDER_BACKGROUND_UI,
  MODULE_ZORDER_NORMAL_LAYER,
  MODULE_ZORDER_FUNCTION_LAYER,
  MODULE_ZORDER_POP_LAYER,
};

struct ModuleRequest {
  Node* parent = nullptr;  // where a layer is to hang; null: the running scene
  std::any varg1, varg2;
  int module_id = 0;  // the router fills it in

  // `otherwise` when none is given; a ScriptError when it is of another type.
  template <class T>
  T first(T otherwise = {}) const {
    return read(varg1, std::move(otherwise));
  }
  template <class T>
  T second(T otherwise = {}) const {
    return read(varg2, std::move(otherwise));
  }

 private:
  template <class T>
  T read(const std::any& given, T otherwise) const {
    if (!given.has_value()) return otherwise;
    if (const T* value = std::any_cast<T>(&given)) return *value;
    wrongType(given.type(), typeid(T));
  }
  [[noreturn]] void wrongType(const std::type_info& given, const std::type_info& wanted) const;
};

// Opens every screen of the game by its module id, and knows which layers it has opened. Features
// add their ids when the client starts, a line each:
//
//   modules.addScene<ArenaScene>(MODULE_LGS);
//   modules.addPopup(MODULE_ACTIVITY, [](auto& request) { return make<Hub>(request.first(0)); });
//   modules.addBarSystem<BagLayer>(MODULE_BB, BarSystem::KNASPACK);
//
// What is added lasts as long as the process; what is open is forgotten by a logout.
class ModulesManager {
 public:
  using Open = std::function<void(const ModuleRequest& request)>;
  // Null opens nothing.
  using MakeScene = std::function<Ref<Scene>(const ModuleRequest& request)>;
  using MakeLayer = std::function<Ref<Node>(const ModuleRequest& request)>;

  static ModulesManager& getInstance();

  // --- what an id opens; a later call replaces an earlier one ---
  void add(int module_id, Open open);
  void addScene(int module_id, MakeScene make);
  // Over its parent, or in front of everything.
  void addPopup(int module_id, MakeLayer make);
  // A bar or a window at a depth of its own.
  void addPanel(int module_id, ModuleZOrder z, MakeLayer make);
  // A popup of which the router keeps no record: each call opens one more.
  void addStacked(int module_id, MakeLayer make);
  // A screen of the function bar: it takes the place of the one that is open. It is found by this
  // id and by its system's own. `refuse` is asked before anything happens.
  void addBarSystem(int module_id, BarSystem system, MakeLayer make,
                    std::function<bool()> refuse = {});
  template <class S>
  void addScene(int module_id) {
    addScene(module_id, [](const ModuleRequest&) { return make<S>(); });
  }
  template <class S>
  void addPopup(int module_id) {
    addPopup(module_id, [](const ModuleRequest&) { return make<S>(); });
  }
  template <class S>
  void addBarSystem(int module_id, BarSystem system) {
    addBarSystem(module_id, system, [](const ModuleRequest&) { return make<S>(); });
  }
  // In rising order.
  std::vector<int> ids() const;

  // A layer of the id that stands under the same parent stays as it is; any other gives way to a
  // new one. Locks are the caller's to ask. False, with a line in the log, for an unknown id.
  bool excuteModuleByID(int module_id, ModuleRequest request = {});
  // Null when none is open.
  Node* getLayerByID(int module_id) const;
  void removeModuleByID(int module_id);

  // Place a layer and keep its record: for an open function that builds its screen later.
  void addLayer(const Ref<Node>& layer, int module_id, Node* parent, ModuleZOrder z);
  void addPopLayer(const Ref<Node>& layer, int module_id, Node* parent = nullptr);

 private:
  std::map<int, Open> m_modules;
};

inline bool openModule(int module_id, ModuleRequest request = {}) {
  return ModulesManager::getInstance().excuteModuleByID(module_id, std::move(request));
}

// The way back from every mode. `arrival` is a module that opens there.
void goToCity(int arrival = 0);
bool isInCity();

}  // namespace plorx
