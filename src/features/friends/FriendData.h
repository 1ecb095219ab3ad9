#pragma once

#include <memory>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsFriend;
class MsgFriendUnit;
class MsgReqFriend;

namespace google::protobuf {
template <class T>
class RepeatedPtrField;
}

namespace plorx {

// Custom events of new red points: for the tabs of the friends screen, and for its button.
inline constexpr const char* kFriendTipsEvent = "updateTips";
inline constexpr const char* kFriendRedPointEvent = "friendRedPoint";

// The other players that the server has told of: friends, strangers to befriend, those who want to
// befriend the player, and his blacklist, each in the server's order. Most requests are built and
// sent by AnsDataManager::reqFriend().
class FriendData : public Owner {
 public:
  enum Opt {
    FRIENDS = 1,
    STRANGERS,
    SEARCH,
    APPLY,
    DELETE_FRIEND,
    SETTLE,
    BLACKLIST,
    UNBLACKLIST,
    APPLICATIONS,
    BLACKLISTED,
    OTHER_STRANGERS,
    APPLY_TO_ALL,
    SETTLE_ALL,
    GIVE_STAMINA,
    TAKE_STAMINA,
    GIVE_TO_ALL,
    TAKE_FROM_ALL,
    RED_POINTS,
  };
  using List = google::protobuf::RepeatedPtrField<MsgFriendUnit>;

  FriendData();
  ~FriendData() override;
  static FriendData& getInstance();

  void sendReq(const MsgReqFriend& message, const Reply& reply = {});

  void setFriendMsgData(const MsgAnsFriend& answer);

  const List& getFriendList() const;
  const List& getStrangeList() const;
  const List& getApplyList() const;
  const List& getBlackList() const;
  int getFriendLimit() const;
  int getFriendNum() const;  // after the last settled application

  // Red points: applications, stamina to give or take, income of lent cards.
  bool getApplyTips() const;
  bool getvitalityTips() const;
  bool getAidTips() const;
  bool hasTips() const { return getApplyTips() || getvitalityTips() || getAidTips(); }

 private:
  void clearListOf(int opt);
  void settle(const MsgAnsFriend& answer);

  std::unique_ptr<MsgAnsFriend> m_msg;
};

}  // namespace plorx
