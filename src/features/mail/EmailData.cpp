/*
 * Keeps the mailbox in one MsgAnsMail and builds the requests that concern it. The send methods
 * change nothing held; setAnsMsg() merges each answer, adding new mails through addNew() and
 * applying the outcome of an action through change(). A mail is known by its pair of ids, and its
 * status together with its attachments decides whether it is pending, can be taken or can be
 * deleted.
 */
#include "features/mail/EmailData.h"

#include <algorithm>
#include <functional>

#include "msgmail.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

auto findMail(EmailData::List& mails, int id1, int id2) {
  return std::ranges::find_if(mails, [&](const MsgMailUnit& mail) {
    return mail.mail_id_1() == id1 && mail.mail_id_2() == id2;
  });
}

// The first mails keep the answer's order. Later ones come one by one to the front, the newest last
// of all; a mail that is already held stays as it is.
void addNew(EmailData::List& held, const EmailData::List& mails) {
  // Marks the border between old and new: whatever lies from this index on was added by this call.
  // The search runs over held, so a mail that the answer lists twice is added once.
  const int known = held.size();
  for (const MsgMailUnit& mail : mails) {
    if (findMail(held, mail.mail_id_1(), mail.mail_id_2()) == held.end()) *held.Add() = mail;
  }
  if (known == 0) return;
  // Taken only after the adding, which may move the array of pointers. From here on only pointers
  // change places, not the mails.
  const auto added = held.pointer_begin() + known;
  // With A, B held and C (time 11), D (time 12) added, the list is A B C D. Reversing and sorting
  // the new part gives D C, and the rotation makes it D C A B. For equal times the reversal
  // decides: the later one in the answer comes first.
  std::reverse(added, held.pointer_end());
  std::ranges::stable_sort(added, held.pointer_end(), std::greater(),
                           [](const MsgMailUnit* mail) { return mail->send_time(); });
  std::rotate(held.pointer_begin(), added, held.pointer_end());
}

void change(EmailData::List& mails, const MsgMailID& id, int opt) {
  const auto mail = findMail(mails, id.mail_id_1(), id.mail_id_2());
  // An id that is not held, for instance from a page never loaded, is passed over.
  if (mail == mails.end()) return;
  switch (opt) {
    case EmailData::TAKE:
    case EmailData::TAKE_ALL:
      mail->set_mail_status(EmailData::TAKEN);
      break;
    case EmailData::DELETE:
    case EmailData::DELETE_READ:
      mails.erase(mail);
      break;
    case EmailData::READ:
      // Only an unread mail becomes opened; one already TAKEN must not fall back, or its
      // attachments would count as waiting again.
      if (mail->mail_status() == EmailData::UNREAD) mail->set_mail_status(EmailData::OPENED);
      break;
    default:
      break;
  }
}

}  // namespace

EmailData::EmailData() : m_ansmsg(std::make_unique<MsgAnsMail>()) {}
EmailData::~EmailData() = default;

EmailData& EmailData::getInstance() { return ScriptMgr::current().get<EmailData>(); }

void EmailData::sendReq(const MsgReqMail& message, const Reply& reply) {
  request(msgType_Mail, message, reply);
}

void EmailData::sendCounts(const Reply& reply) { sendReq(roleRequest<MsgReqMail>(COUNTS), reply); }

void EmailData::sendPage(Opt opt, int page, const Reply& reply) {
  MsgReqMail message = roleRequest<MsgReqMail>(opt);
  message.set_mail_page(page);
  sendReq(message, reply);
}

void EmailData::sendMail(Opt opt, const MsgMailUnit& mail, const Reply& reply) {
  MsgReqMail message = roleRequest<MsgReqMail>(opt);
  message.set_mail_id_1(mail.mail_id_1());
  message.set_mail_id_2(mail.mail_id_2());
  sendReq(message, reply);
}

void EmailData::sendAll(Opt opt, const List& mails, const Reply& reply) {
  MsgReqMail message = roleRequest<MsgReqMail>(opt);
  for (const MsgMailUnit& mail : mails) {
    // The same tests that the screens use pick the ids, so TAKE_ALL names only mails with
    // something to take and any other option only those that may go.
    if (opt == TAKE_ALL ? !canTake(mail) : !canDelete(mail)) continue;
    MsgMailID& id = *message.add_mail_id_list();
    id.set_mail_id_1(mail.mail_id_1());
    id.set_mail_id_2(mail.mail_id_2());
  }
  sendReq(message, reply);
}

void EmailData::write(int receiver, const std::string& text, const Reply& reply) {
  MsgReqMail message = roleRequest<MsgReqMail>(WRITE);
  message.set_receive_gid(receiver);
  message.set_mail_content(text);
  sendReq(message, reply);
}

void EmailData::setAnsMsg(const MsgAnsMail& answer) {
  // The lists, the ids and the page number are left out here because the steps below merge them by
  // their own rules; copying the lists over would lose the mails already held.
  takeAllBut(*m_ansmsg, answer,
             {MsgAnsMail::kSystemListFieldNumber, MsgAnsMail::kFriendListFieldNumber,
              MsgAnsMail::kMailIdListFieldNumber, MsgAnsMail::kMailPageFieldNumber,
              MergeRule::inside(MsgAnsMail::kMailInfoFieldNumber)});
  List& system = *m_ansmsg->mutable_system_list();
  List& friends = *m_ansmsg->mutable_friend_list();
  // The page number is taken only along with system mails. An empty page leaves the old number, by
  // which EmailLayer::showList() sees that it has not moved on.
  if (!answer.system_list().empty()) {
    takeFields(*m_ansmsg, answer, {MsgAnsMail::kMailPageFieldNumber});
    addNew(system, answer.system_list());
  }
  addNew(friends, answer.friend_list());
  for (const MsgMailID& id : answer.mail_id_list()) {
    // A first id of 0 marks a mail from a friend. The answer's opt tells what was done to all the
    // ids it lists.
    change(id.mail_id_1() == 0 ? friends : system, id, answer.opt());
  }
}

const EmailData::List& EmailData::systemList() const { return m_ansmsg->system_list(); }
const EmailData::List& EmailData::friendList() const { return m_ansmsg->friend_list(); }
void EmailData::clearSystemList() { m_ansmsg->clear_system_list(); }
void EmailData::clearFriendList() { m_ansmsg->clear_friend_list(); }

bool EmailData::hasNews() const {
  // Rests on the server's counts, so it works before any page of mails has been loaded.
  return m_ansmsg->mail_info().unread_count() > 0 || m_ansmsg->mail_info().uncollect_count() > 0;
}

bool EmailData::isPending(const MsgMailUnit& mail) {
  // A mail with attachments stays pending after it was opened, until they are taken.
  return mail.item_list().empty() ? mail.mail_status() == UNREAD : canTake(mail);
}

bool EmailData::canTake(const MsgMailUnit& mail) {
  return !mail.item_list().empty() &&
         (mail.mail_status() == UNREAD || mail.mail_status() == OPENED);
}

bool EmailData::canDelete(const MsgMailUnit& mail) {
  // Without attachments a mail must have been opened, with them they must have been taken; so
  // nothing unread or still full can be deleted.
  return mail.mail_status() == (mail.item_list().empty() ? OPENED : TAKEN);
}

}  // namespace plorx
