/*
 * Chooses a drawing for a skill's picture by reading what the skill does. signOfSkill looks for a
 * skill with that picture that stands on a card. If there is one, signOnCard goes through the
 * card's skills in column order and gives each the first sign that is still free; otherwise the
 * first skill with the picture gets its own best sign. The candidates come from SkillReader, which
 * lists them from the most telling to the most general. The order in which it adds them therefore
 * decides the result, and moving one step can change the signs of several skills on a card.
 */
#include "tables/SkillSigns.h"

#include <fmt/format.h>

#include <algorithm>
#include <string_view>
#include <vector>

#include "tables/Attributes.h"
#include "tables/columns/Skills.h"
#include "tables/columns/States.h"
#include "tables/columns/Units.h"
#include "tables/GameTables.h"
#include "tables/SkillIds.h"
#include "tables/StateIds.h"

namespace plorx {
namespace {

// The most telling first.
using Signs = std::vector<std::string_view>;

// Of a hit and of a missile there is one for each element, in their order.
constexpr int kFirstHit = 111, kFirstMissile = 400301;
constexpr int kArrow = 400300, kStone = 400310, kThunderbolt = 400340;
constexpr int kLightning = 132, kThunderstorm = 145, kThunderCloud = 902530, kSummoning = 133;

bool isOneOf(int value, std::initializer_list<int> values) {
  return std::ranges::find(values, value) != values.end();
}

// Matched through abnormalId(), since a state's row holds the constant less 100: a 7 there is
// State_BingDong and gives "frost". Kinds that look alike to the player share a sign.
constexpr std::pair<AbnormalKind, std::string_view> kSignsOfKinds[] = {
    {State_RanShao, "flame"},      {State_ZhongDu, "poison"},    {State_YunXuan, "stun"},
    {State_JingGu, "chain"},       {State_ShiHua, "petrify"},    {State_BingDong, "frost"},
    {State_HunShui, "sleep"},      {State_GongJiJianSu, "slow"}, {State_YiDongJianSu, "slow"},
    {State_JingJiNeng, "silence"}, {State_JiFei, "wind"},        {State_TiaoFei, "wind"},
    {State_FangZhu, "banish"},     {State_ChaoFeng, "taunt"},    {State_MeiHuo, "charm"},
    {State_DingShen, "root"},      {State_JiTui, "shove"},       {State_HunLuan, "chaos"},
    {State_Shield, "shield"},      {State_Invisible, "hide"},
};

struct Change {
  std::string_view better, worse;
};

// What a state's parameter changes: an attribute, or a SXCT_*.
Change signsOfParameter(int type) {
  // Attributes and SXCT_* numbers share this one switch, so their values must not overlap. Where
  // both signs are equal, the direction of the change makes no difference to the picture. An
  // unlisted type still gets a sign, "eye".
  switch (type) {
    case ENM_ATTR_HP:
      return {"life", "drain"};
    case ENM_ATTR_PHY_ATK:
    case ENM_ATTR_MAG_ATK:
    case ENM_ATTR_PHY_HURT_ADD:
    case ENM_ATTR_MAG_HURT_ADD:
      return {"sword", "blunt"};
    case ENM_ATTR_PHY_DEF:
    case ENM_ATTR_MAG_DEF:
    case ENM_ATTR_ANTI_DOUBLE:
    case ENM_ATTR_PHY_HURT_SUB:
    case ENM_ATTR_MAG_HURT_SUB:
    case ENM_ATTR_IMMUNE_INJURY:
      return {"armour", "crack"};
    case ENM_ATTR_HIT:
      return {"aim", "blind"};
    case ENM_ATTR_DODGE:
      return {"feather", "aim"};
    case ENM_ATTR_DOUBLE:
    case ENM_ATTR_DOUBLE_HURT_ADD:
    case SXCT_NECESSARILY_CRIT:
    case SXCT_NEXT_NECESSARILY_CRIT:
      return {"crit", "blunt"};
    case ENM_ATTR_ATK_SPEED:
    case ENM_ATTR_SKILL_SPEED:
    case ENM_ATTR_MOVE_SPEED:
      return {"speed", "slow"};
    case ENM_ATTR_PHY_ARMOR_DEFEAT:
    case ENM_ATTR_MAG_PENETRATE:
      return {"spear", "crack"};
    case ENM_ATTR_TREATMENT:
      return {"heal", "poison"};
    case ENM_ATTR_BLOOD_SUCKING:
      return {"drain", "drain"};
    case ENM_ATTR_HURT_BACK:
    case SXCT_ReboundDamage:
      return {"rebound", "rebound"};
    case ENM_ATTR_ANGRY_RECOVER:
    case SXCT_ZhuDongJiLengQueSpeed:
    case SXCT_ZhuDongJiLengQueTime:
      return {"rage", "calm"};
    case ENM_ATTR_HP_RECOVER:
    case ENM_ATTR_TREATMENT_ADD:
    case ENM_ATTR_BE_TREATMENT:
    case SXCT_HpChange:
      return {"sprout", "poison"};
    case SXCT_HpChangeWithCurrHp:
      return {"sprout", "drain"};
    case SXCT_StateTime:
      return {"calm", "calm"};
    case SXCT_NECESSARILY_MIANYI:
      return {"ward", "ward"};
    case SXCT_JINQIAN:
      return {"coin", "coin"};
    case SXCT_MostNeededAttributes:
      return {"banner", "blunt"};
    case SXCT_HuDun:
      return {"shield", "shield"};
    case SXCT_trump_skill_cool:
    case SXCT_trump_skill_lv:
      return {"bell", "bell"};
    case kAvatarShareParameter:
      return {"twin", "twin"};
    default:
      return {"eye", "eye"};
  }
}

class SkillReader {
 public:
  // The skill's row is kept by reference and must outlive the reader. The element runs from 1 to
  // kAnyElement, since addBlow() uses it as an index.
  SkillReader(GameTables& tables, const Row& skill, int element)
      : m_tables(tables), m_skill(skill), m_element(element) {}

