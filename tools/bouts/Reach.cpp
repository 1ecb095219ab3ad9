/*
 * Records what comes into play while battles run, and afterwards names what never did. look is
 * called after every frame and adds ids, flags and animation frames to m_seen, which nothing here
 * empties, so one Reach can gather over many battles. missing hands that record to four audits,
 * which pick the seen rows of a table and ask whether some row shows each mechanism. idleRows
 * instead goes through whole tables and lists the ids that are not in the record. Since m_watched
 * carries states from one call of look to the next, calls must follow the frames without gaps.
 */
#include "bouts/Reach.h"

#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <sstream>

#include "battle/driver/FightLogicManager.h"
#include "battle/effects/BulletBase.h"
#include "battle/effects/SkillEffect.h"
#include "battle/fighters/FightHero.h"
#include "battle/scene/GameLayer.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillStage.h"
#include "battle/skills/SkillSystem.h"
#include "battle/states/FuJiaZhuangTai.h"
#include "battle/states/StateSystem.h"
#include "bouts/Minutes.h"
#include "engine/art/Art.h"
#include "engine/nodes/Armature.h"
#include "tables/columns/Effects.h"
#include "tables/columns/Skills.h"
#include "tables/columns/States.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"

namespace plorx::bouts {
namespace {

// auditSkills compares these with JNCSV_COMM_ID and not with the row's own id, so a seen row under
// another id counts as long as it bears the number.
constexpr int kSpecialSkills[] = {SK_BaJiuXuanGong,
                                  SK_XiaoTianQuan,
                                  SK_LianHuaHuaShen,
                                  SK_GuShou,
                                  SK_BaGuaLingShi,
                                  SK_XuanYuanDaJiang,
                                  SK_FuChou,
                                  SK_XiTuHuaXing,
                                  SK_XiaoHunJueMing,
                                  SK_LiDaiTaoJiang,
                                  SK_JiuLongHuoHai,
                                  SK_BaoJi,
                                  SK_XianJi,
                                  SK_ZhuangYanBaoXiang,
                                  SK_HongLuanXingDong,
                                  SK_GuiSuo,
                                  SK_XuanFengZhan,
                                  SK_ZongDiJinGuangDun,
                                  SK_CiHangPuDu,
                                  SK_TuDunQiXi,
                                  SK_HuaTuFenShen,
                                  SK_YiQiSanQing,
                                  SK_ZiQiDongLai,
                                  SK_LiHuoZhiJing,
                                  SK_ShenChuGuiMo,
                                  SK_BaiZhanBuDai,
                                  SK_LieHuoFenShen,
                                  SK_TianHuoDun,
                                  SK_YuShiJuFen,
                                  SK_TianYuSanHua,
                                  SK_ZhiDiChengGang,
                                  SK_YiHuaJieMu,
                                  SK_QingJunRuWeng,
                                  SK_SanShengJue_FuHuo,
                                  SK_FuDeZhenXian,
                                  SK_BuSiXiongMing,
                                  SK_XianShouWeiQiang,
                                  SK_XuanYinXiChen,
                                  SK_WanShouWuJiang,
                                  SK_NiXiMingGe,
                                  SK_ChongSheng,
                                  SK_ZhaoYao,
                                  SK_ZiBao,
                                  SK_PiXiu,
                                  SK_QiBaoLingLongTa2,
                                  SK_QiBaoLingLongTa,
                                  SK_SanHeTu_FuHuo,
                                  SK_ZhaoYaoFan};

// Of fighters, treasures, effects and bullets; without those that only say that a movement is over.
constexpr const char* kFrameEvents =
    "attack_target attack_target_lj attack_target_pg attack_target_sa attack_target_ad "
    "attack_target_oas attack_target_oah attack_tx_armature attack_target_fire "
    "attack_target_packup attack_pause death_attack death_attack_sa death_attack_ad "
    "attack_weiyi_qian attack_weiyi_qian_tuxingsun attack_weiyi_hou attack_rotation_start "
    "attack_rotation_end attack_weiyi_position attack_position_screen_edge "
    "attack_position_rear_centre attack_target_child_sk attack_target_child_sk1 "
    "attack_target_child_sk2 attack_target_trigger_parallel_skills attack_move "
    "attack_move_screen_edge attack_target_nearly attack_target_far attack_loop_start "
    "attack_loop_end attack_target_release attack_target_rotation attack_target_next begin_end "
    "appear_end attack_laozi_lightning_touch attack_target_host wait_attack taopao_end "
    "disappear_end hit_end";

// Walks the table by position, from 0 to getRows() - 1, while Audit::ask fetches rows by their
// key. The two numbers must not be mixed up.
std::vector<Row> rowsOf(const QKCSVFile& table) {
  std::vector<Row> rows;
  for (int row = 0; row < table.getRows(); ++row) rows.push_back(*table.getRowData(row));
  return rows;
}

// Asks the rows that have been seen, and lists what none of them has.
class Audit {
 public:
  using Test = std::function<bool(const Row&)>;

