/*
 * Keeps the player's cards in one list, where cards he does not own stand too, with the souls
 * gathered for them. A card that is given goes through addCard, which makes it owned or turns it
 * into souls; a change of souls comes back as an event and updates the count and status. Growth
 * and equipment only alter fields, and remakeCard then works out the values from them, so it has
 * to follow each such change. At settling, worn pieces are checked against the equipment and the
 * total power is summed up.
 */
#include "devserver/families/Cards.h"

#include <climits>

#include "cardmaker/CardMaker.h"
#include "devserver/families/Bag.h"
#include "devserver/families/Equipment.h"
#include "devserver/families/Role.h"
#include "devserver/Family.h"
#include "msgcard.pb.h"
#include "msgequip.pb.h"
#include "msgtrump.pb.h"
#include "player/CardGrowth.h"
#include "tables/columns/Units.h"

namespace plorx::devserver {
namespace {

// The order matters: isOwned takes everything below activatable as owned, so a new status must go
// on the right side of it.
enum Status { normal, fresh, activatable, notActivated };
constexpr int kLastMainCard = 10, kFirstHero = 9001, kFirstMonster = 10000;
constexpr int kNoSuchCard = 320, kSoulsLess = 322, kNotTheMainCard = 327;

auto& cardsOf(Visit& visit) { return *visit.state<MsgAnsCard>().mutable_card_list(); }
Row unitOf(Visit& visit, int id) {
  return visit.tables().getKapaiJiChuCSVFile().getRowDataByKey(id);
}
// Follows the role's element at once, so after a change of element the list still has the old id
// until replaceMainCard has run.
int mainCardId(Visit& visit) { return mainCardOf(visit.role().element(), visit.role().is_male()); }
bool isOwned(const MsgCardUnit& card) { return card.status() < activatable; }

// Slots are item types from weapon to necklace, and 0 stands for an empty one. A new card's list
// may be shorter, so it is filled with zeros before at() is used.
int& keyIn(MsgCardUnit& card, int slot) {
  card.mutable_equip_list()->Resize(ITEM_TYPE_NECKLACE, 0);
  return card.mutable_equip_list()->at(slot - ITEM_TYPE_WEAPON);
}

int experienceToLeave(Visit& visit, int level) {
  return visit.tables().getJingYanBiaoCSVFile().getRowDataByKey(level).whole(1);
}

// The card's entry, made when it is first needed: the souls of one that is not owned stand there.
MsgCardUnit& entryOf(Visit& visit, int id) {
  if (MsgCardUnit* card = findIn(cardsOf(visit), &MsgCardUnit::id, id)) return *card;
  MsgCardUnit& card = *cardsOf(visit).Add() = makeCard(visit.tables(), id, 1);
  card.set_role_gid(visit.gid());
  // Set before remaking, so that remakeCard treats the card as not owned and raises no CardRemade.
  card.set_status(notActivated);
  remakeCard(visit, card);
  return card;
}

// The bag has the true number and the card a copy of it. For a card not owned the copy decides the
// status: with 80 needed, 80 make it activatable and 79 do not.
void countSouls(Visit& visit, MsgCardUnit& card) {
  const Row unit = unitOf(visit, card.id());
  card.set_soul(visit.amount(unit.whole(KPJC_LingHunShiDaoJuId)));
  if (isOwned(card)) return;
  card.set_status(card.soul() >= unit.whole(KPJC_JiHuoSuoXu) ? activatable : notActivated);
}

void soulsChanged(Visit& visit, const ItemChanged& souls) {
  if (souls.type != ITEM_TYPE_YUANSHEN) return;
  std::vector<int> cards = allHeroes(visit.tables());
  cards.push_back(mainCardId(visit));
  for (const int id : cards) {
    if (unitOf(visit, id).whole(KPJC_LingHunShiDaoJuId) != souls.item) continue;
    // entryOf makes the entry if these are the first souls for the card.
    countSouls(visit, entryOf(visit, id));
  }
}

// One that he owns already becomes souls.
void addCard(Visit& visit, int id, int count) {
  const bool main = id <= kLastMainCard;
  // Of the main cards only the role's present one can be added, and none can be taken away.
  need(!main || (count > 0 && id == mainCardId(visit)), kNotTheMainCard);
  MsgCardUnit& card = entryOf(visit, id);
  // Worked out before the status changes. Three of a card he lacks are one card and two spare; of
  // one he owns, all three are spare.
  const int spare = isOwned(card) ? count : count - 1;
  if (count < 0 || !isOwned(card)) {
    card.set_status(count < 0 ? notActivated : normal);
    takeOffAll(visit, card);
    remakeCard(visit, card);
  }
  // After the status is set, as a card taken away may still have souls enough to be activatable.
  countSouls(visit, card);
  if (spare <= 0) return;
  const Row unit = unitOf(visit, id);
  // The limit on the spare ones bounds the product. The souls given here come back through
  // soulsChanged, which counts them again.
  visit.give(unit.whole(KPJC_LingHunShiDaoJuId),
             std::min(spare, 9999) * unit.whole(KPJC_KaPaiZhuanHuanLingHunShi));
}

void followPieces(Visit& visit) {
  if (!visit.player.before("Equip")) return;
  for (MsgCardUnit& card : cardsOf(visit)) {
    // Nothing worn, or no list yet: there is nothing to follow.
    if (std::ranges::count(card.equip_list(), 0) == card.equip_list_size()) continue;
    for (int slot = ITEM_TYPE_WEAPON; slot <= ITEM_TYPE_NECKLACE; ++slot) {
      const MsgEquipUnit* piece = pieceOf(visit, keyIn(card, slot));
      // A piece that is gone, was taken off or asks for more than the card has leaves its slot.
      // The card is remade even if all stay, because a piece may have changed its values.
      const bool stays = piece && piece->is_puton() &&
                         canWear(visit.tables(), card.id(), card.level(), piece->cfg_id());
      if (!stays) takeOff(visit, card, slot);
    }
    remakeCard(visit, card);
  }
}

void sumPower(Visit& visit) {
  if (!visit.player.before("Card") && !visit.player.before("Trump")) return;
  int power = 0;
  for (const MsgCardUnit& card : cardsOf(visit)) power += isOwned(card) ? card.fighting() : 0;
  for (const MsgTrumpUnit& treasure : visit.state<MsgAnsTrump>().trump_info().trump_list()) {
    power += treasure.is_active() ? treasure.fighting() : 0;
  }
  visit.role().set_total_fight(power);
}

// Forty heroes, the first ones grown as far as his own level allows; souls of three more, enough
// for one of them.
void collectCards(Visit& visit) {
  constexpr int kOwned = 40, kBest = 8;
  const std::vector<int> heroes = allHeroes(visit.tables());
  // at() throws if there are fewer heroes than the 43 used here and below.
  for (int i = 0; i < kOwned; ++i) visit.give(heroes.at(i), 1);
  constexpr int kRanks[kBest] = {12, 12, 12, 11, 11, 8, 5, 4};
  int place = 0;
  for (MsgCardUnit& card : cardsOf(visit)) {
    if (place < kBest) card.set_stage(kRanks[place]);
    // place counts from 0 above this line and from 1 below it. The first eight cards get
    // kVeteranLevel, the ninth 2 less, the tenth 4 less, down to 1 at the least.
    card.set_level(std::max(1, kVeteranLevel - 2 * std::max(0, ++place - kBest)));
    const auto needs = rankNeeds(visit.tables(), card.id(), card.stage() - 1);
    card.set_element_level(needs ? needs->elementLevel : 1);
    for (int slot = 0; slot < kRaisableSkills; ++slot) {
      // At level 60 a skill that lags by 20 gets 60 - 20 - 10 = 30.
      const int level = card.level() - skillLag(visit.tables(), slot) - 10;
      card.mutable_skill_list(slot)->set_level(std::max(1, level));
    }
    for (int slot = ITEM_TYPE_WEAPON; place <= kBest && slot <= ITEM_TYPE_NECKLACE; ++slot) {
      const int plain = defaultPiece(visit.tables(), card.id(), slot);
      wear(visit, card, addPiece(visit, pieceOfLevel(visit.tables(), plain, card.level())));
    }
    remakeCard(visit, card);
  }
  // After the loop, which would otherwise grow these entries as well. The parts are whole, a half
  // and a third: of 80 souls 80, 40 and 26.
  for (int i = 0; i < 3; ++i) {
    const Row unit = unitOf(visit, heroes.at(kOwned + i));
    visit.give(unit.whole(KPJC_LingHunShiDaoJuId), unit.whole(KPJC_JiHuoSuoXu) / (i + 1));
  }
}

}  // namespace

bool isCard(GameTables& tables, int unit) {
  const bool inRange = unit <= kLastMainCard || (unit >= kFirstHero && unit < kFirstMonster);
  return inRange && tables.getKapaiJiChuCSVFile().getRowDataByKey(unit);
}

int herbGrade(Visit& visit) {
  constexpr int kLevelsOfAGrade = 7;
  // Level 8 gives 21 / 7 = 3; from level 71 on it stays at 12.
  return std::min((visit.role().team_level() + 13) / kLevelsOfAGrade, kHerbGrades);
}

MsgCardUnit* ownedCard(Visit& visit, int id) {
  MsgCardUnit* card = findIn(cardsOf(visit), &MsgCardUnit::id, id);
  return card && isOwned(*card) ? card : nullptr;
}

MsgCardUnit& mainCard(Visit& visit) { return entryOf(visit, mainCardId(visit)); }

std::vector<const MsgCardUnit*> strongestCards(Visit& visit, size_t most) {
  std::vector<const MsgCardUnit*> cards;
  for (const MsgCardUnit& card : cardsOf(visit)) {
    if (isOwned(card)) cards.push_back(&card);
  }
  // Stable, so cards of equal power keep the order of the list.
  std::ranges::stable_sort(cards, std::greater(), &MsgCardUnit::fighting);
  cards.resize(std::min(most, cards.size()));
  return cards;
}

void remakeCard(Visit& visit, MsgCardUnit& card) {
  GameTables& tables = visit.tables();
  Gains gains;
  for (const int key : card.equip_list()) {
    if (const MsgEquipUnit* piece = key > 0 ? pieceOf(visit, key) : nullptr) {
      addGainsOf(tables, *piece, gains);
    }
  }
  // The listeners add to the same gains by reference, so this must come before growCard uses them.
  if (isOwned(card)) visit.raise(CardRemade{card.id(), gains});
  growCard(tables, card, gains);

  const int index = trainingIndex(card.element_level(), card.element_sub_level());
  const auto training = trainingCost(tables, card.id(), index, 0);
  // Zero once there is no further step to train.
  card.set_lucky_limit(training ? training->luck : 0);
  // Whether its level allows it: points and silver come and go without a word about the card.
  for (int slot = 0; slot < std::min(kRaisableSkills, card.skill_list_size()); ++slot) {
    MsgSkillUnit& skill = *card.mutable_skill_list(slot);
    // One point and INT_MAX silver are passed as if he had plenty, which leaves only the refusals
    // about levels and the cap.
    skill.set_up_flag(skillRefusal(tables, {slot, skill.level(), card.level(), 1, INT_MAX}) ==
                      SkillRefusal::None);
  }
}

void remakeAllCards(Visit& visit) {
  for (MsgCardUnit& card : cardsOf(visit)) remakeCard(visit, card);
}

// Pieces, souls and status stay. The values are those of the old growth until the caller remakes
// the card.
void forgetGrowth(MsgCardUnit& card) {
  card.set_level(1);
  card.set_exp(0);
  card.set_stage(1);
  card.clear_sorb_list();
  card.set_element_level(1);
  card.set_element_sub_level(0);
  card.set_lucky_value(0);
  for (MsgSkillUnit& skill : *card.mutable_skill_list()) skill.set_level(1);
}

// Needs the old id because mainCardId gives the new one by now. The entry is renamed in place,
// which is how level, rank and training pass over.
void replaceMainCard(Visit& visit, int oldId) {
  MsgCardUnit& card = entryOf(visit, oldId);
  takeOffAll(visit, card);
  card.set_id(mainCardId(visit));
  const Row unit = unitOf(visit, card.id());
  for (int slot = 0; slot < card.skill_list_size(); ++slot) {
    card.mutable_skill_list(slot)->set_id(unit.whole(KPJC_JNId1 + slot));
  }
  // Another element takes other materials.
  for (const int material : card.sorb_list()) visit.give(material, 1);
  card.clear_sorb_list();
  remakeCard(visit, card);
  // Last, so that listeners find the new card complete.
  visit.raise(MainCardChanged{oldId, card.id()});
}

// Ties both ends: the piece keeps its wearer's id, the card the piece's key. The piece must not be
// on another card, whose key would remain; the callers look for that first.
void wear(Visit& visit, MsgCardUnit& card, MsgEquipUnit& piece) {
  const int slot = visit.typeOf(piece.cfg_id());
  takeOff(visit, card, slot);
  piece.set_is_puton(card.id());
  keyIn(card, slot) = piece.key_id();
}

void wearBest(Visit& visit, MsgCardUnit& card) {
  for (MsgEquipUnit& piece :
       *visit.state<MsgAnsEquip>().mutable_equip_list()->mutable_equip_info()) {
    if (piece.is_puton() || !canWear(visit.tables(), card.id(), card.level(), piece.cfg_id())) {
      continue;
    }
    const MsgEquipUnit* worn = pieceOf(visit, keyIn(card, visit.typeOf(piece.cfg_id())));
    // One pass keeps the best so far: powers of 10, 30 and 20 for a slot put on the first, then
    // the second, and leave it. Equal power changes nothing.
    if (!worn || piece.element_fighting() > worn->element_fighting()) wear(visit, card, piece);
  }
}

void takeOff(Visit& visit, MsgCardUnit& card, int slot) {
  const int key = std::exchange(keyIn(card, slot), 0);
  if (MsgEquipUnit* piece = key > 0 ? pieceOf(visit, key) : nullptr) piece->set_is_puton(0);
}

void takeOffAll(Visit& visit, MsgCardUnit& card) {
  for (int slot = ITEM_TYPE_WEAPON; slot <= ITEM_TYPE_NECKLACE; ++slot) takeOff(visit, card, slot);
}

void gainCardExperience(Visit& visit, MsgCardUnit& card, int experience) {
  const int top = card.id() == mainCard(visit).id()
                      ? visit.role().team_level()
                      : std::min(visit.role().team_level(), mainCard(visit).level());
  int left = card.exp() + experience;
  // More than the need, not just as much: with 100 needed, 100 stays as a full bar and 101 gives a
  // level and 1 left.
  while (card.level() < top && left > experienceToLeave(visit, card.level())) {
    left -= experienceToLeave(visit, card.level());
    card.set_level(card.level() + 1);
  }
  card.set_exp(std::min(left, experienceToLeave(visit, card.level())));
  remakeCard(visit, card);
}

void addCards(Rules& rules) {
  rules.tellState(msgType_Card, {1});
  // A card counts as an item of which he has one or none.
  rules.keepType(ITEM_TYPE_CARD, {[](Visit& visit, int id) { return ownedCard(visit, id) ? 1 : 0; },
                                  addCard, kNoSuchCard});
  rules.keepType(ITEM_TYPE_YUANSHEN, bagKeeper(kSoulsLess));
  rules.on<ItemChanged>(soulsChanged);
  rules.on<Settling>(followPieces);
  rules.on<Settling>(sumPower);
  // Not by give(): the ids of some main cards are those of items, too.
  rules.on<NewRole>([](Visit& visit) { addCard(visit, mainCardId(visit), 1); });
  rules.on<VeteranOwns>(collectCards);
}

}  // namespace plorx::devserver
