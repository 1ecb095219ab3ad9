#include "features/shop/PedlarLayer.h"

#include "features/explore/Explore.h"
#include "features/explore/ExploreData.h"
#include "msgexplore.pb.h"
#include "player/GameRole.h"
#include "player/ItemTypes.h"
#include "runtime/ErrorCodes.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"

namespace plorx {
namespace {

// The code with which the server would refuse, or 0. Other currencies are left to it.
int shortageFor(const Goods& goods) {
  const GameRole& role = GameRole::getRole();
  if (goods.priceType == ITEM_TYPE_SILVER_VALUE && role.jinqian < goods.price) {
    return errorcodes::ERROR_SILVER_LESS;
  }
  if (goods.priceType == ITEM_TYPE_GOLD_VALUE && role.xianyu < goods.price) {
    return errorcodes::ERROR_GOLD_LESS;
  }
  return 0;
}

}  // namespace

PedlarLayer::PedlarLayer(int difficulty, int steps)
    : ShopScreen("img_sd_yysr.png", ""), m_difficulty(difficulty), m_steps(steps) {
  showGoods(Goods::listOf(ExploreData::getInstance().getAnsMsg().event_unit().shop_list()),
            {this, [this](ShopItem& item) { buy(item); }});
}

void PedlarLayer::buy(ShopItem& item) {
  m_asked = true;
  if (const int code = shortageFor(item.goods())) return CCMessageBoxForErrno(code);
  if (m_bought > 0) m_steps = 0;
  item.cell.setTouchable(false);
  // The goods are drawn once, so the item lives as long as the screen.
  const auto bought = [this, &item] {
    ++m_bought;
    item.goodsAlreadySold();
    tell("txt_ChangeLayer_gmcg");
    tell("txt_buy_prop_sucess");
  };
  report(item.goods().number, m_bought + 1, onAnswer(bought, [&item](int code) {
           item.cell.setTouchable(true);
           CCMessageBoxForErrno(code);
         }));
}

void PedlarLayer::leave() {
  const auto refused = [this](int code) {
    if (m_asked) return openBoard(m_difficulty);
    // The board would lead back here.
    if (std::exchange(m_refusedBefore, true)) openModule(MODULE_TS);
    CCMessageBoxForErrno(code);
  };
  report(0, 1, onAnswer([this] { openBoard(m_difficulty); }, refused));
}

void PedlarLayer::report(int result, int purchase, const Reply& reply) const {
  ExploreData::getInstance().reportEvent(
      m_difficulty, {ExploreData::eYUNYOUXIAOFAN, result, m_steps, purchase}, reply);
}

}  // namespace plorx
