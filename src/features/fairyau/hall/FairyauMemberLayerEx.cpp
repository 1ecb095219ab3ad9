/*
 * Shows the guild's members or those who apply, and carries out what is done to one of them. The
 * answer to one request holds both lists, and refreshList draws the one that the chosen tab stands
 * for. A touch on a row leads to popMenu, popInfo or settle. Appointing, expelling and settling an
 * application end in reqListInfo, which closes the menu and loads the list anew, after a success
 * as well as when the reply is handled as outdated.
 */
#include "features/fairyau/hall/FairyauMemberLayerEx.h"

#include <algorithm>
#include <array>

#include "engine/controls/Panel.h"
#include "features/fairyau/FairyauCustomDialogView.h"
#include "features/fairyau/FairyauData.h"
#include "features/fairyau/FairyauScene.h"
#include "features/friends/FriendData.h"
#include "features/friends/Friends.h"
#include "features/mail/Mail.h"
#include "msgfairyau.pb.h"
#include "msgfriend.pb.h"
#include "player/RoleRequest.h"
#include "tables/ServerClock.h"
#include "ui/QKTool.h"
#include "ui/Tell.h"
#include "ui/WhyNot.h"
#include "widgets/icons/RoleIcon.h"
#include "widgets/lists/PlayerInfoView.h"
#include "widgets/Outdated.h"

namespace plorx {
namespace {

const std::string& guildName() { return FairyauData::getInstance().getBaseData().name(); }

std::string lastSeen(const MsgMemberList& member) {
  if (member.online_flag() != 0) return txt("txt_online");
  // The time away is counted against the server's clock and not the device's, which may be set
  // differently.
  return txt("txt_offline") + convertSecondsToFriendFormat(ServerClock::getInstance().getNowTime() -
                                                           member.logout_time());
}

// What can be done with one member. It stays while the dialogs that it opens are up.
class MemPlayerInfo : public Window {
 public:
  // Only shows the member, and closes by itself on a touch or on back. What the buttons do is
  // bound by popMenu, which owns the actions.
  MemPlayerInfo(const MsgMemberList& member, Vec2 head) : Window("1fairyau/chengyuanxinxi2") {
    ui["Text_Name"].setText(member.nick_name());
    ui["Text_XM_Name"].setText(guildName());
    RoleIcon& icon = ui["Pnl_Head"].put(RoleIcon::createRoleIcon(member.head_id()));
    icon.setLeftTxt(member.team_level());
    icon.getRoot().setTouches(Widget::Touches::Off);
    placeBesideHead(ui.node(), head);
    onAnyTouch(*this, [this] { close(); });
    bindBack([this] { close(); });
  }
};

// The choice between the two positions that a member can be given.
class AppointView : public Screen {
 public:
  // The callbacks belong to the member screen: appointed is passed on when the server agrees,
  // refused goes to the handling of an outdated answer.
  AppointView(const MsgMemberList& member, Callback<> appointed, Callback<> refused)
      : Screen("1fairyau/renming") {
    const bool deputy = member.position() == FairyauData::DEPUTY;
    // The first choice is always LEADER. The second is whichever of the two lower positions the
    // member does not have: MEMBER for a deputy, DEPUTY for the others.
    const std::array<int, 2> offered{FairyauData::LEADER,
                                     deputy ? FairyauData::MEMBER : FairyauData::DEPUTY};
    ui["Text_Content"].setText(fill(txt("txt_member_renming_str"), member.nick_name()));
    ui["Text_Choice_2"].setText(txt(deputy ? "txt_AppointView_cy" : "txt_AppointView_fmz"));
    for (const size_t box : {0u, 1u}) {
      const std::vector<View> boxes = ui.all("CheckBox_", offered.size());
      boxes[box].bindCheck([=, this](bool checked) {
        // 1 - box is the other of the two, so at most one stays checked. Unchecking the chosen box
        // puts the position back to kNone.
        boxes[1 - box].setChecked(false);
        m_position = checked ? offered[box] : kNone;
      });
    }
    bindClose("Button_Cancle", "取消");
    // The gid is copied, since the reference to the member is not kept beyond the constructor.
    ui["Button_Ok"].bindBTN("确定", [=, this, gid = member.gid()] {
      FairyauData::getInstance().appoint(
          gid, m_position,
          onAnswer([this, appointed] { closeAfter(appointed); }, outdated(refused)));
    });
  }

