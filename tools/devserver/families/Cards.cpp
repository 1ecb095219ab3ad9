#include "devserver/families/Cards.h"

#include "cardmaker/CardMaker.h"
#include "devserver/families/Bag.h"
#include "devserver/families/Role.h"
#include "devserver/Family.h"
#include "msgcard.pb.h"
#include "msgtrump.pb.h"
#include "tables/columns/Units.h"

namespace plorx::devserver {
namespace {

enum Status { normal, fresh, activatable, notActivated };
constexpr int kLastMainCard = 10, kFirstHero = 9001, kFirstMonster = 10000;
constexpr int kNoSuchCard = 320, kSoulsLess = 322, kNotTheMainCard = 327;

auto& cardsOf(Visit& visit) { return *visit.state<MsgAnsCard>().mutable_card_list(); }
Row unitOf(Visit& visit, int id) {
  return visit.tables().getKapaiJiChuCSVFile().getRowDataByKey(id);
}
int mainCardId(Visit& visit) { return mainCardOf(visit.role().element(), visit.role().is_male()); }
bool isOwned(const MsgCardUnit& card) { return card.status() < activatable; }

int experienceToLeave(Visit& visit, int level) {
  return visit.tables().getJingYanBiaoCSVFile().getRowDataByKey(level).whole(1);
}

// The card's entry, made when it is first needed: the souls of one that is not owned stand there.
MsgCardUnit& entryOf(Visit& visit, int id) {
  if (MsgCardUnit* card = findIn(cardsOf(visit), &MsgCardUnit::id, id)) return *card;
  MsgCardUnit& card = *cardsOf(visit).Add() = makeCard(visit.tables(), id, 1);
  card.set_role_gid(visit.gid());
  card.set_status(notActivated);
  remakeCard(visit, card);
  return card;
}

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
    countSouls(visit, entryOf(visit, id));
  }
}

// One that he owns already becomes souls.
void addCard(Visit& visit, int id, int count) {
  const bool main = id <= kLastMainCard;
  need(!main || (count > 0 && id == mainCardId(visit)), kNotTheMainCard);
  MsgCardUnit& card = entryOf(visit, id);
  const int spare = isOwned(card) ? count : count - 1;
  if (count < 0 || !isOwned(card)) card.set_status(count < 0 ? notActivated : normal);
  countSouls(visit, card);
  if (spare <= 0) return;
  const Row unit = unitOf(visit, id);
  visit.give(unit.whole(KPJC_LingHunShiDaoJuId),
             std::min(spare, 9999) * unit.whole(KPJC_KaPaiZhuanHuanLingHunShi));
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

// Forty heroes, the first ones at his own level; souls of three more, enough for one of them.
void collectCards(Visit& visit) {
  constexpr int kOwned = 40, kBest = 8;
  const std::vector<int> heroes = allHeroes(visit.tables());
  for (int i = 0; i < kOwned; ++i) visit.give(heroes.at(i), 1);
  int place = 0;
  for (MsgCardUnit& card : cardsOf(visit)) {
    card.set_level(std::max(1, kVeteranLevel - 2 * std::max(0, ++place - kBest)));
    remakeCard(visit, card);
  }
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

std::vector<int> allHeroes(GameTables& tables) {
  std::vector<int> heroes;
  for (int id = kFirstHero; isCard(tables, id); ++id) heroes.push_back(id);
  return heroes;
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
  std::ranges::stable_sort(cards, std::greater(), &MsgCardUnit::fighting);
  cards.resize(std::min(most, cards.size()));
  return cards;
}

void remakeCard(Visit& visit, MsgCardUnit& card) {
  const MsgCardUnit made = makeCard(visit.tables(), card.id(), card.level());
  *card.mutable_attr_list() = made.attr_list();
  card.set_fighting(made.fighting());
  card.set_level_exp(experienceToLeave(visit, card.level()));
}

void gainCardExperience(Visit& visit, MsgCardUnit& card, int experience) {
  const int top = card.id() == mainCard(visit).id()
                      ? visit.role().team_level()
                      : std::min(visit.role().team_level(), mainCard(visit).level());
  int left = card.exp() + experience;
  while (card.level() < top && left > experienceToLeave(visit, card.level())) {
    left -= experienceToLeave(visit, card.level());
    card.set_level(card.level() + 1);
  }
  card.set_exp(std::min(left, experienceToLeave(visit, card.level())));
  remakeCard(visit, card);
}

void addCards(Rules& rules) {
  rules.keepType(ITEM_TYPE_CARD, {[](Visit& visit, int id) { return ownedCard(visit, id) ? 1 : 0; },
                                  addCard, kNoSuchCard});
  rules.keepType(ITEM_TYPE_YUANSHEN, bagKeeper(kSoulsLess));
  rules.on<ItemChanged>(soulsChanged);
  rules.on<Settling>(sumPower);
  rules.on<NewRole>([](Visit& visit) { visit.give(mainCardId(visit), 1); });
  rules.on<VeteranOwns>(collectCards);
}

}  // namespace plorx::devserver
