/*
 * Turns places named in a script into touches, keys and text for a running game, and waits for
 * what they bring about. Time is the number of frames run here, so a wait passes by running
 * frames. insist() repeats an attempt until its complaint is empty, or throws that complaint as a
 * ScriptError. A touch goes from press() through holdAt() to release() or letGo(), and m_finger is
 * set for as long as it is down. calm() counts from the last input, hold() and back() from the
 * last tap.
 */
#include "drive/Driver.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "drive/Sight.h"
#include "engine/base/Guard.h"
#include "engine/controls/Widget.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "net/NetDialogs.h"

namespace plorx::drive {

namespace {

// The client has asked three times by then, and given up.
constexpr double kLongestAnswer = 30;
// For a click to be handled and a popup to unfold.
constexpr double kEffect = 0.3;

bool isPartOf(const Node& part, const Node& whole) {
  return &part == &whole || part.isBelow(whole);
}

}  // namespace

Driver::Driver(Director& director, std::function<void()> frame)
    : m_director(director), m_frame(std::move(frame)) {}

// The player's own time: a battle's speed or pause does not change it.
double Driver::time() const { return static_cast<double>(m_frames) * Director::kFrameInterval; }

void Driver::frame() {
  ++m_frames;
  m_frame();
}

// A span of zero or less runs no frame, which hold() and back() rely on when enough time has
// already passed. The small tolerance keeps a rounding error from costing one frame more.
void Driver::wait(double seconds) {
  const double end = time() + seconds;
  while (time() < end - 1e-6) frame();
}

void Driver::insist(double seconds, const std::function<std::string()>& attempt) {
  const double end = time() + seconds;
  // The first attempt comes before the clock is looked at, so a span of 0 still tries once. The
  // attempt whose complaint is thrown was made at the end or after it.
  for (std::string complaint = attempt(); !complaint.empty(); complaint = attempt()) {
    if (time() >= end) throw ScriptError(complaint);
    frame();
  }
}

bool Driver::waitsForServer() const {
  const Scene* scene = m_director.runningScene();
  const Node* layer = scene ? scene->getChildByName(kNotiLayer) : nullptr;
  const Node* waiting = layer ? layer->getChildByName("waitingnet") : nullptr;
  return waiting && waiting->visible();
}

void Driver::calm() {
  insist(kLongestAnswer, [this] {
    // As long as the client waits, the last input moves along with the clock, so the 0.3 s of
    // quiet begin only when the waiting ends. An answer at 5.0 s lets this return at about 5.3 s;
    // another request in between starts the count again.
    if (waitsForServer()) m_lastInput = time();
    return time() < m_lastInput + kEffect ? "the client still waits for an answer" : "";
  });
}

void Driver::until(const std::string& place, double seconds) {
  const double end = time() + seconds;
  while (findShown(m_director, place).empty()) {
    if (time() >= end) throw ScriptError(whyMissing(m_director, place));
    frame();
  }
}

void Driver::gone(const std::string& place, double seconds) {
  insist(seconds, [&] { return findShown(m_director, place).empty() ? "" : "is still there"; });
}

void Driver::scene(int tag, double seconds) {
  insist(seconds, [&]() -> std::string {
    const Scene* scene = m_director.runningScene();
    if (scene && scene->tag() == tag) return "";
    return scene ? fmt::format("the scene is {}", scene->tag()) : "no scene";
  });
}

void Driver::expect(const std::string& place, const std::string& text) {
  // An empty string is found in every text, so the step would pass on whatever the place says.
  if (text.empty()) throw ScriptError("needs a text");
  insist(kPatience, [&]() -> std::string {
    const std::vector<Sighting> found = findShown(m_director, place);
    if (found.empty()) return whyMissing(m_director, place);
    for (const Sighting& seen : found) {
      if (textOf(*seen.node).find(text) != std::string::npos) return "";
    }
    return "says '" + textOf(*found.front().node) + "'";
  });
}

// Puts the finger where a player would, and lifts it again when it does not reach the node.
std::string Driver::press(const std::string& place) {
  // This wait has a limit of its own and throws by itself. So tryTap() too can run many frames
  // here, or throw, before it gets to say no.
  insist(kLongestAnswer,
         [this] { return waitsForServer() ? "the client still waits for an answer" : ""; });
  const std::vector<Sighting> found = findShown(m_director, place);
  if (found.empty()) return whyMissing(m_director, place);
  const Sighting& target = found.front();
  if (target.outOfSight()) return "is out of sight";
  const auto* widget = dynamic_cast<const Widget*>(target.node.get());
  if (widget && !widget->enabled()) return "is disabled";

  // holdAt() runs the frame that hands out the touch; the claimers mean something only after it.
  // On success the finger stays down, and the caller has to lift it.
  holdAt(target.inSight.center());
  const std::vector<Ref<Node>> takers = m_director.touches().claimers();
  // Either direction counts: the place may name a label whose button takes the touch, or a panel
  // in which a child takes it.
  const bool reached = std::ranges::any_of(takers, [&](const Ref<Node>& taker) {
    return isPartOf(*taker, *target.node) || isPartOf(*target.node, *taker);
  });
  if (reached) return "";
  // The touch is cancelled, not ended, so that the control which took it in place of the target is
  // not tapped.
  letGo();
  return takers.empty() ? "takes no touch" : "is covered by " + describe(*takers.front());
}

void Driver::tap(const std::string& place) {
  hold(place);
  release();
}

void Driver::tapTwice(const std::string& place, double after) {
  tap(place);
  // release() has already run one frame since the first lift, so the wait is shorter by that
  // frame.
  wait(after - Director::kFrameInterval);
  holdAt(m_lifted);
  release();
}

void Driver::tapBoth(const std::string& place, const std::string& other) {
  hold(place);
  const std::vector<Sighting> found = findShown(m_director, other);
  if (found.empty()) throw ScriptError(whyMissing(m_director, other));
  // These two events are only queued. The frame inside release() then handles them together with
  // the last lift, so the game sees both taps in one frame.
  m_director.queueInput({InputEvent::TouchEnded, *m_finger});
  m_finger = found.front().inSight.center();
  m_director.queueInput({InputEvent::TouchBegan, *m_finger});
  release();
}

void Driver::tapAgain() {
  // Kept before holdAt(), which overwrites m_reached with whatever takes the new touch.
  const LastTap::Control tapped = m_reached;
  holdAt(m_lifted);
  const std::vector<Ref<Node>> takers = m_director.touches().claimers();
  if (takers.empty() || tapped.isNow(takers.front().get())) return release();
  letGo();
}

bool Driver::tryTap(const std::string& place) {
  if (!press(place).empty()) return false;
  release();
  return true;
}

void Driver::hold(const std::string& place) {
  if (m_finger) release();
  // Only the rest of the pace is waited for: a tap at 4.0 s and a clock at 4.2 s leave 0.3 s.
  // m_lastTap starts at -kPace, so the very first tap waits for nothing.
  wait(m_lastTap + kPace - time());
  insist(kPatience, [&] { return press(place); });
}

void Driver::holdAt(Vec2 at) {
  if (m_finger) release();
  m_finger = at;
  input({InputEvent::TouchBegan, at});
  const std::vector<Ref<Node>> takers = m_director.touches().claimers();
  m_reached = LastTap::Control(takers.empty() ? nullptr : takers.front().get());
}

void Driver::letGo() {
  // m_lastTap and m_lifted stay as they are, so a failed press neither delays the next try nor
  // changes where tapAgain() aims.
  input({InputEvent::TouchCancelled, *std::exchange(m_finger, std::nullopt)});
}

void Driver::release() {
  if (!m_finger) throw ScriptError("nothing is held");
  m_lifted = *std::exchange(m_finger, std::nullopt);
  input({InputEvent::TouchEnded, m_lifted});
  m_lastTap = time();
}

void Driver::drag(Vec2 by) {
  constexpr int kMoves = 12;
  const Vec2 from = m_finger.value();
  for (int i = 1; i <= kMoves; ++i) {
    // Each step is reckoned from the start and has a frame to itself. With `by` 120 wide the
    // finger moves 10 a frame, and the twelfth step lands on the full distance.
    m_finger = from + by * (static_cast<float>(i) / kMoves);
    input({InputEvent::TouchMoved, *m_finger});
  }
  release();
}

void Driver::type(const std::string& text) {
  insist(kPatience, [&] { return m_director.wantsText() ? "" : "no field has the focus"; });
  input({InputEvent::Text, {}, text});
}

void Driver::back() {
  constexpr double kFromScreenToKey = 0.05;
  wait(m_lastTap + kFromScreenToKey - time());
  input({InputEvent::Back});
}

void Driver::input(InputEvent event) {
  if (event.kind == InputEvent::Text) m_typed.push_back(event.text);
  m_director.queueInput(std::move(event));
  acted();
}

void Driver::acted() {
  // The frame comes first, so that calm() counts its quiet from the moment when the input has been
  // handled.
  frame();
  m_lastInput = time();
}

std::string Driver::tree() const {
  std::string text;
  for (const Sighting& seen : lookAt(m_director)) {
    const Node& node = *seen.node;
    const Rect box = node.worldBox();
    text += fmt::format("{:{}}{} {}", "", seen.depth * 2, node.name().empty() ? "-" : node.name(),
                        kindOf(node));
    if (const std::string own = node.shownText(); !own.empty()) text += " \"" + own + "\"";
    text += fmt::format(" {:.0f} {:.0f} {:.0f} {:.0f}{}\n", box.x, box.y, box.width, box.height,
                        seen.outOfSight() ? " out of sight" : "");
  }
  return text;
}

}  // namespace plorx::drive
