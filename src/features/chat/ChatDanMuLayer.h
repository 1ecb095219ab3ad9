#pragma once

#include <vector>

#include "features/chat/ChatScriptData.h"
#include "ui/Window.h"

namespace plorx {

// Chat lines that fly over every scene, or stand at its top for a moment. It takes no touch. They
// wait while a screen must be kept clear.
class ChatDanMuLayer : public Window {
 public:
  // Makes the one overlay, unless it is there.
  static void create();

  ChatDanMuLayer();

 private:
  void refresh();
  void showNext();
  // False when it has to wait, and may: on every lane there are lines that it would run into.
  bool launch(const ChatScriptData::Flyer& line, bool mayWait);
  // How many lines one of that width would run into on the lane, and on those too close to it. One
  // that stands counts as many.
  size_t inTheWay(const View& lane, bool top, float width) const;

  const std::vector<View> m_rollLanes, m_topLanes;
  int fontSize = 0, fontOpacity = 0;
  bool isShowDanmu = true;
  ChatScriptData::Filter filterList{};
};

}  // namespace plorx
