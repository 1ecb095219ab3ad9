#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/Node.h"

namespace plorx {

// The layer of each scene that shows news of the connection, above all else.
inline constexpr std::string_view kNotiLayer = "notiLayer";

// What the player sees of the connection. QKMessage decides when; this class knows how it looks.
// The base shows nothing.
class NetDialogs {
 public:
  virtual ~NetDialogs() = default;

  // A mark at each point that the player touches, on the running scene's layer for notices.
  virtual void addTouchEff(Node& /*layer*/) {}
  // Covers the layer while an answer is awaited. For the first second without `parts`: nothing is
  // seen yet.
  virtual void showWaiting(Node& /*layer*/, bool /*parts*/) {}
  virtual void hideWaiting(Node& /*layer*/) {}

  // The dialogs close themselves before they call.
  virtual Ref<Node> showNetworkError(std::function<void()> /*retry*/) { return {}; }
  // One that says the same and is still open is enough: its button calls this as well.
  virtual void showErrorCode(const std::string& /*text*/, std::function<void()> /*confirmed*/) {}
  virtual void showTip(const std::string& /*text*/) {}
};

}  // namespace plorx
