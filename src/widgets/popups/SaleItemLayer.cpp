#include "widgets/popups/SaleItemLayer.h"

#include "engine/controls/Button.h"
#include "engine/controls/Text.h"
#include "engine/scene/Director.h"
#include "names/audio_sys.h"
#include "player/AnsDataManager.h"
#include "player/ItemData.h"
#include "runtime/Texts.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "ui/QKUI.h"
#include "ui/WindowsManager.h"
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

SaleItemLayer::SaleItemLayer(const std::vector<int>& items) : m_items(items) {
  const Ref<Node> ui = QKUI::getUI("1shop/chushou");
  addChild(ui);
  Node& panel = QKUI::need(*ui, "Panel_6");
  QKUI::need<Text>(panel, "Text_1_1").setText(txt("txt_shop_desc_13"));
  QKUI::need<Text>(panel, "Text_1_1_1").setText(txt("txt_can_huode"));

  const auto& table = GameData::getInstance().getDaoJuCSVFile();
  int total = 0, place = 0;
  for (const int id : items) {
    const int count = ItemData::getInstance().getItemByItemId(id)->item_num;
    total += count * table.getRowDataByKey(id).whole(DAOJU_ChuShouJiaGe);
    QKUI::need(panel, "node_place_" + std::to_string(++place))
        .addChild(ItemIcon::create(id, count));
  }
  QKUI::need<Text>(*ui, "Text_1_1_0").setText(std::to_string(total));

  QKUI::bindBTN(QKUI::need<Button>(*ui, "Button_1"), *this, "仙灵店铺自动出售关闭按钮").cb_click =
      [this](Button&) { removeFromParent(); };
  auto& confirm = QKUI::need<Button>(*ui, "Button_1_0");
  QKUI::need<Text>(confirm, "Text_1_1").setText(txt("txt_que_ding"));
  BoundButton& bound = QKUI::bindBTN(confirm, *this, "仙灵店铺自动出售商品按钮");
  bound.setClickEffect(res::chushou_mp3);
  bound.cb_click = [this](Button&) { sell(); };
}

void SaleItemLayer::sell() {
  for (const int id : m_items) {
    const ItemDataUnit* item = ItemData::getInstance().getItemByItemId(id);
    if (!item) continue;
    AnsDataManager::getInstance().reqKnaspack(ItemData::BAG_SELL, id, item->item_type,
                                              item->item_num);
  }
  removeFromParent();
}

}  // namespace plorx
