#pragma once

#include <functional>
#include <vector>

#include "widgets/shop/ShopItem.h"

namespace plorx {

struct PassedHours;

// What a shop has on show. Once the server has drawn other goods these are withdrawn: nobody shall
// pay for what he does not see. Until the new ones are here, a tap on the old ones asks for them.
class Stock {
 public:
  using Ask = std::function<void(const Reply&)>;
  using Drawn = std::function<bool(const PassedHours&)>;

  explicit Stock(Node& shop) : m_shop(shop) {}

  // How the goods are asked for, what then shows them, and in which hours the server draws others:
  // by itself with each new day.
  void supply(Ask ask, View::Call show, Refused refused = CCMessageBoxForErrno, Drawn drawn = {});
  void load();
  // What is held is what is sold now: as an answer has it, or where a refusal leaves it so.
  void showHeld();
  // In place of the earlier ones.
  void put(std::vector<Ref<ShopItem>> items);
  const std::vector<Ref<ShopItem>>& items() const { return m_items; }
  // The server has said what it sells now.
  bool isCurrent() const { return m_state == Current; }
  bool isWithdrawn() const { return m_state == Withdrawn; }
  // For a purchase: tells why not, and asks what is sold now where the goods have gone.
  Refused orAskAnew(Refused refused = CCMessageBoxForErrno);

 private:
  void withdraw();

  Node& m_shop;
  Ask m_ask;
  View::Call m_show;
  Refused m_refused;
  enum { Unknown, Current, Withdrawn } m_state = Unknown;
  int m_draws = 0;  // by the server, since the shop has opened
  std::vector<Ref<ShopItem>> m_items;
};

}  // namespace plorx
