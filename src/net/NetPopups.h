#pragma once

#include <memory>
#include <vector>

#include "net/NetDialogs.h"

namespace plorx {

// The connection's news in the layouts waitingnet, neterror, errorcode and touchani.
class NetPopups : public NetDialogs {
 public:
  // The dialog of a refusal, also for what the client itself refuses.
  static Ref<Node> showError(const std::string& text, std::string operation,
                             std::function<void()> confirmed = {});

  void addTouchEff(Node& layer) override;
  void showWaiting(Node& layer, bool parts) override;
  void hideWaiting(Node& layer) override;
  Ref<Node> showNetworkError(std::function<void()> retry) override;
  void showErrorCode(const std::string& text, std::function<void()> confirmed) override;
  void showTip(const std::string& text) override;

 private:
  using Calls = std::vector<std::function<void()>>;

  Weak<Node> m_refusal;                // the last dialog of one
  std::shared_ptr<Calls> m_confirmed;  // what follows on its button
};

}  // namespace plorx
