/*
 * Shows the choice between the two defences and the screen of the city defence, and leads from a
 * gate into its battle. The gates are drawn from tables at once, while the tries and the saved
 * team wait for the answer that load asks for. A challenge checks the tries, passes through the
 * team setup and sends the gate's number as the operation; enterFight then builds the battle from
 * the stored answer. EventDefenseData holds the state that these steps share.
 */
#include "features/defense/EventDefenseScene.h"

#include "features/defense/EndLessDefenseData.h"
#include "features/defense/EventDefenseData.h"
#include "features/fight/Fight.h"
#include "features/team/Team.h"
#include "msgactivity.pb.h"
#include "names/originalRes_background.h"
#include "player/BattleTeam.h"
#include "player/guide/GuideIds.h"
#include "player/guide/GuideManager.h"
#include "player/Modules.h"
#include "runtime/Bounded.h"
#include "tables/columns/Modes.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/WhyNot.h"
#include "widgets/cards/EnemyHeads.h"
#include "widgets/Outdated.h"
#include "widgets/popups/InfoLayerManager.h"
#include "widgets/Purchase.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

// Indexed by gate - 1, so the order has to match DIFF_1 to DIFF_3 and the rows of the gate table.
// The module decides whether the gate is open.
constexpr struct {
  const char *panel, *title;
  int module;
} kGates[] = {{"panel_guard_left", "txt_defense_desc_1", MODULE_SWXQ_XCM},
              {"panel_guard_middle", "txt_defense_desc_2", MODULE_SWXQ_HJM},
              {"panel_guard_right", "txt_defense_desc_3", MODULE_SWXQ_RJM}};

EventDefenseData& defence() { return EventDefenseData::getInstance(); }

// The gate is the one that the server has answered with.
void enterFight() {
  const MsgAnsActivity& answer = defence().getMsgAns();
  // DIFF_1 to DIFF_3 are 1 to 3, so the operation doubles as the gate's number. An answer to
  // anything else, such as BUY_CHALLENGE with 12, starts no battle.
  if (answer.opt() < EventDefenseData::DIFF_1 || answer.opt() > EventDefenseData::DIFF_3) return;
  defence().DifficultLevel = answer.opt();
  if (refuseFor(defence().whyNotFight())) return;

  // Entry 0 exists here, since whyNotFight has refused an empty list.
  const MsgActivityUnit& fight = answer.activity_info(0).activity_unit();
  const std::vector waves(fight.monster_hp_list().begin(), fight.monster_hp_list().end());
  BattleSetup setup = BattleSetup::ofWaves(fight_type_huodong1, waves, res::swxq_beijing);
  setup.level.levelName = txt("txt_shouweixiqi");
  setup.level.setSummonInfo(fight.summon_card_info());
  setup.level.item_list_.assign(fight.random_list().begin(), fight.random_list().end());
  BattleTeam::getInstance().mark(BattleTeam::EventDefenseScene);
  GameData::getInstance().curlevelId = 0;
  enterBattle(setup);
}

}  // namespace

EventDefenseSelectScene::EventDefenseSelectScene()
    : DefenseScreen("1eventDefense2/rukou", MODULE_XZSWXQ) {
  ui["button_enter"].bindBTN("守卫西岐 普通", [] { openModule(MODULE_SWXQ); });
  const View endless = ui["button_enter_0"];
  endless.bindBTN("守卫西岐 无尽", [] { openModule(MODULE_WXSWXQ); });
  // As the city knows it, which leads here.
  ui["button_enter"]["image_red_point"].setVisible(defence().hasTry());
  endless["image_red_point"].setVisible(EndLessDefenseData::getInstance().hasTry());
  // What follows is for a locked endless defence only: its button is disabled and its text gives
  // the level at which it opens.
  if (isModuleOpen(MODULE_WXSWXQ)) return;
  endless.setEnabled(false);
  endless["label_desc"].setText(
      fill(txt("txt_defense_opens_fmt"), getModuleOpenLevel(MODULE_WXSWXQ)));
}

EventDefenseScene::EventDefenseScene() : DefenseScreen("1eventDefense/tiaoZhan", MODULE_SWXQ) {
  addBar();
  ui["button_add"].bindBTN("购买次数", [this] { askToBuy(); });
  // Gates count from 1 and kGates from 0, hence the - 1 for the panel. This needs no answer from
  // the server, unlike the number of tries.
  for (int gate = 1; gate <= std::ssize(kGates); ++gate) showGate(ui[kGates[gate - 1].panel], gate);
  askDaily([this] { load(); });
}

