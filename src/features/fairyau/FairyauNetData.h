#pragma once

#include "engine/base/Ref.h"
#include "net/Request.h"

namespace plorx {

// Custom event: the server has refused because the player is in no guild any more, or has one by
// now. Whoever shows the guild asks for it anew.
inline constexpr const char* kMembershipEvent = "guildMembership";
// Custom event: a screen of the guild has found that he has none. Popups that are about a guild
// close.
inline constexpr const char* kLeftGuildEvent = "leftGuild";

// The road of all guild requests.
class FairyauNetData : public Owner {
 public:
  FairyauNetData();
  static FairyauNetData& getInstance();

  // Whether the territory war repeats its fights by itself.
  void setGuaJiState(bool on) { m_auto_battle = on; }
  bool isGuaJiState() const { return m_auto_battle; }
  // An answer is overdue while nobody watches: requests are then dropped, and nobody waits.
  bool isStuck() const { return m_auto_battle && !m_net_enable; }

  void msgReq(int id, const google::protobuf::Message& message, const Reply& reply = {});

  void net_state_error() { m_net_enable = false; }
  void net_state_ok() { m_net_enable = true; }

 private:
  bool m_auto_battle = false;
  bool m_net_enable = true;
};

}  // namespace plorx
