/*
 * Holds the table of VIP rights against what the server grants. One role pays his way up level by
 * level, and the words of each row pick a probe that asks the server for the number the row
 * promises. The role and the sum he has paid carry over from row to row. The rows must therefore
 * come in rising order of level, each level led by the row whose number is a multiple of 100.
 */
#include "msgcave.pb.h"
#include "msgexplore.pb.h"
#include "msgfairyau.pb.h"
#include "msgincome.pb.h"
#include "msginstance.pb.h"
#include "msgshop.pb.h"
#include "msgtask.pb.h"
#include "msgvip.pb.h"
#include "Session.h"
#include "tables/columns/Vip.h"

namespace plorx::devserver {
namespace {

// Tops up as little as it takes. Returns what he has paid in all.
int riseTo(Session& me, int level) {
  // Reading (opt 2) and paying (opt 4) both answer with the VIP info, so the loop sees the new sum
  // without asking twice.
  const auto ask = [&me](const std::string& request) {
    return me.ask<MsgAnsVip>(msgType_Vip, request).vip_info();
  };
  // Charge id and price, dearest first, so that find_if takes the largest that still fits. With
  // 1100 left it picks 980 and then 60 twice.
  constexpr std::pair<int, int> kTiers[] = {{9, 6480}, {6, 980}, {2, 60}};
  MsgVipInfo info = ask("opt: 2");
  int needed = 0;
  me.with([&](Visit& visit) {
    needed = visit.tables().getVipCSVFile().getRowDataByKey(level).whole(VIP_VALUE);
  });
  while (info.charge_num() < needed) {
    // As long as the sum falls short the level must not have come yet; the check after the loop
    // covers the other side.
    EXPECT_LT(info.vip_level(), level);
    const int left = needed - info.charge_num();
    const auto* tier = std::ranges::find_if(kTiers, [=](auto each) { return each.second <= left; });
    // With less than 60 left no tier fits, and the smallest is bought all the same so that the
    // loop can end.
    info = ask("opt: 4 charge_id: " + std::to_string(tier == std::end(kTiers) ? 2 : tier->first));
  }
  EXPECT_EQ(info.vip_level(), level);
  return needed;
}

TEST(Privileges, ALevelBringsWhatItsPageNames) {
  Session me;
  me.order(7, "1000");
  ASSERT_EQ(me.send(msgType_Fairyau, "opt: 2 fairyau_icon: 1 fairyau_name: '新'"), 0);
  // The first probe holds this by reference and so reads the sum of the level just reached.
  int paid = 0;
  const auto income = [&] { return me.ask<MsgAnsIncome>(msgType_Income, "opt: 1").income_info(); };
  const auto explore = [&] { return me.ask<MsgAnsExplore>(msgType_Explore, "opt: 1"); };
  // Functions and not numbers, because each right is asked for anew after every rise. The first
  // entry whose words occur in a row decides.
  const std::pair<std::string, std::function<int()>> rights[] = {
      {"累计充值", [&] { return paid; }},
      {"摇钱树", [&] { return income().silver_info().times_limit(); }},
      {"聚灵鼎", [&] { return income().wakan_info().times_limit(); }},
      {"购买体力", [&] { return income().vitality_info().times_limit(); }},
      {"购买精力", [&] { return income().energy_info().times_limit(); }},
      {"购买行动力", [&] { return income().move_info().times_limit(); }},
      {"购买技能点", [&] { return income().skill_point_info().times_limit(); }},
      {"领取扫荡令",
       [&] {
         return me.ask<MsgAnsTask>(msgType_Task, "opt: 1").act_task().act_list(1).show_data();
       }},
      {"VIP商店",
       [&] { return me.ask<MsgAnsShop>(msgType_Shop, "opt: 8").vip_shop_info().refresh_limit(); }},
      {"仙盟商店", [&] { return me.ask<MsgAnsFairyau>(msgType_Fairyau, "opt: 13").count_num(); }},
      {"占领洞府", [&] { return me.ask<MsgAnsCave>(msgType_Cave, "opt: 1").cave_list_size(); }},
      {"购买如意步", [&] { return explore().total_luck_num(); }},
      {"免费使用如意步", [&] { return explore().total_free_luck(); }},
      {"精英关卡",
       [&] {
         const auto elite = me.ask<MsgAnsInstance>(msgType_Instance, "opt: 1").elite_info();
         return elite.chapter_list(0).section_list(0).buy_times_limit();
       }},
  };
  std::vector<Row> lines;
  me.with([&](Visit& visit) { lines = rowsOf(visit.tables().getVipRightCSVFile()); });
  for (const Row& line : lines) {
    const int level = line.whole(0) / 100;
    // Row 300 raises him to level 3; row 302 gives 302 / 100 = 3 as well but leaves him where he
    // is.
    if (line.whole(0) % 100 == 0) paid = riseTo(me, level);
    const std::string words = line.text(VIP_RIGHT_WORDS);
    const auto* right = std::ranges::find_if(
        rights, [&](const auto& each) { return words.find(each.first) != words.npos; });
    // An assertion, since the next line goes through the iterator.
    ASSERT_NE(right, std::end(rights)) << words;
    EXPECT_EQ(right->second(), line.whole(VIP_RIGHT_VALUE)) << level << " " << words;
  }
}

}  // namespace
}  // namespace plorx::devserver
