#pragma once

#include "widgets/Screen.h"

namespace plorx {

// The bar in which the player writes to the world or to his guild. The history and the settings
// open above it, one at a time.
class ChatModelLayer : public Screen {
 public:
  ChatModelLayer();

 private:
  void onExit() override;
  void coverFunctionBar();
  void bindChannels();
  void showChannels();
  void showSendCaption();
  void send();
  template <class Panel>
  void toggle(const char* place);

  bool isSendTypeOpen = false;
  Weak<Window> m_panel;
};

}  // namespace plorx
