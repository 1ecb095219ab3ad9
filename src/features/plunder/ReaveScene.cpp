/*
 * Runs the contest's main screen. Shortly after construction it asks for GETINFO; the first
 * outcome, be it an answer or a refusal, binds the buttons, starts the timers and draws, while
 * later ones only draw again. What is drawn about the contest comes from the shared
 * ReaveScriptData, so this screen, its log and its opponent list work on the same held parts. A
 * poll and the new day ask for GETINFO again, and the shouldOpenBattlefield flag decides whether
 * the opponent list opens by itself on entry.
 */
#include "features/plunder/ReaveScene.h"

#include "features/plunder/ReaveOpponentList.h"
#include "features/plunder/ReaveRankListLayer.h"
#include "features/plunder/ReaveScriptData.h"
#include "features/plunder/ReaveShopLayer.h"
#include "msgreave.pb.h"
#include "net/Poll.h"
#include "player/GameRole.h"
#include "player/SdkManager.h"
#include "runtime/QKAudioManager.h"
#include "tables/ModuleId.h"
#include "tables/SceneResources.h"
#include "ui/dialogs/CommonRuleLayer.h"
#include "ui/dialogs/LogLayer.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/icons/RoleIcon.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

constexpr int kMusic = 1018;
constexpr float kRewardScale = 0.75f;

ReaveScriptData& plunder() { return ReaveScriptData::getInstance(); }

// The flag must fall before the city opens: complete() would otherwise bring up the opponent list
// by itself at the next visit.
void leave() {
  plunder().setShouldOpenBattlefield(false);
  goToCity();
}

}  // namespace

ReaveScene::ReaveScene() : SceneScreen("1reave/duoBaoDaHui", MODULE_DBDH) {
  loadResourceForScene(ui_reave);
  SdkManager::getInstance().analytics_retention("treasure");
  QKAudioManager::sharedAudioManager().playeMusicByMusicId(kMusic);
  CommonBarLayer::addTo(*this, leave, Bar::Plunder);
  ui.after("load", 0.1, [this] {
    // std::exchange hands back the old value, so the first run finds false and goes to complete(),
    // and later runs find true and go to showContest(). The buttons and timers are thus set up
    // once, even when the request is refused.
    const auto answered = [this] { std::exchange(m_complete, true) ? showContest() : complete(); };
    plunder().reqReave(ReaveScriptData::GETINFO, toShow(answered, [answered](int) { answered(); }));
  });
}

// While the contest is open only the leading camp gets a word; afterwards one has won and the
// other lost. For GROUPID_CHAN with open false the result is lost for the first camp and won for
// the second. With no winning camp both entries are empty, which hides both pictures.
std::array<std::string_view, 2> ReaveScene::campResults(int winningCamp, bool open) {
  const std::string_view ahead = open ? "img_db_lingxian.png" : "img_ty_shengli.png";
  const std::string_view behind = open ? "" : "img_ty_shibai.png";
  if (winningCamp == ReaveScriptData::GROUPID_JIE) return {ahead, behind};
  if (winningCamp == ReaveScriptData::GROUPID_CHAN) return {behind, ahead};
  return {};
}

void ReaveScene::complete() {
  ui["btn_rank"].bindBTN("夺宝大会排行榜按钮", [this] { showRanks(); });
  ui["btn_log"].bindBTN("夺宝大会战斗记录按钮", [this] { showLog(); });
  ui["btn_rule"].bindBTN("夺宝大会规则按钮", [] { popup<CommonRuleLayer>(rule_Reave); });
  ui["btn_shop"].bindBTN("夺宝大会商店按钮", ReaveShopLayer::open);
  ui["btn_battlefield"].bindBTN("夺宝大会战场按钮", [this] { goToBattlefield(); });
  showContest();
  // The clock moves isOpenServer(), but isOpenLocal() changes only with a GETINFO answer. They
  // differ once the window has opened or closed and agree again after the answer, so this check,
  // made every two seconds, sends a request only around such a change.
  const auto followWindow = [this] {
    if (plunder().isOpenLocal() == plunder().isOpenServer()) return;
    plunder().reqReave(ReaveScriptData::GETINFO, {this, [this] { showValues(); }});
  };
  ui.every("window", 2, polling(followWindow));
  // Unlike the poll, this also redraws the camp and the reward slots, which showValues() leaves
  // alone.
  onNewDay([this] {
    plunder().reqReave(ReaveScriptData::GETINFO, onAnswer([this] {
                         showPlayer();
                         showValues();
                       }));
  });
  // Comes last, so that showContest() has already handed the stored team to the team setup when
  // the list opens.
  if (plunder().getShouldOpenBattlefield()) goToBattlefield();
}

