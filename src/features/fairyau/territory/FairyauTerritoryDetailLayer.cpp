/*
 * Shows one castle before a fight, with its enemies, rewards, remaining health and cooldown, and
 * starts the fight by hand or in auto battle. Progress is asked for at once and then by polling;
 * the first answer also decides whether a running auto battle goes on. A fight passes from fight
 * through the team setup to sendTeam, and startCastleFight enters it once the server has answered.
 * The auto battle's state is kept in GuajiMgr, outside this screen, so closing the screen or
 * cancelling the setup has to stop it there.
 */
#include "features/fairyau/territory/FairyauTerritoryDetailLayer.h"

#include "features/fairyau/GuildTeams.h"
#include "features/fairyau/territory/CastleFight.h"
#include "features/fairyau/territory/GuajiMgr.h"
#include "features/fairyau/territory/PersonalHurtRank.h"
#include "features/team/Team.h"
#include "msgcastle.pb.h"
#include "net/Poll.h"
#include "records/LevelData.h"
#include "runtime/TimeTexts.h"
#include "ui/Tell.h"
#include "widgets/cards/EnemyHeads.h"
#include "widgets/Purchase.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

using Castles = FairyauCastleData;

constexpr double kPollSeconds = 10;
constexpr size_t kRewardsShown = 3;
constexpr int kAllLost = 1000;  // of an enemy's health, as the progress tells it

Castles& castles() { return Castles::getInstance(); }
GuajiMgr& autoBattle() { return GuajiMgr::getInstance(); }

}  // namespace

FairyauTerritoryDetailLayer::FairyauTerritoryDetailLayer(Castle castle)
    : Screen("1fairyauTerritory/xuanguan"), m_castle(std::move(castle)) {
  ui["Image_Icon"].setPicture(m_castle.icon);
  ui["Text_Name"].setText(m_castle.name);
  ui["txt_levelindex"].setText(txt(m_castle.inContest() ? "txt_zhengduozhan" : "txt_xianmengzhan"));
  showEnemyAndRewards();
  ui["Button_Fight"].bindBTN("挑战", [this] { fight(); });
  ui["Button_Fight_0"].bindBTN("挂机", [this] { startAutoBattle(); });
  ui["Image_49"].bindBTN("清除冷却", [this] { reqResetTime(); });
  ui["Button_paihang"].bindBTN("个人排行", [this] {
    const auto open = [this] { popup<PersonalHurtRank>(m_castle.id); };
    castles().reqCastle(Castles::GetPersonalRank, onAnswer(open), m_castle.id);
  });

  reqProgress(true);
  ui.every("poll", kPollSeconds, polling([this] { reqProgress(false); }));
  // The timer is set up just for a running cooldown; showCooldown stops it when the time is over.
  if (!showCooldown()) return;
  ui.every("cooldown", 1, [this] {
    // In auto battle the end of the cooldown starts the next fight, provided that progress has
    // been told by then.
    if (!showCooldown() && m_mayAutoBattle && autoBattle().isGuaJiState()) fight();
  });
}

void FairyauTerritoryDetailLayer::onClose() { autoBattle().stop(); }

void FairyauTerritoryDetailLayer::showEnemyAndRewards() {
  LevelData stage = stageOfCastle(m_castle.id);
  // The table's enemies are those of the contest, so other wars show none of them.
  if (!m_castle.inContest()) stage.enemyIDs.clear();
  EnemyHeads{"node_enemy_", 0.8f, "Image_27"}.show(ui, EnemyHeads::bossLast(stage.enemyIDs));
  // Shortens only: without the test, resize would pad a shorter list with zeros as item ids.
  if (stage.itemIDs.size() > kRewardsShown) stage.itemIDs.resize(kRewardsShown);
  RewardSlots{"node_item_", 0.9f}.show(ui, stage.itemIDs);
}

// --- progress ---

void FairyauTerritoryDetailLayer::reqProgress(bool first) {
  if (autoBattle().isEnd()) return;
  const auto told = [this, first] {
    showProgress();
    // Later polls just redraw. The first answer either carries the auto battle on or ends it with
    // a message.
    if (!first || !autoBattle().isGuaJiState()) return;
    *m_mayAutoBattle ? goOn() : autoBattle().stop("txt_guaji_stage_changed");
  };
  const Reply reply = onAnswer(told, [first](int code) {
    if (!first) return;  // the next poll asks again
    CCMessageBoxForErrno(code);
    autoBattle().stop();
  });
  // The contest's progress is asked for without a castle, the guild war's for this one.
  if (m_castle.inContest()) return castles().reqCastle(Castles::GetContestProgress, reply);
  castles().reqCastle(Castles::GetGuildWarProgress, reply, m_castle.id);
}

