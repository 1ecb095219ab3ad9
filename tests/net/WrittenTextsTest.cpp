/*
 * Fills answers as a server would send them, runs them through WrittenTexts::limit(), which
 * changes them in place, and compares the texts afterwards. Long player texts are cut and surplus
 * line breaks become spaces, while texts not written by players keep their form.
 */
#include "net/WrittenTexts.h"

#include <gtest/gtest.h>

#include "msgaccount.pb.h"
#include "msgchat.pb.h"
#include "msgfairyau.pb.h"
#include "msgmail.pb.h"
#include "msgrank.pb.h"
#include "runtime/Values.h"

namespace plorx {
namespace {

TEST(WrittenTexts, AnAnswerBringsNoMoreThanAPlayerCanRead) {
  WrittenTexts texts;

  MsgAnsChat chat;
  MsgCtTextUnit& line = *chat.mutable_text_list()->add_text_info();
  // 62 letters, 60 of them line breaks. A chat line may keep no break at all and must fit into
  // kChatLine.letters.
  line.set_content("早" + std::string(60, '\n') + "安");
  line.set_author_name("张\n三");
  texts.limit(chat);
  EXPECT_LE(utfstrlen(line.content()), kChatLine.letters);
  EXPECT_EQ(line.content().find('\n'), std::string::npos);
  EXPECT_EQ(line.author_name(), "张 三");

  MsgAnsMail box;
  MsgMailUnit& letter = *box.add_friend_list();
  letter.set_mail_content(std::string(1'500'000, 'a'));
  const std::string usual = "系统来信：\n第二行";
  box.add_system_list()->set_mail_content(usual);
  texts.limit(box);
  // The thousand letters include the mark that shows the cut, so 999 of the original ones are
  // left.
  EXPECT_EQ(utfstrlen(letter.mail_content()), 1000u);
  EXPECT_TRUE(letter.mail_content().ends_with("a…"));
  EXPECT_EQ(box.system_list(0).mail_content(), usual);

  MsgAnsFairyau guild;
  // The first three breaks stay, which makes four lines; the other two turn into spaces.
  guild.mutable_fairyau_data()->set_fairyau_notice("一\n二\n三\n四\n五\n六");
  texts.limit(guild);
  EXPECT_EQ(guild.fairyau_data().fairyau_notice(), "一\n二\n三\n四 五 六");
}

TEST(WrittenTexts, AGuildsNoticeIsWholeOnTheLeaderboard) {
  const std::string notice = "每日喂养神兽，勿忘仙盟副本。\n领地战开启时请各位仙友准时参战！";
  MsgAnsRank ranks;
  MsgFairyauFightUnit& guild = *ranks.mutable_fairyau_fight_rank()->add_fight_list();
  // Both entries use a field of the same name, but the limit depends on the kind of entry: the
  // guild keeps the whole notice with its break, the player is cut to kSignature.letters.
  guild.set_sign_word(notice);
  MsgFightUnit& player = *ranks.mutable_fight_rank()->add_fight_list();
  player.set_sign_word(notice);
  WrittenTexts().limit(ranks);
  EXPECT_EQ(guild.sign_word(), notice);
  EXPECT_EQ(utfstrlen(player.sign_word()), kSignature.letters);
}

TEST(WrittenTexts, WhatNoPlayerWritesStaysAsItIs) {
  // A long text in a server's name, which limit() has to pass over.
  const std::string name = "烽火连三月，家书抵万金。白头搔更短，浑欲不胜簪。";
  MsgAnsAccount account;
  account.mutable_server_info()->add_server_list()->set_name(name);
  WrittenTexts().limit(account);
  EXPECT_EQ(account.server_info().server_list(0).name(), name);
}

}  // namespace
}  // namespace plorx
