/*
 * Shows the bag as a grid of entries beside the detail of the selected one, with up to two actions
 * on it. The selection is kept as a key and looked up in ItemData when needed, so an entry that
 * has gone is found as null. A tapped action passes through act, which opens a panel or asks for a
 * quantity; spend then sends the request and onSpent reports the result. Bag and equipment events
 * lead to refresh, which keeps the selection where it can.
 */
#include "features/bag/BagLayer.h"

#include <algorithm>

#include "features/bag/ChoiceGiftPopup.h"
#include "features/bag/EquipPanel.h"
#include "features/bag/PotionPanel.h"
#include "msgknapsack.pb.h"
#include "names/audio_sys.h"
#include "net/Poll.h"
#include "player/EquipDataUnit.h"
#include "player/ItemTypes.h"
#include "player/Modules.h"
#include "player/RoleRequest.h"
#include "runtime/QKAudioManager.h"
#include "tables/columns/Items.h"
#include "tables/ModuleId.h"
#include "tables/Rows.h"
#include "ui/BarTrip.h"
#include "ui/Grid.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"
#include "widgets/icons/FrameIcons.h"
#include "widgets/lists/MyUIWidget.h"
#include "widgets/popups/PopupWindow.h"
#include "widgets/Reactions.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

constexpr int kColumns = 4, kMostStamina = 999;

// As the item table names them.
enum Action { kSell, kUse, kEquip, kSwallow, kObtain, kNoAction, kSynthesise };
// Indexed by Action, so both must keep the same order. The null stands at kNoAction, which offer
// turns away before it reads a caption.
constexpr const char* kCaptions[] = {"txt_sale",   "txt_use", "txt_equip_item", "txt_swallow",
                                     "txt_obtain", nullptr,   "txt_hc"};

// Null for a plain item, which is how the rest of the screen tells the two kinds apart.
const EquipDataUnit* asPiece(const ItemDataUnit& entry) {
  return dynamic_cast<const EquipDataUnit*>(&entry);
}

bool givesStamina(const ItemDataUnit& item) {
  return item.item_type == ITEM_TYPE_VITALITY || item.item_type == ITEM_TYPE_VITALITY_SOLID;
}

}  // namespace

BagLayer::BagLayer(int preselectedItem) : Screen("1bag/bag") {
  m_grid = GridView::create(ui["lv_bag"], ui["bag_cell"], kColumns, 4);
  ui.bindTabs({"button_type_1", "button_type_2", "button_type_3", "button_type_4"}, 1,
              "上阵列表翻页", [this](int tab) {
                chooseTab(static_cast<BagTab>(tab));
                return true;
              });
  bindBack("button_close", "关闭背包界面", [this] { closeBarSystem(*this); });
  on(kBagChangedEvent, [this] { refresh(); });
  on(kEquipmentEvent, [this] { refresh(); });
  on<FightUp>(kFightUpEvent,
              [](const FightUp& up) { playFightUpAni(up.originFight, up.newFight); });

  // Has to come before the lookup below, since it fills m_entries. The key built from the number
  // alone is not a piece's, so a piece whose key happens to equal the item's id is not picked.
  chooseTab(BagTab::All);
  if (const int index = indexOf({preselectedItem}); index >= 0) {
    m_grid->scrollToEntry(index);
    select({preselectedItem});
    act(kObtain);
  }
}

// --- the list ---

BagLayer::Key BagLayer::keyOf(const ItemDataUnit& entry) {
  return {entry.item_key, asPiece(entry) != nullptr};
}

const ItemDataUnit* BagLayer::selected() const {
  const ItemData& bag = ItemData::getInstance();
  if (m_selected.isPiece) return bag.getEquipByEquipKey(m_selected.number);
  return bag.getItemByItemId(m_selected.number);
}

int BagLayer::indexOf(Key key) const {
  const auto found = std::ranges::find(m_entries, key, [](auto& entry) { return keyOf(*entry); });
  return found == m_entries.end() ? -1 : static_cast<int>(found - m_entries.begin());
}

void BagLayer::chooseTab(BagTab tab) {
  m_tab = tab;
  ItemData& bag = ItemData::getInstance();
  if (tab == BagTab::Equipment) bag.is_equip_tips = false;
  if (tab == BagTab::Consumables) {
    bag.is_consume_tips = false;
    // He can go on at once.
    poll([&] { bag.sendKnapsack(roleRequest<MsgReqKnapsack>(ItemData::BAG_SEEN)); });
  }
  m_entries = entriesOf(m_tab);
  // Set before the cells are drawn, because showCell compares each entry with m_selected to mark
  // it.
  if (!m_entries.empty()) m_selected = keyOf(*m_entries.front());
  showEntries();
  m_grid->jumpToTop();
  if (!m_entries.empty()) showDetail();
  showEmptySigns();
}

