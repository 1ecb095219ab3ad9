#include "features/chat/ChatDanMuLayer.h"

#include <algorithm>

#include "engine/controls/Text.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "features/chat/ChatRules.h"
#include "msgchat.pb.h"
#include "ui/ClearView.h"

namespace plorx {
namespace {

constexpr const char* kName = "ChatDanMuLayer";
constexpr size_t kNoRoom = SIZE_MAX;
constexpr double kBetweenLines = 0.2, kStanding = 3, kCrossing = 5;

std::string wordsOf(const MsgCtTextUnit& line) {
  std::string words = line.author_name() + "：" + line.content();
  std::ranges::replace(words, '\n', ' ');
  return words;
}

}  // namespace

void ChatDanMuLayer::create() {
  Node& overlay = Director::get().overlay();
  if (!overlay.getChildByName(kName)) overlay.addChild(make<ChatDanMuLayer>());
}

ChatDanMuLayer::ChatDanMuLayer()
    : Window("1chat/sj_danmu_4"),
      m_rollLanes(ui.all("node_roll_place_")),
      m_topLanes(ui.all("node_top_place_")) {
  setName(kName);
  ui.every("sight", 0, [this] { setVisible(!isKeptClear()); });
  ui.every("lines", kBetweenLines, [this] { showNext(); });
  ui.every("settings", 1, [this] { refresh(); });
  refresh();
}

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

void ChatDanMuLayer::showNext() {
  ChatScriptData::Lines& queue = ChatScriptData::getInstance().getDanMuQueue();
  if (!isShowDanmu || !visible() || queue.empty()) return;
  const MsgCtTextUnit& line = queue.front();
  if (!passesFilter(filterList, line.type(), line.msg_type()) || launch(line)) queue.pop_front();
}

bool ChatDanMuLayer::launch(const MsgCtTextUnit& line) {
  using namespace action;
  const bool top = line.msg_type() == ChatScriptData::TOP;
  const View sample = ui["node_item"];
  Text& label = sample["label_content"].as<Text>();
  label.setFontSize(static_cast<float>(fontSize));
  label.setText(wordsOf(line));
  label.setColor(colorOfChannel(line.type()));
  label.setOpacity(255 * fontOpacity / 100);
  label.setAnchor({top ? 0.5f : 0, 0.5f});

  const float screen = ui->contentSize().width, width = label.contentSize().width;
  label.setScale(top && width > screen ? screen / width : 1);
  const std::vector<View>& lanes = top ? m_topLanes : m_rollLanes;
  std::vector<size_t> loads;
  for (const View& lane : lanes) {
    loads.push_back(top || hasRoom(lane, width) ? lane->children().size() : kNoRoom);
  }
  const size_t chosen = chooseLane(loads);
  if (loads[chosen] == kNoRoom) return false;
  lanes[chosen].addItem(sample)->runAction(
      sequence({top ? fadeIn(kStanding) : moveBy(kCrossing, {-screen - width, 0}), removeSelf()}));
  return true;
}

// Long lines are faster than short ones, and may not catch up with them either.
bool ChatDanMuLayer::hasRoom(const View& lane, float width) const {
  const float screen = ui->contentSize().width, row = lane->position().y;
  for (const View& other : m_rollLanes) {
    if (std::abs(other->position().y - row) >= static_cast<float>(fontSize)) continue;
    for (const Ref<Node>& item : other->children()) {
      const float length = View(*item)["label_content"]->contentSize().width;
      const float flown = -item->position().x, left = 1 - flown / (screen + length);
      if (flown < length || left * (screen + width) > screen) return false;
    }
  }
  return true;
}

}  // namespace plorx
