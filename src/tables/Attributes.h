#pragma once

namespace plorx {

// Attributes of cards and fighters. Tables and the server name them by the same ids.
enum Attribute {
  ENM_ATTR_HP = 1,
  ENM_ATTR_HP_RECOVER,
  ENM_ATTR_PHY_ATK,
  ENM_ATTR_PHY_DEF,
  ENM_ATTR_MAG_ATK,
  ENM_ATTR_MAG_DEF,
  ENM_ATTR_ATTACK_RANGE = 24,
  ENM_ATTR_SKILL_SPEED = 37,
  ENM_ATTR_BLOOD_SUCKING,
  ENM_ATTR_HURT_BACK = 42,
  ENM_ATTR_ANGRY_RECOVER,
  ENM_ATTR_NOW_MAX = ENM_ATTR_ANGRY_RECOVER,
};

}  // namespace plorx
