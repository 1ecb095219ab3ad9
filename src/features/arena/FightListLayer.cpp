/*
 * Lists the player's past arena fights from the battle log that ArenaData already holds, without a
 * request of its own. The constructor adds a row for each entry, or shows a label when there are
 * none. A row tells the opponent, the result, the change of rank and the age, and may offer the
 * recording.
 */
#include "features/arena/FightListLayer.h"

#include <algorithm>

#include "features/arena/ArenaData.h"
#include "features/fight/Fight.h"
#include "msgarena.pb.h"
#include "tables/ServerClock.h"
#include "widgets/icons/RoleIcon.h"

namespace plorx {

FightListLayer::FightListLayer() : Screen("1arena/biWuJiLu") {
  bindClose("Button_2", "擂鼓山战斗记录关闭按钮");
  const auto& fights = ArenaData::getInstance().getMsgAns().battle_log();
  ui["Text_47_0_4_0"].setVisible(fights.empty());
  const View list = ui["ListView_1"], sample = ui["Panel_2"];
  for (const MsgBattleLog& fight : fights) showFight(list.addItem(sample), fight);
}

std::string FightListLayer::ageText(int64_t seconds) {
  constexpr int64_t kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;
  const auto in = [seconds](int64_t unit) {
    // Rounds up and gives at least 1: 3601 seconds are 2 hours, 3599 are 60 minutes, and 0 or a
    // negative age is 1 minute.
    return std::max<int64_t>(1, (seconds + unit - 1) / unit);
  };
  if (seconds >= kDay) return fill(txt("txt_day_before"), in(kDay));
  if (seconds >= kHour) return fill(txt("txt_hour_before"), in(kHour));
  return fill(txt("txt_minute_before"), in(kMinute));
}

void FightListLayer::showFight(const View& row, const MsgBattleLog& fight) {
  row["Text_25_0"].setText(fight.target_name());
  row["Panel_Head"]
      .put(RoleIcon::createRoleIcon(fight.head(), fight.vip_level(), fight.level()))
      .setLeftTxt(fight.level());
  row["Image_127"].setPicture(fight.result() > 0 ? "sheets/img_js_zdsl.png"
                                                 : "sheets/img_js_zdsb.png");

  const int64_t change = fight.chg_rank();
  row["Image_125"].setVisible(change > 0);
  row["Image_125_1"].setVisible(change < 0);
  row["Image_125_2"].setVisible(change == 0);
  // The sign is dropped because the images above already tell the direction.
  row["Text_25_0_1_0"]
      .setText(change == 0 ? "" : std::to_string(std::abs(change)))
      .setColor(Color::rgb(change < 0 ? 0xFF825C : 0xD1DD22));
  row["Text_25_1_0"].setText(ageText(ServerClock::getInstance().getNowTime() - fight.log_time()));

  const std::string& key = fight.battle_video_id();
  row["Button_7_0"]
      .setVisible(key.find_first_not_of('0') != std::string::npos)
      .bindBTN("擂鼓山战斗记录回回放按钮", [this, key] { watchRecording(key, *this); });
}

}  // namespace plorx
