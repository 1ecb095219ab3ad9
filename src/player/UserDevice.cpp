/*
 * Keeps up to two codes in the device's storage, a bound one and the device's own. The bound one
 * has precedence, and clearing it brings the own one back into use.
 */
#include "player/UserDevice.h"

#include <random>

#include "platform/Clocks.h"
#include "platform/Platform.h"
#include "platform/Storage.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

constexpr const char* kBound = "UD_Bind_DEVICECODE";
constexpr const char* kOwn = "UD_Oringin_DEVICECODE";

Storage& storage() { return *Platform::current().storage; }

}  // namespace

UserDevice& UserDevice::getInstance() { return ScriptMgr::current().get<UserDevice>(); }

std::string UserDevice::getDeveiceCode() {
  for (const char* key : {kBound, kOwn}) {
    if (std::string code = storage().getString(key); !code.empty()) return code;
  }
  const std::string code = createOneDeviceCode();
  // Stored before it is returned, so the next login sends the same code.
  storage().setString(kOwn, code);
  return code;
}

void UserDevice::setBindingDeveiceCode(const std::string& code) {
  if (code.empty()) return;
  // The device's own code is not stored twice: an empty binding already leads to it.
  storage().setString(kBound, code == storage().getString(kOwn) ? std::string() : code);
}

void UserDevice::clearOneDeveiceCode() {
  storage().setBool(kAnother, true);
  storage().setString(storage().getString(kBound).empty() ? kOwn : kBound, "");
}

void UserDevice::releaseUserDevice() {
  // Forgetting comes first, while the instance still exists.
  clearOneDeveiceCode();
  ScriptMgr::current().release<UserDevice>();
}

std::string UserDevice::createOneDeviceCode() {
  std::random_device entropy;
  std::uniform_int_distribution<int> number(0, 999999);
  const std::string first = std::to_string(number(entropy));
  return first + std::to_string(Platform::current().clocks->wall()) +
         std::to_string(number(entropy));
}

}  // namespace plorx
