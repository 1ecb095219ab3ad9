#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "widgets/shop/ShopItem.h"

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
  // How the goods are asked for, now and whenever the server may have drawn others, and what then
  // shows them. Until those are here, the old ones are not for sale, whatever is answered
  // meanwhile, and a tap on them or on the refresh button asks, too.
  using Ask = std::function<void(const Reply&)>;
  void stock(Ask ask, View::Call show, Refused refused = CCMessageBoxForErrno);
  void loadGoods() const { m_load(); }
  bool isOutdated() const { return m_outdated; }
  // For a purchase: asks for the goods again when that one is gone or sold by now.
  Refused unlessWithdrawn(Refused refused = CCMessageBoxForErrno) const;
  // The same for a shop that does not stock().
  static Refused unlessWithdrawn(Refused refused, View::Call load);
  // Shows the button.
  void bindRefresh(std::string opname, View::Call refresh);
  // In place of the earlier goods; it stays on its page.
  void showGoods(const std::vector<Goods>& goods, const ShopItem::Buy& buy);
  const std::vector<Ref<ShopItem>>& items() const { return m_items; }

 private:
  void withdrawGoods();
  void showArrows();

  View m_page = ui["layout"];
  View::Call m_load;
  bool m_outdated = false;
  int m_draws = 0;  // by the server, since the shop has opened
  std::vector<Ref<ShopItem>> m_items;
};

}  // namespace plorx