  // Replaces the rows of the last call, so every test that follows is about this table until ask
  // is called again. The list in missing is kept, which lets one Audit serve several tables.
  void ask(const QKCSVFile& table, const std::set<int>& ids) {
    m_rows.clear();
    for (const int id : ids) m_rows.push_back(table.getRowDataByKey(id));
  }
  // For facts that are already decided and need no rows. A lambda without captures could become
  // either a bool or a Test, so callers write Audit::Test(...) to choose the overload below.
  void need(const std::string& name, bool seen) {
    if (!seen) missing.push_back(name);
  }
  // One row that passes is enough. If nothing was seen the rows are empty, any_of yields false and
  // the name is listed.
  void need(const std::string& name, const Test& test) {
    need(name, std::ranges::any_of(m_rows, test));
  }
  // Only values above 0 count as set; 0 and negative numbers leave the name in the list.
  void needSet(const std::string& name, int column) {
    need(name, Test([column](const Row& row) { return row.whole(column) > 0; }));
  }
  // Each value in one of the columns.
  void needEach(const std::string& name, const std::vector<int>& columns,
                const std::vector<int>& values) {
    // Each value becomes an entry of its own, such as "trigger 5", and may be met by a different
    // row from the others. With several columns it does not matter which of them holds the value.
    for (const int value : values) {
      need(fmt::format("{} {}", name, value), Test([&](const Row& row) {
             return std::ranges::any_of(columns, [&](int at) { return row.whole(at) == value; });
           }));
    }
  }

  std::vector<std::string> missing;

