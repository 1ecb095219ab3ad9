#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/base/Ref.h"
#include "player/CardDataManager.h"

class MsgCommTeam;

namespace plorx {

enum TeamKind {
  LEVEL_NORMAL = 1,
  LEVEL_ARENA,
  LEVEL_DEFENSE,
  LEVEL_REMAINS,
  LEVLE_FAIRYAU_COPY,
  LEVEL_REAVE,
  LEVEL_MOUNTAIN,
  LEVEL_CAVE,
  LEVEL_EXPLORE_PVE,
  LEVLE_FAIRYAU_CASTLE,
  LEVEL_DEFENSE_EXT,
  LEVEL_TOWER,
  LEVEL_TEMP,  // what the team setup is working on
  LEVEL_TYPE_COUNT = LEVEL_TEMP,
};

enum TeamSide { FIGHT_ATTACK = 1, FIGHT_DEFENSE, FIGHT_TYPE_COUNT = FIGHT_DEFENSE };

// A team with its treasure and rune; 0 is none.
struct TeamSetting {
  CardList cards;
  int trump = 0;
  int rune = 0;

  std::vector<int32_t> cardIds() const;
  // Into the team record of a mode's request.
  template <class Team>
  void writeCards(Team& team) const {
    const std::vector<int32_t> ids = cardIds();
    team.mutable_card_list()->Add(ids.begin(), ids.end());
  }
};

// The team of every mode and side.
class levelReadyDataManager : public Owner {
 public:
  static levelReadyDataManager& getInstance();

  TeamSetting& at(int kind, int side);

  // From card ids: the owned ones among them, in the order of the owned list. Without any, the team
  // stays. A treasure or rune above 0 is taken in any case, but for an empty list, which changes
  // nothing.
  void setLevelTeamList(int kind, int side, std::span<const int32_t> card_ids, int trump = 0,
                        int rune = 0);
  void setLevelTeam(int kind, int side, const MsgCommTeam& team, int rune = 0);
  // True when the team has the card now; false when the player does not own it.
  bool addLevelTeamSettingCard(int kind, int side, int card_id);
  // The server has accepted what the team setup made: it becomes the mode's team.
  void convertToRightSetting(int kind, int side);
  // After a change of element: he takes the old one's place in every team.
  void replaceProtagonist(const Ref<HeroData>& protagonist);

  // The camps of the remains event, by their cards' ids.
  std::vector<std::vector<int>> remainCamps;
  int caveToGuard = 0;  // whose guards the team setup is choosing; 0 for any other team

 private:
  std::array<std::array<TeamSetting, FIGHT_TYPE_COUNT>, LEVEL_TYPE_COUNT> m_settings;
};

}  // namespace plorx
