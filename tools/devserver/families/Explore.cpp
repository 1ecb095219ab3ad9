// The exploration: six boards, the moves on them, the ruyi dice and the change cards.
#include <fmt/format.h>

#include "cardmaker/CardMaker.h"
#include "devserver/families/Divine.h"
#include "devserver/families/ExploreEvents.h"
#include "devserver/families/Runes.h"
#include "devserver/families/Teams.h"
#include "devserver/families/Vip.h"
#include "devserver/Family.h"
#include "msgexplore.pb.h"
#include "msgguide.pb.h"
#include "msgmatrix.pb.h"
#include "tables/columns/Modes.h"
#include "tables/columns/Vip.h"
#include "tables/ForceType.h"

namespace plorx::devserver {
namespace {

using namespace explore;
using Request = MsgReqExplore;
using Answer = MsgAnsExplore;

enum Opt { kInfo = 1, kPrepare, kThrow, kRuyi, kWear, kTeam, kResult, kFinish, kReset, kBuyCard };
enum Effect { kNoEffect, kHalved, kDoubled };
constexpr int kNoSuchGoods = 400, kSold = 401;
constexpr int kLocked = 1300, kNoRuyi = 1301, kCardNotHeld = 1303, kNotFinished = 1304;
constexpr int kInvalid = errorcodes::ERROR_PARAM_VALUE_INVALID;

// Tiles count from 1, so tile n is at index n - 1 of tiles(), and step 0 is the place before the
// first tile. kEndless is below 0 so that tests for "above 0" pass it by and tests for "not 0"
// accept it.
constexpr int kBoards = 6, kLastTile = 100, kFaces = 6, kSpared = 2, kEndless = -1;
constexpr int kResetsADay = 2, kRuyiPrice = 10;
// Indexed by difficulty - 1. Another board needs a price here as well as a higher kBoards.
constexpr int kResetPrices[kBoards] = {50, 80, 100, 150, 200, 300};
constexpr int kDoubleExperience = 61006, kDoubleWakan = 61007, kSparing = 61008, kCreeping = 61009;
// Tile and event, in rising order: throwDie takes the first stop ahead, which makes the throws 3,
// 2 and 4. The jump on tile 9 then leads to the last tile.
constexpr std::pair<int, Event> kTutorialStops[] = {{3, kBox}, {5, kBlank}, {9, kJump}};

// --- change cards and dice ---

Row cardRow(Visit& visit, int card) {
  return visit.tables().getExploreChangeCSVFile().getRowDataByKey(card);
}
// 0: he does not hold it.
int& usesOf(Visit& visit, int card) { return visit.number(fmt::format("explore.card.{}", card)); }
int& wornCard(Visit& visit) { return visit.number("explore.worn"); }
int& dice(Visit& visit) { return visit.number("explore.dice"); }

void tellCards(Visit& visit, Answer& answer) {
  for (const Row& row : rowsOf(visit.tables().getExploreChangeCSVFile())) {
    // His own look is listed without a stored count, so it can be chosen at any time.
    const int card = row.whole(CHANGE_id), uses = card == kOwnLook ? kEndless : usesOf(visit, card);
    if (uses == 0) continue;
    MsgChangeUnit& unit = *answer.add_change_unit();
    unit.set_change_id(card);
    unit.set_change_num(uses);
    // A stored value below kOwnLook counts as kOwnLook, so the answer still names a current card.
    if (card == std::max(wornCard(visit), kOwnLook)) *answer.mutable_change_current() = unit;
  }
  const int free = privilege(visit, VIP_EXPLORE_BLESS);
  answer.set_luck_num(dice(visit));
  answer.set_total_free_luck(free);
  answer.set_less_free_luck(std::max(0, free - visit.today("explore.freeRuyi")));
  answer.set_total_luck_num(privilege(visit, VIP_EXPLORE_LUCK));
  answer.set_used_luck_num(visit.today("explore.paidRuyi"));
}

// Free throws of the day go first, then dice in stock, then gold. With 1 free and 2 in stock, the
// fourth throw is the first to cost gold.
void payRuyi(Visit& visit) {
  if (int& free = visit.today("explore.freeRuyi"); free < privilege(visit, VIP_EXPLORE_BLESS)) {
    ++free;
  } else if (dice(visit) > 0) {
    --dice(visit);
  } else {
    // Compares the count before raising it: a privilege of 3 allows three paid throws a day.
    need(visit.today("explore.paidRuyi")++ < privilege(visit, VIP_EXPLORE_LUCK), kNoRuyi);
    visit.take(kGold, kRuyiPrice);
  }
}

// One move with the worn card.
void wearOut(Visit& visit) {
  const int card = wornCard(visit);
  visit.give(cardRow(visit, card).items(CHANGE_REWARD_ID, 1));
  // The test for above 0 keeps endless cards from being counted down. The last use puts his own
  // look back on, so a caller that still needs the card must read it beforehand.
  if (usesOf(visit, card) > 0 && --usesOf(visit, card) == 0) wornCard(visit) = kOwnLook;
}

// --- a board ---

class Board {
 public:
  // A Board is a view: its numbers and state lie in the visit under keys with the difficulty in
  // them. Several Boards of one difficulty therefore share everything, and a copy costs nothing.
  Board(Visit& visit, int difficulty) : m_visit(visit), m_difficulty(difficulty) {}