 private:
  static constexpr int kNone = -1;  // for the server to refuse
  int m_position = kNone;
};

}  // namespace

// Holds a copy of the member, so that a row does not depend on the answer it was read from.
struct MemberRow {
  MsgMemberList member;
  bool applicant;
};

// One kind of cell serves both tabs: setData shows either the member's or the applicant's panel.
// Touches on the head and on the two buttons are passed to the list as a Control, apart from a
// touch on the row itself.
class MemberTableItem : public TableItem<MemberRow> {
 public:
  enum Control { HEAD, ACCEPT, IGNORE };

  explicit MemberTableItem(Ref<Node> root) : TableItem(std::move(root)) {
    // Bound once per cell. Only the control is reported, and the list's handler reads from the
    // row's current entry whom it concerns.
    ui["Button_Yes"].bindBTN("同意", [this] { otherTouched(ACCEPT); });
    ui["Button_No"].bindBTN("忽略", [this] { otherTouched(IGNORE); });
  }

  void setData(const MemberRow& row) override {
    const MsgMemberList& member = row.member;
    setSubject(member.gid());
    ui["Panel_Member"].setVisible(!row.applicant);
    ui["Panel_Applicant"].setVisible(row.applicant);
    ui["Text_Name"].setText(member.nick_name());
    ui["Text_Job"].setText(guildPositionText(member.position()));
    ui["Text_GongXian_Val"].setText(member.devote());
    ui["Text_Time"].setText(lastSeen(member)).setColor(member.online_flag() ? kOnline : kOffline);

    RoleIcon& head = ui["Panel_Head"].put(
        RoleIcon::createRoleIcon(member.head_id(), member.vip_level(), member.team_level()));
    head.setVipVisible(!row.applicant);
    // An applicant's head shows no VIP level and opens nothing; a member's leads to popInfo.
    if (row.applicant) {
      head.getRoot().setTouches(Widget::Touches::Off);
    } else {
      head.setClickCallback([this](RoleIcon&) { otherTouched(HEAD); });
    }
  }

  // In world coordinates, because the windows placed beside the head are not children of the row.
  Vec2 headPlace() const { return ui["Panel_Head"]->worldBox().center(); }

