/*
 * Holds one owner's skills and decides which is released. skillLengQue moves the cool-downs on,
 * then updateFreeSkill picks among those that are ready and hands the choice to the owner through
 * setFreeSkill. Auras, counters and rescues at a fatal hit go by their own ways, outside that
 * choice. The skills are shared references, so triggers must be unregistered when the list is
 * cleared or the system ends.
 */
#include "battle/skills/SkillSystem.h"

#include <algorithm>

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightObject.h"
#include "battle/skills/Skill.h"
#include "battle/states/StateSystem.h"
#include "engine/base/Guard.h"

namespace plorx {
namespace {

// These auras need the treasures and figures of both sides, which are there a frame later.
bool waitsForBothSides(const Skill& skill) {
  const int id = skill.row->jiNengId;
  return id == 90244 || id == 90264;
}

template <class Test>
Skill* firstOf(const std::vector<Ref<Skill>>& skills, Test test) {
  for (const Ref<Skill>& skill : skills) {
    if (test(*skill)) return skill.get();
  }
  return nullptr;
}

}  // namespace

SkillSystem::SkillSystem(FightObject& owner) : m_owner(owner) {}

// A bullet or a state may hold a skill for longer.
SkillSystem::~SkillSystem() { allSkillRemoveTriggerSkillSystem(); }

void SkillSystem::addOpenSkill(int skillId, int level) {
  Ref<const SkillData> data = SkillData::create(skillId, level);
  // Only this path drops skills that are not open; addSkill and addSkillWithData take whatever
  // they are given.
  if (data->getSkillIsOpen()) addSkillWithData(std::move(data));
}

Skill* SkillSystem::addSkill(int skillId, int level) {
  return addSkillWithData(SkillData::create(skillId, level));
}

Skill* SkillSystem::addSkillWithData(Ref<const SkillData> data) {
  const Ref<Skill> skill = make<Skill>(std::move(data));
  skill->setOwnerObject(&m_owner);
  m_skills.push_back(skill);
  // Such a child is listed beside its parent, so it cools and is chosen by itself. The caller
  // still gets the parent back.
  if (skill->childSkill && skill->row->childSkillTriggerType == kChildOnItsOwn) {
    m_skills.push_back(skill->childSkill);
  }
  return skill.get();
}

void SkillSystem::removeAllSkill() {
  allSkillRemoveTriggerSkillSystem();
  m_skills.clear();
}

Skill* SkillSystem::getSkillById(int skillId) const {
  // Compares the skill's own id, which changeSkillLv shifts, not the id in its row.
  return firstOf(m_skills, [&](const Skill& skill) { return skill.jiNengId == skillId; });
}

Skill* SkillSystem::getZhuDongJi() const {
  return firstOf(m_skills, [](const Skill& skill) { return skill.row->isActiveSkills(); });
}

Skill* SkillSystem::normalAttack() const {
  return firstOf(m_skills, [](const Skill& skill) { return skill.row->isPuGongSkills(); });
}

bool SkillSystem::mayRelease(Skill& skill) const {
  switch (skill.row->jiNengPriority) {
    case kPriorityActive:
      // The opposing side releases active skills unprompted. One's own side does so only while
      // autoFightFlag is set, and otherwise through shiFangZhuDongJi.
      return (!m_owner.isMyFriendCamp() || FightLogicManager::getInstance().autoFightFlag) &&
             m_owner.allowReleaseZhuDongJi(skill);
    case kPriorityPassive:
      return m_owner.beiDongJi;
    case kPriorityCounter:
      return m_owner.fanji;
    case kPriorityNormalAttack:
      return m_owner.puGong;
    default:
      return false;
  }
}

void SkillSystem::updateFreeSkill() {
  Skill* choice = nullptr;
  for (const Ref<Skill>& skill : m_skills) {
    // Asked also of those that cannot win: an active skill's test draws.
    if (!skill->isCompleteCooling() || !mayRelease(*skill)) continue;
    // The lowest priority number wins. The strict comparison leaves a tie to the skill listed
    // first.
    if (!choice || skill->row->jiNengPriority < choice->row->jiNengPriority) choice = skill.get();
  }
  // Asked of the winner alone. If it is refused, nothing goes off in this call; the runner-up is
  // not tried.
  if (choice && m_owner.canFreeSkillHuodong1Check(choice)) m_owner.setFreeSkill(*choice);
}

void SkillSystem::skillLengQue(double seconds) {
  for (const Ref<Skill>& skill : m_skills) {
    const int kind = skill->row->zhuBeiDongBiaoShi;
    // Time cools passive skills and normal attacks only, each while the owner's matching flag is
    // set. An active skill waits for rage instead, which time does not bring.
    if ((kind == kKindPassive && m_owner.beiDongJiLengQue) ||
        (kind == kKindNormalAttack && m_owner.puGongLengQue)) {
      skill->lengQue(seconds);
    }
  }
}

bool SkillSystem::shiFangZhuDongJi() {
  Skill* active = getZhuDongJi();
  if (!active || !active->isCompleteCooling() || !m_owner.allowReleaseZhuDongJi(*active)) {
    return false;
  }
  m_owner.setFreeSkill(*active);
  return true;
}

double SkillSystem::recoveryActiveSkillPercent(double share) {
  Skill* active = getZhuDongJi();
  return active ? active->recoveryActiveSkillPercent(share) : 0;
}

void SkillSystem::triggerSkill4() {
  // Walks a copy, since a cast may change the owner's skills while the loop runs.
  for (const Ref<Skill>& skill : std::vector(m_skills)) {
    if (skill->row->zhuBeiDongBiaoShi != kKindAura || !skill->getCanTriggerSkill() ||
        m_owner.getStateSystem().getStateByStateId(skill->row->zhuangTaiId)) {
      continue;
    }
    if (waitsForBothSides(*skill)) return castInNextFrame(skill);
    skill->shiFangJiNeng(&m_owner);
  }
}

void SkillSystem::castAurasOnEnemies() {
  for (const Ref<Skill>& skill : m_skills) {
    const SkillData& row = *skill->row;
    if (row.zhuBeiDongBiaoShi == kKindAura && row.isHarmful()) return castInNextFrame(skill);
  }
}

void SkillSystem::renewAuras(FightObject& fighter) const {
  for (const Ref<Skill>& skill : m_skills) skill->renewAura(fighter);
}

// One key serves every deferred aura, so both callers schedule a single one and return. The
// callback holds its own reference, which keeps the aura alive if the list is cleared before the
// next frame.
void SkillSystem::castInNextFrame(const Ref<Skill>& aura) {
  m_owner.schedule("deferredAura", [this, aura](double) {
    m_owner.unschedule("deferredAura");
    aura->shiFangJiNeng(&m_owner);
  });
}

void SkillSystem::counter(Skill& skill, FightObject& striker) {
  // A release may provoke another strike while it is still running. A nested call returns here, so
  // two counters cannot go on answering each other.
  if (m_countering) return;
  m_countering = true;
  guarded([&] {
    skill.setTargetKaPai(&striker);
    m_owner.setFreeSkill(skill);
  });
  m_countering = false;
}

bool SkillSystem::checkTriggerFatalInJurySkill() {
  // Only the first match is cast, and only while its single use is left, so one fatal hit does not
  // spend several rescues.
  Skill* rescue = firstOf(m_skills, [](const Skill& skill) {
    return skill.isTriggerSkill(JNTT_SELFFATALINJURY) && skill.getCanUseLimitOnce();
  });
  if (rescue) rescue->shiFangJiNeng(&m_owner);
  return rescue != nullptr;
}

Skill* SkillSystem::checkTriggerHeroHpEqualZero() {
  return firstOf(m_skills, [this](Skill& skill) {
    return skill.isTriggerSkill(JNTT_SELFHPZERO) && skill.canTriggerHpEqualZeroSkill(&m_owner);
  });
}

void SkillSystem::resetAllSkillLengQueTime() {
  for (const Ref<Skill>& skill : m_skills) {
    // The normal attack starts one short of ready: a cool-down of 1500 is set to 1499, so it comes
    // almost at once. The others begin again from 0.
    skill->setSkillTime(skill->row->isPuGongSkills() ? skill->lengQueShiJian - 1 : 0);
  }
}

void SkillSystem::initAllSkillLengQueTime() {
  for (const Ref<Skill>& skill : m_skills) skill->setSkillTime(0);
}

void SkillSystem::removeSkillTargetCache() {
  for (const Ref<Skill>& skill : m_skills) skill->removeTargetCache();
}

void SkillSystem::allSkillInitTriggerSkillSystem() {
  for (const Ref<Skill>& skill : m_skills) skill->initTriggerSkillSystem();
}

void SkillSystem::allSkillRemoveTriggerSkillSystem() {
  for (const Ref<Skill>& skill : m_skills) skill->removeTriggerSkillSystem();
}

void SkillSystem::releaseAdmissionEventToAllSkill() {
  // A copy again, in case an entrance skill adds or removes skills.
  for (const Ref<Skill>& skill : std::vector(m_skills)) skill->triggerEntrance();
}

void SkillSystem::setPgStateProb(double change) {
  if (Skill* attack = normalAttack()) attack->setStateProb(change);
}

void SkillSystem::setSkillStateProb(double change, int skillId) {
  if (Skill* skill = getSkillById(skillId)) skill->setStateProb(change);
}

void SkillSystem::setZhuangTaiTimeIncremental(int dataType, double value) {
  for (const Ref<Skill>& skill : m_skills) skill->setZhuangTaiTimeIncremental(dataType, value);
}

void SkillSystem::attackAddSppeed(double speed) {
  if (Skill* attack = normalAttack()) attack->setLengQueShiJian(speed);
}

void SkillSystem::changeSkillLv(int change) {
  // Shifts only the skill's own id, as the row is shared and constant. With a change of 2, skill
  // 1001 is found as 1003 from then on but keeps the values of its old row.
  for (const Ref<Skill>& skill : m_skills) skill->jiNengId += change;
}

}  // namespace plorx
