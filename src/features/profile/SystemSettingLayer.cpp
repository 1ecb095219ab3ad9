/*
 * Shows the settings: two volume sliders, ten switches, logging out, and the ways to the forum and
 * to support. The sliders work on the audio manager directly, while the switches belong to the
 * server and are drawn from SystemSettingData. m_switches holds the buttons in the order of their
 * numbers, so addSwitches() has to fill it before showSwitches() can draw. Logging out follows one
 * of two paths, depending on whether the store's SDK has a logout of its own.
 */
#include "features/profile/SystemSettingLayer.h"

#include <cmath>

#include "engine/controls/Slider.h"
#include "features/profile/SystemSettingData.h"
#include "msgaccount.pb.h"
#include "platform/Device.h"
#include "platform/Http.h"
#include "platform/Platform.h"
#include "player/AccountData.h"
#include "player/GameRole.h"
#include "player/RoleReports.h"
#include "player/SdkManager.h"
#include "runtime/AppConfig.h"
#include "runtime/QKAudioManager.h"
#include "runtime/Values.h"
#include "startup/Logout.h"
#include "ui/dialogs/CommonDialogRichText.h"

namespace plorx {
namespace {

constexpr Color kWarning = Color::rgb(0xF0A070);

// Switch 1 has the text at index 0. A change of kSwitches needs a change here: with too few texts
// the rest would be null pointers.
constexpr const char* kSwitchTexts[SystemSettingData::kSwitches] = {
    "txt_warning_tip1", "txt_warning_tip2",     "txt_warning_tip3", "txt_warning_tip4",
    "txt_warning_tip5", "txt_warning_tip6",     "txt_warning_tip7", "txt_warning_tip8",
    "txt_warning_tip9", "txt_zhu_dong_ji_close"};

void showSwitch(const View& button, bool on) {
  button.setPicture(on ? "btn_zj_kaidi.png" : "btn_ty_guandi.png");
  button["image_status"].setPicture(on ? "img_zj_kai.png" : "img_zj_guan.png");
  button["label_on"].setVisible(on);
  button["label_off"].setVisible(!on);
}

void bindVolume(const View& view, double volume, void (QKAudioManager::*set)(double)) {
  auto& slider = view.as<Slider>();
  // Rounded, because a volume such as 0.29 times 100 comes out just below 29 and a plain cast
  // would give 28. The position is set before the handler is attached, so that opening the page
  // does not write the volume back.
  slider.setPercent(static_cast<int>(std::lround(volume * 100)));
  slider.setChangeHandler(
      [set](int percent) { (QKAudioManager::sharedAudioManager().*set)(percent * 0.01); });
}

// Without "clogout" the game logs out by itself through logoutLogic() and nothing below runs. With
// it the SDK is asked to log out, and the leaving is reported after that.
void logout() {
  QKAudioManager::sharedAudioManager().stopMusic();
  SdkManager& sdk = SdkManager::getInstance();
  const bool followsStore = AppConfig::getInstance().g_isSdkHas("clogout");
  sdk.logoutBySystemSetting(!followsStore);
  if (!followsStore) return logoutLogic();
  sdk.logout();
  reportRole(RoleMoment::LeftBySettings);
}

// The scheme has to be written in small letters and in full. An empty address fails too, which
// hides the forum button.
bool isWebAddress(std::string_view address) {
  return address.starts_with("https://") || address.starts_with("http://");
}

void writeToSupport() {
  const GameRole& role = GameRole::getRole();
  // There may be no chosen server; the mail then goes out with an empty server name.
  const MsgServerUnit* server = AccountData::getInstance().chosenServer();
  const std::string body = fill("%s:%s\nPID:%d\n%s:%s", txt("txt_role_name"), role.nickName,
                                role.gid, txt("txt_server_name"), server ? server->name() : "");
  Platform::current().device->openAddress(
      mailAddress(AppConfig::getInstance().gd_support_mail, "1:1" + txt("txt_ke_fu"), body));
}

}  // namespace

// Subject and body are encoded because a line break or an & in them would break the address or end
// the field early. A player named A&B would otherwise cut the body off after the A. The receiver
// is put in as it is.
std::string mailAddress(std::string_view to, std::string_view subject, std::string_view body) {
  return "mailto:" + std::string(to) + "?subject=" + urlEncode(subject) +
         "&body=" + urlEncode(body);
}

SystemSettingLayer::SystemSettingLayer() : Screen("1mainScene/shezhi") {
  bindClose("button_close", "关闭");
  ui["layer_remove"].bindTouch("关闭", [this] { close(); });
  ui["button_cancle_account"].bindBTN("注销账号", [this] { askToLeave(); });
  const QKAudioManager& audio = QKAudioManager::sharedAudioManager();
  bindVolume(ui["slider_music"], audio.getMusicValue(), &QKAudioManager::btSetMusicValue);
  bindVolume(ui["slider_audio"], audio.geteffectValue(), &QKAudioManager::btSetEffectValue);
  addSwitches();
  // Whoever opens it asks for them first, and may have been refused.
  SystemSettingData& settings = SystemSettingData::getInstance();
  if (!settings.isTold()) settings.load(toShow([this] { showSwitches(); }));

  const AppConfig& config = AppConfig::getInstance();
  // Hidden unless the forum is switched on and the address is a web address. The handler keeps its
  // own copy of the address.
  ui["button_luntan"]
      .setVisible(config.gd_show_forum && isWebAddress(config.gd_forum_url))
      .bindBTN("官方论坛",
               [page = config.gd_forum_url] { Platform::current().device->openAddress(page); });
  ui["button_help"]
      .setVisible(config.gd_show_forum && !config.gd_support_mail.empty())
      .bindBTN("1:1咨询", writeToSupport);
}

// Two switches share a row: odd numbers start a new one and take item_1, even numbers take item_2
// of the same row. Number 7 opens the fourth row and 8 completes it, so ten switches make five
// rows.
void SystemSettingLayer::addSwitches() {
  View row;
  for (int number = 1; number <= SystemSettingData::kSwitches; ++number) {
    const bool left = number % 2 == 1;
    if (left) row = ui["lv_system"].addItem(ui["node_cell"]);
    const View item = row.at("item_", left ? 1 : 2), button = item["image_sure"];
    item["label_text"].setText(txt(kSwitchTexts[number - 1]));
    button.bindBTN("开关", [this, button, number] { toggle(button, number); });
    m_switches.push_back(button);
  }
  showSwitches();
}

void SystemSettingLayer::showSwitches() {
  // The counter runs along with the list, which works because addSwitches() stored the buttons
  // from number 1 upwards without a gap.
  for (int number = 1; const View& button : m_switches) {
    showSwitch(button, SystemSettingData::getInstance().getIsOpenWithIndex(number++));
  }
}

// It flips at once, and back when the server refuses.
void SystemSettingLayer::toggle(const View& button, int number) {
  SystemSettingData& settings = SystemSettingData::getInstance();
  // The new state is the opposite of what the last answer says, not of the picture on the button.
  // showSwitches() then redraws all from the answer held at that time.
  const bool on = !settings.getIsOpenWithIndex(number);
  showSwitch(button, on);
  settings.setSwitch(number, on, {this, [this] { showSwitches(); }});
}

void SystemSettingLayer::askToLeave() {
  // logout() is passed as the callback of the question, so asking alone changes nothing yet.
  CommonDialogRichText::addCommonDialogRich({.first = {{Color3B_WHITE, txt("txt_leave_account")}},
                                             .second = {{kWarning, txt("txt_leave_account_lost")}}},
                                            {this, logout});
}

}  // namespace plorx
