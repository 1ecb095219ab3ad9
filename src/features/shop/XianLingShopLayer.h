#pragma once

#include "features/shop/ShopData.h"
#include "features/shop/ShopScreen.h"

namespace plorx {

class Dialog;
class GuideFollower;
struct PassedHours;

// The fairy shop, and behind a toggle the VIP shop.
class XianLingShopLayer : public ShopScreen {
 public:
  explicit XianLingShopLayer(ShopData::Shop first);

 private:
  using Shop = ShopData::Shop;

  void leave() override;
  void switchTo(Shop shop);
  void switchUI();
  void showNextDraw();

  void load(Shop shop);
  void withdrawGoods(const PassedHours& passed);
  void showList(Shop shop);
  void showChanges(Shop shop);
  void drawFairyGoods();
  void drawVipGoods();

  void askToRefresh();
  void buy(Shop shop, int good);
  Refused refused(Shop shop);

  void lead(int guide);

  Shop m_shop;
  bool m_known[2] = {};  // by shop: what it sells now
  int m_draws[2] = {};   // of other goods by the server, as far as this screen has seen
  std::vector<Ref<ShopItem>> m_vipItems;
  Weak<Dialog> m_question;  // about a refresh
  GuideFollower* m_guide = nullptr;
};

}  // namespace plorx
