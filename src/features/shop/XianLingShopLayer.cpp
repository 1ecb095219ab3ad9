#include "features/shop/XianLingShopLayer.h"

#include "engine/controls/Button.h"
#include "msgshop.pb.h"
#include "net/MsgType.h"
#include "net/Poll.h"
#include "tables/ServerClock.h"
#include "ui/Grid.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"
#include "ui/WhyNot.h"
#include "widgets/guide/Guidance.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

constexpr int kHour = 3600;

bool isGuided() { return GuideManager::getInstance().getCurrentGuideId() == ForceType_shop; }

template <class Unit>
Goods goodsOf(const Unit& unit, int position) {
  return Goods::of(unit.shop_item(), unit.consume_item(), unit.has_buy() != 0, position);
}

}  // namespace

XianLingShopLayer::XianLingShopLayer(Shop first)
    : ShopScreen("img_sd_xldp.png", ""), m_shop(first) {
  ui.addLayout("1shop/vip");
  bindRefresh("商店刷新按钮", [this] { askToRefresh(); });
  ui["vipshop_btn"].setVisible(true).bindBTN("切换商店", [this] {
    switchTo(m_shop == ShopData::FAIRY ? ShopData::VIP : ShopData::FAIRY);
  });
  const auto ask = pollingAgain(*this, [this] {
    if (!m_known[m_shop]) load(m_shop);
  });
  on<PassedHours>(kHourEvent, [this, ask](const PassedHours& passed) {
    withdrawGoods(passed);
    if (m_known[m_shop]) showNextDraw();  // midnight turns tomorrow into today
    ask();
  });
  onPush({msgType_Shop, ShopData::kFairyList}, [this] { showList(ShopData::FAIRY); });
  on<Button*>(kBuyPopupEvent, [](Button* const& button) {
    if (isGuided()) pointAt(View(*button));
  });
  switchUI();
  m_guide = &followGuide(ui, [this](int guide) { lead(guide); });
  ui.after("load", 0, [this] { load(m_shop); });
}

void XianLingShopLayer::leave() { goToCity(); }

void XianLingShopLayer::switchTo(Shop shop) {
  m_shop = shop;
  switchUI();
  if (!m_known[shop]) load(shop);
}

void XianLingShopLayer::switchUI() {
  const bool vip = m_shop == ShopData::VIP, known = m_known[m_shop];
  ui["shopName_img"].setPicture(vip ? "img_sd_vipshop.png" : "img_sd_xldp.png");
  ui["toggle_img"].setPicture(vip ? "img_sd_shop.png" : "img_sd_vipshop_1.png");
  showPages(!vip);
  ui["lv_vip"].setVisible(vip);
  ui["label_empty"].setVisible(known && (vip ? m_vipItems : items()).empty());
  showNextDraw();
}

void XianLingShopLayer::showNextDraw() {
  const int time = ShopData::getInstance().refreshOf(m_shop).time;
  const bool known = m_known[m_shop], today = time > ServerClock::getInstance().secondsOfDay();
  const char* const day = today ? "txt_shop_draws_today" : "txt_shop_draws_tomorrow";
  ui["refresh_lbl"].setVisible(known).setText(txt(day));
  ui["time_lbl"].setText(known ? fill("%d:00:00", time / kHour) : "");
}

void XianLingShopLayer::load(Shop shop) {
  const auto show = [this, shop, draws = m_draws[shop]] {
    if (draws == m_draws[shop]) return showList(shop);
    if (!m_known[shop]) load(shop);
  };
  ShopData::getInstance().load(shop, toShow(show, [show](int code) {
                                 code == kWithdrawn ? show() : CCMessageBoxForErrno(code);
                               }));
}

