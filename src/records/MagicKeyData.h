#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "tables/Attributes.h"

class MsgTrumpUnit;

namespace plorx {

class Row;

// One magic treasure: what it is, and how far its owner has raised it. It does not follow
// later changes; the list of treasures is made anew instead.
class MagicKeyData : public Counted {
 public:
  struct Skill {
    int id, level;
  };

  // The player's own.
  explicit MagicKeyData(int treasureId);
  // From a message alone: an opponent's, or a recorded one.
  explicit MagicKeyData(const MsgTrumpUnit& trump);

  int getObjectId() const { return m_id; }
  int getObjectAttr(int attribute) const { return m_attributes.at(static_cast<size_t>(attribute)); }
  // For the colour of its name and frame, from 1.
  int getTrumpColorIndex() const;

  // --- what it is ---
  int mk_type = -1;  // 1 regular, 3 combined of others
  std::string touXiangName, m_armatureName;
  double initRotation = 0;  // degrees
  int mk_suiPianId = -1;    // the item of its fragments, and how many activate it
  int mk_activate_num = 0;
  int mk_level_limit = 0, mk_grow_limit = 0;

  // --- how far it has been raised ---
  bool isActivate = false;
  bool is_fight = false;  // a message says that it goes into battle
  int mk_level = 1, mk_grow = 0;
  int mk_suiPianNum = 0;
  int mk_fight = 0;
  std::vector<Skill> skills, attributeSkills;

 private:
  void readTreasure(const Row& treasure);
  void readOwned(const Row& owned);

  int m_id;
  std::array<int, ENM_ATTR_NOW_MAX + 1> m_attributes{};
};

}  // namespace plorx
