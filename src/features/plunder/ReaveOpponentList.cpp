/*
 * Shows the opponents offered for plunder and starts fights with them. The list and the refresh
 * count are drawn from ReaveScriptData when the screen opens, after a refresh and after the
 * request that runs every 60 seconds. A challenge first needs energy, then a team, and only then a
 * place in the list as it stands at that moment. The flag for an open battlefield is up from
 * construction until onClose().
 */
#include "features/plunder/ReaveOpponentList.h"

#include "features/income/Income.h"
#include "features/plunder/ReaveScriptData.h"
#include "features/team/Team.h"
#include "msgreave.pb.h"
#include "net/Poll.h"
#include "ui/Tell.h"
#include "widgets/icons/RoleIcon.h"
#include "widgets/Outdated.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

constexpr double kRefreshSeconds = 60;

ReaveScriptData& plunder() { return ReaveScriptData::getInstance(); }

// The list may have changed while he has set his team. 0 when the opponent is in it no more.
int placeOf(const MsgReaveRavenUnit& opponent) {
  for (int place = 1; const MsgReaveRavenUnit& listed : plunder().parts().raven_list()) {
    // Both the id and the name must match. Places count from 1, which leaves 0 free to mean that
    // nobody was found.
    if (listed.gid() == opponent.gid() && listed.role_name() == opponent.role_name()) return place;
    ++place;
  }
  return 0;
}

}  // namespace

ReaveOpponentList::ReaveOpponentList(Callback<> showRanks, Callback<> showLog)
    : Screen("1reave/tiaoZhan") {
  bindClose("btn_close", "夺宝大会战场关闭按钮");
  ui["btn_refresh"].bindBTN("夺宝大会战场刷新按钮", [this] { askToRefresh(); });
  ui["btn_field_rank"].bindBTN("夺宝大会战场排行榜按钮", showRanks);
  ui["btn_field_log"].bindBTN("夺宝大会战场战斗记录按钮", showLog);
  showRefreshes();
  showOpponents();
  plunder().setShouldOpenBattlefield(true);
  ui.every("opponents", kRefreshSeconds, polling([this] { askAnew(); }));
}

void ReaveOpponentList::onClose() { plunder().setShouldOpenBattlefield(false); }

void ReaveOpponentList::askAnew() {
  plunder().reqReave(ReaveScriptData::GETINFO, onAnswer([this] {
                       showRefreshes();
                       showOpponents();
                     }));
}

void ReaveOpponentList::showOpponents() {
  const View list = ui["opponents"].clear(), sample = ui["opponent"];
  int number = 0;
  for (const MsgReaveRavenUnit& opponent : plunder().parts().raven_list()) {
    const View row = list.addItem(sample);
    row->setName(fill("opponent_%d", ++number));
    row["name"].setText(opponent.role_name());
    row["score"].setText(opponent.score());
    row["power"].setText(opponent.fighting());
    row["head"]
        .put(RoleIcon::createRoleIcon(opponent.head(), opponent.vip_level(), opponent.team_level()))
        .setLeftTxt(opponent.team_level());
    // The opponent is copied into the handler, as the next answer may replace the list that this
    // reference points into.
    row["btn_challenge"].bindBTN(fill("夺宝大会战场%d挑战按钮", number),
                                 [this, opponent] { challenge(opponent); });
    row["btn_challenge"].setEnabled(opponent.fight_flag() == 0);
    row["fought"].setVisible(opponent.fight_flag() != 0);
  }
}

void ReaveOpponentList::showRefreshes() {
  const MsgReaveInfo& contest = plunder().parts().reave_info();
  // Both numbers must have been sent; otherwise the text is left empty rather than showing
  // defaults.
  const bool known = contest.has_refresh_times() && contest.has_refresh_limit();
  ui["refreshes"].setText(known ? fill("%d/%d", contest.refresh_times(), contest.refresh_limit())
                                : "");
}

void ReaveOpponentList::askToRefresh() {
  const auto refresh = [this] {
    plunder().reqReave(ReaveScriptData::REFRESHLIST, onAnswer([this] {
                         showOpponents();
                         showRefreshes();
                       }));
  };
  // A free refresh goes ahead at once; any other sends the same request after the question about
  // its price.
  if (plunder().canFreeRefreshOpponentList()) return refresh();
  const MsgReaveInfo& contest = plunder().parts().reave_info();
  askToSpend(
      {txt("txt_ChangeLayer_hf"),
       contest.refresh_gold(),
       txt("txt_20_xianyu"),
       {plainWords(txt("txt_shua_xin_dui_shou"))},
       PriceQuestion::Count{txt("txt_battle_desc_22"), contest.manual_times(), {}, txt("txt_ci")}},
      {this, refresh});
}

void ReaveOpponentList::challenge(const MsgReaveRavenUnit& opponent) {
  // Any reason against a fight leads to the purchase of energy instead.
  if (!plunder().whyNot(ReaveScriptData::CHECKBEFOREREAVE).empty()) return buyEnergy();
  const auto check = [this, opponent](const TeamSetting&, const Reply& allowed) {
    if (const int place = placeOf(opponent)) return plunder().checkFight(place, allowed);
    // When the opponent is gone, the check is not passed on and the list is redrawn to show who is
    // left.
    showOpponents();
    tell("txt_opponent_gone");
  };
  challengeWithTeam(
      LEVEL_REAVE, *this, check, [] { plunder().enterFight(); }, outdated([this] { askAnew(); }));
}

}  // namespace plorx
