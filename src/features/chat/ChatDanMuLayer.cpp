#include "features/chat/ChatDanMuLayer.h"

#include <algorithm>

#include "engine/controls/Text.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "features/chat/ChatRules.h"
#include "msgchat.pb.h"

namespace plorx {
namespace {

constexpr const char* kName = "ChatDanMuLayer";
constexpr double kBetweenLines = 0.2, kStanding = 3, kCrossing = 5;

std::string wordsOf(const MsgCtTextUnit& line) {
  std::string words = line.author_name() + "：" + line.content();
  std::ranges::replace(words, '\n', ' ');
  return words;
}

const View& emptiest(const std::vector<View>& lanes) {
  std::vector<size_t> loads;
  for (const View& lane : lanes) loads.push_back(lane->children().size());
  return lanes[chooseLane(loads)];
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
  if (!isShowDanmu || queue.empty()) return;
  const MsgCtTextUnit line = std::move(queue.front());
  queue.pop_front();
  if (passesFilter(filterList, line.type(), line.msg_type())) launch(line);
}

void ChatDanMuLayer::launch(const MsgCtTextUnit& line) {
  using namespace action;
  const bool top = line.msg_type() == ChatScriptData::TOP;
  const View item = emptiest(top ? m_topLanes : m_rollLanes).addItem(ui["node_item"]);
  Text& label = item["label_content"].as<Text>();
  label.setFontSize(static_cast<float>(fontSize));
  label.setText(wordsOf(line));
  label.setColor(colorOfChannel(line.type()));
  label.setOpacity(255 * fontOpacity / 100);
  label.setAnchor({top ? 0.5f : 0, 0.5f});

  const float screen = ui->contentSize().width, width = label.contentSize().width;
  if (top && width > screen) label.setScale(screen / width);
  item->runAction(
      sequence({top ? fadeIn(kStanding) : moveBy(kCrossing, {-screen - width, 0}), removeSelf()}));
}

}  // namespace plorx
