/*
 * Sells a travelling pedlar's goods on the exploration board and takes the player back to it.
 * Buying and leaving both go through report() as results of the same board event, told apart by
 * the result: a good's number, or 0 for leaving. m_trade decides whether goods are shown and what
 * a refused departure leads to, while m_steps and m_bought go into the reports.
 */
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
  // Having exactly the price is enough.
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
  const auto drawsNoOthers = [](const PassedHours&) { return false; };
  stock().supply([this](const Reply& reply) { askAnew(reply); }, [this] { showAnew(); },
                 CCMessageBoxForErrno, drawsNoOthers);
  show();
}

// His goods have come with the move. Only the prepared board tells of them again.
void PedlarLayer::askAnew(const Reply& reply) const {
  ExploreData& explore = ExploreData::getInstance();
  explore.noteSold(m_wanted);
  explore.sendReq(ExploreData::PREPARE, m_difficulty, reply);
}

void PedlarLayer::showAnew() {
  const MsgAnsExplore& board = ExploreData::getInstance().getAnsMsg();
  // If the board no longer holds the pedlar, the trade is over and show() draws an empty shop.
  // Should he be there after all, it resumes as begun.
  if (board.event() != ExploreData::eYUNYOUXIAOFAN) {
    m_trade = Trade::Over;
  } else if (m_trade == Trade::Over) {
    m_trade = Trade::Begun;
  }
  // Whoever is still to be played has sold nothing.
  if (board.move_step() > 0) {
    // With a new number of steps the purchases are counted from the start again.
    m_steps = board.move_step();
    m_bought = 0;
  }
  show();
}

void PedlarLayer::show() {
  std::vector<Goods> goods;
  if (m_trade != Trade::Over) {
    goods = Goods::listOf(ExploreData::getInstance().getAnsMsg().event_unit().shop_list());
  }
  showGoods(goods, {this, [this](ShopItem& item) { buy(item); }});
}

void PedlarLayer::buy(ShopItem& item) {
  // Set even when the money falls short below, so a refused departure then leads to the board.
  m_trade = Trade::Begun;
  m_wanted = item.goods().number;
  if (const int code = shortageFor(item.goods())) return CCMessageBoxForErrno(code);
  // The steps go with the first purchase: with 4 steps, the first reports 4 and purchase 1, the
  // second 0 and purchase 2.
  if (m_bought > 0) m_steps = 0;
  // Prevents a second order of the same good while the first is under way; a refusal makes it
  // touchable again.
  item.cell.setTouchable(false);
  const auto bought = [this, item = Ref(&item)] {
    ++m_bought;
    ExploreData::getInstance().noteSold(item->goods().number);
    item->goodsAlreadySold();
    tell("txt_ChangeLayer_gmcg");
    tell("txt_buy_prop_sucess");
  };
  const auto refused = [item = Ref(&item)](int code) {
    item->cell.setTouchable(true);
    CCMessageBoxForErrno(code);
  };
  report(m_wanted, m_bought + 1, onAnswer(bought, stock().orAskAnew(refused)));
}

void PedlarLayer::leave() {
  const auto toBoard = [this] { openBoard(m_difficulty); };
  if (m_trade == Trade::Over) return toBoard();
  // A renewed place is asked for first and then opened. After trading he gets to the board despite
  // the refusal. If he has bought nothing, the first refusal only shows its message and he can try
  // again; from the second on, MODULE_TS is opened as well.
  const auto refused = [this, toBoard](int code) {
    if (code == errorcodes::ERROR_PLACE_RENEWED) return askAnew(onAnswer(toBoard));
    if (m_trade == Trade::Begun || m_trade == Trade::Over) return toBoard();
    // The board would lead back here.
    if (std::exchange(m_trade, Trade::LeavingRefused) != Trade::Offered) openModule(MODULE_TS);
    CCMessageBoxForErrno(code);
  };
  report(0, 1, onAnswer(toBoard, refused));
}

void PedlarLayer::report(int result, int purchase, const Reply& reply) const {
  ExploreData::getInstance().reportEvent(
      m_difficulty, {ExploreData::eYUNYOUXIAOFAN, result, m_steps, purchase}, reply);
}

}  // namespace plorx
