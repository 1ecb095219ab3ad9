/*
 * Gives shops a common frame and lays their goods out in pages. A shop calls sell() with a way to
 * ask and a way to show; the latter ends in showGoods(), which rebuilds the pages and hands the
 * new items to the stock. The arrows depend on page, page count and visibility, so whatever
 * changes one of these calls showArrows().
 */
#include "widgets/shop/ShopFrame.h"

#include "engine/controls/PageView.h"
#include "engine/nodes/Armature.h"
#include "ui/QKUI.h"

namespace plorx {

void showLanterns(const View& ui) {
  for (int side = 1; side <= 2; ++side) {
    const Ref<Armature> lantern = Armature::create("kf_deng");
    ui.at("denglong_", side)->addChild(lantern);
    lantern->play("appear", Armature::Loop::Once);
    ui.at("node_effect_", side)
        ->addChild(QKUI::createEffectPathWithEvent("1shop/effect_denglong", {0, 36}, true));
  }
}

ShopFrame::ShopFrame(const Words& words) : Screen("1shop/frame") {
  showLanterns(ui);
  ui["shopName_img"].setPicture(words.titlePicture);
  ui["refresh_lbl"].setText(words.note);
  auto& pages = ui["PageView"].as<PageView>();
  pages.setTurnHandler([this](int) { showArrows(); });
  // Neither arrow checks the range itself; showArrows() hides the one that would lead past an end.
  ui["left_btn"].bindBTN(words.previousOpname,
                         [&pages] { pages.scrollToPage(pages.current() - 1); });
  ui["right_btn"].bindBTN(words.nextOpname, [&pages] { pages.scrollToPage(pages.current() + 1); });
}

void ShopFrame::sell(Stock::Ask ask, View::Call show) {
  // The stock gets its two callbacks before load() makes it ask for goods.
  m_stock.supply(std::move(ask), std::move(show));
  m_stock.load();
}

// While the stock is withdrawn, the button loads the present goods and does not run the shop's
// refresh.
void ShopFrame::bindRefresh(std::string opname, View::Call refresh) {
  ui["refresh_btn"].setVisible(true).bindBTN(
      std::move(opname),
      [this, refresh = std::move(refresh)] { m_stock.isWithdrawn() ? m_stock.load() : refresh(); });
}

void ShopFrame::showGoods(const std::vector<Goods>& goods, const ShopItem::Buy& buy) {
  const View pages = ui["PageView"];
  // Noted before clear() empties the view, so that the player can be put back on the same page.
  const int shown = pages.as<PageView>().current();
  pages.clear();
  std::vector<Ref<ShopItem>> items;
  // Adds pages until every one of the goods has a cell and hides the cells left over: 8 goods on
  // pages of six fill 2 cells of the second and hide 4. The sample page needs at least one
  // "maincell", or the loop would not end.
  while (items.size() < goods.size()) {
    for (const View& cell : pages.addItem(m_page).all("maincell", 1)) {
      cell.setVisible(items.size() < goods.size());
      if (!cell->visible()) continue;
      items.push_back(ShopItem::create(cell, goods[items.size()]));
      items.back()->setSureSelector(buy);
    }
  }
  pages.as<PageView>().jumpToPage(shown);
  m_stock.put(std::move(items));
  ui["label_empty"].setVisible(goods.empty());
  showArrows();
}

void ShopFrame::showPages(bool shown) {
  ui["PageView"].setVisible(shown);
  showArrows();
}

void ShopFrame::showArrows() {
  const auto& pages = ui["PageView"].as<PageView>();
  ui["left_btn"].setVisible(pages.visible() && pages.current() > 0);
  // Pages count from 0: on page 2 of 3 pages, 2 + 1 is not below 3 and the right arrow goes.
  ui["right_btn"].setVisible(pages.visible() && pages.current() + 1 < pages.pages());
}

}  // namespace plorx
