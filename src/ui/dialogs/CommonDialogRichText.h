#pragma once

#include <vector>

#include "ui/dialogs/Dialog.h"

namespace plorx {

// A question in coloured words, with OK and cancel or with OK alone.
class CommonDialogRichText : public Dialog {
 public:
  struct Lines {
    std::vector<ColourText> first, second = {};
  };

  // Opens it over everything. Either callback may be missing; it runs before the dialog goes.
  static void addCommonDialogRich(const Lines& lines, Callback<> onOk, Callback<> onCancel = {},
                                  bool okAlone = false);
  CommonDialogRichText(const Lines& lines, Callback<> onOk, Callback<> onCancel = {},
                       bool okAlone = false);
};

}  // namespace plorx
