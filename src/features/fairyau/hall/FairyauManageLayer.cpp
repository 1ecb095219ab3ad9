/*
 * Lets an officer raise the guild's level and change its settings, notice and rights. The menu
 * opens one dialog at a time through openDialog. Each dialog sends its request with the reply made
 * by done, which closes it on success; a closing dialog brings the menu back and has the hall ask
 * for the guild. The settings are edited in m_rule and m_emblem and reach the server only when
 * confirmed.
 */
#include "features/fairyau/hall/FairyauManageLayer.h"

#include <algorithm>

#include "engine/controls/CheckBox.h"
#include "engine/controls/TextInput.h"
#include "features/fairyau/FairyauData.h"
#include "features/fairyau/FairyauScene.h"
#include "features/fairyau/hall/Emblems.h"
#include "features/fairyau/hall/FairyauMainLayer.h"
#include "msgfairyau.pb.h"
#include "net/WrittenTexts.h"
#include "player/Modules.h"
#include "runtime/Bounded.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/Tell.h"
#include "widgets/Outdated.h"
#include "widgets/Price.h"

namespace plorx {
namespace {

// The level for joining goes from the open level to 30 and on by tens to 100: with an open level
// of 28 it is 28, 30, 40 and so on. The steps assume an open level below 30.
constexpr int kFirstStep = 30, kLevelStep = 10, kLastStep = 100;

// It stands in the place of the menu. However it closes, the hall asks for the guild anew.
class ManageDialog : public Window {
 public:
  ManageDialog(std::string_view layout, const View& menu) : Window(layout), m_menu(menu) {
    menu.setVisible(false);
    bindClose("Button_Cancle", "取消");
    // Not every layout has this button, while Button_Cancle is expected in each.
    if (ui.find("Button_Close")) bindClose("Button_Close", "关闭");
  }

 private:
  // Runs after a success as well as after a cancel, which is why the success branch of done asks
  // for nothing itself. The hall may be gone by then, hence the test.
  void onClose() override {
    m_menu.setVisible(true);
    if (FairyauMainLayer* hall = FairyauMainLayer::shown()) hall->refreshWidget();
  }

