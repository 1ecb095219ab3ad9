/*
 * Shows the joined gate from the latest answer that EndLessDefenseData keeps, and starts battles
 * and sweeps there. A refresh redraws enemies, team and standing together. A challenge passes
 * through the check for a refusal, the choice of a team, its sending and the StartFight request,
 * whose answer leads to enterFight. A sweep ends in a popup of rewards, and its button refreshes
 * the screen.
 */
#include "features/defense/AreaDetailLayer.h"

#include "features/defense/EndlessActions.h"
#include "features/defense/EndLessDefenseData.h"
#include "features/fight/Fight.h"
#include "features/team/Team.h"
#include "msginfdefend.pb.h"
#include "tables/columns/Modes.h"
#include "tables/GameData.h"
#include "ui/WhyNot.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/cards/EnemyHeads.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/Rewards.h"
#include "widgets/team/LoadoutSlot.h"

namespace plorx {
namespace {

constexpr float kHeadScale = 0.8f;

EndLessDefenseData& endless() { return EndLessDefenseData::getInstance(); }

const TeamSetting& team() {
  return levelReadyDataManager::getInstance().at(LEVEL_DEFENSE_EXT, FIGHT_ATTACK);
}

// Beyond the table, the last row's.
std::string mapOf(int stage) {
  const QKCSVFile& maps = GameData::getInstance().getactivity_unlimited_conf_CSVFile();
  Row row = maps.getRowDataByKey(stage);
  if (!row) row = maps.getRowData(maps.getRows() - 1).value_or(Row());
  return LevelData::mapPath(row.text(EndLessMapConfig));
}

// Handles the answer to StartFight, so it reads the kept message only after that has been updated.
// Waves, map stage, wall and summons come from the answer, the cards from the local team setting.
void enterFight() {
  const MsgAnsInfDefend& answer = endless().getMsgAns();
  const std::vector waves(answer.monster_team().begin(), answer.monster_team().end());
  BattleSetup setup =
      BattleSetup::ofWaves(fight_type_huodong1, waves, mapOf(answer.role_info().current()));
  setup.level.levelName = txt("txt_shouweixiqi");
  // Both defences fight under fight_type_huodong1. This flag is what later brings the player back
  // to the endless one instead of the other.
  setup.level.endlessDefense = true;
  setup.level.setSummonInfo(answer.summon_info());
  setup.cards = team().cards;
  if (answer.has_wall()) setup.wall = HeroData::createWithCard(answer.wall());
  GameData::getInstance().curlevelId = 0;
  enterBattle(setup);
}

}  // namespace

AreaDetailLayer::AreaDetailLayer(Callback<> closed)
    : Screen("1eventDefense2/xinxi"), m_closed(std::move(closed)) {
  CommonBarLayer::addTo(*this, [this] { close(); });
  ui["button_rank"].bindBTN("排行榜", [this] { openEndlessRanking(*this); });
  ui["button_swap"].bindBTN("扫荡", [this] { askToSweep(*this, [this] { showSwept(); }); });
  ui["button_chenllenge"].bindBTN("挑战", [this] { challenge(); });
  refresh();
}

void AreaDetailLayer::refresh() {
  showEnemies();
  showTeam();
  showStanding();
}

void AreaDetailLayer::showEnemies() {
  const MsgMonsterShow& enemies = endless().getMsgAns().monster_show();
  const int frame = HeadIcon::frameOfStage(enemies.monster_stage());
  auto next = enemies.monster_id().begin();
  // The places are filled in order. Each is cleared first, so those beyond the last enemy end up
  // empty after a refresh, and enemies beyond the last place are left out.
  for (const View& place : ui.all("enemy_pos")) {
    place.clear();
    if (next == enemies.monster_id().end()) continue;
    putHead(place, *next++, frame, kHeadScale).setLvl(std::to_string(enemies.monster_level()));
  }
}

void AreaDetailLayer::showTeam() {
  auto next = team().cards.begin();
  for (const View& place : ui.all("card_pos")) {
    place.clear();
    if (next == team().cards.end()) continue;
    const HeroData& card = **next++;
    putHead(place, card.getObjectId(), HeadIcon::frameOfStage(card.XianJie), kHeadScale);
  }
  const Loadout treasure = Loadout::ofTreasure(team().trump);
  // The slot is hidden for id 0, which stands for no treasure.
  LoadoutSlot{ui["node_trump"].setVisible(treasure.id != 0)}.show(treasure);
  ui["fangshouzhanli"].setText(endless().getMsgAns().defend_team().fighting());
}

void AreaDetailLayer::showStanding() {
  const MsgAnsInfDefend& answer = endless().getMsgAns();
  const MsgDefendRole& own = answer.role_info();
  const int gate = own.join_area();
  // Gates count from 1 and the list from 0, so gate 4 reads area_list(3). Leaving here keeps a
  // gate of 0, or one past the list, from being used as an index.
  if (gate < 1 || gate > answer.area_list_size()) return close();  // a new day has begun
  const MsgInfDefendArea& area = answer.area_list(gate - 1);
  ui["image_guard_icon"].setPicture(EndLessDefenseData::areaImage(gate));
  ui["areaName"].setText(EndLessDefenseData::areaName(gate));
  ui["addRate"].setText(fill("%d%%", area.attr_add()));
  ui["profitRate"].setText(fill("%d%%", area.get_ratio()));
  ui["joinCount"].setText(area.role_num());
  ui["deathCount"].setText(area.die_num());
  ui["totalKillCount"].setText(area.area_kill());
  ui["killRank"].setText(own.kill_rank());
  ui["killNum"].setText(own.kill_num());
  ui["profitRank"].setText(own.get_rank());
  ui["profitNum"].setText(own.get_num());
  ui["Image_dead"].setVisible(own.status() == EndLessDefenseData::FALLEN);
  ui["Image_pass"].setVisible(own.status() == EndLessDefenseData::PASSED);
  ui["Text_wave"]
      .setText(fill(txt("txt_endless_wave_fmt"), EndLessDefenseData::waveConvert(own.current())))
      .setVisible(own.status() == EndLessDefenseData::FIGHTING);
}

void AreaDetailLayer::challenge() {
  if (refuseFor(endless().whyNotFight())) return;
  // StartFight carries no team of its own, which is why the chosen one is sent through setTeam
  // beforehand.
  challengeWithTeam(
      LEVEL_DEFENSE_EXT, *this,
      [](const TeamSetting& chosen, const Reply& reply) { endless().setTeam(chosen, reply); },
      [this] {
        showTeam();
        endless().msgReqOpt(EndLessDefenseData::StartFight, onAnswer(enterFight));
      });
}

// Also when it has brought nothing.
void AreaDetailLayer::showSwept() {
  CommonAwardLayer& rewards = popup<CommonAwardLayer>();
  // setMsgAns drops the old get_list when a sweep is answered, so these items belong to this sweep
  // and not to an earlier battle.
  for (const AwardItemStruct& item : awardsOf(endless().getMsgAns().get_list().item_info())) {
    rewards.appendAwardItem(item);
  }
  rewards.reloadData();
  // The sweep may have changed the standing behind the popup, so it is drawn again from the kept
  // answer.
  rewards.setBtnClickCallback({this, [this] { refresh(); }});
}

}  // namespace plorx
