#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "widgets/shop/Stock.h"

namespace plorx {

// Hangs two lanterns into the places denglong_1, denglong_2 and their light into node_effect_1,
// node_effect_2.
void showLanterns(const View& ui);

// What every shop stands in: lanterns, title, pages of six goods with their arrows, and below them
// a note ("refresh_lbl"), a time ("time_lbl") and a refresh button. A shop derives from it, adds
// its resource bar and sends its own requests.
class ShopFrame : public Screen {
 protected:
  struct Words {
    std::string_view titlePicture;
    std::string note;
    std::string previousOpname, nextOpname;
  };

  explicit ShopFrame(const Words& words);

  // Another sample of a page, with cells "maincell1", "maincell2" and so on.
  void usePage(const View& sample) { m_page = sample; }
  // False makes room for something else.
  void showPages(bool shown);
  // Asks for the goods, now and with each new day. `show` ends in showGoods().
  void sell(Stock::Ask ask, View::Call show);
  Stock& stock() { return m_stock; }
  // Shows the button.
  void bindRefresh(std::string opname, View::Call refresh);
  // In place of the earlier goods; it stays on its page.
  void showGoods(const std::vector<Goods>& goods, const ShopItem::Buy& buy);

 private:
  void showArrows();

  View m_page = ui["layout"];
  Stock m_stock{*this};
};

}  // namespace plorx