  int& step() { return number("step"); }
  // Luck, history and the last move, which is pending while its `move_step` is above 0.
  Answer& state() { return m_visit.kept<Answer>(key("state")); }
  bool isPending() { return state().move_step() > 0; }
  // Which event is under way, or was the last: a result names it by its type alone.
  void showed() { m_visit.showed(key("event"), event()); }
  void needShown() { m_visit.needShown(key("event"), event()); }
  Row row() { return m_visit.tables().getExploreSelectCSVFile().getRowDataByKey(m_difficulty); }

  bool isTutorial() {
    const auto& done = m_visit.state<MsgAnsGuide>().guide_info().guide_id();
    return m_difficulty == 1 && !contains(done, ForceType_explore);
  }

  // It has ended after the three moves of the tutorial: no other board does.
  bool wasTutorial() {
    return !isTutorial() && step() == kLastTile &&
           state().history_size() == std::ssize(kTutorialStops);
  }

  // Every type five times, one jump near the end, and a box on the last tile.
  std::vector<int> tiles() {
    // The board is not stored but dealt anew on each call. The seed makes it the same until
    // renew() raises the run, and a change in the order of the draws would alter boards that are
    // half played.
    Dice dice({m_visit.gid(), m_difficulty, number("run")});
    std::vector<int> types;
    for (int type = kAwakening; type <= kMountain; ++type) {
      if (type != kJump) types.insert(types.end(), 5, type);
    }
    // Fills up with blanks to 98, which leaves room for the jump and the box. It would also cut a
    // longer list: 19 types of five make 95 and fit, 20 would not.
    types.resize(kLastTile - 2, kBlank);
    dice.shuffle(types);
    // Comes after the shuffle so that the jump stays near the end. Index 80 is tile 81.
    types.insert(types.begin() + dice.between(80, 94), kJump);
    types.push_back(kBox);
    if (isTutorial()) {
      for (const auto& [tile, type] : kTutorialStops) types[static_cast<size_t>(tile - 1)] = type;
    }
    return types;
  }

  int throwDie() {
    // In the tutorial the way to the next stop replaces the die, whatever card is worn.
    for (const auto& [tile, type] : kTutorialStops) {
      if (isTutorial() && tile > step()) return tile - step();
    }
    return wornCard(m_visit) == kCreeping ? 1 : 1 + m_visit.roll(kFaces);
  }