void ReaveScene::showContest() {
  showPlayer();
  showValues();
  plunder().setReaveTeamConfig();
}

void ReaveScene::showPlayer() {
  const MsgReaveInfo& contest = plunder().parts().reave_info();
  const std::string camp = ReaveScriptData::groupsName(contest.group_id());
  ui["own_camp"].setText(camp);
  // An id that is no camp has an empty name, and then the picture is plunder_emblem_0.png instead
  // of one named after an unexpected number.
  ui["own_emblem"].setPicture(fill("plunder_emblem_%d.png", camp.empty() ? 0 : contest.group_id()));
  const GameRole& role = GameRole::getRole();
  ui["avatar"].put(RoleIcon::createRoleIcon(role.m_head_id, role.vip, role.teamLevel)).setLeftTxt();
  RewardSlots{"rank_reward_", kRewardScale}.show(ui, awardsOf(contest.item_list()));
  RewardSlots{"week_reward_", kRewardScale}.show(ui, awardsOf(contest.week_item_list()));
}

void ReaveScene::showValues() {
  const MsgReaveInfo& contest = plunder().parts().reave_info();
  ui["kills_1"].setText(contest.black_kill());
  ui["kills_2"].setText(contest.white_kill());
  ui["own_name"].setText(GameRole::getRole().nickName);
  ui["own_rank"].setText(contest.my_rank_no());
  ui["own_score"].setText(contest.score());
  ui["own_kills"].setText(contest.my_kill());
  ui["own_streak"].setText(contest.last_kill());
  ui["own_week"].setText(contest.weekly_score());

  const bool open = plunder().isOpenServer();
  ui["window"]
      .setText(plunder().getTimeIntervalString())
      .setColor(Color::rgb(open ? 0xD1DD22 : 0xDD2222));
  ui["state"].setPicture(open ? "img_db_hdkqz.png" : "img_db_hdwkq.png");
  ui["battlefield_light"].showEffect("reaveBattleButton", open);

  int camp = 0;
  // The winner came with the last answer, so the words follow isOpenLocal(), the state at the time
  // of a GETINFO answer, and not the running clock used for the window above. The counter is
  // raised before use: the first picture goes to result_1, the second to result_2.
  for (const auto picture : campResults(contest.win_group_id(), plunder().isOpenLocal())) {
    ui.at("result_", ++camp).setPicture(picture).setVisible(!picture.empty());
  }
}

void ReaveScene::showRanks() { popup<ReaveRankListLayer>(); }

void ReaveScene::showLog() {
  LogLayer& log = popup<LogLayer>("夺宝大会日志关闭按钮");
  log.setTitle("imgdb_zdjl.png");
  // The log may be closed before the answer comes, so it is held weakly and skipped when gone. The
  // values are redrawn either way, since an answer can bring new contest figures too.
  const auto show = [this, log = Weak<LogLayer>(&log)] {
    if (LogLayer* open = log.get()) open->setLogData(plunder().getReaveLogData());
    showValues();
  };
  plunder().reqReave(ReaveScriptData::GETLOG, {this, show});
}

void ReaveScene::goToBattlefield() {
  // With the battlefield closed the flag is cleared, or each entry to the scene would try this
  // again. Opponents already held open the list without a request; only an empty list is asked for
  // first.
  if (!plunder().isOpenLocal()) {
    plunder().setShouldOpenBattlefield(false);
    return tell("txt_reave_zcygb");
  }
  const auto open = [this] {
    popup<ReaveOpponentList>(Callback<>{this, [this] { showRanks(); }},
                             Callback<>{this, [this] { showLog(); }});
  };
  if (!plunder().parts().raven_list().empty()) return open();
  plunder().reqReave(ReaveScriptData::GETINFO, onAnswer(open));
}

}  // namespace plorx
