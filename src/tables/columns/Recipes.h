#pragma once

namespace plorx {

inline constexpr int kRecipeInputs = 5;

// item_compose_conf
enum {
  COMPOSE_id,
  COMPOSE_count,
  COMPOSE_item_id_1,
  COMPOSE_category = 12,  // count
};

}  // namespace plorx
