// What the tiles of the exploration hold, and what they pay.
#include "devserver/families/ExploreEvents.h"

#include "cardmaker/CardMaker.h"
#include "cardmaker/Growth.h"
#include "devserver/CardValues.h"
#include "devserver/families/OtherInfo.h"
#include "devserver/families/Role.h"
#include "devserver/families/Teams.h"
#include "devserver/families/Treasures.h"
#include "devserver/Family.h"
#include "msgexplore.pb.h"
#include "tables/columns/Modes.h"

namespace plorx::devserver {
namespace explore {
namespace {

constexpr int kCards = 9000, kSouls = 20000;  // each before its first
constexpr int kPotion = 22001, kMarrowPill = 22019, kRefiningStone = 22015, kHerb = 23101;
constexpr int kClayMother = 10019, kClayFigure = 10180, kMostKillsPaid = 30;
constexpr int kPlots = 2001, kPlotsOfAType = 3, kAdventures = 10001, kAdventureCount = 20;

// Numbers of cards: those who speak in the awakening's three plots, and those whose souls are
// given.
constexpr int kAwakened[kPlotsOfAType] = {8, 13, 2};
constexpr std::array kCommon{2, 6, 7, 8, 11, 12, 13, 14, 15, 16, 17, 18, 19, 21};
// The chapter whose monsters roam each board, and how much power they need to be as hard to beat as
// others, in percent.
constexpr struct {
  int chapter, power;
} kBoards[] = {{3, 107}, {4, 95}, {5, 100}, {2, 109}, {26, 100}, {16, 95}};

int openingOf(Visit& visit, int board) {
  return visit.tables().getExploreSelectCSVFile().getRowDataByKey(board).whole(EXPLORE_level);
}

class Maker {
 public:
  Maker(Visit& visit, int difficulty, Dice dice)
      : m_visit(visit),
        m_difficulty(difficulty),
        m_level(fairLevel(visit, openingOf(visit, difficulty))),
        m_dice(dice) {}

  MsgEventUnit make(int type) {
    m_visit.show(fill(type), m_event.mutable_item_list()->mutable_item_info());
    if (m_event.has_enemy_list()) {
      *m_event.mutable_attack_team() = fullTeam(m_visit, bestTeam(m_visit));
      *m_event.mutable_summon_card_info() =
          summonsOf(m_visit.tables(), m_event.attack_team(), m_event.enemy_list());
    }
    return m_event;
  }

 private:
  Items fill(int type) {
    const int d = m_difficulty, souls = 1 + d / 2;
    switch (type) {
      case kAwakening: {
        const int card = kAwakened[plot(type)];
        enemies({kCards + card, monster(1), monster(1), monster(2), monster(2)}, 130);
        return {{kSouls + card, souls}};
      }
      case kAnecdote:
        plot(type);
        return {{kWakan, 200 * d}};
      case kPedlar:
        goods();
        return {};
      case kGuidance:
        plot(type);
        return {{kPotion + (d - 1) / 2, 2}};
      case kBox:
        return {{drawFragment(m_dice), souls}};
      case kAmbush:
        enemies({monster(1), monster(1), monster(2), monster(m_dice.between(3, 5))}, 110);
        return {{kSilver, 2000 * d}};
      case kRival:
        rival();
        return {{kGold, 5 * d}};
      case kBlessing: {
        auto cards = kCommon;
        m_dice.shuffle(cards);
        Items gifts;
        for (const int card : std::span(cards).first(4)) gifts.push_back({kSouls + card, souls});
        return gifts;
      }
      case kJigsaw: {
        const int card = m_dice.pick(kCommon);
        m_event.set_card_id(kCards + card);
        return {{kSouls + card, souls}};
      }
      case kBlank:
        return {{kSilver, 500 * d}};
      case kTree:
        return {{kStamina, 10}};
      case kRuins:
        enemies({monster(m_dice.between(11, 13)), monster(1)}, 75);
        return {{kWakan, 300 * d}, {kHerb + 100 * m_dice.roll(5) + d - 1, 2}};
      case kAdventure:
        m_event.set_dlg_id(kAdventures + m_dice.roll(kAdventureCount));
        return m_visit.tables()
            .getCaveRiskCSVFile()
            .getRowDataByKey(m_event.dlg_id())
            .items(RISK_item_id_1, 3);
      case kInn:
        rival();
        return {{kSilver, 1500 * d}};
      case kClayTrial:
        enemies({kClayMother, kClayFigure, kClayFigure}, 68);
        // Each new figure that she makes is one more to fell: with the health of others she would
        // fall before the first.
        raiseAttribute(*m_event.mutable_enemy_list()->mutable_card_list(0), ENM_ATTR_HP, 9000);
        return {{kMarrowPill, souls}};
      case kMountain:
        rival();
        return {{kWakan, 600 * d}};
      default:
        return {};
    }
  }

