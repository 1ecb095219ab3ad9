// The misty mountain: fifteen players of the crowd, wounds that last on both sides, the hospital,
// and a shop for the coins.
#include "cardmaker/CardMaker.h"
#include "devserver/CardValues.h"
#include "devserver/Crowd.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Runes.h"
#include "devserver/families/Teams.h"
#include "devserver/families/Vip.h"
#include "devserver/Family.h"
#include "devserver/Stall.h"
#include "msgmountain.pb.h"
#include "tables/columns/Vip.h"

namespace plorx::devserver {
namespace {

enum Opt {
  kInfo = 1,
  kReset,
  kSetTeam,
  kResult,
  kTreat,
  kUnlock,
  kChallenge,
  kShop,
  kBuy,
  kRefreshShop,
  kOpenBox,
  kBuyBonus,
  kSweep
};
enum BoxState { kNotReached, kReady, kOpened };
// The stages are a multiple of the stages per box, so the last box stands at the last stage.
constexpr int kStages = 15, kStagesPerBox = 3;
constexpr int kSlots = 4, kSlotPrice = 50, kCooling = 30 * kMinute, kFreePercent = 30;
constexpr int kFreeTreatment = 1, kEmergencyPrice = 20;
constexpr int kVipForBonuses = 3, kBonusPrice = 30;
constexpr int kPotion = 22002, kRefiningStone = 22015;
constexpr int kSoldOut = 401, kBoxOpened = 504, kNoResetLeft = 505, kCoinsLess = 1360,
              kCardFallen = 1401;
constexpr int kInvalid = errorcodes::ERROR_PARAM_VALUE_INVALID;

// The first attribute is the one that the client names.
constexpr struct {
  // `twin` is raised by the same share. Health has none and carries 0.
  int attribute, twin, perMille;
} kBonuses[] = {{ENM_ATTR_PHY_ATK, ENM_ATTR_MAG_ATK, 100},
                {ENM_ATTR_PHY_DEF, ENM_ATTR_MAG_DEF, 125},
                {ENM_ATTR_HP, 0, 150}};

// What a reset begins anew.
struct Climb {
  // Copies nothing: the members refer to what the visit keeps, so a change through them is stored,
  // even through a const Climb. Both lists of wounds live in one kept message.
  explicit Climb(Visit& visit)
      : won(visit.number("mountain.won")),
        opponents(visit.list("mountain.opponents")),
        openedBoxes(visit.list("mountain.boxes")),
        bonuses(visit.list("mountain.bonuses")),
        wounds(*visit.kept<MsgBattleUnit>("mountain.wounds").mutable_matrix_hp_list()),
        enemyWounds(*visit.kept<MsgBattleUnit>("mountain.wounds").mutable_enemy_status_list()) {}

  // The stage that he faces next. With all fifteen won it is 16, where no opponent stands.
  int stage() const { return won + 1; }

