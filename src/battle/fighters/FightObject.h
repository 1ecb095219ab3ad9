#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/fighters/FighterConst.h"
#include "battle/fighters/ShaderArmature.h"
#include "engine/scene/Node.h"
#include "tables/Attributes.h"

namespace plorx {

class FightLogicManager;
class Skill;
class SkillAnim;
class SkillSystem;
class StateSystem;

// Who stands lower on the map is drawn in front.
inline int depthOnMap(float y) { return static_cast<int>(100 * (1 - y / kWorldSize.height)); }

// What a fight object may do and suffer at this moment.
struct Permissions {
  bool wait_anim = true, hurt_anim = true;
  bool xingZou = true;   // walk
  bool dongHua = true;   // play any movement at all
  bool imRepel = false;  // neither walks nor can be pushed
  bool imDodge = false;  // cannot dodge
  bool searchaTarget = true;
  // The clocks of the active skill, passive skills, normal attacks and added states run.
  bool zhuDongJiLengQue = true, beiDongJiLengQue = true, puGongLengQue = true, stateLengQue = true;
  // Release an active skill, a passive one, a normal attack, a counter; be hit by them.
  bool zhuDongJi = true, beiDongJi = true, puGong = true, fanji = true;
  bool beiZhuDongJi = true, beiBeiDongJi = true, beiPuGong = true, beiFanJi = true;
  // Immune to physical hits, to spells, to harmful states.
  bool wuLiMianYi = false, faShuMianYi = false, isNegativeStateMianYi = false;
  double wuLiMianYiProbability = 0, faShuMianYiProbability = 0;
};

// Whatever fights on a side, with attributes, skills and added states: cards, monsters, treasures.
// Its permissions are only worked out by getCurrentData(); everybody reads what that has left.
class FightObject : public Node, public Permissions {
 public:
  ~FightObject() override;

  // --- who ---
  int getObjectId() const { return m_id; }
  Camp getObjectCamp() const { return m_camp; }
  void setObjectCamp(Camp camp) { m_camp = camp; }
  Camp getEnemyObjectCamp() const { return otherCamp(m_camp); }
  bool isMyFriendCamp() const { return m_camp == CAMP_FRIEND; }
  bool isHeroObject() const { return m_type == OBJECT_HERO; }
  bool isMagicKeyObject() const { return m_type == OBJECT_MAGICKEY; }
  // Null for a treasure.
  FightHero* asHero();
  const FightHero* asHero() const;
  virtual bool isWall() const { return false; }
  virtual bool getTargetIsCanAttack() const { return true; }
  const std::string& getArmatureName() const { return m_armatureName; }

  // --- on the field ---
  // Builds the body and all that is shown with it.
  virtual void fightObjectReadyForFight(bool isAddObserver = true);
  virtual void leaveGameLayer();

  // --- attributes: a copy of the record's ---
  double getObjectAttr(int id) const { return m_object_Att.at(static_cast<size_t>(id)); }
  void setObjectAttr(int id, double value) { m_object_Att.at(static_cast<size_t>(id)) = value; }
  virtual double getAttrPhyAttack() const { return getObjectAttr(ENM_ATTR_PHY_ATK); }
  virtual double getAttrMagAttack() const { return getObjectAttr(ENM_ATTR_MAG_ATK); }
  virtual double getAttrAttackRange() const { return getObjectAttr(ENM_ATTR_ATTACK_RANGE); }
  void setAttrAttackRange(double range) { setObjectAttr(ENM_ATTR_ATTACK_RANGE, range); }

  // --- skills ---
  SkillSystem& getSkillSystem() const { return *m_skillSystem; }
  Skill* getSkillById(int id) const;
  Skill* getZhuDongJi() const;
  void updateFreeSkill();
  // Casts the auras whose state it does not carry.
  void triggerSkill4();
  void removeSkillTargetCache();
  // Hands the attack speed to the normal attack.
  void puGongGongJiSuDu();
  // Lets a chosen skill go, if what is playing may be broken off for it.
  virtual void setFreeSkill(Skill& skill) = 0;
  // Starts the skill's movement; false when that is not allowed now.
  virtual bool releaseSkillAnimation(Skill& skill) = 0;
  virtual bool allowReleaseZhuDongJi(Skill& skill) = 0;
  virtual bool canFreeSkillHuodong1Check(Skill* /*skill*/) { return true; }
  // A skill with an alternative child releases that one.
  virtual bool castsAlternatives() const { return isActiveSkilling; }
  // Of those whom a skill of its own has put on the field.
  virtual int getAliveHuaShenHeroNum() const { return 0; }
  // Charges the active skill by a share of its bar.
  void recoveryActiveSkillPercent(double share, bool showText = false, bool transition = false);
  // Asked of the target. Takes a draw unless the outcome is certain to be a critical hit.
  bool skillIsBaoJi(FightObject& attacker) const;