  // `type` 0 is the tile's own event.
  void beginMove(int distance, int type) {
    // The tile he will land on. step() itself stays where it is until settle(), so a pending move
    // can be told again from the same start.
    const int tile = step() + distance;
    if (type == 0) type = tiles()[static_cast<size_t>(tile - 1)];
    Answer& move = state();
    move.set_move_step(distance);
    move.set_event(type);
    move.set_current_effect(kNoEffect);
    move.set_change_type(0);
    // Kept as an offset from the tile, which settle() adds to the distance.
    move.set_transfer_num(type == kTeleport ? teleportFrom(tile) : 0);
    *move.mutable_event_unit() =
        makeEvent(m_visit, type, m_difficulty,
                  Dice({m_visit.gid(), m_difficulty, number("run"), move.history_size()}));
    // Luck changes on landing and not in settle(), so the new luck is already in force when this
    // move is settled.
    if (type == kLuck || type == kBadLuck) changeLuck(type == kLuck);
  }

  // What the worn card makes of the move that has begun.
  void applyCard(int card) {
    // Works on the event that beginMove has just made, so it must come second. The doubled counts
    // stay in it, and settle() hands that event to earnedBy.
    MsgEventUnit& event = *state().mutable_event_unit();
    if (card == kSparing && event.has_enemy_list()) state().set_change_type(kSpared);
    for (MsgItemUnit& item : *event.mutable_item_list()->mutable_item_info()) {
      if ((card == kDoubleWakan && item.item_id() == kWakan) ||
          (card == kDoubleExperience && item.item_type() == ITEM_TYPE_EXP_SOLID)) {
        item.set_item_num(2 * item.item_num());
      }
    }
  }

  // Ends the pending move: pays what the result has earned, enters it in the history and moves him
  // on. The caller must see to it that a move is pending, or the same event would be paid again.
  void settle(int result) {
    Answer& move = state();
    MsgEventUnit& event = *move.mutable_event_unit();
    Items items = earnedBy(move.event(), result, event);
    // A blank tile has shown its gain by now.
    if (!items.empty() && move.event() != kBlank) {
      move.set_current_effect(applyLuck(items));
      // Added after luck has worked, so these finds are neither doubled nor halved.
      addLuckyFinds(m_visit, Favour::exploration, items);
    }
    // The list held what the event offered, which earnedBy has read above. From here it holds what
    // was awarded, and the history copies that.
    event.clear_item_list();
    m_visit.award(items, event.mutable_item_list()->mutable_item_info());
    if (move.event() == kMountain && result > 0) event.set_result_type(1 + m_visit.roll(5));

    MsgEventHistory& entry = *move.add_history();
    entry.set_event_id(move.event());
    *entry.mutable_event_reward() = event.item_list().item_info();
    // Needs the distance before it is set to 0 below. From step 40, a move of 4 with a transfer of
    // -7 ends on 37; a jump ignores both and goes to 100.
    step() = move.event() == kJump ? kLastTile : step() + move.move_step() + move.transfer_num();
    move.set_move_step(0);
    move.set_change_type(0);
    event.clear_attack_team();
    event.clear_enemy_list();
    event.clear_summon_card_info();
  }

  void buy(int number) {
    auto& shop = *state().mutable_event_unit()->mutable_shop_list();
    MsgExploreShopUnit* goods = findIn(shop, &MsgExploreShopUnit::item_no, number);
    need(goods, kNoSuchGoods);
    need(goods->buy_num() == 0, kSold);
    goods->set_buy_num(1);
    m_visit.take(goods->consume_item().item_id(), goods->consume_item().item_num());
    // Adds the goods to the last history entry. That is the pedlar's own, because takeResult
    // settles a pending move before it buys.
    m_visit.award({{goods->shop_item().item_id(), goods->shop_item().item_num()}},
                  state().mutable_history()->rbegin()->mutable_event_reward());
  }

