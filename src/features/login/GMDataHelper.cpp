/*
 * Sends numbered orders with a text argument for the current role, either from six preset buttons
 * or from two input fields. Both ways produce a list of Order and meet in send(), which passes
 * them one by one to request(), where the message is built. The help text is asked for once when
 * the screen opens and is laid out line by line.
 */
#include "features/login/GMDataHelper.h"

#include <charconv>
#include <sstream>

#include "msggm.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/GameRole.h"
#include "runtime/QKAudioManager.h"
#include "runtime/TimeTexts.h"
#include "tables/ModuleId.h"
#include "tables/ServerClock.h"
#include "ui/Grid.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"

namespace plorx {
namespace {

// These numbers go into the message as they are, so they must agree with what the server expects.
enum Operation {
  HELP = 0,
  SET_TIME = 5,
  SET_LEVEL = 6,
  GIVE_MONEY = 7,
  SKIP = 15,
  GIVE_ITEM = 27,
  PASS_GUIDE = 38
};

constexpr int kTreasures[] = {40005, 40007, 40008, 40009, 40011, 40012, 40013, 40015, 40016,
                              40017, 40027, 40031, 40030, 40001, 40002, 40003, 40024, 40025,
                              40029, 40035, 40036, 40018, 40004, 40034, 40032};
constexpr int kEquipment[] = {111101, 111408, 112102, 112408, 121305, 121306, 131407,
                              131102, 135204, 141101, 141407, 151306, 153316};
constexpr int kMaterials[] = {22001, 22002, 22003, 22302, 21004, 22301, 22008, 22007};

// 0 for what is no number.
int numberIn(const std::string& text) {
  int number = 0;
  const char* end = text.data() + text.size();
  // The whole text must be a number: "12a" stops before the end and gives 0. Empty text and a
  // number too large for int reach the end but leave the initial 0.
  return std::from_chars(text.data(), end, number).ptr == end ? number : 0;
}

void request(int operation, const std::string& argument, const Reply& reply = {}) {
  MsgReqGM message;
  message.set_opt(operation);
  message.set_token(std::to_string(GameRole::getRole().gid));
  // An argument goes along only with a positive operation; the request for help is sent without
  // one.
  if (operation > 0 && !argument.empty()) message.set_request(argument);
  // The qualifier is needed, as the plain name would find this function instead of the one that
  // sends.
  plorx::request(msgType_Gm, message, reply);
}

}  // namespace

GMDataHelper::GMDataHelper() : SceneScreen("1commonresource/gmLayer", MODULE_GM) {
  QKAudioManager::sharedAudioManager().playeMusicByMusicId(1);
  for (int i = 1; i <= 6; ++i) {
    ui.at("Button_", i).bindBTN(fill("功能%d", i), [this, i] { send(presetOrders(i)); });
  }
  ui["sure_btn"].bindBTN("确定", [this] { send({typedOrder()}); });
  ui["cancel_btn"].bindBTN("取消", [] { goToCity(); });
  // Waits a tick, so that the request is made after the constructor has finished.
  nexttick(*this, [this] { request(HELP, "", toShow([this] { showHelp(); }, {})); });
}

std::vector<GMDataHelper::Order> GMDataHelper::presetOrders(int button) {
  const Order money{GIVE_MONEY, "100000,1000000,1000000,100"};
  std::vector<Order> items;
  // Joins id and count into one argument: 40005 with ",1" becomes "40005,1". Each id becomes an
  // order of its own.
  const auto give = [&items](auto& ids, const char* count) {
    for (const int id : ids) items.push_back({GIVE_ITEM, std::to_string(id) + count});
  };
  switch (button) {
    case 1:
      return {{SET_LEVEL, "50"}, money};
    case 2:
      return {money};
    case 3:
      return {{PASS_GUIDE, ""}};
    case 4:
      give(kTreasures, ",1");
      return items;
    case 5:
      return {{SKIP, "915"}};
    // Reached by button 6, the only other one the constructor binds. Equipment is given singly,
    // materials by 999.
    default:
      give(kEquipment, ",1");
      give(kMaterials, ",999");
      return items;
  }
}

// A number of seconds alone turns the server's clock on by as much.
GMDataHelper::Order GMDataHelper::typedOrder() const {
  const int operation = numberIn(ui["user_opt"].text());
  const std::string argument = ui["user_content"].text();
  const int seconds = numberIn(argument);
  // An operation field that is empty or no number counts as 0 as well. With "3600" as the content,
  // the order sets the time to one hour past the current server time; a content that is no number
  // falls through unchanged.
  if (operation == 0 && seconds > 0) {
    return {SET_TIME, formatCalTime(ServerClock::getInstance().getNowTime() + seconds)};
  }
  return {operation, argument};
}

void GMDataHelper::send(const std::vector<Order>& orders) {
  // The first answer speaks for all.
  Reply reply = onAnswer([] { tell("txt_operate_success"); }, {});
  for (const Order& order : orders) {
    // exchange() gives the reply to the first order and leaves an empty one for the rest, so the
    // two orders of button 1 show one tip at most.
    request(order.operation, order.argument, std::exchange(reply, {}));
  }
}

void GMDataHelper::showHelp() {
  // As one text, all of it would be painted in one frame.
  std::istringstream help(QKMessage::sharedMessage().answer<MsgAnsGM>(msgType_Gm).answer());
  std::vector<std::string> lines;
  // Blank lines are kept as rows of their own, which preserves the spacing of the text.
  for (std::string line; std::getline(help, line);) lines.push_back(line);
  fillGrid(
      ui["help"], ui["help_line"], 1, static_cast<int>(lines.size()),
      [&](const View& cell, int i) { cell.setText(lines[static_cast<size_t>(i)]); }, 0);
}

}  // namespace plorx
