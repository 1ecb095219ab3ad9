/*
 * Sends the chat requests, files the answers and keeps the player's settings for flying lines.
 * setAnsMsg sorts an answer by its opt into the world list, the guild list, the notices or the
 * time of the next world line. Lines of both channels also join one shared queue, from which they
 * fly. The settings are not held in members: each getter reads them from the role's user data, and
 * some write the usual value back when nothing is stored.
 */
#include "features/chat/ChatScriptData.h"

#include "msgchat.pb.h"
#include "net/MsgType.h"
#include "net/WrittenTexts.h"
#include "platform/Clocks.h"
#include "platform/Platform.h"
#include "player/NoticeMessage.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"
#include "runtime/SettingsText.h"
#include "runtime/Texts.h"
#include "runtime/Values.h"
#include "tables/GameData.h"
#include "tables/RoleStorage.h"
#include "tables/ServerClock.h"

namespace plorx {
namespace {

constexpr std::string_view kSize = "DanMuSize", kOpacity = "DanMuOpacity",
                           kSendType = "DanMuSendType", kFilter = "DanMuFilter",
                           kShown = "IsShowDanMu";

// A setting that nobody has made yet becomes the usual one.
int percentOf(std::string_view key, int usual) {
  const int64_t stored = getRoleUserDataIntByKey(key);
  if (stored > 0) return static_cast<int>(stored);
  setRoleUserDataIntByKey(key, usual);
  return usual;
}

void setPercent(std::string_view key, int percent) {
  // A stored 0 reads as "not set" in percentOf and would turn into the usual value, so a slider at
  // 0 is kept as 1.
  setRoleUserDataIntByKey(key, std::max(percent, 1));
}

// Stores the switches as a table with the number keys 1 to 4 and the values 1 or 0. getDanMuFilter
// reads the same layout, so the two must change together.
void storeFilter(const ChatScriptData::Filter& filter) {
  SettingsTable switches;
  for (size_t i = 0; i < filter.size(); ++i) {
    switches[static_cast<double>(i + 1)] = filter[i] ? 1.0 : 0.0;
  }
  setRoleUserDataStringByKey(kFilter, serialize(switches));
}

}  // namespace

// Writes to the role's user data, so a choice to hide the lines does not outlast this object.
ChatScriptData::ChatScriptData() { setIsShowDanMu(true); }
ChatScriptData::~ChatScriptData() = default;

ChatScriptData& ChatScriptData::getInstance() { return ScriptMgr::current().get<ChatScriptData>(); }

// --- requests ---

void ChatScriptData::sendMsg(const MsgReqChat& message, const Reply& reply) {
  request(msgType_Chat, message, reply);
}

void ChatScriptData::loadNotices(const Reply& reply) {
  sendMsg(roleRequest<MsgReqChat>(TYPE_loadSystemNotice), reply);
}

void ChatScriptData::sendLine(Channel channel, const std::string& text, const Reply& reply) {
  MsgReqChat message =
      roleRequest<MsgReqChat>(channel == GUILD ? TYPE_sendFaiyauChat : TYPE_sendWorldChat);
  // The display travels with the line; append reads it back from msg_type when lines arrive.
  message.set_msg_type(getDanMuSendType());
  message.set_content(text);
  sendMsg(message, reply);
}

std::string ChatScriptData::whyNotSend(std::string_view text) {
  const size_t length = utfstrlen(text);
  if (length == 0) return txt("txt_shu_ru_nei_rong_not_null");
  // A text of exactly the permitted length still goes out.
  return length <= kChatLine.letters ? "" : txt("txt_zi_shu_chao_guo");
}

int64_t ChatScriptData::secondsToWorldChat() const {
  return std::max<int64_t>(0, m_nextWorldChat - ServerClock::getInstance().getNowTime());
}

// --- answers ---

void ChatScriptData::setAnsMsg(const MsgAnsChat& answer) {
  // Lines are added to what is there, while notices replace the whole list. The answer to a world
  // line of the player's own only moves the waiting time and adds no line.
  switch (answer.opt()) {
    case TYPE_loadWorldChat:
    case TYPE_loadAllWorldChat:
      append(m_world, answer.text_list().text_info());
      break;
    case TYPE_sendWorldChat:
      m_nextWorldChat = answer.chat_info().next_chat_time();
      break;
    case TYPE_loadSystemNotice:
      m_notices.assign(answer.notice_list().begin(), answer.notice_list().end());
      break;
    case TYPE_loadFaiyauChat:
      append(m_guild, answer.fairyau_list().text_info());
      break;
    default:
      break;
  }
}

std::vector<std::string> ChatScriptData::getNoticeLines() const {
  std::vector<std::string> lines;
  for (auto notice = m_notices.rbegin(); notice != m_notices.rend(); ++notice) {
    // A notice that yields no text is left out, so there may be fewer lines than notices.
    auto line = noticeChatText(GameData::getInstance(), readNotice(*notice));
    if (line) lines.push_back(std::move(*line));
  }
  return lines;
}

// Files each line twice: in the list of its channel and, with its words copied, in the queue. A
// line that has dropped out of the list can therefore still fly.
template <class Units>
void ChatScriptData::append(Lines& lines, const Units& units) {
  for (const MsgCtTextUnit& line : units) {
    // Makes room before adding, so the 31st line pushes out the first. Pointers to a dropped line,
    // such as those in a ChatDay, die with it.
    if (lines.size() >= DanMuDefaultCount) lines.pop_front();
    lines.push_back(line);
    m_queue.push_back({line.author_name() + "：" + line.content(), line.type(), line.msg_type(),
                       line.author_gid() == GameRole::getRole().gid,
                       Platform::current().clocks->monotonic()});
  }
}

// --- settings ---

ChatScriptData::FontSize ChatScriptData::getDanMuFontSize() const {
  constexpr int kUsualSize = 24, kUsualPercent = 33;
  if (getRoleUserDataIntByKey(kSize) <= 0) {
    return {kUsualSize, percentOf(kSize, kUsualPercent)};
  }
  // From half the usual size to twice that size.
  const int percent = percentOf(kSize, kUsualPercent);
  // 1 per cent gives (36 + 1200) / 100 = 12 and 100 per cent gives 48. The division drops the
  // fraction: 50 per cent is exactly 30, 51 is 30 as well.
  return {(percent * 36 + 1200) / 100, percent};
}

void ChatScriptData::setDanMuFontSize(int percent) { setPercent(kSize, percent); }
int ChatScriptData::getDanMuFontOpacity() const { return percentOf(kOpacity, 100); }
void ChatScriptData::setDanMuFontOpacity(int percent) { setPercent(kOpacity, percent); }

// Stored the other way round: 0, which is also what nobody has set, scrolls.
ChatScriptData::Display ChatScriptData::getDanMuSendType() const {
  return getRoleUserDataIntByKey(kSendType) == 0 ? SCROLLING : TOP;
}

void ChatScriptData::setDanMuSendType(Display display) {
  setRoleUserDataIntByKey(kSendType, display == TOP ? 1 : 0);
}

ChatScriptData::Filter ChatScriptData::getDanMuFilter() const {
  const std::optional<SettingsValue> stored = unserialize(getRoleUserDataStringByKey(kFilter));
  const SettingsTable* switches = stored ? std::get_if<SettingsTable>(&*stored) : nullptr;
  Filter filter{true, true, true, true};
  // Text that is missing or does not hold a table counts as no choice: all four switches are on,
  // and that is stored at once.
  if (!switches) {
    storeFilter(filter);
    return filter;
  }
  for (size_t i = 0; i < filter.size(); ++i) {
    const auto found = switches->find(static_cast<double>(i + 1));
    // Once a table exists, a switch that is missing from it is off, and so is one with a value
    // other than the number 1.
    filter[i] = found != switches->end() && found->second == SettingsValue(1.0);
  }
  return filter;
}

void ChatScriptData::setDanMuFilter(const Filter& filter) { storeFilter(filter); }

bool ChatScriptData::getIsShowDanMu() const { return getRoleUserDataIntByKey(kShown) != 0; }
void ChatScriptData::setIsShowDanMu(bool shown) { setRoleUserDataIntByKey(kShown, shown ? 1 : 0); }

}  // namespace plorx
