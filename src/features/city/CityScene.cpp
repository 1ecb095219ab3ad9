#include "features/city/CityScene.h"

#include "engine/controls/Button.h"
#include "engine/controls/Text.h"
#include "player/GameRole.h"
#include "player/RoleReports.h"
#include "player/SdkManager.h"
#include "runtime/AppConfig.h"
#include "runtime/QKAudioManager.h"
#include "runtime/Texts.h"
#include "runtime/Values.h"
#include "startup/Logout.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/ModulesManager.h"
#include "ui/QKUI.h"

namespace plorx {
namespace {

constexpr int kMusic = 1013;
constexpr Color kWarning = Color::rgb(0xF0A070);

void logout() {
  SdkManager& sdk = SdkManager::getInstance();
  const bool followsStore = AppConfig::getInstance().g_isSdkHas("clogout");
  sdk.logoutBySystemSetting(!followsStore);
  if (!followsStore) return logoutLogic();
  sdk.logout();
  reportRole(RoleMoment::LeftBySettings);
}

}  // namespace

Ref<Scene> CityScene::scene() {
  const auto scene = make<Scene>(MODULE_MAIN_SCENE);
  scene->addChild(make<CityScene>());
  QKAudioManager::sharedAudioManager().playeMusicByMusicId(kMusic);
  return scene;
}

CityScene::CityScene() : m_ui(QKUI::getUI("city/city")) {
  addChild(m_ui);
  QKUI::bindBTN(QKUI::need<Button>(*m_ui, "button_logout"), *this, "注销账号").cb_click =
      [this](Button&) { askToLeave(); };
  Button& orders = QKUI::need<Button>(*m_ui, "button_gm");
  orders.setVisible(AppConfig::getInstance().isDevVersion());
  QKUI::bindBTN(orders, *this, "GM").cb_click = [](Button&) {
    ModulesManager::getInstance().excuteModuleByID(MODULE_GM);
  };
  listen(kRoleChangeEvent, [this](const std::any&) { showRole(); });
  showRole();
}

void CityScene::showRole() {
  const GameRole& role = GameRole::getRole();
  const auto show = [this](const char* label, const std::string& text) {
    QKUI::need<Text>(*m_ui, label).setText(text);
  };
  show("label_name", role.nickName);
  show("label_level", std::to_string(role.teamLevel));
  show("label_fight", std::to_string(role.total_fight));
  show("label_xianyu", std::to_string(role.xianyu));
  show("label_jinqian", std::to_string(role.jinqian));
  show("label_lingli", std::to_string(role.lingli));
  show("label_tili", std::to_string(role.tili) + "/" + std::to_string(role.maxTili));
  const Cell head = GameData::getInstance().getPlayerHeadNameByID(role.m_head_id);
  QKUI::need<Widget>(*m_ui, "image_head")
      .showPicture("ui/icon/headIcon/" + std::string(head.value_or("")));
}

void CityScene::askToLeave() {
  CommonDialogRichText::addCommonDialogRich({.first = {{Color3B_WHITE, txt("txt_leave_account")}},
                                             .second = {{kWarning, txt("txt_leave_account_lost")}}},
                                            logout);
}

}  // namespace plorx