  int& won;
  std::vector<int>&opponents, &openedBoxes, &bonuses;           // gids; stages; rows from 1
  google::protobuf::RepeatedPtrField<MsgMountainUnit>& wounds;  // as the last battle left them
  google::protobuf::RepeatedPtrField<MsgMouCardStatus>& enemyWounds;
};

// --- the player's side ---

MsgCardUnit withBonuses(Visit& visit, MsgCardUnit card) {
  // The card comes by value, so the bonuses do not touch the one he owns. Rows count from 1, hence
  // the step back.
  for (const int row : Climb(visit).bonuses) {
    const auto& bonus = kBonuses[row - 1];
    for (const int key : {bonus.attribute, bonus.twin}) raiseAttribute(card, key, bonus.perMille);
  }
  return card;
}

// A card that has grown since it was hurt keeps the same share of its health.
MsgMountainUnit healthOf(Visit& visit, const MsgCardUnit& card) {
  MsgMountainUnit unit;
  unit.set_id(card.id());
  unit.set_hp(fullHealthOf(withBonuses(visit, card)));
  const MsgMountainUnit* wound = findIn(Climb(visit).wounds, &MsgMountainUnit::id, card.id());
  // A card without a wound counts as 1 of 1, which is full health. Wider numbers keep the product
  // below from overflowing.
  const int64_t left = wound ? wound->afterhp() : 1, full = wound ? wound->hp() : 1;
  // Rounds up, so a standing card does not fall by the change of scale: 1 of 1000 at a new full
  // health of 500 gives 1499 / 1000 = 1. A fallen one stays at 0, since 999 / 1000 is 0.
  unit.set_afterhp(static_cast<int>((left * unit.hp() + full - 1) / full));
  unit.set_angry(wound ? wound->angry() : 0);
  return unit;
}

// Keeps one record for each card. Full health is at least 1 because healthOf divides by it, and
// what is left lies between 0 and full, so callers may add or report too much.
void keepWound(Visit& visit, MsgMountainUnit unit) {
  auto& wounds = Climb(visit).wounds;
  unit.set_hp(std::max(1, unit.hp()));
  unit.set_afterhp(std::clamp(unit.afterhp(), 0, unit.hp()));
  MsgMountainUnit* known = findIn(wounds, &MsgMountainUnit::id, unit.id());
  *(known ? known : wounds.Add()) = unit;
}

MsgCopyTeam savedTeam(Visit& visit) {
  return chosenOrBest(visit, visit.kept<MsgCopyTeam>("mountain.team"));
}

// Looks at the full team that would fight, and one fallen card in it is enough to refuse.
void needStanding(Visit& visit) {
  const MsgCommTeam team = fullTeam(visit, savedTeam(visit));
  for (const MsgCardUnit& card : team.card_list()) {
    need(healthOf(visit, card).afterhp() > 0, kCardFallen);
  }
}

// Gives a reference that treat writes to. The slot's number is in the key, so every slot cools by
// itself.
int& freeAgainAt(Visit& visit, int slot) {
  return visit.moment("mountain.slot" + std::to_string(slot), kCooling);
}

// The first slot is open from the beginning and is not in the list of those bought.
bool isOpen(Visit& visit, int slot) {
  return slot == 1 || contains(visit.list("mountain.slots"), slot);
}

// --- the stages ---

// From three fifths of his power to a sixth more than it.
const Person& opponentOf(Visit& visit, int stage) {
  std::vector<int>& gids = Climb(visit).opponents;
  // The loop fills all fifteen places in one go, so his power is needed just for an empty list.
  const int power = gids.empty() ? powerOf(fullTeam(visit, bestTeam(visit))) : 0;
  for (Dice dice({visit.gid(), visit.now}); gids.size() < kStages;) {
    // Climbs in steps of 4 with the place: 60 for the first opponent, 60 + 4 * 14 = 116 for the
    // last.
    const int percent = 60 + 4 * static_cast<int>(gids.size());
    std::vector<const Person*> fitting = visit.crowd().near(power / 100 * percent, 5);
    dice.shuffle(fitting);
    // Puts those not chosen yet in front and keeps the shuffled order. When all who fit are in the
    // list already, one of them comes again, so the list is filled in any case as long as the
    // crowd has somebody near.
    std::ranges::stable_partition(fitting,
                                  [&](const Person* one) { return !contains(gids, one->gid); });
    gids.push_back(fitting.front()->gid);
  }
  // Valid for stages 1 to 15. At the top there is none to ask for, so callers must not come with
  // 16.
  return *visit.crowd().find(gids.at(stage - 1));
}

// Of the stages from `first` to `last` together.
Items rewardsOf(int first, int last) {
  // Adds the numbers of the stages without a loop. From 4 to 6 there are three with the sum 15,
  // which makes 60 + 75 = 135 coins and 15000 silver.
  const int stages = last - first + 1, sum = stages * (first + last) / 2;
  return {{kMountainCoins, 20 * stages + 5 * sum}, {kSilver, 1000 * sum}};
}

// Each box has another kind of the herbs for ranks: those that a card of his level needs, and
// fragments of the next.
Items boxOf(Visit& visit, int stage) {
  constexpr int kFragments = 24000;
  const int grade = herbGrade(visit);
  // Stage 3 gives 100 and stage 15 gives 500, so each box has a hundred of ids for itself. At the
  // highest grade the fragments are of that grade, as there is no next one.
  const int kind = 100 * stage / kStagesPerBox;
  return {{kMountainCoins, 30 * stage},
          {kPotion, stage},
          {kRefiningStone, stage},
          {kRankHerbs + kind + grade, 1},
          {kFragments + kind + std::min(grade + 1, kHerbGrades), 3}};
}

// Opened is asked after reached, so a stage that is not won counts as not reached whatever the
// list holds.
BoxState stateOfBox(const Climb& climb, int stage) {
  return stage > climb.won ? kNotReached : contains(climb.openedBoxes, stage) ? kOpened : kReady;
}

// Wins every stage before `goal`.
void climbTo(Visit& visit, int goal, ItemUnits* rewards) {
  // The goal must lie beyond the present stage.
  const Climb climb(visit);
  // Reckoned before `won` moves, because the first stage to reward is read from it.
  visit.award(rewardsOf(climb.stage(), goal - 1), rewards);
  climb.won = goal - 1;
  // These were the wounds of the opponent who is now left behind.
  climb.enemyWounds.Clear();
  int& record = visit.number("mountain.record");
  // The record is the stage reached, not the last one won: after the first victory it is 2. It
  // ends at 15, though he stands at 16 when all are won.
  record = std::max(record, std::min(climb.stage(), kStages));
}

// --- the shop ---

std::vector<Stall::Good> drawGoods(Dice& dice) {
  constexpr int kFirstSouls = 20001, kSoulsOfAKind = 11;  // four kinds, so that none comes twice
  std::vector<Stall::Good> goods;
  for (int kind = 0; kind < 4; ++kind) {
    // Each kind has eleven ids in a row, so the first runs from 20001 to 20011 and the second
    // begins at 20012.
    goods.push_back({{kFirstSouls + kind * kSoulsOfAKind + dice.roll(kSoulsOfAKind), 5}, 500});
  }
  // One roll sets the size of two goods, and their prices grow with it: for 2 it is ten of 22003
  // at 200 coins and two of 22022 at 400.
  const int few = dice.between(1, 3);
  goods.insert(goods.end(), {{{22003, 5 * few}, 100 * few},
                             {{kRefiningStone, 10}, 150},
                             {{22010, 10}, 100},
                             {{22022, few}, 200 * few}});
  return goods;
}

const Stall kStall{.name = "mountain.shop",
                   .currency = kMountainCoins,
                   .refreshPrice = 50,
                   .refreshLimit = 3,
                   .lessCode = kCoinsLess,
                   .soldCode = kSoldOut,
                   .draw = drawGoods};

// --- the answer ---

void tellOpponent(Visit& visit, const MsgCommTeam& own, MsgMountainData& data) {
  const Climb climb(visit);
  const Person& person = opponentOf(visit, climb.stage());
  // Remembered so that challenge can demand that he fights the one he was shown.
  visit.showed("mountain.opponent", {person.gid});
  const MsgCommTeam whole = holdingGround(person.team);
  MsgCommTeam& team = *data.mutable_enemy_hp_list() = whole;
  // The team is filled again without the fallen. The summons at the end are worked out from this
  // smaller team, so they must come after the loop.
  team.clear_card_list();
  for (const MsgCardUnit& card : whole.card_list()) {
    // No wound on record means full health, as with an opponent who has not been fought yet.
    const MsgMouCardStatus* wound = findIn(climb.enemyWounds, &MsgMouCardStatus::id, card.id());
    if (wound && wound->afterhp() <= 0) continue;
    *team.add_card_list() = card;
    MsgMouCardStatus& status = *data.add_enemy_status_list();
    status.set_id(card.id());
    status.set_afterhp(wound ? wound->afterhp() : fullHealthOf(card));
    status.set_angry(wound ? wound->angry() : 0);
  }
  MsgRoleInfo& role = *data.mutable_role_info();
  role.set_head(person.info.head());
  role.set_nick_name(person.info.nick_name());
  role.set_fairyau_name(person.info.fairyau_name());
  role.set_vip_level(person.info.vip_level());
  role.set_team_level(person.info.team_level());
  role.set_fight(person.power);
  visit.show(rewardsOf(climb.stage(), climb.stage()), data.mutable_random_list());
  *data.mutable_summon_card_info() = summonsOf(visit.tables(), own, team);
}

void tellTeam(Visit& visit, MsgAnsMountain& answer) {
  const MsgCopyTeam saved = savedTeam(visit);
  MsgCommTeam& team = *answer.mutable_attack_team() = fullTeam(visit, saved);
  MsgCardEquipUnit& carried =
      *answer.mutable_mountain_info()->mutable_mountain_data()->mutable_matrix_hp_list();
  // The health is taken while the card is still plain, because healthOf adds the bonuses itself;
  // the other way round they would count twice.
  for (MsgCardUnit& card : *team.mutable_card_list()) {
    *carried.add_card_list() = healthOf(visit, card);
    card = withBonuses(visit, card);
  }
  carried.mutable_equip_info()->set_trump_id(saved.trump_id());
  carried.mutable_equip_info()->set_charm_id(saved.charm_id());
  // Comes after the loop, so that the power shown includes the bonuses.
  carried.mutable_equip_info()->set_fighting(powerOf(team));
}

void tellHospital(Visit& visit, MsgMountainInfo& info) {
  // A copy, so that sorting for the client leaves the stored order alone.
  std::vector wounds(Climb(visit).wounds.cbegin(), Climb(visit).wounds.cend());
  std::ranges::sort(wounds, {}, &MsgMountainUnit::id);  // the main character first
  for (const MsgMountainUnit& wound : wounds) {
    const MsgCardUnit* card = ownedCard(visit, wound.id());
    // Records stay when a card is healed or no longer his, so both are passed over here. Of the
    // others, those that stand go to the aid list and the fallen to the treat list.
    if (!card || wound.afterhp() == wound.hp()) continue;
    *(wound.afterhp() > 0 ? info.add_aid_hp_list() : info.add_treat_hp_list()) =
        healthOf(visit, *card);
  }
  info.set_gold(kEmergencyPrice);
  for (int slot = 1; slot <= kSlots; ++slot) {
    MsgTreatTime& told = *info.add_treat_time();
    told.set_index(slot);
    told.set_state(isOpen(visit, slot));
    // The client gets the time that is left, not the moment, and 0 when the slot is ready.
    told.set_time(std::max(0, freeAgainAt(visit, slot) - visit.now));
  }
}

void tellShop(Visit& visit, MsgAnsMountain& answer) {
  MsgMountainInfo& info = *answer.mutable_mountain_info();
  // Whether an offer is sold travels in the equip key of its item. Its price goes to a second list
  // at the same place.
  for (const Stall::Offer& offer : kStall.offers(visit)) {
    (*info.mutable_shop_list()->add_item_info() = offer.itemAndPrice[0]).set_equip_key(offer.sold);
    *info.mutable_cost_item_list()->add_item_info() = offer.itemAndPrice[1];
  }
  answer.set_refresh_gold(kStall.refreshPrice);
  answer.set_reset_count(kStall.refreshes(visit));
  answer.set_reset_limit(kStall.refreshLimit);
}

// The client replaces what it holds, so every answer tells all.
void tell(Visit& visit, const MsgReqMountain&, MsgAnsMountain& answer) {
  const Climb climb(visit);
  answer.set_id(climb.stage());
  answer.set_max_id(std::max(1, visit.number("mountain.record")));
  answer.set_num(privilege(visit, VIP_MOUNTI_RESET) - visit.today("mountain.resets"));
  answer.set_mountain_gold(visit.amount(kMountainCoins));
  MsgMountainInfo& info = *answer.mutable_mountain_info();
  // Before the opponent, whose summons are reckoned against the attack team that is filled here.
  tellTeam(visit, answer);
  // With fifteen won there is nobody to show, and opponentOf would find no such place.
  if (climb.won < kStages) tellOpponent(visit, answer.attack_team(), *info.mutable_mountain_data());
  tellHospital(visit, info);
  tellShop(visit, answer);
  for (int stage = kStagesPerBox; stage <= kStages; stage += kStagesPerBox) {
    MsgMountainAward& box = *info.add_award_list();
    box.set_id(stage);
    box.set_state(stateOfBox(climb, stage));
    visit.show(boxOf(visit, stage), box.mutable_item_list());
  }
  for (const auto& bonus : kBonuses) {
    MsgAddUnit& told = *answer.add_add_data();
    // The size after adding gives the row from 1, the same number that buyBonus receives and Climb
    // keeps.
    told.set_add_id(answer.add_data_size());
    told.set_add_type(bonus.attribute);
    told.set_add_num(bonus.perMille);
    told.set_is_buy(contains(climb.bonuses, told.add_id()));
    told.mutable_cost_item()->set_item_id(kGold);
    told.mutable_cost_item()->set_item_type(visit.typeOf(kGold));
    told.mutable_cost_item()->set_item_num(kBonusPrice);
  }
}

// Who has not set out yet finds the equals of today, not those of the day on which he first looked.
void info(Visit& visit, const MsgReqMountain& request, MsgAnsMountain& answer) {
  const Climb climb(visit);
  const bool begun =
      climb.won > 0 || !climb.enemyWounds.empty() || visit.number("mountain.fighting") != 0;
  // The counter rises with each look, whether he has set out or not. Clearing the list is enough:
  // tell asks for the opponent and thereby draws fifteen new ones.
  if (visit.today("mountain.looked")++ == 0 && !begun) climb.opponents.clear();
  tell(visit, request, answer);
}

// --- requests: each changes, and then all is told ---

void setTeam(Visit& visit, const MsgReqMountain& request, MsgAnsMountain&) {
  MsgCopyTeam team;
  for (const MsgMountainUnit& card : request.team_info().card_list()) team.add_card_list(card.id());
  team.set_trump_id(request.team_info().equip_info().trump_id());
  team.set_charm_id(request.team_info().equip_info().charm_id());
  // Stored before needStanding, which reads the team back through savedTeam.
  checkTeam(visit, visit.kept<MsgCopyTeam>("mountain.team") = team);
  needStanding(visit);
}

void challenge(Visit& visit, const MsgReqMountain& request, MsgAnsMountain&) {
  // He may challenge just the stage that he faces. The second half refuses at the top, where the
  // stage is 16.
  need(request.id() == Climb(visit).stage() && request.id() <= kStages, kInvalid);
  needStanding(visit);
  visit.needShown("mountain.opponent", {opponentOf(visit, request.id()).gid});
  // Opens the way for one result, which takeResult uses up.
  visit.number("mountain.fighting") = 1;
}

// Only the teams' own cards count, not whom they have summoned. Who is not reported has fallen.
void takeResult(Visit& visit, const MsgReqMountain& request, MsgAnsMountain& answer) {
  // Clears the mark as it checks it, so a result without a challenge, or the same one sent twice,
  // is refused and wins nothing.
  need(std::exchange(visit.number("mountain.fighting"), 0), kInvalid);
  visit.did(deed::mountainFought);
  const Climb climb(visit);
  const MsgBattleUnit& fight = request.fight();
  useRunes(visit, fight.item_unit().item_id(), fight.item_unit().item_num());
  const MsgCommTeam team = fullTeam(visit, savedTeam(visit));
  for (const MsgCardUnit& card : team.card_list()) {
    const MsgMountainUnit* told = findIn(fight.matrix_hp_list(), &MsgMountainUnit::id, card.id());
    // Full health comes from the server's own reckoning; the report supplies what is left and the
    // anger. keepWound brings a number that is too high back to full.
    MsgMountainUnit unit = healthOf(visit, card);
    unit.set_afterhp(told ? told->afterhp() : 0);
    unit.set_angry(told ? told->angry() : 0);
    keepWound(visit, unit);
  }

  // Written anew for the opponent's whole team. A card without a report keeps the empty record,
  // whose health is 0, and so has fallen. After a defeat these wounds stay, and the next attempt
  // meets only those who still stand.
  climb.enemyWounds.Clear();
  bool enemyStands = false;
  for (const MsgCardUnit& card : opponentOf(visit, climb.stage()).team.card_list()) {
    const auto* told = findIn(fight.enemy_status_list(), &MsgMouCardStatus::id, card.id());
    MsgMouCardStatus& wound = *climb.enemyWounds.Add();
    if (told) wound = *told;
    wound.set_id(card.id());
    enemyStands |= wound.afterhp() > 0;
  }
  // When both sides have fallen, nobody is left to hold the stage.
  if (fight.result() == 1 || !enemyStands) {
    // Moves on by one stage and gives the rewards of the one just won.
    climbTo(visit, climb.stage() + 1, answer.mutable_award_list());
  }
}

void treat(Visit& visit, const MsgReqMountain& request, MsgAnsMountain&) {
  const MsgTreatUnit& order = request.treat_data();
  const MsgCardUnit* card = ownedCard(visit, order.id());
  need(card, kInvalid);
  MsgMountainUnit unit = healthOf(visit, *card);
  // A card in full health is turned away before a slot or gold is spent on it.
  need(unit.afterhp() < unit.hp(), kInvalid);
  if (order.type() == kFreeTreatment) {
    need(unit.afterhp() > 0, kCardFallen);
    // The slot is asked for first, so the time of one that is not open is not looked up.
    need(isOpen(visit, order.index()) && freeAgainAt(visit, order.index()) <= visit.now, kInvalid);
    freeAgainAt(visit, order.index()) = visit.now + kCooling;
    // A share of full health, not of what is missing: 80 of 100 becomes 110, which keepWound cuts
    // to 100.
    unit.set_afterhp(unit.afterhp() + unit.hp() * kFreePercent / 100);
  } else {
    // The paid way needs no slot and also raises a fallen card.
    visit.take(kGold, kEmergencyPrice);
    unit.set_afterhp(unit.hp());
  }
  keepWound(visit, unit);
  visit.did(deed::mountainHealed);
}

void unlock(Visit& visit, const MsgReqMountain& request, MsgAnsMountain&) {
  const int slot = request.index();
  // The first slot counts as open, so it cannot be bought.
  need(slot >= 1 && slot <= kSlots && !isOpen(visit, slot), kInvalid);
  visit.take(kGold, kSlotPrice);
  visit.list("mountain.slots").push_back(slot);
}

void reset(Visit& visit, const MsgReqMountain&, MsgAnsMountain&) {
  // Compares the number before this reset: with a privilege of 2 the first two pass and the third
  // is refused.
  need(visit.today("mountain.resets")++ < privilege(visit, VIP_MOUNTI_RESET), kNoResetLeft);
  const Climb climb(visit);
  climb.won = visit.number("mountain.fighting") = 0;
  // Without opponents the next telling draws new ones from his power of that time. The team, the
  // record and the slots he bought stay.
  climb.opponents = climb.openedBoxes = climb.bonuses = {};
  climb.wounds.Clear();
  climb.enemyWounds.Clear();
}

void openBox(Visit& visit, const MsgReqMountain& request, MsgAnsMountain&) {
  const Climb climb(visit);
  const int stage = request.stage();
  // Sorts out stages without a box and those not won, so the check that follows can fail only for
  // a box already opened.
  need(stage > 0 && stage % kStagesPerBox == 0 && stage <= climb.won, kInvalid);
  need(stateOfBox(climb, stage) == kReady, kBoxOpened);
  climb.openedBoxes.push_back(stage);
  visit.give(boxOf(visit, stage));
}

void buyBonus(Visit& visit, const MsgReqMountain& request, MsgAnsMountain&) {
  const int row = request.add_index();
  need(row >= 1 && row <= std::ssize(kBonuses) && visit.role().vip_level() >= kVipForBonuses,
       kInvalid);
  // A bonus can be bought once in a climb; a reset empties the list and offers it again.
  need(!contains(Climb(visit).bonuses, row), kSoldOut);
  visit.take(kGold, kBonusPrice);
  Climb(visit).bonuses.push_back(row);
}

void sweep(Visit& visit, const MsgReqMountain&, MsgAnsMountain& answer) {
  const Row limits = *visit.tables().getact_montainer_swap_conf_CSVFile().getRowData(0);
  // The first column is the least record that allows a sweep, the second how far below the record
  // it stops. With a record of 10 and a distance of 3 the goal is 7: the stages up to 6 are won
  // and he faces the seventh himself.
  const int record = visit.number("mountain.record"), goal = record - limits.whole(1);
  need(record >= limits.whole(0) && Climb(visit).stage() < goal, kInvalid);
  // A battle already begun belongs to a stage that he now leaves, so its result must not count for
  // the new one.
  visit.number("mountain.fighting") = 0;
  climbTo(visit, goal, answer.mutable_award_list());
}

void buy(Visit& visit, const MsgReqMountain& request, MsgAnsMountain&) {
  // The client counts the offers from 0, the stall from 1.
  kStall.buy(visit, request.shop_index() + 1);
}

void refreshShop(Visit& visit, const MsgReqMountain&, MsgAnsMountain&) { kStall.refresh(visit); }

// Makes one handler out of a change and the full answer. The change is a template argument, so
// each use is a plain function that rules.answer can take. It runs first, so that the answer shows
// what came of it.
template <auto change>
void changeAndTell(Visit& visit, const MsgReqMountain& request, MsgAnsMountain& answer) {
  change(visit, request, answer);
  tell(visit, request, answer);
}

void standAt(Visit& visit, Rules::Arguments stage) {
  need(stage[0] >= 1 && stage[0] <= kStages + 1, kInvalid);
  // Moves him without rewards. The wounds of the former opponent go, while the record and the
  // opened boxes stay as they are.
  Climb(visit).won = stage[0] - 1;
  Climb(visit).enemyWounds.Clear();
}

// At stage 4 with its first box waiting; two of his team are hurt and one has fallen.
void playAsVeteran(Visit& visit) {
  Climb(visit).won = kStagesPerBox;
  visit.number("mountain.record") = 10;
  visit.give(kMountainCoins, 600);
  const MsgCommTeam team = fullTeam(visit, bestTeam(visit));
  int place = 0;
  for (const int percent : {45, 75, 0}) {
    // The place is raised before it is used, so the card at 0 is left unhurt and the team must
    // have at least four.
    MsgMountainUnit unit = healthOf(visit, team.card_list(++place));
    unit.set_afterhp(unit.hp() * percent / 100);
    keepWound(visit, unit);
  }
}

}  // namespace

void addMountain(Rules& rules) {
  rules.answer(msgType_Mountain, {kInfo}, info);
  // The shop is part of the full answer, so opening it needs no handler of its own. Unlike info,
  // it does not count as the day's first look.
  rules.answer(msgType_Mountain, {kShop}, tell);
  rules.answer(msgType_Mountain, {kReset}, changeAndTell<reset>);
  rules.answer(msgType_Mountain, {kSetTeam}, changeAndTell<setTeam>);
  rules.answer(msgType_Mountain, {kResult}, changeAndTell<takeResult>);
  rules.answer(msgType_Mountain, {kTreat}, changeAndTell<treat>);
  rules.answer(msgType_Mountain, {kUnlock}, changeAndTell<unlock>);
  rules.answer(msgType_Mountain, {kChallenge}, changeAndTell<challenge>);
  rules.answer(msgType_Mountain, {kBuy}, changeAndTell<buy>);
  rules.answer(msgType_Mountain, {kRefreshShop}, changeAndTell<refreshShop>);
  rules.answer(msgType_Mountain, {kOpenBox}, changeAndTell<openBox>);
  rules.answer(msgType_Mountain, {kBuyBonus}, changeAndTell<buyBonus>);
  rules.answer(msgType_Mountain, {kSweep}, changeAndTell<sweep>);
  rules.order(msgType_Mountain, {"关卡    站到飘渺仙山的这一关，16为登顶", 1, standAt});
  rules.on<MainCardChanged>([](Visit& visit, const MainCardChanged& main) {
    // The wound follows the main character to the new card id. Otherwise changing the card would
    // bring him back to full health.
    if (auto* wound = findIn(Climb(visit).wounds, &MsgMountainUnit::id, main.from)) {
      wound->set_id(main.to);
    }
  });
  rules.on<VeteranPlayed>(playAsVeteran);
}

}  // namespace plorx::devserver
