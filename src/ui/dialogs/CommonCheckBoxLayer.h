#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Scene.h"
#include "ui/text/ColourLine.h"

namespace plorx {

// A question with OK, cancel and a ticked box, whose state goes to the OK callback.
class CommonCheckBoxLayer : public Layer {
 public:
  static void addCommonDialogRich(const std::vector<ColourText>& line,
                                  std::function<void(bool checked)> onOk,
                                  std::function<void()> onCancel = {});
  static Ref<CommonCheckBoxLayer> create(const std::vector<ColourText>& line,
                                         std::function<void(bool checked)> onOk,
                                         std::function<void()> onCancel = {});

 private:
  bool m_checked = true;
};

}  // namespace plorx