void BagLayer::showEntries() {
  m_grid->show(m_entries, [this](const View& cell, auto& entry, int) { showCell(cell, *entry); });
}

void BagLayer::showCell(const View& cell, const ItemDataUnit& entry) {
  const EquipDataUnit* piece = asPiece(entry);
  cell->setName(fill("item_%d", entry.item_id));
  setItemData(cell["icon"].node(), piece ? ItemFacts(*piece) : ItemFacts(entry));
  cell["label_caption"].setText(itemRow(entry.item_id).text(DAOJU_MingZi));
  cell["image_select"].setVisible(keyOf(entry) == m_selected);
  // The tap keeps the key and not the entry, as a refresh may replace the list meanwhile.
  cell["Pnl_Root"].bindTouch("选择道具", [this, key = keyOf(entry)] {
    if (key != m_selected) select(key);
  });
}

// Redraws after a change of the bag without moving the player if it can be helped. A selection
// still in the tab only gets its detail renewed, since its amount may differ; one that has left
// gives way to the first entry, with the list back at the top.
void BagLayer::refresh() {
  m_entries = entriesOf(m_tab);
  showEntries();
  if (m_entries.empty()) {
    // The detail of another tab's entry stays, as it did when this one was chosen.
    const bool held = std::ranges::any_of(
        entriesOf(BagTab::All), [this](const auto& entry) { return keyOf(*entry) == m_selected; });
    if (!held) ui["node_detail_info"].setVisible(false);
  } else if (indexOf(m_selected) >= 0) {
    showDetail();
  } else {
    m_grid->jumpToTop();
    select(keyOf(*m_entries.front()));
  }
  showEmptySigns();
}

// An empty tab leaves the last entry's detail as it was, and its sign would lie behind that.
void BagLayer::showEmptySigns() {
  ui["label_empty"].setVisible(m_entries.empty());
  ui["image_empty"].setVisible(!ui["node_detail_info"]->visible());
}

void BagLayer::select(Key key) {
  m_selected = key;
  // Cells are drawn again so that the mark leaves the old entry and appears on the new one.
  m_grid->reload();
  showDetail();
}

// --- the selected entry ---

void BagLayer::showDetail() {
  const ItemDataUnit* entry = selected();
  const View panel = ui["node_detail_info"].setVisible(entry != nullptr)["node_container"];
  if (!entry) return;
  if (const EquipDataUnit* piece = asPiece(*entry)) {
    MyUIWidget::createItemDetailNode1(panel.node(), *piece);
  } else {
    MyUIWidget::createItemDetailNode1(panel.node(), *entry);
  }
  const int left = itemRow(entry->item_id).whole(DAOJU_XuanXiang1GoNeng);
  const int right = itemRow(entry->item_id).whole(DAOJU_XuanXiang2GoNeng);
  // One action takes the middle button, two take the left and right. With kUse on the left and
  // kNoAction on the right, single is true and middle is kUse; with kSell and kUse both side
  // buttons show.
  const bool single = left == kNoAction || right == kNoAction;
  const int middle = left == kNoAction ? right : left;
  panel["image_frame_7"].setVisible(!single || middle != kUse);
  panel["button_middle"].setVisible(single);
  panel["button_left"].setVisible(!single);
  panel["button_right"].setVisible(!single);
  if (single) return offer(panel["button_middle"], middle);
  offer(panel["button_left"], left);
  offer(panel["button_right"], right);
}

void BagLayer::offer(const View& button, int action) {
  const bool right = button->name() == "button_right";
  // kSell to kObtain pass on any button, kSynthesise on the right one alone. So action 6 is
  // offered on button_right and ignored on the other two.
  if (action < kSell || (action > kObtain && !(right && action == kSynthesise))) return;
  const std::string caption = txt(right && action == kEquip ? "txt_equip" : kCaptions[action]);
  button.setText(caption).bindBTN(caption, [this, action] { act(action); });
}

