/*
 * Sells a fixed set of items from the bag after one confirmation. createSaleItemLayer() picks
 * those that the player holds and opens the popup for them, the constructor shows their amounts
 * and the total price, and sell() sends one request per item and closes.
 */
#include "widgets/popups/SaleItemLayer.h"

#include "engine/scene/Director.h"
#include "names/audio_sys.h"
#include "player/AnsDataManager.h"
#include "player/ItemData.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {
namespace {

constexpr int kSundries[] = {22011, 22012, 22013};

}  // namespace

void SaleItemLayer::createSaleItemLayer(Node* parent) {
  std::vector<int> held;
  for (const int id : kSundries) {
    if (ItemData::getInstance().getItemByItemId(id)) held.push_back(id);
  }
  if (held.empty()) return;
  const auto popup = make<SaleItemLayer>(held);
  if (!parent) parent = Director::get().runningScene();
  parent->addChild(popup);
  WindowsManager::moveToFront(*popup);
}

SaleItemLayer::SaleItemLayer(const std::vector<int>& items)
    : Screen("1shop/chushou"), m_items(items) {
  const View panel = ui["Panel_6"];
  panel["Text_1_1"].setText(txt("txt_shop_desc_13"));
  panel["Text_1_1_1"].setText(txt("txt_can_huode"));

  const auto& table = GameData::getInstance().getDaoJuCSVFile();
  int64_t total = 0;
  int place = 0;
  for (const int id : items) {
    // Not checked for null: the ids have to be in the bag, which createSaleItemLayer() has just
    // made sure of.
    const int count = ItemData::getInstance().getItemByItemId(id)->item_num;
    total += int64_t{count} * table.getRowDataByKey(id).whole(DAOJU_ChuShouJiaGe);
    // Counts the shown items, not the ids, so one that is missing leaves no gap.
    panel.at("node_place_", ++place).put(ItemIcon::create(id, count));
  }
  ui["Text_1_1_0"].setText(total);

  bindClose("Button_1", "仙灵店铺自动出售关闭按钮");
  const View confirm = ui["Button_1_0"].setText(txt("txt_que_ding"));
  confirm.bindBTN("仙灵店铺自动出售商品按钮", [this] { sell(); }).setClickEffect(res::chushou_mp3);
}

void SaleItemLayer::sell() {
  for (const int id : m_items) {
    // Looked up again, since the bag may have changed while the popup was open. What is gone is
    // skipped, and the amount sold is the present one.
    const ItemDataUnit* item = ItemData::getInstance().getItemByItemId(id);
    if (!item) continue;
    AnsDataManager::getInstance().reqKnaspack(ItemData::BAG_SELL, id, item->item_type,
                                              item->item_num);
  }
  close();
}

}  // namespace plorx
