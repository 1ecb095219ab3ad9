/*
 * Takes a piece one step up: a higher level, or another item when its advance_flag is set.
 * refresh() shows either the layout for a finished piece or the one for the next step with its
 * gains and costs. A tap runs through press(), which checks materials and the wearer's level, to
 * send(), which blocks the buttons and keeps the old record. Strengthening and advancing share one
 * request, so onSuccess() compares the old record with the new one to pick the effect or the
 * result dialog.
 */
#include "features/forge/MyStrengthInfoLayer.h"

#include <algorithm>

#include "features/forge/ForgeEffects.h"
#include "features/forge/ForgeResultDialog.h"
#include "features/forge/JiLianLayer.h"
#include "msgequip.pb.h"
#include "names/audio_sys.h"
#include "player/CardDataManager.h"
#include "player/EquipDataUnit.h"
#include "player/guide/GuideIds.h"
#include "player/RoleRequest.h"
#include "records/HeroData.h"
#include "runtime/Bounded.h"
#include "runtime/QKAudioManager.h"
#include "tables/columns/Equipment.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "tables/Rows.h"
#include "ui/dialogs/CommonDialogLayer.h"
#include "ui/ScreenTools.h"
#include "widgets/guide/Guidance.h"
#include "widgets/icons/CostSlot.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/popups/PopupWindow.h"
#include "widgets/Price.h"

