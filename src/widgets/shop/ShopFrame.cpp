#include "widgets/shop/ShopFrame.h"

#include "engine/controls/PageView.h"
#include "engine/nodes/Armature.h"
#include "net/Poll.h"
#include "runtime/ErrorCodes.h"
#include "tables/ServerClock.h"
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
  ui["left_btn"].bindBTN(words.previousOpname,
                         [&pages] { pages.scrollToPage(pages.current() - 1); });
  ui["right_btn"].bindBTN(words.nextOpname, [&pages] { pages.scrollToPage(pages.current() + 1); });
}

void ShopFrame::stock(Ask ask, View::Call show, Refused refused) {
  m_load = [this, ask = std::move(ask), show = std::move(show), refused = std::move(refused)] {
    ask(toShow(
        [this, show, draws = m_draws] {
          if (draws == m_draws) m_outdated = false;
          show();
        },
        refused));
  };
  m_load();
  const auto again = pollingAgain(*this, [this] {
    if (m_outdated) m_load();
  });
  on<PassedHours>(kHourEvent, [this, again](const PassedHours& passed) {
    if (!passed.hasNewDay()) return;
    ++m_draws;
    m_outdated = true;
    withdrawGoods();
    again();
  });
}

void ShopFrame::withdrawGoods() {
  for (const Ref<ShopItem>& item : m_items) item->withdraw(m_load);
}

Refused ShopFrame::unlessWithdrawn(Refused refused) const {
  return unlessWithdrawn(std::move(refused), [this] { m_load(); });
}

Refused ShopFrame::unlessWithdrawn(Refused refused, View::Call load) {
  return [refused = std::move(refused), load = std::move(load)](int code) {
    const bool sold = code == kSold || code == errorcodes::ERROR_ARENA_HONOR_BUY_LIMIT;
    if (code == kWithdrawn || sold) load();
    if (code != kWithdrawn) refused(code);
  };
}

void ShopFrame::bindRefresh(std::string opname, View::Call refresh) {
  ui["refresh_btn"].setVisible(true).bindBTN(
      std::move(opname),
      [this, refresh = std::move(refresh)] { m_outdated ? m_load() : refresh(); });
}

void ShopFrame::showGoods(const std::vector<Goods>& goods, const ShopItem::Buy& buy) {
  const View pages = ui["PageView"];
  const int shown = pages.as<PageView>().current();
  pages.clear();
  m_items.clear();
  while (m_items.size() < goods.size()) {
    for (const View& cell : pages.addItem(m_page).all("maincell")) {
      cell.setVisible(m_items.size() < goods.size());
      if (!cell->visible()) continue;
      m_items.push_back(ShopItem::create(cell, goods[m_items.size()]));
      m_items.back()->setSureSelector(buy);
    }
  }
  pages.as<PageView>().jumpToPage(shown);
  if (m_outdated) withdrawGoods();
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
  ui["right_btn"].setVisible(pages.visible() && pages.current() + 1 < pages.pages());
}

}  // namespace plorx
