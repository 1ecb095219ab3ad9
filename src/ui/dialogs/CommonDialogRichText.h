#pragma once

#include <functional>
#include <vector>

#include "engine/controls/Panel.h"
#include "ui/text/ColourLine.h"

namespace plorx {

// A question in coloured words, with OK and cancel or with OK alone.
class CommonDialogRichText : public Panel {
 public:
  struct Lines {
    std::vector<ColourText> first, second = {};
  };

  // Opens it over everything. Either callback may be missing; it runs before the dialog goes.
  static void addCommonDialogRich(const Lines& lines, std::function<void()> onOk,
                                  std::function<void()> onCancel = {}, bool okAlone = false);
  static Ref<CommonDialogRichText> create(const Lines& lines, std::function<void()> onOk,
                                          std::function<void()> onCancel = {},
                                          bool okAlone = false);
};

}  // namespace plorx
