#pragma once

#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsMail;
class MsgMailUnit;
class MsgReqMail;

namespace google::protobuf {
template <class T>
class RepeatedPtrField;
}

namespace plorx {

// The player's mailbox as the server has told of it: mails of the system and of friends, the newest
// first, and their counts. Mails change only through what an answer says of them.
class EmailData : public Owner {
 public:
  enum Opt {
    SYSTEM_PAGE = 1,
    TAKE,
    DELETE,
    TAKE_ALL,
    DELETE_READ,
    READ,
    WRITE,
    FRIENDS_PAGE = 9,
    COUNTS,
  };
  enum Status { UNREAD, OPENED, TAKEN };
  using List = google::protobuf::RepeatedPtrField<MsgMailUnit>;

  static constexpr int GM_GID = 0;  // the system, as a sender

  EmailData();
  ~EmailData() override;
  static EmailData& getInstance();

  void sendReq(const MsgReqMail& message, const Reply& reply = {});
  void sendCounts(const Reply& reply = {});
  void sendPage(Opt opt, int page, const Reply& reply = {});  // pages count from 1
  void sendMail(Opt opt, const MsgMailUnit& mail, const Reply& reply = {});
  // Those mails of the list that TAKE_ALL or DELETE_READ concerns.
  void sendAll(Opt opt, const List& mails, const Reply& reply = {});
  void write(int receiver, const std::string& text, const Reply& reply = {});

  void setAnsMsg(const MsgAnsMail& answer);
  const MsgAnsMail& getAnsMsg() const { return *m_ansmsg; }
  const List& systemList() const;
  const List& friendList() const;
  void clearSystemList();
  void clearFriendList();

  // The red point of the mail button.
  bool hasNews() const;
  // The player has not dealt with it yet: unread, or with something to take.
  static bool isPending(const MsgMailUnit& mail);
  static bool canTake(const MsgMailUnit& mail);
  static bool canDelete(const MsgMailUnit& mail);

 private:
  std::unique_ptr<MsgAnsMail> m_ansmsg;
};

}  // namespace plorx