  // Money, experience and the board's own gift, which are paid once.
  Items finish() {
    // May be called again: the prize is returned each time for the summary, but the exchange below
    // yields 0 only once in a run. Difficulty 3 brings 30,000 silver and 60 team experience.
    need(step() == kLastTile, kNotFinished);
    const Items prize{{kSilver, 10'000 * m_difficulty},
                      {kTeamExperience, 20 * m_difficulty},
                      {row().whole(EXPLORE_itemId1), 1}};
    if (std::exchange(number("paid"), 1) == 0) {
      m_visit.give(prize);
      // The difficulty's card promises these, too; the summary has no place for them.
      m_visit.give({{row().whole(EXPLORE_itemId2), m_difficulty},
                    {row().whole(EXPLORE_itemId3), m_difficulty}});
      m_visit.did(deed::boardExplored);
    }
    return prize;
  }

  void renew() {
    // The new run number changes the seed of tiles and events as well as the event's key. The paid
    // mark is lost with it, so finish() has to come first if a prize is due.
    ++number("run");
    number("paid") = step() = 0;
    state().Clear();
  }

  // As if he had walked there; nothing is paid.
  void pretendWalk(int to) {
    const std::vector<int> types = tiles();
    // Every third tile stands for a throw: up to 37 he has met tiles 3 to 36. Rivals get an entry
    // without a reward.
    for (int tile = 3; tile <= to; tile += 3) {
      const int type = types[static_cast<size_t>(tile - 1)];
      if (type == kJump) continue;
      MsgEventHistory& entry = *state().add_history();
      entry.set_event_id(type);
      const bool rival = type == kRival || type == kInn || type == kMountain;
      if (rival) continue;  // he has let those pass
      *entry.mutable_event_reward() =
          makeEvent(m_visit, type, m_difficulty, Dice({tile})).item_list().item_info();
    }
    step() = to;
    // A board walked to its end counts as paid, so finish() shows its summary and gives nothing.
    number("paid") = to == kLastTile;
  }

 private:
  std::string key(std::string_view name) const {
    return fmt::format("explore.{}.{}", m_difficulty, name);
  }
  int& number(std::string_view name) { return m_visit.number(key(name)); }
  // Run and number of the move. With four entries, a pending move is 4 + 1 = 5; once settled it is
  // 5 + 0, still the same event. The next move makes it 6.
  std::vector<int> event() { return {number("run"), state().history_size() + isPending()}; }

  // Rolls 0 to 5 lead 5 to 10 tiles on, 6 to 11 as many back.
  int teleportFrom(int tile) {
    const int roll = m_visit.roll(12), tiles = 5 + roll % 6;
    // Returns the offset left after the clamp: ten tiles on from 98 gives 2, seven back from 4
    // gives -3. He stays on the board either way.
    return std::clamp(tile + (roll < 6 ? tiles : -tiles), 1, kLastTile) - tile;
  }

  // Luck of one kind adds up, and replaces that of the other.
  void changeLuck(bool good) {
    GameTables& tables = m_visit.tables();
    const int ratio =
        (good ? tables.getExploreFuShenJiangLingCSVFile() : tables.getExploreShuaiShenFuTiCSVFile())
            .getRowDataByKey(m_difficulty)
            .whole(SHUAISHEN_CONF_RATIO);
    // Seen from the kind that is added, luck of the other kind is negative and counts as 0. With a
    // ratio of 20, good luck turns -30 into 20, and 90 into 100, the limit.
    const int sign = good ? 1 : -1, had = std::max(0, sign * state().special_status());
    state().set_special_status(sign * std::min(100, had + ratio));
  }

  Effect applyLuck(Items& items) {
    const int luck = state().special_status();
    if (luck == 0 || !m_visit.chance(10 * std::abs(luck))) return kNoEffect;
    // Halving rounds up, so 5 becomes 3 and a single item stays 1. The luck itself is not used up.
    for (ItemCount& item : items) item.count = luck > 0 ? 2 * item.count : (item.count + 1) / 2;
    return luck > 0 ? kDoubled : kHalved;
  }

  Visit& m_visit;
  int m_difficulty;
};

Board openBoard(Visit& visit, const Request& request) {
  Board board(visit, request.id());
  const Row row = board.row();
  need(row.whole(EXPLORE_opentag) == 1 && visit.role().team_level() >= row.whole(EXPLORE_level),
       kLocked);
  // tell() reads this to find the board whose pending move it reports, so requests for a board go
  // through here first.
  visit.number("explore.last") = request.id();
  return board;
}

// --- answers ---

// What every answer says. The pending move is that of the board last played.
void tell(Visit& visit, const Request&, Answer& answer) {
  answer.set_id(kBoards);
  for (int difficulty = 1; difficulty <= kBoards; ++difficulty) {
    answer.add_step(Board(visit, difficulty).step());
    answer.add_reset_consume(kResetPrices[difficulty - 1]);
  }
  // Before any board has been opened, the first one stands in.
  const int last = std::max(1, visit.number("explore.last"));
  answer.set_move_step(Board(visit, last).state().move_step());
  answer.set_total_reset_num(kResetsADay);
  answer.set_reset_num(kResetsADay - visit.today("explore.resets"));
  tellCards(visit, answer);
}

void tellBoard(Visit& visit, const Request& request, Answer& answer) {
  Board board = openBoard(visit, request);
  // Notes the event as shown, which needShown() asks for in setTeam and takeResult.
  board.showed();
  // Replaces the whole answer. Fields of the caller's own must be set after tellBoard, as prepare
  // and move do.
  answer = board.state();
  answer.set_special_status(board.state().special_status());
  tell(visit, request, answer);
}

// Until he has chosen a team himself, his strongest stand ready.
void proposeTeam(Visit& visit) {
  if (!visit.state<MsgAnsMatrix>().team_info().explore_attack().empty()) return;
  // Sent but not stored: the saved team stays empty, so the proposal is made afresh each time
  // until setTeam saves his choice.
  MsgAnsMatrix proposal;
  *proposal.mutable_team_info()->mutable_explore_attack() = bestTeam(visit).card_list();
  visit.also(msgType_Matrix, proposal);
}

void prepare(Visit& visit, const Request& request, Answer& answer) {
  proposeTeam(visit);
  tellBoard(visit, request, answer);
  for (const int type : openBoard(visit, request).tiles()) answer.add_event_list(type);
}

void move(Visit& visit, const Request& request, Answer& answer) {
  Board board = openBoard(visit, request);
  // A repeated throw gets the pending move again. It costs nothing, and an ordered move stays in
  // the list for the next real throw.
  if (board.isPending()) return tellBoard(visit, request, answer);

  std::vector<int> ordered = std::exchange(visit.list("explore.nextMove"), {});
  // The optional start must be read before the list is cut to two. The resize also fills an empty
  // list with zeros, which mean that nothing is ordered.
  if (ordered.size() > 2) board.step() = ordered[2];
  ordered.resize(2);
  // Kept here because wearOut may take the card off: its last use still works on this move.
  const int start = board.step(), card = wornCard(visit);
  const bool ruyi = request.opt() == kRuyi;
  const int distance =
      ruyi ? request.true_step()
           : std::min(ordered[0] > 0 ? ordered[0] : board.throwDie(), kLastTile - start);
  // A thrown die is cut to the way left, 5 becoming 2 on tile 98, while a chosen step that is too
  // long fails. On the last tile the distance is 0 and fails as well. Comes before the payments,
  // so they are for a valid move.
  need(distance >= 1 && distance <= kFaces && start + distance <= kLastTile, kInvalid);
  visit.take(kMovePower, 1);
  if (ruyi) payRuyi(visit);
  wearOut(visit);
  board.beginMove(distance, ordered[1]);
  board.applyCard(card);
  board.state().set_move_step_type(ruyi);

  const int type = board.state().event();
  // A spared fight is settled at once without a team. Inn and mountain are left pending and wait
  // for a result from the player.
  const bool settled = board.state().change_type() == kSpared && type != kInn && type != kMountain;
  constexpr int kSparedKills = 3;
  if (settled) board.settle(type == kClayTrial ? kSparedKills : 1);
  tellBoard(visit, request, answer);
  if (!settled) return;
  // The board is already settled here, so tellBoard has told the new step and no pending move.
  // These three put the start, the distance and the sparing back into the answer alone; the stored
  // state stays finished.
  answer.set_step(request.id() - 1, start);
  answer.set_move_step(distance);
  answer.set_change_type(kSpared);
}

void setTeam(Visit& visit, const Request& request, Answer& answer) {
  Board board = openBoard(visit, request);
  MsgEventUnit& event = *board.state().mutable_event_unit();
  board.needShown();
  need(board.isPending(), errorcodes::ERROR_PLACE_RENEWED);
  need(event.has_enemy_list(), kInvalid);
  MsgCopyTeam team;
  *team.mutable_card_list() = request.team_info().card_list();
  team.set_trump_id(request.team_info().trump_id());
  // The team is checked before it is saved as his exploration team and put into the event.
  checkTeam(visit, team);
  *visit.state<MsgAnsMatrix>().mutable_team_info()->mutable_explore_attack() = team.card_list();
  *event.mutable_attack_team() = fullTeam(visit, team);
  *event.mutable_summon_card_info() =
      summonsOf(visit.tables(), event.attack_team(), event.enemy_list());
  tellBoard(visit, request, answer);
}

void takeResult(Visit& visit, const Request& request, Answer& answer) {
  Board board = openBoard(visit, request);
  const int type = request.event_type(), result = request.event_result();
  board.needShown();
  need(type == board.state().event(), kInvalid);
  // Only the pedlar has more than one result: another device of his has played the others.
  need(board.isPending() || type == kPedlar, errorcodes::ERROR_PLACE_RENEWED);
  // The first result settles the move. Later ones for the same pedlar pass by here and just buy,
  // with the result as the item number; 0 buys nothing.
  if (board.isPending()) board.settle(result);
  if (type == kPedlar && result > 0) board.buy(result);
  if (request.has_item_unit()) {
    useRunes(visit, request.item_unit().item_id(), request.item_unit().item_num());
  }
  visit.push(Push::role);
  tellBoard(visit, request, answer);
}

void finish(Visit& visit, const Request& request, Answer& answer) {
  Board board = openBoard(visit, request);
  visit.show(board.finish(), answer.mutable_item_list());
  // Counts the history by type: events 3, 5, 3 give two of 3 and one of 5.
  for (const MsgEventHistory& event : board.state().history()) {
    MsgEventResult* met =
        findIn(*answer.mutable_result(), &MsgEventResult::event_id, event.event_id());
    if (!met) met = answer.add_result();
    met->set_event_id(event.event_id());
    met->set_event_num(met->event_num() + 1);
  }
  tell(visit, request, answer);
}

void reset(Visit& visit, const Request& request, Answer& answer) {
  Board board = openBoard(visit, request);
  board.finish();  // a player who has not seen his summary loses nothing
  // One counter for all boards together. Since finish() has passed, the board is known to be at
  // its end; renew() waits until limit and price are met, as it wipes the state.
  need(visit.today("explore.resets")++ < kResetsADay, errorcodes::ERROR_REQ_OPT_TIMES_FULL);
  visit.take(kGold, kResetPrices[request.id() - 1]);
  board.renew();
  tell(visit, request, answer);
}

void wear(Visit& visit, const Request& request, Answer& answer) {
  // Tests for "not 0", since an endless card has -1 uses.
  need(request.change_id() == kOwnLook || usesOf(visit, request.change_id()) != 0, kCardNotHeld);
  wornCard(visit) = request.change_id();
  tell(visit, request, answer);
}

void buyCard(Visit& visit, const Request& request, Answer& answer) {
  // In this request the event result carries the id of the card.
  const Row card = cardRow(visit, request.event_result());
  need(card.whole(CHANGE_cardtype) == 1, kInvalid);
  visit.take(kGold, card.whole(CHANGE_COST));
  usesOf(visit, request.event_result()) += card.whole(CHANGE_STEP);
  dice(visit) += card.whole(CHANGE_LUCK_NUM);
  tell(visit, request, answer);
}

// The tutorial is only a taste: the whole board is still before him.
void renewAfterTutorial(Visit& visit) {
  Board board(visit, 1);
  if (!board.wasTutorial()) return;
  board.finish();
  // Clears the history, so wasTutorial() no longer holds and a later settling does nothing.
  board.renew();
  Answer news;
  news.set_opt(kInfo);
  tell(visit, {}, news);
  visit.also(msgType_Explore, news);
}

void orderMove(Visit& visit, Rules::Arguments move) {
  // The start must leave at least one tile ahead, so 99 is the highest.
  need(move.size() < 3 || (move[2] >= 0 && move[2] < kLastTile), errorcodes::RET_SYS_GM_PAPA);
  visit.list("explore.nextMove").assign(move.begin(), move.end());
}

void playVeteran(Visit& visit) {
  // This walk leaves far more than three history entries, so renewAfterTutorial does not take the
  // board for a tutorial and wipe it.
  Board(visit, 1).pretendWalk(kLastTile);
  Board(visit, 2).pretendWalk(94);
  Board(visit, 3).pretendWalk(37);
  *visit.state<MsgAnsMatrix>().mutable_team_info()->mutable_explore_attack() =
      bestTeam(visit).card_list();
  dice(visit) = 3;
  usesOf(visit, kLastForSale) = kEndless;
  usesOf(visit, kDoubleExperience) = 2;
  usesOf(visit, kDoubleWakan) = 8;
}

}  // namespace

void addExplore(Rules& rules) {
  rules.answer(msgType_Explore, {kInfo}, tell);
  rules.answer(msgType_Explore, {kPrepare}, prepare);
  rules.answer(msgType_Explore, {kThrow, kRuyi}, move);
  rules.answer(msgType_Explore, {kWear}, wear);
  rules.answer(msgType_Explore, {kTeam}, setTeam);
  rules.answer(msgType_Explore, {kResult}, takeResult);
  rules.answer(msgType_Explore, {kFinish}, finish);
  rules.answer(msgType_Explore, {kReset}, reset);
  rules.answer(msgType_Explore, {kBuyCard}, buyCard);
  for (int card = kFirstForSale; card <= kLastForSale; ++card) {
    // As an item, a card is either held or not, whatever its uses. Given this way it becomes
    // endless, unlike one from buyCard, which brings a number of moves. Taking it away also takes
    // it off.
    rules.keepItem(card, {[](Visit& visit, int item) { return usesOf(visit, item) != 0 ? 1 : 0; },
                          [](Visit& visit, int item, int change) {
                            usesOf(visit, item) = change > 0 ? kEndless : 0;
                            if (change < 0 && wornCard(visit) == item) wornCard(visit) = kOwnLook;
                          },
                          kCardNotHeld});
  }
  // The order's help text: points, event and an optional start for the next move, with 0 for not
  // specified.
  rules.order(msgType_Explore, {"点数,事件[,起点]    指定探索的下一步，0 为不指定", 2, orderMove});
  rules.on<Settling>(renewAfterTutorial);
  rules.on<VeteranPlayed>(playVeteran);
}

}  // namespace plorx::devserver
