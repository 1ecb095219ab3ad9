/*
 * Passes each call to the store's Java adapter by method name. The signature is built from the
 * argument types, so a changed parameter here needs the same change in the adapter.
 */
#include "player/YijieInterface.h"

#include "platform/Platform.h"

namespace plorx {
namespace {

void call(const char* method, std::vector<StoreChannel::Argument> arguments) {
  std::string signature = "(";
  for (const StoreChannel::Argument& argument : arguments) {
    // Whatever is not a string is declared as a Java int. Two strings give
    // "(Ljava/lang/String;Ljava/lang/String;)V".
    signature += std::holds_alternative<std::string>(argument) ? "Ljava/lang/String;" : "I";
  }
  Platform::current().store->callAdapter(method, signature + ")V", arguments);
}

}  // namespace

void YijieInterface::setSDKInitListener(Listener listener) { call("setInitListener", {listener}); }
void YijieInterface::setLoginListener(Listener listener) { call("setLoginListener", {listener}); }
void YijieInterface::login(const std::string& text) { call("login", {text}); }
void YijieInterface::logout(const std::string& text) { call("logout", {text}); }
void YijieInterface::exit(Listener listener) { call("exit", {listener}); }

// All five are strings, so the signature cannot reveal a swapped order.
void YijieInterface::setRoleData(const std::string& id, const std::string& name,
                                 const std::string& level, const std::string& zoneId,
                                 const std::string& zoneName) {
  call("setRoleData", {id, name, level, zoneId, zoneName});
}

void YijieInterface::setDataString(const std::string& key, const std::string& value) {
  call("setDataString", {key, value});
}

}  // namespace plorx
