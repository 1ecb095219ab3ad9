#pragma once

#include <functional>
#include <string>
#include <variant>
#include <vector>

namespace plorx {

// The SDK of the store that the build was made for. This form is a build without one: it takes
// every call and answers nothing, and the game is left at once. Events and listeners are called on
// the game thread.
class StoreChannel {
 public:
  // The event's id first, then its values: "cnevent_login_callback", "0", ...
  using Event = std::function<void(const std::vector<std::string>& values)>;
  using Listener = std::function<void(const std::string& json)>;
  using Argument = std::variant<std::string, Listener>;

  virtual ~StoreChannel() = default;

  // Replaces the binding before.
  virtual void bindEvent(Event /*event*/) {}
  virtual void init() {}
  // Some stores take a sub-platform or a refresh flag.
  virtual void login(const std::vector<int>& /*extra*/ = {}) {}
  virtual void logout() {}
  virtual void quitGame();
  virtual void realName() {}
  virtual void uploadInfo(const std::vector<std::string>& /*values*/) {}
  virtual void updateExtendData(const std::vector<std::string>& /*values*/) {}

  // A static method of the aggregator's adapter class, for the stores that are reached through one.
  virtual void callAdapter(const std::string& /*method*/, const std::string& /*signature*/,
                           const std::vector<Argument>& /*arguments*/) {}
};

}  // namespace plorx
