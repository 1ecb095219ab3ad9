/*
 * Asks a question with a box to tick, and passes the state of the box to the OK callback through
 * agree(). Cancel and the back key share one callback, which does not get that state.
 */
#include "ui/dialogs/CommonCheckBoxLayer.h"

#include "ui/WindowsManager.h"

namespace plorx {

void CommonCheckBoxLayer::addCommonDialogRich(const std::vector<ColourText>& line,
                                              Callback<bool> onOk, Callback<> onCancel) {
  WindowsManager::popup(make<CommonCheckBoxLayer>(line, std::move(onOk), std::move(onCancel)));
}

CommonCheckBoxLayer::CommonCheckBoxLayer(const std::vector<ColourText>& line, Callback<bool> onOk,
                                         Callback<> onCancel)
    : Dialog("1level/saodanglingbuzu") {
  ui["label_place"].setColourLine(line);
  // The box is read when the button is clicked, not when it is bound, so the last toggle counts.
  bindAnswer("button_sure", "确定", [this, onOk] { agree(onOk, m_checked); });
  bindAnswer("button_cancle", "取消", onCancel);
  bindBackAnswer(onCancel);
  ui["button_check"].bindBTN("checkbox", [this] {
    m_checked = !m_checked;
    ui["image_select"].setVisible(m_checked);
  });
}

}  // namespace plorx
