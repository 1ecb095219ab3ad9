#pragma once

#include <array>
#include <list>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"

namespace plorx {

class Skill;

// What a combined skill of two cards looks like.
struct GroupSkillConstData {
  // Throws for an id that is no combined skill.
  static const GroupSkillConstData& of(int skillId);

  static constexpr std::string_view kLayout = "effects/zhj_jnsf";
  // Real seconds from the prelude's start to the release.
  static constexpr double kPreludeSeconds = 1.5;

  int id;
  std::array<std::string_view, 2> armatures;
  std::array<std::string_view, 2> portraits;  // for img_lihui_2 and img_lihui_1
  std::array<std::string_view, 4> name;       // for img_name_2, _1, _4 and _3
};

// Waits for the event "GROUP_<id>", stops the battle for its prelude and goes off, once.
class GroupSkill {
 public:
  explicit GroupSkill(int skillId);
  ~GroupSkill();
  GroupSkill(const GroupSkill&) = delete;
  GroupSkill& operator=(const GroupSkill&) = delete;

 private:
  void shiFangJiNeng();

  const GroupSkillConstData& m_look;
  Ref<Skill> m_skill;
  std::optional<Owner> m_listener;
};

// The combined skills of the opening fight; they end with it.
class GroupSkillManager {
 public:
  explicit GroupSkillManager(const std::vector<int>& skillIds);

 private:
  std::list<GroupSkill> m_skills;
};

}  // namespace plorx