  // Call it once for each reader, as the signs pile up in m_signs. Signs may repeat in the list;
  // that does no harm, because the caller takes the first free one.
  Signs signs() {
    const bool isForEnemies = m_skill.whole(JNCSV_JiNengMuBiao) == kSideEnemy;
    const bool harms =
        does(JNCSV_DamageCoefficient) || does(JNCSV_BaseDamage) || comesWithThunder();
    if (is(JNCSV_SUMMON_LIMIT_NUM)) add("summon");
    if (m_skill.whole(JNCSV_MuBiaoCeLue) == kTargetDead) add("revive");
    if (is(JNCSV_Vampire)) add("drain");
    // Abnormal states come before the blow, so a strike that also freezes shows "frost" ahead of
    // its cut or icicle.
    for (const Row& state : states()) {
      for (const auto& [kind, sign] : kSignsOfKinds) {
        if (abnormalId(kind) == state.whole(STATE_AbnormalId)) add(sign);
      }
    }
    if (harms) addBlow();
    if (does(JNCSV_TreatmentCoefficient) || does(JNCSV_BaseTreatment)) {
      add(hitsMany() ? "rain" : "heal");
    }
    for (const Row& state : states()) addChanges(state);
    if (!isForEnemies && m_skill.whole(JNCSV_AttackEffectID) == kSummoning) add("summon");
    // A harmless skill that is released by its bearer's own end is taken for a revival, even when
    // its target strategy is not kTargetDead.
    const bool lastsBeyondDeath =
        isOneOf(m_skill.whole(JNCSV_TRIGGERTYPE_1),
                {JNTT_SELFDIE, JNTT_SELFHPZERO, JNTT_SELFFATALINJURY, JNTT_CHONGSHENG});
    if (!harms && lastsBeyondDeath) add("revive");
    if (m_skill.whole(JNCSV_MuBiaoCeLue) == kTargetSelf) {
      if (states().empty()) add("rage");  // it grows by itself in the fight
      for (const Row& state : states()) {
        // A state with neither an abnormal kind nor a parameter has given no sign of its own kind
        // or change so far, so "calm" stands for it.
        const bool onlyLasts =
            state.whole(STATE_AbnormalId) == 0 && state.whole(STATE_Parameter_Type_1) == 0;
        if (onlyLasts) add("calm");
      }
    }
    // Without harm it takes an enemy's looks or powers.
    const Signs others = isForEnemies && harms ? Signs{"cut", "spear", "fist", "crit", "ray"}
                                               : Signs{"twin", "ward", "eye", "bell", "banner"};
    // These five general signs are added for every skill, so the list is never empty and a card's
    // later skills have something left to fall back on.
    m_signs.insert(m_signs.end(), others.begin(), others.end());
    return m_signs;
  }

 private:
  // By itself or by the skills that it sets off.
  bool does(int column) const {
    // Looks at the skill, its child and its grandchild. The limit also ends the walk when child
    // skills point back at each other.
    constexpr int kDeepest = 3;
    Row skill = m_skill;
    for (int i = 0; i < kDeepest && skill; ++i) {
      if (skill.whole(column) != 0) return true;
      skill = m_tables.getJiNengCSVFile().getRowDataByKey(skill.whole(JNCSV_ChildSkillId));
    }
    return false;
  }
  bool is(int column) const { return m_skill.whole(column) != 0; }
  void add(std::string_view sign) { m_signs.push_back(sign); }

  bool hitsMany() const {
    return is(JNCSV_FanWeiLeiXing) || choosesSeveral(m_skill.whole(JNCSV_MuBiaoCeLue));
  }

  bool comesWithThunder() const {
    return m_skill.whole(JNCSV_BULLET_ID) == kThunderbolt ||
           isOneOf(m_skill.whole(JNCSV_AttackEffectID), {kLightning, kThunderstorm, kThunderCloud});
  }

