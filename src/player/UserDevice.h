#pragma once

#include <string>
#include <string_view>

namespace plorx {

// The code by which the servers know a player without an account. It is all that a login needs:
// never show or log it.
class UserDevice {
 public:
  static UserDevice& getInstance();

  // The storage's mark that the server entered last may be that of the device's former player.
  static constexpr const char* kAnother = "UD_Another_PLAYER";

  // The code to send: that of the bound account, else this device's own, made on first use. What is
  // stored goes out as it stands: only the server can tell whose code it is.
  std::string getDeveiceCode();
  // The code that the account server gave for an account. An empty one changes nothing.
  void setBindingDeveiceCode(const std::string& code);
  // Forgets the bound code, or this device's own when none is bound.
  void clearOneDeveiceCode();
  void releaseUserDevice();
  // Two random numbers around the time, so that nobody can guess it from when it was made.
  static std::string createOneDeviceCode();
};

}  // namespace plorx
