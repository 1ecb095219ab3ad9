#include "player/UserDevice.h"

#include <algorithm>
#include <cctype>
#include <random>

#include "engine/base/DamagedFile.h"
#include "platform/Clocks.h"
#include "platform/Platform.h"
#include "platform/Storage.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

constexpr const char* kBound = "UD_Bind_DEVICECODE";
constexpr const char* kOwn = "UD_Oringin_DEVICECODE";

Storage& storage() { return *Platform::current().storage; }

// It is made of digits, with a minus where the clock stands before 1970. Letters are taken, too.
bool canBeCode(const std::string& text) {
  return std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c) || c == '-'; });
}

}  // namespace

UserDevice& UserDevice::getInstance() { return ScriptMgr::current().get<UserDevice>(); }

std::string UserDevice::getDeveiceCode() {
  if (std::string bound = storage().getString(kBound); !bound.empty()) return bound;
  std::string own = storage().getString(kOwn);
  if (!canBeCode(own)) {
    // The server would never let him in with it.
    tellDamaged("the device code", "is damaged: a new one replaces it");
    own.clear();
  }
  if (own.empty()) {
    own = createOneDeviceCode();
    storage().setString(kOwn, own);
  }
  return own;
}

void UserDevice::setBindingDeveiceCode(const std::string& code) {
  if (code.empty()) return;
  storage().setString(kBound, code == storage().getString(kOwn) ? std::string() : code);
}

void UserDevice::clearOneDeveiceCode() {
  storage().setString(storage().getString(kBound).empty() ? kOwn : kBound, "");
}

void UserDevice::releaseUserDevice() {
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
