/*
 * Tests the mail screen while answers arrive during its use: which prizes it shows after
 * everything was taken, and whether lists and texts keep their place. The layer is added to the
 * running scene, tell delivers an answer and runs two frames for the screen to follow, and the
 * test then reads the widgets. The scroll checks rely on an offset of 0 in y being the lower end.
 */
#include "features/mail/EmailLayer.h"

#include <gmock/gmock.h>

#include "features/mail/Mail.h"
#include "msgmail.pb.h"
#include "net/MsgType.h"
#include "support/PlayerScreenFixture.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/popups/CommonAwardLayer.h"

namespace plorx {
namespace {

std::string letter(int id, int item, int count) {
  return fill("system_list { mail_id_1: 1 mail_id_2: %d item_list { item_id: %d item_num: %d } } ",
              id, item, count);
}

class EmailLayerTest : public PlayerScreenTest {
 protected:
  EmailLayerTest() { addMailRoutes(QKMessage::sharedMessage()); }

  void tell(const std::string& text) {
    answer<MsgAnsMail>(msgType_Mail, text);
    stage.frames(2);
  }
  // What the popup of prizes names: items and their numbers.
  std::vector<std::pair<int, int>> prizes() {
    std::vector<std::pair<int, int>> items;
    // Walks the whole tree and hands inside down to the children, so that icons at any depth of
    // the popup count and those of the mailbox behind it do not. The lambda calls itself, which is
    // why it needs a named std::function type.
    const std::function<void(const Node&, bool)> look = [&](const Node& node, bool inside) {
      inside = inside || dynamic_cast<const CommonAwardLayer*>(&node);
      const auto* icon = dynamic_cast<const ItemIcon*>(&node);
      if (inside && icon) items.emplace_back(icon->getItemID(), icon->getItemCount());
      for (const auto& child : node.children()) look(*child, inside);
    };
    look(stage.scene(), false);
    return items;
  }
};

// A server may send its letters by pages. The client asks for the first one alone.
TEST_F(EmailLayerTest, APrizeThatMayStillBeInItsLetterIsNotShown) {
  const auto mailbox = make<EmailLayer>();
  stage.scene().addChild(mailbox);
  tell("opt: 1 mail_page: 1 " + letter(3, 18, 40) + letter(2, 22002, 5) + letter(1, 22003, 6));
  stage.seconds(1);
  stage.tap(View(*mailbox).find("btn_take_all").node());
  stage.frames(2);
  // Confirms letter 3 alone, although the player asked for the contents of three letters.
  tell("opt: 4 mail_id_list { mail_id_1: 1 mail_id_2: 3 }");
  // The list that comes back settles the rest. Letter 2 still holds 3 of its 5 pieces, so 2 were
  // given. Letter 1 is missing, but it may be on a later page, so its item is not shown. Letter 4
  // is new, and its one piece of item 18 does not reduce the 40 from letter 3.
  tell("opt: 1 mail_page: 1 " + letter(4, 18, 1) + letter(2, 22002, 3));
  EXPECT_THAT(prizes(), testing::ElementsAre(std::pair(18, 40), std::pair(22002, 2)));
}

TEST_F(EmailLayerTest, WhoDeletesALetterStaysAtItsPlaceInTheList) {
  const auto mailbox = make<EmailLayer>();
  stage.scene().addChild(mailbox);
  std::string letters;
  for (int id = 1; id <= 12; ++id) {
    letters += fill("system_list { mail_id_1: 1 mail_id_2: %d mail_status: 1 } ", id);
  }
  tell("opt: 1 mail_page: 1 " + letters);
  auto& list = mailbox->ui["list_mails"].as<CellTable>();
  list.jumpToBottom();
  // Rows count from 0, and the first page keeps the order in which it was sent, so row 10 is
  // letter 11.
  stage.tap(*list.cellOf(10));
  stage.frames(2);
  tell("opt: 6 mail_id_list { mail_id_1: 1 mail_id_2: 11 }");
  stage.tap(mailbox->ui["btn_delete_system"].node());
  stage.frames(2);
  tell("opt: 3 mail_id_list { mail_id_1: 1 mail_id_2: 11 }");
  EXPECT_EQ(list.rows(), 11);
  // The list is one row shorter and still stands at its end; a rebuild that starts at the top
  // would lose the player's place.
  EXPECT_EQ(list.offset().y, 0);
}

TEST_F(EmailLayerTest, ALetterThatComesLeavesTheReaderOfAnotherAtHisLine) {
  const auto mailbox = make<EmailLayer>();
  stage.scene().addChild(mailbox);
  std::string words;
  // The backslash and the n reach the text format as an escape, which its parser turns into a line
  // break. Forty lines make the text long enough to scroll.
  for (int line = 0; line < 40; ++line) words += "line\\n";
  tell("opt: 1 mail_page: 1 " + letter(1, 18, 40) + "system_list { mail_id_1: 1 mail_id_2: 2 " +
       "item_list { item_id: 18 item_num: 1 } mail_content: \"" + words + "\" }");
  stage.tap(*mailbox->ui["list_mails"].as<CellTable>().cellOf(1));
  stage.frames(2);
  tell("opt: 6 mail_id_list { mail_id_1: 1 mail_id_2: 2 }");
  auto& text = mailbox->ui["view_items"]["scroll_words"].as<ScrollView>();
  text.jumpToBottom();
  // Three letters are reported while the client holds two; the list with the new one follows.
  tell("opt: 10 mail_info { total_count: 3 }");
  tell("opt: 1 mail_page: 1 " + letter(3, 18, 1));
  EXPECT_EQ(mailbox->ui["list_mails"].as<CellTable>().rows(), 3);
  // The text of letter 2 is still at its end, so the new list has not set it up again from the
  // top.
  EXPECT_EQ(text.offset().y, 0);
}

}  // namespace
}  // namespace plorx
