/*
 * Holds what is known of the fairy and VIP shops and sends their requests. A request gets the
 * operation number of its shop; the answer is merged into one held message, from which the refresh
 * state and the reasons against a refresh or a purchase are read. Those checks stand apart from
 * the requests, so a caller has to make them first.
 */
#include "features/shop/ShopData.h"

#include "msgshop.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"

namespace plorx {
namespace {

// Both shops have the same three operations, each in its own numbers.
enum Action { LOAD, REFRESH, BUY };
MsgReqShop shopRequest(ShopData::Shop shop, Action action) {
  // A shop's operations follow its list operation in a row: load, refresh and buy are 1, 2 and 3
  // for the fairy shop, 8, 9 and 10 for the VIP shop. The array must keep the order of
  // ShopData::Shop.
  constexpr int kFirst[] = {ShopData::kFairyList, ShopData::kVipList};
  MsgReqShop message = roleRequest<MsgReqShop>(kFirst[shop] + action);
  if (message.opt() != ShopData::kFairyList) message.set_item_index(0);
  return message;
}

void send(const MsgReqShop& message, const Reply& reply) { request(msgType_Shop, message, reply); }

template <class Info>
ShopData::Refresh refreshIn(const Info& shop) {
  return {shop.refresh_time(), shop.refresh_cost(), shop.refresh_count(), shop.refresh_limit()};
}

}  // namespace

ShopData::ShopData() : m_ansmsg(std::make_unique<MsgAnsShop>()) {}
ShopData::~ShopData() = default;

ShopData& ShopData::getInstance() { return ScriptMgr::current().get<ShopData>(); }

void ShopData::load(Shop shop, const Reply& reply) { send(shopRequest(shop, LOAD), reply); }

void ShopData::refresh(Shop shop, const Reply& reply) { send(shopRequest(shop, REFRESH), reply); }

void ShopData::buy(Shop shop, int good, const Reply& reply) {
  MsgReqShop message = shopRequest(shop, BUY);
  message.set_item_index(good);
  // A good is only a position in a list, so the time of the held list goes along to say which list
  // is meant.
  message.set_get_list_time(shop == FAIRY ? m_ansmsg->fairy_info().get_list_time()
                                          : m_ansmsg->vip_shop_info().get_list_time());
  send(message, reply);
}

void ShopData::setAnsMsg(const MsgAnsShop& answer) {
  // The list always comes whole; of the rest, what is left out has not changed.
  if (answer.has_fairy_info()) {
    takeAllBut(*m_ansmsg->mutable_fairy_info(), answer.fairy_info(),
               {MergeRule::always(MsgFairyInfo::kFairyListFieldNumber)});
  }
  if (answer.has_vip_shop_info()) {
    takeAllBut(*m_ansmsg->mutable_vip_shop_info(), answer.vip_shop_info(),
               {MergeRule::always(MsgVipShopInfo::kShopListFieldNumber)});
  }
}

ShopData::Refresh ShopData::refreshOf(Shop shop) const {
  return shop == FAIRY ? refreshIn(m_ansmsg->fairy_info()) : refreshIn(m_ansmsg->vip_shop_info());
}

std::string ShopData::whyNotRefresh(Shop shop) const {
  const Refresh state = refreshOf(shop);
  return state.count < state.limit ? "" : txt("txt_limit_refresh_count");
}

std::string ShopData::whyNotBuy(Shop shop, int good) const {
  const auto& goods = m_ansmsg->vip_shop_info().shop_list();
  // Goods count from 1, so good 3 is goods[2]. A fairy good or a position outside the held list
  // gets no refusal here, and the server decides.
  if (shop == FAIRY || good < 1 || good > goods.size()) return "";
  return GameRole::getRole().vip < goods[good - 1].vip_level() ? txt("txt_vip_level_not") : "";
}

}  // namespace plorx
