#pragma once

#include "engine/scene/Scene.h"

namespace plorx {

// A notice whose words stand in its layout, and which its button closes.
class NoticeLayer : public Layer {
 public:
  // Over the login screen; the back key closes it as well.
  static Ref<NoticeLayer> login();
  // Over the main city.
  static Ref<NoticeLayer> announcement();

 private:
  template <class T, class... Args>
  friend Ref<T> make(Args&&... args);
  explicit NoticeLayer(const char* layout);
};

}  // namespace plorx