  // Only the skill's own two state columns count here; unlike does(), it does not look into child
  // skills.
  std::vector<Row> states() const {
    std::vector<Row> states;
    for (const int column : {JNCSV_ZhuangTaiId_1, JNCSV_ZhuangTaiId_2}) {
      if (is(column)) {
        states.push_back(m_tables.getStatusCSVFile().getRowDataByKey(m_skill.whole(column)));
      }
    }
    return states;
  }

  // Adds the most special look first, then the element's sign for the fitting breadth, and last
  // the one for the other breadth as a reserve. Element 3 on one target gives "icicle", "cut",
  // "spear", "wave"; on many it gives "wave", "icicle".
  void addBlow() {
    constexpr std::string_view kOnOne[] = {"cut", "thorn", "icicle", "comet", "boulder"};
    constexpr std::string_view kOnMany[] = {"blades", "leaves", "wave", "blaze", "quake"};
    const int missile = m_skill.whole(JNCSV_BULLET_ID);
    if (comesWithThunder()) add("thunder");
    if (missile == kStone) add("boulder");
    // What it leaves on the field strikes all who come near.
    const bool many = hitsMany() || !(is(JNCSV_DamageCoefficient) || is(JNCSV_BaseDamage));
    if (missile == kArrow && !many) add("arrow");
    // kAnyElement is 6 and the arrays hold five signs, so it must leave before they are indexed.
    if (m_element == kAnyElement) return add("ray");
    add((many ? kOnMany : kOnOne)[m_element - 1]);
    if (!many) {
      add("cut");
      add("spear");
    }
    add((many ? kOnOne : kOnMany)[m_element - 1]);
  }

  void addChanges(const Row& state) {
    // The arguments are turned round on purpose: it asks whether one of the three immunity columns
    // holds a 1.
    if (isOneOf(1, {state.whole(STATE_Immune_NegativeState), state.whole(STATE_Immune_Spell_Damage),
                    state.whole(STATE_Immune_Physical_Damage)})) {
      add("ward");
    }
    constexpr int kWorse = 2, kParameters = 5;
    for (int i = 0; i < kParameters; ++i) {
      // The types stand four columns apart, so the third one is at STATE_Parameter_Type_1 + 8. The
      // first empty type ends the list, and what follows it is not read.
      const int type = state.whole(STATE_Parameter_Type_1 + 4 * i);
      if (type == 0) break;
      const Change change = signsOfParameter(type);
      // Only effect type 2 counts as worse; any other value takes the better sign.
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
  // The hit effect is asked before the missile. Hit effect 113 less 111 is 2, which is element 3.
  // Arrows, at 400300, fall one below the first missile and so tell no element.
  for (const int element : {skill.whole(JNCSV_HurtEffectID) - kFirstHit,
                            skill.whole(JNCSV_BULLET_ID) - kFirstMissile}) {
    if (element >= 0 && element < kLastElement) return element + 1;
  }
  return kAnyElement;
}

// The first one, or the empty row.
Row cardWith(GameTables& tables, int skill) {
  // Columns are searched one after the other, so a card that has the skill in an earlier column
  // wins over a card higher up in the table that has it in a later one.
  const QKCSVFile& units = tables.getKapaiJiChuCSVFile();
  for (int column = KPJC_JNId1; column <= KPJC_PuGongID; ++column) {
    if (const int row = units.findColsData(column, skill); row >= 0) return *units.getRowData(row);
  }
  return {};
}

// Replays the choice for the card's skills up to the wanted one, so each picture gets the same
// answer whichever is asked for first. If two skills both start with "flame", the earlier keeps it
// and the later moves on to its next sign.
std::string signOnCard(GameTables& tables, const Row& card, int wanted) {
  // A card whose element is 0 or missing is drawn as element 1, and one above the range as
  // kAnyElement.
  const int element = std::clamp(card.whole(KPJC_WuXing), 1, kAnyElement);
  Signs taken;
  for (int column = KPJC_JNId1; column <= KPJC_PuGongID; ++column) {
    const Row skill = tables.getJiNengCSVFile().getRowDataByKey(card.whole(column));
    if (!skill) continue;
    const Signs signs = SkillReader(tables, skill, element).signs();
    const auto free = std::ranges::find_if(signs, [&](std::string_view sign) {
      return std::ranges::find(taken, sign) == taken.end();
    });
    // With every candidate taken, the skill gets no sign and blocks none for those after it.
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
    // Kept only as a fallback: a later row with the same picture may still belong to a card, and
    // that one takes precedence.
    if (!first) first = skill;
  }
  if (!first) return "";
  const int element = elementOfHit(first);
  return fmt::format("{}_{}", SkillReader(tables, first, element).signs().front(), element);
}

bool choosesSeveral(int strategy) {
  // Of these strategies only kTargetAll and kTargetSacrifice have names in TargetStrategy; a new
  // strategy counts as single until it is listed here.
  return isOneOf(strategy, {3, kTargetAll, 7, 9, 16, 20, 21, 22, 24, kTargetSacrifice});
}

}  // namespace plorx
