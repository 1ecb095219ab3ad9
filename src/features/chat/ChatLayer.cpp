/*
 * Shows the chat history on three tabs: world, guild and system notices. choose switches between
 * them; showLines rebuilds the list from ChatScriptData, while notices are loaded first and shown
 * when they arrive. Incoming chat only sets needUpdate, and a timer then redraws through addLines,
 * which keeps the reader's place. Row heights are measured on m_ruler before the table asks for
 * them.
 */
#include "features/chat/ChatLayer.h"

#include <ranges>

#include "features/chat/ChatPeopleLayer.h"
#include "features/chat/ChatRules.h"
#include "features/fairyau/FairyauData.h"
#include "msgchat.pb.h"
#include "net/MsgType.h"
#include "ui/ClearView.h"

namespace plorx {
namespace {

constexpr double kBetweenRedraws = 0.5;
constexpr int kPeopleZ = 200001;
const std::vector<std::string> kTabs{"button_type_1", "button_type_2", "button_type_3"};

std::string headingOf(const ChatDay& day, bool guild) {
  const std::string rule(21, '-');
  return fill("%s %02d%s%02d%s %s", rule, day.month, txt(guild ? "txt_copy_yue" : "txt_yue"),
              day.day, txt(guild ? "txt_copy_ri" : "txt_ri"), rule);
}

// Of the rows that follow the line.
float heightAfter(const MsgCtTextUnit& line, const std::vector<ChatEntry>& entries) {
  // Compared by content, because each redraw copies the lines into new objects and pointers would
  // never match. If the line has dropped out of the list, the heights of all rows are added up.
  const std::string known = line.SerializeAsString();
  float height = 0;
  for (const ChatEntry& entry : entries | std::views::reverse) {
    if (entry.line && entry.line->SerializeAsString() == known) break;
    height += entry.height;
  }
  return height;
}

}  // namespace

ChatLayer::ChatLayer(Callback<> ended)
    : Screen("1chat/sj_danmu_1"),
      m_ended(std::move(ended)),
      m_ruler(ui["chat_row"]->clone()),
      m_lines(TableView<ChatRow>::create(ui["ScrollView"], ui["chat_row"])),
      m_notices(TableView<NoticeRow>::create(ui["ScrollView_notices"], ui["notice_row"])) {
  keepClear(*this);
  bindClose("button_close", "关闭界面");
  ui.bindTabs(kTabs, kWorld, "聊天记录", [this](int tab) { return choose(tab); });
  m_lines->itemSizeCallback_ = [this](int row) {
    return Size{m_ruler.getContentSize().width,
                m_lines->entries()[static_cast<size_t>(row)].height};
  };
  m_lines->touchItemCallback_ = [this](ChatRow& row, int) {
    addChild(make<ChatPeopleLayer>(*row.entry().line), kPeopleZ);
  };
  // Only marked here, so a burst of messages costs one redraw.
  onPush({msgType_Chat}, [this] { needUpdate = true; });
  ui.every("redraw", kBetweenRedraws, [this] {
    if (m_lines->moving()) return;  // or the line under the finger would move away from it
    // On the notices tab the mark is simply cleared, as choose rebuilds the lines on the way back.
    if (std::exchange(needUpdate, false) && selectType != kSystem) addLines();
  });
  choose(kWorld);
}

void ChatLayer::onExit() {
  Screen::onExit();
  m_ended();
}

// Returns whether the tab was really changed: not for the current one, nor for the guild while the
// player has none.
bool ChatLayer::choose(int tab) {
  if (tab == selectType) return false;
  if (tab == kGuild && !FairyauData::getInstance().isMember()) {
    askForGuild();
    return false;
  }
  selectType = tab;
  if (tab != kSystem) {
    showLines();
    m_lines->jumpToBottom();
    return true;
  }
  ChatScriptData::getInstance().loadNotices(toShow([this] {
    // The answer may come after he has moved on to another tab.
    if (selectType == kSystem) showNotices();
  }));
  return true;
}

// He may have been accepted meanwhile.
void ChatLayer::askForGuild() {
  // Runs on the answer to a fresh request. If he is a member by now, the tab is marked and choose,
  // which refused before, lets him in.
  const auto told = [this] {
    const FairyauData& guilds = FairyauData::getInstance();
    if (!guilds.isMember()) return TipsHelper::createPopTipsView(guilds.whyNotEnter());
    ui.selectTab(kTabs, kGuild);
    choose(kGuild);
  };
  FairyauData::getInstance().reqFairyau(FairyauData::GET_INFO, onAnswer(told));
}

void ChatLayer::showLines() {
  ChatScriptData& chat = ChatScriptData::getInstance();
  const bool guild = selectType == kGuild;
  // What is read here need not fly by afterwards.
  std::erase_if(chat.getDanMuQueue(), [guild](const ChatScriptData::Flyer& line) {
    // The guild tab drops the guild's flying lines, the other one all the rest.
    return guild == (line.channel == ChatScriptData::GUILD);
  });
  std::vector<ChatEntry> entries;
  for (const ChatDay& day :
       groupByDay(guild ? chat.getFairyauChatList() : chat.getWorldChatList())) {
    entries.push_back(ChatRow::heading(headingOf(day, guild)));
    for (const MsgCtTextUnit* line : day.lines) entries.push_back(m_ruler.entryOf(*line));
  }
  m_lines->showItems(std::move(entries));
  showList(*m_lines);
}

// Only who is at the end follows; who reads earlier lines keeps them, while old ones fall away.
void ChatLayer::addLines() {
  const float below = -m_lines->offset().y;
  // Fetched before showLines replaces the entries; the shared pointer keeps the line alive through
  // the exchange.
  const auto last = m_lines->entries().empty() ? nullptr : m_lines->entries().back().line;
  showLines();
  const bool reads = last && below > m_ruler.getContentSize().height / 2;
  if (!reads) return m_lines->jumpToBottom();
  // Moves the view by what was added underneath: 200 from the end with two new rows of 92 becomes
  // 384 from the end, and the same lines stay in sight.
  m_lines->shiftTo({0, -below - heightAfter(*last, m_lines->entries())});
}

void ChatLayer::showNotices() {
  m_notices->showItems(ChatScriptData::getInstance().getNoticeLines());
  m_notices->jumpToTop();
  showList(*m_notices);
}

void ChatLayer::showList(const TableList& list) {
  m_lines->setVisible(&list == m_lines.get());
  m_notices->setVisible(&list == m_notices.get());
  ui["label_empty"].setVisible(list.rows() == 0);
}

}  // namespace plorx
