#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <span>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"
#include "player/ItemData.h"
#include "player/MatrixData.h"
#include "player/TreasureData.h"
#include "tables/Notices.h"

namespace plorx {

class Node;

struct FriendRequest {
  int32_t target_gid = -1;
  std::string target_name;
  int apply_result = 0;
  std::span<const int32_t> id_list;
};

// Loads all of a player's data after his login and keeps it up to date. For that, and for whoever
// lies below the features, it sends requests of many families, whose answers go to their own data
// managers. Keeps the announcements that wait for the marquee.
class AnsDataManager : public Owner {
 public:
  static AnsDataManager& getInstance();

  // --- login ---
  bool isLogin = false;  // a login that the player asked for has been answered
  enum class LoginKind { Background, Player };
  // A background login is refused before the player's own.
  void userLogin(LoginKind kind);
  // Asks for all data at once and calls back when every awaited answer is there, or at the first
  // refused one: read the connection's result code.
  void readData(const Reply& reply);
  // What only opens with the team level, and the next chapter once it can be reached.
  void reqOptionalOpenData();
  bool needreqinstance() const;

  // A developer has switched the tutorial off.
  bool guideTag = false;

  // --- requests ---
  void reqTask(int opt, int task_id = -1, const Reply& reply = {});
  void reqMagic(TreasureData::Opt opt, int trump_id = -1, const Reply& reply = {});
  void reqIncome(int opt, const Reply& reply = {});
  void reqTeamLevel(int opt);
  void reqFriendship(int opt, int id = 0, const Reply& reply = {});
  void reqFriend(int opt, const FriendRequest& request = {}, const Reply& reply = {});
  // The item's parts travel only when none is 0.
  void reqKnaspack(ItemData::BagOpt opt, int item_id = 0, int item_type = 0, int item_num = 0,
                   const Reply& reply = {});
  void reqEquip(ItemData::EquipOpt opt, int sub_opt = -1, int equip_id = -1,
                const Reply& reply = {});
  void reqRank(int opt, const Reply& reply = {});
  void reqMatrixTeam(MatrixData::Opt opt);
  void reqActState();

  // --- prices of the last income answer ---
  int income_skill_cost = 0;   // premium currency for one purchase of skill points
  int income_skill_point = 0;  // what it gives

  // --- announcements ---
  // Also from scenes without a marquee: the player soon returns to one.
  bool keepsBroadcasts = false;
  void appendBroadcastContent(MarqueeEntry entry);
  // Takes the oldest that may be shown; those that are held back stay.
  std::optional<std::string> getFrontCanShowBroadcast();
  // The player has seen this card: its announcements may follow.
  void setTJYCBroadcastCanShowByHeroName(const std::string& heroName);
  int getBroadcastLength() const { return static_cast<int>(m_broadcast_content_queue.size()); }

  // The load's overlay leaves with the login scene, or by this when the player has to stay there.
  void hideInitialising();

 private:
  void showInitialising();
  // Asks again for what is else loaded once a login: with each new day, and after a break for what
  // was pushed into it.
  void keepUpToDate();
  void reqCaves();

  std::deque<MarqueeEntry> m_broadcast_content_queue;
  Weak<Node> m_initialising;
};

}  // namespace plorx
