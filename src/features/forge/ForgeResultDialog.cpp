/*
 * Shows the outcome of a forge step by setting the record from before it against the one that
 * replaced it. The constructor picks a layout by kind, fills the main attributes, then the part
 * that belongs to the kind, and last starts the entrance. During the entrance the filled layout is
 * hidden and a mask is up; both are undone when the flying title lands.
 */
#include "features/forge/ForgeResultDialog.h"

#include <algorithm>

#include "engine/nodes/Sprite.h"
#include "msgequip.pb.h"
#include "player/EquipDataUnit.h"
#include "runtime/Bounded.h"
#include "runtime/Texts.h"
#include "ui/ScreenTools.h"
#include "widgets/icons/FrameIcons.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

// Indexed by Kind, so the order has to follow the enum: ENCHANT, ADVANCE, QUALITY_UP.
constexpr const char* kLayouts[] = {"1forge/fuMoKaiQi", "1forge/advance", "1forge/qualityUp"};

}  // namespace

ForgeResultDialog::ForgeResultDialog(Kind kind, const EquipDataUnit& before,
                                     const EquipDataUnit& piece)
    : Dialog(kLayouts[kind]) {
  showMainAttributes(before, piece);
  if (kind == ENCHANT) showEnchant(piece);
  if (kind == ADVANCE) showAdvance(piece);
  if (kind == QUALITY_UP) showQualityUp(before, piece);
  bindAnswer("sure_btn", kind == QUALITY_UP ? "sure_btn_1" : "sure_btn", [] {});
  bindBackAnswer([] {});
  playEntrance();
}

// Closing during the title's flight would otherwise leave the mask up, since the call that lowers
// it belongs to that flight.
void ForgeResultDialog::onClose() { hideMask(); }

void ForgeResultDialog::showMainAttributes(const EquipDataUnit& before,
                                           const EquipDataUnit& piece) {
  const EquipAttributes old = mainAttributes(before), now = mainAttributes(piece);
  const std::vector<View> rows = ui.all("jcProperty_pnl_");
  for (size_t i = 0; i < std::min(rows.size(), now.size()); ++i) {
    // An attribute the old record lacks counts from 0. With 120 before and 150 now the row reads
    // 120 and +30; a loss brings its own minus sign, so only the plus is added by hand.
    const int was = i < old.size() ? old[i].total() : 0,
              gain = boundedDifference(now[i].total(), was);
    rows[i].setVisible(true)["name_lbl"].setText(now[i].name());
    rows[i]["number_lbl"].setText(was);
    rows[i]["numberUp_lbl"].setText((gain < 0 ? "" : "+") + std::to_string(gain));
  }
}

void ForgeResultDialog::showHead(const EquipDataUnit& piece) {
  putPieceIcon(ui["equip_pos"], piece);
  showPieceName(ui["equipName_lbl"], piece.item_id, piece.unit().strenth_level());
}

void ForgeResultDialog::showEnchant(const EquipDataUnit& piece) {
  showHead(piece);
  ui["levelNumber_lbl"].setText(piece.equip_level);
  ui["fuMoDengJI_lbl"].setText(piece.ex_level_limit);
  ui["fuMoShuXing_lbl"].setText(piece.ex_add_count);
}

void ForgeResultDialog::showAdvance(const EquipDataUnit& piece) {
  showHead(piece);
  ui["levelNumber_lbl"].setText(std::to_string(piece.equip_level) + txt("txt_level"));
  const EquipAttributes extras = extraAttributes(piece);
  const std::vector<View> labels = ui.all("fjProperty_lbl_");
  for (size_t i = 0; i < std::min(labels.size(), extras.size()); ++i) {
    const EquipAttribute& extra = extras[i];
    // An extra is open once the piece's colour reaches opensAt; until then the label names the
    // colour it waits for instead of a value.
    if (extra.opensAt <= piece.equip_color) {
      labels[i]
          .setText(extra.name() + std::to_string(extra.base))
          .setColor(forgeColor(extra.grade));
    } else {
      labels[i].setText(extra.name() + fill(txt("txt_x_to_get"), colorName(extra.opensAt)));
    }
  }
}

void ForgeResultDialog::showQualityUp(const EquipDataUnit& before, const EquipDataUnit& piece) {
  // Both icons are drawn from the new record, and the left one is then recoloured to the old
  // grade.
  setItemColor(putPieceIcon(ui["originalEquip_pos"], piece), before.equip_color);
  putPieceIcon(ui["newEquip_pos"], piece);
  const EquipAttributes old = extraAttributes(before), extras = extraAttributes(piece);
  const std::vector<View> rows = ui.all("fjProperty_pnl_");
  auto row = rows.begin();
  for (size_t i = 0; i < extras.size() && row != rows.end(); ++i) {
    const EquipAttribute& extra = extras[i];
    // i stays the slot index, needed to find the same slot in the old list, while row moves on
    // only for an extra that is shown. If just slots 0 and 2 qualify, they take the first and
    // second panel without a gap.
    if (extra.isMain() || extra.base <= 0) continue;
    // A slot that already held an extra shows its total, a newly filled one just its base.
    const bool hadOne = i < old.size() && !old[i].isMain();
    const View name = row->setVisible(true)["name_lbl"].setText(extra.name());
    const View value = (*row++)["number_lbl"].setText(hadOne ? extra.total() : extra.base);
    if (extra.opensAt > piece.equip_color) continue;
    for (const View& label : {name, value}) label.setColor(forgeColor(extra.grade));
  }
}

void ForgeResultDialog::playEntrance() {
  using namespace action;
  constexpr Vec2 kMiddle{kWorldSize.width / 2, kWorldSize.height / 2};
  const Ref<Sprite> burst = make<Sprite>();
  burst->setPosition(kMiddle);
  burst->setScale(2);
  burst->runAction(getAnimation("fbjj_", 0, 20));
  addChild(burst);

  const Node& title = ui["title_img"].node();
  const Ref<Node> flying = title.clone();
  flying->setPosition(kMiddle);
  flying->setScale(2.5f);
  // Shrinking takes 0.3 s and the move 0.5 s, so the dialog appears after 0.8 s. The copy hangs on
  // the dialog and not on ui, which is why it can be seen while ui is hidden.
  flying->runAction(sequence({scaleTo(0.3, 1), moveTo(0.5, title.worldBox().center()),
                              call([this, burst = View(*burst)] {
                                ui.setVisible(true);
                                hideMask();
                                burst->removeFromParent();
                              }),
                              removeSelf()}));
  addChild(flying);
  ui.setVisible(false);
  showMask();
}

}  // namespace plorx
