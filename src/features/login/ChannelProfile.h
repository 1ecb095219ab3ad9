#pragma once

#include <string>
#include <string_view>
#include <vector>

class MsgReqAccount;

namespace plorx {

// How one store's login goes: which of the values that its SDK delivers counts as success, and
// which field of the account request each of them fills. Positions count from 1; 0 is none.
struct ChannelProfile {
  enum class RealName { None, OwnForm, StoreForm };

  std::string_view store;
  int result = 2;  // 0 in this value is success
  int platform_uid = 0, role_token = 0, exdata1 = 0, exdata2 = 0, sub_platform_id = 0;
  RealName realName = RealName::None;

  // Null for a store without a profile.
  static const ChannelProfile* find(std::string_view store);

  bool succeeded(const std::vector<std::string>& values) const;
  void fill(MsgReqAccount& request, const std::vector<std::string>& values) const;
};

}  // namespace plorx
