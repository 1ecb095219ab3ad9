#pragma once

#include <vector>

#include "ui/dialogs/Dialog.h"

namespace plorx {

// A question with OK, cancel and a ticked box, whose state goes to the OK callback.
class CommonCheckBoxLayer : public Dialog {
 public:
  static void addCommonDialogRich(const std::vector<ColourText>& line, Callback<bool> onOk,
                                  Callback<> onCancel = {});
  CommonCheckBoxLayer(const std::vector<ColourText>& line, Callback<bool> onOk,
                      Callback<> onCancel = {});

 private:
  bool m_checked = true;
};

}  // namespace plorx
