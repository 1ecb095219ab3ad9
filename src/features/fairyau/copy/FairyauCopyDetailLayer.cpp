/*
 * Builds the screen of one dungeon stage from table data, with a countdown for the time that
 * somebody holds it. A press on the fight button passes a local refusal check, the choice of a
 * team, a second look at the hold and then the fight request, where one step starts the next. The
 * handlers read their answers from the one message that FairyauCopyData keeps, not from arguments
 * of their own.
 */
#include "features/fairyau/copy/FairyauCopyDetailLayer.h"

#include "features/fairyau/copy/FairyauCopyChapterLayer.h"
#include "features/fairyau/FairyauCopyData.h"
#include "features/fairyau/GuildTeams.h"
#include "features/fight/Fight.h"
#include "features/team/Team.h"
#include "msgfairyau.pb.h"
#include "names/originalRes_background.h"
#include "net/Poll.h"
#include "player/BattleTeam.h"
#include "player/LevelDataManager.h"
#include "runtime/TimeTexts.h"
#include "tables/GameData.h"
#include "tables/ServerClock.h"
#include "ui/WhyNot.h"
#include "widgets/cards/EnemyHeads.h"
#include "widgets/Outdated.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

const MsgAnsFairyauCopy& lastAnswer() { return FairyauCopyData::getInstance().getMsgFairyauCopy(); }

}  // namespace

FairyauCopyDetailLayer::FairyauCopyDetailLayer(const CopyChapter& chapter, const CopyStage& stage,
                                               Callback<> back, Callback<> ask)
    : Screen("1fairyauCopy/xuanguan_3"), m_stage(stage), m_ask(std::move(ask)) {
  showChapterHeader(ui, chapter, "LevelDetailView help", back);
  ui["Text_Disc"].setText(stage.disc);
  showStageBox(ui["FileNode_Chapter"], stage);
  // A stage without level data gets no enemy heads and no drops here, but its fight button and
  // countdown are still set up.
  if (const auto* level =
          LevelDataManager::getInstance().getLevelDataByID(stage.id, plot_fairyau)) {
    EnemyHeads{"node_enemy_", 0.9f, "Image_27"}.show(ui, EnemyHeads::bossLast(level->enemyIDs));
    RewardSlots{"node_item_"}.show(ui, level->itemIDs);
  }
  ui["Button_Fight"].bindBTN("btnfight", [this] { challenge(); });
  askHold();
}

void FairyauCopyDetailLayer::askHold() {
  FairyauCopyData::getInstance().checkSection(
      m_stage.chapterId, m_stage.id,
      toShow([this] { showHold(lastAnswer().timeless()); }, outdated(m_ask)));
}

// Both the first look and the one before a fight end here. While seconds is above 0, the end of
// the countdown asks again and the new answer comes back here, so the loop runs until an answer
// has no time left.
void FairyauCopyDetailLayer::showHold(int seconds) {
  const auto words = [](int64_t left) {
    return left > 0 ? formatWorldTime(left) : txt("txt_can_challge");
  };
  // Who has held it may have cleared it, and the next one may hold it already.
  const View::Call ended = seconds > 0 ? polling([this] { askHold(); }) : View::Call();
  // The countdown wants a moment, not a duration: at clock 1000 with 90 seconds left it ends at
  // 1090. With 0 seconds the end is now, so words shows that the stage can be challenged.
  ui["Text_TimeLess"].countdown(ServerClock::getInstance().getNowTime() + seconds, ended, words);
}

void FairyauCopyDetailLayer::challenge() {
  if (refuseFor(FairyauCopyData::getInstance().whyNotFight())) return;
  FairyauCopyData& dungeon = FairyauCopyData::getInstance();
  const auto sendTeam = [&dungeon](const TeamSetting&, const Reply& reply) {
    dungeon.setAttackTeam(equipAttackTeam(), reply);
  };
  // The hold is checked after the team is dealt with, because choosing one takes time in which
  // another member may start on this stage.
  challengeWithTeam(LEVLE_FAIRYAU_COPY, *this, sendTeam, [this, &dungeon] {
    dungeon.checkSection(m_stage.chapterId, m_stage.id,
                         onAnswer([this] { askForFight(); }, outdated(m_ask)));
  });
}

void FairyauCopyDetailLayer::askForFight() {
  // Any time other than 0 stops the fight before it is requested. The countdown is brought up to
  // date along with the tip, since the one on screen comes from an older answer.
  if (const int seconds = lastAnswer().timeless(); seconds != 0) {
    showHold(seconds);
    return TipsHelper::createPopTipsView(fill(txt("txt_is_challging_by_other"), seconds));
  }
  FairyauCopyData::getInstance().fightSection(
      m_stage.chapterId, m_stage.id, onAnswer([this] { startFightCopy(); }, outdated(m_ask)));
}

void FairyauCopyDetailLayer::startFightCopy() const {
  const MsgAnsFairyauCopy& fight = lastAnswer();
  BattleSetup setup =
      BattleSetup::against(fight_type_xianMengFuBen, fight.monster_team(), res::cj_004);
  LevelData& level = setup.level;
  level.chapterID = m_stage.chapterId;
  level.levelID = GameData::getInstance().curlevelId = m_stage.id;
  level.setSummonInfo(fight.summon_card_info());
  // Enemies start with the hp that the answer gives for their index, so an entry of index 2 and hp
  // 300 sets 300 for that enemy.
  for (const MsgMonsterUnit& enemy : fight.after_team()) {
    level.enemyStarts[0].push_back({enemy.index(), enemy.hp()});
  }
  // This is a reference into the answer, so the items are copied into the level before the setup
  // is moved into the battle.
  const auto& drops = fight.reward_list().item_info();
  level.item_list_.assign(drops.begin(), drops.end());
  BattleTeam::getInstance().mark(BattleTeam::FairyauCopyDetail, LEVLE_FAIRYAU_COPY);
  enterBattle(std::move(setup));
}

}  // namespace plorx
