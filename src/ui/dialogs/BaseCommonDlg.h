#pragma once

#include <functional>
#include <string>

#include "engine/scene/Scene.h"

namespace plorx {

// A quick message: it goes first and calls back afterwards.
class BaseCommonDlg : public Layer {
 public:
  enum Kind { kOk = 1, kOkAndCancel = 2 };

  static void show(Kind kind, const std::string& text, std::function<void()> onOk = {},
                   std::function<void()> onCancel = {});
};

}  // namespace plorx
