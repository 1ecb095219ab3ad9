/*
 * Shows the guild's question as one plain text or as one or two coloured lines, and runs the
 * caller's callback after OK. It also closes, without the callback, on kLeftGuildEvent.
 */
#include "features/fairyau/FairyauCustomDialogView.h"

#include "features/fairyau/FairyauNetData.h"
#include "widgets/Screen.h"

namespace plorx {

void FairyauCustomDialogView::ask(const std::string& text, Callback<> onOk) {
  popup<FairyauCustomDialogView>(std::move(onOk)).ui["Text_Content"].setText(text);
}

void FairyauCustomDialogView::ask(const Line& line, Callback<> onOk) {
  popup<FairyauCustomDialogView>(std::move(onOk)).ui["Text_Content"].setColourLine(line);
}

void FairyauCustomDialogView::ask(const Line& first, const Line& second, Callback<> onOk) {
  const View dialog = popup<FairyauCustomDialogView>(std::move(onOk)).ui;
  dialog["Text_Line_1"].setColourLine(first);
  dialog["Text_Line_2"].setColourLine(second);
}

FairyauCustomDialogView::FairyauCustomDialogView(Callback<> onOk) : Window("1fairyau/shengji") {
  bindClose("Button_Cancle", "取消");
  on(kLeftGuildEvent, [this] { close(); });
  ui["Button_OK"].bindBTN("确定", [this, onOk = std::move(onOk)] {
    // Closing may destroy the window and this lambda with its captured onOk, so the callback is
    // copied to the stack first. Touch no member after close().
    const Callback<> then = onOk;
    close();
    then();
  });
}

}  // namespace plorx
