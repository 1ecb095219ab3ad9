#pragma once

#include <string>

#include "ui/dialogs/Dialog.h"

namespace plorx {

// A quick message: it goes first and calls back afterwards.
class BaseCommonDlg : public Window {
 public:
  enum Kind { kOk = 1, kOkAndCancel = 2 };

  static void show(Kind kind, const std::string& text, Callback<> onOk = {},
                   Callback<> onCancel = {});
  BaseCommonDlg(Kind kind, const std::string& text, Callback<> onOk, Callback<> onCancel);
};

}  // namespace plorx
