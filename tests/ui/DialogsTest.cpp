/*
 * Opens the common dialogs on a staged scene, answers them through their buttons or the back key,
 * and compares what their callbacks report. hear() makes a callback that notes its word and
 * whether the scene still has children at that moment. answer() taps a button and returns those
 * notes, so one string such as "ok before " shows both which callback ran and that the dialog
 * still stood. open() takes any child of the scene for a dialog, so a test has to leave the scene
 * empty before it asks the next question.
 */
#include <gtest/gtest.h>

#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Text.h"
#include "support/ToolkitStage.h"
#include "ui/dialogs/BaseCommonDlg.h"
#include "ui/dialogs/CommonCheckBoxLayer.h"
#include "ui/dialogs/CommonDialogLayer.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/dialogs/CommonRuleLayer.h"
#include "ui/dialogs/LogLayer.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"
#include "ui/WindowsManager.h"

namespace plorx {
namespace {

class DialogsTest : public testing::Test, protected ToolkitStage {
 protected:
  DialogsTest() { ReturnKeys::getInstance(); }  // listens from the start
  // Whether a dialog stands, as callbacks see it.
  bool open() { return !stage.scene().children().empty(); }
  // The clock moves on first so that taps in a row are not taken for a double click, and the frame
  // afterwards is the one in which the click is handled.
  void tap(const char* name) {
    clocks.advance(1);
    stage.tap(QKUI::need(stage.scene(), name));
    stage.frames();
  }
  // The scene owns the callback, so the answer is still heard when the dialog has gone. open() is
  // asked when the answer arrives, not when the callback is made.
  Callback<> hear(const std::string& what) {
    return {&stage.scene(), [this, what] { heard += what + (open() ? " before " : " after "); }};
  }
  std::string answer(const char* button) {
    heard.clear();
    tap(button);
    EXPECT_FALSE(open());
    return heard;
  }

