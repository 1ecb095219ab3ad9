#pragma once

#include "features/chat/ChatScriptData.h"
#include "widgets/Screen.h"

namespace plorx {

// How lines fly over the screen. What is set here is stored when the panel leaves, however it does.
class ChatSystemLayer : public Screen {
 public:
  explicit ChatSystemLayer(Callback<> ended = {});

 private:
  void onExit() override;
  void choose(ChatScriptData::Display display);

  Callback<> m_ended;
  ChatScriptData::Display sendType = ChatScriptData::SCROLLING;
  ChatScriptData::Filter filterList;
};

}  // namespace plorx
