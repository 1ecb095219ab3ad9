/*
 * Asks for and changes the player's switches without keeping a copy: the queries read the last
 * answer that QKMessage holds for this message type. load() and setSwitch() only send, and a
 * change shows in the queries once an answer has brought it. The route in the profile calls
 * apply() on such an answer, which passes the switches on to the device.
 */
#include "features/profile/SystemSettingData.h"

#include <fmt/format.h>

#include "msgpush.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "player/RoleRequest.h"
#include "runtime/AppConfig.h"
#include "runtime/GameAnalyticsManager.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

constexpr int kVibration = 10;

const auto& switchesTold() {
  return QKMessage::sharedMessage().answer<MsgAnsPush>(msgType_SystemSetting).push_list();
}

}  // namespace

SystemSettingData& SystemSettingData::getInstance() {
  return ScriptMgr::current().get<SystemSettingData>();
}

void SystemSettingData::load(const Reply& reply) {
  request(msgType_SystemSetting, roleRequest<MsgReqPush>(LOAD), reply);
}

void SystemSettingData::setSwitch(int number, bool on, const Reply& reply) {
  MsgReqPush message = roleRequest<MsgReqPush>(CHANGE);
  MsgPushUnit& unit = *message.add_push_list();
  unit.set_id(number);
  unit.set_status(on);
  request(msgType_SystemSetting, message, reply);
}

bool SystemSettingData::isTold() const { return !switchesTold().empty(); }

// Switches are found by their place in the answer, so number 10 reads index 9. Zero, a number past
// the end and an answer not yet there all give false.
bool SystemSettingData::getIsOpenWithIndex(int number) const {
  const auto& switches = switchesTold();
  return number >= 1 && number <= switches.size() && switches[number - 1].status() == 1;
}

void SystemSettingData::apply() const {
  // The cast to int matters, since fmt writes a bool as true or false. With the second of the four
  // switches off the file reads [1,0,1,1].
  const auto on = [this](int number) { return int{getIsOpenWithIndex(number)}; };
  const char* file = GameAnalyticsManager::kPushFile;
  const std::string switches = fmt::format("[{},{},{},{}]", on(1), on(2), on(3), on(4));
  // A failed write is only logged, and the vibration flag below is still set.
  if (!Platform::current().files->write(file, switches)) cclog("cannot write", file);
  AppConfig::getInstance().gd_vibrate_flag = getIsOpenWithIndex(kVibration);
}

}  // namespace plorx
