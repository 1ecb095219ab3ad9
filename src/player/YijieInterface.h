#pragma once

#include <string>

#include "platform/StoreChannel.h"

namespace plorx {

// The adapter through which some stores are reached. Its listeners answer with a JSON object.
class YijieInterface {
 public:
  using Listener = StoreChannel::Listener;

  void setSDKInitListener(Listener listener);
  void setLoginListener(Listener listener);
  void login(const std::string& text);
  void logout(const std::string& text);
  void exit(Listener listener);
  void setRoleData(const std::string& id, const std::string& name, const std::string& level,
                   const std::string& zoneId, const std::string& zoneName);
  void setDataString(const std::string& key, const std::string& value);
};

}  // namespace plorx
