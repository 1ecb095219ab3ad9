/*
 * Tests how the stored mailbox follows the server's answers and which mails a request for many of
 * them names. The opt of an answer decides whether mails are added, marked or removed; a mail is
 * found by both halves of its id. System mails and those of friends are kept in separate lists,
 * which held() prints side by side.
 */
#include "features/mail/EmailData.h"

#include "features/mail/Mail.h"
#include "msgmail.pb.h"
#include "net/MsgType.h"
#include "support/PlayerFixture.h"

namespace plorx {
namespace {

std::string mail(const char* list, int id1, int id2, int status = 0) {
  return std::string(list) + " { mail_id_1: " + std::to_string(id1) +
         " mail_id_2: " + std::to_string(id2) + " mail_status: " + std::to_string(status) + " } ";
}

class EmailDataTest : public PlayerTest {
 protected:
  EmailDataTest() { addMailRoutes(QKMessage::sharedMessage()); }

  // Second halves of the ids with the mails' states, of the system | of friends.
  static std::string held() {
    std::string text;
    for (const auto* list :
         {&EmailData::getInstance().systemList(), &EmailData::getInstance().friendList()}) {
      for (const MsgMailUnit& unit : *list) {
        text += std::to_string(unit.mail_id_2()) + ":" + std::to_string(unit.mail_status()) + " ";
      }
      text += "| ";
    }
    return text;
  }
};

TEST_F(EmailDataTest, MailsComeToTheFrontAndChangeByTheirKeys) {
  const char *system = "system_list", *friends = "friend_list";
  // The cases share one mailbox, and each starts from what the one before has left. In the second,
  // mails 4 and 5 are put in front one after the other, which gives 5, 4. Mail 1 comes again with
  // state 1 but is already known and keeps its 0.
  const struct {
    std::string answer, held;
  } cases[] = {
      {"opt: 1 mail_page: 1 " + mail(system, 1, 1) + mail(system, 1, 2, 2) + mail(system, 1, 3),
       "1:0 2:2 3:0 | | "},
      {"opt: 1 " + mail(system, 1, 4) + mail(system, 1, 1, 1) + mail(system, 1, 5),
       "5:0 4:0 1:0 2:2 3:0 | | "},
      {"opt: 9 " + mail(friends, 0, 1), "5:0 4:0 1:0 2:2 3:0 | 1:0 | "},
      {"opt: 6 mail_id_list { mail_id_2: 1 } mail_id_list { mail_id_1: 1 mail_id_2: 2 }",
       "5:0 4:0 1:0 2:2 3:0 | 1:1 | "},
      {"opt: 4 mail_id_list { mail_id_1: 1 mail_id_2: 3 } mail_id_list { mail_id_1: 7 }",
       "5:0 4:0 1:0 2:2 3:2 | 1:1 | "},
      {"opt: 5 mail_id_list { mail_id_1: 1 mail_id_2: 2 } "
       "mail_id_list { mail_id_1: 1 mail_id_2: 5 }",
       "4:0 1:0 3:2 | 1:1 | "},
      {"opt: 10 mail_id_list { mail_id_1: 1 mail_id_2: 4 }", "4:0 1:0 3:2 | 1:1 | "},
  };
  // The answers with ids show how exact the key is. Opt 6 for 0/1 marks the friend's mail and not
  // system mail 1/1, and it does not take mail 1/2 back from state 2 to 1. Opt 4 sets 1/3 to 2 and
  // passes over the unknown id 7/0. Opt 5 removes mails, whereas the id in opt 10 changes nothing.
  for (const auto& c : cases) {
    answer<MsgAnsMail>(msgType_Mail, c.answer);
    EXPECT_EQ(held(), c.held) << c.answer;
  }
  // Later answers left the page out, and a field left out keeps its value.
  EXPECT_EQ(EmailData::getInstance().getAnsMsg().mail_page(), 1);
}

TEST_F(EmailDataTest, MailsThatComeTogetherStandTheNewestFirst) {
  const std::string first = mail("system_list", 1, 1);
  answer<MsgAnsMail>(msgType_Mail, "opt: 1 " + first);
  answer<MsgAnsMail>(msgType_Mail,
                     "opt: 1 system_list { mail_id_1: 1 mail_id_2: 3 send_time: 30 } "
                     "system_list { mail_id_1: 1 mail_id_2: 2 send_time: 20 } " +
                         first);
  // Putting the new mails in front one by one would give 2, 3, 1. Their send times, 30 and 20, put
  // 3 ahead of 2, and the known mail 1 is not added twice.
  EXPECT_EQ(held(), "3:0 2:0 1:0 | | ");
}

TEST_F(EmailDataTest, CountsChangeOneByOne) {
  const EmailData& mails = EmailData::getInstance();
  answer<MsgAnsMail>(msgType_Mail, "opt: 10 mail_info { total_count: 4 unread_count: 1 }");
  EXPECT_TRUE(mails.hasNews());
  // A count of 0 that is sent explicitly must overwrite the 1, while the total, which is left out,
  // stays at 4.
  answer<MsgAnsMail>(msgType_Mail, "opt: 6 mail_info { unread_count: 0 }");
  EXPECT_FALSE(mails.hasNews());
  EXPECT_EQ(mails.getAnsMsg().mail_info().total_count(), 4);
}

TEST_F(EmailDataTest, RequestsForAllNameTheMailsThatTheyConcern) {
  // Plain ones and ones with something in them, in each state.
  MsgAnsMail box;
  for (const int item : {0, 1}) {
    for (const int status : {0, 1, 2}) {
      MsgMailUnit& mail = *box.add_system_list();
      // The id tells what the mail is like: the tens stand for an attachment, the ones for the
      // state. 11 is a mail with an item in state 1.
      mail.set_mail_id_2(item * 10 + status);
      mail.set_mail_status(status);
      if (item) mail.add_item_list()->set_item_id(111101);
    }
  }
  const auto sent = [&](EmailData::Opt opt) {
    EmailData::getInstance().sendAll(opt, box.system_list());
    MsgReqMail request;
    EXPECT_TRUE(request.ParseFromString(socket().sent.back().body));
    std::vector<int> ids;
    for (const MsgMailID& id : request.mail_id_list()) ids.push_back(id.mail_id_2());
    return ids;
  };
  // Concerns mails with an item whose state is not yet 2.
  EXPECT_EQ(sent(EmailData::TAKE_ALL), (std::vector{10, 11}));
  // Mail 1 has nothing in it and is in state 1. Of those with an item, 12 is named but 11 is not,
  // as its item would be lost with it.
  EXPECT_EQ(sent(EmailData::DELETE_READ), (std::vector{1, 12}));
}

}  // namespace
}  // namespace plorx
