/*
 * Keeps one message as the store of all friend lists, counts and red points, and merges every
 * answer into it. An answer first empties the list that was asked for, then settles applications
 * or red points, and only then adds what it brought. The getters read straight from the store, so
 * a reference to a list shows later changes too.
 */
#include "features/friends/FriendData.h"

#include <algorithm>

#include "engine/scene/Director.h"
#include "msgfriend.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

FriendData::FriendData() : m_msg(std::make_unique<MsgAnsFriend>()) {}
// Defined here, where the message type is complete, as the unique_ptr needs it to delete the
// message.
FriendData::~FriendData() = default;

FriendData& FriendData::getInstance() { return ScriptMgr::current().get<FriendData>(); }

void FriendData::sendReq(const MsgReqFriend& message, const Reply& reply) {
  request(msgType_Friend, message, reply);
}

void FriendData::setFriendMsgData(const MsgAnsFriend& answer) {
  // Must come before the merge: an empty list brings no entries, and the old ones would otherwise
  // stay.
  clearListOf(answer.opt());
  if (answer.opt() == SETTLE || answer.opt() == SETTLE_ALL) settle(answer);
  if (answer.opt() == RED_POINTS) {
    *m_msg->mutable_tip_info() = answer.tip_info();
    // Sent after the tips are stored, so that listeners who ask the getters find the new ones.
    Director::get().events().dispatch(kFriendTipsEvent);
  }
  // Whatever was asked for: an answer may bring any list.
  takeAllBut(*m_msg, answer,
             {MsgAnsFriend::kTipInfoFieldNumber, MsgAnsFriend::kApplyDeleteFieldNumber,
              MsgAnsFriend::kFriendNumFieldNumber, MsgAnsFriend::kFriendInfoFieldNumber,
              MergeRule::inside(MsgAnsFriend::kStrangerInfoFieldNumber)});
  // Friend info is left out of the merge above and gets its own here, because its limit follows a
  // separate rule.
  takeAllBut(*m_msg->mutable_friend_info(), answer.friend_info(),
             {MergeRule::always(MsgFriendInfo::kFriendLimitFieldNumber)});
}

// Only the answer to a question for a list can say that it is empty.
void FriendData::clearListOf(int opt) {
  switch (opt) {
    case FRIENDS:
      m_msg->mutable_friend_info()->clear_friend_list();
      break;
    // These four questions all fill the same list of strangers.
    case STRANGERS:
    case SEARCH:
    case OTHER_STRANGERS:
    case APPLY_TO_ALL:
      m_msg->clear_stranger_info();
      break;
    case APPLICATIONS:
      m_msg->clear_apply_info();
      break;
    case BLACKLISTED:
      m_msg->clear_black_info();
      break;
    default:
      // Other answers leave the lists standing and can only add to them.
      break;
  }
}

void FriendData::settle(const MsgAnsFriend& answer) {
  const auto& settled = answer.apply_delete();
  auto& waiting = *m_msg->mutable_apply_info();
  // Drops the applications whose ids the answer names: of 5, 8 and 9 with 8 settled, 5 and 9
  // remain.
  waiting.erase(std::remove_if(waiting.begin(), waiting.end(),
                               [&](const MsgFriendUnit& unit) {
                                 return std::ranges::find(settled, unit.gid()) != settled.end();
                               }),
                waiting.end());
  // Taken over only here, as the general merge skips this field.
  m_msg->set_friend_num(answer.friend_num());
}

const FriendData::List& FriendData::getFriendList() const {
  return m_msg->friend_info().friend_list();
}

const FriendData::List& FriendData::getStrangeList() const {
  return m_msg->stranger_info().stranger_list();
}

const FriendData::List& FriendData::getApplyList() const { return m_msg->apply_info(); }
const FriendData::List& FriendData::getBlackList() const { return m_msg->black_info(); }
int FriendData::getFriendLimit() const { return m_msg->friend_info().friend_limit(); }
int FriendData::getFriendNum() const { return m_msg->friend_num(); }
bool FriendData::getApplyTips() const { return m_msg->tip_info().apply_tips() != 0; }
bool FriendData::getvitalityTips() const { return m_msg->tip_info().vitality_tips() != 0; }
bool FriendData::getAidTips() const { return m_msg->tip_info().aid_tips() != 0; }

}  // namespace plorx
