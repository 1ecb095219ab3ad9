#pragma once

#include "battle/fighters/FightObject.h"
#include "records/MagicKeyData.h"

namespace plorx {

// The custom event with which a treasure announces its attribute skills, and its payload.
inline constexpr std::string_view TRUMP_ATTR_SKILL = "TRUMP_ATTR_SKILL";
struct TrumpAttrSkill {
  // A file among the treasures' icons, maybe an empty one, for each attribute of the fighting one.
  std::vector<std::string> pictures;
  std::vector<std::string> iconStr;  // of the attributes of all the side's treasures, each once
  Camp camp;
};

// A treasure in battle: it hovers over its side, has no HP, casts its skills by itself and once
// gives its side the attribute skills of all the treasures that the side owns.
class MagicKey : public FightObject {
 public:
  MagicKey(Ref<MagicKeyData> data, Camp camp);
  ~MagicKey() override;

  MagicKeyData& getData() const { return *m_data; }

  // --- for the driver, in the order of a battle ---
  void fightObjectReadyForFight(bool isAddObserver = true) override;
  void magicKeystartAdmission();
  // Lays on him what it has laid on all.
  void renewAuras(FightObject& fighter) const;
  void updateMagicKey(double delta);
  void updateLengQue(double delta);
  // The wave is decided: the rest of a skill counts for nothing.
  void setFrameEventCallFuncNil();
  void magicKeyStartGuoChang();
  void listenerFightEnd();

  // --- for skills and states ---
  void setFreeSkill(Skill& skill) override;
  bool releaseSkillAnimation(Skill& skill) override;
  bool allowReleaseZhuDongJi(Skill& skill) override;
  void skillQiBaoLingLongTa(Skill& skill, int summonId);
  void skillZhaoYaoFan(Skill& skill, int count, const std::array<int, 3>& summonIds);
  void changeSkillLv(int levels);
  Vec2 getObjectPosition() const override { return position(); }
  Vec2 getShouJiEffectPosition(int /*part*/) const override { return {}; }
  void skillSelfWeiYi_qian() override;

  double m_lengqueTimeScale = 0;  // its skills cool faster by this share

 protected:
  virtual void onFrameEvent(const std::string& bone, const std::string& event);
  virtual void endFightAnimation();
  virtual void setAnimation(std::string_view name);
  void playArmature(std::string_view name);
  void startDaiJi();
  void endSkill();
  void shiFangAttriNeng();

 private:
  enum State { FaBaoAppearing, FaBaoDaiJi, FaBaoJiNeng, FaBaoPuGong };

  void setAttackRotation();
  void shiFangAttriNengAnim();

  Ref<MagicKeyData> m_data;
  State m_state = FaBaoAppearing;
  double m_skillCoolDown = 0;
  std::vector<Ref<Skill>> m_attr_skill_list;
  std::vector<std::string> m_iconStr;
  bool m_haveShiFangAttrJiNeng = false;
};

class MagicKeyFactory {
 public:
  static Ref<MagicKey> createMagicKey(Ref<MagicKeyData> data, Camp camp = CAMP_FRIEND);
};

}  // namespace plorx
