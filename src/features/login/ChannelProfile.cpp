/*
 * Describes in one table how each store's login values are to be read, so that the code needs no
 * branch for each store. find() picks the row, succeeded() tests the value that the row names as
 * the result, and fill() copies the others into the account request. All positions go through
 * at(), which turns a missing value into null.
 */
#include "features/login/ChannelProfile.h"

#include <algorithm>

#include "msgaccount.pb.h"
#include "runtime/Bounded.h"
#include "runtime/Values.h"

namespace plorx {
namespace {

constexpr auto kOwnForm = ChannelProfile::RealName::OwnForm;
constexpr auto kStoreForm = ChannelProfile::RealName::StoreForm;

// Positions left out keep their defaults: 2 for the result, 0 for the rest. For "XIAOMI" the
// values {"x", "0", "u", "t"} mean success, with "u" as platform_uid and "t" as role_token. The
// initialisers must follow the order of the fields in the struct.
constexpr ChannelProfile kProfiles[] = {
    {.store = "XIAOMI", .platform_uid = 3, .role_token = 4},
    {.store = "HAWEI", .platform_uid = 5, .role_token = 4, .exdata2 = 6},
    {.store = "VIVO", .platform_uid = 4, .role_token = 5, .realName = kOwnForm},
    {.store = "360", .role_token = 4},
    {.store = "BAIDU", .platform_uid = 4, .role_token = 5},
    {.store = "OPPO", .platform_uid = 4, .role_token = 5},
    {.store = "MEIZU", .platform_uid = 4, .role_token = 5},
    {.store = "JINLI", .platform_uid = 5, .role_token = 4},
    {.store = "YYB", .platform_uid = 4, .role_token = 5, .sub_platform_id = 3},
    {.store = "UC", .role_token = 4},
    {.store = "LENOVO", .role_token = 4},
    {.store = "4399", .platform_uid = 4, .role_token = 5},
    {.store = "LESHI", .platform_uid = 5, .realName = kOwnForm},
    {.store = "ANZHI", .platform_uid = 5, .role_token = 4, .exdata1 = 6},
    {.store = "SAMSUNG", .platform_uid = 4, .role_token = 5, .realName = kOwnForm},
    {.store = "IQIYI", .platform_uid = 4},
    {.store = "KUPAI", .role_token = 4, .realName = kStoreForm},
    {.store = "SOUGOU", .platform_uid = 5, .role_token = 4, .realName = kOwnForm},
    {.store = "DANGLE", .platform_uid = 4, .role_token = 5, .exdata1 = 6},
    {.store = "AYX", .role_token = 4, .realName = kOwnForm},
    {.store = "IREADER", .platform_uid = 4, .role_token = 5},
    {.store = "DASHU", .platform_uid = 5, .role_token = 4, .realName = kOwnForm},
    {.store = "1SDK", .result = 1, .platform_uid = 3, .role_token = 4, .exdata1 = 2},
    {.store = "1SDK_PYW",
     .result = 1,
     .platform_uid = 3,
     .role_token = 4,
     .exdata1 = 2,
     .realName = kOwnForm},
    {.store = "YOD", .role_token = 4, .realName = kOwnForm},
    {.store = "XIANTU", .platform_uid = 4},
    {.store = "ENM_PLATFORM_NO_USE", .realName = kOwnForm},
};

const std::string* at(const std::vector<std::string>& values, int position) {
  // Position 0 and positions beyond the end both give null: with 5 values, position 5 is the last
  // and 6 is missing. The pointer is good only as long as the vector is unchanged.
  const bool there = position >= 1 && static_cast<size_t>(position) <= values.size();
  return there ? &values[static_cast<size_t>(position) - 1] : nullptr;
}

}  // namespace

const ChannelProfile* ChannelProfile::find(std::string_view store) {
  // The name must match exactly, including case. The result points into the constant table, so
  // callers may keep it.
  const auto found = std::ranges::find(kProfiles, store, &ChannelProfile::store);
  return found == std::end(kProfiles) ? nullptr : found;
}

bool ChannelProfile::succeeded(const std::vector<std::string>& values) const {
  const std::string* value = at(values, result);
  // A missing result counts as failure, and only the exact text "0" as success; "00" is not.
  return value && *value == "0";
}

// A field whose value is missing stays unset in the request instead of being sent empty.
void ChannelProfile::fill(MsgReqAccount& request, const std::vector<std::string>& values) const {
  if (const std::string* value = at(values, platform_uid)) request.set_platform_uid(*value);
  if (const std::string* value = at(values, role_token)) request.set_role_token(*value);
  if (const std::string* value = at(values, exdata1)) request.set_exdata1(*value);
  if (const std::string* value = at(values, exdata2)) request.set_exdata2(*value);
  // Unlike the others this one is sent as a number, hence the conversion.
  if (const std::string* value = at(values, sub_platform_id)) {
    request.set_sub_platform_id(bounded(atoi(*value)));
  }
}

}  // namespace plorx
