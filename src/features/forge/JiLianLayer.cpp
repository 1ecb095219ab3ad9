/*
 * Rolls a piece's extra attributes anew for a price that depends on the chosen kind of refine and
 * the number of locks. refresh() draws the piece from its record: the current extras, the pending
 * roll beside them and the price. refine() sends kind, key and lock mask, and its answer redraws
 * from the record, which carries the roll; replace() adopts the roll and announces the change by
 * events. The check boxes hold the lock state themselves, and lockMask() reads them afresh
 * whenever it is needed.
 */
#include "features/forge/JiLianLayer.h"

#include <algorithm>
#include <bit>

#include "engine/controls/CheckBox.h"
#include "features/forge/EquipAttributes.h"
#include "features/forge/ForgeEffects.h"
#include "msgequip.pb.h"
#include "names/audio_sys.h"
#include "player/EquipDataUnit.h"
#include "player/RoleRequest.h"
#include "runtime/QKAudioManager.h"
#include "runtime/ScriptMgr.h"
#include "ui/dialogs/Dialog.h"
#include "ui/Tell.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/Price.h"

namespace plorx {
namespace {

// The values double as tab numbers and as the sub_opt of the request; less kNormal they index
// refine_cost.
enum Kind { kNormal = 1, kAdvanced, kDiamond, kSupreme };
constexpr int kSilver = 17, kJade = 18, kRefineStone = 22015;
constexpr int kMostLocks = 3;
constexpr Color kDormant{145, 142, 142};
constexpr const char* kUnlockTexts[] = {"txt_green_unlock", "txt_blue_unlock",
                                        "txt_up_purple_unlock", "txt_orange_unlock"};

// Until the next login.
struct RefineHabits {
  bool isPopJiLianTips = true;
};

// Asked when the box is already ticked. Confirming leaves the lock on and stores whether to ask
// again, while cancelling or going back runs the callback that takes the tick off.
class LockQuestion : public Dialog {
 public:
  explicit LockQuestion(Callback<> cancelled) : Dialog("1forge/tiShi") {
    bindAnswer("confirm_btn", "popJiLianTips confirm_btn", [this] {
      ScriptMgr::current().get<RefineHabits>().isPopJiLianTips =
          !ui["notTip_cb"].as<CheckBox>().selected();
    });
    bindAnswer("cancel_btn", "confirm_btn cancel_btn", cancelled);
    bindBackAnswer(cancelled);
  }
};

}  // namespace

JiLianLayer::JiLianLayer() : Screen("1forge/jiLian"), m_rows(ui.all("property_pnl_")) {
  const std::vector<std::string> kinds{"redSpot_btn_1", "redSpot_btn_2", "redSpot_btn_3",
                                       "redSpot_btn_4"};
  int kind = kNormal;
  for (const std::string& button : kinds) {
    // The capture copies kind before raising it, so the buttons get 1 to 4 in list order.
    ui[button].bindBTN(button, [this, kinds, kind = kind++] {
      ui.selectTab(kinds, m_kind = kind);
      showPrice();
    });
  }
  ui.selectTab(kinds, m_kind);
  for (const View& row : m_rows) {
    const View box = row["lock_chk"];
    box.bindCheck([this, box](bool checked) { onLockChanged(box, checked); });
  }
  ui["jiLian_btn"].bindBTN("jiLian_btn", [this] { refine(); });
  ui["tiHuanShuXing_btn"].bindBTN("tiHuanShuXing_btn", [this] { replace(); });
  on(kBagChangedEvent, [this] { showPrice(); });
}

void JiLianLayer::setItemKey(int key) {
  // A new key clears the locks, since they refer to slots of the previous piece. The same key may
  // come in again after a change to the piece, and then the page is just redrawn.
  if (std::exchange(m_key, key) != key) {
    for (const View& row : m_rows) row["lock_chk"].setChecked(false);
  }
  refresh();
}

// --- what it shows ---

void JiLianLayer::refresh() {
  const EquipDataUnit* piece = pieceByKey(m_key);
  if (!piece) return;
  ui["equipIcon_pos_4"].put(ItemIcon::create(piece->item_id));
  showPieceName(ui["equipName_lbl"], piece->item_id, piece->unit().strenth_level());
  showAttributes(*piece);
  showPending(*piece);
  showPrice();
}

void JiLianLayer::showAttributes(const EquipDataUnit& piece) {
  const EquipAttributes extras = extraAttributes(piece);
  for (size_t i = 0; i < m_rows.size(); ++i) {
    // A slot past the end of the list shows its unlock text alone; one whose extra is not open yet
    // shows the extra's name with that text in brackets. Neither offers a lock box.
    const bool counts = i < extras.size() && extras[i].opensAt <= piece.equip_color;
    const View label = m_rows[i]["property_lbl"];
    m_rows[i]["lock_chk"].setVisible(counts);
    if (counts) {
      label.setText(extras[i].nameAndBase()).setColor(forgeColor(extras[i].grade));
    } else {
      const std::string unlock = txt(kUnlockTexts[i]);
      label.setText(i < extras.size() ? fill("%s(%s)", extras[i].name(), unlock) : unlock)
          .setColor(kDormant);
    }
  }
}

void JiLianLayer::showPending(const EquipDataUnit& piece) {
  const EquipAttributes pending = attributesOf(piece.unit().up_equip_point_list());
  bool any = false;
  for (size_t i = 0; i < m_rows.size(); ++i) {
    // Pending entries line up with the rows by index, and type 0 marks one without a result. A
    // single real entry is enough to offer the adopt button.
    const bool rolled = i < pending.size() && pending[i].type != 0;
    const View label = m_rows[i]["result_lbl"].setVisible(rolled);
    m_rows[i]["arrow_img"].setVisible(rolled);
    if (rolled) label.setText(pending[i].nameAndBase()).setColor(forgeColor(pending[i].grade));
    any |= rolled;
  }
  ui["tiHuanShuXing_btn"].setVisible(any);
}

// Looks up refine_cost by kind, then by number of locks: kind 3 with rows 0 and 2 locked has mask
// 5, two bits set, and reads refine_cost[2][2]. Empty when the piece is gone or its list has no
// entry for that many locks; showPrice() then hides the panel and refine() sends nothing.
std::optional<ItemCost> JiLianLayer::price() const {
  const EquipDataUnit* piece = pieceByKey(m_key);
  if (!piece) return {};
  const std::vector<ItemCost>& prices =
      piece->refine_cost.at(static_cast<size_t>(m_kind - kNormal));
  const auto locks = static_cast<size_t>(std::min(std::popcount(lockMask()), kMostLocks));
  return locks < prices.size() ? std::optional(prices[locks]) : std::nullopt;
}

void JiLianLayer::showPrice() {
  ui["jlOwn_pnl"].setVisible(m_kind == kAdvanced || m_kind == kDiamond);
  ui["ownNumber_lbl"].setText(ownedAmount(kRefineStone));
  const std::optional<ItemCost> cost = price();
  ui["price_pnl"].setVisible(cost.has_value());
  if (!cost) return;
  // Qualified because the member of the same name hides the free function.
  plorx::showPrice(ui["consumeNumber_lbl_3"], cost->item_id, cost->item_num);
  ui["jlGold_img"].setVisible(cost->item_id == kSilver);
  ui["jlJiLianShi_img"].setVisible(cost->item_id == kRefineStone);
  ui["jlXianYu_img"].setVisible(cost->item_id == kJade);
}

// --- locks ---

unsigned JiLianLayer::lockMask() const {
  unsigned mask = 0;
  for (size_t i = 0; i < m_rows.size(); ++i) {
    // Bit i stands for row i, so the mask depends on the order of the property panels.
    if (m_rows[i]["lock_chk"].as<CheckBox>().selected()) mask |= 1u << i;
  }
  return mask;
}

void JiLianLayer::onLockChanged(const View& box, bool checked) {
  showPrice();
  const EquipDataUnit* piece = pieceByKey(m_key);
  if (!checked || !piece) return;
  // A refine needs something left to roll. With four extras the fourth tick is taken back and
  // three locks remain.
  if (std::popcount(lockMask()) == std::ssize(extraAttributes(*piece))) {
    unlock(box);
    tell("txt_can_not_lock_all");
  } else if (ScriptMgr::current().get<RefineHabits>().isPopJiLianTips) {
    popup<LockQuestion>(Callback<>{this, [this, box] { unlock(box); }});
  }
}

void JiLianLayer::unlock(const View& box) {
  box.setChecked(false);
  showPrice();
}

// --- requests ---

void JiLianLayer::refine() {
  if (!price()) return;
  MsgReqEquip message = roleRequest<MsgReqEquip>(ItemData::EQUIP_REFINE);
  message.set_sub_opt(m_kind);
  message.set_equip_id(m_key);
  message.set_lock_mask(static_cast<int>(lockMask()));
  const auto rolled = [this] {
    // The redraw comes first: it decides which result labels are visible, and the flash goes by
    // that.
    refresh();
    for (const View& row : m_rows) {
      if (row["result_lbl"]->visible()) playFlash(row, "zl_jl.png");
    }
  };
  ItemData::getInstance().sendEquip(message, onAnswer(rolled, refusedByForge));
}

void JiLianLayer::replace() {
  MsgReqEquip message = roleRequest<MsgReqEquip>(ItemData::EQUIP_KEEP_REFINED);
  message.set_equip_id(m_key);
  const auto adopted = [this] {
    playSparkle(ui["equipIcon_pos_4"]);
    playRisingWord(ui["equipIcon_pos_4"], "img_zl_thwc.png");
    // The list screen answers this by passing its chosen key to setItemKey() again; kRefinedEvent
    // below makes the strengthening page redraw its extras.
    dispatchEvent(kEquipChangeEvent, m_key);
    refresh();
    dispatchEvent(kRefinedEvent);
    QKAudioManager::sharedAudioManager().playeEffect(res::jilian_mp3);
  };
  ItemData::getInstance().sendEquip(message, onAnswer(adopted, refusedByForge));
}

}  // namespace plorx
