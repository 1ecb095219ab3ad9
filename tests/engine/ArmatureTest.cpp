/*
 * Checks how a figure plays its movements and fires their events, and how its data is read from
 * JSON. The fixture puts one figure into a scene, notes each event it hears and can let an event
 * trigger an action in the middle of an advance. Time is counted in frames of the figure, so the
 * expected events can be read off the numbers in kFigure. The tests of the data alone need no
 * scene and let a second figure borrow from a first.
 */
#include "engine/nodes/Armature.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/art/Art.h"
#include "support/SourceFiles.h"
#include "support/Stage.h"

namespace plorx {
namespace {

using nlohmann::json;
using testing::ElementsAre;

// "blow" takes its length and tracks from "swing" but has events of its own. The movement named
// "*" stands in for names that are not listed, and a "*" in an event becomes the name played:
// "rest" ends with "rest_end".
constexpr const char* kFigure = R"({
  "fps": 30, "size": [100, 200], "origin": [50, 0],
  "bones": [{"name": "body", "at": [0, 100]},
            {"name": "hand", "parent": "body", "at": [30, 0],
             "strokes": [{"color": "000000", "line": [[0, 0, 4], [10, 0, 4]]}]}],
  "movements": [
    {"names": ["swing"], "length": 10,
     "events": [[0, "begin"], [4, "hit", "hand"], [6, "after"], [10, "swing_end"]],
     "tracks": {"body": {"turn": [[0, 0], [10, 90]]}}},
    {"names": ["blow"], "like": "swing", "events": [[10, "hit"], [10, "*_end"]]},
    {"names": ["*"], "length": 10, "loop": true, "events": [[9, "*_end"]]}
  ]})";

struct ArmatureTest : testing::Test, Stage {
  ArmatureTest() {
    scene().addChild(figure);
    figure->setFrameEvent([this](const std::string&, const std::string& event, int, int) {
      // Noted before the action runs, so the event that triggers it is in the list too.
      heard.push_back(event);
      // Until upon() is called m_when is empty and matches none of the events, which keeps the
      // empty m_then from being called.
      if (event == m_when) m_then();
    });
  }
  // Stays in force until the next call, also when the event comes again.
  void upon(const std::string& event, std::function<void()> then) {
    m_when = event;
    m_then = std::move(then);
  }
  // So many frames of the figure.
  void advance(double frames) { director.step(frames / 30); }

  Ref<Armature> figure = make<Armature>(make<ArmatureData>(json::parse(kFigure), "figure"));
  std::vector<std::string> heard;

 private:
  std::string m_when;
  std::function<void()> m_then;
};

TEST_F(ArmatureTest, FiresEachEventOncePerPass) {
  figure->play("swing", Armature::Loop::Forever);
  // No time has to pass for the events of frame 0.
  advance(0);
  EXPECT_THAT(heard, ElementsAre("begin"));
  // Eight half frames end exactly on frame 4, so "hit" must fire once although the steps around it
  // touch its frame.
  for (int i = 0; i < 8; ++i) advance(0.5);
  EXPECT_THAT(heard, ElementsAre("begin", "hit"));
  heard.clear();
  // From frame 4, 11 more lead to 15: frames 6 and 10 of the old pass, then 0 and 4 of the new
  // one, which stands at 5.
  advance(11);  // over the loop's end: the rest of the old pass, then the new one
  EXPECT_THAT(heard, ElementsAre("after", "swing_end", "begin", "hit"));
  EXPECT_EQ(figure->currentFrame(), 5);
}

TEST_F(ArmatureTest, EndsASingleRunAndHoldsItsLastFrame) {
  figure->play("swing");
  EXPECT_EQ(figure->currentMovement(), "swing");
  // Far more than the 10 frames of the movement, yet each event comes once and nothing plays
  // afterwards.
  advance(35);
  EXPECT_THAT(heard, ElementsAre("begin", "hit", "after", "swing_end"));
  EXPECT_EQ(figure->currentMovement(), "");
  // The hand lies 30 to the right of the body at height 100. A quarter turn brings it below, to
  // 100 - 30 = 70.
  EXPECT_NEAR(figure->bonePosition("hand")->y, 70, 0.01);
}

