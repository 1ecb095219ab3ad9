/*
 * Shows the fairy shop and the VIP shop on one screen and switches between them. Each shop has a
 * stock, which is told how to load, what to do with a list or a refusal, and when its goods are
 * out of date. Lists arrive in ShopData and are drawn from there, the fairy goods on the frame's
 * pages and the VIP goods in a grid. Refreshes and purchases are checked locally, then sent, and
 * their answers redraw the shop that they were meant for. The shop lesson points at the first
 * fairy good.
 */
#include "features/shop/XianLingShopLayer.h"

#include "engine/controls/Button.h"
#include "features/vip/VipData.h"
#include "msgshop.pb.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "tables/ServerClock.h"
#include "ui/Grid.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"
#include "ui/WhyNot.h"
#include "widgets/guide/Guidance.h"
#include "widgets/Price.h"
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
  ui["refresh_btn"].setVisible(true).bindBTN("商店刷新按钮", [this] { askToRefresh(); });
  ui["vipshop_btn"].setVisible(true).bindBTN("切换商店", [this] {
    switchTo(m_shop == ShopData::FAIRY ? ShopData::VIP : ShopData::FAIRY);
  });
  // Both stocks learn their rules here, before the first load at the end of the constructor needs
  // them.
  for (const Shop shop : {ShopData::FAIRY, ShopData::VIP}) supply(shop);
  on(kHourEvent, [this] {
    // The question names a price and a count, which no longer hold once the goods are out of date.
    if (m_question && !stockOf(m_shop).isCurrent()) m_question->close();
  });
  on(kVipLevelEvent, [this] {  // a higher VIP can have new goods more often
    // A VIP list that is not current needs no request here, as switchTo loads it when the player
    // goes there.
    if (m_vipStock.isCurrent()) m_vipStock.load();
  });
  onPush({msgType_Shop, ShopData::kFairyList}, [this] { stock().showHeld(); });
  on<Button*>(kBuyPopupEvent, [](Button* const& button) {
    if (isGuided()) pointAt(View(*button));
  });
  switchUI();
  m_guide = &followGuide(ui, ForceType_shop, [this] { lead(); }, m_back);
  ui.after("load", 0, [this] { stockOf(m_shop).load(); });
}

// Each shop names the hour at which it draws other goods.
void XianLingShopLayer::supply(Shop shop) {
  constexpr int kNothingNewer = 406;
  const auto ask = [shop](const Reply& reply) { ShopData::getInstance().load(shop, reply); };
  const auto refused = [this, shop](int code) {
    CCMessageBoxForErrno(code);
    // After this code the list that ShopData already holds is shown, in addition to the message.
    if (code == kNothingNewer) stockOf(shop).showHeld();
  };
  // Decides whether the hours that have passed make the stock out of date. A refresh time of 43200
  // seconds gives hour 12 (43200 / 3600).
  const auto drawn = [this, shop](const PassedHours& passed) {
    // As long as a list is under way, its hour is not known either. With a new day the refreshes
    // begin anew.
    return !stockOf(shop).isCurrent() || passed.hasNewDay() ||
           passed.has(ShopData::getInstance().refreshOf(shop).time / kHour);
  };
  stockOf(shop).supply(ask, [this, shop] { showList(shop); }, refused, drawn);
}

Stock& XianLingShopLayer::stockOf(Shop shop) {
  // The fairy shop uses the inherited stock; the VIP goods need their own, so that both lists can
  // be held at once.
  return shop == ShopData::FAIRY ? stock() : m_vipStock;
}

void XianLingShopLayer::leave() { goToCity(); }

void XianLingShopLayer::switchTo(Shop shop) {
  // Set before switchUI, which reads it. A list that is still current is shown again without a
  // request.
  m_shop = shop;
  switchUI();
  if (!stockOf(shop).isCurrent()) stockOf(shop).load();
}

void XianLingShopLayer::switchUI() {
  const bool vip = m_shop == ShopData::VIP, known = stockOf(m_shop).isCurrent();
  ui["shopName_img"].setPicture(vip ? "img_sd_vipshop.png" : "img_sd_xldp.png");
  ui["toggle_img"].setPicture(vip ? "img_sd_shop.png" : "img_sd_vipshop_1.png");
  showPages(!vip);
  ui["lv_vip"].setVisible(vip);
  // While a list is under way nothing is known of its goods, so the shop is not called empty yet.
  ui["label_empty"].setVisible(known && stockOf(m_shop).items().empty());
  showNextDraw();
}

