#pragma once

#include <functional>
#include <string>

#include "engine/scene/Scene.h"

namespace plorx {

class Button;

// The game's question box. Whoever opens it adds it over his screen, mostly with
// WindowsManager::popup(); it answers once and goes.
class CommonDialogLayer : public Layer {
 public:
  enum Style { BIND_CALLBACK, NONE_CALLBACK };  // OK and cancel, or OK alone

  static Ref<CommonDialogLayer> create(const std::string& text, Style style = BIND_CALLBACK);
  // With a node of the caller's own in place of the text.
  static Ref<CommonDialogLayer> create(const Ref<Node>& content, Style style = BIND_CALLBACK);

  // Called before the dialog goes. Without one, the button only closes.
  void setOKBtnClickFunction(std::function<void()> callback) { m_onOk = std::move(callback); }
  void setCancelBtnClickFunction(std::function<void()> callback) {
    m_onCancel = std::move(callback);
  }
  Button& getOKBtn() const { return *m_ok; }

 private:
  void fill(Style style);

  Ref<Button> m_ok;
  std::function<void()> m_onOk, m_onCancel;
};

}  // namespace plorx
