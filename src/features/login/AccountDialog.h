#pragma once

#include <functional>
#include <string>

#include "engine/scene/Scene.h"

class MsgReqAccount;

namespace plorx {

// Asks for the name and the password of an account. What was typed ends with the dialog.
class AccountDialog : public Layer {
 public:
  // `changed` hears that the device now belongs to another account, or to one with a name.
  AccountDialog(std::string_view layout, std::function<void()> changed);

 protected:
  std::string typed(std::string_view field) const;
  void bindButton(const char* button, const char* operation, std::function<void()> click);
  void bindText(const char* text, const char* operation, std::function<void()> click);
  // On success the device takes the account's code, `done` is shown as a tip and the dialog closes.
  void send(MsgReqAccount& request, const char* done);
  virtual void refused(int /*code*/) {}
  // Gives its place to the dialog for the other case.
  void replaceBy(const Ref<AccountDialog>& other);

  std::function<void()> m_changed;

 private:
  void onExit() override;

  Ref<Node> m_ui;
};

}  // namespace plorx