TEST_F(ArmatureTest, StopsAnAdvanceInWhichAHandlerSteersTheFigure) {
  // Each action happens on frame 4, while the advance would go on to 8 and past "after" on frame
  // 6. Removal stands last because the figure is out of the scene from then on.
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"pause", [this] { figure->pause(); }},
      {"stop", [this] { figure->stop(); }},
      {"play", [this] { figure->play("rest"); }},
      {"again", [this] { figure->play("swing"); }},
      {"remove", [this] { figure->removeFromParent(); }},
  };
  for (const auto& [name, steer] : cases) {
    heard.clear();
    // Also takes the figure out of the pause or stop that the previous case left behind.
    figure->play("swing");
    upon("hit", steer);
    advance(8);
    EXPECT_THAT(heard, ElementsAre("begin", "hit")) << name;
  }
}

TEST_F(ArmatureTest, LosesNoEventToAPause) {
  figure->play("swing");
  // The figure halts on frame 4 and not on 8, where the advance would have ended. The second
  // advance does nothing, and 3 frames after the resume lead to 7, past "after" on frame 6.
  upon("hit", [this] { figure->pause(); });
  advance(8);
  advance(8);
  figure->resume();
  advance(3);
  EXPECT_THAT(heard, ElementsAre("begin", "hit", "after"));
  figure->pause();
  // Playing something new lifts the pause, or "rest_end" on frame 9 would not be heard.
  figure->play("rest");
  advance(9);
  EXPECT_EQ(heard.back(), "rest_end");
}

TEST_F(ArmatureTest, WaitsWithItsFrozenNode) {
  figure->play("swing");
  // Frozen with the scene, the figure does not even fire the event of frame 0; it comes after the
  // thaw.
  stopNode(scene());
  advance(5);
  EXPECT_THAT(heard, ElementsAre());
  resumeNode(scene());
  advance(5);
  EXPECT_THAT(heard, ElementsAre("begin", "hit"));
}

TEST_F(ArmatureTest, FiresAllEventsOfOneFrameAlsoAcrossAFreeze) {
  figure->play("blow");
  // Both events of "blow" lie on frame 10. The freeze falls between them, so the second has to
  // wait and must be neither lost nor sent with the first.
  upon("hit", [this] { stopNode(scene()); });
  advance(12);
  EXPECT_THAT(heard, ElementsAre("hit"));
  resumeNode(scene());
  advance(1);
  EXPECT_THAT(heard, ElementsAre("hit", "blow_end"));
}

TEST_F(ArmatureTest, OutOfAPoolIsThawedAndTheLastToMove) {
  const auto younger = make<Armature>(make<ArmatureData>(json::parse(kFigure), "figure"));
  younger->setFrameEvent([this](auto&&...) { heard.push_back("younger"); });
  stopNode(scene());
  // Taken out while frozen, so the resume of the scene would no longer reach it; renew() has to
  // thaw it.
  figure->removeFromParent();
  scene().addChild(younger);
  figure->renew();
  // It was made first but is added last, so the younger one moves before it.
  scene().addChild(figure);
  figure->play("swing");
  younger->play("swing");
  advance(1);
  EXPECT_THAT(heard, ElementsAre("younger", "begin"));
}

TEST_F(ArmatureTest, HasTheBoxOfItsPose) {
  figure->setPosition(500, 100);
  // The hand is at 530, 200 and its stroke runs to 540. The box reaches 4 beyond on every side: x
  // from 526 to 544, y from 196 to 204.
  EXPECT_EQ(figure->getBoundingBox(), (Rect{526, 196, 18, 8}));
  figure->play("swing");
  advance(10);
  // Turned, the hand is at height 170 and the stroke runs down to 160. Less 4 that is 156, and the
  // height is 10 + 8 = 18.
  EXPECT_NEAR(figure->getBoundingBox().y, 156, 0.01);
  EXPECT_NEAR(figure->getBoundingBox().height, 18, 0.01);

  const SourceFiles files;
  Art::get().setFiles(&files);
  figure->setBonePicture("body", "img_ty_shengli.png");
  const Size picture = Art::get().textures().get("img_ty_shengli.png")->size();
  EXPECT_EQ(figure->boneSize("body"), picture);
  // The body is still turned by 90 degrees, so the width of the picture stands upright.
  EXPECT_NEAR(figure->getBoundingBox().height, picture.width, 0.01);
}

