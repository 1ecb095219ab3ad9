/*
 * Checks text, slider and text input by what a user does: taps, drags, keys, the wheel and the
 * input method. The fixture has two fields on a stage; its helpers queue one input and run the
 * frames that deliver it, so the effect can be checked right after. Typing reaches only the field
 * with the focus, which is why nearly every test begins with a tap. A field too low for several
 * lines and a high one treat line breaks differently, and many tests make the first field high for
 * that reason.
 */
#include <gtest/gtest.h>

#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/controls/Text.h"
#include "engine/controls/TextInput.h"
#include "engine/draw/SoftRenderer.h"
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
  // A width with a height of 0 fixes only the width, so the six letters break into two lines. With
  // both given, the area stays as it is.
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
  // Set after the handler, yet 50 is not among the values heard: only the finger reports.
  slider->setPercent(50);
  stage.scene().addChild(slider);
  // The slider spans x from 200 to 400, so 250 is 25 percent. Beyond the ends the finger still
  // counts, as 100 and as 0.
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

  void key(EditKey what, bool selects = false) {
    stage.director.queueInput({.kind = InputEvent::Edit, .key = what, .selects = selects});
    stage.frames();
  }
  // What goes to the clipboard.
  std::string take(InputEvent::Kind kind) {
    // Stays empty if the field gives nothing away, which is how the tests recognise a refused
    // copy.
    std::string taken;
    stage.director.queueInput({.kind = kind, .copied = [&](auto& text) { taken = text; }});
    stage.frames();
    return taken;
  }

  std::vector<TextInput::Event> events;
  Stage stage;
  const Ref<TextInput> first = make<TextInput>(), second = make<TextInput>();
};

TEST_F(TextInputTest, TheFieldWithTheFocusTakesWholeLettersUpToItsLength) {
  second->setMaxLength(3);
  // No field has the focus yet, so the text goes nowhere and causes no event.
  type(InputEvent::Text, "lost");
  stage.tap(*second);
  EXPECT_TRUE(stage.director.wantsText());
  type(InputEvent::Text, "仙a");
  // The leading break is dropped in a low field and the third letter fills the length of 3.
  // Letters are counted and not bytes, of which each of these has three.
  type(InputEvent::Text, "\n盟主");
  EXPECT_EQ(second->text(), "仙a盟");
  key(EditKey::EraseBack);
  EXPECT_EQ(second->text(), "仙a");
  type(InputEvent::Submit);
  EXPECT_FALSE(stage.director.wantsText());
  using enum TextInput::Event;
  // Two inputs of text and one erased letter make three changes. The field reports the return
  // before it reports that the focus is gone.
  EXPECT_EQ(events, (std::vector{Began, Changed, Changed, Changed, Returned, Ended}));
}

TEST_F(TextInputTest, KeysAndTheFingerMoveTheCaretAndSelect) {
  using enum EditKey;
  stage.tap(*first);
  type(InputEvent::Text, "求仙之路");
  // Two steps back from the end of four letters put the caret behind the second.
  key(Left), key(Left);
  type(InputEvent::Text, "a");
  EXPECT_EQ(first->text(), "求仙a之路");
  key(EraseNext);
  EXPECT_EQ(first->text(), "求仙a路");
  // The plain step puts the caret behind the first letter; the two selecting steps then cover the
  // next two.
  key(LineStart), key(Right), key(Right, true), key(Right, true);
  EXPECT_EQ(take(InputEvent::Copy), "仙a");
  key(LineEnd);
  EXPECT_EQ(take(InputEvent::Copy), "") << "a move ends the selection";
  key(Left, true);
  EXPECT_EQ(take(InputEvent::Cut), "路");
  EXPECT_EQ(first->text(), "求仙a");
  key(All);
  type(InputEvent::Text, "昆仑");
  EXPECT_EQ(first->text(), "昆仑");

  const Rect box = first->worldBox();
  // Just inside the left edge, so the caret goes before the first letter.
  stage.tap(Vec2{box.x + 5, box.center().y});
  type(InputEvent::Text, "去");
  stage.drag({box.x + 5, box.center().y}, {150, 0});
  EXPECT_EQ(take(InputEvent::Copy), "去昆仑");
  first->setMasked(true);
  // The cut must neither hand out the text nor remove it.
  EXPECT_EQ(take(InputEvent::Cut), "") << "a password stays where it is";
  EXPECT_EQ(first->text(), "去昆仑");
}

