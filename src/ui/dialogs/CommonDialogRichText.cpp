/*
 * Asks a question in one or two coloured rows, and moves what is left to the middle when the
 * second row or the cancel button is not used. All answers run their callback before the window
 * closes.
 */
#include "ui/dialogs/CommonDialogRichText.h"

#include "ui/WindowsManager.h"

namespace plorx {

void CommonDialogRichText::addCommonDialogRich(const Lines& lines, Callback<> onOk,
                                               Callback<> onCancel, bool okAlone) {
  WindowsManager::popup(
      make<CommonDialogRichText>(lines, std::move(onOk), std::move(onCancel), okAlone));
}

CommonDialogRichText::CommonDialogRichText(const Lines& lines, Callback<> onOk, Callback<> onCancel,
                                           bool okAlone)
    : Dialog("1mainScene/CommonDialogRichText") {
  const View first = ui["label_place_1"], second = ui["label_place_2"];
  first.setColourLine(lines.first);
  if (lines.second.empty()) {
    // A single row stands halfway between the two places: with y at 120 and 80 it goes to 100.
    first->setPosition((first->position() + second->position()) * 0.5f);
  } else {
    second.setColourLine(lines.second);
  }
  // OK alone is no consent to anything, so it skips the check in agree() for an asker who is gone.
  bindAnswer("button_sure", "确定", [onOk, okAlone] { okAlone ? onOk() : agree(onOk); });
  bindAnswer("button_close", "确定", onCancel);
  bindBackAnswer(okAlone ? onOk : onCancel);
  if (!okAlone) return;
  ui["button_close"].setVisible(false);
  const View sure = ui["button_sure"];
  // Only x changes, so the button keeps its height in the layout.
  sure->setPosition(ui["node_middle_place"]->position().x, sure->position().y);
}

}  // namespace plorx
