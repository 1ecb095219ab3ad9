/*
 * Answers what a card's next step costs and whether the player can take it, for levels, element
 * training, ranks, skills and equipment. The functions that take tables compute from their
 * arguments; those that take a card fetch the team level, currencies and bag and mostly hand them
 * on to the former. The red point checks at the end join the two and stop at the first reason to
 * light. Nothing here changes a card, the bag or the role, so the checks can run in any order and
 * as often as needed.
 */
#include "player/CardGrowth.h"

#include <algorithm>
#include <sstream>

#include "msgequip.pb.h"
#include "player/CardDataManager.h"
#include "player/EquipDataUnit.h"
#include "player/GameRole.h"
#include "player/Holdings.h"
#include "player/ItemTypes.h"
#include "records/HeroData.h"
#include "runtime/Bounded.h"
#include "tables/columns/Cards.h"
#include "tables/columns/Equipment.h"
#include "tables/columns/Items.h"
#include "tables/columns/Stores.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

// In the equipment table this marks a piece that is not bound to one attack type.
constexpr int kAnyAttackType = 0;

Row unitOf(GameTables& tables, int id) { return tables.getKapaiJiChuCSVFile().getRowDataByKey(id); }
Row itemOf(GameTables& tables, int id) { return tables.getDaoJuCSVFile().getRowDataByKey(id); }

int attackTypeOf(GameTables& tables, int piece) {
  return tables.getEquipCSVFile().getRowDataByKey(piece).whole(EQUIP_GongJiLeiXing);
}

// "23101;23301" or "111101,121101"
std::vector<int> idsIn(std::string cell) {
  // Whatever is not a digit becomes a blank, so any separator will do: "23101;23301" gives 23101
  // and 23301. An empty cell gives an empty list.
  std::ranges::replace_if(cell, [](char c) { return c < '0' || c > '9'; }, ' ');
  std::istringstream words(cell);
  std::vector<int> ids;
  for (int id = 0; words >> id;) ids.push_back(id);
  return ids;
}

// An empty slot counts as 0, so any piece with power beats it.
int powerOf(const EquipDataUnit* piece) { return piece ? piece->unit().element_fighting() : 0; }

// Weapons and rings must have exactly the card's attack type, the other slots exactly none. The
// card's level is not asked here; callers that care compare it themselves.
bool isCandidate(const HeroData& card, int slot, const EquipDataUnit& piece) {
  if (piece.item_type != slot || piece.unit().is_puton() != 0) return false;
  GameTables& tables = GameData::getInstance();
  const bool attacks = slot == ITEM_TYPE_WEAPON || slot == ITEM_TYPE_RING;
  return piece.equip_level >= 1 && piece.equip_level <= KP_MAX_LEVEL &&
         itemOf(tables, piece.item_id).whole(DAOJU_WuXing) == card.wuXing &&
         attackTypeOf(tables, piece.item_id) == (attacks ? card.gongJiLeiXing : kAnyAttackType);
}

}  // namespace

int soulItemOf(GameTables& tables, int cardId) {
  return unitOf(tables, cardId).whole(KPJC_LingHunShiDaoJuId);
}

// --- levels ---

int experienceOfPotion(GameTables& tables, int itemId) {
  return itemOf(tables, itemId).whole(DAOJU_ShuXingZhuanHuaZhi);
}

// Fills level after level until the cap or until the rest is too small. Say levels 10, 11 and 12
// need 100, 200 and 400, and a card at 10 with 50 gets 300. With a cap of 12 the 350 shrink to
// 250, then to 50: level 12, 50 of 400, not full. With a cap of 11 it stops with 250 left, shows
// 200 of 200 and is full.
LevelState predictLevel(GameTables& tables, int level, int exp, int64_t added, int teamLevel) {
  // Without an opened maximum in the tables only the team's level and KP_MAX_LEVEL limit the card.
  const int open = static_cast<int>(tables.getOpenMaxLevel().value_or(KP_MAX_LEVEL));
  const int cap = std::min({teamLevel, open, KP_MAX_LEVEL});
  const auto needAt = [&](int at) {
    return tables.getJingYanBiaoCSVFile().getRowDataByKey(at).whole(JYB_ShengJiJingYan);
  };
  // Summed in 64 bits, since a bag full of potions can exceed an int.
  int64_t left = exp + added;
  while (level < cap && left >= needAt(level)) left -= needAt(level++);
  const int need = needAt(level);
  // The surplus is cut off for display, but `full` is judged by the uncut rest. A card already
  // above the cap counts as full, whatever its experience.
  return {level, static_cast<int>(std::min<int64_t>(left, need)), need,
          level > cap || level >= KP_MAX_LEVEL || left >= need};
}

// --- training ---

