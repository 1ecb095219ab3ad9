/*
 * Steps the director by hand and feeds it touches. Each input is queued and followed by one frame,
 * so it has been handled when the call returns.
 */
#include "support/Stage.h"

#include <cmath>

namespace plorx {

Stage::Stage() : m_trap([this](const std::string& message) { errors.push_back(message); }) {
  director.replaceScene(make<Scene>());
}

void Stage::frames(int count) {
  for (int i = 0; i < count; ++i) director.step(Director::kFrameInterval);
  m_untilNextTap -= count * Director::kFrameInterval;
}

void Stage::seconds(double time) {
  // Rounds up to whole frames. The small subtraction keeps a quotient like 24.0000000001 from
  // costing a 25th frame.
  frames(static_cast<int>(std::ceil(time / Director::kFrameInterval - 1e-6)));
}

void Stage::input(InputEvent::Kind kind, Vec2 at) {
  director.queueInput({kind, at});
  frames();
}

void Stage::press(Vec2 at) { input(InputEvent::TouchBegan, at); }
void Stage::moveTo(Vec2 at) { input(InputEvent::TouchMoved, at); }
void Stage::release(Vec2 at) { input(InputEvent::TouchEnded, at); }
void Stage::back() { input(InputEvent::Back, {}); }

void Stage::tap(Vec2 at) {
  constexpr double kPace = 0.4;
  // Waits only for what is left of the pace, since frames run since the last tap have already been
  // taken off.
  if (m_untilNextTap > 0) seconds(m_untilNextTap);
  press(at);
  release(at);
  m_untilNextTap = kPace;
}

void Stage::tap(const Node& node) { tap(node.worldBox().center()); }

void Stage::drag(Vec2 from, Vec2 by) {
  press(from);
  constexpr int kSteps = 10;
  // The tenth move already reaches the end, so the release adds no movement.
  for (int i = 1; i <= kSteps; ++i) moveTo(from + by * (static_cast<float>(i) / kSteps));
  release(from + by);
}

}  // namespace plorx