// Both steps read the stored answer, so they belong in the reply and not after the request.
// adoptTeam makes the server's saved team the starting point before the player opens a gate's team
// setup.
void EventDefenseScene::load() {
  defence().eventDefenseMsgReqOpt(EventDefenseData::GET_INFO, toShow([this] {
                                    showTries();
                                    defence().adoptTeam();
                                  }));
}

void EventDefenseScene::showGate(const View& cell, int gate) {
  const QKCSVFile& gates = GameData::getInstance().getEventDefenseCSVFile();
  // Table rows count from 0, so gate 1 is row 0. A missing row becomes an empty one, and the gate
  // is still drawn with its title and picture.
  const Row row = gates.getRowData(gate - 1).value_or(Row());
  cell["label_guard_title"].setText(txt(kGates[gate - 1].title));
  cell["image_guard_icon"].setPicture(EndLessDefenseData::areaImage(gate));
  RewardSlots{"node_award_place_", 0.75f}.show(
      cell, Awards{{row.whole(ED_ITEM_ID), row.whole(ED_ITEM_NUM)}});
  const int enemies[] = {row.whole(ED_ENEMY_1), row.whole(ED_ENEMY_2), row.whole(ED_ENEMY_3)};
  EnemyHeads{"node_enemy_place_", 0.55f}.show(cell, enemies);

  const int module = kGates[gate - 1].module;
  // The cost and the opening level exclude each other: an open gate shows the first, a locked one
  // is grey and shows the second.
  const bool open = isModuleOpen(module);
  cell["image_guard_icon"].setGrey(!open);
  cell["node_cost"].setVisible(open);
  cell["node_open_status"].setVisible(!open);
  cell["label_open_level"].setText(getModuleOpenLevel(module));
  cell["node_open_status"]["label_desc"].setText(txt("txt_jibie") + txt("txt_godbase_open"));
  cell["button_enter"].bindBTN(fill("点击——%d", gate), [this, gate] { challenge(gate); });
}

void EventDefenseScene::showTries() {
  ui["text_guard_challenge_count"].setText(defence().getMsgAns().challenge_num());
}

void EventDefenseScene::askToBuy() {
  const MsgAnsActivity& answer = defence().getMsgAns();
  // The purchase limit is checked before the jade, so a player with no purchases left hears of the
  // limit and not of the price.
  if (refuseFor(defence().whyNotBuy())) return;
  if (refuseShortOfJade(answer.buy_gold())) return;
  // A purchase changes the number of tries, so redrawing that is enough. The outdated handler
  // loads the whole state anew, and with it the price and the limit that the next question will
  // show.
  const auto buy = [this] {
    defence().eventDefenseMsgReqOpt(
        EventDefenseData::BUY_CHALLENGE,
        onAnswer([this] { showTries(); }, outdated([this] { load(); })));
  };
  // The answer gives the purchases left, but the question wants those used, so they are
  // subtracted: a limit of 5 with 2 left gives 3 used.
  askToSpend({.before = txt("txt_activity_desc_41"),
              .price = answer.buy_gold(),
              .currency = txt("txt_territory_xianyu"),
              .after = {plainWords(txt("txt_defense_buy_try"))},
              .count = {{.words = txt("txt_activity_desc_27") + ":",
                         .used = boundedDifference(answer.buy_limit(), answer.buy_num()),
                         .limit = answer.buy_limit()}}},
             {this, buy});
}

// Works in two server steps, both handed to challengeWithTeam: one sends the chosen team, the
// other starts the battle. The cast holds because the gates 1 to 3 are the values of DIFF_1 to
// DIFF_3. The battle itself is entered from the answer, whose gate may differ from the one asked
// for.
void EventDefenseScene::challenge(int gate) {
  if (refuseFor(defence().whyNotChallenge())) return;
  InfoLayerManager::getInstance().removeLayer();
  challengeWithTeam(
      LEVEL_DEFENSE, *this,
      [](const TeamSetting& team, const Reply& reply) { defence().setTeam(team, reply); },
      [this, start = static_cast<EventDefenseData::Opt>(gate)] {
        defence().eventDefenseMsgReqOpt(start, onAnswer(enterFight));
      });
  // Reached only if the tries allowed the challenge. It does not wait for a battle or depend on
  // its outcome.
  GuideManager::getInstance().sendFinishIfNot(tipGuideId_evnetDefence);
}

}  // namespace plorx