TEST_F(TextInputTest, AFullFieldTakesOnlyWhatReplacesASelection) {
  first->setMaxLength(3);
  stage.tap(*first);
  type(InputEvent::Text, "abc");
  key(EditKey::LineStart);
  // Nothing is selected and the field is full, so the letter is refused and pushes none out at the
  // end.
  type(InputEvent::Text, "x");
  EXPECT_EQ(first->text(), "abc");
  key(EditKey::Right, true);
  // Replacing one selected letter leaves room for one, so only the "x" of "xyz" goes in.
  type(InputEvent::Text, "xyz");
  EXPECT_EQ(first->text(), "xbc");
}

TEST_F(TextInputTest, AHighFieldHoldsLines) {
  first->setContentSize({200, 200});
  stage.tap(*first);
  type(InputEvent::Text, "ab\r\ncd");
  // In a high field the return key begins a new line and keeps the focus.
  type(InputEvent::Submit);
  type(InputEvent::Text, std::string(30, 'e'));  // more than a line
  EXPECT_TRUE(first->focused());
  EXPECT_EQ(first->text(), "ab\ncd\n" + std::string(30, 'e'));
  using enum EditKey;
  // The long line is shown as two, so the first step up stays within it and the second reaches
  // "cd".
  key(Up), key(Up), key(LineStart);
  type(InputEvent::Text, "-");
  EXPECT_EQ(first->text(), "ab\n-cd\n" + std::string(30, 'e'));
  // The first step reaches the top line, and the next one, with no line above, goes to its start.
  key(Up), key(Up);
  type(InputEvent::Text, "-");
  EXPECT_EQ(first->text().substr(0, 4), "-ab\n");
  key(TextEnd);
  type(InputEvent::Text, "f");
  key(TextStart, true);
  EXPECT_EQ(take(InputEvent::Copy), "-ab\n-cd\n" + std::string(30, 'e') + "f");
}

TEST_F(TextInputTest, LinesOfAnySystemStayLinesWhereThereIsRoomForThem) {
  const auto pasted = [&](const char* text) {
    key(EditKey::All);
    type(InputEvent::Text, text);
    return first->text();
  };
  // A carriage return with its line feed counts as one break. The low field turns breaks and the
  // tab into spaces, except at both ends where they vanish, while the high one keeps every break.
  // The control character is dropped in both.
  const char* mixed = "\r\nab\rc\td\r\n\r\ne\u2028f\x7F\n";
  stage.tap(*first);
  EXPECT_EQ(pasted(mixed), "ab c d  e f");
  // Everything is selected at this point, and an empty paste must not erase it.
  EXPECT_EQ(pasted(""), "ab c d  e f") << "nothing to paste leaves the selection";
  first->setContentSize({200, 200});
  EXPECT_EQ(pasted(mixed), "\nab\nc d\n\ne\nf\n");
}

TEST_F(TextInputTest, TheInputMethodIsShownWhereTheNextLetterComes) {
  first->setContentSize({200, 200});
  EXPECT_EQ(stage.director.typingPlace(), Rect{});
  stage.tap(*first);
  const Rect begin = stage.director.typingPlace();
  type(InputEvent::Text, "\nab");
  const Rect end = stage.director.typingPlace();
  // The second line lies directly under the first, so its top meets the bottom of the place where
  // typing began.
  EXPECT_EQ(end.maxY(), begin.y);
  EXPECT_GT(end.x, begin.x);
  first->setPosition(first->position() + Vec2{5, 0});
  EXPECT_EQ(stage.director.typingPlace().x, end.x + 5);
}

