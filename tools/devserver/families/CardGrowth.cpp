// What a player can ask for one of his cards.
#include "player/CardGrowth.h"

#include <map>

#include "cardmaker/CardMaker.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Equipment.h"
#include "devserver/families/Guide.h"
#include "devserver/Family.h"
#include "msgcard.pb.h"
#include "msgequip.pb.h"
#include "player/CardData.h"
#include "tables/columns/Cards.h"
#include "tables/columns/Units.h"
#include "tables/ForceType.h"

namespace plorx::devserver {
namespace {

using namespace errorcodes;
constexpr int kNoSuchCard = 320, kActiveAlready = 321, kAtTeamLevel = 325, kSkillAtCap = 326,
              kNotTheMainCard = 327, kNoSuchPiece = 340, kCannotWear = 341, kWorn = 342,
              kHighestRank = 1010, kMaterialLess = 1015, kTrainingComplete = 1028;
// In gold; the preview shows it and the rebirth takes it.
constexpr int kRebirthPrice = 50;

// Refuses an entry that only holds souls, as ownedCard gives null for it. need does not return
// when it fails, so the pointer can be followed.
MsgCardUnit& cardOf(Visit& visit, int id) {
  MsgCardUnit* card = ownedCard(visit, id);
  need(card, kNoSuchCard);
  return *card;
}

// Remade first and copied second; the other way round the answer would carry the values from
// before the change.
void tell(Visit& visit, MsgCardUnit& card, MsgAnsCard& answer) {
  remakeCard(visit, card);
  *answer.add_card_list() = card;
}

// The souls pay, and give() hands the card over through addCard in Cards.cpp, which marks the
// entry as owned. Only after that can cardOf find it for the answer.
void activate(Visit& visit, const MsgReqCard& request, MsgAnsCard& answer) {
  const int id = request.card_id();
  need(contains(allHeroes(visit.tables()), id), kNoSuchCard);
  need(!ownedCard(visit, id), kActiveAlready);
  const Row unit = visit.tables().getKapaiJiChuCSVFile().getRowDataByKey(id);
  need(unit.whole(KPJC_JiHuoSuoXu) > 0, kNoSuchCard);
  visit.take(unit.whole(KPJC_LingHunShiDaoJuId), unit.whole(KPJC_JiHuoSuoXu));
  visit.give(id, 1);
  tell(visit, cardOf(visit, id), answer);
}

// One request can feed several cards. The potions of a meal are added up first and turned into
// levels in one step, with the team's level as the bound.
void feed(Visit& visit, const MsgReqCard& request, MsgAnsCard& answer) {
  for (const MsgCardLevelUp& meal : request.level_list()) {
    MsgCardUnit& card = cardOf(visit, meal.card_id());
    const auto after = [&](int64_t added) {
      return predictLevel(visit.tables(), card.level(), card.exp(), added,
                          visit.role().team_level());
    };
    // Adding nothing tells whether the card is full already, before a potion is taken.
    need(!after(0).full, kAtTeamLevel);
    int64_t added = 0;
    for (const MsgItemUnit& potion : meal.item_list()) {
      need(contains(kPotions, potion.item_id()) && potion.item_num() > 0, RET_INVALID_PARAM);
      visit.take(potion.item_id(), potion.item_num());
      // In 64 bits, as a number from the request times a potion's worth can exceed an int.
      added += int64_t{potion.item_num()} * experienceOfPotion(visit.tables(), potion.item_id());
    }
    const LevelState reached = after(added);
    // The deed counts levels, not meals: from 10 to 13 it gets 3. After set_level the difference
    // would be 0.
    if (reached.level > card.level()) visit.did(deed::cardLevelled, reached.level - card.level());
    card.set_level(reached.level);
    card.set_exp(reached.exp);
    tell(visit, card, answer);
  }
  visit.push(Push::bag);
}

void changeEquipment(Visit& visit, const MsgReqCard& request, MsgAnsCard& answer) {
  MsgCardUnit& card = cardOf(visit, request.card_id());
  // May be null; the options that wear or take off everything do not look at it.
  MsgEquipUnit* piece = pieceOf(visit, request.equip_key());
  switch (request.opt()) {
    case CardData::EQUIP_ALL:
      wearBest(visit, card);
      break;
    case CardData::UNEQUIP_ALL:
      takeOffAll(visit, card);
      break;
    case CardData::PUT_ON:
      need(piece, kNoSuchPiece);
      need(!piece->is_puton(), kWorn);
      need(canWear(visit.tables(), card.id(), card.level(), piece->cfg_id()), kCannotWear);
      wear(visit, card, *piece);
      break;
    // TAKE_OFF. The piece must be on this very card, or its slot would be emptied of a different
    // one.
    default:
      need(piece && contains(card.equip_list(), piece->key_id()), kNoSuchPiece);
      takeOff(visit, card, visit.typeOf(piece->cfg_id()));
  }
  tell(visit, card, answer);
  visit.push(Push::equipment);
}

RankNeeds needsOf(Visit& visit, const MsgCardUnit& card) {
  const auto needs = rankNeeds(visit.tables(), card.id(), card.stage());
  need(needs.has_value(), kHighestRank);
  return *needs;
}

void absorb(Visit& visit, const MsgReqCard& request, MsgAnsCard& answer) {
  MsgCardUnit& card = cardOf(visit, request.card_id());
  const int material = request.item_id();
  // A rank can ask for one material several times, so numbers are compared: with two wanted and
  // one absorbed, 2 > 1 lets it in; next time 2 > 2 does not.
  need(std::ranges::count(needsOf(visit, card).materials, material) >
           std::ranges::count(card.sorb_list(), material),
       RET_INVALID_PARAM);
  visit.take(material, 1, kMaterialLess);
  card.add_sorb_list(material);
  tell(visit, card, answer);
  // A quarter of the gap to the next rank's power for each absorbed material: a gap of 400 and two
  // materials give 400 * 2 / 4 = 200. It follows tell so that it reads the remade card.
  answer.set_temp_fighting((card.next_stage_fighting() - card.fighting()) * card.sorb_list_size() /
                           4);
}

void raiseRank(Visit& visit, const MsgReqCard& request, MsgAnsCard& answer) {
  MsgCardUnit& card = cardOf(visit, request.card_id());
  const RankNeeds needs = needsOf(visit, card);
  // The number alone is enough, because absorb lets in nothing that the rank does not still lack.
  need(card.sorb_list_size() >= std::ssize(needs.materials), kMaterialLess);
  visit.take(kWakan, needs.wakan, ERROR_CARD_STAGE_UP_LESS_WAKAN);
  visit.take(needs.soulItem, needs.souls, ERROR_CARD_STAGE_UP_LESS_SOUL);
  need(card.element_level() >= needs.elementLevel, ERROR_CARD_STAGE_UP_ELEMENT_LEVEL);
  *answer.mutable_add_attr_list() = card.next_attr_list();
  // The gain had to be copied before this point, while it still belongs to the old rank. The next
  // rank begins with nothing absorbed.
  card.clear_sorb_list();
  card.set_stage(card.stage() + 1);
  visit.did(deed::cardRanked);
  tell(visit, card, answer);
}

// The number of steps done, and so the index of the next one: train pays for that index, spentOn
// adds up those below it.
int indexOf(const MsgCardUnit& card) {
  return trainingIndex(card.element_level(), card.element_sub_level());
}

void train(Visit& visit, const MsgReqCard& request, MsgAnsCard& answer) {
  MsgCardUnit& card = cardOf(visit, request.card_id());
  const int index = indexOf(card);
  const auto cost = trainingCost(visit.tables(), card.id(), index, card.lucky_value());
  need(cost.has_value(), kTrainingComplete);
  visit.take(cost->stoneItem, cost->stones);
  // The index becomes level and step again, both from 1: index 0 gives level 1, step 1, and index
  // kTrainingSteps gives level 2, step 1.
  card.set_element_level(index / kTrainingSteps + 1);
  card.set_element_sub_level(index % kTrainingSteps + 1);
  card.set_lucky_value(0);
  tell(visit, card, answer);
}

void raiseSkill(Visit& visit, MsgCardUnit& card, int slot) {
  MsgSkillUnit& skill = *card.mutable_skill_list(slot);
  switch (skillRefusal(visit.tables(), {slot, skill.level(), card.level(),
                                        visit.amount(kSkillPoints), visit.amount(kSilver)})) {
    // refuse does not return, so these cases need no break.
    case SkillRefusal::AtCap:
      refuse(kSkillAtCap);
    case SkillRefusal::Locked:
    case SkillRefusal::CardTooLow:
    case SkillRefusal::AtCardLevel:
      refuse(ERROR_CARD_LEVEL_LIMIT_SKILL_LVL);
    default:  // the ledger refuses what is short
      visit.take({{kSkillPoints, 1}, {kSilver, *skillCost(visit.tables(), slot, skill.level())}});
  }
  skill.set_level(skill.level() + 1);
  visit.did(deed::skillRaised);
}

void raiseSkills(Visit& visit, const MsgReqCard& request, MsgAnsCard& answer) {
  need(request.skill_list_size() > 0, RET_INVALID_PARAM);
  MsgCardUnit& card = cardOf(visit, request.skill_list(0).card_id());
  for (const MsgCardSkillUp& wish : request.skill_list()) {
    const auto& skills = card.skill_list();
    // An unknown id gives the size of the list, which the check below refuses along with the
    // skills that cannot be raised. The check also holds all wishes to the first one's card, the
    // only one told.
    const auto slot =
        std::ranges::find(skills, wish.skill_id(), &MsgSkillUnit::id) - skills.begin();
    need(wish.card_id() == card.id() && slot < std::min(kRaisableSkills, skills.size()),
         RET_INVALID_PARAM);
    // Point by point, since each level has its own price: three points on a skill of level 4 pay
    // for 4, 5 and 6.
    for (int i = 0; i < wish.point_num(); ++i) raiseSkill(visit, card, static_cast<int>(slot));
  }
  tell(visit, card, answer);
  visit.push(Push::role);
}

// What the tables say that the card has cost, its experience as potions.
Items spentOn(Visit& visit, const MsgCardUnit& card) {
  GameTables& tables = visit.tables();
  std::map<int, int> spent;
  int experience =
      card.exp() +
      tables.getJingYanBiaoCSVFile().getRowDataByKey(card.level() - 1).whole(JYB_KapaiZongJingYan);
  // From the last potion to the first, each takes what fits and leaves the rest. Were they worth
  // 1000, 100 and 10, 1257 would become 1, 2 and 5, and the 7 left over would be lost.
  for (auto potion = kPotions.rbegin(); potion != kPotions.rend(); ++potion) {
    const int each = experienceOfPotion(tables, *potion);
    spent[*potion] = experience / each;
    experience %= each;
  }
  // A card of rank 4 has paid the needs of ranks 1, 2 and 3; what it has absorbed for the next is
  // added below.
  for (int rank = 1; rank < card.stage(); ++rank) {
    const RankNeeds needs = *rankNeeds(tables, card.id(), rank);
    for (const int material : needs.materials) ++spent[material];
    spent[kWakan] += needs.wakan;
    spent[needs.soulItem] += needs.souls;
  }
  for (const int material : card.sorb_list()) ++spent[material];
  // At the price without luck, whatever was paid in truth.
  for (int index = 0; index < indexOf(card); ++index) {
    const TrainingCost cost = *trainingCost(tables, card.id(), index, 0);
    spent[cost.stoneItem] += cost.stones;
  }
  // Only the silver comes back, not the skill points.
  for (int slot = 0; slot < std::min(kRaisableSkills, card.skill_list_size()); ++slot) {
    for (int level = 1; level < card.skill_list(slot).level(); ++level) {
      spent[kSilver] += skillCost(tables, slot, level).value_or(0);
    }
  }
  // Potions leave zeros in the map. Without them the list is empty for a card that has not grown,
  // and rebirth relies on that.
  Items items;
  for (const auto& [item, count] : spent) {
    if (count > 0) items.push_back({item, count});
  }
  return items;
}

void rebirth(Visit& visit, const MsgReqCard& request, MsgAnsCard& answer) {
  MsgCardUnit& card = cardOf(visit, request.card_id());
  // Both references lead into the same list, so equal addresses mean the same card.
  need(&card != &mainCard(visit), kNotTheMainCard);
  // Before forgetGrowth, which wipes the levels that this is read from.
  const Items spent = spentOn(visit, card);
  if (request.opt() == CardData::REBIRTH_PREVIEW) {
    answer.set_recover_gold(kRebirthPrice);
    return visit.show(spent, answer.mutable_item_list());
  }
  need(!spent.empty(), RET_INVALID_PARAM);
  visit.take(kGold, kRebirthPrice);
  takeOffAll(visit, card);
  forgetGrowth(card);
  visit.give(spent);
  tell(visit, card, answer);
}

void orderRank(Visit& visit, Rules::Arguments wish) {
  const int rank = wish[1];
  need(rank >= 1 && rank <= visit.tables().getJueSeXianJieCSVFile().getRows(), RET_SYS_GM_PAPA);
  MsgCardUnit& card = cardOf(visit, wish[0]);
  const auto needs = rankNeeds(visit.tables(), card.id(), rank - 1);
  card.set_stage(rank);
  // Training is lifted to what the step into this rank asks for and is not lowered: a card at 5
  // stays at 5 when 3 is needed.
  card.set_element_level(std::max(card.element_level(), needs ? needs->elementLevel : 1));
  card.clear_sorb_list();
  remakeCard(visit, card);
}

// What a guide is about is there when it begins, whatever the stages have dropped.
void provideForGuide(Visit& visit) {
  const int guide = currentGuide(visit);
  Items wanted;
  if (guide == ForceType_wearEquip) {
    constexpr int kWearer = 9012;
    for (int slot = ITEM_TYPE_WEAPON; slot <= ITEM_TYPE_NECKLACE; ++slot) {
      wanted.push_back({defaultPiece(visit.tables(), kWearer, slot), 1});
    }
  }
  if (guide == ForceType_strengthEquip) {
    const int own = defaultPiece(visit.tables(), mainCard(visit).id(), ITEM_TYPE_WEAPON);
    wanted = {{own, 1}, {kSilver, 3500}};
  }
  if (guide == ForceType_cardgrow) wanted = {{kPotions.front(), 1}};
  // The number holds the last guide provided for, so settling again during the same guide gives
  // nothing more. A guide that wants nothing leaves the number as it is, because the test for
  // empty comes first.
  if (wanted.empty() || std::exchange(visit.number("cards.guideProvided"), guide) == guide) return;
  // Only what is missing: of 3500 silver, one who has 3000 gets 500 and one who has 4000 gets 0.
  for (const auto& [item, count] : wanted)
    visit.give(item, std::max(0, count - visit.amount(item)));
}

}  // namespace

void addCardGrowth(Rules& rules) {
  rules.answer(msgType_Card, {CardData::ACTIVATE}, activate);
  rules.answer(msgType_Card, {CardData::LEVEL_UP}, feed);
  // changeEquipment takes every option but the first three as taking off; another one added here
  // needs its own case there.
  rules.answer(msgType_Card,
               {CardData::EQUIP_ALL, CardData::UNEQUIP_ALL, CardData::PUT_ON, CardData::TAKE_OFF},
               changeEquipment);
  rules.answer(msgType_Card, {CardData::ABSORB}, absorb);
  rules.answer(msgType_Card, {CardData::STAGE_UP}, raiseRank);
  rules.answer(msgType_Card, {CardData::TRAIN_ELEMENT}, train);
  rules.answer(msgType_Card, {CardData::SKILL_UP}, raiseSkills);
  rules.answer(msgType_Card, {CardData::REBIRTH_PREVIEW, CardData::REBIRTH}, rebirth);
  rules.order(msgType_Card, {"卡牌,仙阶    设定卡牌的仙阶，24为最高", 2, orderRank});
  rules.on<Settling>(provideForGuide);
}

}  // namespace plorx::devserver
