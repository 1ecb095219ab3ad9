/*
 * Turns a row of the effects sheet into a record that can be used without the row, and tells from
 * its target whether the effect belongs on the map.
 */
#include "tables/JiNengEffectInfo.h"

#include "tables/columns/Effects.h"
#include "tables/Row.h"

namespace plorx {

jiNengEffectInfo jiNengEffectInfo::from(const Row& row) {
  // The y value is read from the column right after that of x; a missing number counts as 0.
  const auto point = [&](int col) {
    return Vec2{static_cast<float>(row.number(col, 0)), static_cast<float>(row.number(col + 1, 0))};
  };
  // Every field is set from the row, so the defaults in the struct hold only for a record made
  // without one. Anchor cells of 50 and 100 become 0.5 and 1, while the position is taken
  // unscaled.
  return {
      .effect_id = row.whole(JNSJ_Effect_id),
      .schedueDelay = row.number(JNSJ_Effect_ScheduleDelay, 0),
      .target = row.whole(JNSJ_Effect_Target),
      .parts = row.whole(JNSJ_Effect_parts),
      .resourceType = row.whole(JNSJ_Effect_RESOURCTYPE),
      .directionType = row.whole(JNSJ_Effect_DIRECTIONTYPE),
      .framesCount = row.whole(JNSJ_Effect_framesCount),
      .framesIndex = row.whole(JNSJ_Effect_framesIndex),
      .resourceName = row.text(JNSJ_Effect_name),
      .armatureAnimName = row.text(JNSJ_Effect_ARMATUREANIMNAME),
      .bulletId = row.whole(JNSJ_Effect_BULLETID),
      .hue = row.whole(JNSJ_Effect_Hue),
      .bindingArmature = row.whole(JNSJ_Effect_Binding_armature),
      .delay = row.number(JNSJ_Effect_delay, 0),
      .repeat_ = row.whole(JNSJ_Effect_Repeat),
      .canRemove = row.whole(JNSJ_Effect_CAN_REMOVE),
      .anchorPoint = point(JNSJ_Effect_anchorPoint_X) * 0.01f,  // the cells are per cent
      .zOrder = row.whole(JNSJ_Effect_zOrder),
      .position = point(JNSJ_Effect_position_X),
      .flip_false = row.whole(JNSJ_FLIP_FALSE),
      .action_seq_id = row.whole(JNSJ_Action_Seq_ID),
      .speed_same_with_hero = row.whole(JNSJ_speed_same_with_hero),
  };
}

bool jiNengEffectInfo::isAddInLayer() const {
  // Targets 2 to 5, 9 to 12 and 14 lie on the map. The gaps, 6 to 8 and 13, and any other number,
  // such as the default 0, mean a fighter.
  return (target >= 2 && target <= 5) || (target >= 9 && target <= 12) || target == 14;
}

}  // namespace plorx
