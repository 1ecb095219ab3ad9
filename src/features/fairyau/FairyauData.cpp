/*
 * Sends the requests about the own guild and keeps their answers merged in m_msg, from which the
 * getters and the whyNot checks read. Requests leave through fairyauMsgReq; setNewMsgAns decides
 * by the operation which lists an answer may replace, then updates the funds and copies the
 * guild's id and name to the player's role. The funds live apart in m_money, because
 * setFairyauMoney can change them without an answer of this kind. The checks judge only by what
 * was last received, so the matching request has to be answered first.
 */
#include "features/fairyau/FairyauData.h"

#include <algorithm>

#include "features/fairyau/FairyauNetData.h"
#include "msgfairyau.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "net/Poll.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tables/GameData.h"
#include "tables/Notices.h"
#include "ui/dialogs/DayLog.h"
#include "widgets/Screen.h"

namespace plorx {

FairyauData::FairyauData() : m_msg(std::make_unique<MsgAnsFairyau>()) {}
FairyauData::~FairyauData() = default;

FairyauData& FairyauData::getInstance() { return ScriptMgr::current().get<FairyauData>(); }

// --- requests ---

void FairyauData::reqFairyau(Opt opt, const Reply& reply) {
  fairyauMsgReq(roleRequest<MsgReqFairyau>(opt), reply);
}

void FairyauData::fairyauMsgReq(const MsgReqFairyau& message, const Reply& reply) {
  FairyauNetData::getInstance().msgReq(msgType_Fairyau, message, reply);
}

void FairyauData::reqRedPoints(const Owner& asker, std::function<void()> told) {
  // `told` is captured by reference and moved away, so the lambda is good for one run, within this
  // call. The empty handler swallows a refusal.
  poll([&] { reqFairyau(GET_RED_LIST, onAnswer(asker, std::move(told), [](int) {})); });
}

void FairyauData::create(const std::string& name, int icon, const Reply& reply) {
  auto message = roleRequest<MsgReqFairyau>(CREATE);
  message.set_fairyau_icon(icon);
  message.set_fairyau_name(name);
  fairyauMsgReq(message, reply);
}

void FairyauData::search(const std::string& name, const Reply& reply) {
  auto message = roleRequest<MsgReqFairyau>(SEARCH);
  message.set_fairyau_name(name);
  fairyauMsgReq(message, reply);
}

void FairyauData::join(int fairyau_id, const Reply& reply) {
  auto message = roleRequest<MsgReqFairyau>(JOIN);
  message.set_fairyau_id(fairyau_id);
  fairyauMsgReq(message, reply);
}

void FairyauData::appoint(int gid, int position, const Reply& reply) {
  auto message = roleRequest<MsgReqFairyau>(ORDER);
  message.set_member_gid(gid);
  message.set_position(position);
  fairyauMsgReq(message, reply);
}

void FairyauData::fire(int gid, const Reply& reply) {
  auto message = roleRequest<MsgReqFairyau>(FIRE);
  message.set_member_gid(gid);
  fairyauMsgReq(message, reply);
}

void FairyauData::settleApplication(int gid, bool accepted, const Reply& reply) {
  auto message = roleRequest<MsgReqFairyau>(JOIN_DEAL);
  message.set_member_gid(gid);
  message.set_apply_result(accepted ? 1 : 0);
  fairyauMsgReq(message, reply);
}

void FairyauData::changeSettings(int icon, int join_level_limit, const Reply& reply) {
  auto message = roleRequest<MsgReqFairyau>(FAIRYAU_SYS);
  message.set_fairyau_icon(icon);
  message.set_join_level_limit(join_level_limit);
  fairyauMsgReq(message, reply);
}

void FairyauData::changeNotice(const std::string& notice, const Reply& reply) {
  auto message = roleRequest<MsgReqFairyau>(MODIFY_NOTICE);
  message.set_fairyau_notice(notice);
  fairyauMsgReq(message, reply);
}

void FairyauData::changeRights(std::span<const int32_t> open_right, const Reply& reply) {
  auto message = roleRequest<MsgReqFairyau>(JURISDIC_SYS);
  message.mutable_open_right()->Add(open_right.begin(), open_right.end());
  fairyauMsgReq(message, reply);
}

void FairyauData::buy(const MsgFairyauShop& goods, const Reply& reply) {
  auto message = roleRequest<MsgReqFairyau>(BUY_SHOP_ITEM);
  // The field called shop_index carries the item_no of the goods, not their place in the list.
  message.set_shop_index(goods.item_no());
  fairyauMsgReq(message, reply);
}

void FairyauData::bless(int feeding, const Reply& reply) {
  auto message = roleRequest<MsgReqFairyau>(BLESS);
  message.set_bless_type(feeding);
  fairyauMsgReq(message, reply);
}

void FairyauData::openChest(int chest, const Reply& reply) {
  auto message = roleRequest<MsgReqFairyau>(RECEIVE_BLESS_GIFT);
  message.set_bless_reward(chest);
  fairyauMsgReq(message, reply);
}

// --- answers ---

void FairyauData::setNewMsgAns(const MsgAnsFairyau& answer) {
  using Ans = MsgAnsFairyau;
  const int opt = answer.opt();
  // Leaving wipes everything before the merge, so what this answer itself brings survives. The
  // code goes on to tellRole, which then takes the guild from the role too. m_money needs its own
  // reset because it is not part of m_msg.
  if (opt == QUIT_FAIRYAU) {
    m_msg->Clear();
    m_money = 0;
  }
  // This answer is kept apart: it touches only gid, opt and the red list, and returns before the
  // funds and the role are looked at. The list is replaced even when empty, or a red point could
  // never go out.
  if (opt == GET_RED_LIST) {
    takeFields(
        *m_msg, answer,
        {Ans::kGidFieldNumber, Ans::kOptFieldNumber, MergeRule::always(Ans::kRedListFieldNumber)});
    return;
  }
  // The three lists are held back from the general merge. Members and applications are taken from
  // MEMBER_LIST answers only, the red list from GET_RED_LIST only, so no other answer can disturb
  // them.
  takeAllBut(*m_msg, answer,
             {Ans::kRedListFieldNumber, Ans::kMemberListFieldNumber, Ans::kApplyListFieldNumber});
  if (opt == GET_INFO) {
    // Who has been dismissed meanwhile is told of no guild.
    takeFields(*m_msg, answer,
               {MergeRule::always(Ans::kInFairyauFieldNumber),
                MergeRule::always(Ans::kFairyauDataFieldNumber)});
  } else if (opt == SEARCH) {
    // A search without a hit must empty the list, not leave the guilds of the search before.
    takeFields(*m_msg, answer, {MergeRule::always(Ans::kFairyauListFieldNumber)});
  } else if (opt == GET_DAILY_RECORD) {
    takeFields(*m_msg, answer, {MergeRule::always(Ans::kLogListFieldNumber)});
  } else if (opt == MEMBER_LIST) {
    // Both are replaced even when empty, so that the last application disappears once it is
    // settled.
    takeFields(*m_msg, answer,
               {MergeRule::always(Ans::kMemberListFieldNumber),
                MergeRule::always(Ans::kApplyListFieldNumber)});
  }
  // An answer without the funds leaves m_money alone. The sum within m_msg may therefore be older
  // than m_money; read it through getFairyauMoney.
  if (answer.fairyau_data().has_fairyau_money()) m_money = answer.fairyau_data().fairyau_money();
  tellRole();
}

// Id 0 stands for no guild. The name is reset first, so that the one of a former guild cannot
// remain.
void FairyauData::tellRole() const {
  GameRole& role = GameRole::getRole();
  role.m_fairyau_id = getBaseData().fairyau_id();
  role.team_name.reset();
  if (role.m_fairyau_id != 0) role.team_name = getBaseData().name();
}

const MsgFairyauData& FairyauData::guild() const { return m_msg->fairyau_data(); }
const MsgFairyauList& FairyauData::getBaseData() const { return guild().fairyau_unit(); }
bool FairyauData::isMember() const { return m_msg->in_fairyau() == 1; }

bool FairyauData::hasRedPoint(int kind) const {
  return std::ranges::find(m_msg->red_list(), kind) != m_msg->red_list().end();
}

DayLog FairyauData::getGuildLog() const {
  DayLog log;
  for (const MsgFairyauLog& event : m_msg->log_list()) {
    std::string text =
        guildLogText(GameData::getInstance(), event.id(), event.name(), event.role_name());
    // Events for which there is no text are left out of the log.
    if (!text.empty()) log.add(event.time(), std::move(text));
  }
  return log;
}

// --- may I? ---

std::string FairyauData::whyNotEnter() const {
  if (!isMember()) return txt("txt_battle_desc_11");
  return guild().module_limit_flag() != 0 ? txt("txt_tuimengdangrixianzhi") : "";
}

// The one number holds either a rule or a level: 0 refuses everybody, 1 lets anybody apply
// whatever his level, and anything else is the lowest team level. With 30, a team of level 29 is
// refused and one of level 30 may join.
std::string FairyauData::whyNotJoin(const MsgFairyauList& wanted) const {
  const int rule = wanted.join_level_limit();
  if (rule == JOIN_CLOSED) return txt("txt_xmjinzhijianru");
  const bool byLevel = rule != JOIN_BY_APPLICATION;
  return byLevel && GameRole::getRole().teamLevel < rule ? txt("txt_level_not_enough") : "";
}

// The own position is found by gid in the member list. Until MEMBER_LIST has been answered he is
// not in it and counts as MEMBER, the position with the fewest rights.
int FairyauData::ownPosition() const {
  const auto own = std::ranges::find(m_msg->member_list(), GameRole::getRole().gid,
                                     [](const MsgMemberList& member) { return member.gid(); });
  return own == m_msg->member_list().end() ? MEMBER : own->position();
}

std::string FairyauData::whyNotAppoint() const {
  return ownPosition() == LEADER ? "" : txt("txt_mengzhu_tip");
}

// Any position but MEMBER may dismiss, but only plain members can be dismissed: even the leader is
// refused when he picks an elder.
std::string FairyauData::whyNotFire(const MsgMemberList& member) const {
  if (ownPosition() == MEMBER) return txt("txt_mengzhu_tip");
  return member.position() == MEMBER ? "" : txt("txt_member_mgr_tip");
}

// Having exactly the price is enough: 50 buys what costs 50, 49 does not.
std::string FairyauData::whyNotBuy(const MsgFairyauShop& goods) const {
  return guild().my_devote() < goods.consume_item().item_num() ? txt("txt_xianmeng_gong_xian_bu_zu")
                                                               : "";
}

// Devotion is checked first, so a player short of both devotion and refreshes is told of the
// devotion.
std::string FairyauData::whyNotRefreshShop() const {
  if (guild().my_devote() < m_msg->shop_consume()) return txt("txt_xianmeng_gong_xian_bu_zu");
  return m_msg->shop_num() > 0 ? "" : txt("txt_limit_refresh_count");
}

// The VIP limit counts for VIP_RAISE only; the other feedings pass whatever his VIP level.
std::string FairyauData::whyNotBless(int feeding) const {
  const bool tooLow = GameRole::getRole().vip < m_msg->bless_data().vip_limit();
  return feeding == VIP_RAISE && tooLow ? txt("txt_vip_level_not") : "";
}

}  // namespace plorx