void FairyauTerritoryDetailLayer::showProgress() {
  const MsgCastleProgress& progress = castles().getMsgCastleAns().progress_info();
  m_mayAutoBattle = mayAutoBattle(progress);
  const bool contest = progress.battle_type() == Castles::CONTEST;
  // State 0 is the beast in either war. Any other is the number of a wall in a guild war, but a
  // rival player in the contest.
  const bool beast = progress.state_id() == 0, wall = !contest && !beast;
  // In a guild war the castle is taken when its beast has lost all 1000 thousandths; fight then
  // refuses.
  m_taken = !contest && beast && progress.progress() >= kAllLost;
  ui["img_pixiu"].setVisible(beast);
  ui["img_rob"].setVisible(contest && !beast);
  ui["img_chengqiang_1"].setVisible(wall);
  ui["img_pixiu_enemy"].setVisible(!contest && beast);
  ui["img_chengqiang_enemy"].setVisible(wall);
  ui["Text_chengqiang_1"].setText(
      wall ? fill("%s%d", txt("txt_changqiang_name"), progress.state_id())
           : (beast ? txt("txt_shenshou") : ""));
  ui["Txt_Percent_Val"].setText(percentLeft(progress.progress()));
  // Progress counts what is lost and the bar what is left: 250 lost fills 750 of 1000, next to a
  // text of 75.0%.
  ui["LoadingBar_Left"].setProgress(double{kAllLost} - progress.progress(), kAllLost);
  ui["Button_Fight_0"].setVisible(true);
}

// --- cooldown ---

bool FairyauTerritoryDetailLayer::showCooldown() {
  // Returns whether time is left, so callers draw and decide in one call.
  const int64_t left = castles().cooldown();
  ui["m_timeText"].setText(formatTime(left));
  ui["Image_49"].setBright(left > 0);
  if (left == 0) ui.stop("cooldown");
  return left > 0;
}

void FairyauTerritoryDetailLayer::reqResetTime() {
  if (castles().cooldown() == 0) return;
  if (m_taken) return tell("txt_castle_taken");  // nobody pays for a fight that cannot be
  const int price = castles().getMsgCastleAns().role_info().next_reset_gold();
  const auto reset = [this] {
    castles().reqCastle(Castles::ResetCooldown, onAnswer([this] { showCooldown(); }));
  };
  askToSpend({txt("txt_territory_huafei"),
              price,
              txt("txt_territory_xianyu"),
              {plainWords(txt("txt_territory_czlqsj"))}},
             {this, reset});
}

// --- the fight ---

void FairyauTerritoryDetailLayer::fight() {
  // In a guild war a castle that the player's guild does not attack cannot be fought for from
  // here. The contest has no such bar.
  const bool defends = !m_castle.inContest() && !m_castle.myselfAttack;
  if (defends || m_taken) {
    tell(defends ? "txt_qwfsjmfs" : "txt_castle_taken");
    return autoBattle().stop();
  }
  // Comes after the refusals, so a reset is offered just for a fight that could follow.
  if (castles().cooldown() > 0) return reqResetTime();

  // Stored before the setup opens, so that it starts from the server's attack team.
  keepTeam(LEVLE_FAIRYAU_CASTLE, FIGHT_ATTACK, castles().getMsgCastleAns().attack_team());
  openTeamSetup(
      {.kind = LEVLE_FAIRYAU_CASTLE,
       .onOk = {this, [this] { sendTeam(); }},
       .onCancel = [] { autoBattle().stop(); },
       .onShown =
           [](std::function<void()> press) { autoBattle().start({nullptr, std::move(press)}); }});
  autoBattle().start({});
}

void FairyauTerritoryDetailLayer::sendTeam() {
  const MsgCopyTeam team = equipAttackTeam();
  if (autoBattle().isEnd()) return;
  // Waits for the answer, since startCastleFight builds the battle from it.
  const Reply reply = onAnswer([this] { startCastleFight(m_castle.war, m_castle.id); },
                               [](int code) {
                                 CCMessageBoxForErrno(code);
                                 autoBattle().stop();
                               });
  if (m_castle.inContest()) return castles().setTeam(Castles::SetCastleAttackTeam, team, reply);
  castles().setTeam(Castles::SetGuildWarTeam, team, reply, m_castle.id);
}

void FairyauTerritoryDetailLayer::startAutoBattle() {
  // Not yet told and told "no" differ: before the first progress the tap does nothing, after a
  // "no" it gives the reason.
  if (!m_mayAutoBattle) return;
  if (!*m_mayAutoBattle) {
    tell("txt_guaji_not_now");
    return;
  }
  autoBattle().setGuaJiState(true);
  goOn();
}

// In a cooldown it is the end of that which starts the fight.
void FairyauTerritoryDetailLayer::goOn() {
  autoBattle().addGuajiView();
  if (!showCooldown()) autoBattle().start({this, [this] { fight(); }});
}

}  // namespace plorx
