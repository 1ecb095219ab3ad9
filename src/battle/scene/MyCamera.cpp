/*
 * Runs a queue of camera moves on the map node, each as a tagged action that starts its successor.
 * The first request queues a zoom-in and a zoom-out; later ones slip a pan in before the zoom-out.
 * When that ends, clear() resets everything.
 */
#include "battle/scene/MyCamera.h"

namespace plorx {
namespace {

constexpr int kMoveTag = 70020;
constexpr float kZoom = 1.2f;
constexpr double kZoomSeconds = 0.15, kHoldSeconds = 0.3, kPanSeconds = 0.5;

}  // namespace

void MyCamera::UpdateCameraQueue(Vec2 base, Vec2 card) {
  const bool idle = m_moves.empty();
  const Vec2 centre{m_map.contentSize().width / 2, m_map.contentSize().height / 2};
  // Zooming pushes the card away from the map's centre, so the map shifts back by the excess. A
  // card 100 right of it would land at 120; the shift of -20 returns it to 100.
  const Vec2 to = base + (centre - card) * (kZoom - 1);
  if (m_state == FangDaState || m_state == PingYiState) {
    // The last move is the zoom-out, which has to stay last.
    m_moves.insert(m_moves.end() - 1, {PingYiState, to});
  } else {
    m_moves.push_back({FangDaState, to});
    m_moves.push_back({SuoXiaoState, base});
  }
  if (idle) runFirstQueueAction();
}

void MyCamera::runFirstQueueAction() {
  using namespace action;
  const Move move = m_moves.front();
  const auto zoomTo = [&](float scale) {
    return together({scaleTo(kZoomSeconds, scale), moveTo(kZoomSeconds, move.to)});
  };
  const ActionRef pop = call([this] { m_moves.pop_front(); });
  const ActionRef next = call([this] { runFirstQueueAction(); });
  ActionRef steps;
  if (move.kind == FangDaState) {
    steps = sequence({zoomTo(kZoom), delay(kHoldSeconds), pop, delay(kHoldSeconds), next});
  } else if (move.kind == PingYiState) {
    steps = sequence({moveTo(kPanSeconds, move.to), delay(kPanSeconds), pop, next});
  } else {
    steps = sequence({zoomTo(1), call([this] { clear(); })});
  }
  m_state = move.kind;
  steps->setTag(kMoveTag);
  m_map.runAction(steps);
}

void MyCamera::clear() {
  m_map.stopActionByTag(kMoveTag);
  m_map.setScale(1);
  m_moves.clear();
  m_state = WaitState;
}

}  // namespace plorx
