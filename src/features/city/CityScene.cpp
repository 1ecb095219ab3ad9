#include "features/city/CityScene.h"

#include "features/city/FunctionBarLayer.h"
#include "player/GameRole.h"
#include "player/guide/GuideManager.h"
#include "player/RoleReports.h"
#include "player/SdkManager.h"
#include "runtime/AppConfig.h"
#include "runtime/QKAudioManager.h"
#include "runtime/Values.h"
#include "startup/Logout.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/ModulesManager.h"
#include "widgets/popups/TeamLayer.h"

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

Ref<Scene> CityScene::scene(int go) {
  const auto scene = make<Scene>(MODULE_MAIN_SCENE);
  openModule(MODULE_FUNCTION_BAR, {.parent = scene.get()});
  scene->addChild(make<CityScene>(), MODULE_ZORDER_BACKGROUND);
  Node* bar = ModulesManager::getInstance().getLayerByID(MODULE_FUNCTION_BAR);
  dynamic_cast<FunctionBarLayer&>(*bar).openOnArrival(go);
  QKAudioManager::sharedAudioManager().playeMusicByMusicId(kMusic);
  return scene;
}

CityScene::CityScene() : Screen("city/city") {
  ui["button_logout"].bindBTN("注销账号", [this] { askToLeave(); });
  ui["button_gm"].setVisible(AppConfig::getInstance().isDevVersion());
  ui["button_gm"].bindBTN("GM", [] { openModule(MODULE_GM); });
  on(kRoleChangeEvent, [this] { showRole(); });
  on(kHideMainEvent, [this] { ui.setVisible(false); });
  on(kShowMainEvent, [this] { ui.setVisible(true); });
  ui.every("tick", 0.1, [] {
    GuideManager::getInstance().getCurrentGuideId() > 0 ? acceptLevel() : showLevelUp();
  });
  showRole();
}

void CityScene::showRole() {
  const GameRole& role = GameRole::getRole();
  ui["label_name"].setText(role.nickName);
  ui["label_level"].setText(role.teamLevel);
  ui["label_fight"].setText(role.total_fight);
  ui["label_xianyu"].setText(role.xianyu);
  ui["label_jinqian"].setText(role.jinqian);
  ui["label_lingli"].setText(role.lingli);
  ui["label_tili"].setText(fill("%d/%d", role.tili, role.maxTili));
  const Cell head = GameData::getInstance().getPlayerHeadNameByID(role.m_head_id);
  ui["image_head"].setPicture("ui/icon/headIcon/" + std::string(head.value_or("")));
}

void CityScene::askToLeave() {
  CommonDialogRichText::addCommonDialogRich({.first = {{Color3B_WHITE, txt("txt_leave_account")}},
                                             .second = {{kWarning, txt("txt_leave_account_lost")}}},
                                            logout);
}

}  // namespace plorx
