#include "engine/scene/Touch.h"

#include <algorithm>
#include <ranges>

#include "engine/base/Guard.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Node.h"

namespace plorx {
namespace {

// A handler may take a node off the stage, or its listener away.
bool hears(const Ref<Node>& node, const Ref<TouchListener>& listener) {
  return node->onStage() && std::ranges::count(node->touchListeners(), listener) > 0;
}

}  // namespace

void Touch::takeOver(const TouchListener& listener) { m_only = &listener; }

void TouchDispatcher::began(const std::vector<Ref<Node>>& roots, Vec2 at) {
  if (std::exchange(m_active, true)) return;
  m_touch = {};
  m_touch.m_start = m_touch.m_previous = m_touch.m_at = at;

  std::vector<DrawItem> items;
  for (const Ref<Node>& root : roots) root->collect(items, {}, Node::Wanted::Touches);
  std::ranges::stable_sort(items, {}, &DrawItem::globalZ);
  std::vector<Ref<Node>> asked;  // held: a listener may remove the next one
  for (const DrawItem& item : items | std::views::reverse) {
    if (!item.clip || item.clip->contains(at)) asked.push_back(item.node);
  }
  for (const Ref<Node>& node : asked) {
    const std::vector<Ref<TouchListener>> listeners = node->touchListeners();
    for (const Ref<TouchListener>& listener : listeners | std::views::reverse) {
      if (!node->shown()) break;
      if (!ask(node, listener) || !listener->swallow) continue;
      askAbove(node);
      return;
    }
  }
}

bool TouchDispatcher::ask(const Ref<Node>& node, const Ref<TouchListener>& listener) {
  const auto began = listener->onBegan;
  if (!listener->enabled || !began || !hears(node, listener)) return false;
  bool claimed = false;
  guarded([&] { claimed = began(m_touch); });
  if (claimed) m_claims.push_back({node, listener});
  return claimed;
}

void TouchDispatcher::askAbove(const Ref<Node>& claimer) {
  m_touch.m_fromInside = true;
  for (Ref<Node> node = claimer->parent(); node; node = node->parent()) {
    const std::vector<Ref<TouchListener>> listeners = node->touchListeners();
    for (const Ref<TouchListener>& listener : listeners) {
      const bool known = std::ranges::any_of(
          m_claims, [&](const Claim& claim) { return claim.listener == listener; });
      if (listener->fromInside && !known) ask(node, listener);
    }
  }
}

std::vector<Ref<Node>> TouchDispatcher::claimers() const {
  std::vector<Ref<Node>> nodes;
  for (const Claim& claim : m_claims) nodes.push_back(claim.node);
  return nodes;
}

void TouchDispatcher::tell(std::function<void(Touch&)> TouchListener::*what) {
  handOver();  // when somebody has taken the touch over while he was being asked
  const std::vector<Claim> claims = m_claims;
  for (const Claim& claim : claims) {
    if (hears(claim.node, claim.listener)) callBack((*claim.listener).*what, m_touch);
    if (handOver()) return;
  }
}

// All but the one who has taken the touch over let go of it.
bool TouchDispatcher::handOver() {
  const TouchListener* only = std::exchange(m_touch.m_only, nullptr);
  if (!only) return false;
  const std::vector<Claim> claims = m_claims;
  std::erase_if(m_claims, [&](const Claim& claim) { return claim.listener != only; });
  for (const Claim& claim : claims) {
    if (claim.listener == only || !hears(claim.node, claim.listener)) continue;
    callBack(claim.listener->onCancelled, m_touch);
  }
  return true;
}

void TouchDispatcher::moved(Vec2 at) {
  if (!m_active) return;
  m_touch.m_previous = std::exchange(m_touch.m_at, at);
  tell(&TouchListener::onMoved);
}

void TouchDispatcher::ended(Vec2 at) {
  if (!m_active) return;
  m_touch.m_previous = std::exchange(m_touch.m_at, at);
  tell(&TouchListener::onEnded);
  m_claims.clear();
  m_active = false;
}

void TouchDispatcher::cancelled() {
  if (!m_active) return;
  tell(&TouchListener::onCancelled);
  m_claims.clear();
  m_active = false;
}

}  // namespace plorx