void XianLingShopLayer::showNextDraw() {
  const int time = ShopData::getInstance().refreshOf(m_shop).time;
  const bool known = stockOf(m_shop).isCurrent();
  // A draw later than now is today's, any other is tomorrow's. At 13:00, or 46800 seconds, a time
  // of 64800 reads as today at 18:00:00 and one of 43200 as tomorrow at 12:00:00.
  const bool today = time > ServerClock::getInstance().secondsOfDay();
  const char* const day = today ? "txt_shop_draws_today" : "txt_shop_draws_tomorrow";
  ui["refresh_lbl"].setVisible(known).setText(txt(day));
  ui["time_lbl"].setText(known ? fill("%d:00:00", time / kHour) : "");
}

void XianLingShopLayer::showList(Shop shop) {
  shop == ShopData::FAIRY ? drawFairyGoods() : drawVipGoods();
  switchUI();
}

// After a purchase or a refresh.
void XianLingShopLayer::showChanges(Shop shop) {
  // A stock that went out of date in the meantime is not drawn from old data; its next load brings
  // the goods.
  if (stockOf(shop).isCurrent()) showList(shop);
}

void XianLingShopLayer::drawFairyGoods() {
  std::vector<Goods> goods;
  for (const MsgFairyUnit& unit : ShopData::getInstance().getAnsMsg().fairy_info().fairy_list()) {
    // The size before the push, plus one, numbers the goods from 1, as ShopData::buy counts them.
    goods.push_back(goodsOf(unit, static_cast<int>(goods.size()) + 1));
  }
  showGoods(goods, {this, [this](ShopItem& item) { buy(ShopData::FAIRY, item.goods().number); }});
  // lead() points at the cell of the first good, so the guide is asked again now that the goods
  // have been drawn.
  m_guide->again();
}

void XianLingShopLayer::drawVipGoods() {
  const auto& goods = ShopData::getInstance().getAnsMsg().vip_shop_info().shop_list();
  std::vector<Ref<ShopItem>> items;
  fillGrid(ui["lv_vip"], ui["layout_vip"], 3, goods.size(), [&](const View& cell, int index) {
    const int position = index + 1;
    items.push_back(ShopItem::create(cell, goodsOf(goods[index], position)));
    // The position is captured by value, because the selector runs after this loop and its
    // variables are gone.
    items.back()->setSureSelector(
        {this, [this, position](ShopItem&) { buy(ShopData::VIP, position); }});
    const int needed = goods[index].vip_level();
    const View level = cell["vipdengji_img"].setVisible(true);
    level.setPicture(fill("img_sd_vip%d.png", needed));
    redWhileShort(level, [] { return GameRole::getRole().vip; }, needed);
  });
  m_vipStock.put(std::move(items));
}

void XianLingShopLayer::askToRefresh() {
  // Price and count come with the list, so without a current one the button loads it instead of
  // asking the question.
  if (!stockOf(m_shop).isCurrent()) return stockOf(m_shop).load();
  const ShopData& shops = ShopData::getInstance();
  if (refuseFor(shops.whyNotRefresh(m_shop))) return;
  // Keeps the shop that was asked about; m_shop may name the other one by the time the answer
  // arrives.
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
  // A fairy purchase is also announced, reported to the lesson if that is running, and followed by
  // a new request for the list. A VIP purchase is redrawn from what ShopData holds.
  const auto bought = [this, shop] {
    if (shop == ShopData::FAIRY) {
      tell("txt_ChangeLayer_gmcg");
      reportIfCurrent(ForceType_shop);
      stock().load();
    }
    showChanges(shop);
  };
  shops.buy(shop, good, onAnswer(bought, refused(shop)));
}

Refused XianLingShopLayer::refused(Shop shop) {
  // The lesson hears of the code as well, since the refused purchase may be the step that it waits
  // for.
  const auto tellWhy = [](int code) {
    CCMessageBoxForErrno(code);
    refusedInGuide(ForceType_shop, code);
  };
  return stockOf(shop).orAskAnew(tellWhy);
}

void XianLingShopLayer::lead() {
  // There is no cell to point at before the list is there; drawFairyGoods calls the guide again
  // once it is.
  if (!stock().isCurrent()) return stock().load();
  // A player who left between the purchase and its report has nothing more to buy.
  const auto& items = stock().items();
  if (items.empty() || items.front()->goods().sold) return reportGuide(ForceType_shop);
  pointAt(items.front()->cell);
}

}  // namespace plorx
