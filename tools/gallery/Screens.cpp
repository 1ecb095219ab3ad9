/*
 * Supplies named samples of dialogs and controls, and opens one on demand over a background
 * picture. A sample pairs a name with a function that puts its screen up; samples joins the
 * dialogs listed here with those from widgetSamples. open prepares a new running scene and then
 * calls the function, which relies on that scene being there. Nothing is drawn to a file here.
 */
#include "gallery/Screens.h"

#include <algorithm>
#include <iterator>

#include "engine/controls/Button.h"
#include "engine/controls/Text.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "ui/dialogs/BaseCommonDlg.h"
#include "ui/dialogs/CommonCheckBoxLayer.h"
#include "ui/dialogs/CommonDialogLayer.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/dialogs/CommonRuleLayer.h"
#include "ui/dialogs/LogLayer.h"
#include "ui/dialogs/NoticeLayer.h"
#include "ui/QKUI.h"
#include "ui/TipsHelper.h"
#include "ui/WindowsManager.h"
#include "widgets/popups/CommonAwardLayer.h"
#include "widgets/popups/CommonPreview.h"

namespace plorx::gallery {
namespace {

const Color kWhite{}, kGold = Color::rgb(0xFFD27A), kGreen = Color::rgb(0x8BE28B);

// Holds every control with a finger of its own.
void press(Node& panel) {
  // The touch is aimed at the middle of the control's box in the world, so the panel must already
  // be in the running scene. No end of the touch is sent, as that would let the control go and
  // lose the pressed look.
  for (const char* name : {"sure", "plain", "small", "mid", "button_close", "check", "slider"}) {
    TouchDispatcher finger;
    finger.began({Director::get().runningScene()}, QKUI::need(panel, name).worldBox().center(), 0);
  }
}

// Shows the same controls in three panels side by side in meaning: normal, pressed and
// unavailable. The panels come from one layout and differ by what is done to them here.
void controls() {
  const Ref<Node> sheet = QKUI::getUI("controls");
  // Must come before press, which reaches the controls through the running scene.
  Director::get().runningScene()->addChild(sheet);
  const char* const titles[] = {"正常", "按下", "不可用"};
  for (int i = 0; i < 3; ++i) {
    // The names in the layout count from one: i = 0 fills head_1 and state_1.
    const std::string number = std::to_string(i + 1);
    QKUI::need<Text>(*sheet, "head_" + number).setText(titles[i]);
    std::vector<Button*> tabs;
    for (const char* name : {"tab_1", "tab_2", "tab_3"}) {
      // Searched for inside its own panel, because the three panels use the same tab names.
      tabs.push_back(&QKUI::need<Button>(QKUI::need(*sheet, "state_" + number), name));
    }
    QKUI::bindTabEx([](Button&, int, std::span<Button* const>) { return true; }, 2, {}, "分类",
                    tabs);
  }
  press(QKUI::need(*sheet, "state_2"));
  Node& dead = QKUI::need(*sheet, "state_3");
  for (const char* name : {"sure", "plain", "small", "mid", "button_close"}) {
    // Buttons are put out of use through QKUI::setState, while the controls in the next loop
    // merely lose their brightness.
    QKUI::setState(QKUI::need<Button>(dead, name), true);
  }
  for (const char* name : {"input", "check", "check_2", "slider", "bar"}) {
    QKUI::need<Widget>(dead, name).setBright(false);
  }
}

}  // namespace

Ref<Node> background() {
  auto picture = Sprite::create("res/originalRes/background/gallery.png");
  // An empty node stands in for a missing picture, so open can add the result without a check.
  if (!picture) return make<Node>();
  picture->setPosition(kWorldSize.width / 2, kWorldSize.height / 2);
  return picture;
}

// The order matters: samples add to the running scene, so the new one has to be in place before
// sample.open runs. What was added to the scene before it does not show up in this one.
void open(const Sample& sample) {
  auto scene = make<Scene>();
  scene->addChild(background());
  Director::get().replaceScene(scene);
  sample.open();
}

// The dialogs keep their order and come first, followed by the widgets.
std::vector<Sample> samples() {
  std::vector<Sample> all = dialogSamples();
  std::ranges::move(widgetSamples(), std::back_inserter(all));
  return all;
}

// Building the list opens nothing; each function waits until open calls it, so the list can be
// made before there is a scene.
std::vector<Sample> dialogSamples() {
  return {
      {"controls", controls},
      {"tip", [] { TipsHelper::createPopTipsView("元宝不足，无法购买该商品"); }},
      {"rich",
       [] {
         // The text is passed as coloured pieces in reading order, so the price and the goods
         // stand out from the white words around them.
         CommonDialogRichText::addCommonDialogRich(
             {.first = {{kWhite, "花费"},
                        {kGold, "120仙玉"},
                        {kWhite, "购买"},
                        {kGreen, "九转还魂丹"},
                        {kWhite, "？"}},
              .second = {{kWhite, "今日还可购买"}, {kGreen, "3"}, {kWhite, "次"}}},
             {});
       }},
      {"rich-ok",
       [] {
         CommonDialogRichText::addCommonDialogRich(
             {.first = {{kWhite,
                         "本次挑战用时过长，战斗已结束，奖励将通过邮件发放，请前往邮箱查收"}}},
             {}, {}, true);
       }},
      {"check",
       [] {
         CommonCheckBoxLayer::addCommonDialogRich(
             {{kWhite, "扫荡令不足，每次花费"}, {kGold, "10仙玉"}, {kWhite, "继续扫荡？"}}, {});
       }},
      {"rules",
       [] { Director::get().runningScene()->addChild(CommonRuleLayer::create(rule_tansuo)); }},
      {"ask", [] { WindowsManager::popup(CommonDialogLayer::create("仙玉不足，是否前往充值？")); }},
      {"preview",
       [] { WindowsManager::popup(CommonPreview::create({{22002, 3}, {22003, 10}, {22011, 1}})); }},
      {"award",
       [] {
         const auto award = CommonAwardLayer::create();
         for (const int id : {22002, 22003, 22011, 22012}) award->appendAwardItem({id, 5});
         // Called after the last append, so that the list is filled with all four items before the
         // window appears.
         award->reloadData();
         WindowsManager::popup(award);
       }},
      {"log",
       [] {
         const auto log = LogLayer::create();
         // Nested by day, then by time and text. The first entry's text is a single string with
         // two tagged pieces, each naming its colour and size; the other entries are plain text.
         log->setLogData(
             {{{"12月26日",
                {{"09:15",
                  "<color=D1DD22,size=20,content=清风道人><color=FFFFFF,size=20,content="
                  "加入了仙盟，贵仙盟又添一员大将。>"},
                 {"08:40", "您挑战了云中鹤，大获全胜，获得积分35"}}},
               {"12月25日", {{"21:07", "您挑战了玄冥子，惜败，损失积分12"}}}}});
         WindowsManager::popup(log);
       }},
      {"notice-login", [] { WindowsManager::popup(NoticeLayer::login()); }},
      {"notice-city", [] { WindowsManager::popup(NoticeLayer::announcement()); }},
      // Only the builds for some stores come to these two.
      {"terms", [] { WindowsManager::popup(QKUI::getUI("policy")); }},
      {"login-two-ways", [] { WindowsManager::popup(QKUI::getUI("1login/login_yyb")); }},
      {"message", [] { BaseCommonDlg::show(BaseCommonDlg::kOk, "领地战已经结束，请明日再来"); }},
      {"question",
       [] {
         // The line break in the text sets the warning apart from the question.
         BaseCommonDlg::show(BaseCommonDlg::kOkAndCancel,
                             "确定要离开仙盟吗？\n离开后24小时内无法加入其他仙盟");
       }},
  };
}

}  // namespace plorx::gallery
