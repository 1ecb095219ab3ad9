/*
 * Lets a test write its own table rows and play them in a battle that holds no surprises. The row
 * helpers gather cells in m_rows, the constructor's reader adds them to the text of their sheet
 * when TableCache loads it, and field() starts the battle and makes every fighter plain. After
 * that a test teaches skills, lays states, moves the clock by ticks and scripts the random draws,
 * and reads the result as lost HP, states or the number of draws.
 */
#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "battle/fighters/MagicKey.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillSystem.h"
#include "battle/states/FuJiaZhuangTai.h"
#include "battle/states/StateSystem.h"
#include "support/BattleFixture.h"
#include "tables/columns/Skills.h"
#include "tables/columns/States.h"
#include "tables/TableCache.h"

namespace plorx {

// A battle whose fighters stand still and know no skill, with rows of the test's own. All rows come
// before field().
class SkillFixture : public BattleTest {
 protected:
  // The constructors are implicit so that one list of cells can mix numbers, enumerators and
  // words.
  struct Value {
    Value(int number) : text(std::to_string(number)) {}
    Value(const char* word) : text(word) {}
    std::string text;
  };
  using Cells = std::map<int, Value>;

  static constexpr double kHp = 10000;

  SkillFixture() {
    client.scripts.get<TableCache>() = TableCache([this](const std::string& path) {
      std::string text = files.read(path).value();
      // The first line sets the width: two commas make three columns. A cell beyond the last
      // column is left out without notice. The sheet itself must end with a line break, or the
      // first added row would join its last one.
      const auto columns = std::count(text.begin(), std::ranges::find(text, '\n'), ',') + 1;
      for (const Cells& cells : m_rows[path]) {
        for (int col = 0; col < columns; ++col) {
          text +=
              (cells.contains(col) ? cells.at(col).text : "0") + (col + 1 < columns ? "," : "\n");
        }
      }
      return text;
    });
  }

  // Cells that are not given are those of `usual`, or 0.
  void row(const std::string& sheet, int id, Cells cells, Cells usual = {}) {
    // merge() and emplace() leave a key alone that is already there. The test's cells therefore
    // win over the usual ones, and the id goes into column 0 only if no cell was given for it.
    cells.merge(usual);
    cells.emplace(0, id);
    m_rows[TableCache::path(sheet)].push_back(std::move(cells));
  }
  // As a rule it takes 100 HP from every enemy, at once and for sure.
  void skillRow(int id, Cells cells = {}) {
    // The release chance counts to 100 and the state chance to 10000, so both are certain here.
    row("jineng_mian_conf_skill_common_conf", id, std::move(cells),
        {{JNCSV_COMM_ID, id},
         {JNCSV_FaDongJiLv, 100},
         {JNCSV_ChangeHp, 1},
         {JNCSV_BaseDamage, 100},
         {JNCSV_JiNengBiaoShi, kDamagePhysical},
         {JNCSV_GongJiLeiXing, 1},
         {JNCSV_JiNengMuBiao, kSideEnemy},
         {JNCSV_MuBiaoCeLue, 4},
         {JNCSV_ZhuBeiDongBiaoShi, kKindTrigger},
         {JNCSV_JiNengPriority, kPriorityAlways},
         {JNCSV_StateProb, 10000}});
  }
  // A buff of a second, and a skill of the same id that has it.
  void stateRow(int id, Cells cells = {}, Cells skill = {}) {
    row("jineng_status_conf", id, std::move(cells),
        {{STATE_TIME, 1000}, {STATE_Effect_Type, 1}, {STATE_Parameter_Trigger_Type, kCastAtEntry}});
    // This must come before skillRow(), whose usual ChangeHp of 1 then finds the 0 in its place. A
    // test that gives ChangeHp itself wins over both.
    skill.merge(Cells{{JNCSV_ZhuangTaiId_1, id}, {JNCSV_ChangeHp, 0}});
    skillRow(id, std::move(skill));
  }
  static Cells parameter(int dataType, int type, int value, Cells more = {}) {
    more.merge(Cells{{STATE_Parameter_Data_Type_1, dataType},
                     {STATE_Parameter_Type_1, type},
                     {STATE_Parameter_1, value}});
    return more;
  }

  // The own side stands at x 300, 200, ... of the window, the enemies at 700, 800, ...
  void field(int ownCount = 1, int enemyCount = 1) {
    // Units 1 to 5 are all there are, so count must not exceed 5.
    const auto cards = [](int count) {
      const std::vector<int> units{1, 2, 3, 4, 5};
      return team({units.begin(), units.begin() + count}, 1);
    };
    start(setupOf(fight_type_normal, cards(ownCount), {cards(enemyCount)}));
    ASSERT_TRUE(runUntil(ZhanDouState));
    for (const Camp camp : {CAMP_FRIEND, CAMP_ENEMY}) {
      float x = camp == CAMP_FRIEND ? 300 : 700;
      for (FightHero* hero : teams().side(camp)) {
        makePlain(*hero, x);
        x -= 100 * static_cast<float>(campSign(camp));
      }
    }
  }

  static Skill& teach(FightObject& fighter, int skillId, int level = 1) {
    Skill& skill = *fighter.getSkillSystem().addSkill(skillId, level);
    skill.initTriggerSkillSystem();
    return skill;
  }
  // The state of stateRow(), from the first enemy unless another is named.
  static void lay(FightObject& bearer, int stateId, FightObject* from = &enemy()) {
    // The state is laid without a cast, but needs a skill of its id, which is why stateRow()
    // writes both rows.
    bearer.addState(stateId, from, *Skill::createSkill(stateId, 1));
  }
  // A tick is a tenth of a second, so the usual state of 1000 milliseconds ends with the tenth.
  static void tick(FightObject& bearer, int times = 1) {
    for (int i = 0; i < times; ++i) bearer.getStateSystem().stateTimeCountdown(0.1);
  }
  static std::vector<int> statesOf(const FightObject& bearer) {
    std::vector<int> ids;
    for (const auto& state : bearer.getStateSystem().getObjectStateArray()) {
      ids.push_back(state->getStateId());
    }
    return ids;
  }
  // Counts from kHp, so after a setHp() to less the difference is included.
  static double lost(const FightHero& hero) { return kHp - hero.getHp(); }

  static void script(const std::vector<double>& draws) {
    BattleRandom::getInstance().script(draws);
  }
  static int64_t drawsOf(const std::function<void()>& work) {
    const int64_t before = BattleRandom::getInstance().draws();
    work();
    return BattleRandom::getInstance().draws() - before;
  }

 private:
  static void makePlain(FightHero& hero, float x);

  // By the path that the reader is asked for, which is why row() turns the sheet's name into one.
  std::map<std::string, std::vector<Cells>> m_rows;
};

}  // namespace plorx
