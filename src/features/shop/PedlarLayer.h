#pragma once

#include "features/shop/ShopScreen.h"

namespace plorx {

// The pedlar of the exploration board. Each purchase, and leaving, is a result of his event.
class PedlarLayer : public ShopScreen {
 public:
  // `steps` are those of the move that led to him.
  PedlarLayer(int difficulty, int steps);

 private:
  enum class Trade {
    Offered,
    LeavingRefused,  // and nothing asked for
    Begun,
    Over,  // another device of his has gone on
  };

  void askAnew(const Reply& reply) const;
  void showAnew();
  void show();
  void buy(ShopItem& item);
  void leave() override;
  void report(int result, int purchase, const Reply& reply) const;

  int m_difficulty, m_steps;
  int m_bought = 0;
  int m_wanted = 0;  // the goods asked for last, whatever came of it
  Trade m_trade = Trade::Offered;
};

}  // namespace plorx
