/*
 * Describes a battle before it starts: the waves, their time limits and map, and what the own side
 * brings. A single opposing team is handled as one wave, and a recording goes the same way before
 * its left team, the summoning data, both name plates and the seed are copied in. Setting a team
 * replaces cards, treasure and attribute skills together, so nothing of an earlier team is left
 * among them.
 */
#include "battle/BattleSetup.h"

#include "msgcomm.pb.h"
#include "names/originalRes_background.h"
#include "runtime/Bounded.h"

namespace plorx {

// Goes through the whole trump list, while setTeam makes a treasure of its first entry alone.
// Duplicates stay: an attribute on two trumps is listed twice.
AttributeSkills AttributeSkills::of(const MsgCommTeam& team) {
  AttributeSkills all;
  for (const MsgTrumpUnit& trump : team.trump_list()) {
    for (const MsgAttrUnit& attribute : trump.attr_list().key_value()) {
      all.attributes.push_back(attribute.attr_key());
    }
    for (const MsgSkillUnit& skill : trump.attr_skill_list()) {
      if (skill.level() > 0) all.skills.push_back({skill.id(), skill.level()});
    }
  }
  return all;
}

BattleSetup::BattleSetup() = default;
BattleSetup::BattleSetup(const LevelData& stage) : level(stage) {}
BattleSetup::BattleSetup(const BattleSetup&) = default;
BattleSetup::BattleSetup(BattleSetup&&) noexcept = default;
BattleSetup& BattleSetup::operator=(const BattleSetup&) = default;
BattleSetup& BattleSetup::operator=(BattleSetup&&) noexcept = default;
BattleSetup::~BattleSetup() = default;

// Rounds, teams and time limits get the same length, so one round index fits both lists. Three
// waves give totalRound 3 and three limits of 90.
BattleSetup BattleSetup::ofWaves(FightType type, std::span<const MsgCommTeam> waves,
                                 std::string_view map) {
  BattleSetup setup;
  setup.level.levelType = type;
  setup.level.levelMap = map;
  setup.level.monster_list_.assign(waves.begin(), waves.end());
  setup.level.totalRound = static_cast<int>(waves.size());
  setup.level.timeLimits.assign(waves.size(), kWaveSeconds);
  return setup;
}

BattleSetup BattleSetup::against(FightType type, const MsgCommTeam& team, std::string_view map) {
  return ofWaves(type, {&team, 1}, map);
}

BattleSetup BattleSetup::ofRecording(const MsgFightRecordData& recording) {
  BattleSetup setup = against(fight_type_jingji_huifang, recording.right_comm_team(), res::cj_004);
  setup.setTeam(recording.left_comm_team());
  setup.level.setSummonInfo(recording.summon_card_info());
  setup.player = {recording.left_role_info().nick_name(), recording.left_role_info().head()};
  setup.opponent = {recording.right_role_info().nick_name(), recording.right_role_info().head()};
  setup.seed = recording.rand_seed();
  return setup;
}

void BattleSetup::setTeam(const MsgCommTeam& team) {
  cards.clear();
  for (const MsgCardUnit& message : team.card_list()) {
    const Ref<HeroData> card = HeroData::createWithCard(message);
    // A player's own card fights with the element level that he has trained.
    if (message.has_element_level()) card->wuXingDengJi = boundedLevel(message.element_level());
    cards.push_back(card);
  }
  treasure = team.trump_list().empty() ? nullptr : make<MagicKeyData>(team.trump_list(0));
  attributeSkills = AttributeSkills::of(team);
}

// The digit that changes fastest ends up highest: 1234567 gives 765432, and 1200 gives 21. Zero or
// a negative time gives 0.
int BattleSetup::seedOfTime(int64_t seconds) {
  int seed = 0;
  for (int digit = 0; digit < 6 && seconds > 0; ++digit, seconds /= 10) {
    seed = seed * 10 + static_cast<int>(seconds % 10);
  }
  return seed;
}

}  // namespace plorx
