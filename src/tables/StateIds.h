#pragma once

namespace plorx {

// Abnormal kinds. Tables and states name a kind by its id: the constant less State_YiChangState.
enum AbnormalKind {
  State_YiChangState = 100,
  State_RanShao = 101,       // burning
  State_ZhongDu = 103,       // poisoned
  State_YunXuan = 104,       // stunned
  State_JingGu = 105,        // confined
  State_ShiHua = 106,        // petrified
  State_BingDong = 107,      // frozen
  State_HunShui = 108,       // asleep
  State_GongJiJianSu = 109,  // attacks slowly
  State_YiDongJianSu = 110,  // walks slowly
  State_JingJiNeng = 111,    // skills banned
  State_JiFei = 113,         // knocked up
  State_FangZhu = 114,       // banished
  State_ChaoFeng = 115,      // taunted
  State_MeiHuo = 116,        // charmed
  State_DingShen = 117,      // rooted
  State_JiTui = 118,         // knocked back
  State_TiaoFei = 119,       // tossed
  State_HunLuan = 120,       // in chaos
  State_Shield = 122,
  State_Invisible = 124,
  State_Count = 127,
};

constexpr int abnormalId(AbnormalKind kind) { return kind - State_YiChangState; }

// In a row: one of four kinds, drawn for each state laid.
inline constexpr int kRandomAbnormalId = 99;

// What a state's parameter changes, where it is no attribute.
enum StateParameterType {
  SXCT_StateProb = 60,       // state chance of the normal attack
  SXCT_StateSkillProb = 61,  // state chance of the skill that the next parameter names
  SXCT_SkillId = 62,
  SXCT_ZhuDongJiLengQueSpeed = 63,  // rage gains
  SXCT_ZhuDongJiLengQueTime = 64,   // rage
  SXCT_HpChange = 65,
  SXCT_HpChangeWithCurrHp = 66,
  SXCT_StateTime = 67,             // duration of the states that the bearer lays
  SXCT_NECESSARILY_MIANYI = 68,    // the next hit is ignored
  SXCT_JINQIAN = 69,               // gold
  SXCT_MostNeededAttributes = 70,  // the attribute of the bearer's role
  SXCT_SPECIAL_WUXING = 71,
  SXCT_HuDun = 72,  // a shield, whose look the next parameter names
  SXCT_HuDunEffectID = 73,
  SXCT_NECESSARILY_CRIT = 74,
  SXCT_NEXT_NECESSARILY_CRIT = 75,
  SXCT_trump_skill_cool = 76,
  SXCT_trump_skill_lv = 77,
  SXCT_ReboundDamage = 89,
};

// Changes nothing by itself: the avatars' share of their master's strength.
inline constexpr int kAvatarShareParameter = 98;

// When a state casts its parameters. Only a cast at the entry is taken back at the exit.
enum StateCastTime { kCastNever, kCastAtEntry, kCastAtIntervals, kCastAtClockEnd };

enum StateEndTrigger { ATTACKER_DIE = 1, ONLY_ME_LIVE, AVATAR_ALL_DIE, NECESSARILY_MIANYI_ATTACK };
enum StateEffectTrigger { BE_BLOCK = 1 };

// The time left of a state that was ended early.
inline constexpr double ABNORMAL_ENF_TIME = -100000;

}  // namespace plorx
