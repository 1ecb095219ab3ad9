#pragma once

#include <optional>

#include "battle/effects/SkillEffect.h"
#include "battle/fighters/QKArmature.h"

namespace plorx {

class FightObject;
class Skill;
class SkillAnimActionProtocol;
struct jiNengEffectInfo;

// An effect that is a figure. The events of its movement make its skill hit.
class SkillArmature : public QKArmature, public SkillEffect {
 public:
  explicit SkillArmature(const jiNengEffectInfo& row);
  ~SkillArmature() override;

  // From the battle's pool, placed and playing; the caller adds it to its parent. With a host the
  // point is in his space, else on the map. Skill and attacker may be null.
  static Ref<SkillArmature> create(const jiNengEffectInfo& row, Skill* skill, FightObject* attacker,
                                   FightObject* host, Vec2 point);

  Node& node() override { return *this; }
  void removeSkillAnim() override;
  Rect getSkillSpriteBoundingBox() const override;

 protected:
  void onFrameEventCallback(const std::string& bone, const std::string& event, int eventFrame,
                            int currentFrame) override;

 private:
  void skillArmatureAction(Vec2 point);
  void followTarget();
  bool isOver(const std::string& event) const;
  void strike(const std::string& bone);
  void dealWithWaitAttack();

  const jiNengEffectInfo& m_row;
  const SkillAnimActionProtocol& m_steps;
  Ref<Skill> m_skill;
  FightObject* m_attacker = nullptr;
  FightObject* m_host = nullptr;
  bool m_placed = false, m_hasWaited = false;
  std::optional<Owner> m_waiting;  // for another figure's signal
};

}  // namespace plorx