namespace plorx {
namespace {

constexpr int kSilver = 17;
constexpr double kHammerSeconds = 0.5;

bool advances(const EquipDataUnit& piece) { return piece.unit().advance_flag() != 0; }

// Its next grade opens more of the extra slots, or more of their levels.
bool enchants(const EquipDataUnit& piece) {
  // The piece's own row names the key of the next grade, and that second row is compared with what
  // the piece has now. A limit of 3 now and 5 in the next row gives true; equal limits and equal
  // counts give false.
  const QKCSVFile& table = GameData::getInstance().getEquipCSVFile();
  const Row next =
      table.getRowDataByKey(table.getRowDataByKey(piece.item_id).whole(EQUIP_NEXT_COLOR_ID));
  return next.whole(EQUIP_EX_LEVEL_LIMIT) > piece.ex_level_limit ||
         next.whole(EQUIP_EX_ADD_COUNT) > piece.ex_add_count;
}

bool outgrowsItsWearer(const EquipDataUnit& piece) {
  const HeroData* wearer = CardDataManager::sharedManager().getKaPaiById(piece.unit().is_puton());
  // False for a plain strengthening step and for a piece nobody wears. If the next item needs
  // level 40, a wearer at 38 is outgrown and one at 40 is not.
  return wearer && advances(piece) &&
         itemRow(piece.unit().next_color_id()).whole(DAOJU_XuQiuDengJi) > wearer->heroLevel;
}

// Side 1 is the piece as it is, side 2 what the step makes of it.
void showGrade(const View& ui, int side, int itemId, int level) {
  ui.at("equipIcon_pos_", side).put(ItemIcon::create(itemId)).showStrengthLevel(level);
  showPieceName(ui.at("equipName_lbl_", side), itemId, level);
}

}  // namespace

// ui holds the layout for a step and m_top the one for a finished piece; refresh() shows one and
// hides the other.
MyStrengthInfoLayer::MyStrengthInfoLayer()
    : Screen("1forge/strengthen1"), m_top(View(*this).addLayout("1forge/strengthen2")) {
  ui["strengthen_btn"].bindBTN("m_strengthBtn", [this] { press(1); });
  ui["advance_btn"].bindBTN("m_jinjieBtn", [this] { press(1); });
  ui["qhwc_btn"].bindBTN("qhwc_btn", [this] { press(5); });
  // Adopting a refine changes the extras, which showTop() lists.
  on(kRefinedEvent, [this] { refresh(); });
}

void MyStrengthInfoLayer::setItemKey(int key) {
  m_key = key;
  refresh();
}

// --- what it shows ---

void MyStrengthInfoLayer::refresh() {
  // Without a record for the key the last drawing stays as it was.
  const EquipDataUnit* piece = pieceByKey(m_key);
  if (!piece) return;
  m_top.setVisible(isAtTop(*piece));
  ui.setVisible(!isAtTop(*piece));
  isAtTop(*piece) ? showTop(*piece) : showStep(*piece);
}

void MyStrengthInfoLayer::showTop(const EquipDataUnit& piece) {
  static constexpr const char* kSlots[] = {"txt_wu_qi",  "txt_mao_zi",  "txt_yi_fu",
                                           "txt_xie_zi", "txt_jie_zhi", "txt_shi_pin"};
  putPieceIcon(m_top["equipIcon_pos_3"], piece);
  showPieceName(m_top["equipName_lbl"], piece.item_id, piece.unit().strenth_level());
  m_top["levelNumber_lbl"].setText(fill(txt("txt_how_level"), piece.equip_level));
  // Types count from 1 and the array from 0. The clamp keeps an unexpected type inside the array:
  // 0 reads the first name, 9 the last.
  m_top["type_lbl_2"].setText(txt(kSlots[std::clamp(piece.item_type, 1, 6) - 1]));

  const EquipAttributes mains = mainAttributes(piece), extras = extraAttributes(piece);
  size_t row = 0;
  for (const View& label : m_top.all("main_lbl_")) {
    // Surplus main labels are emptied and surplus extra labels further down are hidden, so nothing
    // of the piece shown before remains.
    label.setText(row < mains.size() ? mains[row].nameAndBase() : "");
    ++row;
  }
  row = 0;
  for (const View& label : m_top.all("extra_lbl_")) {
    label.setVisible(row < extras.size());
    if (row < extras.size()) {
      label.setText(extras[row].nameAndBase()).setColor(forgeColor(extras[row].grade));
    }
    ++row;
  }
}

void MyStrengthInfoLayer::showStep(const EquipDataUnit& piece) {
  const int level = boundedLevel(piece.unit().strenth_level());
  showGrade(ui, 1, piece.item_id, level);
  // A plain step leads to level + 1 of the same item, an advance to the next item, which
  // showAdvance() draws at level 0.
  advances(piece) ? showAdvance(piece) : showGrade(ui, 2, piece.item_id, level + 1);
  // lead() reads this panel's visibility to choose its button, so the two panels have to stay
  // opposites.
  ui["qhMaterial_pnl"].setVisible(!advances(piece));
  ui["jjMaterial_pnl"].setVisible(advances(piece));

  const EquipAttributes mains = mainAttributes(piece);
  size_t index = 0;
  for (const View& row : ui.all("property_pnl_")) {
    // Visibility doubles as the test, and index grows only for a filled row: with two main
    // attributes the third row is hidden and skipped.
    if (!row.setVisible(index < mains.size())->visible()) continue;
    const EquipAttribute& main = mains[index++];
    row["propertyType_lbl"].setText(main.name());
    row["propertyNumber_lbl"].setText(main.total());
    row["numberUP_lbl"].setText(fill("+%d", main.perLevel));
  }
  showCosts(piece);
}

void MyStrengthInfoLayer::showAdvance(const EquipDataUnit& piece) {
  const int next = piece.unit().next_color_id();
  // An advance to an item of another name is worded as synthesis. On the advance label enchanting
  // goes first, so a step that is both reads as enchanting there while its cost is still worded as
  // synthesis.
  const bool synthesis =
      itemRow(next).text(DAOJU_MingZi) != itemRow(piece.item_id).text(DAOJU_MingZi);
  showGrade(ui, 2, next, 0);
  ui["advance_lbl"].setText(txt(enchants(piece) ? "txt_fm" : synthesis ? "txt_hc" : "txt_jj"));
  ui["jjConsume_lbl"].setText(txt(synthesis ? "txt_hcxh" : "txt_jjxh"));
  ui["hechengial_img"].setVisible(synthesis);
  ui["jjMaterial_img"].setVisible(!synthesis);
}

void MyStrengthInfoLayer::showCosts(const EquipDataUnit& piece) {
  const std::vector<View> slots = ui.all("material_pos_"),
                          names = ui.all("materialName_lbl_", slots.size());
  // The slots still hold the icons of the last drawing, and those beyond the new costs would keep
  // them.
  for (const View& slot : slots) slot.clear();
  int silver = 0;
  size_t used = 0;
  // Silver is shown as the price and takes up no slot. Costs of 500 silver and two materials give
  // silver 500 and used 2: two slots show, the others are hidden, and so is the no-material label.
  for (const ItemCost& cost : piece.equip_strenght_cost) {
    if (cost.item_id == kSilver) {
      silver = cost.item_num;
    } else if (used < slots.size()) {
      names[used].setText(itemRow(cost.item_id).text(DAOJU_MingZi));
      slots[used++].put(CostSlot::create(cost));
    }
  }
  for (size_t i = 0; i < slots.size(); ++i) {
    slots[i].setVisible(i < used);
    names[i].setVisible(i < used);
  }
  ui["noMaterial_lbl"].setVisible(used == 0);
  showPrice(ui[advances(piece) ? "jjConsumeNumber_lbl" : "qhConsumeNumber_lbl"], kSilver, silver);
}

void MyStrengthInfoLayer::lead() const {
  if (!ui->shown()) return reportGuide(ForceType_strengthEquip);  // nothing is left to be done here
  pointAt(ui[ui["qhMaterial_pnl"]->visible() ? "strengthen_btn" : "advance_btn"]);
}

// --- a step ---

void MyStrengthInfoLayer::press(int times) {
  const EquipDataUnit* piece = pieceByKey(m_key);
  if (!piece) return;
  // Materials are checked before the question about the wearer: a shortage opens the popup for the
  // missing item and nothing is sent.
  if (const auto missing = firstShort(piece->equip_strenght_cost)) {
    reportIfCurrent(ForceType_strengthEquip);
    PopupWindow::open(missing->item_id, ownedAmount(missing->item_id));
  } else if (outgrowsItsWearer(*piece)) {
    // Whoever keeps the piece on has no other step to take here.
    CommonDialogLayer::ask(txt("txt_shi_fou_ji_xu"), {this, [this] { send(1); }},
                           {this, [] { reportIfCurrent(ForceType_strengthEquip); }});
  } else {
    send(times);
  }
}

void MyStrengthInfoLayer::send(int times) {
  ItemData& bag = ItemData::getInstance();
  // The answer replaces the record, so this one stays as the piece was.
  const Ref<EquipDataUnit> before = bag.getEquipByEquipKey(m_key);
  if (!before) return;
  MsgReqEquip message = roleRequest<MsgReqEquip>(ItemData::EQUIP_STRENGTHEN);
  message.set_sub_opt(times);
  message.set_equip_id(m_key);
  // Blocked until the answer, so that a second tap on these buttons cannot send the step twice.
  // The success and the refusal branch both have to release them, or the page would stay stuck.
  allowPresses(false);
  bag.sendEquip(message, onAnswer([this, before] { onSuccess(*before); },
                                  [this](int code) {
                                    allowPresses(true);
                                    refusedByForge(code);
                                    refusedInGuide(ForceType_strengthEquip, code);
                                  }));
}

void MyStrengthInfoLayer::allowPresses(bool allowed) {
  for (const char* button : {"strengthen_btn", "advance_btn"}) ui[button].setTouchable(allowed);
}

void MyStrengthInfoLayer::onSuccess(const EquipDataUnit& before) {
  reportIfCurrent(ForceType_strengthEquip);
  GuideManager::getInstance().sendFinishIfNot(tipGuideId_jinjie);
  using Result = ForgeResultDialog;
  allowPresses(true);
  // Looked up by the old record's key and not by m_key, since another piece may have been chosen
  // while the answer was on its way.
  const EquipDataUnit* piece = pieceByKey(before.item_key);
  if (!piece) return;
  // Strengthening keeps the item id; an advance turns the piece into another item.
  if (piece->item_id == before.item_id) {
    playHammer();
  } else {
    // A change of colour outranks the other two kinds. The enchant test needs the old record,
    // because enchants() looks one grade ahead and would judge the following step if it were given
    // the new piece.
    const Result::Kind kind = piece->equip_color != before.equip_color ? Result::QUALITY_UP
                              : enchants(before)                       ? Result::ENCHANT
                                                                       : Result::ADVANCE;
    popup<Result>(kind, before, *piece);
  }
  refresh();
  // The refine page and the screen with the cards and bands bring themselves up to date from this
  // event.
  dispatchEvent(kEquipChangeEvent, before.item_key);
  QKAudioManager::sharedAudioManager().playeEffect(res::qianghua_mp3);
}

void MyStrengthInfoLayer::playHammer() {
  // The mask stays up for the whole run: the anvil plays for 0.5 s, then the sparkle takes over
  // and is handed hideMask to lower it.
  showMask();
  playFlash(ui["equipIcon_pos_1"]);
  for (const View& slot : ui.all("material_pos_")) playFlash(slot);
  const View anvil = ui["hammer_pos"].addLayout("1forge/anvil").play("qianghua");
  ui.after("hammer", kHammerSeconds, [this, anvil] {
    anvil->removeFromParent();
    playSparkle(ui["equipIcon_pos_2"], 0.043, hideMask);
    playRisingWord(ui["equipIcon_pos_2"], "img_zl_qhwc.png", 0.2);
  });
}

}  // namespace plorx
