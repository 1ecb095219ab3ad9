#pragma once

namespace plorx {

// Skills with behaviour of their own. The number is the skill's id, its common id and the id of the
// state that it lays: for a hero 90000 + card number x 10 + skill number.
enum SpecialSkillId {
  SK_BaJiuXuanGong = 90031,      // takes the target's shape
  SK_XiaoTianQuan = 90032,       // the hound, a bullet that bites again
  SK_LianHuaHuaShen = 90044,     // the figure stands still while the state lasts
  SK_GuShou = 90063,             // the figure stands still while the state lasts
  SK_BaGuaLingShi = 90071,       // one target for each hit
  SK_XuanYuanDaJiang = 90081,    // grows
  SK_FuChou = 90083,             // its bearer strikes back
  SK_XiTuHuaXing = 90091,        // clay figures
  SK_XiaoHunJueMing = 90103,     // a last skill at no HP, once a wave
  SK_LiDaiTaoJiang = 90104,      // a state that revives its bearer, once a battle
  SK_JiuLongHuoHai = 90121,      // one bullet for each hit
  SK_BaoJi = 90132,              // a bullet that always crits
  SK_XianJi = 90153,             // sacrifice
  SK_ZhuangYanBaoXiang = 90161,  // turns other skills into their alternatives
  SK_HongLuanXingDong = 90172,   // heals the other sex better
  SK_GuiSuo = 90183,             // the figure stands still while the state lasts
  SK_XuanFengZhan = 90191,       // hits whom the caster's figure touches
  SK_ZongDiJinGuangDun = 90213,  // no code of its own: its rows say all
  SK_CiHangPuDu = 90223,         // revives
  SK_TuDunQiXi = 90231,          // the raid from below the earth
  SK_HuaTuFenShen = 90233,       // earth doubles
  SK_YiQiSanQing = 90251,        // three avatars
  SK_ZiQiDongLai = 90253,        // the thunder cloud
  SK_LiHuoZhiJing = 90262,       // two fire walls
  SK_ShenChuGuiMo = 90263,       // the target vanishes
  SK_BaiZhanBuDai = 90282,       // hits whom the phantom touches
  SK_LieHuoFenShen = 90292,      // the fire ring
  SK_TianHuoDun = 90293,         // flees into a fire source at no HP
  SK_YuShiJuFen = 90294,         // bursts at no HP
  SK_TianYuSanHua = 90302,       // a random element for each hit
  SK_ZhiDiChengGang = 90322,     // bars the way below the earth
  SK_YiHuaJieMu = 90324,         // stronger for the HP lost
  SK_QingJunRuWeng = 90332,      // the target vanishes for a while
  SK_SanShengJue_FuHuo = 90354,  // a state that revives its bearer
  SK_FuDeZhenXian = 90364,       // shares the target's damage
  SK_BuSiXiongMing = 90384,      // a beast fights on for its dead master
  SK_XianShouWeiQiang = 90402,   // darkens the field
  SK_XuanYinXiChen = 90413,      // cleanses
  SK_WanShouWuJiang = 90424,     // lives on at no HP, once a life
  SK_NiXiMingGe = 90431,         // swaps attack and defence with the target
  SK_ChongSheng = 90444,         // rebirth
  SK_ZhaoYao = 90452,            // summons one of three
  SK_ZiBao = 91291,              // the exploding summon
  SK_PiXiu = 91461,              // the money beast's state: pays at every tick of a time-out
  SK_QiBaoLingLongTa2 = 400151,  // the pagoda: summons beside itself
  SK_QiBaoLingLongTa = 400152,   // the pagoda: summons where enemies fell
  SK_SanHeTu_FuHuo = 400303,     // revives
  SK_ZhaoYaoFan = 400321,        // the banner: summons by its level
};

// While this state lasts a chest pays.
inline constexpr int STATE_BOX_TIMING = 1011;

// What releases a trigger skill.
enum SkillTrigger {
  JNTT_NONE,
  JNTT_ENTRANCE,
  JNTT_SELFDIE,
  JNTT_ENEMYDIE,
  JNTT_ROUNDVICTORY,
  JNTT_SELFHPZERO,
  JNTT_ATTACK,  // the own normal attack
  JNTT_DODGED,
  JNTT_FRIENDDIE,  // and the own side is the smaller one
  JNTT_FRIENDARRHPBELOW30PARTS,
  JNTT_SELFFATALINJURY,
  JNTT_SELFHPBELOW30PARTS,
  JNTT_FRIENDDIE_ONLY,
  JNTT_FANJI,
  JNTT_HPEACHDECREASE15PART,
  JNTT_CHONGSHENG,
};

// A skill's zhuBeiDongBiaoShi.
enum SkillKind { kKindActive = 1, kKindPassive, kKindNormalAttack, kKindAura, kKindTrigger };

// A skill's jiNengPriority: the lower goes first.
enum SkillPriority {
  kPriorityActive = 1,
  kPriorityPassive,
  kPriorityCounter,
  kPriorityNormalAttack,
  kPriorityAlways,
};

// A skill's shangHaiBiaoShi.
enum DamageClass { kDamageNone, kDamagePhysical, kDamageSpell };

// Elements count from 1. A card of the one after the last strikes with any of them.
inline constexpr int kLastElement = 5, kAnyElement = 6;

// A skill's muBiaoZhengYing.
enum TargetSide { kSideOwn = 1, kSideEnemy, kSideOfParent, kSideBoth };

// A skill's muBiaoCeLue, as far as code asks for it. SkillTargetingSystem knows them all.
enum TargetStrategy {
  kTargetAll = 4,
  kTargetSelf = 5,
  kTargetDead = 8,
  kTargetGiven = 11,
  kTargetTreasure = 17,
  kTargetSacrifice = 25,
  kTargetWall = 99,
};

// When a child skill goes off.
enum ChildTrigger {
  kChildWithParent = 0,
  kChildAfterEachHit = 1,
  kChildAlternative = 2,
  kChildAtFrameEvent = 3,
  kChildAtBulletArrival = 4,
  kChildAtEffectHit = 5,
  kChildOnItsOwn = 9,
};

// The part of a hit that a frame event asks for. Effects pair with Hurt, States with Hp.
enum HitStep { kHitFull, kHitEffects, kHitHurt, kHitStates, kHitHp };

// Effect lists that the code plays by itself.
enum {
  EFFECT_ID_ZHUDONGJI = 100,
  EFFECT_ID_BEIDONGJI = 101,
  EFFECT_ID_FUHUO = 102,
  EFFECT_ID_DUNDI_FAIL = 104,
  EFFECT_ID_TREASURE_LEAVES = 105,
  EFFECT_ID_REMOVE_SUMMON = 106,
  EFFECT_ID_FANGZHU_AFTER = 107,
  EFFECT_ID_DUNPAI = 1023,
};

// The tag of the thunder cloud on the map, which effects of placement 11 start from.
inline constexpr int kCloudEffectId = 902530;

inline constexpr double PI = 3.1415926;

}  // namespace plorx
