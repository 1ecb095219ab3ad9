#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace plorx::devserver {

// Who is who: logins, accounts bound to device codes, role ids. Kept in one file, so that a server
// that is started again goes on with its players.
class Accounts {
 public:
  // Throws a std::system_error when the file is there and cannot be read.
  explicit Accounts(const std::string& path);

  // A new token for later requests of this player. His last few stay good.
  std::string login(const std::string& playerKey);
  // "" for an unknown one.
  std::string playerOf(const std::string& token) const;
  int newGid();
  // Somebody has this one, whatever the file says.
  void noteGid(int gid) { m_lastGid = std::max(m_lastGid, gid); }

  bool isBound(const std::string& deviceCode) const;
  bool hasAccount(const std::string& account) const { return m_accounts.contains(account); }
  void bind(const std::string& account, const std::string& password, const std::string& deviceCode);
  // The bound device code; "" for a wrong password.
  std::string deviceOf(const std::string& account, const std::string& password) const;
  // The device code that belongs to a player of a store channel.
  std::string deviceOfChannel(const std::string& uid);

 private:
  struct Account {
    std::string hash, deviceCode;
  };
  void load(const std::string& text);
  void save() const;

  std::string m_path;
  int m_lastGid = 10000;
  std::vector<std::pair<std::string, std::string>> m_tokens;  // with players' keys, the last behind
  std::map<std::string, std::string> m_channels;              // to device codes
  std::map<std::string, Account> m_accounts;
};

}  // namespace plorx::devserver