// Each shop names the hour at which it draws other goods. What was asked before the hour may be
// answered after it, and must not put the old goods on sale again.
void XianLingShopLayer::withdrawGoods(const PassedHours& passed) {
  for (const Shop shop : {ShopData::FAIRY, ShopData::VIP}) {
    // As long as a list is under way, its hour is not known either.
    const int drawnAt = ShopData::getInstance().refreshOf(shop).time / kHour;
    if (m_known[shop] && !passed.has(drawnAt)) continue;
    m_known[shop] = false;
    ++m_draws[shop];
    for (const Ref<ShopItem>& item : shop == ShopData::FAIRY ? items() : m_vipItems) {
      item->withdraw([this, shop] { load(shop); });
    }
    if (shop == m_shop && m_question) m_question->close();
  }
}

void XianLingShopLayer::showList(Shop shop) {
  shop == ShopData::FAIRY ? drawFairyGoods() : drawVipGoods();
  m_known[shop] = true;
  switchUI();
}

// After a purchase or a refresh.
void XianLingShopLayer::showChanges(Shop shop) {
  if (m_known[shop]) showList(shop);
}

void XianLingShopLayer::drawFairyGoods() {
  std::vector<Goods> goods;
  for (const MsgFairyUnit& unit : ShopData::getInstance().getAnsMsg().fairy_info().fairy_list()) {
    goods.push_back(goodsOf(unit, static_cast<int>(goods.size()) + 1));
  }
  showGoods(goods, {this, [this](ShopItem& item) { buy(ShopData::FAIRY, item.goods().number); }});
  m_guide->again();
}

void XianLingShopLayer::drawVipGoods() {
  const auto& goods = ShopData::getInstance().getAnsMsg().vip_shop_info().shop_list();
  m_vipItems.clear();
  fillGrid(ui["lv_vip"], ui["layout_vip"], 3, goods.size(), [&](const View& cell, int index) {
    const int position = index + 1;
    m_vipItems.push_back(ShopItem::create(cell, goodsOf(goods[index], position)));
    m_vipItems.back()->setSureSelector(
        {this, [this, position](ShopItem&) { buy(ShopData::VIP, position); }});
    cell["vipdengji_img"].setVisible(true).setPicture(
        fill("img_sd_vip%d.png", goods[index].vip_level()));
  });
}

void XianLingShopLayer::askToRefresh() {
  if (!m_known[m_shop]) return load(m_shop);
  const ShopData& shops = ShopData::getInstance();
  if (refuseFor(shops.whyNotRefresh(m_shop))) return;
  const auto refresh = [this, shop = m_shop] {
    const auto done = [this, shop] {
      showChanges(shop);
      tell("txt_refresh_sucess_tip");
    };
    ShopData::getInstance().refresh(shop, onAnswer(done, refused(shop)));
  };
  const ShopData::Refresh today = shops.refreshOf(m_shop);
  m_question =
      &askToSpend({txt("txt_activity_desc_41"),
                   today.cost,
                   txt("txt_territory_xianyu"),
                   {plainWords(txt("txt_shop_desc_6"))},
                   PriceQuestion::Count{txt("txt_battle_desc_22"), today.count, today.limit}},
                  {this, refresh});
}

void XianLingShopLayer::buy(Shop shop, int good) {
  ShopData& shops = ShopData::getInstance();
  if (refuseFor(shops.whyNotBuy(shop, good))) return;
  const auto bought = [this, shop] {
    if (shop == ShopData::FAIRY) {
      tell("txt_ChangeLayer_gmcg");
      reportIfCurrent(ForceType_shop);
      load(shop);
    }
    showChanges(shop);
  };
  shops.buy(shop, good, onAnswer(bought, refused(shop)));
}

Refused XianLingShopLayer::refused(Shop shop) {
  const auto tellWhy = [](int code) {
    CCMessageBoxForErrno(code);
    refusedInGuide(ForceType_shop, code);
  };
  return unlessWithdrawn(tellWhy, [this, shop] { load(shop); });
}

void XianLingShopLayer::lead(int guide) {
  if (guide != ForceType_shop) return;
  if (!m_known[ShopData::FAIRY]) return load(ShopData::FAIRY);
  // A player who left between the purchase and its report has nothing more to buy.
  if (items().empty() || items().front()->goods().sold) return reportGuide(guide);
  pointAt(items().front()->cell);
}

}  // namespace plorx
