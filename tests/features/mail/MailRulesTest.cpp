/*
 * Tests the rules of the mailbox on a message parsed from text: the order in which mails are
 * shown, the sum of their items and what is left after a subtraction. The sorted mails are
 * pointers, so the message has to outlive them.
 */
#include "features/mail/MailRules.h"

#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include "msgmail.pb.h"

namespace plorx {
namespace {

TEST(MailRules, UnreadMailsLeadAndEqualItemsAddUp) {
  MsgAnsMail box;
  ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(
      R"(system_list { mail_id_2: 1 mail_status: 2 }
         system_list { mail_id_2: 2 mail_status: 1 item_list { item_id: 18 item_num: 5 } }
         system_list { mail_id_2: 3 item_list { item_id: 17 item_num: 1 }
                                    item_list { item_id: 18 item_num: 2 } }
         system_list { mail_id_2: 4 mail_status: 1 }
         system_list { mail_id_2: 5 })",
      &box));
  const Mails mails = inShownOrder(box.system_list());
  std::vector<int> ids;
  for (const MsgMailUnit* mail : mails) ids.push_back(mail->mail_id_2());
  // States 0, 1 and 2 follow one another; within a state the order of the list remains.
  EXPECT_EQ(ids, (std::vector{3, 5, 2, 4, 1}));

  std::vector<std::pair<int, int>> items;
  for (const auto& [id, count] : mergedAttachments(mails)) items.emplace_back(id, count);
  EXPECT_EQ(items, (std::vector<std::pair<int, int>>{{17, 1}, {18, 7}}));

  // Of item 17, 1 - 1 leaves nothing and the entry goes; of item 18, 7 - 3 leaves 4.
  const Awards given = without(mergedAttachments(mails), {{17, 1}, {18, 3}});
  ASSERT_EQ(given.size(), 1u) << "what stays in the mail was not given";
  EXPECT_EQ(given[0].item_count, 4);
  // The difference is -4,000,000,000. Wrapped to 32 bits it would be 294,967,296 and look like a
  // prize.
  EXPECT_TRUE(without({{17, -2'000'000'000}}, {{17, 2'000'000'000}}).empty());
}

}  // namespace
}  // namespace plorx