 private:
  std::vector<Row> m_rows;
};

// Both ends are included and the extra values come first: range(1, 3, {7}) gives 7, 1, 2, 3. If
// first is above last, only the extras are left. Calls can be nested to join separate stretches.
std::vector<int> range(int first, int last, std::vector<int> also = {}) {
  for (int value = first; value <= last; ++value) also.push_back(value);
  return also;
}

void auditSkills(Audit& audit, const Reach::Seen& seen, GameTables& tables) {
  audit.ask(tables.getJiNengCSVFile(), seen.skills);
  // Gives 28 entries: 24 to 28 and 99, then 1 to 22. The value 23 is not asked for, so a row with
  // it changes nothing.
  audit.needEach("strategy", {JNCSV_MuBiaoCeLue}, range(1, 22, {24, 25, 26, 27, 28, 99}));
  audit.needEach("target side", {JNCSV_JiNengMuBiao}, range(1, 4));
  audit.needEach("skill kind", {JNCSV_ZhuBeiDongBiaoShi}, range(1, 5));
  audit.needEach("priority", {JNCSV_JiNengPriority}, range(1, 5));
  // A skill has two trigger columns, and a value in either one is enough. The values 2, 4 and 12
  // are left out of the list.
  audit.needEach("trigger", {JNCSV_TRIGGERTYPE_1, JNCSV_TRIGGERTYPE_2},
                 range(5, 11, {1, 3, 13, 14, 15}));
  audit.needEach("state condition", {JNCSV_STATE_CONDITION}, {1, 2});
  audit.needEach("special skill", {JNCSV_COMM_ID},
                 {std::begin(kSpecialSkills), std::end(kSpecialSkills)});
  audit.needEach("deferred aura", {JNCSV_Id}, {90244, 90264});
  audit.needEach("chest skill", {JNCSV_Id}, range(1010, 1014));
  for (const int type : {0, 1, 2, 3, 4, 5, 9}) {
    // It is not enough that the parent was seen: the child it names must be in seen.skills too, or
    // the link between them has not been shown to work.
    audit.need(fmt::format("child type {}", type), Audit::Test([&](const Row& row) {
                 return row.whole(JNCSV_ChildSkillTriggerType) == type &&
                        seen.skills.contains(row.whole(JNCSV_ChildSkillId));
               }));
  }
  for (const auto& [name, column] : {std::pair{"target filter", JNCSV_TARGET_FILTER},
                                     {"choosing anew", JNCSV_IsEveryTimeChooseTarget},
                                     {"scope", JNCSV_FanWeiLeiXing},
                                     {"summon limit", JNCSV_SUMMON_LIMIT_NUM},
                                     {"lifesteal", JNCSV_Vampire},
                                     {"second state", JNCSV_ZhuangTaiId_2},
                                     {"hurt after state", JNCSV_HURT_AFTER_STATE},
                                     {"effects only", JNCSV_IsOnlyShowAttackEffect},
                                     {"earth escape", JNCSV_IS_TUDUN_SKILL},
                                     {"release state", JNCSV_SKILL_STATE},
                                     {"ban in city defence", JNCSV_IS_FORBIDDEN_SWXQ}}) {
    audit.needSet(name, column);
  }
  // needSet would be content with 100 as well, so a ceiling needs its own test.
  audit.need("a chance below 100",
             Audit::Test([](const Row& row) { return row.whole(JNCSV_FaDongJiLv) < 100; }));
  audit.need("close-up words", Audit::Test([](const Row& row) {
               return !row.text(JNCSV_SKILL_WORDS_EFFECT).empty();
             }));
}

void auditStates(Audit& audit, const Reach::Seen& seen, GameTables& tables) {
  // These questions concern what a state does when it casts, so only states that have cast are
  // asked. A state that was merely present does not answer them.
  audit.ask(tables.getStatusCSVFile(), seen.castStates);
  audit.needEach("parameter type",
                 {STATE_Parameter_Type_1, STATE_Parameter_Type_2, STATE_Parameter_Type_3},
                 range(SXCT_StateProb, SXCT_trump_skill_lv,
                       {SXCT_ReboundDamage, ENM_ATTR_HP, ENM_ATTR_ATK_SPEED}));
  audit.needEach("cast time", {STATE_Parameter_Trigger_Type}, range(1, 3));
  audit.needSet("coefficient", STATE_Parameter_COEFFICIENT);

  // From here on it is enough that the state was on somebody or pending, so the wider set replaces
  // the rows of the first half.
  audit.ask(tables.getStatusCSVFile(), seen.states);
  // The nested ranges ask for 1, 22, 24 and kRandomAbnormalId, then 13 to 20, then 3 to 11.
  audit.needEach("abnormal kind", {STATE_AbnormalId},
                 range(3, 11, range(13, 20, {1, 22, 24, kRandomAbnormalId})));
  audit.needEach("end trigger", {STATE_END_TRIGGER_TYPE}, range(1, 4));
  audit.needEach("halo", {STATE_HALO_TYPE}, range(1, 5));
  audit.needEach("state", {STATE_ID}, {STATE_BOX_TIMING});
  for (const auto& [name, column] : {std::pair{"delayed state", STATE_Schedue_Delay},
                                     {"stacking", STATE_IS_CAN_SUPERPOSITION},
                                     {"child states", STATE_Child_ID_2},
                                     {"kept at death", STATE_DIE_DISAPPEAR},
                                     {"immunity slot", STATE_Immune_State_Id_1},
                                     {"immunity to blows", STATE_Immune_Physical_Damage},
                                     {"immunity to spells", STATE_Immune_Spell_Damage},
                                     {"immunity to states", STATE_Immune_NegativeState},
                                     {"effect trigger", STATE_EFFECT_TRIGGER_TYPE}}) {
    audit.needSet(name, column);
  }
}

void auditLooks(Audit& audit, const Reach::Seen& seen, GameTables& tables) {
  audit.ask(tables.getJiNengBulletConfFile(), seen.bullets);
  audit.needEach("bullet type", {BULLET_TOUCHTYPE}, range(1, 6));
  audit.needEach("bullet kind", {BULLET_RESOURCTYPE}, {1, 2});
  audit.needEach("flight", {BULLET_BALLISTICTYPE}, {1, 2});

  audit.ask(tables.getJiNengShouJiEffectFile(), seen.effects);
  audit.needEach("effect kind", {JNSJ_Effect_RESOURCTYPE}, {1, 2, 4});
  audit.needEach("placement", {JNSJ_Effect_Target}, range(1, 6, range(8, 12, {14})));
  audit.needEach("effect", {JNSJ_Effect_id},
                 {90231, 90292, kCloudEffectId, 902621, 902622, 902934, 902935, 902936, 9025317,
                  9025318, 9025319, EFFECT_ID_DUNPAI});
  audit.needSet("an effect's bullet", JNSJ_Effect_BULLETID);

  // An event may start the movement anew, or end it, before its own frame is seen.
  constexpr int kUnseenFrames = 2;
  // Events are not observed as they fire. They are worked out from the furthest frame that each
  // movement of each figure has reached, and the same event name in any figure counts for all.
  std::set<std::string> events;
  for (const auto& [played, frame] : seen.frames) {
    // The key was taken by lookBelow from an Armature that was playing this movement, so the same
    // two names lead back to its data.
    const auto* movement = Art::get().armatures().get(played.first)->findMovement(played.second);
    for (const ArmatureData::Event& event : movement->events) {
      // With 10 as the furthest frame seen, events on frames up to 12 count and one on frame 13
      // does not.
      if (event.frame <= frame + kUnseenFrames) events.insert(event.name);
    }
  }
  // The names are split at white space. Each piece of kFrameEvents but the last must therefore end
  // in a space, or two names would run together where the literals join.
  std::istringstream names(kFrameEvents);
  for (std::string name; names >> name;) audit.need("event " + name, events.contains(name));
}

void auditUnits(Audit& audit, const Reach::Seen& seen, GameTables& tables) {
  audit.ask(tables.getKapaiJiChuCSVFile(), seen.units);
  audit.needEach("element", {KPJC_WuXing}, range(1, 6));
  for (const int column :
       range(KPJC_NAN_JIAN_MIAN, KPJC_QIAN_PAI_JIAN_MIAN, {KPJC_HOU_PAI_JIAN_MIAN})) {
    // One seen unit with a value other than 1000 settles the column. If all seen units hold 1000
    // there, the column is listed.
    audit.need(fmt::format("damage factor in column {}", column),
               Audit::Test([column](const Row& row) { return row.whole(column) != 1000; }));
  }
  // Goes through the whole skill table and not only the seen rows, so a summon is also missed when
  // its skill was never used. A 0 means that the column names no unit. A unit named in several
  // places is listed once for each.
  for (const Row& skill : rowsOf(tables.getJiNengCSVFile())) {
    for (const int column : range(JNCSV_SUMMON_KPID_1, JNCSV_SUMMON_KPID_3)) {
      const int unit = skill.whole(column);
      audit.need(fmt::format("summon {}", unit), unit == 0 || seen.summons.contains(unit));
    }
  }
  audit.need("avatars", seen.summons.contains(9025));
  audit.need("a revival", seen.revival);
  audit.need("an enemy's treasure", seen.enemyTreasure);
  audit.need("attribute skills", seen.skills.contains(5009));
}

}  // namespace

Reach::Reach() = default;
Reach::~Reach() = default;

void Reach::look(FightLogicManager& battle) {
  // Casts are read one frame late. The Ref in m_watched keeps a state alive after its owner has
  // dropped it, so a cast made on leaving is still counted.
  for (const Ref<FuJiaZhuangTai>& state : m_watched) {
    if (state->casts() > 0) m_seen.castStates.insert(state->getStateId());
  }
  m_watched.clear();
  // Once there is a result, only the states of the frame before are settled. m_watched stays empty
  // then, so no state is held over into the next battle.
  if (battle.result) return;
  for (FightObject* object : objectsOf(battle)) {
    for (const auto& skill : object->getSkillSystem().getSkillArray()) lookAt(*skill);
    for (const Ref<FuJiaZhuangTai>& state : object->getStateSystem().getObjectStateArray()) {
      // A skill that has laid a state counts as seen whatever its attackTimes say, which covers
      // skills that never strike.
      m_seen.skills.insert(state->getSkill().jiNengId);
      m_seen.states.insert(state->getStateId());
      m_watched.push_back(state);
    }
    // A pending state counts as seen, but it is not watched and its skill is not recorded here.
    for (const Ref<FuJiaZhuangTai>& state : object->getStateSystem().pendingStates()) {
      m_seen.states.insert(state->getStateId());
    }
    const FightHero* hero = object->asHero();
    // Objects that are no heroes are taken for treasures. They have no unit row, so only their
    // side matters.
    if (!hero) {
      m_seen.enemyTreasure |= !object->isMyFriendCamp();
      continue;
    }
    m_seen.units.insert(hero->getObjectId());
    if (hero->isSummonObject()) m_seen.summons.insert(hero->getObjectId());
    m_seen.revival |= hero->isKaPaiState(KaPaiFuHuoZhongState);
  }
  // Only bullets in flight at this moment are recorded; one that came and went between two calls
  // leaves no trace.
  for (const Ref<BulletBase>& bullet : battle.skills().bullets.flying()) {
    m_seen.bullets.insert(bullet->getBulletID());
  }
  lookBelow(battle.gameLayer().getBackground());
}

void Reach::lookAt(const Skill& skill) {
  // The skill counts from an attackTimes of 2 on; 1 is not enough. The child below is looked at in
  // either case, since it has a count of its own.
  if (skill.attackTimes > 1) m_seen.skills.insert(skill.getSkillData().jiNengId);
  if (skill.childSkill) lookAt(*skill.childSkill);
}

void Reach::lookBelow(const Node& node) {
  for (const Ref<Node>& child : node.children()) {
    // The effect's id is read from its node's tag, whose sign is dropped: tags 90231 and -90231
    // both record 90231.
    if (dynamic_cast<SkillEffect*>(child.get())) m_seen.effects.insert(std::abs(child->tag()));
    const auto* figure = dynamic_cast<Armature*>(child.get());
    if (figure && !figure->currentMovement().empty()) {
      // A new entry starts at 0, and playing the movement again never lowers it: frames 4, 9 and
      // then 2 leave 9. Even a figure seen only at frame 0 gets an entry, so its first events can
      // count.
      int& last = m_seen.frames[{figure->name(), figure->currentMovement()}];
      last = std::max(last, figure->currentFrame());
    }
    // Goes on below effects and figures as well, because either may carry others as children.
    lookBelow(*child);
  }
}

std::vector<std::string> Reach::missing() const {
  Audit audit;
  // The four audits must share one signature to stand in this list. They write to the same Audit,
  // so the result is ordered by skills, states, looks and units.
  for (const auto part : {auditSkills, auditStates, auditLooks, auditUnits}) {
    part(audit, m_seen, GameData::getInstance());
  }
  return audit.missing;
}

std::vector<std::string> Reach::idleRows() const {
  GameTables& tables = GameData::getInstance();
  std::vector<std::string> idle;
  // Column 0 is taken as the id in all three tables. An entry reads like "skill 1010", and the
  // order is that of the table.
  const auto list = [&](const char* kind, const QKCSVFile& table, const std::set<int>& seen) {
    for (const Row& row : rowsOf(table)) {
      if (!seen.contains(row.whole(0))) idle.push_back(fmt::format("{} {}", kind, row.whole(0)));
    }
  };
  list("skill", tables.getJiNengCSVFile(), m_seen.skills);
  list("state", tables.getStatusCSVFile(), m_seen.states);
  list("bullet", tables.getJiNengBulletConfFile(), m_seen.bullets);
  return idle;
}

}  // namespace plorx::bouts
