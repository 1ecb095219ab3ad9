#pragma once

#include <functional>

#include "battle/effects/SkillEffect.h"
#include "engine/draw/SpriteFrame.h"
#include "engine/scene/Node.h"

namespace plorx {

class FightObject;
class FuJiaZhuangTai;
class Label;
class SkillAnimActionProtocol;
class Sprite;
struct FrameSeries;
struct jiNengEffectInfo;

// An effect of numbered pictures, on a fighter or on the map.
class SkillAnim : public Node, public SkillEffect {
 public:
  explicit SkillAnim(const jiNengEffectInfo& row);
  ~SkillAnim() override;

  // Both from the battle's pool, placed and started; the caller adds it to its parent.
  static Ref<SkillAnim> createSkillAnim(FightObject& host, const jiNengEffectInfo& row, bool flip);
  static Ref<SkillAnim> createSkillAnimInLayer(const jiNengEffectInfo& row, Vec2 point, bool flip,
                                               int campSign);

  // From now on it goes with its host's figure, if its row says so.
  void registerSpriteAnim();
  void updatePosition();
  void skillAnimRunAction(ActionRef action);
  // For this placement only.
  void setRemoveSkillAnimCallBack(std::function<void()> call) { m_removed = std::move(call); }

  Node& node() override { return *this; }
  void removeSkillAnim() override;
  Rect getSkillSpriteBoundingBox() const override;

 protected:
  struct NoPicture {};
  SkillAnim(const jiNengEffectInfo& row, NoPicture);
  void standOn(FightObject& host);

 private:
  void beginAddToTarget(Vec2 point, bool flip, int campSign);
  void startLate();
  void addSkillEffect();

  const jiNengEffectInfo& m_row;
  const SkillAnimActionProtocol& m_steps;
  Ref<Sprite> m_sprite;
  Ref<SpriteFrame> m_firstFrame;
  Ref<FrameSeries> m_frames;
  FightObject* m_host = nullptr;
  Vec2 m_offset;
  bool m_placed = false, m_mirrored = false, m_follows = false;
  std::function<void()> m_removed;
};

// Counts down the seconds of a state above its bearer.
class SkillTimingAnim : public SkillAnim {
 public:
  SkillTimingAnim(FightObject& host, FuJiaZhuangTai* state, const jiNengEffectInfo& row);
  ~SkillTimingAnim() override;

 protected:
  void onEnter() override;

 private:
  void updateTiming();

  Weak<FuJiaZhuangTai> m_state;
  Ref<Label> m_seconds;
};

}  // namespace plorx
