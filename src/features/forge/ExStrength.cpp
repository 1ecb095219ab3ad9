/*
 * Runs the page on which a piece's two extra slots are activated and fed. Only the piece's key is
 * stored, and each step looks the piece up again and gives up quietly if it is gone. m_activating
 * is the slot waiting for an attribute, m_selected the one being fed, and m_chosen the amounts
 * picked so far. Presses on the tiles change m_chosen and end in showChoice(), which redraws
 * slots, tiles and progress; feed() and activate() send a request, and only a successful answer
 * leads to refresh(), which clears the choice.
 */
#include "features/forge/ExStrength.h"

#include <algorithm>
#include <utility>

#include "features/campaign/Campaign.h"
#include "features/forge/EquipAttributes.h"
#include "features/forge/PickTile.h"
#include "msgequip.pb.h"
#include "player/EquipDataUnit.h"
#include "player/RoleRequest.h"
#include "runtime/Bounded.h"
#include "tables/Attributes.h"
#include "tables/columns/Equipment.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "tables/Rows.h"
#include "ui/dialogs/Dialog.h"
#include "ui/Tell.h"
#include "widgets/icons/FrameIcons.h"
#include "widgets/popups/PopupWindow.h"

namespace plorx {
namespace {

constexpr int kSlots = 2;
constexpr HoldToRepeat kChoosing{0.15, HoldToRepeat::OnPress};

// In the order of their buttons.
struct SlotAttribute {
  int type;
  const char* name;
  int bonusColumn;
};
constexpr SlotAttribute kAttributes[] = {{ENM_ATTR_PHY_ATK, "txt_wu_gong", EX_WG},
                                         {ENM_ATTR_MAG_ATK, "txt_fa_gong", EX_FG},
                                         {ENM_ATTR_PHY_DEF, "txt_wu_fang", EX_WF},
                                         {ENM_ATTR_MAG_DEF, "txt_fa_fang", EX_FF},
                                         {ENM_ATTR_HP, "txt_qi_xue", EX_HP}};

const MsgExStrengthUnit& slotOf(const EquipDataUnit& piece, int slot) {
  // Slots count from 1 and the list from 0. A slot that the list does not reach yet reads as the
  // default message: type 0, level 0, no experience.
  return slot <= piece.unit().ex_list_size() ? piece.unit().ex_list(slot - 1)
                                             : MsgExStrengthUnit::default_instance();
}

bool isActive(const EquipDataUnit& piece, int slot) { return slotOf(piece, slot).type() != 0; }

Row levelRow(int level) {
  return GameData::getInstance().get_ex_strength_conf_CSVFile().getRowDataByKey(level);
}

int sumOver(int firstLevel, int lastLevel, int column) {
  int sum = 0;
  // Both ends are included, and the first level without a row ends the sum. A first level above
  // the last gives 0.
  for (int level = firstLevel; level <= lastLevel && levelRow(level); ++level) {
    sum += levelRow(level).whole(column);
  }
  return sum;
}

std::string describe(const MsgExStrengthUnit& slot) {
  const auto* attribute = std::ranges::find(kAttributes, slot.type(), &SlotAttribute::type);
  // An empty slot, with type 0, ends here too and gets no text.
  if (attribute == std::end(kAttributes)) return "";
  return fill(txt("txt_ex_level"), slot.level(), txt(attribute->name),
              sumOver(1, slot.level(), attribute->bonusColumn));
}

class AttributeQuestion : public Dialog {
 public:
  AttributeQuestion(const std::string& name, Callback<> confirmed)
      : Dialog("1forge/dueDingTanChuang") {
    ui["attr_lbl"].setText(name);
    // Choosing again and going back do nothing, so the attribute buttons underneath stay open for
    // another try.
    bindAnswer("ReChoose_btn", "附魔弹窗重新选择", [] {});
    bindAnswer("Confirm_btn", "附魔弹窗确定", confirmed);
    bindBackAnswer([] {});
  }
};

}  // namespace

ExStrength::ExStrength()
    : Screen("1forge/eWaiQiangHua"), m_tiles(ui.all("material", kMaterials.size())) {
  for (int slot = 1; slot <= kSlots; ++slot) {
    ui.at("dianJiJiHuo_btn_", slot).bindBTN("激活附魔", [this, slot] {
      // Remembered here because activate() runs only after an attribute has been picked and
      // confirmed.
      m_activating = slot;
      showAttributeChoice(true);
    });
    ui.at("yiJiHuo_btn_", slot).bindBTN("选择附魔", [this, slot] {
      m_selected = slot;
      showAttributeChoice(false);
      showChoice();
    });
  }
  int number = 0;
  for (const SlotAttribute& attribute : kAttributes) {
    // The reference may be captured: it points into kAttributes, which outlives the page.
    ui.at("shuXing_btn_", ++number).bindBTN("附魔属性", [this, &attribute] {
      popup<AttributeQuestion>(txt(attribute.name),
                               Callback<>{this, [this, &attribute] { activate(attribute.type); }});
    });
  }
  for (size_t i = 0; i < kMaterials.size(); ++i) {
    const PickTile tile{m_tiles[i]};
    tile.show({kMaterials[i], 0});
    showItemNum(tile.ui["frame_img"].node(), false);
    tile.bind(
        kChoosing, [this, i](int) { return addOne(i); },
        [this, i] {
          // Taking back stops at 0, however long the button is held.
          m_chosen[i] = std::max(m_chosen[i] - 1, 0);
          showChoice();
        },
        fill("附魔消耗%d", i + 1));
  }
  ui["qiangHua_btn"].bindBTN("ExStrengthBtn", [this] { feed(); });
  // A changed piece needs the full redraw and loses the choice; a changed bag keeps it, cut to
  // what is still held.
  on(kEquipChangeEvent, [this] { refresh(); });
  on(kSweepClosedEvent, [this] { reset(); });
  on(kBagChangedEvent, [this] { showChoice(); });
}

void ExStrength::setItemKey(int key) {
  // The new key is stored even when no piece is found for it; the page then keeps its old picture.
  const bool other = std::exchange(m_key, key) != key;
  const EquipDataUnit* piece = pieceByKey(key);
  if (!piece) return;
  if (other) {
    // Slot 2 is preselected only when it is the sole active one; otherwise slot 1 is.
    m_selected = !isActive(*piece, 1) && isActive(*piece, 2) ? 2 : 1;
    return refresh();
  }
  // Loaded anew, perhaps after a refusal: what the player has chosen stays.
  showPiece(*piece);
  // The attribute choice closes once the slot it was opened for has its attribute.
  if (isActive(*piece, m_activating)) showAttributeChoice(false);
  showChoice();
}

void ExStrength::reset() {
  m_chosen = {};
  showChoice();
}

// --- what it shows ---

void ExStrength::refresh() {
  const EquipDataUnit* piece = pieceByKey(m_key);
  if (!piece) return;
  showPiece(*piece);
  showAttributeChoice(false);
  reset();
}

void ExStrength::showPiece(const EquipDataUnit& piece) {
  putPieceIcon(ui["equipIcon_pos_4"], piece);
  ui["equipName_lbl"]
      .setText(itemRow(piece.item_id).text(DAOJU_MingZi))
      .setColor(forgeColor(piece.equip_color));
  const EquipAttributes mains = mainAttributes(piece);
  size_t row = 0;
  for (const View& label : ui.all("jcProperty_lbl_")) {
    // Labels beyond the last attribute are emptied, or they would keep the text of the piece shown
    // before.
    label.setText(row < mains.size() ? mains[row].nameAndBase() : "");
    ++row;
  }
}

void ExStrength::showAttributeChoice(bool shown) {
  ui["XuanZeShuXing_pnl"].setVisible(shown);
  ui["qiangHua_pnl"].setVisible(!shown);
}

void ExStrength::showSlots(const EquipDataUnit& piece) {
  for (int slot = 1; slot <= kSlots; ++slot) {
    // An active slot counts as open whatever ex_add_count says. With a count of 1 and nothing
    // active, slot 1 offers activation and slot 2 is shown as not open.
    const bool active = isActive(piece, slot), open = active || piece.ex_add_count >= slot;
    ui.at("weiKaiQi_lbl_", slot).setVisible(!open);
    ui.at("dianJiJiHuo_btn_", slot).setVisible(open && !active);
    ui.at("yiJiHuo_btn_", slot).setVisible(active).setText(describe(slotOf(piece, slot)));
    ui.at("xuanZhonGuang_img_", slot).setVisible(open && slot == m_selected);
  }
  ui["qiangHua_btn"].setEnabled(isActive(piece, 1) || isActive(piece, 2));
}

void ExStrength::showChoice() {
  const EquipDataUnit* piece = pieceByKey(m_key);
  if (!piece) return;
  showSlots(*piece);
  for (size_t i = 0; i < kMaterials.size(); ++i) {
    const int held = ownedAmount(kMaterials[i]);
    // The bag may have shrunk since the choice: 5 chosen with 3 held become 3.
    m_chosen[i] = std::min(m_chosen[i], held);
    PickTile{m_tiles[i]}.showChosen(m_chosen[i], held, true);
  }
  const MsgExStrengthUnit& slot = slotOf(*piece, m_selected);
  const Row next = levelRow(boundedSum(slot.level(), 1));
  // At the last level there is no next row, so the current level's need stays as the measure and
  // the chosen materials add nothing to the preview.
  const int need = (next ? next : levelRow(slot.level())).whole(EX_EXP);
  const int preview = boundedSum(slot.ex_exp(), next ? chosenExperience() : 0);
  ui["jinDuTiao_LoadingBar"].setProgress(slot.ex_exp(), need);
  ui["after_loading"].setProgress(preview, need);
  // The preview is not cut at the need: 80 in the slot and 50 chosen read "130/100", which means
  // the level will be passed.
  ui["jingYanShu_lbl"].setText(fill("%d/%d", preview, need));
}

// --- feeding ---

int ExStrength::chosenExperience() const {
  int sum = 0;
  for (size_t i = 0; i < kMaterials.size(); ++i) {
    sum += m_chosen[i] * itemRow(kMaterials[i]).whole(DAOJU_ex_exp_num);
  }
  return sum;
}

bool ExStrength::addOne(size_t material) {
  const EquipDataUnit* piece = pieceByKey(m_key);
  if (!piece) return false;
  const int held = ownedAmount(kMaterials[material]);
  // With none held the item's popup opens, and the call still ends in false at one of the checks
  // below.
  if (held == 0) PopupWindow::open(kMaterials[material]);
  if (!isActive(*piece, 1) && !isActive(*piece, 2)) {
    tell("txt_ex_not_open");
    return false;
  }
  if (m_chosen[material] >= held) return false;
  const MsgExStrengthUnit& slot = slotOf(*piece, m_selected);
  // Full means enough for every level up to the piece's limit. At level 2 with limit 4 and needs
  // of 100 and 200, 300 is the mark: 40 in the slot and 260 chosen refuse one more, while 290 in
  // all still accept it, even if it overshoots.
  if (boundedSum(slot.ex_exp(), chosenExperience()) >=
      sumOver(boundedSum(slot.level(), 1), piece->ex_level_limit, EX_EXP)) {
    tell("txt_ex_exp_full");
    return false;
  }
  ++m_chosen[material];
  showChoice();
  return true;
}

void ExStrength::feed() {
  MsgReqEquip message = roleRequest<MsgReqEquip>(ItemData::EQUIP_EXTRA);
  message.set_sub_opt(m_selected);
  message.set_equip_id(m_key);
  for (size_t i = 0; i < kMaterials.size(); ++i) {
    if (m_chosen[i] == 0) continue;
    MsgItemUnit& material = *message.add_item_list();
    material.set_item_id(kMaterials[i]);
    material.set_item_num(m_chosen[i]);
  }
  // Without any material no request is sent, only a hint shown.
  if (message.item_list().empty()) return tell("txt_add_exp_item");
  // A refusal does not refresh, so the chosen amounts stay for another try.
  ItemData::getInstance().sendEquip(message, onAnswer([this] { refresh(); }, refusedByForge));
}

void ExStrength::activate(int attribute) {
  MsgReqEquip message = roleRequest<MsgReqEquip>(ItemData::EQUIP_EXTRA_KIND);
  message.set_sub_opt(m_activating);
  message.set_attr_type(attribute);
  message.set_equip_id(m_key);
  const auto activated = [this] {
    // The slot just activated becomes the one to feed, but only after success.
    m_selected = m_activating;
    refresh();
  };
  ItemData::getInstance().sendEquip(message, onAnswer(activated, refusedByForge));
}

}  // namespace plorx