  const View m_menu;
};

}  // namespace

// --- the rule of joining ---

void JoinRuleChoice::open(int storedRule, int moduleLevel) {
  openLevel = moduleLevel;
  // One stored number holds both option and level: 0 and 1 are the options themselves, and
  // anything from 2 up means BY_LEVEL. With an open level of 28, a stored 40 gives BY_LEVEL and
  // level 40, while a stored 1 gives BY_APPLICATION and level 28.
  option = std::clamp<int>(storedRule, CLOSED, BY_LEVEL);
  if (option != BY_LEVEL) {
    level = openLevel;
  } else if (storedRule >= openLevel) {
    level = storedRule;
  }
}

void JoinRuleChoice::stepOption(int step) {
  // The choice stops at both ends and does not wrap round.
  option = std::clamp<int>(option + step, CLOSED, BY_LEVEL);
}

void JoinRuleChoice::stepLevel(int step) {
  // The open level need not be a multiple of ten, so the first step up goes to 30 instead of
  // adding 10.
  if (step > 0 && level < kLastStep) level = level == openLevel ? kFirstStep : level + kLevelStep;
  // The way back mirrors it: 40 goes to 30, and 30 to the open level instead of 20.
  if (step < 0 && level > openLevel) level = level == kFirstStep ? openLevel : level - kLevelStep;
}

int JoinRuleChoice::rule() const {
  // The level can lie below the open level, since open may leave it as it was: a level of 28 with
  // an open level of 35 is sent as 35.
  return option == BY_LEVEL ? std::max(level, openLevel) : option;
}

// --- the screen ---

FairyauManageLayer::FairyauManageLayer() : Screen("1fairyau/guanli") {
  ui["Button_Close"].bindBTN("关闭", [] { FairyauScene::running().remove(FairyauScene::MANAGE); });
  ui["Button_Upgrade"].bindBTN("仙盟升级", [this] { openUpgrade(); });
  ui["Button_Options"].bindBTN("仙盟设置", [this] { openSettings(); });
  ui["Button_Note"].bindBTN("修改公告", [this] { openNotice(); });
  ui["Button_Private"].bindBTN("权限设置", [this] { openRights(); });
  ui["Button_Friend"].bindBTN("邀请好友", [] { tell("txt_qidai_tip"); });
}

View FairyauManageLayer::openDialog(std::string_view layout) {
  // The old dialog goes first: its onClose shows the menu, which the new dialog then hides again.
  if (m_dialog) m_dialog->close();
  const Ref<Window> dialog = make<ManageDialog>(layout, ui);
  // Held weakly beside the reference given to addChild, so it has to be tested before each use;
  // the player may have closed the dialog himself.
  m_dialog = dialog.get();
  addChild(dialog);
  return dialog->ui;
}

// Makes the reply for a dialog's request. The tip is moved into the callback because the answer
// comes after the caller has returned.
Reply FairyauManageLayer::done(std::string tip) {
  const auto ok = [this, tip = std::move(tip)] {
    TipsHelper::createPopTipsView(tip);
    if (m_dialog) m_dialog->close();
  };
  return onAnswer(ok, outdated([] {
                    if (FairyauMainLayer* hall = FairyauMainLayer::shown()) hall->refreshWidget();
                  }));
}

void FairyauManageLayer::openUpgrade() {
  const MsgFairyauData& guild = FairyauData::getInstance().guild();
  const int next = boundedSum(guild.fairyau_unit().level(), 1);
  // A level without a row in the table does not exist, so a guild at the last one gets a tip and
  // no dialog.
  if (!GameData::getInstance().getFairyauLevelCSVFile().getRowDataByKey(next)) {
    return tell("txt_xm_dingji");
  }
  const View dialog = openDialog("1fairyau/shengji");
  dialog["Panel_Upgrade"].setVisible(true);
  dialog["Text_Lvl"].setText(next);
  showPrice(
      dialog["Text_Cost_Num"], [] { return FairyauData::getInstance().getFairyauMoney(); },
      guild.rise_fairyau());
  dialog["Button_OK"].bindBTN("确定", [this] {
    FairyauData::getInstance().reqFairyau(FairyauData::FAIRYAU_UP, done(txt("txt_fairyau_tip1")));
  });
}

void FairyauManageLayer::openSettings() {
  const MsgFairyauData& guild = FairyauData::getInstance().guild();
  // Rule and emblem are loaded at every opening, so changes that were cancelled are dropped,
  // except for a level that open leaves standing.
  m_rule.open(guild.fairyau_unit().join_level_limit(), getModuleOpenLevel(MODULE_XM));
  m_emblem = guild.fairyau_icon();
  const View dialog = openDialog("1fairyau/shezhi");
  showSettings(dialog);

  const auto bindArrow = [&](const char* name, void (JoinRuleChoice::*turn)(int), int step) {
    // Copies the view, the method and the step, since these locals are gone by the time an arrow
    // is touched.
    dialog[name].bindBTN(name, [=, this] {
      (m_rule.*turn)(step);
      showSettings(dialog);
    });
  };
  bindArrow("Button_Limit_Left", &JoinRuleChoice::stepOption, -1);
  bindArrow("Button_Limit_Right", &JoinRuleChoice::stepOption, 1);
  bindArrow("Button_Left_Lvl", &JoinRuleChoice::stepLevel, -1);
  bindArrow("Button_Right_Lvl", &JoinRuleChoice::stepLevel, 1);

  const Callback<int> picked{this, [this, dialog](int emblem) {
                               m_emblem = emblem;
                               showSettings(dialog);
                             }};
  dialog["Button_Icon"].bindBTN("设置图标",
                                [this, picked] { addChild(make<SelectHeadIconLayer>(picked)); });
  dialog["Button_OK"].bindBTN("确定", [this] {
    FairyauData::getInstance().changeSettings(m_emblem, m_rule.rule(),
                                              done(txt("txt_fairyau_tip2")));
  });
}

void FairyauManageLayer::showSettings(const View& dialog) const {
  // Indexed by JoinRuleChoice::Option, so the order must match it. The clamps in open and
  // stepOption keep the index between 0 and 2.
  constexpr const char* kOptions[] = {"txt_fairyau_limit1", "txt_fairyau_limit2",
                                      "txt_fairyau_limit3"};
  showEmblem(dialog["Image_Icon"], m_emblem);
  dialog["Text_Limit"].setText(txt(kOptions[m_rule.option]));
  dialog["Text_Lvl"].setText(m_rule.level);
}

void FairyauManageLayer::openNotice() {
  const View dialog = openDialog("1fairyau/gongGao");
  dialog["TextField_Note"].as<TextInput>().setLimit(kGuildNotice);
  dialog["Button_Ok"].bindBTN("确定", [this, dialog] {
    FairyauData::getInstance().changeNotice(dialog["TextField_Note"].text(),
                                            done(txt("txt_fairyau_tip3")));
  });
}

void FairyauManageLayer::openRights() {
  const View dialog = openDialog("1fairyau/quanxian");
  const std::vector<View> boxes = dialog.all("CheckBox_");
  const auto& granted = FairyauData::getInstance().guild().open_right();
  for (int box = 0; const View& view : boxes) {
    // Box and right belong together by position. The list may be shorter than the row of boxes:
    // with two rights and four boxes, the last two stay unchecked.
    view.setChecked(box < granted.size() && granted[box] == 1);
    ++box;
  }
  dialog["Button_OK"].bindBTN("确定", [this, boxes] {
    std::vector<int32_t> rights;
    // Unchecked boxes are sent too, so that every right keeps its position.
    for (const View& box : boxes) rights.push_back(box.as<CheckBox>().selected());
    FairyauData::getInstance().changeRights(rights, done(txt("txt_fairyau_tip4")));
  });
}

}  // namespace plorx
