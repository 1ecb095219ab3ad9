#pragma once

#include <string>
#include <vector>

#include "ui/Callback.h"
#include "ui/Window.h"

namespace plorx {

// The guild's question. It goes before `onOk` runs; Cancel and the back key only close it.
class FairyauCustomDialogView : public Window {
 public:
  using Line = std::vector<ColourText>;

  static void ask(const std::string& text, Callback<> onOk);
  static void ask(const Line& line, Callback<> onOk);
  static void ask(const Line& first, const Line& second, Callback<> onOk);

  explicit FairyauCustomDialogView(Callback<> onOk);
};

}  // namespace plorx
