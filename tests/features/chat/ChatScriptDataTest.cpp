/*
 * Sends chat answers through the routes and checks the lists, the queue of flying lines, the
 * waiting time and the stored settings of ChatScriptData. The opt of an answer decides how it is
 * taken, so the same list can be stored under one number and ignored under another. Settings are
 * read back through their getters, and the filter also as the raw text in the role's storage.
 */
#include "features/chat/ChatScriptData.h"

#include "features/chat/Chat.h"
#include "msgchat.pb.h"
#include "net/MsgType.h"
#include "support/PlayerFixture.h"
#include "tables/RoleStorage.h"

namespace plorx {
namespace {

// Builds a list whose lines carry their own number as mktime, so a test can tell from the time
// which lines were kept.
std::string lines(const char* list, int from, int to) {
  std::string text;
  for (int i = from; i <= to; ++i) text += "text_info { mktime: " + std::to_string(i) + " } ";
  return std::string(list) + " { " + text + "}";
}

class ChatScriptDataTest : public PlayerTest {
 protected:
  ChatScriptDataTest() { addChatRoutes(QKMessage::sharedMessage()); }
};

TEST_F(ChatScriptDataTest, ListsKeepTheLastLines) {
  ChatScriptData& chat = ChatScriptData::getInstance();
  // Of 35 lines the list keeps the last 30, so 5 are dropped and the oldest left is number 6. The
  // flying queue has no such limit here and takes all 35.
  answer<MsgAnsChat>(msgType_Chat, "opt: 1 " + lines("text_list", 1, 35));
  EXPECT_EQ(chat.getWorldChatList().size(), 30u);
  EXPECT_EQ(chat.getWorldChatList().front().mktime(), 6);
  EXPECT_EQ(chat.getDanMuQueue().size(), 35u);
  for (const char* opt : {"opt: 2 ", "opt: 5 "}) {  // own lines come back by themselves
    answer<MsgAnsChat>(msgType_Chat,
                       opt + lines("text_list", 36, 36) + lines("fairyau_list", 36, 36));
  }
  EXPECT_EQ(chat.getWorldChatList().back().mktime(), 35);
  EXPECT_TRUE(chat.getFairyauChatList().empty());
  answer<MsgAnsChat>(msgType_Chat, "opt: 6 " + lines("fairyau_list", 1, 2));
  EXPECT_EQ(chat.getFairyauChatList().size(), 2u);
  answer<MsgAnsChat>(msgType_Chat, "opt: 3 notice_list { id: 1 } notice_list { id: 2 }");
  EXPECT_EQ(chat.getNoticeList().size(), 2u);
  // Notices are replaced by each answer, not added to, so an answer without them empties the list.
  answer<MsgAnsChat>(msgType_Chat, "opt: 3");
  EXPECT_TRUE(chat.getNoticeList().empty());
}

TEST_F(ChatScriptDataTest, ALineThatNobodyCanTypeIsCut) {
  const std::string flood(200'000, 'w');
  answer<MsgAnsChat>(msgType_Chat, "opt: 1 text_list { text_info { content: '" + flood + "' } }");
  const ChatScriptData& chat = ChatScriptData::getInstance();
  EXPECT_LT(chat.getWorldChatList().back().content().size(), 1000u);
  // The cut has to come before the line is passed on, or the flying queue would still carry the
  // whole flood.
  EXPECT_EQ(ChatScriptData::getInstance().getDanMuQueue().back().words,
            "：" + chat.getWorldChatList().back().content());
}

TEST_F(ChatScriptDataTest, TheRecordOfNoticesBeginsWithTheNewest) {
  // The text needs two names. The middle notice brings only one and is left out, instead of being
  // shown with a gap. The other two come out in reverse order of arrival.
  answer<MsgAnsChat>(msgType_Chat,
                     "opt: 3 notice_list { id: 4 argu_list { type: 1000 str_list: '甲' }"
                     "                            argu_list { type: 1000 str_list: '乙' } }"
                     "notice_list { id: 4 argu_list { type: 1000 str_list: 'too few' } }"
                     "notice_list { id: 4 argu_list { type: 1000 str_list: '乙' }"
                     "                    argu_list { type: 1000 str_list: '甲' } }");
  EXPECT_EQ(ChatScriptData::getInstance().getNoticeLines(),
            (std::vector<std::string>{"乙打败了甲，坐上了天下第一的宝座！",
                                      "甲打败了乙，坐上了天下第一的宝座！"}));
}

// Everybody's lines arrive while the player waits; only the answer to his own line names a time.
TEST_F(ChatScriptDataTest, TheWaitForTheNextLineOutlivesOtherAnswers) {
  const ChatScriptData& chat = ChatScriptData::getInstance();
  answer<MsgAnsChat>(msgType_Chat, "opt: 2 chat_info { next_chat_time: 2000000000 }");
  answer<MsgAnsChat>(msgType_Chat, "opt: 1 " + lines("text_list", 1, 1));
  EXPECT_GT(chat.secondsToWorldChat(), 0);
  // An answer to his own line that names no time ends the wait, whereas the opt 1 answer above had
  // to leave it alone.
  answer<MsgAnsChat>(msgType_Chat, "opt: 2");
  EXPECT_EQ(chat.secondsToWorldChat(), 0);
}

TEST_F(ChatScriptDataTest, SettingsHaveTheirUsualValuesAndForms) {
  ChatScriptData& chat = ChatScriptData::getInstance();
  EXPECT_EQ(chat.getDanMuFontSize().size, 24);  // only until it is stored
  // The sizes fit a span from 12 to 48: 33 percent of 36 is 11.88, and 23.88 is cut to 23. A
  // percentage of 0 is stored as 1.
  const struct {
    int percent, stored, size;
  } sizes[] = {{33, 33, 23}, {0, 1, 12}, {1, 1, 12}, {100, 100, 48}};
  for (const auto& c : sizes) {
    chat.setDanMuFontSize(c.percent);
    EXPECT_EQ(chat.getDanMuFontSize().percent, c.stored);
    EXPECT_EQ(chat.getDanMuFontSize().size, c.size);
  }
  EXPECT_EQ(chat.getDanMuFontOpacity(), 100);
  EXPECT_EQ(chat.getDanMuSendType(), ChatScriptData::SCROLLING);

  const ChatScriptData::Filter all{true, true, true, true}, some{false, true, true, false};
  EXPECT_EQ(chat.getDanMuFilter(), all);
  chat.setDanMuFilter(some);
  EXPECT_EQ(chat.getDanMuFilter(), some);
  EXPECT_EQ(getRoleUserDataStringByKey("DanMuFilter"), "{[1] = 0,[2] = 1,[3] = 1,[4] = 0,}");
  // Text that breaks off halfway must not yield half a filter, so it reads as if nothing were
  // switched off.
  setRoleUserDataStringByKey("DanMuFilter", "{[1] = 0,[2]");
  EXPECT_EQ(chat.getDanMuFilter(), all) << "damaged";
}

TEST_F(ChatScriptDataTest, ALineIsMeasuredInCharacters) {
  std::string line;
  // Each of these characters takes 3 bytes in UTF-8, so the 34 of them make 102 bytes and still
  // pass. One more letter is refused, and so is an empty line. An empty answer means that the line
  // may be sent.
  for (int i = 0; i < 34; ++i) line += "字";
  EXPECT_EQ(ChatScriptData::whyNotSend(line), "");
  EXPECT_NE(ChatScriptData::whyNotSend(line + "x"), "");
  EXPECT_NE(ChatScriptData::whyNotSend(""), "");
}

}  // namespace
}  // namespace plorx
