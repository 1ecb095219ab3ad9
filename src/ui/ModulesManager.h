#pragma once

#include <any>
#include <functional>
#include <map>
#include <vector>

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
  // All that open something, in rising order.
  std::vector<int> ids() const;

 private:
  std::map<int, Open> m_modules;
};

}  // namespace plorx
