#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Scene.h"

namespace plorx {

class FightHero;
class FightLogicManager;
class GameActiveSkillEffectLayer;
class Skill;

// Directions of a shake, as the effect table names them.
enum { QUAKE_UP_DOWN = 1, QUAKE_LEFT_RIGHT, QUAKE_ALL };

// Where a battle is seen: the map, on which everybody and every effect stands, and above it the
// place of the runes.
class GameLayer : public Layer {
 public:
  static constexpr int SHAKYGAMELAYERTAG = 70010;

  GameLayer(FightLogicManager& battle, const std::string& map);
  ~GameLayer() override;

  // --- the map ---
  Node& getBackground() const { return *m_background; }
  void addChildonBackground(Ref<Node> child) { m_background->addChild(std::move(child)); }
  void addChildonBackground(Ref<Node> child, int z) { m_background->addChild(std::move(child), z); }
  Node* getChildInBackgroundByTag(int tag) const { return m_background->getChildByTag(tag); }
  Vec2 getConvertToBgSpace(Vec2 window) const { return m_background->convertToNodeSpace(window); }
  Vec2 toWindow(Vec2 onMap) const { return m_background->convertToWorldSpace(onMap); }
  // The point of the map that lies at that share of the window's width, and at that height in it.
  Vec2 screenPoint(float share, float y) const {
    return getConvertToBgSpace({kWorldSize.width * share, y});
  }
  // How far the map stands left of its centred place.
  Vec2 getMapOffset() const { return {kWorldSize.width / 2 - m_background->position().x, 0}; }

  // Shows the share of the map that belongs to a round, from 0.
  void setMapPositionX(int currentRound, int totalRound);
  // Never beyond the map's right end.
  void setMapPositionIncrease(float dx);
  // To the right end and back.
  void moveBackground(std::function<void()> done);
  void stopMoveBackground() { m_background->stopAllActions(); }
  Vec2 m_mapPosX;  // where the map rests, and where the camera puts it back

  // --- above the map; neither pans nor zooms ---
  Node& fuLuSp() const { return *m_fuLuSp; }
  void addChildonFuLuSprite(Ref<Node> child, int z = 1) { m_fuLuSp->addChild(std::move(child), z); }
  void removeAllChildonFuLuSprite() { m_fuLuSp->removeAllChildren(); }

  // --- close-ups: everywhere but in the arena ---
  bool hasCloseUps() const { return m_closeUps != nullptr; }
  // The skill starts when its turn comes.
  void runActiveSkillAni(FightHero& hero, Skill& skill);
  void endCloseUps();

  // --- looks ---
  // All below the node, not the node itself, and only what is there now. It takes a moment.
  void darken(Node& node) { shade(node, Color::rgb(0x696969), 0.1); }
  void lighten(Node& node) { shade(node, Color(), 0.1); }
  // The whole field, slowly: it would flicker where spotlights are short or follow one another.
  void endDarkness() { shade(*this, Color(), 0.4); }
  void addBlackMaskLayer();
  // In milliseconds. A shake replaces the one that runs.
  void runShakyGameLayer(double time = 250, int directionType = QUAKE_UP_DOWN);
  void shakyGameLayer(double schedueDelay, double time, int directionType);

 protected:
  void onEnter() override;
  void onExit() override;
  void update(double delta) override;

 private:
  struct Shake {
    double schedueDelay, time;
    int directionType;
  };
  struct Shade {
    std::vector<std::pair<Weak<Node>, Color>> nodes;  // with their colours before
    Color to;
    double seconds, passed = 0;
  };

  void shade(Node& node, Color to, double seconds);
  void goOnShading(double delta);

  Weak<FightLogicManager> m_battle;
  Ref<Node> m_background, m_rim, m_fuLuSp;
  std::unique_ptr<GameActiveSkillEffectLayer> m_closeUps;
  std::vector<Shake> m_shakes;
  std::vector<Shade> m_shades;  // a later one holds, so all stay until the last is done
};

// That of the running battle's map.
Vec2 screenPoint(float share, float y);

}  // namespace plorx