  // Which of the type's plots it is.
  int plot(int type) {
    const int which = m_dice.roll(kPlotsOfAType);
    m_event.set_dlg_id(kPlots + 10 * type + which);
    return which;
  }

  int monster(int number) const {
    return 1'100'000 + 100 * kBoards[m_difficulty - 1].chapter + number;
  }

  // A player's cards grow by leaps, with each rank and each grade of gear, and monsters evenly with
  // their level. So their strength follows that of an ordinary hero of the same level: who has
  // cared well for his own wins more. Some are beaten easily, and some are to be let past.
  void enemies(const std::vector<int>& units, int percent) {
    constexpr int kOrdinaryHero = 9012, kHeroes = 5;
    MsgCommTeam& team = *m_event.mutable_enemy_list();
    team = makeTeam(m_visit.tables(), units, m_level);
    const int usual = kHeroes * makeGrownCard(m_visit.tables(), kOrdinaryHero, m_level).fighting();
    percent = percent * kBoards[m_difficulty - 1].power / 100 * m_dice.between(40, 120) / 100;
    strengthen(team, 10 * percent * usual / powerOf(team) - 1000);
    for (MsgCardUnit& card : *team.mutable_card_list()) {
      card.set_stage(1 + m_level / 6);
    }
  }

  void rival() {
    const int power = selfOf(m_visit).power / 100 * m_dice.between(80, 120);
    const Person& rival = *m_dice.pick(m_visit.crowd().near(power, 6));
    *m_event.mutable_role_info() = rival.info;
    *m_event.mutable_enemy_list() = holdingGround(rival.team);
    // At the highest levels the player is stronger than all of them.
    if (power > m_visit.crowd().all().front().power) {
      strengthen(*m_event.mutable_enemy_list(), 1000 * (power - rival.power) / rival.power);
    }
  }

  void goods() {
    const int card = m_dice.between(kFirstForSale, kLastForSale);
    const Row look = m_visit.tables().getExploreChangeCSVFile().getRowDataByKey(card);
    if (m_visit.amount(card) == 0) sell({card, 1}, {kGold, look.whole(CHANGE_COST)});
    sell({kPotion + (m_difficulty - 1) / 2, 5}, {kSilver, 2000 * m_difficulty});
    sell({kHerb + 100 * m_dice.roll(5) + m_difficulty - 1, 3}, {kSilver, 3000 * m_difficulty});
    sell({kRefiningStone, 5}, {kGold, 20});
    sell({kSouls + m_dice.pick(kCommon), 3}, {kGold, 45});
    sell({drawFragment(m_dice), 3}, {kGold, 40});
  }

  void sell(ItemCount item, ItemCount price) {
    ItemUnits both;
    m_visit.show({item, price}, &both);
    MsgExploreShopUnit& goods = *m_event.add_shop_list();
    *goods.mutable_shop_item() = both[0];
    *goods.mutable_consume_item() = both[1];
    goods.set_item_no(m_event.shop_list_size());
    goods.set_buy_num(0);
  }

  Visit& m_visit;
  int m_difficulty, m_level;
  Dice m_dice;
  MsgEventUnit m_event;
};

}  // namespace

MsgEventUnit makeEvent(Visit& visit, int type, int difficulty, Dice dice) {
  return Maker(visit, difficulty, dice).make(type);
}

Items earnedBy(int type, int result, const MsgEventUnit& event) {
  constexpr int kOtherwise = 2;
  if (result <= 0) return {};
  if (type == kInn && result == kOtherwise) return {{kMovePowerItem, 2}};
  Items items;
  for (const MsgItemUnit& offer : event.item_list().item_info()) {
    int count = offer.item_num();
    if (type == kBlessing && offer.item_id() != result) continue;
    if (type == kTree && result == kOtherwise) count /= 2;
    if (type == kClayTrial) count *= std::min(result, kMostKillsPaid);
    items.push_back({offer.item_id(), count});
  }
  need(type != kBlessing || !items.empty(), errorcodes::ERROR_PARAM_VALUE_INVALID);
  return items;
}

}  // namespace explore

void addExploreEvents(Rules& rules) {
  rules.keepItem(explore::kMovePowerItem,
                 {[](Visit& visit, int) { return visit.amount(kMovePower); },
                  [](Visit& visit, int, int change) {
                    change < 0 ? visit.take(kMovePower, -change) : visit.give(kMovePower, change);
                  },
                  kMovePowerLess});
}

}  // namespace plorx::devserver
