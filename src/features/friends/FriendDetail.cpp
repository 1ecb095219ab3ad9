/*
 * Draws one player as a row and passes on the taps on it. One layout serves several lists: the
 * entry names the button panel to show, setData() fills the row from the unit and its flags, and
 * each control reports its code through touched(), so that the owner of the list sends the
 * requests.
 */
#include "features/friends/FriendDetail.h"

#include "engine/controls/Panel.h"
#include "msgfriend.pb.h"
#include "runtime/Texts.h"
#include "tables/ServerClock.h"
#include "ui/QKTool.h"
#include "widgets/icons/RoleIcon.h"

namespace plorx {
namespace {

constexpr std::string_view kFriendsPanel = "friend_pnl_2";

// By the server's flag: 0 can be done, 1 has been done, anything else cannot be.
void showState(const View& button, int flag, const char* toDo, const char* done) {
  button.setText(txt(flag == 1 ? done : toDo)).setEnabled(flag == 0);
}

}  // namespace

void showFriendBasics(const View& ui, const View& head, const MsgFriendUnit& unit) {
  head.put(RoleIcon::createRoleIcon(unit.icon(), unit.vip_level(), unit.level()))
      .getRoot()
      .setTouches(Widget::Touches::Off);
  ui["friendName_lbl"].setText(unit.name());
  ui["zhanLiShuZhi_lbl"].setText(unit.power());
}

FriendDetail::FriendDetail(Ref<Node> root) : TableItem(std::move(root)) {
  constexpr std::pair<const char*, Control> kButtons[] = {
      {"give_btn", kGive},   {"receive_btn", kTake},  {"apply_btn", kApply},
      {"agree_btn", kAgree}, {"refuse_btn", kRefuse}, {"delete_btn", kPardon}};
  for (const auto& button : kButtons) {
    ui[button.first].bindBTN(fill("friend %s", button.first),
                             [this, control = button.second] { touched(control); });
  }
  ui["head_pnl"].bindTouch("friend head_pnl", [this] { touched(kHead); });
}

void FriendDetail::setData(const FriendEntry& entry) {
  const MsgFriendUnit& unit = *entry.unit;
  setSubject(unit.gid());
  // The names are compared by content. Only a row of the friends tab opens the popup from its
  // head.
  showFriendBasics(ui, ui["head_pnl"].setTouchable(entry.panel == kFriendsPanel), unit);
  const int64_t away = ServerClock::getInstance().getNowTime() - unit.time();
  ui["online_lbl"].setVisible(unit.online() == 1);
  // A last time ahead of the clock would give a negative span, so it is raised to 0: now 100 and
  // time 103 give -3, then 0.
  ui["offline_lbl"]
      .setVisible(unit.online() != 1)
      .setText(txt("txt_offline") + convertSecondsToFriendFormat(std::max<int64_t>(away, 0)));
  for (const Ref<Node>& panel : ui["buttons"]->children()) {
    panel->setVisible(panel->name() == entry.panel);
  }
  showState(ui["give_btn"], unit.send(), "txt_zeng_song_ti_li", "txt_yi_zeng_song");
  showState(ui["receive_btn"], unit.get(), "txt_ling_ti_li", "txt_yi_ling_qu");
  // The comparison leaves only 1 or 0 as the flag: an `apply` of 1 shuts the button, any other
  // value keeps it open.
  showState(ui["apply_btn"], unit.apply() == 1, "txt_shen_qing", "txt_yi_shen_qing");
}

}  // namespace plorx
