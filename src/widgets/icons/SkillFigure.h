#pragma once

#include <string>
#include <vector>

#include "engine/scene/Node.h"
#include "tables/SkillLook.h"

namespace plorx {

class Armature;
class HeroData;
class Widget;

// A card's figure that performs its skills: first the active one, then another with every tap on
// the panel on which it stands.
class SkillFigure : public Node {
 public:
  static Ref<SkillFigure> standOn(Widget& panel);

  void show(const HeroData& hero);
  // It only stands until it is tapped.
  void showWaiting(const HeroData& hero);
  // In the card's order: four skills, then the normal attack.
  const std::vector<SkillLook>& skills() const { return m_skills; }

 private:
  void playNext();
  void perform(const SkillLook& skill);
  void frameEvent(const std::string& event);

  Ref<Armature> m_armature;
  std::vector<SkillLook> m_skills;
  std::string m_hitSound;
  size_t m_turn = 0;
};

}  // namespace plorx
