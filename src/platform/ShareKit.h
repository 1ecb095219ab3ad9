#pragma once

#include <functional>

namespace plorx {

// Shares the game on social platforms. This form has no panel, so nothing is ever shared.
class ShareKit {
 public:
  using Result = std::function<void(int platform, bool success)>;

  virtual ~ShareKit() = default;

  // Called on the game thread when a share ends. Replaces the callback before; it may be empty.
  virtual void setResult(Result /*result*/) {}
  // What is shared is configured on the kit's side. False without a panel.
  virtual bool openPanel() { return false; }
};

}  // namespace plorx
