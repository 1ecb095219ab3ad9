#include "tables/SkillSigns.h"

#include <fmt/format.h>

#include <algorithm>
#include <string_view>
#include <vector>

#include "tables/columns/Skills.h"
#include "tables/columns/States.h"
#include "tables/columns/Units.h"
#include "tables/GameTables.h"

namespace plorx {
namespace {

// The most telling first.
using Signs = std::vector<std::string_view>;

constexpr int kElements = 5, kNoElement = kElements + 1;
// Of a hit and of a missile there is one for each element, in their order.
constexpr int kFirstHit = 111, kFirstMissile = 400301;
constexpr int kArrow = 400300, kStone = 400310, kThunderbolt = 400340;
constexpr int kLightning = 132, kThunderstorm = 145, kThunderCloud = 902530, kSummoning = 133;

bool isOneOf(int value, std::initializer_list<int> values) {
  return std::ranges::find(values, value) != values.end();
}

// What an abnormal state does to its bearer.
std::string_view signOfKind(int kind) {
  switch (kind) {
    case 1:
      return "flame";
    case 3:
      return "poison";
    case 4:
      return "stun";
    case 5:
      return "chain";
    case 6:
      return "petrify";
    case 7:
      return "frost";
    case 8:
      return "sleep";
    case 9:
    case 10:
      return "slow";
    case 11:
      return "silence";
    case 13:
    case 19:
      return "wind";
    case 14:
      return "banish";
    case 15:
      return "taunt";
    case 16:
      return "charm";
    case 17:
      return "root";
    case 18:
      return "shove";
    case 20:
      return "chaos";
    case 22:
      return "shield";
    case 24:
      return "hide";
    default:
      return "";
  }
}

struct Change {
  std::string_view better, worse;
};

// What a state's parameter changes: an attribute, or from 60 on what only a battle knows.
Change signsOfParameter(int type) {
  switch (type) {
    case 1:
      return {"life", "drain"};
    case 3:
    case 5:
    case 16:
    case 17:
      return {"sword", "blunt"};
    case 4:
    case 6:
    case 10:
    case 18:
    case 19:
    case 26:
      return {"armour", "crack"};
    case 7:
      return {"aim", "blind"};
    case 8:
      return {"feather", "aim"};
    case 9:
    case 40:
    case 74:
    case 75:
      return {"crit", "blunt"};
    case 11:
    case 37:
    case 39:
      return {"speed", "slow"};
    case 20:
    case 21:
      return {"spear", "crack"};
    case 23:
      return {"heal", "poison"};
    case 38:
      return {"drain", "drain"};
    case 42:
    case 89:
      return {"rebound", "rebound"};
    case 43:
    case 63:
    case 64:
      return {"rage", "calm"};
    case 2:
    case 41:
    case 44:
    case 65:
      return {"sprout", "poison"};
    case 66:
      return {"sprout", "drain"};
    case 67:
      return {"calm", "calm"};
    case 68:
      return {"ward", "ward"};
    case 69:
      return {"coin", "coin"};
    case 70:
      return {"banner", "blunt"};
    case 72:
      return {"shield", "shield"};
    case 76:
    case 77:
      return {"bell", "bell"};
    case 98:
      return {"twin", "twin"};
    default:
      return {"eye", "eye"};
  }
}

class SkillReader {
 public:
  SkillReader(GameTables& tables, const Row& skill, int element)
      : m_tables(tables), m_skill(skill), m_element(element) {}

  Signs signs() {
    const bool isForEnemies = m_skill.whole(JNCSV_JiNengMuBiao) == kEnemies;
    const bool harms =
        does(JNCSV_DamageCoefficient) || does(JNCSV_BaseDamage) || comesWithThunder();
    if (is(JNCSV_SUMMON_LIMIT_NUM)) add("summon");
    if (m_skill.whole(JNCSV_MuBiaoCeLue) == kTheDead) add("revive");
    if (is(JNCSV_Vampire)) add("drain");
    for (const Row& state : states()) add(signOfKind(state.whole(STATE_AbnormalId)));
    if (harms) addBlow();
    if (does(JNCSV_TreatmentCoefficient) || does(JNCSV_BaseTreatment)) {
      add(hitsMany() ? "rain" : "heal");
    }
    for (const Row& state : states()) addChanges(state);
    if (!isForEnemies && m_skill.whole(JNCSV_AttackEffectID) == kSummoning) add("summon");
    const bool lastsBeyondDeath = isOneOf(m_skill.whole(JNCSV_TRIGGERTYPE_1), {2, 5, 10, 15});
    if (!harms && lastsBeyondDeath) add("revive");
    if (m_skill.whole(JNCSV_MuBiaoCeLue) == kHimself) {
      if (states().empty()) add("rage");  // it grows by itself in the fight
      for (const Row& state : states()) {
        const bool onlyLasts =
            state.whole(STATE_AbnormalId) == 0 && state.whole(STATE_Parameter_Type_1) == 0;
        if (onlyLasts) add("calm");
      }
    }
    // Without harm it takes an enemy's looks or powers.
    const Signs others = isForEnemies && harms ? Signs{"cut", "spear", "fist", "crit", "ray"}
                                               : Signs{"twin", "ward", "eye", "bell", "banner"};
    m_signs.insert(m_signs.end(), others.begin(), others.end());
    return m_signs;
  }