// The order of the branches matters. Obtaining and swallowing come first because they apply to
// pieces and items alike; after them a piece can only be equipped, and what remains for an item is
// using, selling or synthesising.
void BagLayer::act(int action) {
  // Looked up at the tap, for the entry may have gone since the button was drawn.
  const ItemDataUnit* entry = selected();
  if (!entry) return;
  if (action == kObtain) {
    // Copies the id, because the player may leave much later and the entry need not exist by then.
    const auto leave = [item = entry->item_id] {
      BarTrip::getInstance().begin(BarSystem::KNASPACK, MODULE_BB, item);
    };
    PopupWindow::open(entry->item_id, entry->item_num)->setLeaveCallback({this, leave});
  } else if (action == kSwallow) {
    if (!refuseLocked(MODULE_ZL_FJ)) openModule(MODULE_ZL_FJ, {.parent = this});
  } else if (m_selected.isPiece) {
    if (action != kEquip) return;
    // Choosing the tab again, and not just refreshing, selects its first entry, as the piece just
    // put on is no longer listed.
    addChild(make<EquipPanel>(entry->item_key, Callback<>{this, [this] { chooseTab(m_tab); }}));
  } else if (action == kUse) {
    use(*entry);
  } else if (action != kEquip) {
    askQuantity(action == kSell ? QuantityPopup::SELL : QuantityPopup::SYNTHESIS, entry->item_id);
  }
}

// Sorts the use by item type: solid experience opens the feeding panel, a choice gift asks for one
// option, and the others ask for a quantity. The callbacks hold the id and not the item, which may
// be gone when they run.
void BagLayer::use(const ItemDataUnit& item) {
  const int id = item.item_id;
  if (item.item_type == ITEM_TYPE_EXP_SOLID) {
    addChild(make<PotionPanel>(id, Callback<>{this, [this] { refresh(); }}));
  } else if (item.item_type == ITEM_TYPE_CHOOSE_GIFT) {
    // A choice gift is opened one at a time, so the count is fixed at 1 and the option goes along
    // as the choice.
    const auto open = [this, id](int choice) { spend(QuantityPopup::GIFT_PACK, id, 1, choice); };
    addChild(make<ChoiceGiftPopup>(id, Callback<int>{this, open}));
  } else {
    askQuantity(item.item_type == ITEM_TYPE_GIFT ? QuantityPopup::GIFT_PACK : QuantityPopup::USE,
                id);
  }
}

void BagLayer::askQuantity(QuantityPopup::Mode mode, int itemId) {
  const auto confirmed = [=, this](int count) { spend(mode, itemId, count); };
  const auto quantity = make<QuantityPopup>(mode, itemId, Callback<int>{this, confirmed});
  // Remembered so that onSpent can close it after the answer; being weak, it does not keep a popup
  // alive that the player has closed himself.
  m_quantity = quantity.get();
  addChild(quantity);
}

void BagLayer::spend(QuantityPopup::Mode mode, int itemId, int count, int choice) {
  ItemData& bag = ItemData::getInstance();
  // Found again by id, since the bag may have changed while the popup was open.
  const ItemDataUnit* item = bag.getItemByItemId(itemId);
  if (!item) return tell("txt_dao_ju_yi_yong_wan");
  // Stops at 999 or more, before anything is sent. Only plain use is held back; the same item can
  // still be sold or synthesised.
  if (mode == QuantityPopup::USE && givesStamina(*item) &&
      GameRole::getRole().tili >= kMostStamina) {
    return tell("txt_tili_max_tip");
  }
  // Gift packs and plain items share BAG_USE; the mode differs only for the popup and for the
  // checks here.
  const auto opt = mode == QuantityPopup::SELL        ? ItemData::BAG_SELL
                   : mode == QuantityPopup::SYNTHESIS ? ItemData::BAG_HERB
                                                      : ItemData::BAG_USE;
  bag.spend(opt, *item, count, onAnswer([this, mode] { onSpent(mode); }), choice);
}

void BagLayer::onSpent(QuantityPopup::Mode mode) {
  if (mode == QuantityPopup::SELL) {
    tell("txt_chu_shou_cheng_gong");
    QKAudioManager::sharedAudioManager().playeEffect(res::chushou_mp3);
  } else {
    Awards gifts;
    // Taken out and emptied in one step, so that the next answer does not show these gifts a
    // second time.
    for (const auto& gift : std::exchange(ItemData::getInstance().getGiftArr(), {})) {
      gifts.push_back({gift->item_id, gift->item_num});
    }
    showAward(gifts);
  }
  if (mode == QuantityPopup::SYNTHESIS) {
    tell("txt_he_cheng_cheng_gong");
  }
  refresh();
  // There is none after a choice gift, which is spent without a quantity popup.
  if (m_quantity) m_quantity.get()->close();
}

}  // namespace plorx
