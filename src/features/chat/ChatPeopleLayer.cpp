/*
 * Shows the author of a chat line with the details that the line itself carries, and offers to
 * befriend him, write to him or blacklist him. The actions address him by m_gid, and bindAction
 * swaps them for a tip when the player looks at himself.
 */
#include "features/chat/ChatPeopleLayer.h"

#include "features/friends/FriendData.h"
#include "features/friends/Friends.h"
#include "features/mail/Mail.h"
#include "msgchat.pb.h"
#include "msgfriend.pb.h"
#include "player/GameRole.h"
#include "player/RoleRequest.h"
#include "ui/Tell.h"
#include "widgets/icons/RoleIcon.h"

namespace plorx {

ChatPeopleLayer::ChatPeopleLayer(const MsgCtTextUnit& line)
    : Screen("1chat/xinxitanchuang"), m_gid(line.author_gid()) {
  ui["node_head_place"].put(
      RoleIcon::createRoleIcon(line.author_icon(), line.vip_level(), line.author_level()));
  ui["label_name"].setText(line.author_name());
  ui["label_level"].setText(fill("Lv:%d", line.author_level()));
  ui["label_xianmeng_name"].setText(line.fairyau_name());
  ui["label_fight"].setText(line.author_fighting());

  bindClose("button_close", "关闭界面");
  bindAction("button_add_friend", "添加好友", "txt_wu_fa_tian_jia",
             [this] { applyForFriend(m_gid, {this, [this] { close(); }}); });
  // The name is copied into the callback because the line is only a reference and may be gone when
  // the button is touched.
  bindAction("button_send_mail", "发送邮件", "txt_wu_fa_gei_zi_ji",
             [this, name = line.author_name()] {
               openWriteMail(name, m_gid);
               close();
             });
  bindAction("button_shit", "拉入黑名单", "txt_wu_fa_la_hei_zi_ji", [this] { blacklist(); });
}

void ChatPeopleLayer::bindAction(const char* button, std::string opname, const char* ownTip,
                                 View::Call action) {
  // Replaced before binding, so no request about the player himself can leave from here.
  if (m_gid == GameRole::getRole().gid) {
    action = [ownTip] { tell(ownTip); };
  }
  ui[button].bindBTN(std::move(opname), std::move(action));
}

void ChatPeopleLayer::blacklist() {
  MsgReqFriend message = roleRequest<MsgReqFriend>(FriendData::BLACKLIST);
  message.set_target_gid(m_gid);
  // Runs on success only; after a refusal tellFriendRefusal answers and the page stays open.
  const auto listed = [this] {
    close();
    tell("txt_gai_wan_jia_yi_bei_la_hei");
  };
  FriendData::getInstance().sendReq(message, onAnswer(listed, tellFriendRefusal));
}

}  // namespace plorx