 private:
  static constexpr int kHimself = 5, kTheDead = 8, kEnemies = 2;

  // By itself or by the skills that it sets off.
  bool does(int column) const {
    constexpr int kDeepest = 3;
    Row skill = m_skill;
    for (int i = 0; i < kDeepest && skill; ++i) {
      if (skill.whole(column) != 0) return true;
      skill = m_tables.getJiNengCSVFile().getRowDataByKey(skill.whole(JNCSV_ChildSkillId));
    }
    return false;
  }
  bool is(int column) const { return m_skill.whole(column) != 0; }
  void add(std::string_view sign) {
    if (!sign.empty()) m_signs.push_back(sign);
  }

  bool hitsMany() const {
    return is(JNCSV_FanWeiLeiXing) ||
           isOneOf(m_skill.whole(JNCSV_MuBiaoCeLue), {3, 4, 7, 9, 16, 20, 21, 22, 24, 25});
  }

  bool comesWithThunder() const {
    return m_skill.whole(JNCSV_BULLET_ID) == kThunderbolt ||
           isOneOf(m_skill.whole(JNCSV_AttackEffectID), {kLightning, kThunderstorm, kThunderCloud});
  }

  std::vector<Row> states() const {
    std::vector<Row> states;
    for (const int column : {JNCSV_ZhuangTaiId_1, JNCSV_ZhuangTaiId_2}) {
      if (is(column)) {
        states.push_back(m_tables.getStatusCSVFile().getRowDataByKey(m_skill.whole(column)));
      }
    }
    return states;
  }

  void addBlow() {
    constexpr std::string_view kOnOne[] = {"cut", "thorn", "icicle", "comet", "boulder"};
    constexpr std::string_view kOnMany[] = {"blades", "leaves", "wave", "blaze", "quake"};
    const int missile = m_skill.whole(JNCSV_BULLET_ID);
    if (comesWithThunder()) add("thunder");
    if (missile == kStone) add("boulder");
    // What it leaves on the field strikes all who come near.
    const bool many = hitsMany() || !(is(JNCSV_DamageCoefficient) || is(JNCSV_BaseDamage));
    if (missile == kArrow && !many) add("arrow");
    if (m_element == kNoElement) return add("ray");
    add((many ? kOnMany : kOnOne)[m_element - 1]);
    if (!many) {
      add("cut");
      add("spear");
    }
    add((many ? kOnOne : kOnMany)[m_element - 1]);
  }

  void addChanges(const Row& state) {
    if (isOneOf(1, {state.whole(STATE_Immune_NegativeState), state.whole(STATE_Immune_Spell_Damage),
                    state.whole(STATE_Immune_Physical_Damage)})) {
      add("ward");
    }
    constexpr int kWorse = 2, kParameters = 5;
    for (int i = 0; i < kParameters; ++i) {
      const int type = state.whole(STATE_Parameter_Type_1 + 4 * i);
      if (type == 0) break;
      const Change change = signsOfParameter(type);
      add(state.whole(STATE_Effect_Type) == kWorse ? change.worse : change.better);
    }
  }

  GameTables& m_tables;
  const Row& m_skill;
  const int m_element;
  Signs m_signs;
};

// Of a skill that belongs to no card.
int elementOfHit(const Row& skill) {
  for (const int element : {skill.whole(JNCSV_HurtEffectID) - kFirstHit,
                            skill.whole(JNCSV_BULLET_ID) - kFirstMissile}) {
    if (element >= 0 && element < kElements) return element + 1;
  }
  return kNoElement;
}

// The first one, or the empty row.
Row cardWith(GameTables& tables, int skill) {
  const QKCSVFile& units = tables.getKapaiJiChuCSVFile();
  for (int column = KPJC_JNId1; column <= KPJC_PuGongID; ++column) {
    if (const int row = units.findColsData(column, skill); row >= 0) return *units.getRowData(row);
  }
  return {};
}

std::string signOnCard(GameTables& tables, const Row& card, int wanted) {
  const int element = std::clamp(card.whole(KPJC_WuXing), 1, kNoElement);
  Signs taken;
  for (int column = KPJC_JNId1; column <= KPJC_PuGongID; ++column) {
    const Row skill = tables.getJiNengCSVFile().getRowDataByKey(card.whole(column));
    if (!skill) continue;
    const Signs signs = SkillReader(tables, skill, element).signs();
    const auto free = std::ranges::find_if(signs, [&](std::string_view sign) {
      return std::ranges::find(taken, sign) == taken.end();
    });
    if (free == signs.end()) continue;
    if (card.whole(column) == wanted) return fmt::format("{}_{}", *free, element);
    taken.push_back(*free);
  }
  return "";
}

}  // namespace

std::string signOfSkill(GameTables& tables, std::string_view picture) {
  const QKCSVFile& skills = tables.getJiNengCSVFile();
  Row first;
  for (int i = 0; i < skills.getRows(); ++i) {
    const Row skill = *skills.getRowData(i);
    if (skill.cell(JNCSV_TuBiaoId) != picture) continue;
    if (const Row card = cardWith(tables, skill.whole(JNCSV_Id))) {
      return signOnCard(tables, card, skill.whole(JNCSV_Id));
    }
    if (!first) first = skill;
  }
  if (!first) return "";
  const int element = elementOfHit(first);
  return fmt::format("{}_{}", SkillReader(tables, first, element).signs().front(), element);
}

}  // namespace plorx
