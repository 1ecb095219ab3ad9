#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "devserver/Accounts.h"
#include "devserver/AnswerFiles.h"
#include "devserver/DevServer.h"
#include "devserver/PlayersFolder.h"
#include "devserver/Pushes.h"
#include "devserver/Rules.h"
#include "tables/GameTables.h"
#include "tables/StageMaps.h"
#include "tables/TableCache.h"

class PBMsgHead;

namespace plorx {
struct MessageFamily;
}

namespace plorx::devserver {

class Crowd;
class Player;

// The two game servers. The client proposes the one with the higher number.
enum Zone { kVeteransZone = 1, kNewZone = 2 };

// All that the server knows, and what it answers to a package. One thread at a time.
class World {
 public:
  // A player's number: the id of his next request that needs no rule.
  static constexpr const char* kAccepted = "accepted";

  using Send = std::function<void(const PBMsgHead& head, const std::string& body)>;

  explicit World(const DevServer::Options& options);
  ~World();

  // Answers one request with one package or several. Returns who asked, if he is logged in.
  Player* answer(int zone, const PBMsgHead& head, const std::string& body, const Send& send);
  // The request got lost on its way. A repeat of it is none of an earlier, equal one.
  void lose(const PBMsgHead& head, const std::string& body);
  // Does something to a player who has not asked, and sends what follows from it. A refusal is an
  // error.
  void act(int zone, Player& player, const std::function<void(Visit&)>& action, const Send& send);
  // Within that: the answer to a request that he has not sent. Nothing where he would be refused.
  void tell(Visit& visit, const MessageFamily& family, const google::protobuf::Message& request);

  int now() const;
  bool skipsTutorial() const { return m_skipsTutorial && m_skipsTutorial(); }
  bool lively() const { return m_lively; }
  AnswerFiles& files() { return m_files; }
  const Rules& rules() const { return m_rules; }
  // The same tables that the client reads.
  GameTables& tables() { return m_tables; }
  const StageMaps& stages() const { return m_stages; }
  const Crowd& crowd();
  Accounts& accounts() { return m_accounts; }
  // A device has one in each zone. For a code that is none, nobody: his key is empty.
  Player& player(const std::string& deviceCode, int zone);
  // His role has been set aside since the server began.
  bool isDamaged(const std::string& key) const { return m_damaged.contains(key); }
  // By the role of any player, as it is called now.
  bool isNameTaken(const std::string& roleName);

 private:
  Player& playerOfKey(const std::string& key);
  void carryOut(Visit& visit, const std::function<std::vector<Pushes::Said>()>& rule,
                const PBMsgHead& head, const std::string& request, const Send& send);

  PlayersFolder m_folder;
  std::function<int64_t()> m_clock;
  std::function<bool()> m_skipsTutorial;
  bool m_lively;
  TableCache m_cache;
  GameTables m_tables;
  StageMaps m_stages;
  Accounts m_accounts;
  AnswerFiles m_files;
  Rules m_rules;
  std::unique_ptr<Crowd> m_crowd;
  std::map<std::string, std::unique_ptr<Player>> m_players;  // by key
  std::set<std::string> m_damaged;                           // keys
};

}  // namespace plorx::devserver
