/*
 * Works out where a fighter stands and walks and what is drawn along with him, in the space of his
 * parent. Points come from the bones of the figure, with fallbacks when parent, figure or bone is
 * lacking, and rings and captions are placed by them. A boss's ring is a child of the parent and
 * not of the fighter, so it has to be moved, faded and removed separately; placeRings does the
 * first two whenever update or followSprite calls it.
 */
#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/fighters/HpBar.h"
#include "battle/fighters/Sway.h"
#include "battle/scene/GameLayer.h"
#include "battle/states/StateHaloEffectMgr.h"
#include "engine/nodes/Label.h"
#include "runtime/AppConfig.h"
#include "tables/AnimPositions.h"

namespace plorx {

namespace {

constexpr float BIGKAPAIWIDTH = 400;
constexpr int kBossRingTagFactor = 50;
constexpr float kBossRingWidths = 1.7f;  // it lies around the rings of states
constexpr int kVanishActionTag = 1111;
// Of a fighter that is not on the field.
constexpr Vec2 kNowhere{-100, 0};

bool hasBossRing(const HeroData& card) {
  return card.boss_tag == kpBoss || card.boss_tag == kpPiXiu;
}

}  // namespace

// --- walking ---

void FightHero::kaPaiStartMove(Vec2 to, double speed, float straightUpTo) {
  const Vec2 from = getFootPoint();
  stopActionByTag(WALKACTIONTAG);
  if (!setAnimation("move")) return;
  // A small difference in height is ignored and a larger one halved. With a limit of 200, he walks
  // from 100 towards 280 level at 100, and from 100 towards 350 he ends at 225.
  to.y = std::abs(to.y - from.y) <= straightUpTo ? from.y : (from.y + to.y) / 2;
  armature->face(to.x <= from.x);
  speed *= getObjectAttr(ENM_ATTR_MOVE_SPEED);
  // The way is divided by the speed below, so 0 must not get there.
  if (speed <= 0) return;
  const ActionRef walk = action::sequence(
      {action::moveTo(from.distance(to) / speed, to), action::call([this] { startDaiJi(); })});
  walk->setTag(WALKACTIONTAG);
  runAction(walk);
}

bool FightHero::checkShouldSearchaTarget() {
  FightLogicManager& fight = battle();
  const int holdsItsPlace = isMyFriendCamp() ? fight_type_huodong1 : fight_type_ldxm_wall;
  if (fight.levelType == holdsItsPlace || !xingZou || !searchaTarget) return false;
  // A target within reach is kept. When the search finds no one, move_target keeps its old value
  // and the answer is false: the result tells whether there is someone to walk to now, not whether
  // a target is set.
  if (move_target && TeamManager::checkTargetInAttackRange(*this, move_target)) return false;
  FightHero* const target = fight.getTeamManager().getTargetCheckMove(*this);
  if (target) move_target = target;
  return target != nullptr;
}

double FightHero::getSearchAttackRange(const FightHero& target) const {
  // The target's width is the one taken at its readying: 500 adds 50 to the range, exactly 400
  // adds nothing.
  const bool far = m_hero_data->positionPriority == 0 && target.m_armature_width > BIGKAPAIWIDTH;
  return getAttrAttackRange() + (far ? 0.1 * target.m_armature_width : 0);
}

double FightHero::footDistanceSquared(const FightHero& other) const {
  const Vec2 way = other.getFootPoint() - getFootPoint();
  // No root is taken, so compare this with the square of a distance. The casts make the products
  // in double.
  return static_cast<double>(way.x) * way.x + static_cast<double>(way.y) * way.y;
}

// --- points ---

bool FightHero::isWithinTheWalls() const {
  const FightHero* wall = battle().wall;
  return wall && getHeroShadowPositionToWorldSpace().x < wall->getFootPoint().x;
}

Vec2 FightHero::getHeroShadowPositionToWorldSpace() const {
  if (!parent() || !armature || armature->bones().yinying.empty()) return getFootPoint();
  return parent()->convertToNodeSpace(armature->getArmatureShadowPosition());
}

Vec2 FightHero::getHeroMidPoint() const {
  if (!parent() || !armature) return kNowhere;
  // With no attack bone, the middle lies half the content height above the figure's position: 100
  // up for a height of 200.
  if (armature->bones().attack.empty()) {
    return toParent().apply(armature->position() + Vec2{0, armature->contentSize().height / 2});
  }
  return parent()->convertToNodeSpace(armature->getArmatureAttackPosition());
}

Vec2 FightHero::getPiaoZiPosition() const {
  if (!armature) return kNowhere;
  return toParent().apply(getArmatureOverHeadPosition() + Vec2{0, 20});
}

Rect FightHero::getCollisionRegion() const {
  const Vec2 middle = getHeroMidPoint();
  return {middle.x - 5, middle.y, 10, 10};
}

Rect FightHero::bodyBox(float share) const {
  const Vec2 middle = getHeroMidPoint();
  const Rect whole = armature ? armature->getBoundingBox() : Rect{};
  // At a share of 0.5, a figure of 200 by 300 gives 100 by 150. Without a figure the box has no
  // size.
  const float width = whole.width * share, height = whole.height * share;
  return {middle.x - width / 2, middle.y - height / 2, width, height};
}

// --- what is seen with it ---

void FightHero::updateZorder() {
  if (isKaPaiState(KaPaiSiWangState) || isUnwantedUpdateZorder) return;
  setLocalZ(depthOnMap(position().y));
}

void FightHero::followSprite() {
  placeRings();
  if (armature) bindingArmatureSpriteFollow();
}

void FightHero::placeRings() {
  Node* const ring = bossRing();
  if (!armature || (!ring && halos().empty())) return;
  // The height in the air is taken off, so the rings stay on the ground under a figure that is
  // lifted, while drawOffset carries them aside with it.
  const Vec2 shadow =
      getHeroShadowPositionToWorldSpace() + drawOffset() - Vec2{0, heightInTheAir(*this)};
  const int seen = armature->visible() ? armature->opacity() : 0;
  halos().update(shadow, seen);
  if (!ring) return;
  // The dead lose this ring at once, while the halos go on following the figure's opacity.
  ring->setOpacity(getTargetIsDie() ? 0 : seen);
  ring->setPosition(shadow);
}

Node* FightHero::bossRing() const {
  if (!parent() || !hasBossRing(*m_hero_data)) return nullptr;
  return parent()->getChildByTag(getObjectId() * kBossRingTagFactor);
}

void FightHero::addBossTagSp() {
  if (!parent() || !hasBossRing(*m_hero_data)) return;
  if (Node* earlier = bossRing()) earlier->removeFromParent();
  const Ref<Sprite> ring = Sprite::create("ty_bodi.png");
  if (!ring) return;
  // With m_haloWidth at 100 and a picture 200 wide, this is 1.7 * 100 / 200 = 0.85, and the pulse
  // runs between 0.95 and 1.05 of that. So m_haloWidth has to be measured before the ring is made.
  const float scale = kBossRingWidths * m_haloWidth / ring->contentSize().width;
  ring->setPosition(getHeroShadowPositionToWorldSpace());
  ring->setTag(getObjectId() * kBossRingTagFactor);
  // Unseen until placeRings gives it the figure's opacity.
  ring->setOpacity(0);
  ring->setScale(scale);
  ring->runAction(action::repeatForever(action::sequence(
      {action::scaleTo(0.5, scale * 0.95f), action::scaleTo(0.5, scale * 1.05f)})));
  parent()->addChild(ring, 0);
}

void FightHero::addMianYiSprite() {
  HpBar* const bar = m_healthSystem.bar();
  const std::array<double, 6>& factors = m_hero_data->wuXingJianMian;
  const int own = m_hero_data->wuXing, elements = static_cast<int>(factors.size());
  // The captions hang on the bar, so addHPSprite has to come first.
  if (!bar || own < 1 || own >= elements) return;
  std::vector<Ref<Node>> captions;
  for (int element = 1; element < elements; ++element) {
    // A factor below 1 earns an icon. Entry 0 is passed over, since elements count from 1, and the
    // closing words are added only when there is an icon.
    if (factors[static_cast<size_t>(element)] >= 1) continue;
    if (Ref<Node> icon = battle().screen().getWuXingIcon(element)) captions.push_back(icon);
  }
  if (captions.empty()) return;
  if (Ref<Node> words = battle().screen().getMianShangIcon()) captions.push_back(words);
  bar->setCaptions(captions);
}

void FightHero::setThisVisible(bool visible) {
  stopActionByTag(kVanishActionTag);  // who is back before he has quite gone must stay
  if (armature) armature->setVisible(visible);
  setVisible(visible);
  m_healthSystem.setHPVisible(visible);
}

void FightHero::armatureFadeOutAndNotVisible(double seconds) {
  if (armature) armature->armatureFadeOut(seconds);
  const ActionRef vanish =
      action::sequence({action::delay(seconds), action::call([this] { setThisVisible(false); })});
  vanish->setTag(kVanishActionTag);
  runAction(vanish);
}

void FightHero::addStateName(std::string_view name) {
  if (!armature) return;
  BattleScreen& screen = battle().screen();
  const Vec2 anchor = getPiaoZiPosition();
  if (name == "99") {  // whatever suits its role
    const int role = m_hero_data->job_locate;
    // Another role leaves the name empty, and then nothing is shown.
    name = role == 1 || role == 2 ? "ty_gjts.png" : role == 3 || role == 5 ? "ty_fyts.png" : "";
  }
  if (name.find("png") != std::string_view::npos) {
    screen.stateShuXingPiaoZi(*this, name, anchor + Vec2{0, 20});
  } else if (!name.empty()) {
    screen.statePiaoZi(*this, name, isMyFriendCamp() ? "lan" : "hong", anchor + Vec2{0, 15});
  }
}

void FightHero::addStateLabel() {
  // Outside the test mode m_stateLabel stays null, which changeState checks before it writes.
  // Placing the label reads the armature, so the figure must be there first.
  if (!AppConfig::getInstance().m_net_conf.battle_test) return;
  m_stateLabel = make<Label>(std::string(m_stateMachine.label()));
  TextStyle style = m_stateLabel->style();
  style.size = 30;
  m_stateLabel->setStyle(style);
  m_stateLabel->setPosition(0, armature->contentSize().height * 0.7f);
  addChild(m_stateLabel, 100);
}

}  // namespace plorx
