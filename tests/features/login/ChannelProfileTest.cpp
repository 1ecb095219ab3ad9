/*
 * Checks the profiles that describe how a store's login values become an account request. find
 * looks a profile up by the store's name, fill copies the values into the request, and succeeded
 * reads the result of the login. The values v1 to v6 are named after their positions, so the
 * expected text shows which position ends up in which field.
 */
#include "features/login/ChannelProfile.h"

#include <gtest/gtest.h>

#include "msgaccount.pb.h"
#include "net/Messages.h"

namespace plorx {
namespace {

using RealName = ChannelProfile::RealName;

// What each store's SDK delivers arrives in the fields in which the account server looks for it.
TEST(ChannelProfile, BringsEachValueToItsField) {
  struct Case {
    const char* store;
    // Lists the filled fields in the order of the add calls below. Empty ones are left out, so a
    // value that strays into another of these fields fails the comparison too.
    const char* fields;
    RealName realName = RealName::None;
  };
  const Case cases[] = {
      {"XIAOMI", "uid=v3 token=v4"},
      {"HAWEI", "uid=v5 token=v4 ex2=v6"},
      {"VIVO", "uid=v4 token=v5", RealName::OwnForm},
      {"360", "token=v4"},
      {"JINLI", "uid=v5 token=v4"},
      {"YYB", "uid=v4 token=v5 sub=3"},
      {"LESHI", "uid=v5", RealName::OwnForm},
      {"ANZHI", "uid=v5 token=v4 ex1=v6"},
      {"KUPAI", "token=v4", RealName::StoreForm},
      {"DANGLE", "uid=v4 token=v5 ex1=v6"},
      {"1SDK", "uid=v3 token=v4 ex1=v2"},
      {"1SDK_PYW", "uid=v3 token=v4 ex1=v2", RealName::OwnForm},
      {"XIANTU", "uid=v4"},
      {"ENM_PLATFORM_NO_USE", "", RealName::OwnForm},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.store);
    const ChannelProfile* profile = ChannelProfile::find(c.store);
    ASSERT_TRUE(profile);
    // The third value of YYB ends in a numeric field, so it has to be a number here; "v3" could
    // not become sub=3.
    const bool sub = std::string(c.store) == "YYB";
    MsgReqAccount request;
    profile->fill(request, {"v1", "v2", sub ? "3" : "v3", "v4", "v5", "v6"});
    std::string fields;
    const auto add = [&fields](const char* name, const std::string& value) {
      if (!value.empty()) fields += (fields.empty() ? "" : " ") + std::string(name) + "=" + value;
    };
    add("uid", request.platform_uid());
    add("token", request.role_token());
    add("ex1", request.exdata1());
    add("ex2", request.exdata2());
    // Presence is asked for, not the value, so that a sub id of 0 would show as well.
    if (request.has_sub_platform_id()) add("sub", std::to_string(request.sub_platform_id()));
    EXPECT_EQ(fields, c.fields);
    EXPECT_EQ(profile->realName, c.realName);
  }
  EXPECT_EQ(ChannelProfile::find("UNKNOWN"), nullptr);
}

TEST(ChannelProfile, CountsAsLoggedInOnlyWithResult0) {
  const auto succeeded = [](const char* store, std::vector<std::string> values) {
    return ChannelProfile::find(store)->succeeded(values);
  };
  EXPECT_TRUE(succeeded("UC", {"cnevent_login_callback", "0", "", "token"}));
  EXPECT_FALSE(succeeded("UC", {"cnevent_login_callback", "1"}));
  // The list ends before the result. That must count as a failed login and not lead to a read past
  // the end.
  EXPECT_FALSE(succeeded("UC", {"cnevent_login_callback"}));
  // 1SDK has its result in the first value, UC in the second, behind the name of the event.
  EXPECT_TRUE(succeeded("1SDK", {"0", "channel", "user", "token"}));
  EXPECT_FALSE(succeeded("1SDK", {"1", "1", "1", "1"}));
}

}  // namespace
}  // namespace plorx