std::optional<TrainingCost> trainingCost(GameTables& tables, int cardId, int index, int luck) {
  const QKCSVFile& steps = tables.get_card_element_up_conf_CSVFileCSVFile();
  // The row after this one must exist: the last row is the finished state and has no step to pay
  // for.
  if (!steps.getRowDataByKey(boundedSum(index, 1))) return {};
  const int needed = steps.getRowDataByKey(index).whole(ELEMENT_UP_LEVEL_LUCKY);
  const int stone = soulItemOf(tables, cardId);
  // At least 1, so that an item without a luck value does not lead to a division by zero.
  const int each = std::max(1, itemOf(tables, stone).whole(DAOJU_LuckValue));
  // Rounded up, since stones are whole: 100 needed, 35 there and 10 per stone make 6.5, so 7
  // stones. Luck beyond the need costs 0 stones, not a negative number.
  return TrainingCost{needed, stone, bounded(std::ceil(std::max(0.0, 1.0 * needed - luck) / each))};
}

// --- ranks ---

std::optional<RankNeeds> rankNeeds(GameTables& tables, int cardId, int rank) {
  const Row row = tables.getJueSeXianJieCSVFile().getRowDataByKey(rank);
  if (!row || rank >= GameData::maxXianJie) return {};
  // Ranks count from 1 and each has its own column of materials, side by side: rank 1 reads
  // KPJC_STAGE_LEVEL_1, rank 3 the one two further on.
  return RankNeeds{idsIn(unitOf(tables, cardId).text(KPJC_STAGE_LEVEL_1 + rank - 1)),
                   row.whole(JSXJ_LingLiXuQiu), soulItemOf(tables, cardId),
                   row.whole(JSXJ_YuanShenXuQiu), row.whole(JSXJ_WuXingXuQiu)};
}

// The order of the checks matters: an absorbed material stays Absorbed even if the bag holds
// another, and a whole one goes before its fragments.
MaterialState materialState(const HeroData& card, int material) {
  if (std::ranges::count(card.sort_list, material) > 0) return MaterialState::Absorbed;
  const ItemData& bag = ItemData::getInstance();
  if (bag.getItemByItemId(material)) return MaterialState::Held;
  // Material 23101 has the fragment 24101. How many fragments make a whole is written in the
  // fragment's own item row, not in the material's.
  const ItemDataUnit* fragments = bag.getItemByItemId(material + kFragmentOffset);
  const bool enough =
      fragments &&
      fragments->item_num >=
          itemOf(GameData::getInstance(), fragments->item_id).whole(DAOJU_FuJiaZhuanHuaZhi);
  return enough ? MaterialState::Makeable : MaterialState::Missing;
}

// Attributes count from 1, which is the HP column; the others follow it in the table.
int nextRankGain(const HeroData& card, int attribute) {
  const Row owned =
      GameData::getInstance().getKapaiBaoCSVFile().getRowDataByKey(card.getObjectId());
  return owned.whole(KPB_ATTR_XIANJIE_HP + attribute - 1);
}

// --- skills ---

int skillLag(GameTables& tables, int slot) {
  // Slots count from 0, so slot 2 is the third skill and slot 3 the fourth. The first two may
  // reach the card's own level.
  const auto lag = slot == 2   ? tables.getCardSkill3LvlLimit()
                   : slot == 3 ? tables.getCardSkill4LvlLimit()
                               : std::nullopt;
  return static_cast<int>(lag.value_or(0));
}

// The row is that of the present level, the one to be left, and each slot has its own column of
// prices.
std::optional<int> skillCost(GameTables& tables, int slot, int level) {
  const Row row = tables.getJiNengShengJiXiaoHaoCSVFile().getRowDataByKey(level);
  if (!row || level >= tables.getCardSkillLvlLimit().value_or(KP_MAX_LEVEL)) return {};
  return row.whole(CSKL_Money1 + slot);
}

// Cost is looked up before the checks, but read only after AtCap has ruled out a missing one; keep
// that order. Example: card level 30 and a lag of 10 allow a skill up to 20, so at 19 it may still
// rise and at 20 the answer is AtCardLevel.
SkillRefusal skillRefusal(GameTables& tables, const SkillPress& press) {
  const int lag = skillLag(tables, press.slot);
  const std::optional<int> cost = skillCost(tables, press.slot, press.level);
  if (press.level <= 0) return SkillRefusal::Locked;
  if (press.cardLevel <= lag) return SkillRefusal::CardTooLow;
  if (!cost) return SkillRefusal::AtCap;
  if (press.level >= press.cardLevel - lag) return SkillRefusal::AtCardLevel;
  if (press.points <= 0) return SkillRefusal::NoPoint;
  return press.silver < *cost ? SkillRefusal::NoSilver : SkillRefusal::None;
}

// --- equipment ---

bool canWear(GameTables& tables, int cardId, int cardLevel, int itemId) {
  const Row unit = unitOf(tables, cardId), item = itemOf(tables, itemId);
  const int attackType = attackTypeOf(tables, itemId);
  return item.whole(DAOJU_WuXing) == unit.whole(KPJC_WuXing) &&
         cardLevel >= item.whole(DAOJU_XuQiuDengJi) &&
         (attackType == kAnyAttackType || attackType == unit.whole(KPJC_GongJiLeiXing));
}

bool canWear(const HeroData& card, int itemId) {
  return card.getCardIsActivate() &&
         canWear(GameData::getInstance(), card.getObjectId(), card.heroLevel, itemId);
}

