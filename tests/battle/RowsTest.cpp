/*
 * Reads the real tables and checks the agreements between rows that the battle relies on: skills
 * against the events of their movements, effect lists and bullets against the pictures, states
 * against their own clock, and descriptions against the numbers behind them. The fixture turns ids
 * into rows and follows skills to their children; most tests then go through a whole sheet, so a
 * failure names the row at fault. The test of the descriptions works in both directions, with
 * SkillFacts putting a skill's numbers into the phrases that its words would use.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <regex>
#include <set>

#include "battle/effects/EffectPictures.h"
#include "battle/skills/SkillData.h"
#include "cardmaker/CardMaker.h"
#include "engine/art/ArmatureCache.h"
#include "engine/nodes/FrameSeries.h"
#include "msginstance.pb.h"
#include "support/ToolkitStage.h"
#include "tables/Attributes.h"
#include "tables/columns/Effects.h"
#include "tables/columns/Skills.h"
#include "tables/columns/States.h"
#include "tables/columns/Treasures.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/SkillIds.h"
#include "tables/SkillLook.h"

// What the battle takes for granted of its rows and figures.

namespace plorx {
namespace {

using testing::ElementsAre;

std::vector<Row> rowsOf(const QKCSVFile& table) {
  std::vector<Row> rows;
  for (int row = 0; row < table.getRows(); ++row) rows.push_back(*table.getRowData(row));
  return rows;
}

struct BattleRows : testing::Test, ToolkitStage {
  // Id 0 stands for no skill and is not reported. Any other id without a row fails the test, but
  // the empty row still comes back, which ends a walk along the children.
  Row skill(int id) const {
    const Row row = tables.getJiNengCSVFile().getRowDataByKey(id);
    EXPECT_TRUE(row || id == 0) << "no skill " << id;
    return row;
  }

  // The skills in these columns, and all their children.
  std::vector<Row> skillsOf(const Row& owner, int firstColumn, int lastColumn) const {
    // Both columns are included, and each one between them is read as a skill id. A column that
    // names 7, whose child is 8, gives 7 and 8. The walk ends only at an empty row, so it needs
    // chains that do not lead back to themselves.
    std::vector<Row> skills;
    for (int column = firstColumn; column <= lastColumn; ++column) {
      for (Row row = skill(owner.whole(column)); row; row = skill(row.whole(JNCSV_ChildSkillId))) {
        skills.push_back(row);
      }
    }
    return skills;
  }

  // Gives the ids in the order of their columns and drops the zeros, so gaps in a list do not
  // show.
  std::vector<int> effectsOf(int list) const {
    const Row row = tables.getJiNengShouJiIdFile().getRowDataByKey(list);
    EXPECT_TRUE(row || list == 0) << "no list of effects " << list;
    std::vector<int> effects;
    for (int column = JNSJID_id1; column <= JNSJID_LENGTH; ++column) {
      if (row.whole(column) != 0) effects.push_back(row.whole(column));
    }
    return effects;
  }

  // A skill whose movement is "0" plays nothing and passes. Any other must find its movement on
  // the figure, with at least one event that hits and one that the caller counts as an end. Both
  // are looked for anywhere in the movement; their order is not tested.
  static void expectPlayable(const Row& skill, const std::string& figure, const char* standIn,
                             const std::set<std::string>& ends) {
    const std::string action = skill.text(JNCSV_JiNengDongZuoMing);
    if (action == "0") return;
    SCOPED_TRACE("skill " + skill.text(JNCSV_Id) + " on " + figure + ", movement " + action);
    const Ref<ArmatureData> data = Art::get().armatures().get(figure, standIn);
    const ArmatureData::Movement* movement = data->ownMovement(action);
    ASSERT_TRUE(movement);
    const auto has = [&](auto test) {
      return std::ranges::any_of(movement->events, test, &ArmatureData::Event::name);
    };
    // Two names are compared by their beginning and the others in full, so attack_t1 counts as a
    // hit and attack_pause2 does not.
    EXPECT_TRUE(has([](const std::string& name) {
      return name.starts_with("attack_t") || name == "attack_pause" ||
             name.starts_with("death_attack") || name == "attack_rotation_end" ||
             name == "attack_weiyi_position";
    })) << "never hits";
    EXPECT_TRUE(has([&](const std::string& name) { return ends.contains(name); })) << "never ends";
  }

  GameTables& tables = GameData::getInstance();
};

TEST_F(BattleRows, EveryFighterCanPlayItsSkillsToTheirEnd) {
  for (const Row& unit : rowsOf(tables.getKapaiJiChuCSVFile())) {
    // The range runs on to KPJC_PuGongID, so it takes in one skill column more than the test of
    // active skills, which stops at KPJC_JNId4.
    for (const Row& row : skillsOf(unit, KPJC_JNId1, KPJC_PuGongID)) {
      expectPlayable(row, unit.text(KPJC_DongHuaZiYuan), ArmatureCache::kFigure,
                     {"attack_end", "skill1_end", "skill2_end", "skill3_end", "skill4_end",
                      "skill5_end", "change_end", "death_end"});
    }
  }
}

TEST_F(BattleRows, EveryTreasureCanPlayItsSkillsAndHealsByStates) {
  for (const Row& treasure : rowsOf(tables.getFaBaoBiaoCSVFile())) {
    for (const Row& row : skillsOf(treasure, MKB_JNId1, MKB_JNId3)) {
      // Fewer events end a treasure's skill than a unit's: skill2_end, for one, would not do here.
      expectPlayable(row, treasure.text(MKB_ResourceName), ArmatureCache::kFigure,
                     {"attack_end", "skill1_end"});
      // Either alone is allowed; a skill with attack type 2 must leave ChangeHp at 0 and act
      // through its states.
      EXPECT_FALSE(row.whole(JNCSV_ChangeHp) && row.whole(JNCSV_GongJiLeiXing) == 2)
          << row.text(JNCSV_Id);
    }
  }
}

TEST_F(BattleRows, SkillsWithoutACasterWorkThroughStatesAlone) {
  std::vector<Row> skills;
  for (const Row& rune : rowsOf(tables.getOfudaSkillCSVFile())) {
    std::ranges::copy(skillsOf(rune, OFUDA_SkillId, OFUDA_SkillId), std::back_inserter(skills));
  }
  // These four are named by number, as no column read here leads to them.
  for (int combined = 30001; combined <= 30004; ++combined) skills.push_back(skill(combined));
  for (const Row& row : skills) {
    SCOPED_TRACE(row.text(JNCSV_Id));
    EXPECT_EQ(row.text(JNCSV_JiNengDongZuoMing), "0");
    EXPECT_EQ(row.whole(JNCSV_ChangeHp), 0);
    // With no movement and no change of HP, a first state is all that is left for such a skill to
    // do.
    EXPECT_GT(row.whole(JNCSV_ZhuangTaiId_1), 0);
  }
}

TEST_F(BattleRows, AnActiveSkillFillsItsBarAndItsChildNeedsNoTurn) {
  for (const Row& unit : rowsOf(tables.getKapaiJiChuCSVFile())) {
    for (const Row& row : skillsOf(unit, KPJC_JNId1, KPJC_JNId4)) {
      if (row.whole(JNCSV_ZhuBeiDongBiaoShi) != kKindActive) continue;
      if (row.whole(JNCSV_JiNengPriority) != kPriorityActive) continue;
      SCOPED_TRACE(row.text(JNCSV_Id));
      EXPECT_EQ(row.whole(JNCSV_LengQueShiJian), 1000);
      const Row child = skill(row.whole(JNCSV_ChildSkillId));
      // A child passes if there is none, if it has no movement to play, or if its priority lets it
      // go at once. One with a movement and another priority would have to wait for a turn.
      EXPECT_TRUE(!child || child.text(JNCSV_JiNengDongZuoMing) == "0" ||
                  child.whole(JNCSV_JiNengPriority) == kPriorityAlways);
    }
  }
}

TEST_F(BattleRows, ASkillIsFoundByItsCommonId) {
  // The skill sheet repeats the common sheet's columns from this one on. Taking kCommonId from a
  // skill column therefore gives the common column: JNCSV_JiNengBiaoShi becomes 1, right after the
  // id in 0.
  constexpr int kCommonId = JNCSV_JiNengBiaoShi - 1;
  for (const Row& row : rowsOf(tables.getJiNengCSVFile())) {
    const Row common =
        tables.get_jineng_skill_common_conf_CSVFile().getRowDataByKey(row.whole(JNCSV_COMM_ID));
    EXPECT_EQ(row.text(kCommonId), row.text(JNCSV_COMM_ID)) << row.text(JNCSV_Id);
    // One column well inside the repeated part is compared too, so that a shift between the two
    // sheets shows.
    EXPECT_EQ(row.text(JNCSV_use_vibrate), common.text(JNCSV_use_vibrate - kCommonId));
  }
}

TEST_F(BattleRows, AListThatIsSearchedByTagHoldsTheEffectOfItsId) {
  constexpr int kSplash = 3, kWithEffect = 4;
  // The set keeps a list from being tested twice when several bullets or skills name it, and
  // starts with the one list that is known by a constant.
  std::set<int> lists = {EFFECT_ID_DUNPAI};
  for (const Row& bullet : rowsOf(tables.getJiNengBulletConfFile())) {
    // A splash bullet names its list itself. For kWithEffect the list comes from the skills that
    // fire the bullet, so the skill sheet is searched for its id.
    if (bullet.whole(BULLET_TOUCHTYPE) == kSplash) {
      lists.insert(bullet.whole(BULLET_ATTACK_EFFECT_ID));
    }
    if (bullet.whole(BULLET_TOUCHTYPE) != kWithEffect) continue;
    for (const Row& row : rowsOf(tables.getJiNengCSVFile())) {
      if (row.whole(JNCSV_BULLET_ID) == bullet.whole(0))
        lists.insert(row.whole(JNCSV_AttackEffectID));
    }
  }
  // List 12 must hold effect 12 and nothing else; a second effect fails as much as a different
  // one.
  for (const int list : lists) EXPECT_THAT(effectsOf(list), ElementsAre(list));
}

TEST_F(BattleRows, EveryFrameIsThereAndNoBulletStepsOverItsTarget) {
  constexpr int kFrames = 1;
  constexpr double kLongestStep = 0.125, kBulletScale = 2;
  for (const Row& effect : rowsOf(tables.getJiNengShouJiEffectFile())) {
    const int count = effect.whole(JNSJ_Effect_framesCount);
    // An effect of fewer than two frames is no series and is passed over. Bullets have no such
    // exception.
    if (effect.whole(JNSJ_Effect_RESOURCTYPE) != kFrames || count < 2) continue;
    const std::string name = effect.text(JNSJ_Effect_name);
    EXPECT_EQ(effectFrames(name, count, 0, effect.whole(JNSJ_Effect_framesIndex))->frames.size(),
              count)
        << name;
  }
  for (const Row& bullet : rowsOf(tables.getJiNengBulletConfFile())) {
    if (bullet.whole(BULLET_RESOURCTYPE) != kFrames) continue;
    const std::string name = bullet.text(BULLET_RESNAME);
    const int count = bullet.whole(BULLET_RESCOUNT);
    EXPECT_EQ(effectFrames(name, count, 0)->frames.size(), count) << name;
    const double width = effectSprite(name + "0.png")->contentSize().width * kBulletScale;
    // The touching width must exceed the longest way between two steps, or a bullet could be
    // before its target at one step and behind it at the next. At speed 800 a step is 100: a
    // picture 60 wide is shown 120 wide, and 90 percent of that, 108, passes, while 80 percent,
    // 96, fails.
    EXPECT_GT(width * bullet.whole(BULLET_SIZE_WIDTH) / 100,
              bullet.whole(BULLET_SPEED) * kLongestStep)
        << name;
  }
}

// An amount and a percentage that overlap do not undo each other exactly.
TEST_F(BattleRows, StatesChangeEachAttributeInOneWay) {
  std::map<int, int> wayOf;
  for (const Row& state : rowsOf(tables.getStatusCSVFile())) {
    // Each parameter takes four columns, with the attribute right after its way.
    for (int way = STATE_Parameter_Data_Type_1; way <= STATE_Parameter_Data_Type_5; way += 4) {
      const int attribute = state.whole(way + 1);
      if (attribute <= ENM_ATTR_HP || attribute > ENM_ATTR_NOW_MAX) continue;
      // try_emplace keeps the way that was seen first and returns it, so every later state is
      // compared with the first one that changed the attribute.
      EXPECT_EQ(wayOf.try_emplace(attribute, state.whole(way)).first->second, state.whole(way))
          << "attribute " << attribute << " in state " << state.text(STATE_ID);
    }
  }
}

// Its clock runs out a moment before a cast that is due at its end.
TEST_F(BattleRows, AStateActsAsOftenAsItsTimeSays) {
  for (const Row& state : rowsOf(tables.getStatusCSVFile())) {
    const int interval = state.whole(STATE_NUM_INTERVAL), time = state.whole(STATE_TIME);
    const int casts = state.whole(STATE_Superposition_Times_Limit);
    if (interval == 0) continue;
    EXPECT_GT(casts, 0) << state.text(STATE_ID);
    // A state that does not act at its start makes its first cast after one interval, so its last
    // falls due at casts * interval and the clock must run longer. With 3 casts every 1000 it
    // needs 4000; one that acts at once needs 3000.
    const int spare = state.whole(STATE_Update_Now) == 0 ? interval : 0;
    EXPECT_LE(casts * interval + spare, time) << state.text(STATE_ID);
  }
}

using Phrases = std::multiset<std::string>;

// What a skill's rows say, in the manner of its words.
struct SkillFacts {
  Phrases all;
  Phrases changes;  // of its states' attributes

  SkillFacts(int id, int level) {
    for (Ref<const SkillData> skill = SkillData::create(id, level); skill;
         skill = skill->childSkill) {
      // The amount grows from the second level on: a base of 50 with 5 a level is 50 at level 1
      // and 50 + 39 * 5 = 245 at level 40.
      addHit("攻击", skill->damage_coefficient,
             skill->base_damage + (level - 1) * skill->damage_up_incremental);
      addHit("法术攻击", skill->treatment_coefficient,
             skill->base_treatment + (level - 1) * skill->treatment_up_incremental);
      all.insert(fmt::format("有{:g}%的几率", 100 * skill->stateProb));
      addStates(skill->m_stateDataTable);
    }
  }

 private:
  // One hit yields three wordings, since a description may use any of them. A share of 1.2 with
  // 245 gives 120% with 245 added, 120% alone, and 245 alone. A share of 0 yields none, whatever
  // the amount.
  void addHit(const char* of, double share, double amount) {
    if (share == 0) return;
    all.insert(fmt::format("{:g}%{}外加{:g}点", 100 * share, of, amount));
    all.insert(fmt::format("{:g}%{}的", 100 * share, of));
    all.insert(fmt::format("造成{:g}点", amount));  // a treasure, which has no attack
  }

  void addStates(const std::vector<FuJiaZhuangTaiData>& states) {
    for (const FuJiaZhuangTaiData& state : states) {
      all.insert(fmt::format("持续{:g}秒", state.statusTime / 1000));
      for (const auto& [dataType, type, value] : state.m_parameter) {
        // The sign goes into the word and the value is in hundredths of a percent, so -1500
        // becomes 降低15%.
        const std::string change =
            fmt::format("{}{:g}%", value < 0 ? "降低" : "提高", std::abs(value) / 100);
        all.insert(change);
        // Only these attributes must be mentioned by the words. Changes of others are known in
        // all, so words about them pass, but silence does too.
        if (type > ENM_ATTR_HP && type <= ENM_ATTR_TREATMENT_ADD) changes.insert(change);
      }
      // Child states count as the skill's own. The recursion ends because SkillData::create()
      // refuses states that lead back to themselves.
      addStates(state.m_child_stateTab);
    }
  }
};

TEST_F(BattleRows, HitsAndStatesDoWhatTheSkillsWordsSay) {
  struct {
    const char* saying;
    std::regex pattern{saying};
    size_t told = 0;
  } sayings[] = {{"持续[0-9.]+秒"},
                 {"(提高|降低)[0-9.]+%"},
                 {"造成[0-9.]+点"},
                 {"[0-9.]+%(法术)?攻击(的|外加[0-9.]+点)"},
                 {"有[0-9.]+%的几率(?=使其|将其)"}};
  for (const Row& words : rowsOf(tables.getJiNengMiaoShuCSVFile())) {
    // Level 1 shows the bases alone, level 40 the growth per level as well.
    for (const int level : {1, 40}) {
      const int id = words.whole(JNMS_Id);
      std::string text = getJiNengMiaoShu(tables, id, level);
      SCOPED_TRACE(fmt::format("{}: {}", id, text));
      // What the last words of these two promise stands in code.
      if (id == SK_HongLuanXingDong || id == SK_YiHuaJieMu) text.resize(text.rfind("，"));
      const SkillFacts facts(id, level);
      for (auto& [saying, pattern, told] : sayings) {
        // A multiset is sorted, as std::ranges::includes needs, and duplicates count: a phrase
        // found twice in the text must stand twice in facts.all.
        const Phrases said(std::sregex_token_iterator(text.begin(), text.end(), pattern), {});
        EXPECT_TRUE(std::ranges::includes(facts.all, said)) << fmt::format(
            "{}\nis not all in\n{}", fmt::join(said, ", "), fmt::join(facts.all, ", "));
        told += said.size();
      }
      // The other direction is looser: a change that the facts hold twice needs to stand in the
      // text only once.
      for (const std::string& change : facts.changes) {
        EXPECT_THAT(text, testing::HasSubstr(change));
      }
    }
  }
  // A pattern that no longer fits the wording would find nothing and so never fail; each must have
  // matched somewhere.
  for (const auto& one : sayings) EXPECT_GT(one.told, 0) << one.saying;
}

TEST_F(BattleRows, NoWaveHasMoreThanFiveEnemiesInARow) {
  GameData::getInstance().readlevel();
  for (const int kind : {plot_normal, plot_elite, plot_fairyau}) {
    for (const auto& [id, row] : *GameData::getInstance().getLevelConfigMap(kind)) {
      MsgSectionUnit section;
      describeStage(tables, row, section);
      for (const MsgCommTeam& wave : section.monster_list()) {
        // The count starts afresh with each wave and goes by the unit's row, so five in each of
        // several rows are fine.
        std::map<int, int> inRow;
        for (const MsgCardUnit& card : wave.card_list()) {
          const Row unit = tables.getKapaiJiChuCSVFile().getRowDataByKey(card.id());
          EXPECT_LE(++inRow[unit.whole(KPJC_ZhanWei)], 5) << "stage " << id;
        }
      }
    }
  }
}

}  // namespace
}  // namespace plorx
