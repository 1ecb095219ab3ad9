/*
 * Scrolls the waiting notices through a bar, one at a time, in scenes that have a marquee. A timer
 * drives update, which fetches a notice, builds the bar if the scene has none, moves the line and
 * clears it once it is out. isInSight decides on each tick whether pages over the scene still hide
 * the bar; a hidden bar pauses the line where it is. goOnOver and waitAnewFor steer that decision
 * through the shared list m_covers.
 */
#include "features/chat/BroadcastManager.h"

#include <algorithm>
#include <utility>

#include "engine/scene/Director.h"
#include "player/AnsDataManager.h"
#include "player/MarqueeScenes.h"
#include "runtime/ScriptMgr.h"
#include "ui/ClearView.h"
#include "ui/ModulesManager.h"
#include "ui/text/RichLabelHelper.h"
#include "ui/WindowsManager.h"
#include "widgets/guide/Guidance.h"

namespace plorx {
namespace {

constexpr double s_broadcast_move_time = 7, kPatience = 20;
constexpr float kStart = 0.9f;  // of the text area's width

// Skips empty notices, since update takes an empty string to mean that nothing waits.
std::string nextNotice() {
  while (const auto notice = AnsDataManager::getInstance().getFrontCanShowBroadcast()) {
    if (!notice->empty()) return *notice;
  }
  return {};
}

void addLine(Node& area, const std::string& markup) {
  const Ref<RichLabel> line = RichLabelHelper::createRichLabelByString(markup);
  line->setAnchor({0, 0.5f});
  line->setPosition(kStart * area.contentSize().width, area.contentSize().height / 2);
  area.addChild(line);
}

// False when it has left the area.
bool scroll(Node& line, float width, double seconds) {
  // A line needs the same time whatever its length, so long ones move faster: with a width of 600
  // and a length of 300 it covers 540 + 300 in 7 seconds, 120 a second.
  const float length = line.contentSize().width;
  const double speed = (kStart * width + length) / s_broadcast_move_time;
  line.setPosition(line.position() - Vec2{static_cast<float>(speed * seconds), 0});
  return line.position().x > -length;
}

// What is read or answered, and what else takes every touch.
std::vector<const Node*> coversOf(const Scene& scene) {
  std::vector<const Node*> covers = keptClear();
  isCovered(*scene.children().front(), [&covers](const Node& cover) {
    covers.push_back(&cover);
    return false;
  });
  return covers;
}

}  // namespace

BroadcastManager& BroadcastManager::getInstance() {
  return ScriptMgr::current().get<BroadcastManager>();
}

// Enters the cover with its patience already used up, so isInSight does not wait for it.
void BroadcastManager::goOnOver(const Node& cover) { m_covers.push_back({&cover, kPatience}); }

// Without its entry, a page that still stands is entered again at zero seconds on the next tick.
void BroadcastManager::waitAnewFor(const Node& page) {
  std::erase_if(m_covers, [&page](const Cover& cover) {
    return cover.node && (cover.node.get() == &page || cover.node->isBelow(page));
  });
}

void BroadcastManager::startBroadcast() {
  if (!m_update) m_update = Timer(0, [this](double seconds) { update(seconds); });
}

void BroadcastManager::update(double seconds) {
  Scene* scene = Director::get().runningScene();
  if (!scene || !sceneHasMarquee(scene->tag())) return;
  // A notice cut off by a change of scene is still held here, so it is shown again before a new
  // one is fetched.
  if (m_notice.empty()) m_notice = nextNotice();
  if (m_notice.empty()) {
    if (m_bar) m_bar->removeFromParent();
    return;
  }
  if (!m_bar || m_bar->parent() != scene) {
    m_bar = View(*scene).addLayout("1commonresource/paomadeng");
    m_bar->setLocalZ(MODULE_ZORDER_POP_LAYER);
    m_bar.setVisible(false);
  }
  Node& area = m_bar["Image_1"].node();
  if (area.children().empty()) {
    const std::string notice = std::exchange(m_notice, {});  // gone if it cannot be shown
    addLine(area, notice);
    // Put back because an empty m_notice would make the next tick fetch another while this line
    // still scrolls.
    m_notice = notice;
  }
  m_bar.setVisible(isInSight(*scene, seconds));
  if (!m_bar->visible()) return;
  if (scroll(*area.children().front(), area.contentSize().width, seconds)) return;
  area.removeAllChildren();
  m_notice.clear();
}

bool BroadcastManager::isInSight(const Scene& scene, double seconds) {
  // A page that has left the stage loses its count and hides the bar afresh when it returns.
  std::erase_if(m_covers, [](const Cover& cover) { return !cover.node || !cover.node->onStage(); });
  const std::vector<const Node*> covers = coversOf(scene);
  bool waits = false;
  for (const Node* node : covers) {
    auto cover = std::ranges::find(m_covers, node, [](const Cover& one) { return one.node.get(); });
    if (cover == m_covers.end()) cover = m_covers.insert(cover, {node});
    // Each cover has its own count, and all must reach 20: if a popup opens 15 seconds after a
    // page, the bar returns after 35.
    cover->seconds += seconds;
    waits |= cover->seconds < kPatience;
  }
  // update applies the result only afterwards, so visible() still tells the previous state, and
  // the bar is raised just when it reappears.
  if (!waits && !covers.empty() && !m_bar->visible()) WindowsManager::moveToFront(m_bar.node());
  return !waits;
}

}  // namespace plorx
