#pragma once

#include <array>
#include <cstdint>
#include <list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsChat;
class MsgCtTextUnit;
class MsgNoticeData;
class MsgReqChat;

namespace plorx {

// What players write in the world and in the guild, the list of system notices, and the lines that
// wait to fly over the screen (DanMu), with the player's settings for them.
class ChatScriptData : public Owner {
 public:
  enum Opt {
    TYPE_loadWorldChat = 1,
    TYPE_sendWorldChat,
    TYPE_loadSystemNotice,
    TYPE_loadAllWorldChat,
    TYPE_sendFaiyauChat,
    TYPE_loadFaiyauChat,
  };
  enum Channel { WORLD, GUILD };
  enum Display { TOP, SCROLLING };  // how a line is shown
  static constexpr int DanMuDefaultCount = 30;

  using Lines = std::list<MsgCtTextUnit>;  // the oldest first

  ChatScriptData();
  ~ChatScriptData() override;
  static ChatScriptData& getInstance();

  void sendMsg(const MsgReqChat& message, const Reply& reply = {});
  void loadNotices(const Reply& reply = {});
  void sendLine(Channel channel, const std::string& text, const Reply& reply = {});
  // Why not, as a text for the player; empty when the line may go out.
  static std::string whyNotSend(std::string_view text);
  Channel sendChannel = WORLD;  // kept from one chat bar to the next
  // Until the player may write to the world again.
  int64_t secondsToWorldChat() const;

  // The server sends lines unasked, the player's own among them.
  void setAnsMsg(const MsgAnsChat& answer);
  const Lines& getWorldChatList() const { return m_world; }
  const Lines& getFairyauChatList() const { return m_guild; }
  const std::vector<MsgNoticeData>& getNoticeList() const { return m_notices; }
  // The system notices as plain lines, the newest first.
  std::vector<std::string> getNoticeLines() const;

  // --- lines over the screen ---
  // One that waits to fly.
  struct Flyer {
    std::string words;
    int channel, display;
    bool own;        // the player's
    double arrived;  // by the device's steady clock
  };
  std::list<Flyer>& getDanMuQueue() { return m_queue; }
  bool isShowDanmu = true;  // now; the settings below keep what the player chose

  // Settings of the role. Sizes and opacities are per cent, from 1 to 100.
  struct FontSize {
    int size, percent;
  };
  FontSize getDanMuFontSize() const;
  void setDanMuFontSize(int percent);
  int getDanMuFontOpacity() const;
  void setDanMuFontOpacity(int percent);
  Display getDanMuSendType() const;
  void setDanMuSendType(Display display);
  // Whether to show top lines, scrolling lines, world lines and guild lines.
  using Filter = std::array<bool, 4>;
  Filter getDanMuFilter() const;
  void setDanMuFilter(const Filter& filter);
  bool getIsShowDanMu() const;
  void setIsShowDanMu(bool shown);

 private:
  template <class Units>
  void append(Lines& lines, const Units& units);

  Lines m_world, m_guild;
  std::list<Flyer> m_queue;
  std::vector<MsgNoticeData> m_notices;
  int64_t m_nextWorldChat = 0;  // server time
};

}  // namespace plorx