TEST_F(TextInputTest, TheWheelTurnsALetterThatIsLongerThanItsField) {
  first->setContentSize({200, 200});
  stage.tap(*first);
  const auto turn = [&](float up) {
    stage.director.queueInput({InputEvent::Wheel, first->worldBox().center(), {}, {0, up}});
    stage.frames();
    return stage.director.typingPlace().y;
  };
  // Turning by 0 moves nothing and only reads the height of the caret.
  const float alone = turn(0);
  EXPECT_EQ(turn(80), alone) << "all of it is seen";
  // More lines than the field shows, with the caret and so the view at the end. Turning further up
  // is stopped there; 80 the other way moves the caret by 80, and a turn of 500 comes back to the
  // end and no further.
  type(InputEvent::Text, std::string(20, '\n'));
  const float end = turn(0);
  EXPECT_EQ(turn(80), end);
  EXPECT_EQ(turn(-80), end - 80);
  EXPECT_EQ(turn(500), end);
}

TEST_F(TextInputTest, WhatIsBeingComposedIsSeenButNoPartOfTheText) {
  SoftRenderer renderer;
  stage.director.setRenderer(&renderer);
  // Text being composed is not in text(), so only the pixels can show it.
  const auto seen = [&] { return stage.director.screenshot().pixels; };
  stage.tap(*first);
  type(InputEvent::Text, "仙");
  const auto before = seen();
  type(InputEvent::Compose, "ni hao");
  EXPECT_NE(seen(), before);
  EXPECT_EQ(first->text(), "仙");
  type(InputEvent::Compose);
  EXPECT_EQ(seen(), before);
  type(InputEvent::Compose, "ni hao");
  type(InputEvent::Text, "你好");
  const auto given = seen();
  // The letters given have already ended the composing, so clearing it again changes nothing.
  type(InputEvent::Compose);
  EXPECT_EQ(seen(), given);
  type(InputEvent::Compose, "ni hao");
  // The second field serves as the popup and is removed again, so the first is in full view for
  // the comparison.
  second->setPosition(first->position());
  stage.director.popupOpened(*second);
  second->removeFromParent();
  const auto uncovered = seen();
  type(InputEvent::Compose);
  EXPECT_EQ(seen(), uncovered) << "under a popup the input method forgets it";
  // The renderer ends with this function, before the stage does, so the director has to let go of
  // it.
  stage.director.setRenderer(nullptr);
}

TEST_F(TextInputTest, ALetterThatBeginsALineLeavesTheOthersWhereTheyStand) {
  first->setContentSize({200, 200});
  stage.tap(*first);
  std::string line;
  // Adds a letter and copies the line back to its start. While everything fits, that is the whole
  // text; the first break ends the loop.
  for (int i = 0; i < 30 && line == first->text(); ++i) {
    key(EditKey::LineEnd);
    type(InputEvent::Text, "仙");
    key(EditKey::LineStart, true);
    line = take(InputEvent::Copy);
  }
  // Only the new letter stands on the new line, so none was taken along from the line above.
  EXPECT_EQ(line, "仙");
}

TEST_F(TextInputTest, EachLetterGoesWhereTheLineEndsWhereverItIsBroken) {
  first->setContentSize({200, 200});
  stage.tap(*first);
  // Each length moves the break to another place among the letters, the signs and the double
  // spaces.
  for (size_t length = 1; length < 20; ++length) {
    std::string text;
    for (size_t i = 0; i < length; ++i) text += "仙";
    text += " :)  ";
    first->setText(text + text);
    // Passes through a line end further up first. Wherever the line breaks, the last two keys must
    // leave the caret behind the final space.
    key(EditKey::TextStart), key(EditKey::Down), key(EditKey::LineEnd), key(EditKey::TextEnd);
    key(EditKey::LineEnd);
    type(InputEvent::Text, "a");
    EXPECT_EQ(first->text(), text + text + "a");
  }
}

