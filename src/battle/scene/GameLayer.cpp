/*
 * Builds the stage of a battle, then pans, tints and shakes it. Pans move the background node
 * while shakes run on the layer itself, so neither overwrites the other's position. m_mapPosX
 * holds the resting place that the camera takes as its base, so the two pans that change it clear
 * the camera first. Delayed shakes count down in update(); tints run on a named timer that ends
 * with the last of them.
 */
#include "battle/scene/GameLayer.h"

#include <algorithm>

#include "battle/driver/FightLogicManager.h"
#include "battle/scene/GameActiveSkillEffectLayer.h"
#include "engine/base/Guard.h"
#include "engine/draw/Pixels.h"
#include "engine/nodes/Sprite.h"
#include "engine/nodes/Veil.h"

namespace plorx {
namespace {

constexpr float kShakeReach = 10;

template <class Visit>
void forAllBelow(const Node& node, const Visit& visit) {
  for (const Ref<Node>& child : node.children()) {
    // A node with text is passed over, but its children are still visited.
    if (child->shownText().empty()) visit(*child);  // letters would lose their own colour
    forAllBelow(*child, visit);
  }
}

// The same map, a little larger, behind it: what a shake uncovers at the window's edge.
Ref<Node> rimOf(const std::string& map, Size size) {
  const Ref<Node> rim = Sprite::create(map);
  rim->setPosition(size.width / 2, size.height / 2);
  // Adds kShakeReach and 2 to spare at top and bottom: for a map 600 high the scale is 1 + 24 /
  // 600 = 1.04, which is 12 more on either side.
  rim->setScale(1 + 2 * (kShakeReach + 2) / size.height);
  return rim;
}

}  // namespace

GameLayer::GameLayer(FightLogicManager& battle, const std::string& map)
    : m_battle(&battle), m_background(Sprite::create(map)), m_fuLuSp(make<Node>()) {
  // Must come before the size is read for the rim, which needs a map.
  if (!m_background) throw ScriptError("未找到背景地图" + map);
  m_rim = rimOf(map, m_background->contentSize());
  m_rim->setVisible(false);
  setName("gameLayer");
  m_mapPosX = {kWorldSize.width / 2, kWorldSize.height / 2};
  m_background->setPosition(m_mapPosX);
  addChild(m_background);
  m_background->addChild(m_rim, -1);
  addChild(m_fuLuSp);
  if (!battle.isArena()) {
    m_closeUps = std::make_unique<GameActiveSkillEffectLayer>(battle, *m_background);
  }
}

// Defined here because the unique_ptr needs the complete GameActiveSkillEffectLayer to delete it,
// and the header only declares that class.
GameLayer::~GameLayer() = default;

void GameLayer::onEnter() {
  scheduleUpdate();
  if (m_battle) m_battle->onStage();
}

void GameLayer::onExit() {
  // Only the battle of this layer is released; if another has become the living one, it stays.
  if (m_battle.get() == FightLogicManager::living()) FightLogicManager::releaseFightLogicManager();
}

// --- the map ---

void GameLayer::setMapPositionX(int currentRound, int totalRound) {
  // A camera that still runs would take the map back to the last round.
  if (m_closeUps) m_closeUps->camera.clear();
  const float spare = m_background->contentSize().width - kWorldSize.width;
  const float passed =
      totalRound > 1 ? static_cast<float>(currentRound) / static_cast<float>(totalRound - 1) : 0.5f;
  // With 600 to spare and 3 rounds, the map stands 300 right of centre, then centred, then 300
  // left, so the view goes from its left end to its right end. A single round gets the middle.
  m_mapPosX.x = kWorldSize.width / 2 + spare * (0.5f - passed);
  m_background->setPosition(m_mapPosX);
}

void GameLayer::setMapPositionIncrease(float dx) {
  if (m_closeUps) m_closeUps->camera.clear();
  m_background->setPosition(m_mapPosX + Vec2{dx, 0});
  // The map is put at the new place as a trial, to see which of its points then lies at the
  // window's right edge. A step that would pass the end is dropped whole, not shortened, and the
  // next line takes the map back.
  if (screenPoint(1, 0).x <= m_background->contentSize().width) m_mapPosX.x += dx;
  m_background->setPosition(m_mapPosX);
}

void GameLayer::moveBackground(std::function<void()> done) {
  const Vec2 start = m_background->position();
  const Vec2 end = start + Vec2{kWorldSize.width - m_background->contentSize().width, 0};
  m_background->runAction(action::sequence(
      {action::moveTo(2, end), action::moveTo(2, start), action::call(std::move(done))}));
}

Vec2 screenPoint(float share, float y) {
  return FightLogicManager::getInstance().gameLayer().screenPoint(share, y);
}

// --- close-ups ---

void GameLayer::runActiveSkillAni(FightHero& hero, Skill& skill) {
  if (m_closeUps) m_closeUps->runActiveSkillAni(hero, skill);
}

void GameLayer::endCloseUps() {
  if (m_closeUps) m_closeUps->clear();
}

// --- looks ---

void GameLayer::shade(Node& node, Color to, double seconds) {
  Shade& shade = m_shades.emplace_back(Shade{{}, to, seconds});
  // The colours are taken now, so a tint that begins during another starts from the half-mixed
  // colour on show.
  forAllBelow(node, [&](Node& each) { shade.nodes.emplace_back(&each, each.color()); });
  // Timers run on while the map stands still.
  schedule("shade", [this](double delta) { goOnShading(delta); });
}

void GameLayer::goOnShading(double delta) {
  for (Shade& shade : m_shades) {
    shade.passed += delta;
    // Capped at 1, so a long frame ends exactly on the target colour.
    const auto share = static_cast<float>(std::min(shade.passed / shade.seconds, 1.0));
    for (const auto& [node, before] : shade.nodes) {
      if (node) node->setColor(mix(before, shade.to, share));
    }
  }
  const auto done = [](const Shade& shade) { return shade.passed >= shade.seconds; };
  // If a short tint were dropped when done, a longer one begun before it would go on and paint
  // over the nodes they share: darken() takes 0.1 s, endDarkness() 0.4 s.
  if (!std::ranges::all_of(m_shades, done)) return;
  m_shades.clear();
  unschedule("shade");
}

void GameLayer::addBlackMaskLayer() {
  const Ref<Veil> mask = make<Veil>();
  mask->setOpacity(0);
  m_background->addChild(mask, 0);
  mask->runAction(
      action::sequence({action::fadeTo(0.5, 128), action::delay(0.3), action::removeSelf()}));
}

void GameLayer::runShakyGameLayer(double time, int directionType) {
  const bool sideways = directionType == QUAKE_LEFT_RIGHT || directionType == QUAKE_ALL;
  // Left-right gives {10, 0}, all gives {10, 10}, and every other value shakes up and down with
  // {0, 10}.
  const ActionRef shake = action::shake(
      time / 1000,
      {sideways ? kShakeReach : 0, directionType == QUAKE_LEFT_RIGHT ? 0 : kShakeReach});
  stopActionByTag(SHAKYGAMELAYERTAG);
  shake->setTag(SHAKYGAMELAYERTAG);
  runAction(shake);
}

void GameLayer::shakyGameLayer(double schedueDelay, double time, int directionType) {
  m_shakes.push_back({schedueDelay, time, directionType});
}

void GameLayer::update(double delta) {
  m_rim->setVisible(drawOffset() != Vec2{});
  const auto due = [](const Shake& shake) { return shake.schedueDelay <= 0; };
  for (const Shake& shake : m_shakes) {
    if (due(shake)) runShakyGameLayer(shake.time, shake.directionType);
  }
  // Erased before the countdown: a shake that becomes due below has not run yet and must last
  // until the next update. A delay of 100 at 16 ms a frame is at -12 after 7 updates and starts in
  // the 8th.
  std::erase_if(m_shakes, due);
  for (Shake& shake : m_shakes) shake.schedueDelay -= delta * 1000;
}

}  // namespace plorx
