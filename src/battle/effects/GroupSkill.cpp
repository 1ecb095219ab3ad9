/*
 * Holds the looks of the combined skills and releases such a skill when its event arrives. The
 * manager loads the figures and creates one listener for each id it is given. An event then stops
 * the battle, shows the prelude and schedules the release, which lets the battle go on before the
 * skill is cast.
 */
#include "battle/effects/GroupSkill.h"

#include <fmt/core.h>

#include "battle/driver/FightLogicManager.h"
#include "battle/skills/Skill.h"
#include "engine/base/Guard.h"
#include "engine/scene/Director.h"

namespace plorx {
namespace {

// A combined skill needs a row here, or GroupSkill and its manager throw for its id. The rows last
// as long as the program, so m_look can be a reference.
constexpr GroupSkillConstData kGroupSkills[] = {
    {30001,
     {"group_kp4_kp12_tx_botoom_", "group_kp4_kp12_tx_top_"},
     {"kp12_lh.png", "kp4_lh.png"},
     {"dh_jiu3.png", "dh_long2_1.png", "dh_shen2.png", "dh_huo3.png"}},
    {30002,
     {"group_kp23_kp13_tx_bottom_", "group_kp23_kp13_tx_top_"},
     {"kp23_lh.png", "kp13_lh.png"},
     {"dh_tu3.png", "fu4.png", "dh_jian4_2.png", "dh_zhen4_1.png"}},
    {30003,
     {"group_kp11_kp17_tx_bottom_", "group_kp11_kp17_tx_top_"},
     {"kp11_lh.png", "kp17_lh.png"},
     {"dh_shuang1.png", "dh_long2_1.png", "duo2.png", "zhu1.png"}},
    {30004,
     {"group_kp5_kp45_tx_bottom_", "group_kp5_kp45_tx_top_"},
     {"kp5_lh.png", "kp45_lh.png"},
     {"dh_dao4.png", "jie2.png", "qian2.png", "kun1.png"}},
};

}  // namespace

const GroupSkillConstData& GroupSkillConstData::of(int skillId) {
  for (const GroupSkillConstData& look : kGroupSkills) {
    if (look.id == skillId) return look;
  }
  throw ScriptError(fmt::format("{} is no combined skill", skillId));
}

// The look is found first, so an unknown id throws before a skill is created or an event listened
// for.
GroupSkill::GroupSkill(int skillId)
    : m_look(GroupSkillConstData::of(skillId)), m_skill(Skill::createSkill(skillId, 1)) {
  // The callback holds a bare this. m_listener is the last member and therefore the first
  // destroyed, before the skill that the callback uses.
  Director::get().events().listen(
      fmt::format("GROUP_{}", skillId), m_listener.emplace(),
      [this](const std::any&) { shiFangJiNeng(); }, 1);
}

GroupSkill::~GroupSkill() = default;

void GroupSkill::shiFangJiNeng() {
  // Given up first, so that the event releases the skill only once.
  m_listener.reset();
  FightLogicManager& battle = FightLogicManager::getInstance();
  battle.getTeamManager().ofudaFreeZhuDongJiBegin(nullptr);
  // The wait is counted in battle time: at a time scale of 2 it takes 3 scheduled seconds to last
  // 1.5 real ones.
  const double seconds = GroupSkillConstData::kPreludeSeconds * battle.getTimeScaleValue();
  battle.screen().showGroupSkillPrelude(m_look, seconds);
  // The closure shares the skill and does not use this, so it does not depend on the GroupSkill
  // still being there.
  battle.front().scheduleOnce(
      [&battle, skill = m_skill] {
        // Ends the stop even if the battle has been decided meanwhile; only the cast depends on
        // the result.
        battle.getTeamManager().kaPaifreeZhuDongJiEnd(nullptr);
        if (!battle.result) skill->shiFangJiNeng(nullptr);
      },
      seconds);
}

GroupSkillManager::GroupSkillManager(const std::vector<int>& skillIds) {
  for (const int id : skillIds) {
    for (const std::string_view figure : GroupSkillConstData::of(id).armatures) {
      FightLogicManager::getInstance().resources().LoadArmatureWithName(figure);
    }
    // Built in place in a list, because a GroupSkill cannot be copied and its callback needs its
    // address to stay.
    m_skills.emplace_back(id);
  }
}

}  // namespace plorx
