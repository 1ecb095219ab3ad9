#pragma once

#include <string>

#include "ui/dialogs/Dialog.h"

namespace plorx {

class Button;

// The game's question box. Whoever creates it adds it over his screen; ask() does both.
class CommonDialogLayer : public Dialog {
 public:
  enum Style { BIND_CALLBACK, NONE_CALLBACK };  // OK and cancel, or OK alone

  static void ask(const std::string& text, Callback<> onOk, Callback<> onCancel = {});
  static Ref<CommonDialogLayer> create(const std::string& text, Style style = BIND_CALLBACK);
  // With a node of the caller's own in place of the text.
  static Ref<CommonDialogLayer> create(const Ref<Node>& content, Style style = BIND_CALLBACK);
  CommonDialogLayer(const std::string& text, Style style);

  // Called before the dialog goes. Without one, the button only closes.
  void setOKBtnClickFunction(Callback<> callback) { m_onOk = std::move(callback); }
  void setCancelBtnClickFunction(Callback<> callback) { m_onCancel = std::move(callback); }
  Button& getOKBtn() const;

 private:
  Callback<> m_onOk, m_onCancel;
};

}  // namespace plorx
