/*
 * Pure functions for the battle's clock, speed button, reward list and experience bars; they keep
 * no state and depend on their arguments alone.
 */
#include "features/fight/FightRules.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "battle/BattleSetup.h"
#include "msgcomm.pb.h"
#include "player/ItemTypes.h"
#include "runtime/Bounded.h"

namespace plorx {

// 89.2 seconds become 90 and show as "01:30". Whole hours drop out, so 3600 shows as "00:00".
std::string clockText(double secondsLeft) {
  const int seconds = static_cast<int>(std::ceil(secondsLeft)) % 3600;
  return fmt::format("{:02}:{:02}", seconds / 60, seconds % 60);
}

// Without VIP, leaving speed 0 takes team level 5, and a press at speed 1 returns to 0 with a
// refusal. With VIP the speeds run round in a circle.
SpeedChoice nextSpeed(int speed, int teamLevel, int vip) {
  constexpr int kLevelForDouble = 5;
  if (vip <= 0 && speed == 0 && teamLevel < kLevelForDouble) return {0, "txt_tip4teamlv_open"};
  if (vip <= 0 && speed == 1) return {0, "txt_tip4auto_fight"};
  return {(speed + 1) % BattleSetup::kSpeeds, {}};
}

std::vector<ShownReward> mergeRewards(std::span<const MsgItemUnit> items) {
  std::vector<ShownReward> shown;
  for (auto item = items.rbegin(); item != items.rend(); ++item) {
    // Types up to this one are equipment and skip the merging.
    if (item->item_type() > ITEM_TYPE_NECKLACE) {
      if (item->item_id() <= 0) continue;
      const auto same = std::ranges::find(shown, item->item_id(), &ShownReward::id);
      if (same != shown.end()) {
        same->count = boundedSum(same->count, item->item_num());
        continue;
      }
    }
    shown.push_back({item->item_id(), item->item_num(), item->equip_key()});
  }
  return shown;
}

// From level 1 at 80 towards level 2 at 10, 0.25 seconds give 105, which is level 2 at 5. After
// 0.5 seconds it would be 30, past the target, so the target itself is returned.
CardExperience advanceExperience(CardExperience now, CardExperience target, double seconds) {
  constexpr double kFull = 100;
  now.rate += seconds * kFull;
  for (; now.level < target.level; ++now.level, now.rate -= kFull) {
    if (now.rate < kFull) return now;
  }
  return now.rate < target.rate ? now : target;
}

}  // namespace plorx