TEST(ArmatureDataTest, TakesFromAnotherWhatItDoesNotSay) {
  const auto first = make<ArmatureData>(json::parse(kFigure), "first");
  // Lets the first figure resolve "rest" from its "*" beforehand. The second must not inherit that
  // result but use its own "*", with length 3 and not 10.
  first->findMovement("rest");
  const ArmatureData second(json::parse(R"({"like": "first", "movements": [
      {"names": ["swing"], "like": "swing", "events": [[1, "other"]]}, {"names": ["*"], "length": 3}]})"),
                            "second", [&](const std::string&) { return first; });
  EXPECT_EQ(second.findBone("hand"), 1);
  // Its own events replace the borrowed ones, while the tracks still come from the first figure,
  // whose own four events stay as they are.
  EXPECT_EQ(second.ownMovement("swing")->events.at(0).name, "other");
  EXPECT_EQ(second.ownMovement("swing")->tracks.size(), 1u);
  EXPECT_EQ(second.ownMovement("blow")->events.size(), 2u);
  EXPECT_EQ(second.findMovement("rest")->length, 3);
  EXPECT_FALSE(second.ownMovement("rest"));
  EXPECT_EQ(first->ownMovement("swing")->events.size(), 4u);
}

TEST(ArmatureDataTest, FitsMovementsPlayedInTurnToItsLength) {
  const auto first = make<ArmatureData>(json::parse(kFigure), "first");
  const ArmatureData second(json::parse(R"({"like": "first", "movements": [
      {"names": ["twice"], "like": ["swing", "swing"], "length": 40}]})"),
                            "second", [&](const std::string&) { return first; });
  // Two swings of 10 frames make 20, and a length of 40 doubles every time. Frame 20 has two keys,
  // the end of the first swing at 90 and the start of the second at 0.
  EXPECT_THAT(second.ownMovement("twice")->tracks.at(0).keys,
              ElementsAre(Vec2{0, 0}, Vec2{20, 90}, Vec2{20, 0}, Vec2{40, 90}));
}

TEST(ArmatureDataTest, EveryStrokeEndsInClearPixelsSoThatItsEdgeIsSmoothWhenItTurns) {
  const ArmatureData data(json::parse(kFigure), "figure");
  const Bitmap sheet = data.strokes().pixels(1);
  const Rect shown = data.bones().at(1).strokes.at(0).source;
  const auto alphaAt = [&sheet](float x, float y) {
    return sheet.at(static_cast<int>(x), static_cast<int>(y)).a;
  };
  const Vec2 middle = shown.center();
  EXPECT_EQ(alphaAt(middle.x, middle.y), 255);
  // The edges are tested at the height of the middle, where the stroke itself is opaque, so a
  // clear pixel there can only be the margin.
  for (const float x : {shown.x, shown.maxX()}) EXPECT_EQ(alphaAt(x, middle.y), 0);
  for (const float y : {shown.y, shown.maxY()}) EXPECT_EQ(alphaAt(middle.x, y), 0);
}

TEST_F(ArmatureTest, MirrorsItsBones) {
  figure->setPosition(500, 100);
  EXPECT_EQ(figure->bonePosition("hand"), (Vec2{530, 200}));
  figure->setRotation(0, 180);
  // The hand was 30 to the right of the figure's 500 and is now 30 to the left.
  EXPECT_NEAR(figure->bonePosition("hand")->x, 470, 0.01);
  EXPECT_EQ(figure->bonePosition("tail"), std::nullopt);
}

TEST(ArmatureDataTest, NamesTheFileAndWhatIsWrong) {
  // The only bone is "hip" while the track asks for "hop". The message must name both the file and
  // the missing bone.
  const std::string text = R"({"size": [1, 1], "origin": [0, 0], "bones": [{"name": "hip"}],
      "movements": [{"names": ["wait"], "length": 1, "tracks": {"hop": {"x": [[0, 1]]}}}]})";
  try {
    ArmatureData(json::parse(text), "kp7.json");
    FAIL();
  } catch (const ScriptError& error) {
    EXPECT_STREQ(error.what(), "kp7.json: no bone 'hop'");
  }
}

TEST_F(ArmatureTest, EveryShippedFigureLoadsAndAStandInPlaysTheRest) {
  const SourceFiles files;
  Art::get().setFiles(&files);
  ArmatureCache& figures = Art::get().armatures();
  for (const auto& file : std::filesystem::directory_iterator(PLORX_SOURCE_DIR "/res/armature")) {
    EXPECT_NO_THROW(figures.get(file.path().stem().string())) << file.path();
  }
  const Ref<Armature> unit = Armature::create("kp999_");
  scene().addChild(unit);
  // The fixture's own figure plays nothing here, so what is heard comes from this unit alone.
  unit->setFrameEvent(
      [&](const std::string&, const std::string& event, int, int) { heard.push_back(event); });
  unit->play("skill3");
  advance(60);
  EXPECT_THAT(heard, ElementsAre("attack_target", "skill3_end"));
}

}  // namespace
}  // namespace plorx