TEST_F(TextInputTest, TheKeyboardLeadsThroughAForm) {
  const Ref<Button> button = make<Button>(), other = make<Button>();
  int sent = 0;
  for (const auto& one : {other, button}) {
    one->setContentSize({100, 40});
    stage.scene().addChild(one);
  }
  button->setPosition(700, 100);
  // The other button does not answer, so the return key has to find this one among them.
  button->setAnswersEnter(true);
  button->setClickHandler([&] { ++sent; });
  stage.tap(*first);
  type(InputEvent::Text, "account");
  key(EditKey::NextField);
  type(InputEvent::Text, "password");
  EXPECT_EQ(first->text() + " " + second->text(), "account password");
  key(EditKey::NextField);
  EXPECT_TRUE(first->focused()) << "round to the first";
  key(EditKey::NextField, true);
  EXPECT_TRUE(second->focused()) << "and back";
  // Back in the first field, where the return key only leads to the next one. In the last field it
  // clicks the button and ends the typing.
  key(EditKey::NextField);
  type(InputEvent::Submit);
  EXPECT_TRUE(second->focused());
  EXPECT_EQ(sent, 0);
  type(InputEvent::Submit);
  stage.frames();
  EXPECT_EQ(sent, 1);
  EXPECT_FALSE(stage.director.wantsText());
}

TEST_F(TextInputTest, TheReturnKeySendsNothingWhileNoFingerCould) {
  // A wall over the whole world that takes every touch. It is added only after the tap, which
  // could not reach the field otherwise.
  const auto wall = make<TouchListener>();
  wall->wall = true;
  wall->onBegan = [](Touch&) { return true; };
  const Ref<Node> sign = make<Node>();
  sign->setContentSize(kWorldSize);
  sign->addTouchListener(wall);
  stage.tap(*second);
  stage.scene().addChild(sign);
  events.clear();
  // The return does nothing at all and the focus stays, so writing goes on. With the wall gone the
  // same key is reported once.
  type(InputEvent::Submit);
  EXPECT_TRUE(events.empty());
  type(InputEvent::Text, "a");
  EXPECT_EQ(second->text(), "a") << "he writes on meanwhile";
  sign->removeFromParent();
  type(InputEvent::Submit);
  EXPECT_EQ(std::ranges::count(events, TextInput::Event::Returned), 1);
}

TEST_F(TextInputTest, AHighFieldTakesSoManyLines) {
  first->setContentSize({200, 200});
  // The 2 is the number of lines. The second return is therefore ignored, and the break in the
  // pasted text becomes a space.
  first->setLimit({10, 2});
  stage.tap(*first);
  type(InputEvent::Text, "a");
  type(InputEvent::Submit);
  type(InputEvent::Submit);
  type(InputEvent::Text, "b\nc");
  EXPECT_EQ(first->text(), "a\nb c");
  // The replaced lines no longer count, so the new text may have one break again.
  key(EditKey::All);
  type(InputEvent::Text, "d\ne\nf");
  EXPECT_EQ(first->text(), "d\ne f");
}

TEST_F(TextInputTest, TheFocusMovesOnWithATapElsewhereOrTheFieldsEnd) {
  stage.tap(*first);
  stage.tap(*second);
  EXPECT_FALSE(first->focused());
  EXPECT_TRUE(second->focused());
  stage.tap(Vec2{900, 600});
  EXPECT_FALSE(stage.director.wantsText());
  stage.tap(*second);
  // A field that leaves the scene must not go on holding the focus.
  second->removeFromParent();
  EXPECT_FALSE(stage.director.wantsText());
}

TEST_F(TextInputTest, TheFirstBackKeyOnlyLeavesTheField) {
  int backs = 0;
  stage.scene().listen(kBackKeyEvent, [&](const std::any&) { ++backs; });
  stage.tap(*first);
  type(InputEvent::Text, "kept");
  // The field uses up this key, so the scene does not hear of it until the second press.
  stage.back();
  EXPECT_FALSE(first->focused());
  EXPECT_EQ(first->text(), "kept");
  EXPECT_EQ(backs, 0);
  stage.back();
  EXPECT_EQ(backs, 1);
}

}  // namespace
}  // namespace plorx
