/*
 * Runs a treasure through a battle: it appears, waits, casts and returns to waiting. Casting is
 * driven by the figure's animation, whose frame events strike with the current skill and finally
 * end it; time updates start free skills only while it waits. The side's attribute skills are kept
 * apart from the treasure's own and are released once it has appeared, then not again until the
 * fight's end clears the flag. Some skills call fighters through summon, with places worked out
 * here.
 */
#include "battle/fighters/MagicKey.h"

#include <fmt/format.h>

#include <algorithm>

#include "battle/driver/FightLogicManager.h"
#include "battle/effects/SkillAnimHelper.h"
#include "battle/fighters/HeroFactory.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillSystem.h"
#include "battle/states/StateSystem.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Director.h"
#include "tables/AttributeTexts.h"
#include "tables/columns/Stores.h"
#include "tables/columns/Treasures.h"
#include "tables/GameData.h"
#include "tables/Random.h"

namespace plorx {

namespace {

std::string iconOf(const AttributeInfo& attribute) {
  return fmt::format("img_fabaobuff_{}.png", attribute.icon);
}

std::vector<std::string> picturesOf(const Row& treasure, const Row& owned) {
  std::vector<std::string> pictures;
  for (int i = 0; i < 3; ++i) {
    // One copy of the treasure's picture is added for each of the three slots with a known
    // attribute, so two such slots give the same picture twice.
    if (!attributeInfo(owned.whole(FBB_attr_Id_1 + i))) continue;
    pictures.push_back(treasure.text(MKB_attr_skill_attr_icon));
  }
  return pictures;
}

// Three treasures whose figures know fewer events, and neither turn nor leave their place.
class MagicKeySpine : public MagicKey {
 public:
  using MagicKey::MagicKey;

