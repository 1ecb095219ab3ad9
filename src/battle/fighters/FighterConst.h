#pragma once

#include <string_view>

namespace plorx {

class FightHero;
class FightObject;

enum Camp : int { CAMP_FRIEND = 1, CAMP_ENEMY = 2 };
// The direction in which a side advances, and the sign of its effects' tags on the map.
constexpr int campSign(Camp camp) { return camp == CAMP_FRIEND ? 1 : -1; }
constexpr Camp otherCamp(Camp camp) { return camp == CAMP_FRIEND ? CAMP_ENEMY : CAMP_FRIEND; }

enum ObjectType { OBJECT_HERO = 1, OBJECT_MAGICKEY };

// A card's boss_tag.
enum { kpPutong, kpBoss, kpWall, kpPiXiu };

// Tags of the actions that move a fighter.
enum { WALKACTIONTAG = 1100, REPELACTIONTAG, SKILLMOVEACTIONTAG };
// On its figure: a delayed step that ends with the behaviour that has started it.
inline constexpr int BEHAVIOURACTIONTAG = 1110;

// What a fighter is doing.
enum KaPaiState : int {
  KaPaiGlobalState,          // made, not yet on the field
  KaPaiRuChangState,         // walks in
  KaPaiDaiJiState,           // idle
  KaPaiSeacherTargetState,   // walks to an enemy
  KaPaiShouGongJiState,      // flinches
  KaPaiPuTongGongJiState,    // normal attack
  KaPaiBeiDongJiNengGongJi,  // passive skill
  KaPaiZhuDongJiNengGongJi,  // active skill
  KaPaiJiJiangSiWangState,   // dying
  KaPaiSiWangState,          // dead
  KaPaiShengLiState,         // victory
  KaPaiGuoChangState,        // walks on to the next wave
  kaPaiPXTaoPaoState,        // the money beast flees
  kaPaiStandState,
  kaPaiPXRuChangState,  // the money beast runs in
  kapaiPXKaPaiRuChangState,
  kaPaiBXQianJin,  // walks to the next chest
  kaPaiHD1RuChang,
  KaPaiFuHuoWuDiState,
  KaPaiFanJiGongJiState,   // counter-attack
  KaPaiFuHuoZhongState,    // reviving
  KaPaiImDongHua,          // may play no movement at all
  KaPaiStartZhanDouState,  // the fight begins
  WallChangeState,
  KaPaiSpecialWaitState,  // out of HP, while a skill may still save it
  KaPaiSummonAppear,
  KaPaiSummonDisAppear,
  KaPaiStateCount,
};

enum KaPaiPermission {
  KaPaiXingZou = 1,  // walk
  // Release an active skill, a passive one, a normal attack.
  KaPaiZhuDongJiNeng,
  KaPaiBeiDongJiNeng,
  KaPaiPuGong,
  // Their clocks run.
  KaPaiZhuDongJiLengQue,
  KaPaiBeiDongJiNengLengQue,
  KaPaiPuGongLengQue,
  // Be hit by them.
  KaPaiBeiZhuDongJi,
  KaPaiBeiBeiDongJi,
  KaPaiBeiPuGong,
  KaPaiFanJi,  // counter
  KaPaiSearchTarget,
  KaPaiStateLengQue,  // the clocks of added states run
};

// Which of the thirteen are granted, written as one digit each.
class PermissionRow {
 public:
  consteval PermissionRow(std::string_view digits) {
    int permission = KaPaiXingZou;
    for (const char digit : digits) {
      if (digit != ' ') m_bits |= (digit == '1' ? 1u : 0u) << permission++;
    }
  }
  constexpr bool operator[](KaPaiPermission permission) const { return m_bits >> permission & 1; }

 private:
  unsigned m_bits = 0;
};

PermissionRow KaPaiStateData(KaPaiState state);
// What a skill leaves of the permissions while it plays.
inline constexpr PermissionRow SkillReleaseNormalState{"1 111 111 111 111"};
inline constexpr PermissionRow SkillReleaseIgnoreAttackState{"1 111 111 000 111"};

// The payload of every custom event below; each fills the fields that its comment names.
struct FighterEvent {
  FightObject* attacker = nullptr;
  FightHero* target = nullptr;
  FightHero* dieHero = nullptr;
};
namespace fighter_event {
inline constexpr std::string_view HeroDie = "HeroDie";                // dieHero
inline constexpr std::string_view HeroHurtDamage = "HeroHurtDamage";  // target
// attacker: who was struck and may answer; target: who struck him.
inline constexpr std::string_view FanJiTrigger = "FanJiTrigger";
inline constexpr std::string_view ATTACK_DODGED = "ATTACK_DODGED";  // attacker
inline constexpr std::string_view BEGINPUGONG = "BEGINPUGONG";      // attacker
inline constexpr std::string_view BE_BLOCK = "BE_BLOCK";
inline constexpr std::string_view NECESSARILY_MIANYI_ATTACK = "NECESSARILY_MIANYI_ATTACK";
inline constexpr std::string_view SUMMON_REMOVE = "SUMMON_REMOVE";  // dieHero
}  // namespace fighter_event

}  // namespace plorx
