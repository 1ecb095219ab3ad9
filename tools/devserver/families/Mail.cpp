#include "devserver/families/Mail.h"

#include "devserver/Family.h"
#include "msgmail.pb.h"

namespace plorx::devserver {
namespace {

enum Status { unread, read, taken };

void countMails(const MsgAnsMail& box, MsgMailInfo& counts) {
  int unreadMails = 0, withItems = 0, untaken = 0;
  for (const auto* list : {&box.system_list(), &box.friend_list()}) {
    for (const MsgMailUnit& mail : *list) {
      unreadMails += mail.mail_status() == unread;
      withItems += !mail.item_list().empty();
      untaken += !mail.item_list().empty() && mail.mail_status() != taken;
    }
  }
  counts.set_total_count(box.system_list_size() + box.friend_list_size());
  counts.set_unread_count(unreadMails);
  counts.set_item_count(withItems);
  counts.set_uncollect_count(untaken);
}

void listMails(Visit& visit, const MsgReqMail& request, MsgAnsMail& answer) {
  enum { kSystemPage = 1, kFriendPage = 9 };
  const MsgAnsMail& box = visit.state<MsgAnsMail>();
  if (request.opt() == kSystemPage) *answer.mutable_system_list() = box.system_list();
  if (request.opt() == kFriendPage) *answer.mutable_friend_list() = box.friend_list();
  answer.set_mail_page(request.mail_page());
  countMails(box, *answer.mutable_mail_info());
}

}  // namespace

void sendMail(Visit& visit, const std::string& text, const Items& attachments) {
  constexpr int kCounts = 10;
  MsgAnsMail& box = visit.state<MsgAnsMail>();
  MsgMailUnit& mail = *box.add_system_list();
  mail.set_mail_id_1(1);
  mail.set_mail_id_2(++visit.number("mail.lastId"));
  mail.set_send_gid(0);
  mail.set_send_time(visit.now);
  mail.set_mail_status(unread);
  mail.set_mail_content(text);
  visit.show(attachments, mail.mutable_item_list());

  MsgAnsMail news;
  news.set_opt(kCounts);
  countMails(box, *news.mutable_mail_info());
  visit.also(msgType_Mail, news);
}

void addMail(Rules& rules) { rules.answer(msgType_Mail, {1, 9, 10}, listMails); }

}  // namespace plorx::devserver
