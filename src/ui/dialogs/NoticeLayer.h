#pragma once

#include "ui/Window.h"

namespace plorx {

// A notice whose words stand in its layout, and which its button closes.
class NoticeLayer : public Window {
 public:
  // Over the login screen; the back key closes it as well.
  static Ref<NoticeLayer> login();
  // Over the main city.
  static Ref<NoticeLayer> announcement();

  NoticeLayer(std::string_view layout, bool backKey);
};

}  // namespace plorx
