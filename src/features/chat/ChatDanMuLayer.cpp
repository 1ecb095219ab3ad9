/*
 * Takes chat lines from the queue in ChatScriptData and lets them cross the screen or stand at its
 * top. Timers check whether the layer may be seen, launch at most one line per tick and copy the
 * settings once a second. showNext picks and filters a line, and launch gives it a lane by the
 * counts from inTheWay. A line that finds no room stays in the queue for a later tick.
 */
#include "features/chat/ChatDanMuLayer.h"

#include <algorithm>

#include "engine/controls/Text.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "features/chat/ChatRules.h"
#include "platform/Clocks.h"
#include "platform/Platform.h"
#include "ui/ClearView.h"
#include "ui/ScreenTools.h"

namespace plorx {
namespace {

constexpr const char* kName = "ChatDanMuLayer";
constexpr double kBetweenLines = 0.2, kStanding = 3, kCrossing = 5;
constexpr double kWaitForRoom = 3, kStale = 10;
// What is printed over a standing line stays there; a flying one is soon past.
constexpr size_t kStandingCounts = 10;

using Flyer = ChatScriptData::Flyer;

}  // namespace

void ChatDanMuLayer::create() {
  Node& overlay = Director::get().overlay();
  if (!overlay.getChildByName(kName)) overlay.addChild(make<ChatDanMuLayer>());
}

ChatDanMuLayer::ChatDanMuLayer()
    : Window("1chat/sj_danmu_4"),
      m_rollLanes(ui.all("node_roll_place_", 1)),
      m_topLanes(ui.all("node_top_place_", 1)) {
  // create() looks for this name to tell that the layer exists.
  setName(kName);
  ui.every("sight", 0, [this] { setVisible(!isKeptClear()); });
  ui.every("lines", kBetweenLines, [this] { showNext(); });
  ui.every("settings", 1, [this] { refresh(); });
  refresh();
}

// While comments are switched off, the queue is emptied on each call, so no backlog flies by
// later. Flying lines vanish at once; standing ones run out their time.
void ChatDanMuLayer::refresh() {
  ChatScriptData& chat = ChatScriptData::getInstance();
  fontSize = chat.getDanMuFontSize().size;
  fontOpacity = chat.getDanMuFontOpacity();
  filterList = chat.getDanMuFilter();
  isShowDanmu = chat.isShowDanmu;
  if (isShowDanmu) return;
  chat.getDanMuQueue().clear();
  for (const View& lane : m_rollLanes) lane->removeAllChildren();
}

// The player's own line comes first. What has waited for too long stands in the record.
void ChatDanMuLayer::showNext() {
  const double now = Platform::current().clocks->monotonic();
  auto& queue = ChatScriptData::getInstance().getDanMuQueue();
  // Done before the visibility check, so lines also expire while the layer is hidden.
  std::erase_if(queue, [now](const Flyer& line) { return now - line.arrived > kStale; });
  if (!isShowDanmu || !visible() || queue.empty()) return;
  auto next = std::ranges::find(queue, true, &Flyer::own);
  if (next == queue.end()) next = queue.begin();
  // The player's own line never waits. Another's that arrived at second 10 may be held back until
  // 13, then flies even if it runs into others.
  const bool mayWait = !next->own && now - next->arrived < kWaitForRoom;
  // A filtered line is dropped unseen; only a launch that has to wait keeps its line.
  if (!passesFilter(filterList, next->channel, next->display) || launch(*next, mayWait)) {
    queue.erase(next);
  }
}

bool ChatDanMuLayer::launch(const Flyer& line, bool mayWait) {
  using namespace action;
  const bool top = line.display == ChatScriptData::TOP;
  // The sample is filled first because its measured width decides the scale, the lane and the
  // distance to fly.
  const View sample = ui["node_item"];
  Text& label = sample["label_content"].as<Text>();
  label.setFontSize(static_cast<float>(fontSize));
  label.setText(line.words);
  label.setColor(colorOfChannel(line.channel));
  label.setOpacity(255 * fontOpacity / 100);
  label.setAnchor({top ? 0.5f : 0, 0.5f});

  const float screen = ui->contentSize().width, width = label.contentSize().width;
  label.setScale(top && width > screen ? screen / width : 1);
  const std::vector<View>& lanes = top ? m_topLanes : m_rollLanes;
  std::vector<size_t> loads;
  for (const View& lane : lanes) loads.push_back(inTheWay(lane, top, width));
  const size_t chosen = chooseLane(loads);
  if (loads[chosen] > 0 && mayWait) return false;
  // A flying line travels the screen plus its own width, so that its tail is out too before it is
  // removed.
  lanes[chosen].addItem(sample)->runAction(inRealTime(
      sequence({top ? fadeIn(kStanding) : moveBy(kCrossing, {-screen - width, 0}), removeSelf()})));
  return true;
}

size_t ChatDanMuLayer::inTheWay(const View& lane, bool top, float width) const {
  const float screen = ui->contentSize().width;
  // Lanes closer than one font size overlap: at 30 apart and size 36, the neighbour's lines count
  // as well.
  const auto isNear = [this, row = lane->position().y](const View& other) {
    return std::abs(other->position().y - row) < static_cast<float>(fontSize);
  };
  // Long lines are faster than short ones, and may not catch up with them either.
  const auto isHit = [screen, width](const Ref<Node>& item) {
    const float length = View(*item)["label_content"]->contentSize().width;
    // A line is hit if its tail has not come in yet, or if the new one would reach the far edge
    // before it is gone. On a screen of 1000, a line of 200 that has flown 300 has 0.75 of its
    // flight left; a new one of 200 covers 900 meanwhile and fits, one of 500 covers 1125 and does
    // not.
    const float flown = -item->position().x, left = 1 - flown / (screen + length);
    return flown < length || left * (screen + width) > screen;
  };
  size_t count = 0;
  for (const View& other : m_topLanes) {
    if (isNear(other)) count += kStandingCounts * other->children().size();
  }
  for (const View& other : m_rollLanes) {
    if (!isNear(other)) continue;
    // A standing line is in the way of everything on the row, a flying one only of those it would
    // meet.
    for (const Ref<Node>& item : other->children()) count += top || isHit(item);
  }
  return count;
}

}  // namespace plorx
