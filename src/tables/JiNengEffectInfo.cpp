#include "tables/JiNengEffectInfo.h"

#include "tables/columns/Effects.h"
#include "tables/Row.h"

namespace plorx {

jiNengEffectInfo jiNengEffectInfo::from(const Row& row) {
  const auto real = [&](int col) { return row.number(col, 0); };
  const auto whole = [&](int col) { return static_cast<int>(real(col)); };
  const auto text = [&](int col) { return std::string(row.cell(col).value_or("")); };
  const auto point = [&](int col) {
    return Vec2{static_cast<float>(real(col)), static_cast<float>(real(col + 1))};
  };
  return {
      .effect_id = whole(JNSJ_Effect_id),
      .schedueDelay = real(JNSJ_Effect_ScheduleDelay),
      .target = whole(JNSJ_Effect_Target),
      .parts = whole(JNSJ_Effect_parts),
      .resourceType = whole(JNSJ_Effect_RESOURCTYPE),
      .directionType = whole(JNSJ_Effect_DIRECTIONTYPE),
      .framesCount = whole(JNSJ_Effect_framesCount),
      .framesIndex = whole(JNSJ_Effect_framesIndex),
      .resourceName = text(JNSJ_Effect_name),
      .armatureAnimName = text(JNSJ_Effect_ARMATUREANIMNAME),
      .bulletId = whole(JNSJ_Effect_BULLETID),
      .hue = whole(JNSJ_Effect_Hue),
      .bindingArmature = whole(JNSJ_Effect_Binding_armature),
      .delay = real(JNSJ_Effect_delay),
      .repeat_ = whole(JNSJ_Effect_Repeat),
      .canRemove = whole(JNSJ_Effect_CAN_REMOVE),
      .anchorPoint = point(JNSJ_Effect_anchorPoint_X) * 0.01f,  // the cells are per cent
      .zOrder = whole(JNSJ_Effect_zOrder),
      .position = point(JNSJ_Effect_position_X),
      .flip_false = whole(JNSJ_FLIP_FALSE),
      .action_seq_id = whole(JNSJ_Action_Seq_ID),
      .speed_same_with_hero = whole(JNSJ_speed_same_with_hero),
  };
}

bool jiNengEffectInfo::isAddInLayer() const {
  return (target >= 2 && target <= 5) || (target >= 9 && target <= 12) || target == 14;
}

}  // namespace plorx
