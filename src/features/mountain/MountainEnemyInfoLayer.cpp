/*
 * Shows the opponent of the current stage with his cards and the rewards, and leads into the
 * battle against him. The constructor remembers the stage and his name, and challenge compares
 * both with MountainData before the team is dealt with and again before the request goes out. Once
 * the server agrees, enterFight builds the battle from the held answer.
 */
#include "features/mountain/MountainEnemyInfoLayer.h"

#include "features/fight/Fight.h"
#include "features/mountain/MountainData.h"
#include "features/team/Team.h"
#include "msgmountain.pb.h"
#include "names/originalRes_background.h"
#include "player/BattleTeam.h"
#include "tables/GameData.h"
#include "ui/Tell.h"
#include "ui/WhyNot.h"
#include "widgets/cards/EnemyHeads.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/RoleIcon.h"
#include "widgets/Outdated.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

MountainData& mountain() { return MountainData::getInstance(); }

const MsgMountainData& stageData() {
  return mountain().getMsgAns().mountain_info().mountain_data();
}

void sendTeam(const TeamSetting& team, const Reply& reply) {
  // An empty text means that nothing speaks against the team. Otherwise no request is made.
  if (!refuseFor(mountain().whyNotSend(team))) mountain().setTeam(team, reply);
}

// Both sides begin as the last battle has left them; the own side by its mark.
void enterFight() {
  const MsgMountainData& stage = stageData();
  BattleSetup setup = BattleSetup::against(fight_type_huodong3, stage.enemy_hp_list(), res::cj_004);
  setup.level.setSummonInfo(stage.summon_card_info());
  int index = 0;
  for (const MsgMouCardStatus& enemy : stage.enemy_status_list()) {
    // Enemies are numbered from 1 in the order of the list: healths of 500 and 0 become {1, 500}
    // and {2, 0}.
    setup.level.enemyStarts[0].push_back({++index, enemy.afterhp()});
  }
  setup.opponent = {stage.role_info().nick_name(), stage.role_info().head()};
  // The mark selects the provider that addMountainRoutes has registered, which fills in the cards
  // and the health and charge they carry.
  BattleTeam::getInstance().mark(BattleTeam::Mountain);
  GameData::getInstance().curlevelId = 0;
  enterBattle(setup);
}

}  // namespace

MountainEnemyInfoLayer::MountainEnemyInfoLayer(Callback<> changed)
    : Screen("1mountain/tiaozhan"),
      m_stage(mountain().getCurrentLevelID()),
      m_opponent(stageData().role_info().nick_name()),
      m_changed(std::move(changed)) {
  bindClose("close_btn", "关闭");
  ui["fight_btn"].bindBTN("挑战", [this] { challenge(); });
  ui["Text_1"].setText(txt("txt_m_wenzidi") + "\n" + MountainData::stageName(m_stage) + "\n" +
                       txt("txt_m_guan"));

  const MsgRoleInfo& opponent = stageData().role_info();
  ui["icon_panel"]
      .put(RoleIcon::createRoleIcon(opponent.head(), opponent.vip_level(), opponent.team_level()))
      .setScale(0.9f);
  ui["name_txt"].setText(opponent.nick_name());
  ui["fairyau_txt"].setText(opponent.fairyau_name().empty() ? txt("txt_not_join_fairyau")
                                                            : opponent.fairyau_name());
  ui["fighting_txt"].setText(opponent.fight());

  const auto& enemies = stageData().enemy_hp_list().card_list();
  int next = 0;
  for (const View& place : ui.all("enemy_icon")) {
    // With 3 enemies and 5 places the last two are hidden and skipped, so next stays within the
    // list.
    if (!place.setVisible(next < enemies.size())->visible()) continue;
    const MsgCardUnit& card = enemies[next++];
    // Without an id the place stays empty but is used up, so the enemies after it keep their
    // positions.
    if (card.id() > 0) putHead(place, card.id(), HeadIcon::frameOfStage(card.stage()), 0.8f);
  }
  RewardSlots{"goods_icon", 0.85f}.show(ui, awardsOf(stageData().random_list()));
}

// Another device of his may have beaten this opponent, or begun anew with others.
bool MountainEnemyInfoLayer::isGone() const {
  const std::string& now = stageData().role_info().nick_name();
  // The stage alone is not enough, as the same stage may have another opponent after a reset. An
  // empty name proves no change and is not counted as one.
  return mountain().getCurrentLevelID() != m_stage || (!now.empty() && now != m_opponent);
}

void MountainEnemyInfoLayer::challenge() {
  if (isGone()) return closeAfter(m_changed);
  const auto start = [this] {
    // Time may pass before this runs, so the check from the beginning is made again.
    if (isGone()) return tell("txt_opponent_gone");
    mountain().challenge(m_stage, onAnswer(enterFight, outdated([this] { m_changed(); })));
  };
  // Takes fallen cards out of the team first, as whyNotSend refuses a team that still has one.
  mountain().checkCardState();
  challengeWithTeam(LEVEL_MOUNTAIN, *this, sendTeam, start);
}

}  // namespace plorx
