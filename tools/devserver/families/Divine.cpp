// The fortune of the day. The families whose modules it can favour ask for their bonus.
#include "devserver/families/Divine.h"

#include <algorithm>
#include <numeric>

#include "devserver/Family.h"
#include "msgdivine.pb.h"
#include "tables/ModuleId.h"
#include "tables/ModuleTable.h"

namespace plorx::devserver {
namespace {

enum Opt { kCurrent = 1, kRedraw };
constexpr int kRedrawPrice = 20;
constexpr int kModules = 12, kRows = 3;
constexpr int kAllGods = 5;  // the left phrase that favours every module
constexpr int kLuck = 300;   // per mille, of the bonuses that are a chance

// So many of the ids of a table, none twice.
std::vector<int> drawIds(Dice& dice, const QKCSVFile& table, size_t count) {
  std::vector<int> ids;
  for (const Row& row : rowsOf(table)) ids.push_back(row.whole(0));
  dice.shuffle(ids);
  ids.resize(count);
  return ids;
}

// Those that open with a level; the others are there from the start.
constexpr std::pair<Favour, int> kOpening[] = {
    {Favour::cityDefence, MODULE_SWXQ}, {Favour::caves, MODULE_DTFD},
    {Favour::remains, MODULE_WHYJ},     {Favour::exploration, MODULE_TS},
    {Favour::dailyTasks, MODULE_RW_MR}, {Favour::plunder, MODULE_DBDH}};

// At the level with which the day's fortune was first read: it does not change with the next one.
bool isOpenToday(Visit& visit, int module) {
  int& level = visit.today("divine.level");
  if (level == 0) level = visit.role().team_level();
  return std::ranges::none_of(kOpening, [&](const auto& opening) {
    return static_cast<int>(opening.first) == module &&
           level < getModuleOpenLevel(visit.tables().getUINumCSVFile(), opening.second);
  });
}

void addBonuses(Visit& visit, Dice& dice, MsgDivineData& fortune) {
  std::vector<int> modules(kModules);
  std::iota(modules.begin(), modules.end(), 1);
  dice.shuffle(modules);
  if (fortune.left_words_id() != kAllGods) {
    // Its page shows the prices of the client's tables, whatever the fortune says.
    std::erase(modules, static_cast<int>(Favour::forge));
    std::ranges::stable_partition(modules, [&](int module) { return isOpenToday(visit, module); });
    modules.resize(kRows);
  }
  constexpr Favour kItemChances[] = {Favour::fishing, Favour::cityDefence, Favour::remains,
                                     Favour::exploration};
  for (const int module : modules) {
    const bool countsItems = contains(kItemChances, static_cast<Favour>(module));
    MsgDivineUnit& bonus = *fortune.add_divine_list();
    bonus.set_module_id(module);
    bonus.set_type(countsItems ? 0 : 1);
    bonus.set_value(countsItems ? dice.between(1, 3) : 5 * dice.between(4, 30));
  }
}

MsgDivineData fortuneOf(Visit& visit) {
  GameTables& tables = visit.tables();
  Dice dice({visit.gid(), dayOf(visit.now), visit.today("divine.redraws")});
  MsgDivineData fortune;
  fortune.set_left_words_id(drawIds(dice, tables.get_divine_left_words_conf_CSVFile(), 1)[0]);
  fortune.set_right_words_id(drawIds(dice, tables.get_divine_right_words_conf_CSVFile(), 1)[0]);
  addBonuses(visit, dice, fortune);
  for (const int id : drawIds(dice, tables.get_divine_bad_words_conf_CSVFile(), kRows)) {
    fortune.add_bad_list(id);
  }
  fortune.set_consume_gold(kRedrawPrice);
  fortune.set_update_time(midnightBefore(visit.now) + kDay);
  return fortune;
}

int bonusOf(Visit& visit, Favour module) {
  const MsgDivineData fortune = fortuneOf(visit);
  const auto* bonus =
      findIn(fortune.divine_list(), &MsgDivineUnit::module_id, static_cast<int>(module));
  return bonus ? bonus->value() : 0;
}

void tell(Visit& visit, const MsgReqDivine&, MsgAnsDivine& answer) {
  *answer.mutable_divine_info() = fortuneOf(visit);
}

void redraw(Visit& visit, const MsgReqDivine& request, MsgAnsDivine& answer) {
  visit.take(kGold, kRedrawPrice);
  ++visit.today("divine.redraws");
  tell(visit, request, answer);
}

}  // namespace

int favoured(Visit& visit, Favour module, int amount) {
  const int bonus = bonusOf(visit, module);
  if (module == Favour::fairyShop) return amount - amount * bonus / 1000;
  return amount + (amount * bonus + 999) / 1000;  // also the plunder's small scores
}

int luckyFinds(Visit& visit, Favour module) {
  const int more = bonusOf(visit, module);
  return more > 0 && visit.chance(kLuck) ? more : 0;
}

void addLuckyFinds(Visit& visit, Favour module, Items& items) {
  constexpr int kFirstItem = 20000;
  const auto found =
      std::ranges::find_if(items, [](const auto& one) { return one.id >= kFirstItem; });
  if (found != items.end()) found->count += luckyFinds(visit, module);
}

void addDivine(Rules& rules) {
  rules.answer(msgType_Divine, {kCurrent}, tell);
  rules.answer(msgType_Divine, {kRedraw}, redraw);
}

}  // namespace plorx::devserver
