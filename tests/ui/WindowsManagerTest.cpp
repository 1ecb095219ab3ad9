/*
 * Looks at what an open popup does to the controls below it: a button that is being pressed and a
 * text field that has the focus. Controls stand at kPlace in the bare scene, and openDialog() puts
 * a popup over them through WindowsManager. What counts is whether the popup came after the press
 * began, whether it is visible, and whether another one is still open.
 */
#include "ui/WindowsManager.h"

#include <gtest/gtest.h>

#include "engine/controls/Button.h"
#include "engine/controls/TextInput.h"
#include "support/ToolkitStage.h"
#include "ui/QKUI.h"
#include "ui/TipsHelper.h"

namespace plorx {
namespace {

struct WindowsManagerTest : testing::Test, ToolkitStage {
  template <class W>
  W& add() {
    const auto widget = make<W>();
    widget->setContentSize({100, 50});
    widget->setPosition(kPlace);
    stage.scene().addChild(widget);
    return *widget;
  }
  static Ref<Node> openDialog() {
    const Ref<Node> dialog = QKUI::getUI("errorcode");
    WindowsManager::popup(dialog);
    return dialog;
  }
  // Queued input is only delivered by a frame, so one is run at once.
  void key(InputEvent::Kind kind, std::string text = {}) {
    stage.director.queueInput({kind, {}, std::move(text)});
    stage.frames();
  }

  static constexpr Vec2 kPlace{300, 100};
};

TEST_F(WindowsManagerTest, APressCountsNoMoreUnderAPopup) {
  using enum Widget::TouchEvent;
  auto& button = add<Button>();
  std::vector<Widget::TouchEvent> heard;
  std::function<void()> onPress;
  button.setTouchHandler([&](Widget::TouchEvent event, Touch&) {
    heard.push_back(event);
    if (event == Began && onPress) onPress();
  });
  const std::function<void()> dialog = openDialog;
  // The function "pressed" runs inside the handler of Began, "held" between press and release.
  // Only a dialog that comes up during the hold cancels the press. One that the press itself
  // opened leaves it to end normally, as do a passing message and the waiting layer.
  const struct {
    const char* what;
    std::function<void()> pressed, held;
    Widget::TouchEvent end;
  } cases[] = {
      {"nothing", {}, {}, Ended},
      {"a dialog", {}, dialog, Cancelled},
      {"a dialog that the press itself opens", dialog, {}, Ended},
      {"a word in passing", {}, [] { TipsHelper::createPopTipsView("a"); }, Ended},
      {"the waiting layer, which nobody sees at first",
       {},
       [this] { stage.scene().addChild(QKUI::getUI("waitingnet")); },
       Ended},
  };
  for (const auto& [what, pressed, held, end] : cases) {
    heard.clear();
    onPress = pressed;
    stage.press(kPlace);
    if (held) held();
    stage.release(kPlace);
    EXPECT_EQ(heard, (std::vector{Began, end})) << what;
    while (stage.scene().children().size() > 1) stage.scene().children().back()->removeFromParent();
    stage.seconds(1);
  }
}

TEST_F(WindowsManagerTest, AFieldUnderAPopupKeepsItsTextAndItsFocus) {
  auto& field = add<TextInput>();
  field.focus();
  key(InputEvent::Text, "a");
  const Ref<Node> first = openDialog(), dialog = openDialog();
  // One popup is still open, so the field must go on ignoring input: "b" is lost, and neither
  // Submit nor the tap may take the focus away.
  first->removeFromParent();
  key(InputEvent::Text, "b");
  key(InputEvent::Submit);
  stage.tap(kPlace);
  bool heard = false;
  stage.director.events().listen(kBackKeyEvent, stage.scene(), [&](auto&) { heard = true; });
  stage.back();
  EXPECT_TRUE(heard) << "it is the dialog's";
  dialog->removeFromParent();
  // Typed without focusing the field again, which shows that the focus outlasted the popups.
  key(InputEvent::Text, "c");
  EXPECT_EQ(field.text(), "ac");

  // A popup that is not visible holds nothing back.
  openDialog()->setVisible(false);
  stage.tap(kPlace);
  key(InputEvent::Text, "d");
  EXPECT_EQ(field.text(), "acd");
}

}  // namespace
}  // namespace plorx
