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
  ENM_ATTR_HIT,
  ENM_ATTR_DODGE,
  ENM_ATTR_DOUBLE,  // the chance of a critical hit
  ENM_ATTR_ANTI_DOUBLE,
  ENM_ATTR_ATK_SPEED,
  ENM_ATTR_PHY_HURT_ADD = 16,
  ENM_ATTR_MAG_HURT_ADD,
  ENM_ATTR_PHY_HURT_SUB,
  ENM_ATTR_MAG_HURT_SUB,
  ENM_ATTR_PHY_ARMOR_DEFEAT,
  ENM_ATTR_MAG_PENETRATE,
  ENM_ATTR_TREATMENT = 23,
  ENM_ATTR_ATTACK_RANGE,
  ENM_ATTR_EXTRA_INJURY,
  ENM_ATTR_IMMUNE_INJURY,
  ENM_ATTR_METAL_HURT_ADD,  // then wood, water, fire, earth
  ENM_ATTR_METAL_HURT_SUB = 32,
  ENM_ATTR_SKILL_SPEED = 37,
  ENM_ATTR_BLOOD_SUCKING,
  ENM_ATTR_MOVE_SPEED,
  ENM_ATTR_DOUBLE_HURT_ADD,
  ENM_ATTR_TREATMENT_ADD,
  ENM_ATTR_HURT_BACK,
  ENM_ATTR_ANGRY_RECOVER,  // the last one with a column in the tables of what is owned
  ENM_ATTR_BE_TREATMENT,
  ENM_ATTR_NOW_MAX = 46,
};

}  // namespace plorx