 private:
  static constexpr Color kOnline{143, 214, 160}, kOffline{168, 176, 192};
};

FairyauMemberLayerEx::FairyauMemberLayerEx()
    : Screen("1fairyau/chengyuan"),
      m_list(RankTableView<MemberTableItem>::create(ui["ScrollView_1"], ui["Panel_Root"])) {
  m_list->setItemClickCallback([this](MemberTableItem& row) { popMenu(row); });
  m_list->itemOtherTouchCallback_ = [this](MemberTableItem& row, int control) {
    if (control == MemberTableItem::HEAD) return popInfo(row);
    // HEAD has returned above, so whatever is not ACCEPT here is IGNORE and turns the applicant
    // away.
    settle(row.entry().member.gid(), control == MemberTableItem::ACCEPT);
  };
  ui["Button_Close"].bindBTN("关闭", [] { FairyauScene::running().remove(FairyauScene::MEMBERS); });
  ui.bindTabs({"Button_1", "Button_2"}, m_tab, "成员页签", [this](int tab) {
    // The tab is set before the request, since refreshList reads it when the answer comes. The old
    // rows and the note for an empty list are cleared at once, so that neither is taken for the
    // new tab's content.
    m_tab = tab;
    m_list->showItems({});
    ui["Text_No_List"].setVisible(false);
    reqListInfo();
    return true;
  });
  reqListInfo();
}

// Defined here, where MemberTableItem is complete; the header only declares it, and destroying
// m_list needs the whole type.
FairyauMemberLayerEx::~FairyauMemberLayerEx() = default;

void FairyauMemberLayerEx::onClose() {
  // The menu is a child of this screen, but the info view was never added to it and has to be
  // closed by hand.
  if (m_info) m_info->close();
}

// --- the list ---

void FairyauMemberLayerEx::reqListInfo() {
  if (m_menu) m_menu->close();  // its member may be gone, or have another position
  FairyauData& guilds = FairyauData::getInstance();
  guilds.reqFairyau(FairyauData::MEMBER_LIST, toShow([this] { refreshList(); }));
  guilds.reqRedPoints(*this, [this, &guilds] {
    ui["tishi_ing"].setVisible(guilds.hasRedPoint(FairyauData::RED_APPLICATION));
  });
}

void FairyauMemberLayerEx::refreshList() {
  const MsgAnsFairyau& answer = FairyauData::getInstance().getMsgAns();
  const bool applicants = m_tab == APPLY_BTN;
  std::vector<MemberRow> rows;
  for (const MsgMemberList& member : applicants ? answer.apply_list() : answer.member_list()) {
    rows.push_back({member, applicants});
  }
  if (!applicants) {
    // Puts those online first and keeps the server's order within both groups: A offline, B
    // online, C offline, D online becomes B, D, A, C.
    std::ranges::stable_partition(rows, [](auto& row) { return row.member.online_flag() == 1; });
  }
  // Asked before the rows are moved into the list.
  ui["Text_No_List"].setVisible(rows.empty());
  m_list->showItems(std::move(rows));
}

void FairyauMemberLayerEx::popMenu(const MemberTableItem& row) {
  // A copy, because the actions bound below run later, when the row may already show someone else.
  const MsgMemberList member = row.entry().member;
  // Applicants have their own two buttons, and nobody gets a menu for himself.
  if (row.entry().applicant || member.gid() == GameRole::getRole().gid) return;
  if (m_menu) m_menu->close();
  const Ref<Window> menu = make<MemPlayerInfo>(member, row.headPlace());
  m_menu = menu.get();
  addChild(menu);
  menu->ui["Button_Job"].bindBTN("任命", [=, this] { appoint(member); });
  menu->ui["Button_Email"].bindBTN("发送邮件",
                                   [=] { openWriteMail(member.nick_name(), member.gid()); });
  menu->ui["Button_Fire"].bindBTN("开除", [=, this] { fire(member); });
  menu->ui["Button_Friend"].bindBTN("加为好友", [=, this] { befriend(member); });
}

void FairyauMemberLayerEx::popInfo(const MemberTableItem& row) {
  const MsgMemberList& member = row.entry().member;
  if (m_info) m_info->close();
  m_info = PlayerInfoView::pop({member.head_id(), member.vip_level(), member.nick_name(),
                                guildName(), PlayerInfoView::teamOf(member.history_team())},
                               row.headPlace())
               .get();
}

// --- what is done to one of them ---

void FairyauMemberLayerEx::appoint(const MsgMemberList& member) {
  // Refused before the dialog opens, so that the player does not choose a position in vain.
  if (refuseFor(FairyauData::getInstance().whyNotAppoint())) return;
  const auto appointed = [this] {
    reqListInfo();
    tell("txt_renming_sucess");
  };
  addChild(make<AppointView>(member, Callback<>{this, appointed},
                             Callback<>{this, [this] { reqListInfo(); }}));
}

void FairyauMemberLayerEx::fire(const MsgMemberList& member) {
  if (refuseFor(FairyauData::getInstance().whyNotFire(member))) return;
  const auto send = [this, gid = member.gid()] {
    // Success and an outdated answer both mean that the list on screen no longer holds, so both
    // load it anew.
    const auto ask = [this] { reqListInfo(); };
    FairyauData::getInstance().fire(gid, onAnswer(ask, outdated(ask)));
  };
  FairyauCustomDialogView::ask(txt("txt_sure_yao") + member.nick_name() + txt("txt_tichu_fariryau"),
                               {this, send});
}

void FairyauMemberLayerEx::befriend(const MsgMemberList& member) {
  const auto send = [this, gid = member.gid()] {
    auto message = roleRequest<MsgReqFriend>(FriendData::APPLY);
    message.set_target_gid(gid);
    const auto sent = [this] {
      // Only draws again from the answer already held. As reqListInfo is not called, the menu
      // stays open, unlike after the other actions.
      refreshList();
      tell("txt_add_friend_success_1");
    };
    FriendData::getInstance().sendReq(message, onAnswer(sent, tellFriendRefusal));
  };
  FairyauCustomDialogView::ask(txt("txt_sure_add") + member.nick_name() + txt("txt_add_friend_2"),
                               {this, send});
}

void FairyauMemberLayerEx::settle(int gid, bool accepted) {
  const auto settled = [this, accepted] {
    reqListInfo();
    // Turning an applicant away just reloads the list, without a tip.
    if (accepted) tell("txt_fairyau_zengjia");
  };
  FairyauData::getInstance().settleApplication(
      gid, accepted, onAnswer(settled, outdated([this] { reqListInfo(); })));
}

}  // namespace plorx
