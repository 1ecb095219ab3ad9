/*
 * Checks three small parts of the profile: the address of a support mail, the system switches and
 * the player's titles. Switches and titles arrive as server answers through the profile routes,
 * and the tests then look at what the device or the role took over and which request a tap sends.
 */
#include "features/profile/Profile.h"

#include "features/profile/SystemSettingData.h"
#include "features/profile/SystemSettingLayer.h"
#include "features/profile/TitleChangeData.h"
#include "msgpush.pb.h"
#include "msgtitle.pb.h"
#include "net/MsgType.h"
#include "platform/Files.h"
#include "player/GameRole.h"
#include "support/PlayerFixture.h"

namespace plorx {
namespace {

class ProfileTest : public PlayerTest {
 protected:
  ProfileTest() { addProfileRoutes(QKMessage::sharedMessage()); }
};

TEST(SupportMail, ANameCannotAddToTheAddress) {
  // Within a mail address "&" begins a further field and "=" its value, so both have to be escaped
  // in the text, as do the plus sign, the space and the line break.
  EXPECT_EQ(mailAddress("help@example.org", "1:1", "a b+c&bcc=x\n"),
            "mailto:help@example.org?subject=1%3A1&body=a%20b%2Bc%26bcc%3Dx%0A");
}

TEST_F(ProfileTest, TheDeviceFollowsTheSwitches) {
  const auto switches = [](const std::string& states) {
    std::string text;
    for (const char state : states) text += std::string(" push_list { status: ") + state + " }";
    return text;
  };
  // The place in the list decides what a switch is for: the first four go into the push file and
  // the tenth is vibration. Just a status of 1 counts as on, so the 2 becomes 0. Places that a
  // short list lacks are off.
  const struct {
    const char* states;
    const char* pushes;
    bool vibrates;
  } cases[] = {
      {"1010000001", "[1,0,1,0]", true},
      {"2101111110", "[0,1,0,1]", false},
      {"111", "[1,1,1,0]", false},
      {"", "[0,0,0,0]", false},
  };
  for (const auto& c : cases) {
    answer<MsgAnsPush>(msgType_SystemSetting, "opt: 1" + switches(c.states));
    EXPECT_EQ(client.platform.files->readWritten("localPush.txt"), c.pushes) << c.states;
    EXPECT_EQ(AppConfig::getInstance().gd_vibrate_flag, c.vibrates) << c.states;
  }
  SystemSettingData::getInstance().setSwitch(10, true);
  EXPECT_EQ(newRequest(), "1046 gid: 0 opt: 2 push_list { id: 10 status: 1 }");
}

TEST_F(ProfileTest, TitlesAreWornAndTakenOff) {
  TitleChangeData& titles = TitleChangeData::getInstance();
  answer<MsgAnsTitle>(msgType_Title_Change,
                      "curr_index: 2 title_list { index: 2 } title_list { index: 5 }");
  EXPECT_EQ(GameRole::getRole().title, 2);
  // Title 2 is worn, so a tap asks to take it off. Title 5 is owned and is put on, and 3 is not
  // owned, which sends nothing.
  const struct {
    int title;
    const char* request;
  } taps[] = {{2, "1084 gid: 0 opt: 3 index: 2"}, {5, "1084 gid: 0 opt: 2 index: 5"}, {3, ""}};
  for (const auto& tap : taps) {
    titles.change(tap.title, {});
    EXPECT_EQ(newRequest(), tap.request) << tap.title;
  }
  // Titles that have run out are simply not told any more.
  answer<MsgAnsTitle>(msgType_Title_Change, "opt: 1");
  EXPECT_EQ(titles.getStatus(2), TitleChangeData::NOT_OWNED);
  // The answer names no curr_index, so the earlier one stays although the title itself is gone.
  EXPECT_EQ(titles.getcurr_index(), 2);
}

}  // namespace
}  // namespace plorx
