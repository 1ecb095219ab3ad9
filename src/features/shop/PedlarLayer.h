#pragma once

#include "features/shop/ShopScreen.h"

namespace plorx {

// The pedlar of the exploration board. Each purchase, and leaving, is a result of his event.
class PedlarLayer : public ShopScreen {
 public:
  // `steps` are those of the move that led to him.
  PedlarLayer(int difficulty, int steps);

 private:
  void buy(ShopItem& item);
  void leave() override;
  void report(int result, int purchase, const Reply& reply) const;

  int m_difficulty, m_steps;
  int m_bought = 0;
  bool m_asked = false;          // for a purchase, whatever came of it
  bool m_refusedBefore = false;  // the leaving
};

}  // namespace plorx
