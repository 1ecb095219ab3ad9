/*
 * Completes a battle's set-up from the player's state, prepares the battle and opens its loading
 * scene. enterBattle puts the team, the titles, the tutorial's state and the player's saved
 * options into the set-up before FightLogicManager::prepare reads it; a ScriptError from there
 * ends in a dialog instead of a scene. Recordings go through the same entry, with a set-up made
 * from the recording. FightRoads, kept by the current ScriptMgr, is the table that modes fill and
 * that is read once a battle is left.
 */
#include "features/fight/Fight.h"

#include "battle/driver/FightLogicManager.h"
#include "engine/base/Guard.h"
#include "features/arena/ArenaData.h"
#include "features/arena/FightRecordData.h"
#include "features/fairyau/FairyauNetData.h"
#include "features/fight/FightLeaving.h"
#include "features/fight/FightScene.h"
#include "features/plunder/ReaveScriptData.h"
#include "msgarena.pb.h"
#include "msgreave.pb.h"
#include "player/BattleTeam.h"
#include "player/GameRole.h"
#include "player/guide/GuideManager.h"
#include "player/Modules.h"
#include "player/TreasureData.h"
#include "runtime/ErrorCodes.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Stores.h"
#include "tables/columns/System.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "tables/RoleStorage.h"
#include "tables/ServerClock.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

// Walks the whole treasure table. A slot at level 0 still adds its attribute but no skill, one at
// level 3 adds both, so the two lists differ in length and their indices do not match.
AttributeSkills ownAttributeSkills() {
  const QKCSVFile& bag = GameData::getInstance().getFaBaoBaoCSVFile();
  AttributeSkills all;
  for (int row = 0; row < bag.getRows(); ++row) {
    const Row treasure = *bag.getRowData(row);
    for (int i = 0; i < kTreasureSkills; ++i) {
      all.attributes.push_back(treasure.whole(FBB_attr_Id_1 + i));
      const int level = treasure.whole(FBB_attr_JN_1_DengJi + i);
      if (level > 0) all.skills.push_back({treasure.whole(FBB_attr_JN_Id_1 + i), level});
    }
  }
  return all;
}

void addTeam(BattleSetup& setup) {
  BattleTeam& team = BattleTeam::getInstance();
  team.cards.clear();
  team.handOver();
  // The list was emptied before the hand-over, so cards in it now come from the saved team and
  // replace the mode's. If it is still empty, the cards already in the set-up stay.
  if (!team.cards.empty()) setup.cards = team.cards;
  for (const auto& [card, from] : team.carried) setup.carried[card] = {from.health, from.charge};
  // The exchange runs even when the set-up brings its own wall, so BattleTeam does not keep this
  // one for a later battle.
  if (const Ref<HeroData> wall = std::exchange(team.wall, nullptr); !setup.wall) setup.wall = wall;

  // After the hand-over: a saved team names its treasure and its rune.
  const GameData& chosen = GameData::getInstance();
  if (!setup.treasure) {
    setup.treasure = TreasureData::getInstance().getMagicKeyById(chosen.curMagicKeyId);
  }
  setup.attributeSkills = ownAttributeSkills();
  if (const Ref<Rune> rune = chosen.getCurentRune()) setup.rune = {rune->o_id, rune->o_num};
  setup.player = {GameRole::getRole().nickName, GameRole::getRole().m_head_id};
}

void addTitles(BattleSetup& setup) {
  const int type = setup.level.levelType;
  if (type == fight_type_jingji || type == fight_type_jingji_huifang) {
    const auto& worn = ArenaData::getInstance().getMsgAns().arena_info().attack_team().title_list();
    setup.titles.assign(worn.begin(), worn.end());
  } else if (type == fight_type_fabao) {
    const ReaveScriptData& plunder = ReaveScriptData::getInstance();
    // The answer to setting out is preferred; without an attack team in it, the titles come from
    // the answer about the parts.
    const auto& answer =
        plunder.leaveToFight().has_attack_team() ? plunder.leaveToFight() : plunder.parts();
    const auto& worn = answer.attack_team().title_list();
    setup.titles.assign(worn.begin(), worn.end());
  }
}

// During a guide step its own table decides whether runes are open; with a step of 0 or less the
// module does.
void addTutorial(BattleSetup& setup) {
  const GuideManager& guides = GuideManager::getInstance();
  setup.guideStep = guides.getCurrentGuideId();
  setup.inForcedGuides = !guides.getGuideTag();
  setup.runesOpen = setup.guideStep > 0 ? guides.getGuideConfigBool(setup.guideStep, guideItem_fulu)
                                        : isModuleOpen(MODULE_ZD_FLCL);
}

}  // namespace

void enterBattle(BattleSetup setup) {
  const int type = setup.level.levelType;
  // A recording keeps the team it brings; the player's present one must not replace it.
  if (type != fight_type_jingji_huifang) addTeam(setup);
  addTitles(setup);
  addTutorial(setup);
  setup.autoFight = getRoleUserDataBoolByKey("autoFightValue");
  setup.speed = static_cast<int>(getRoleUserDataIntByKey("fightSpeed"));
  // A seed that is already set is kept; otherwise one is derived from the server's time.
  if (!setup.seed) setup.seed = BattleSetup::seedOfTime(ServerClock::getInstance().getNowTime());

  if (isOneOf(type, {fight_type_jingji, fight_type_jingji_huifang, fight_type_cave,
                     fight_type_tansuoPVE, fight_type_guideStart})) {
    GameData::getInstance().curlevelId = 0;
  }
  if (!isTerritoryFight(type)) FairyauNetData::getInstance().setGuaJiState(false);

  // The loading scene reads the prepared battle as soon as it is constructed, so it may begin only
  // after this has succeeded. The handler still needs the stage, so the set-up must not be moved
  // into prepare.
  try {
    FightLogicManager::prepare(setup);
  } catch (const ScriptError& error) {
    return tellAndReturn(error.what(), setup.level);
  }
  loadFightScene();
}

// The history is cleared only once a recording is found; a false result has changed nothing.
bool menuGetVideo() {
  const MsgFightRecordData* recording = FightRecordData::getInstance().getDefaultData();
  if (!recording) return false;
  ArenaData::getInstance().ClearHistory();
  enterBattle(BattleSetup::ofRecording(*recording));
  return true;
}

void watchRecording(const std::string& key, const Owner& asker) {
  FightRecordData& recordings = FightRecordData::getInstance();
  if (key.empty()) return;
  if (recordings.isHaveVideo(key)) {
    menuGetVideo();
  } else {
    recordings.reqRecord(onAnswer(asker, [] {
      // Even after an answer there may be no recording to play, and the player is then told so.
      if (!menuGetVideo()) CCMessageBoxForErrno(errorcodes::ERROR_FIND_MSG_NULL);
    }));
  }
}

FightRoads& FightRoads::getInstance() { return ScriptMgr::current().get<FightRoads>(); }

// Providing a type again replaces both of its roads.
void FightRoads::provide(FightType type, Road back, Road retry) {
  m_roads[type] = {back, retry ? std::move(retry) : back};
}

// Points into the table, and providing the type again changes what it points to, so a caller that
// keeps the road has to copy it.
const FightRoads::Road* FightRoads::find(int type, bool retry) const {
  const auto roads = m_roads.find(type);
  if (roads == m_roads.end()) return nullptr;
  return retry ? &roads->second.retry : &roads->second.back;
}

}  // namespace plorx