  std::string heard;
};

TEST_F(DialogsTest, TheRichQuestionAnswersAndThenGoes) {
  const auto ask = [&](bool okAlone = false) {
    CommonDialogRichText::addCommonDialogRich({.first = {{Color{}, "花费"}, {Color{}, "20"}}},
                                              hear("ok"), hear("cancel"), okAlone);
  };
  ask();
  EXPECT_EQ(answer("button_sure"), "ok before ");
  ask();
  EXPECT_EQ(answer("button_close"), "cancel before ");
  // With okAlone the sure button stands in the middle and a tap on button_close leaves the dialog
  // standing.
  ask(true);
  EXPECT_EQ(QKUI::need(stage.scene(), "button_sure").position().x, kWorldSize.width / 2);
  tap("button_close");
  EXPECT_TRUE(open());
}

TEST_F(DialogsTest, TheQuestionBoxAnswersToItsButtonsAndTheBackKey) {
  using Style = CommonDialogLayer::Style;
  const auto ask = [&](Style style) {
    const auto dialog = CommonDialogLayer::create("确定离开？", style);
    dialog->setOKBtnClickFunction(hear("ok"));
    dialog->setCancelBtnClickFunction(hear("cancel"));
    // The back key does not pass through answer(), so the notes of the question before are cleared
    // here.
    heard.clear();
    WindowsManager::popup(dialog);
  };
  ask(Style::BIND_CALLBACK);
  EXPECT_EQ(answer("confirm_btn"), "ok before ");
  ask(Style::BIND_CALLBACK);
  EXPECT_EQ(answer("cancel_btn"), "cancel before ");
  // The back key means cancel where both callbacks are bound, but ok under NONE_CALLBACK, whose
  // confirm button stands alone in the middle.
  for (const auto& [style, expected] :
       {std::pair(Style::BIND_CALLBACK, "cancel before "), {Style::NONE_CALLBACK, "ok before "}}) {
    ask(style);
    stage.back();
    EXPECT_EQ(heard, expected);
    EXPECT_FALSE(open());
  }
  ask(Style::NONE_CALLBACK);
  EXPECT_EQ(QKUI::need(stage.scene(), "confirm_btn").position().x, kWorldSize.width / 2);
}

TEST_F(DialogsTest, RulesBeginAtTheirFirstLine) {
  for (const Rule rule : {rule_JingJiChang, rule_tansuo, rule_Sign}) {
    stage.scene().addChild(CommonRuleLayer::create(rule));
    const Node& view = QKUI::need(stage.scene(), "ScrollView");
    // The text is the last child of the scrolled content. Its height is checked first, because an
    // empty text could meet the upper edge of the view as well.
    const Node& text = *dynamic_cast<const ScrollView&>(view).inner().children().back();
    EXPECT_GT(text.contentSize().height, 20);
    EXPECT_NEAR(text.worldBox().maxY(), view.worldBox().maxY(), 0.1);
    stage.back();
    EXPECT_FALSE(open());
  }
}

TEST_F(DialogsTest, ALogHasALineForEachDayAndEntry) {
  const auto log = LogLayer::create();
  stage.scene().addChild(log);
  log->setLogData({});
  EXPECT_TRUE(QKUI::need(*log, "Text_47_0_4_0").shown());
  const DayLog::Line entry{"08:40", "获胜"};
  const auto lines = [&] {
    return QKUI::need<ScrollView>(*log, "ScrollView_1").inner().children().size();
  };
  // Two day headings and 2 + 3 entries make the 7 lines.
  log->setLogData({{{"26日", {entry, entry}}, {"25日", {entry, entry, entry}}}});
  EXPECT_EQ(lines(), 7u);
  // One heading and one entry make 2 lines, so new data replaces the 7 lines from before instead
  // of joining them. The entry itself holds markup.
  log->setLogData({{{"26日", {{"08:40", "<size=20,content=获胜>"}}}}});
  EXPECT_EQ(lines(), 2u);
  EXPECT_FALSE(QKUI::need(*log, "Text_47_0_4_0").shown());
  stage.back();
  EXPECT_FALSE(open());
}

TEST_F(DialogsTest, TheQuickMessageGoesAndThenAnswers) {
  BaseCommonDlg::show(BaseCommonDlg::kOk, "已结束", hear("ok"));
  // Unlike the dialogs above, this box leaves the scene before its callback runs.
  EXPECT_EQ(answer("confirm_btn_mid"), "ok after ");
  BaseCommonDlg::show(BaseCommonDlg::kOkAndCancel, "离开？", hear("ok"), hear("cancel"));
  EXPECT_EQ(answer("cancel_btn"), "cancel after ");
}

TEST_F(DialogsTest, TheBoxPassesItsState) {
  std::vector<bool> states;
  // The box starts checked and each tap turns it over: no tap gives true, one gives false, two
  // give true again.
  for (const int taps : {0, 1, 2}) {
    CommonCheckBoxLayer::addCommonDialogRich(
        {{Color{}, "继续？"}}, {&stage.scene(), [&](bool checked) { states.push_back(checked); }});
    for (int i = 0; i < taps; ++i) tap("button_check");
    tap("button_sure");
  }
  EXPECT_EQ(states, (std::vector{true, false, true}));
}

TEST_F(DialogsTest, AnAnswerEndsWithWhoeverAskedAndAYesIsToldSo) {
  for (const char* button : {"button_sure", "confirm_btn"}) {
    Ref<Node> asker = make<Node>();
    const Callback<> ok{asker.get(), [this] { heard += "ok"; }};
    // The std::string makes this a comparison of the letters and not of two pointers.
    if (button == std::string("confirm_btn")) {
      CommonDialogLayer::ask("?", ok);
    } else {
      CommonDialogRichText::addCommonDialogRich({.first = {{Color{}, "?"}}}, ok);
    }
    // The callback does not keep its owner alive, so dropping this last reference ends it. A yes
    // then reaches nobody, and a notice says so instead.
    asker = nullptr;
    stage.frames();
    tap(button);
    EXPECT_EQ(heard, "");
    EXPECT_EQ(View(stage.scene())["Text_1"].text(), txt("txt_question_lapsed"));
    // Clears the notice, or the second round could find the Text_1 of the first.
    stage.scene().removeAllChildren();
  }
}

TEST_F(DialogsTest, OkAndTheBackKeyInOneFrameAreOneAnswer) {
  CommonDialogLayer::ask("?", hear("ok"), hear("cancel"));
  stage.tap(QKUI::need(stage.scene(), "confirm_btn"));
  // The click on confirm waits for the next frame, while the back key answers at once. Cancel
  // therefore wins, and the waiting click must not add an "ok".
  stage.back();
  stage.frames(2);
  EXPECT_EQ(heard, "cancel before ");
}

TEST_F(DialogsTest, AFailingAnswerIsReportedAndTheDialogGoes) {
  CommonDialogRichText::addCommonDialogRich({.first = {{Color{}, "?"}}},
                                            [] { throw ScriptError("no such stage"); });
  answer("button_sure");
  EXPECT_EQ(stage.errors, std::vector<std::string>{"no such stage"});
}

}  // namespace
}  // namespace plorx
