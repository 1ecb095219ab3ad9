#pragma once

#include <any>
#include <functional>
#include <unordered_map>

namespace plorx {

class Node;

struct ModuleRequest {
  Node* parent = nullptr;  // where a popup is to hang; null: the running scene
  std::any varg1, varg2;
};

// Opens every screen of the game by its module id. Features add what theirs open when the client
// starts; it lives as long as the process.
class ModulesManager {
 public:
  using Open = std::function<void(const ModuleRequest& request)>;

  static ModulesManager& getInstance();

  void add(int module_id, Open open);
  // False, with a line in the log, for an id that opens nothing.
  bool excuteModuleByID(int module_id, const ModuleRequest& request = {});

 private:
  std::unordered_map<int, Open> m_modules;
};

}  // namespace plorx
