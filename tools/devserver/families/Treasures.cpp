/*
 * Keeps the player's treasures as one list in state<MsgAnsTrump>, with an entry for each row of
 * the table from the first day on. Owning a treasure means that its entry is active, so a further
 * copy turns into fragments. Level, growth and the active mark are the source; attributes and
 * power are worked out from them by remakeTreasure, which has to run after each change. Fragments
 * lie in the bag, and an event copies their count into the entry.
 */
#include "devserver/families/Treasures.h"

#include "cardmaker/CardMaker.h"
#include "devserver/families/Bag.h"
#include "devserver/Family.h"
#include "msgtrump.pb.h"
#include "player/TreasureRules.h"
#include "tables/columns/Treasures.h"

namespace plorx::devserver {
namespace {

constexpr int kNotActive = 351, kFragmentsLess = 352, kUniversalFragmentsLess = 360;

auto& treasuresOf(Visit& visit) {
  return *visit.state<MsgAnsTrump>().mutable_trump_info()->mutable_trump_list();
}

// A new role's entries start at level 1 with the growth that the table gives, and are not active.
// Both are set before remakeTreasure, which reads them.
void listTreasures(Visit& visit) {
  for (const Row& row : rowsOf(visit.tables().getFaBaoBiaoCSVFile())) {
    MsgTrumpUnit& treasure = *treasuresOf(visit).Add();
    treasure.set_id(row.whole(MKB_ID));
    treasure.set_level(1);
    treasure.set_grow_up(row.whole(MKB_ChuShiChengZhang));
    remakeTreasure(visit, treasure);
  }
}

// One that is active already becomes the fragments that it takes to activate it.
void addTreasure(Visit& visit, int id, int count) {
  MsgTrumpUnit& treasure = *treasureOf(visit, id);
  // Three copies of one that is not active yet activate it and leave two to turn into fragments;
  // if it is active, all three do.
  const int spare = treasure.is_active() ? count : count - 1;
  // A count of zero or less makes the treasure inactive again, and remakeTreasure then takes out
  // its attribute skills.
  treasure.set_is_active(count > 0);
  remakeTreasure(visit, treasure);
  if (spare <= 0) return;
  const Row row = visit.tables().getFaBaoBiaoCSVFile().getRowDataByKey(id);
  // The limit is on the spare copies, before they are multiplied: 2 copies at 30 fragments each
  // give 60.
  visit.give(row.whole(MKB_JiHuoSuiPianId), std::min(spare, 9999) * row.whole(MKB_JiHuoShuLiang));
}

// The bag's count and the treasure's are one number.
void fragmentsChanged(Visit& visit, const ItemChanged& fragments) {
  // Universal fragments have a type of their own and belong to no single treasure, so they are
  // passed over here.
  if (fragments.type != ITEM_TYPE_TRUMP_FRAGMENT) return;
  const QKCSVFile& table = visit.tables().getFaBaoBiaoCSVFile();
  const Cell id = table.getInformationByFirstColumn(fragments.item, MKB_ID, MKB_JiHuoSuiPianId);
  MsgTrumpUnit* treasure = treasureOf(visit, cellWhole(id));
  // Copies the bag's amount instead of adding the change, so the two cannot drift apart.
  if (treasure) treasure->set_fragment(visit.amount(fragments.item));
}

void collectTreasures(Visit& visit) {
  // One at every kind of step. 40016 has reached both limits, and 40002 waits for 40017 alone.
  constexpr struct {
    int id, level, growth;
  } kRaised[] = {{40001, 29, 29}, {40003, 4, 4},   {40004, 3, 3},
                 {40005, 49, 49}, {40016, 70, 50}, {40017, 29, 29}};
  // The gift comes first and makes the treasure active; then level and growth are raised, which
  // needs another remakeTreasure.
  for (const auto& [id, level, growth] : kRaised) {
    visit.give(id, 1);
    MsgTrumpUnit& treasure = *treasureOf(visit, id);
    treasure.set_level(level);
    treasure.set_grow_up(growth);
    remakeTreasure(visit, treasure);
    visit.give(TreasureRules(visit.tables(), id).paidFragment(), 80);
  }
  visit.give({{30007, 100}, {30010, 60}, {TreasureRules::kUniversalFragment, 120}});
}

}  // namespace

MsgTrumpUnit* treasureOf(Visit& visit, int id) {
  return findIn(treasuresOf(visit), &MsgTrumpUnit::id, id);
}

// Builds the treasure from its id, level and growth, and carries over only the three marks set
// below. Whatever else was put into the entry by hand is lost, so a new field that must last has
// to be copied here too. The entry is overwritten in place.
void remakeTreasure(Visit& visit, MsgTrumpUnit& treasure) {
  MsgTrumpUnit made =
      makeTreasure(visit.tables(), treasure.id(), treasure.level(), treasure.grow_up());
  made.set_is_active(treasure.is_active());
  made.set_is_fight(treasure.is_fight());
  made.set_fragment(treasure.fragment());
  // A battle gives the team the attribute skills of every treasure that lists some.
  if (!made.is_active()) made.clear_attr_skill_list();
  treasure = std::move(made);
}

// Throws again on a fragment of a combination. The default range has 37 ids, of which 33 can come
// out. A range passed in must hold at least one that is not excluded, or the loop does not end.
int drawFragment(Dice& dice, int first, int last) {
  constexpr int kOfCombinations[] = {30002, 30014, 30028, 30036};
  int fragment = 0;
  do fragment = dice.between(first, last);
  while (std::ranges::count(kOfCombinations, fragment) > 0);
  return fragment;
}

void addTreasures(Rules& rules) {
  rules.tellState(msgType_Trump, {1});
  const auto active = [](Visit& visit, int id) { return treasureOf(visit, id)->is_active(); };
  // A treasure is counted by its active mark, so there is one or none of it; both sorts of
  // fragments are counted in the bag.
  rules.keepType(ITEM_TYPE_TRUMP, {active, addTreasure, kNotActive});
  rules.keepType(ITEM_TYPE_TRUMP_FRAGMENT, bagKeeper(kFragmentsLess));
  rules.keepType(ITEM_TYPE_TRUMP_COMM_FRAGMENT, bagKeeper(kUniversalFragmentsLess));
  rules.on<ItemChanged>(fragmentsChanged);
  rules.on<NewRole>(listTreasures);
  rules.on<VeteranOwns>(collectTreasures);
}

}  // namespace plorx::devserver
