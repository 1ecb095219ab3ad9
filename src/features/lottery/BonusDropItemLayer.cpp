/*
 * Lists what one lottery area can drop, spread over three tabs. The constructor collects the item
 * ids from BonusData, sortDrops() sorts them once into the tab lists, and showTab() only puts one
 * of those finished lists into the grid. An item's place follows from its row in the item table,
 * so an id without a row, or of a kind that kindOf() does not know, is left out.
 */
#include "features/lottery/BonusDropItemLayer.h"

#include <algorithm>
#include <optional>

#include "features/lottery/BonusData.h"
#include "msglottery.pb.h"
#include "player/ItemTypes.h"
#include "tables/columns/Items.h"
#include "tables/Rows.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

constexpr int kColumns = 5;

// In the order in which they are listed.
enum class Kind { Card, Soul, Rune, Herb, HerbFragment, ForgeMaterial, OtherMaterial };

// The thousands of an id tell the kind: 23015 / 1000 is 23, a herb. Anything outside 22 to 24
// still gets a place, at the very end.
Kind materialKind(int id) {
  switch (id / 1000) {
    case 23:
      return Kind::Herb;
    case 24:
      return Kind::HerbFragment;
    case 22:
      return Kind::ForgeMaterial;
    default:
      return Kind::OtherMaterial;
  }
}

// Consumables are decided first, so the check for souls by id touches only the other big types. An
// empty result means that the item is not listed at all.
std::optional<Kind> kindOf(const Row& item) {
  constexpr int kMaterial = 2, kConsumable = 3, kSoulThousands = 20;
  const int id = item.whole(DAOJU_Id), type = item.whole(DAOJU_LeiBie);
  const int bigType = item.whole(DAOJU_DaoJuLeiXing);
  if (bigType == kConsumable) return type == ITEM_TYPE_RUNE ? Kind::Rune : materialKind(id);
  if (id / 1000 == kSoulThousands) return Kind::Soul;
  if (bigType == kMaterial) return type == ITEM_TYPE_CARD ? Kind::Card : materialKind(id);
  return {};
}

}  // namespace

DropTabs sortDrops(std::span<const int> items) {
  struct Drop {
    Kind kind;
    int quality, id;
  };
  std::vector<Drop> drops;
  for (const int id : items) {
    const Row item = itemRow(id);
    if (!item) continue;
    if (const auto kind = kindOf(item)) drops.push_back({*kind, item.whole(DAOJU_PinZhi), id});
  }
  // The quality is negated to bring the best to the front within a kind: quality 5 becomes -5 and
  // sorts before -3. Equal pairs keep the server's order, as the sort is stable.
  std::ranges::stable_sort(drops, {}, [](const Drop& d) { return std::pair(d.kind, -d.quality); });
  DropTabs tabs;
  for (const Drop& drop : drops) {
    // This leans on the order of Kind: Card and Soul lie before Rune and go to list 0, Rune to 1,
    // all after it to 2. A new kind has to be inserted with that in mind.
    tabs[drop.kind < Kind::Rune ? 0 : drop.kind == Kind::Rune ? 1 : 2].push_back(drop.id);
  }
  return tabs;
}

BonusDropItemLayer::BonusDropItemLayer(int area) : Screen("1bonus/diaoluowupin") {
  std::vector<int> items;
  for (const auto& item : BonusData::getInstance().getArea(area).item_list()) {
    items.push_back(item.item_id());
  }
  m_tabs = sortDrops(items);
  // showTab() reads both m_tabs and m_grid, so they are set before the first call below.
  m_grid = GridView::create(ui["list"], ui["sample"], kColumns);
  bindClose("btn_close", "关闭天机渔场掉落界面");
  ui.bindTabs({"tab_1", "tab_2", "tab_3"}, 1, "上阵列表翻页", [this](int position) {
    showTab(position);
    return true;
  });
  ui["tabs"].setVisible(area != BonusData::WU_LIAN_CHI_BIAN);
  showTab(1);
}

void BonusDropItemLayer::showTab(int position) {
  const std::vector<int>& items = m_tabs[static_cast<size_t>(position - 1)];
  m_grid->show(items, [](const View& cell, int id, int) {
    const ItemIcon& icon = cell["place"].put(ItemIcon::create(id));
    cell["name"].setText(icon.getItemName()).setColor(qualityColor(icon.getItemQuality()));
  });
  // An empty tab has no entry 0 to scroll to.
  if (!items.empty()) m_grid->scrollToEntry(0);
}

}  // namespace plorx
