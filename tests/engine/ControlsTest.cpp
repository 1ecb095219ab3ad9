#include <gtest/gtest.h>

#include "engine/controls/Slider.h"
#include "engine/controls/Text.h"
#include "engine/controls/TextInput.h"
#include "support/Stage.h"

namespace plorx {
namespace {

TEST(Text, GrowsWithItsLettersOrKeepsInsideItsArea) {
  Stage stage;
  const auto text = make<Text>("abc");
  const Size letters = text->contentSize();
  EXPECT_GT(letters.width, 0);
  text->setText("abcabc");
  EXPECT_FLOAT_EQ(text->contentSize().width, 2 * letters.width);
  text->setContentSize({letters.width, 0});
  EXPECT_FLOAT_EQ(text->contentSize().height, 2 * letters.height);
  text->setContentSize({letters.width, letters.height});
  EXPECT_EQ(text->contentSize(), letters);
}

TEST(Slider, FollowsTheFingerFromEndToEnd) {
  Stage stage;
  const auto slider = make<Slider>();
  slider->setContentSize({200, 40});
  slider->setPosition(300, 300);
  std::vector<int> heard;
  slider->setChangeHandler([&](int percent) { heard.push_back(percent); });
  slider->setPercent(50);
  stage.scene().addChild(slider);
  stage.press({250, 300});
  stage.moveTo({1000, 300});
  stage.moveTo({100, 300});
  stage.release({100, 300});
  EXPECT_EQ(heard, (std::vector{25, 100, 0}));
}

class TextInputTest : public testing::Test {
 protected:
  TextInputTest() {
    for (const auto& field : {first, second}) {
      field->setContentSize({200, 40});
      field->setEventHandler([this](TextInput::Event event) { events.push_back(event); });
      stage.scene().addChild(field);
    }
    first->setPosition(300, 300);
    second->setPosition(300, 100);
  }
  void type(InputEvent::Kind kind, const std::string& text = "") {
    stage.director.queueInput({kind, {}, text});
    stage.frames();
  }

  Stage stage;
  const Ref<TextInput> first = make<TextInput>(), second = make<TextInput>();
  std::vector<TextInput::Event> events;
};

TEST_F(TextInputTest, TheFieldWithTheFocusTakesWholeLettersUpToItsLength) {
  first->setMaxLength(3);
  type(InputEvent::Text, "lost");
  stage.tap(*first);
  EXPECT_TRUE(stage.director.wantsText());
  type(InputEvent::Text, "仙a");
  type(InputEvent::Text, "\n盟主");
  EXPECT_EQ(first->text(), "仙a盟");
  type(InputEvent::Erase);
  EXPECT_EQ(first->text(), "仙a");
  type(InputEvent::Submit);
  EXPECT_FALSE(stage.director.wantsText());
  using enum TextInput::Event;
  EXPECT_EQ(events, (std::vector{Began, Changed, Changed, Changed, Returned, Ended}));
}

TEST_F(TextInputTest, TheFocusMovesOnWithATapElsewhereOrTheFieldsEnd) {
  stage.tap(*first);
  stage.tap(*second);
  EXPECT_FALSE(first->focused());
  EXPECT_TRUE(second->focused());
  stage.tap(Vec2{900, 600});
  EXPECT_FALSE(stage.director.wantsText());
  stage.tap(*second);
  second->removeFromParent();
  EXPECT_FALSE(stage.director.wantsText());
}

TEST_F(TextInputTest, TheFirstBackKeyOnlyLeavesTheField) {
  int backs = 0;
  stage.scene().listen(kBackKeyEvent, [&](const std::any&) { ++backs; });
  stage.tap(*first);
  type(InputEvent::Text, "kept");
  stage.back();
  EXPECT_FALSE(first->focused());
  EXPECT_EQ(first->text(), "kept");
  EXPECT_EQ(backs, 0);
  stage.back();
  EXPECT_EQ(backs, 1);
}

}  // namespace
}  // namespace plorx