 protected:
  // Unlike the base class, this restarts a movement that is already playing.
  void setAnimation(std::string_view name) override { playArmature(name); }
  void endFightAnimation() override {}
  void onFrameEvent(const std::string&, const std::string& event) override {
    if (event == "appear_end") {
      startDaiJi();
      shiFangAttriNeng();
    } else if (event == "attack_end" || event == "skill1_end" || event == "skill2_end") {
      endSkill();
    } else if (event == "attack_target" && currentSkill) {
      // The shot starts half the figure's height to the right of its position. The point is worked
      // out now and captured by value, so later movement does not shift it.
      const Vec2 muzzle = armature->position() + Vec2{armature->contentSize().height / 2, 0};
      currentSkill->beginAttackTarget(this, [start = toParent().apply(muzzle)] { return start; });
    }
  }
};

}  // namespace

Ref<MagicKey> MagicKeyFactory::createMagicKey(Ref<MagicKeyData> data, Camp camp) {
  if (!data) return nullptr;
  const int id = data->getObjectId();
  // These three ids get the class above, with its reduced set of events.
  const bool plain = id != 40016 && id != 40032 && id != 40034;
  const Ref<MagicKey> treasure =
      plain ? make<MagicKey>(data, camp) : Ref<MagicKey>(make<MagicKeySpine>(data, camp));
  FightLogicManager::getInstance().keep(treasure);
  return treasure;
}

// The base class is initialised before the member, so it can still read the data that is then
// moved away.
MagicKey::MagicKey(Ref<MagicKeyData> data, Camp camp)
    : FightObject(OBJECT_MAGICKEY, data->getObjectId(), camp, data->m_armatureName),
      m_data(std::move(data)) {
  for (int id = 1; id <= ENM_ATTR_NOW_MAX; ++id) setObjectAttr(id, m_data->getObjectAttr(id));
  getSkillSystem().addSkillWithDataSystem(m_data->skills);

  const AttributeSkills ofSide = battle().attributeSkills(camp);
  // These stay out of the skill system, so its cooldowns do not touch them; shiFangAttriNeng
  // releases them. Levels of 0 or less are left out.
  for (const auto& [id, level] : ofSide.skills) {
    if (level <= 0) continue;
    m_attr_skill_list.push_back(Skill::createSkill(id, level));
    m_attr_skill_list.back()->setOwnerObject(this);
  }
  for (const int id : ofSide.attributes) {
    const AttributeInfo* attribute = attributeInfo(id);
    // Two attributes with the same icon add it only once.
    if (attribute && std::ranges::count(m_iconStr, iconOf(*attribute)) == 0) {
      m_iconStr.push_back(iconOf(*attribute));
    }
  }
}

MagicKey::~MagicKey() = default;

// --- through a battle ---

void MagicKey::fightObjectReadyForFight(bool isAddObserver) {
  FightObject::fightObjectReadyForFight(isAddObserver);
  initArmature();
  setLocalZ(depthOnMap(position().y));
  if (isAddObserver) getSkillSystem().allSkillInitTriggerSkillSystem();
}

void MagicKey::magicKeystartAdmission() {
  // Undoes the fade-out of magicKeyStartGuoChang, even one still running, so the figure can appear
  // again.
  armature->stopAllActions();
  armature->setOpacity(255);
  GameLayer& layer = battle().gameLayer();
  setPosition(layer.getConvertToBgSpace({isMyFriendCamp() ? 300 : kWorldSize.width - 300, 520}));
  // High above the ground it hangs behind whoever stands there.
  const int depth = depthOnMap(position().y);
  // A treasure already on the map only gets its depth renewed; adding it is for the first time.
  parent() ? setLocalZ(depth) : layer.addChildonBackground(this, depth);
  playArmature("appear");
  triggerSkill4();
}

void MagicKey::updateMagicKey(double delta) {
  m_skillCoolDown += delta;
  // Work is done in steps, but the whole time gathered is passed on, so cooldowns and states lose
  // nothing between them.
  if (m_skillCoolDown < SKILL_COOLDOWN_INTERVAL) return;
  bindingArmatureSpriteFollow();
  updateLengQue(m_skillCoolDown);
  getStateSystem().stateTimeCountdown(m_skillCoolDown);
  if (m_state == FaBaoDaiJi) updateFreeSkill();
  m_skillCoolDown = 0;
}

void MagicKey::updateLengQue(double delta) {
  // A scale of 0.5 makes 2 seconds count as 3.
  getSkillSystem().skillLengQue(delta * (1 + m_lengqueTimeScale));
}

void MagicKey::setFrameEventCallFuncNil() {
  // One that still appears has yet to bring its side the attribute skills.
  if (m_state == FaBaoAppearing) return;
  skillSelfWeiYi_hou();
  endSkill();
}

void MagicKey::magicKeyStartGuoChang() {
  SkillAnimHelper::addSkillAnimWithEffectSeqId(EFFECT_ID_TREASURE_LEAVES, nullptr, nullptr,
                                               nullptr);
  if (armature) armature->armatureFadeOut(0.3);
}

void MagicKey::listenerFightEnd() {
  battle().getTeamManager().kaPaifreeZhuDongJiEnd(this);
  getSkillSystem().allSkillRemoveTriggerSkillSystem();
  // Lets the attribute skills be released again at the next appearance.
  m_haveShiFangAttrJiNeng = false;
  endFightAnimation();
}

void MagicKey::endFightAnimation() {
  if (armature) armature->stop();
  unscheduleAll();
  stopAllActions();
}

// --- skills ---

void MagicKey::setFreeSkill(Skill& skill) {
  // The time is set to 0 even if the next line turns the skill away.
  skill.setSkillTime(0);
  // During an ordinary attack, only skills with a priority value up to kPriorityCounter may break
  // in.
  if (m_state == FaBaoPuGong && skill.row->jiNengPriority > kPriorityCounter) return;
  skill.shiFangJiNeng(this);
}

bool MagicKey::allowReleaseZhuDongJi(Skill& skill) { return skill.isHaveAttackTarget(this); }

bool MagicKey::releaseSkillAnimation(Skill& skill) {
  // Without a figure there would be no frame events to end the skill, so state and current skill
  // stay untouched.
  if (!armature) return false;
  currentSkill = &skill;
  m_state = skill.row->jiNengPriority == kPriorityActive ? FaBaoJiNeng : FaBaoPuGong;
  setAnimation(skill.row->jiNengDongZuoMing);
  return true;
}

void MagicKey::changeSkillLv(int levels) { getSkillSystem().changeSkillLv(levels); }

void MagicKey::setAnimation(std::string_view name) {
  // A movement that is already playing runs on instead of starting over.
  if (armature && armature->currentMovement() != name) playArmature(name);
}

void MagicKey::playArmature(std::string_view name) {
  if (!armature) return;
  armature->playArmature(name, 0,
                         [this](const std::string& bone, const std::string& event, int, int) {
                           onFrameEvent(bone, event);
                         });
}

void MagicKey::startDaiJi() {
  m_state = FaBaoDaiJi;
  setAnimation("wait");
}

void MagicKey::endSkill() {
  // Cleared before the team manager is told, so that the treasure is already free and waiting by
  // then.
  currentSkill = nullptr;
  startDaiJi();
  battle().getTeamManager().kaPaifreeZhuDongJiEnd(this);
}

void MagicKey::onFrameEvent(const std::string& bone, const std::string& event) {
  // Kept in a local because endSkill clears the member before skillEnd is called.
  Skill* const skill = currentSkill;
  if (event == "appear_end") {
    skillSelfWeiYi_hou();
    currentSkill = nullptr;
    startDaiJi();
    shiFangAttriNeng();
  } else if (event == "attack_end" || event == "skill1_end") {
    // Must come before skillEnd: if that starts the skill again, a later endSkill would wipe the
    // new cast.
    endSkill();
    if (skill) skill->skillEnd(this);  // which may start it again
  } else if (!skill) {
    return;
  } else if (event == "attack_target" || event == "attack_target_pg") {
    // The ordinary attack is announced before its strike begins.
    if (event == "attack_target_pg") dispatchEvent(fighter_event::BEGINPUGONG, {.attacker = this});
    skill->beginAttackTarget(this, bonePoint(bone));
  } else if (event == "attack_target_rotation") {
    setAttackRotation();
  } else if (event == "attack_weiyi_qian") {
    skillSelfWeiYi_qian();
  } else if (event == "attack_weiyi_hou") {
    skillSelfWeiYi_hou();
  }
}

void MagicKey::skillSelfWeiYi_qian() {
  if (!currentSkill || currentSkill->row->getCommSkillId() != SK_QiBaoLingLongTa) return;
  const std::vector<Vec2>& points = currentSkill->qibaolinglongtaTargetPointArr;
  // Only the figure moves, so the target is taken relative to the treasure: from (300, 520) to a
  // target at (700, 300) the offset is (400, 60), which is 280 above the target.
  if (!points.empty()) armature->setPosition(points.front() - position() + Vec2{0, 280});
}

// Points at its one target.
void MagicKey::setAttackRotation() {
  if (currentSkill->getSkillTargetArray().size() != 1) return;
  const Vec2 way = currentSkill->firstTarget()->getObjectPosition() - position();
  // Absolute distances keep the slope between 0 and 90 degrees; the direction is chosen below.
  const double slope = std::atan2(std::abs(way.y), std::abs(way.x)) * 180 / PI;
  const bool right = way.x > 0;
  // With a slope of 45, the own side turns 45 towards the right and 135 towards the left; the
  // enemy turns -45 towards the left and -135 towards the right.
  double rotation =
      right == isMyFriendCamp() ? (right ? slope : -slope) : (right ? -slope - 90 : slope + 90);
  rotation -= campSign(getObjectCamp()) * m_data->initRotation;
  if (std::abs(rotation) < 0.5) return;
  const auto degrees = static_cast<float>(rotation);
  armature->setRotation(degrees, isMyFriendCamp() ? degrees : degrees + 180);
}

// --- attribute skills ---

void MagicKey::shiFangAttriNeng() {
  if (m_haveShiFangAttrJiNeng || m_attr_skill_list.empty()) return;
  // Set before the skills run, so a call made from within them would not release them twice.
  m_haveShiFangAttrJiNeng = true;
  for (const Ref<Skill>& skill : m_attr_skill_list) skill->shiFangJiNeng(this);
  shiFangAttriNengAnim();
}

void MagicKey::renewAuras(FightObject& fighter) const {
  // The treasure's own auras count only while it is on the map, the attribute skills only once
  // released.
  if (parent()) getSkillSystem().renewAuras(fighter);
  if (!m_haveShiFangAttrJiNeng) return;
  for (const Ref<Skill>& skill : m_attr_skill_list) skill->renewAura(fighter);
}

void MagicKey::shiFangAttriNengAnim() {
  GameData& tables = GameData::getInstance();
  const Row treasure = tables.getFaBaoBiaoCSVFile().getRowDataByKey(getObjectId());
  const std::string picture = treasure.text(MKB_attr_skill_png);
  // A treasure without a picture gets no glow, but the event below is still sent.
  if (const Ref<Sprite> glow =
          picture.empty() ? nullptr : Sprite::create("ui/icon/trumpIcon/" + picture)) {
    addChild(glow);
    glow->runAction(action::sequence(
        {action::together({action::scaleTo(1.5, 3), action::fadeOut(1.5)}), action::removeSelf()}));
  }
  const Row owned = tables.getFaBaoBaoCSVFile().getRowDataByKey(getObjectId());
  Director::get().events().dispatch(
      TRUMP_ATTR_SKILL, TrumpAttrSkill{picturesOf(treasure, owned), m_iconStr, getObjectCamp()});
}

// --- summons ---

void MagicKey::skillQiBaoLingLongTa(Skill& skill, int summonId) {
  std::vector<Vec2> places;
  if (skill.row->getCommSkillId() == SK_QiBaoLingLongTa) {
    // Takes the points and leaves the list empty, so the next cast cannot reuse them.
    // skillSelfWeiYi_qian reads the same list and must have run before.
    places = std::exchange(skill.qibaolinglongtaTargetPointArr, {});
  } else if (battle().levelType == fight_type_huodong1) {
    places = {{position().x + 300, 240}};  // before the wall
  } else {
    places = {{position().x, 260}};
  }
  for (const Vec2 place : places) {
    FightHero* const soldier =
        skill.isCanSummonTarget(this) ? summon(summonId, *this, place) : nullptr;
    if (!soldier) continue;
    skill.displaySummonKaPaiSkillsEffects(soldier);
    soldier->kaPaiSummonAnim(1);
  }
}

void MagicKey::skillZhaoYaoFan(Skill& skill, int count, const std::array<int, 3>& summonIds) {
  BattleRandom& random = BattleRandom::getInstance();
  const auto sign = [&random] { return random.between(1, 2) == 1 ? -1 : 1; };
  int above = sign();
  for (int i = 0; i < count; ++i) {
    const int id = summonIds[static_cast<size_t>(random.between(1, 3) - 1)];
    // Demons alternate between above and below height 275, by 1 to 90, whichever side the first
    // draw picked.
    above = -above;
    const int right = sign();
    // Lands between 50 left and 250 right of the treasure; the call below caps it at the screen's
    // right edge.
    const float x = position().x + static_cast<float>(100 + right * random.between(1, 150));
    // Each demon takes four draws, in the order id, side, x and y, whether or not the summon
    // succeeds. With the first draw for the height, three demons use 13; reordering them would
    // change the outcome of the same random sequence.
    const auto y = static_cast<float>(275 + above * random.between(1, 90));
    if (FightHero* demon = summon(id, *this, {std::min(x, screenPoint(1, 0).x), y})) {
      skill.displaySummonKaPaiSkillsEffects(demon);
    }
  }
}

}  // namespace plorx
