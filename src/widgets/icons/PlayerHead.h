#pragma once

#include <optional>
#include <string>

#include "engine/controls/Panel.h"

namespace plorx {

// An avatar that shows a head and a level and nothing else.
class PlayerHead {
 public:
  // On a panel like that of a RoleIcon, or on one of its own.
  explicit PlayerHead(Ref<Panel> root = {});

  // What is missing stays as it was.
  struct Data {
    std::string icon = {};
    std::optional<int> lvl = {};
  };
  void setData(const Data& data);
  Panel& getRoot() const { return *m_root; }

 private:
  Ref<Panel> m_root;
};

}  // namespace plorx