// Slots count from 1: of "111101,121101" slot 2 shows 121101, and slot 3 has no entry and gives 0.
int defaultPiece(GameTables& tables, int cardId, int slot) {
  const std::vector<int> pieces = idsIn(unitOf(tables, cardId).text(KPJC_DEFAULT_EQUIP_ID));
  return slot <= std::ssize(pieces) ? pieces.at(static_cast<size_t>(slot - 1)) : 0;
}

// A key of 0 or less means an empty slot. A slot outside the card's array throws, because of at().
EquipDataUnit* wornPiece(const HeroData& card, int slot) {
  const int key = card.zhuangbeiKey.at(static_cast<size_t>(slot - 1));
  return key > 0 ? ItemData::getInstance().getEquipByEquipKey(key) : nullptr;
}

std::vector<Ref<EquipDataUnit>> candidatesFor(const HeroData& card, int slot) {
  std::vector<Ref<EquipDataUnit>> pieces;
  std::ranges::copy_if(ItemData::getInstance().getEquipArr(), std::back_inserter(pieces),
                       [&](const auto& piece) { return isCandidate(card, slot, *piece); });
  // Pieces of equal power keep the bag's order, which settles which one is in front; isWanted
  // relies on that.
  std::ranges::stable_sort(pieces, std::greater(),
                           [](const auto& piece) { return powerOf(piece.get()); });
  return pieces;
}

bool hasBetterPiece(const HeroData& card, int slot) {
  const int worn = powerOf(wornPiece(card, slot));
  // Pieces of the very highest level light no point.
  const int level = std::min(card.heroLevel, KP_MAX_LEVEL - 1);
  return std::ranges::any_of(ItemData::getInstance().getEquipArr(), [&](const auto& piece) {
    // The cheap comparisons come first, so that most pieces are dropped before isCandidate looks
    // into the tables.
    return piece->equip_level <= level && powerOf(piece.get()) > worn &&
           isCandidate(card, slot, *piece);
  });
}

// Compares addresses, so the argument must be the record that the bag holds; a copy would not be
// found. Of two equally strong pieces only the first in the bag is wanted. A piece above the
// card's level can be wanted too.
bool isWanted(const EquipDataUnit& piece) {
  const int slot = piece.item_type;
  return std::ranges::any_of(CardDataManager::sharedManager().usable(), [&](const auto& card) {
    if (!isCandidate(*card, slot, piece) || powerOf(&piece) <= powerOf(wornPiece(*card, slot))) {
      return false;
    }
    const auto held = candidatesFor(*card, slot);  // without one that has just been melted
    return !held.empty() && held.front() == &piece;
  });
}

// --- red points ---

bool canGainLevel(const HeroData& card) {
  GameTables& tables = GameData::getInstance();
  int64_t held = 0;
  for (const int potion : kPotions) {
    // Widened before the multiplication, not after it, or the product could overflow an int.
    held += int64_t{ownedAmount(potion)} * experienceOfPotion(tables, potion);
  }
  const int level = card.heroLevel, teamLevel = GameRole::getRole().teamLevel;
  // Only a whole level counts: potions that merely fill part of the bar light nothing.
  return card.getCardIsActivate() &&
         predictLevel(tables, level, card.JingYan, held, teamLevel).level > level;
}

bool checkEquipRedTips(const HeroData& card) {
  for (int slot = ITEM_TYPE_WEAPON; slot <= ITEM_TYPE_NECKLACE; ++slot) {
    if (hasBetterPiece(card, slot)) return true;
  }
  return false;
}

// One material to absorb is enough for a yes, even while others are missing. Otherwise all must be
// absorbed, and wakan, souls and element level must suffice: Absorbed and Held say yes at once,
// Absorbed and Missing say no whatever the role owns. An empty list of materials counts as
// complete.
bool isCardCanUpgrade(const HeroData& card) {
  if (!card.getCardIsActivate()) return false;
  const auto needs = rankNeeds(GameData::getInstance(), card.getObjectId(), card.XianJie);
  if (!needs) return false;
  bool complete = true;
  for (const int material : needs->materials) {
    const MaterialState state = materialState(card, material);
    if (state == MaterialState::Held || state == MaterialState::Makeable) return true;
    complete = complete && state == MaterialState::Absorbed;
  }
  return complete && GameRole::getRole().lingli >= needs->wakan &&
         card.yuanShenShuMu >= needs->souls && card.wuXingDengJi >= needs->elementLevel;
}

bool isCardCanUpgradeSkill(const HeroData& card) {
  const GameRole& role = GameRole::getRole();
  // Bounded by the card's own list as well, which may hold fewer skills than can be raised.
  for (int slot = 0; slot < kRaisableSkills && slot < std::ssize(card.skills); ++slot) {
    const SkillPress press{slot, card.skills[static_cast<size_t>(slot)].level, card.heroLevel,
                           role.curJnPoint, role.jinqian};
    if (skillRefusal(GameData::getInstance(), press) == SkillRefusal::None) return true;
  }
  return false;
}

bool isCardCanActivate(const HeroData& card) {
  return !card.getCardIsActivate() && card.yuanShenShuMu >= card.activate_num;
}

}  // namespace plorx
