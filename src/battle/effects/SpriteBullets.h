#pragma once

#include "battle/effects/BulletBase.h"
#include "engine/nodes/FrameSeries.h"

namespace plorx {

// A picture, or a series of them, that flies to its one target and hits it on contact.
class BulletCollisionRealTime : public BulletBase {
 public:
  // Of the class that the row asks for. Null when it asks for none, or its picture is missing.
  static Ref<BulletBase> create(const jiNengBulletInfo& row);
  explicit BulletCollisionRealTime(const jiNengBulletInfo& row);

  // In the map's space.
  Rect getCollisionRegion() const;
  void reportEnd() override;

 protected:
  void bulletAttack() override;
  // Both only for a series.
  virtual void bulletAnim();
  ActionRef frames(double delay) const;
  virtual void performFly();
  void update(double delta) override;
  void draw(Canvas& canvas) override;
  // Gathers time until a tick is due.
  bool ticks(double delta, double interval);
  void updateFly();
  bool shooterIsGone() const;
  bool targetIsDead() const;
  bool touches(const FightObject* fighter) const;
  void bulletTouchTarget();
  virtual void displaySkillsEffects();
  void addHurtOrState(FightObject& fighter);

  double m_gathered = 0;

 private:
  void turn(float degrees);

  Ref<SpriteFrame> m_firstFrame;
  Ref<FrameSeries> m_frames;
  bool m_flies = false;
  Vec2 m_wayBack;     // of the last step: what is drawn catches up until the next
  float m_grown = 1;  // the share of its size that is drawn: it waits for its first step
};

// Hits once, and stays until its series has played out.
class BulletFrame : public BulletCollisionRealTime {
 public:
  using BulletCollisionRealTime::BulletCollisionRealTime;

 protected:
  void bulletAttack() override;
  void bulletAnim() override;
  void update(double delta) override;

 private:
  bool m_hasHit = false, m_hasPlayed = false;
};

// Also hits whoever stands in the picture of its impact.
class BulletSputtering : public BulletCollisionRealTime {
 public:
  using BulletCollisionRealTime::BulletCollisionRealTime;

 protected:
  void displaySkillsEffects() override;
};

// Flies level across the window and hits each of the skill's targets that it passes.
class BulletThroughD : public BulletCollisionRealTime {
 public:
  using BulletCollisionRealTime::BulletCollisionRealTime;

 protected:
  static constexpr int FLYACTIONTAG = 61225;

  void bulletAnim() override;
  void performFly() override;
  void update(double delta) override;
  // From that point of the map to the edge of the window that lies ahead.
  float wayLeft(Vec2 point) const;
  double secondsFor(double distance) const;
};

// Turns near the edge, and fades on its way back.
class BulletThroughCyclotron : public BulletThroughD {
 public:
  using BulletThroughD::BulletThroughD;

 protected:
  void performFly() override;
  void update(double delta) override;

 private:
  bool m_haveCyclotron = false;
};

// Grows on its way, and fades near the edge together with the skill's effect on the map.
class BulletThroughWithAssociated : public BulletThroughD {
 public:
  using BulletThroughD::BulletThroughD;

 protected:
  void performFly() override;
  void update(double delta) override;

 private:
  void bulletFadeOut(double seconds);

  float m_total_distance = 0;
  bool m_haveFade = false;
};

}  // namespace plorx
