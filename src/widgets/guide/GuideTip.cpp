/*
 * Lays the tutorial's overlays over the running scene: a finger on a button, a box with words, or
 * a ring inside the button itself. The first two are windows made by createGuideTipLayer(), which
 * closes the one still waiting, and they end in finish(), which runs the handler once. A finger is
 * kept in place by followButton(), which measures the button anew each time, and becomes tappable
 * in showFinger(). The ring is no window and live() does not find it.
 */
#include "widgets/guide/GuideTip.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/controls/Text.h"
#include "engine/draw/Canvas.h"
#include "engine/nodes/Armature.h"
#include "engine/scene/Director.h"
#include "player/guide/GuideManager.h"
#include "ui/QKUI.h"
#include "ui/WindowsManager.h"
#include "widgets/guide/Guidance.h"

namespace plorx {
namespace {

constexpr float kEdge = 50;            // the target's anchor keeps so far from the screen's edges
constexpr float kSizeless = 80;        // the target of a button without a size
constexpr Size kFingerRoom{110, 130};  // to the right of its tip, and below
constexpr int kStillFrames = 2;
constexpr double kLongestMove = 1.5;  // some buttons never stand still
constexpr double kGlowDelay = 0.1, kTappedLingers = 0.4, kClosedLingers = 0.2, kReadingTime = 3;
constexpr Color kDim{8, 10, 16, 170}, kGold{240, 203, 130};

void checkButton(const Node& button) {
  if (!button.parent()) throw ScriptError("button:getParent() ni nil");
}

// Never empty, since points() tells a finger from a box with words by this name.
std::string operationOf(const Node& button) {
  const auto* bound = button.attached<BoundButton>();
  return bound && !bound->qk_opname.empty() ? "新手 ：" + bound->qk_opname : "新手引导按钮";
}

bool isOffScreen(const Rect& box) {
  return box.maxX() < 0 || box.maxY() < 0 || box.x > kWorldSize.width || box.y > kWorldSize.height;
}

// Turned upside down by bit 0, left to right by bit 1.
Rect handAt(Vec2 tip, int sequence) {
  // For a tip at (1000, 200), sequence 0 covers x 1000 to 1110 and y 70 to 200; sequence 3 covers
  // x 890 to 1000 and y 200 to 330.
  return {sequence & 2 ? tip.x - kFingerRoom.width : tip.x,
          sequence & 1 ? tip.y : tip.y - kFingerRoom.height, kFingerRoom.width, kFingerRoom.height};
}

// As an area.
float wordsUnder(const Rect& hand, const Node& node) {
  // A hidden node hides its children too, so none of them is counted.
  if (!node.visible()) return 0;
  const Rect hidden = hand.intersection(node.worldBox());
  float area = dynamic_cast<const Text*>(&node) ? hidden.width * hidden.height : 0;
  for (const Ref<Node>& child : node.children()) area += wordsUnder(hand, *child);
  return area;
}

// The hand keeps on the screen, and turns away from a name that stands below the tip.
int sequenceFor(const Node& button, Vec2 tip) {
  const int side = tip.x > kWorldSize.width - kFingerRoom.width ? 2 : 0;
  const auto hides = [&](int sequence) { return wordsUnder(handAt(tip, sequence), button); };
  // Up if there is no room below, or if the hand would hide more than twice as much text below as
  // above: 500 against 200 turns it, 300 against 200 does not.
  const bool up = tip.y < kFingerRoom.height || hides(side) > 2 * hides(side | 1);
  return side | (up ? 1 : 0);
}

Rect targetOf(const Node& button) {
  Rect box = button.worldBox();
  const Vec2 anchor = button.parent()->convertToWorldSpace(button.position());
  if (box.width < 1 || box.height < 1) {
    box = {anchor.x - kSizeless / 2, anchor.y - kSizeless / 2, kSizeless, kSizeless};
  }
  // The whole box moves by as much as the anchor lacks, and keeps its size: an anchor at x 20
  // shifts it 30 to the right, one at x 400 not at all.
  box.x += std::clamp(anchor.x, kEdge, kWorldSize.width - kEdge) - anchor.x;
  box.y += std::clamp(anchor.y, kEdge, kWorldSize.height - kEdge) - anchor.y;
  return box;
}

}  // namespace

GuideTip::GuideTip(std::string_view layout, Callback<> handler)
    : Window(layout), m_handler(std::move(handler)) {
  setName("GuideTip");
  setTag(GuideTipTagId);
}

GuideTip* GuideTip::live() {
  for (const Ref<Node>& child : Director::get().runningScene()->children()) {
    auto* tip = child->tag() == GuideTipTagId ? dynamic_cast<GuideTip*>(child.get()) : nullptr;
    // A tip that has been tapped stays in the scene while it lingers, but no longer counts.
    if (tip && !tip->readyToRemove) return tip;
  }
  return nullptr;
}

GuideTip& GuideTip::createGuideTipLayer(std::string_view layout, Callback<> handler) {
  const Ref<GuideTip> tip = make<GuideTip>(layout, std::move(handler));
  // This must come before the popup, or live() could find the new tip. The old one's handler does
  // not run, as only finish() calls it.
  if (GuideTip* old = live()) old->close();
  WindowsManager::popup(tip);
  return *tip;
}

// What the handler lays over the scene stands at once, while this one leaves.
void GuideTip::finish(double lingering) {
  // Set before the handler runs: a second tap or the reading timer then does nothing, and a tip
  // that the handler opens does not take this one for live.
  if (std::exchange(readyToRemove, true)) return;
  guarded(m_handler);
  ui.setVisible(false);
  if (points()) addChild(QKUI::getUI("1commonresource/mask"));
  scheduleOnce([this] { close(); }, lingering);
}

// --- the finger ---

GuideTip& GuideTip::addGuideTipWithCButton(Node& button, Callback<> handler,
                                           std::optional<int> sequence) {
  checkButton(button);
  GuideTip& tip = createGuideTipLayer("1commonresource/yindao", std::move(handler));
  tip.m_button = tip.m_aim = &button;
  tip.m_opname = operationOf(button);
  tip.m_sequence = sequence;
  tip.m_target = targetOf(button);
  tip.ui["Panel_1"].bindHold([&tip] { tip.ui.play("beckon"); }, [] {});  // a tap beside the target
  tip.ui.every("follow", 0, [&tip] { tip.followButton(); });
  // For a button that keeps moving; if the finger is there already, showFinger() returns at once.
  tip.ui.after("finger", kLongestMove, [&tip] { tip.showFinger(); });
  return tip;
}

void GuideTip::followButton() {
  if (readyToRemove) return;
  // The button is held weakly. When it is gone or off the stage, the tip closes without running
  // its handler.
  if (!m_button || !m_button->onStage()) return close();
  stepBack(isOffScreen(m_button->worldBox()) || isCovered(*m_button.get()));
  const Rect target = targetOf(*m_button.get());
  // exchange() stores the new box and gives back the old one. Two unchanged measurements in a row
  // bring the count to kStillFrames; a move sets it back to 0.
  m_framesStill = std::exchange(m_target, target) == target ? m_framesStill + 1 : 0;
  const View area = ui["Image_1"];
  area->setContentSize({target.width, target.height});
  area->setPosition(target.center());
  ui["pointer"]->setPosition(tipOfFinger());
  if (m_framesStill == kStillFrames) showFinger();
}

// Some buttons are led to although they cannot be reached yet: there the finger stays.
void GuideTip::stepBack(bool outOfReach) {
  // Once true it stays so. A button covered from the start keeps its finger; one that was free and
  // then gets covered loses it until it is free again. m_mark is held just as long as the finger
  // is shown.
  m_wasFree = m_wasFree || !outOfReach;
  const bool shown = !outOfReach || !m_wasFree;
  if (shown == ui->visible()) return;
  ui.setVisible(shown);
  shown ? void(m_mark.emplace()) : m_mark.reset();
}

Vec2 GuideTip::tipOfFinger() const {
  // The button itself is aimed at through m_target, which has the shift from the edges and the
  // size for sizeless ones. A part that no longer exists falls back to that as well.
  const bool aims = m_aim && m_aim.get() != m_button.get();
  return aims ? m_aim->worldBox().center() : m_target.center();
}

void GuideTip::showFinger() {
  // The visible area is the sign that the finger has come, so the layout must start with Image_1
  // hidden.
  if (ui["Image_1"]->visible()) return;
  ui["Image_1"].setVisible(true).bindTouch(m_opname, [this] { finish(kTappedLingers); });

  const Vec2 tip = tipOfFinger();
  const int sequence = m_sequence.value_or(m_aim ? sequenceFor(*m_aim.get(), tip) : 0);
  const Ref<Armature> finger = Armature::create("dianji_");
  finger->play("dianji", Armature::Loop::Forever);
  const View hand = ui["hand"];
  // Bit 1 flips the hand left to right, bit 0 upside down, as handAt() reckons.
  hand->setScale(sequence & 2 ? -1 : 1, sequence & 1 ? -1 : 1);
  hand->addChild(finger);
  ui.after("glow", kGlowDelay, [this] { ui["pointer"].showEffect("dg"); });
}

void GuideTip::say(const std::string& words, std::string_view face) {
  const View speech = ui["words"].addLayout("1commonresource/lingershuo");
  speech["Text_1"].setText(words);
  if (!face.empty()) speech["face"].setPicture(face);
}

void GuideTip::draw(Canvas& canvas) {
  constexpr float kMargin = 6;
  const float left = m_target.x - kMargin, right = m_target.maxX() + kMargin;
  const float low = m_target.y - kMargin, high = m_target.maxY() + kMargin;
  // Strips that a target at the screen's edge leaves without width or height are skipped.
  const auto dim = [&canvas](float x, float y, float toX, float toY) {
    if (toX > x && toY > y) canvas.fillRect({x, y, toX - x, toY - y}, kDim);
  };
  // The side strips reach only from `low` to `high`, so that no two strips overlap and the
  // half-transparent colour is nowhere laid on twice.
  dim(0, 0, kWorldSize.width, low);
  dim(0, high, kWorldSize.width, kWorldSize.height);
  dim(0, low, left, high);
  dim(right, low, kWorldSize.width, high);
  constexpr float kRim = 2;
  const float width = right - left, height = high - low;
  for (const float y : {low - kRim, high}) canvas.fillRect({left, y, width, kRim}, kGold);
  for (const float x : {left - kRim, right}) canvas.fillRect({x, low, kRim, height}, kGold);
}

// --- words ---

GuideTip& GuideTip::addGuideTipWithContent(const std::string& text, Callback<> closed,
                                           bool autoClose) {
  GuideTip& tip = createGuideTipLayer("1commonresource/yindaotishi", std::move(closed));
  // Shared by tap and timer; whichever comes second is stopped in finish().
  const auto close = [&tip] { tip.finish(kClosedLingers); };
  tip.ui["Text_1"].setText(text);
  tip.ui["Panel_1"].bindTouch("引导提示", close);
  // A battle's speed leaves the player as long to read.
  if (autoClose) tip.scheduleReal("read", [close](double) { close(); }, kReadingTime);
  return tip;
}

GuideTip* GuideTip::addGuideTipWithGuideId(Callback<> closed, bool autoClose) {
  const GuideObject* guide = GuideManager::getInstance().getCurrentObject();
  const std::string words = guide ? guide->getGuideContent() : "";
  if (!words.empty()) return &addGuideTipWithContent(words, std::move(closed), autoClose);
  closed();
  return nullptr;
}

// --- the ring ---

void GuideTip::addGuideTipQuan(Node& button, Callback<> handler) {
  checkButton(button);
  const Ref<Node> node = make<Node>();
  node->setName("guide_ring");
  node->setContentSize(button.contentSize());
  // As a child of the button it moves with it, and needs no following.
  button.addChild(node);
  const View ring(*node);
  ring.after("glow", kGlowDelay, [ring] { ring.showEffect("dg"); });
  ring.bindTouch("光圈引导", [ring, handler = std::move(handler)] {
    // A ring already taken off has no parent, so the handler cannot run twice.
    if (!ring->parent()) return;
    ring->removeFromParent();
    handler();
  });
}

}  // namespace plorx