  // --- added states ---
  StateSystem& getStateSystem() const { return *m_stateSystem; }
  // Runes and combined skills have no attacker.
  void addState(int stateId, FightObject* attacker, Skill& skill,
                std::function<void()> afterState = {});
  void objectForceRemoveAllStatus();
  virtual void objectGuoChangRemoveAllStatus();
  // Works the permissions out anew.
  void getCurrentData();

  // --- places ---
  // In the parent's space: its middle, and where it stands.
  virtual Vec2 getObjectPosition() const = 0;
  virtual Vec2 getObjectFootPosition() const { return position(); }
  // In its own space. Parts: 1 body, 2 shadow, 3 over the head, 4 face, 5 the figure's place.
  virtual Vec2 getShouJiEffectPosition(int part) const;
  Vec2 getArmatureAttackPosition() const;
  Vec2 getArmatureShadowPosition() const;
  Vec2 getArmatureHeadPosition() const;
  Vec2 getArmatureOverHeadPosition() const;
  // Turns towards that x of the map; a negative one is none.
  void armatureSetFlip(float x);
  bool armatureIsFlip() const { return armature && armature->facesLeft(); }
  // The body leaves the object's place for a skill, and comes back.
  virtual void skillSelfWeiYi_qian() = 0;
  virtual void skillSelfWeiYi_hou();

  // --- effects that follow it ---
  void registerFollowArmatureSpriteAnim(SkillAnim& effect);
  void deleteFollowArmatureSpriteAnim(SkillAnim& effect);
  void bindingArmatureSpriteFollow();

  // Every listener has run when this returns.
  static void dispatchEvent(std::string_view name, const FighterEvent& data = {});

  Ref<ShaderArmature> armature;         // null until it is readied
  Skill* currentSkill = nullptr;        // whose movement is playing
  FightObject* weiYi_Target = nullptr;  // to whom the body goes

  bool isNecessarilyCrit = false, isNextNecessarilyCrit = false;
  bool isActiveSkilling = false;
  bool isIgnoreHarmfulSkillChoose = false, isIgnoreHelpfulSkillChoose = false;

  double combatShangHai = 0;                     // the HP that it has taken from others
  std::vector<double> m_hurtRecordToSeverTable;  // what the formula gave for each of its hits

 protected:
  FightObject(ObjectType type, int id, Camp camp, std::string armatureName);

  static FightLogicManager& battle();
  void initArmature();
  // Where working out the permissions starts from, and what follows from the result.
  virtual void resetCurrentData() { initCurrentData(); }
  virtual void initCurrentData() { static_cast<Permissions&>(*this) = {}; }
  virtual void afterUpdateCurrentState(const Permissions& /*before*/) {}
  virtual void zhuDongSkillUpdateNuQi() {}
  // Tells where the bone is, in the parent's space. Good for as long as the name lives.
  std::function<Vec2()> bonePoint(const std::string& bone) const;

 private:
  friend class FrameEventSystem;

  Vec2 ownPoint(Vec2 (ShaderArmature::*point)() const) const;

  ObjectType m_type;
  int m_id;
  Camp m_camp;
  std::string m_armatureName;
  std::array<double, ENM_ATTR_NOW_MAX + 1> m_object_Att{};
  std::unique_ptr<SkillSystem> m_skillSystem;
  std::unique_ptr<StateSystem> m_stateSystem;
  std::vector<Ref<SkillAnim>> m_bindingArmatureSpriteArr;
};

// Runes and combined skills have no attacker, and are cast from the player's side.
inline Camp campOf(const FightObject* attacker) {
  return attacker ? attacker->getObjectCamp() : CAMP_FRIEND;
}

}  // namespace plorx
