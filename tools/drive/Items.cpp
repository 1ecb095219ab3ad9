/*
 * Holds the client's amounts against those of the development server, for single items, for the
 * whole item table and for what the resource bars show. Everything rests on one lookup that finds
 * the client's figure in whichever store keeps that kind of item. Where the client may not know
 * the amount, the lookup gives nothing, and the two checks that can meet this put the server's
 * figure in its place, so that no difference arises. The amounts of earlier looks are kept in the
 * play, which lets a later check ask for a change instead of a total.
 */
#include "drive/Items.h"

#include <fmt/format.h>

#include "devserver/families/ExploreEvents.h"
#include "devserver/Visit.h"
#include "drive/Driver.h"
#include "drive/Play.h"
#include "drive/Road.h"
#include "drive/Sight.h"
#include "engine/art/Art.h"
#include "engine/controls/Widget.h"
#include "player/CardDataManager.h"
#include "player/GameRole.h"
#include "player/Holdings.h"
#include "player/ItemTypes.h"
#include "player/Modules.h"
#include "player/TreasureData.h"
#include "records/HeroData.h"
#include "records/MagicKeyData.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "widgets/bar/CommonBarLayer.h"

namespace plorx::drive {
namespace {

// A mode's own currency comes with that mode's answers alone, so the client need not know of an
// order. What has moved in play, its bar must show.
const std::map<int, BarCurrency> kOfModes = {{devserver::kHonor, BAR_HONOR},
                                             {devserver::kContribution, BAR_GONGXIAN},
                                             {devserver::kPlunderCoins, BAR_FABAOBI},
                                             {devserver::kMountainCoins, BAR_PIAOMIAOBI},
                                             {devserver::kMovePower, BAR_XINGDONGLI}};

// An empty result means that there is nothing to compare, which is different from 0. `moved`
// matters for the modes' own currencies alone.
std::optional<int> clientsAmount(int item, bool moved) {
  using namespace devserver;
  if (item == kGuildFunds) return {};
  if (const auto ofMode = kOfModes.find(item); ofMode != kOfModes.end()) {
    if (!moved) return {};
    return static_cast<int>(CommonBar::getInstance().getIconCountById(ofMode->second).amount);
  }
  // Both ends of the range count as looks.
  const bool isLook = item >= explore::kFirstForSale && item <= explore::kLastForSale;
  if (isLook || item == explore::kMovePowerItem) return {};
  if (item == kSkillPoints) return GameRole::getRole().curJnPoint;
  if (item == kTeamExperience) return GameRole::getRole().exp;
  const Row row = GameData::getInstance().getDaoJuCSVFile().getRowDataByKey(item);
  // A treasure counts as 1 when activated and as 0 otherwise, through the conversion from bool.
  if (row.whole(DAOJU_LeiBie) == ITEM_TYPE_TRUMP) {
    const MagicKeyData* treasure = TreasureData::getInstance().getMagicKeyById(item);
    // A login asks for the treasures only once they are unlocked.
    if (!treasure && !isModuleOpen(MODULE_ZD_FBCL)) return {};
    return treasure && treasure->isActivate;
  }
  // An id without a row in the table also goes on to the cards below, where an unknown one gives
  // 0.
  if (row && row.whole(DAOJU_LeiBie) != ITEM_TYPE_CARD) return ownedAmount(item);
  const HeroData* card = CardDataManager::sharedManager().getKaPaiById(item);
  return card && card->getCardIsActivate();
}

// Recognises a currency by the name of its picture. An item comes twice if two of its pictures are
// in sight.
std::vector<int> ofModesInBars(const Director& director) {
  std::vector<int> items;
  for (const Sighting& seen : lookAt(director)) {
    const auto* widget = dynamic_cast<const Widget*>(seen.node.get());
    if (!widget || !widget->picture()) continue;
    // The search upwards begins at the widget itself and ends with null if no bar holds it.
    const Node* above = widget;
    while (above && !dynamic_cast<const CommonBarLayer*>(above)) above = above->parent();
    for (const auto& [item, currency] : kOfModes) {
      if (above && widget->picture()->texture->name() == CommonBar::get_barInfo(currency)->img)
        items.push_back(item);
    }
  }
  return items;
}

}  // namespace

// After a look that found 10, `+3` asks for 13 and `-2` for 8, while a bare `3` asks for 3 itself.
void checkItem(Play& play, Words& words) {
  const int item = words.number();
  std::map<int, int>& seen = play.amountsSeen;
  std::optional<int> wanted;
  bool moved = false;
  if (!words.empty()) {
    const std::string amount = words.word();
    moved = amount.starts_with('+') || amount.starts_with('-');
    if (moved && !seen.contains(item)) throw ScriptError("needs an earlier look: `item ID`");
    wanted = Words(amount).number() + (moved ? seen[item] : 0);
  }
  play.driver().calm();
  play.driver().insist(1, [&]() -> std::string {
    // Both sides are read afresh on each try, as an answer may arrive between two of them.
    const int onServer = play.server().amount(item);
    const int onClient = clientsAmount(item, moved).value_or(onServer);
    if (onClient != onServer) {
      return fmt::format("the client has {}, the server {}", onClient, onServer);
    }
    if (wanted && onServer != *wanted) return fmt::format("is {}, not {}", onServer, *wanted);
    // Remembered only once all agrees. `wanted` was worked out before the tries, so this does not
    // shift it.
    seen[item] = onServer;
    return "";
  });
}

std::map<int, int> serversAmounts(Play& play) {
  const QKCSVFile& table = GameData::getInstance().getDaoJuCSVFile();
  // The server's amounts come back in the order of these ids, and the loop below pairs them by
  // index.
  std::vector<int> items{devserver::kSkillPoints, devserver::kTeamExperience}, amounts;
  for (int row = 0; row < table.getRows(); ++row) items.push_back(table.getRowData(row)->whole(0));
  play.tellServer([&](devserver::DevServer& server) { amounts = server.amounts(items); });
  std::map<int, int> all;
  for (size_t i = 0; i < items.size(); ++i) all[items[i]] = amounts[i];
  return all;
}

// Gathers all differences before it throws, so that one run names them all.
void checkAmounts(Play& play) {
  std::string differences;
  for (const auto& [item, onServer] : serversAmounts(play)) {
    const int onClient = clientsAmount(item, false).value_or(onServer);
    if (onClient == onServer) continue;
    differences +=
        fmt::format("\n  of {} the client has {}, the server {}", item, onClient, onServer);
  }
  if (!differences.empty()) throw ScriptError("the amounts differ:" + differences);
}

int checkBars(Play& play) {
  // Without such a bar the play is left as it is, not even calmed.
  if (ofModesInBars(play.driver().director()).empty()) return 0;
  play.driver().calm();
  std::vector<int> items;
  play.driver().insist(1, [&]() -> std::string {
    // Looked up again on each try, because the bars may have changed since the first look.
    items = ofModesInBars(play.driver().director());
    for (const int item : items) {
      // With `moved` set, the lookup reads the bar's number for these ids, so there is a value to
      // take.
      const int onClient = *clientsAmount(item, true), onServer = play.server().amount(item);
      if (onClient == onServer) continue;
      return fmt::format("of {} the bar has {}, the server {}", item, onClient, onServer);
    }
    return "";
  });
  return static_cast<int>(items.size());
}

}  // namespace plorx::drive
