#pragma once

#include <string>

#include "engine/base/Geometry.h"
#include "engine/scene/Action.h"

namespace plorx {

class Skill;
class Sprite;

inline constexpr int XINGKONGBEIJINGTAG = 700001;

// The rune that the player has taken into a battle. The driver allows and counts its casts.
class Ofuda : public Counted {
 public:
  explicit Ofuda(int itemId);
  ~Ofuda() override;

  // Stops the battle for its show, in the middle of which its skill goes off. Nothing for an item
  // that has no skill.
  void shiFangJiNengAnim();

 private:
  enum class Show { Shatter, Burst, Linger };

  ActionRef afterTheGlow();
  ActionRef step(void (Ofuda::*operation)());
  ActionRef fadePicture(double seconds, int opacity);
  Sprite& playSeries(std::string_view prefix, int count, double delay, int z, int hue = 0);
  void animInGameLayerStep1();
  void animInGameLayerStep2();
  void shiFangJiNeng();
  void endActiveSkillsPrelude();
  void removeOfuda();
  void removeOfudaAnim();

  Ref<Skill> m_skill;
  std::string m_prefix, m_pictureName;
  Show m_show = Show::Linger;
  Vec2 m_position{0.2f * kWorldSize.width, 0.65f * kWorldSize.height};
  double m_glowDelay = 0.042;
  int m_hue = 0;
  Ref<Sprite> m_picture;
};

}  // namespace plorx
