#pragma once

#include <initializer_list>

#include "tables/columns/Fights.h"

namespace plorx {

// Which rules a battle follows.
enum FightType : int {
  fight_type_normal = 1,
  fight_type_elite,
  fight_type_xianMengFuBen,   // the guild's dungeon
  fight_type_piXiu,           // prize stage: the money beast
  fight_type_box,             // prize stage: chests along the way
  fight_type_jingji,          // arena
  fight_type_jingji_huifang,  // an arena fight, watched again
  fight_type_huodong1,        // city defence and endless defence
  fight_type_huodong2,        // the remains
  fight_type_xianMengLingDi,  // a castle of the territory
  fight_type_tansuoPVE,       // exploration
  fight_type_fabao,           // treasure plunder
  fight_type_huodong3,        // the misty mountain
  fight_type_guideStart,      // the tutorial's opening fight
  fight_type_cave,
  fight_type_ldxm_wall,      // territory war: the wall
  fight_type_ldxm_shenshou,  // territory war: the guardian beast
  fight_type_ext_huodong1,   // no mode starts these two
  fight_type_tower,
};

constexpr bool isOneOf(int fightType, std::initializer_list<FightType> types) {
  for (const FightType type : types) {
    if (type == fightType) return true;
  }
  return false;
}
constexpr bool isTerritoryFight(int fightType) {
  return isOneOf(fightType,
                 {fight_type_xianMengLingDi, fight_type_ldxm_wall, fight_type_ldxm_shenshou});
}

// What a fight type shows and allows: a column of tables/columns/Fights.h, above 0 for on.
int FIGHT_CONF(int fightType, int config);
int RESULT_CONF(int fightType, int config);

enum GameState : int {
  InitState = 1,
  RuChangState,          // both sides walk in
  JuQingState,           // a plot or a tip holds them
  ZhanDouState,          // they fight
  ZhanDouWaitState,      // one side is down; the others finish what they do
  HuiHeShengLiState,     // the round is won
  DengDaiGuoChangState,  // chests are collected
  GuoChangState,         // the walk to the next round
  ZhanDouShengLiState,   // victory
  ZhanDouShiBaiState,    // defeat
  ZhanDouChaoShiState,   // the time is up
  PX_RuChangState,       // the money beast runs in
  PX_TaoPaoState,        // it flees
  PX_RuChangKapaiState,  // never entered
  BX_RuChangState,       // the entry of a chest stage
  BX_QianJinState,       // the walk to the next chest
  HD1_YiDongPingMu,      // defence: the look at the enemy's camp, or a wave's banner
  HD1_RuChang,           // one side walks up to the other's wall
  HD2_xuanZeKaPai,       // never entered
};

// For the overlay of the setting battle_test.
const char* gameStateLabel(GameState state);

enum GamePermission {
  GXingZou = 1,  // walk
  // Release an active skill, a passive one, a normal attack.
  GZhuDongJiNeng,
  GBeiDongJiNeng,
  GPuGong,
  // Their clocks run.
  GZhuDongJiLengQue,
  GBeiDongJiNengLengQue,
  GPuGongLengQue,
  // Be hit by them.
  GBeiZhuDongJi,
  GBeiBeiDongJi,
  GBeiPuGong,
  GJiShi,  // the round's clock runs
  GSearchTarget,
  GStateLengQue,  // the clocks of added states run
};

// What a state of the battle allows every fighter.
constexpr bool gameStateData(GameState state, GamePermission permission) {
  switch (state) {
    case ZhanDouState:
      return true;
    case RuChangState:
      return permission == GXingZou || permission == GBeiDongJiNeng || permission == GBeiBeiDongJi;
    case ZhanDouWaitState:
    case ZhanDouChaoShiState:
      return permission == GStateLengQue;
    case InitState:
    case JuQingState:
    case DengDaiGuoChangState:
    case ZhanDouShiBaiState:
    case HD1_YiDongPingMu:
    case HD2_xuanZeKaPai:
      return false;
    default:
      return permission == GXingZou;
  }
}

// The engine's time scale at speed x1. Battle time is engine time divided by it.
inline constexpr double INIT_TIMESACLE = 1.5;
inline constexpr int MIAN_BATTLE_TICK = 50;  // the most battle steps in a second of engine time
// Seconds of battle time between two steps of behaviour, of cool-downs and states, of the clock.
inline constexpr double FSM_TICK_INTERVAL = 0.05;
inline constexpr double SKILL_COOLDOWN_INTERVAL = 0.1;
inline constexpr double BATTLE_UI_INTERVAL = 1;

// Shares of a full bar of rage: for a skill's first hit, being hit, a kill, a new round.
inline constexpr double attackRecoveryPercent = 0.08;
inline constexpr double hurtRecoveryPercent = 0.02;
inline constexpr double killRecoveryPercent = 0.20;
inline constexpr double interludeRecoveryPercent = 0.20;
inline constexpr float ActiveSkillsScaleValue = 1.10f;  // a fighter in the spotlight

// From the middle of the screen, by row: where the entry ends, and where the treasures appear.
inline constexpr float RUCHANGJULI_Qian = 120, RUCHANGJULI_Zhong = 240, RUCHANGJULI_Hou = 360;
inline constexpr float MAGICKEY_RUCHANGJULI_Qian = 300, MAGICKEY_RUCHANGJULI_Zhong = 420,
                       MAGICKEY_RUCHANGJULI_Hou = 540;
// The same for chests and walls.
inline constexpr float BXRuChangJuLi = 120, HD1RuChangJuLi = 120, MAGICKEY_BXRuChangJuLi = 300;
// Right of the middle: where the money beast stops, and where the walk to the next round ends.
inline constexpr float PXRuChangJuLi = 220, GuoChangJuLi = 500;
inline constexpr float TaoPaoJuLi = 90;  // beyond the right edge: it has got away

// The middle line of the ground, and the spacing of its lanes.
inline constexpr float BASE_Y = 260, OFFSET_Y = 35;

inline constexpr int DEFAULTRATE = 100;  // an enemy's weight among those who drop chests

// What the rune's button shows.
enum FuLuState { FuLuYouXiao = 111, FuLuWuXiao, FuLuShiYongTiShi };

}  // namespace plorx
