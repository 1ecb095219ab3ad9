#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "features/fairyau/FairyauCastleData.h"
#include "tables/Row.h"

namespace plorx {

// A castle of the territory as it stands now: its row of the table and the server's last word on
// it.
struct Castle {
  // None that the server has not listed.
  static std::optional<Castle> find(int id);
  // By id.
  static std::vector<Castle> all();
  // From the table alone.
  static Row rowOf(int id);
  static std::string nameOf(int id);

  bool inContest() const { return war == FairyauCastleData::CONTEST; }

  int id = 0;
  std::string name, icon;
  int resource_id = 0, resource_num = 0;
  std::string resourceName, resourcePicture;  // empty for an unknown item
  std::array<std::string, 2> privileges;

  bool ownered = false, myself = false;  // by a guild; by the player's
  std::string ownerName, ownerChief;
  int ownerEmblem = 0, ownerMembers = 0;
  bool rewardWaits = false;

  bool attacked = false, myselfAttack = false;
  std::string attackerName;

  int war = FairyauCastleData::CONTEST;
  int64_t opens = 0;
  FairyauCastleData::BattleState state = FairyauCastleData::NONE;
};

enum class Wan {
  Shortest,   // 9999, 1万, 1.2345万
  OneDecimal  // 0.5万, 12.3万
};
std::string inTenThousands(int value, Wan form);
// "66.7%" when 333 thousandths are lost.
std::string percentLeft(int perMilleLost);
// "3/2.5万"
std::string wallExperience(int exp, int levelExp);

}  // namespace plorx
