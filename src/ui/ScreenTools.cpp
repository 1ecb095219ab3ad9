/*
 * Gives screens their shared touches: light button binding, the chosen look of a button in a row,
 * label filling, picture animations and a mask over the scene. What has to be remembered between
 * calls is kept on the nodes: a button carries its shifted state, and the mask is found again in
 * the running scene by its name. Animations are built as actions, which playOver() or the caller
 * then runs on a node.
 */
#include "ui/ScreenTools.h"

#include "engine/art/Art.h"
#include "engine/controls/Button.h"
#include "engine/controls/Text.h"
#include "engine/nodes/FrameSeries.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "names/audio_sys.h"
#include "runtime/AppReport.h"
#include "runtime/QKAudioManager.h"
#include "ui/QKUI.h"
#include "ui/View.h"

namespace plorx {
namespace {

constexpr const char* kMask = "topMask";
constexpr int kMaskZ = 999999;

struct Shifted {
  bool isOffset = false;
};

// The attached flag makes repeated calls harmless: with an offset of 10, two highlights move the
// button by 10 once, and one cancel moves it back. The distance is not stored, so highlight() and
// cancelHighlight() need the same offset.
void shift(Button& button, std::optional<float> by, bool wanted) {
  bool& isOffset = button.attach<Shifted>().isOffset;
  if (!by || isOffset == wanted) return;
  button.setPosition(button.position() + Vec2{wanted ? *by : -*by, 0});
  isOffset = wanted;
}

void showChosen(Button& button, bool chosen) {
  button.setBright(!chosen);
  button.setEnabled(!chosen);
  button.setTouches(chosen ? Widget::Touches::Off : Widget::Touches::On);
  // The label may stand at any depth, while its plain twin is looked for only among the direct
  // children.
  Node* label = QKUI::getChildByName(button, "highlight_lbl");
  if (!label) return;
  label->setVisible(chosen);
  // The same words in their plain look would show from under it.
  for (const Ref<Node>& child : button.children()) {
    const std::string words = child->shownText();
    // Children without text are left alone; otherwise an empty label would match each of them.
    if (child != label && !words.empty() && words == label->shownText()) child->setVisible(!chosen);
  }
}

// Wraps a motion and undoes the director's time scale for it. Stop and pause are passed on, so
// that the inner motion keeps the same state as the wrapper.
class InRealTime : public Action {
 public:
  explicit InRealTime(ActionRef motion) : m_motion(std::move(motion)) {}
  void start(Node& node) override { m_motion->start(node); }
  std::optional<double> step(Node& node, double delta) override {
    // Read at each step, so a change of speed in mid-motion counts from the next step on.
    const double pace = Director::get().timeScale();
    // At a pace of 2, a delta of 0.1 reaches the motion as 0.05. If it returns 0.02, that goes
    // back as 0.04, in the scaled time the caller counts in.
    const std::optional<double> left = m_motion->step(node, delta / pace);
    return left ? std::optional(*left * pace) : std::nullopt;
  }
  void stop() override {
    Action::stop();
    m_motion->stop();
  }
  void setPaused(bool paused) override {
    Action::setPaused(paused);
    m_motion->setPaused(paused);
  }

 private:
  ActionRef m_motion;
};

}  // namespace

void bindBtn(Widget& widget, std::function<void()> call, std::string opname) {
  // Replaces the widget's touch handler. Events other than Began and Ended do nothing, and the
  // operation is reported before the call, whatever the call then does to the screen.
  widget.setTouchHandler(
      [call = std::move(call), opname = std::move(opname)](Widget::TouchEvent event, Touch&) {
        if (event == Widget::TouchEvent::Began) {
          QKAudioManager::sharedAudioManager().playeEffect(res::Click_mp3);
        } else if (event == Widget::TouchEvent::Ended) {
          if (!opname.empty()) userop(opname);
          call();
        }
      });
  if (auto* button = dynamic_cast<Button*>(&widget)) button->setPressedZoom(-0.1f);
}

void highlight(Button& button, std::optional<float> xOffset) {
  showChosen(button, true);
  shift(button, xOffset, true);
}

void cancelHighlight(Button& button, std::optional<float> xOffset) {
  showChosen(button, false);
  shift(button, xOffset, false);
}

void greyOut(Node& node) {
  node.setGrey(true);
  for (const Ref<Node>& child : node.children()) greyOut(*child);
}

// Only what is given gets changed: without a colour the label keeps its own, and a stroke size of
// 0 leaves the outline as it was. A hidden label is shown.
void setLabelText(Node& parent, std::string_view key, const std::string& text,
                  std::optional<Color> color, float strokeSize, Color strokeColor) {
  auto* label = parent.getChildByName<Text>(key);
  if (!label) return;
  label->setVisible(true);
  label->setText(text);
  if (color) label->setColor(*color);
  if (strokeSize > 0) label->setOutline(strokeColor, strokeSize);
}

ActionRef getAnimation(std::string_view prefix, int first, int last, std::function<void()> done,
                       double delay) {
  FrameSeries series;
  series.delay = delay;
  // Both ends count, so 1 to 8 makes 8 pictures.
  series.add(Art::get().frames(), prefix, first, last - first + 1);
  if (!done) return action::animate(series);
  return action::sequence({action::animate(series), action::call(std::move(done))});
}

// The sprite is made without a picture, so the motion has to supply one. The returned reference is
// good only until the motion ends, when the sprite removes itself; a motion that repeats forever
// would leave it standing.
Sprite& playOver(const View& place, ActionRef motion, int z, float rise) {
  const Ref<Sprite> sprite = make<Sprite>();
  const Size size = place->contentSize();
  sprite->setPosition(size.width / 2, size.height / 2 + rise);
  place->addChild(sprite, z);
  sprite->runAction(action::sequence({std::move(motion), action::removeSelf()}));
  return *sprite;
}

ActionRef inRealTime(ActionRef motion) { return make<InRealTime>(std::move(motion)); }

void setMidInScreen(Node& widget, Vec2 offset) {
  const Size size = widget.contentSize();
  // Half of the free room goes on each side: a widget 200 narrower than the world gets x = 100,
  // plus the offset.
  widget.setPosition(
      offset + Vec2{(kWorldSize.width - size.width) / 2, (kWorldSize.height - size.height) / 2});
}

void showMask() {
  Scene& scene = *Director::get().runningScene();
  Node* mask = scene.getChildByName(kMask);
  // Made once for each scene and afterwards only hidden and shown.
  if (!mask) {
    const Ref<Node> made = QKUI::getUI("1commonresource/mask");
    made->setName(kMask);
    scene.addChild(made, kMaskZ);
    mask = made.get();
  }
  // A further call does not put off the running timer: shown at 0 and again at 3 seconds, the mask
  // still goes at 5. The mask runs the action itself, so the plain pointer is valid when the call
  // comes.
  mask->runAction(
      action::sequence({action::delay(5), action::call([mask] { mask->setVisible(false); })}));
  mask->setVisible(true);
}

void hideMask() {
  Node* mask = Director::get().runningScene()->getChildByName(kMask);
  if (!mask) return;
  mask->setVisible(false);
  // Ends the pending timers, so that the next showMask() gets its full 5 seconds.
  mask->stopAllActions();
}

}  // namespace plorx
