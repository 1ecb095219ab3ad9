/*
 * Declares one screen for two shops. The methods that deal with a request or its answer take the
 * shop as an argument, because the player can switch while an answer is under way.
 */
#pragma once

#include "features/shop/ShopData.h"
#include "features/shop/ShopScreen.h"

namespace plorx {

class Dialog;
class GuideFollower;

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

  void supply(Shop shop);
  Stock& stockOf(Shop shop);
  void showList(Shop shop);
  void showChanges(Shop shop);
  void drawFairyGoods();
  void drawVipGoods();

  void askToRefresh();
  void buy(Shop shop, int good);
  Refused refused(Shop shop);

  void lead();

  Shop m_shop;
  // Only the VIP goods; those of the fairy shop are in the inherited stock().
  Stock m_vipStock{*this};
  Weak<Dialog> m_question;  // about a refresh
  GuideFollower* m_guide = nullptr;
};

}  // namespace plorx
