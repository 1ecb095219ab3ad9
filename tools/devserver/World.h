#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "devserver/Accounts.h"
#include "devserver/Answers.h"
#include "devserver/DevServer.h"
#include "tables/GameTables.h"
#include "tables/StageMaps.h"
#include "tables/TableCache.h"

class PBMsgHead;

namespace plorx::devserver {

class Player;

// All that the server knows, and what it answers to a package. One thread at a time.
class World {
 public:
  using Send = std::function<void(const PBMsgHead& head, const std::string& body)>;

  explicit World(const DevServer::Options& options);
  ~World();

  void setPort(int port) { m_answers.files().setPort(port); }
  // Answers one request with one package or several.
  void answer(const PBMsgHead& head, const std::string& body, const Send& send);

  const AnswerFiles& files() { return m_answers.files(); }
  // The same tables that the client reads.
  GameTables& tables() { return m_tables; }
  const StageMaps& stages() const { return m_stages; }
  Accounts& accounts() { return m_accounts; }
  // An error for a code that is none.
  Player& player(const std::string& deviceCode);

 private:
  std::string m_folder;
  TableCache m_cache;
  GameTables m_tables;
  StageMaps m_stages;
  Accounts m_accounts;
  Answers m_answers;
  std::map<std::string, std::unique_ptr<Player>> m_players;  // by device code
};

}  // namespace plorx::devserver
