#pragma once

#include <cstdint>
#include <string>

namespace plorx {

// What the second's tick, the stored settings and the cards need of the player's role. The role
// itself lives further up and keeps these values here. All 0 before login.
struct RoleState {
  static RoleState& getInstance();

  int64_t gid = 0;
  std::string nickName;
  int teamLevel = 0;

  int tili = 0;  // stamina
  int tili_limit = 0;
  int64_t tili_last_update_time = 0;

  int curJnPoint = 0;  // skill points
  int jn_limit = 0;
  int64_t jnTime = 0;  // seconds since the last one
};

}  // namespace plorx
