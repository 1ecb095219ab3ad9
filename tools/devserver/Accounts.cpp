/*
 * Holds logins, bound accounts, channel players and the last role id in memory and mirrors them in
 * a JSON file and its copy. The constructor takes the first of the two that exists and can be
 * parsed. After that login, newGid, bind and a new channel player each end in save, which writes
 * everything to both files, while the lookups use memory alone. A number raised by noteGid reaches
 * the files only with the next save.
 */
#include "devserver/Accounts.h"

#include <crypt.h>

#include <algorithm>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <random>

#include "devserver/KeepFile.h"
#include "engine/base/Guard.h"

namespace plorx::devserver {
namespace {

using nlohmann::json;

// How many tokens a player keeps at once; one more login drops his oldest.
constexpr int kLogins = 10;

std::string randomText(int length) {
  constexpr char kLetters[] = "abcdefghijklmnopqrstuvwxyz0123456789";
  std::random_device entropy;
  // sizeof counts the closing zero and the upper bound is itself drawn, so the last index is 37 -
  // 2 = 35, the "9".
  std::uniform_int_distribution<size_t> draw(0, sizeof kLetters - 2);
  std::string text;
  while (length-- > 0) text += kLetters[draw(entropy)];
  return text;
}

// The setting holds the method and the salt. A finished hash begins with both and so can serve as
// the setting again, which deviceOf relies on.
std::string hash(const std::string& password, const std::string& setting) {
  crypt_data data{};
  const char* result = ::crypt_r(password.c_str(), setting.c_str(), &data);
  return result ? result : "";
}

// The file and its copy: who has bound his account would find his role by nothing else.
std::vector<std::string> filesAt(const std::string& path) {
  // Without a path nothing is loaded or saved; the constructor uses such an object to reset
  // itself.
  if (path.empty()) return {};
  return {path, path + ".copy"};
}

}  // namespace

// Without either file the server goes on all the same: the roles lie in files of their own, and a
// guest's device code is enough to find his.
Accounts::Accounts(const std::string& path) {
  for (const std::string& name : filesAt(path)) {
    if (!std::filesystem::exists(name)) continue;
    const std::string text = readKept(name);
    try {
      // Fills the members one after another, so a failure can leave half of them set. The handler
      // therefore resets the whole object before the copy is tried.
      load(text);
      break;
    } catch (const json::exception& error) {
      *this = Accounts("");
      setAside(name, error.what());
    }
  }
  // Set only after the loop, as the reset in the handler would empty it.
  m_path = path;
}

void Accounts::load(const std::string& text) {
  const json saved = json::parse(text);
  m_lastGid = saved.at("last_gid");
  for (const auto& [key, token] : saved.at("tokens").items()) {
    // Older files name the player's key behind the token, in no order.
    if (token.is_string()) {
      m_tokens.emplace_back(key, token);
    } else {
      // Here each element is a pair of token and player's key, and the order of the array is the
      // order of the logins.
      m_tokens.push_back(token);
    }
  }
  m_channels = saved.at("channels");
  for (const auto& [name, account] : saved.at("accounts").items()) {
    m_accounts[name] = {account.at("hash"), account.at("device_code")};
  }
}

void Accounts::save() const {
  json accounts = json::object();
  for (const auto& [name, account] : m_accounts) {
    accounts[name] = {{"hash", account.hash}, {"device_code", account.deviceCode}};
  }
  const json all = {{"last_gid", m_lastGid},
                    {"tokens", m_tokens},
                    {"channels", m_channels},
                    {"accounts", accounts}};
  for (const std::string& name : filesAt(m_path)) {
    // What has failed is reported, and written with the next change.
    static_cast<void>(keepFile(name, all.dump(1) + "\n"));
  }
}

std::string Accounts::login(const std::string& playerKey) {
  const std::string token = randomText(32);
  const auto isHis = [&](const auto& login) { return login.second == playerKey; };
  // Makes room for the new token: with 10 held one goes, with 12 from a file three go, and 10
  // remain after the append. find_if meets the oldest first because new ones are added behind.
  for (auto logins = std::ranges::count_if(m_tokens, isHis); logins >= kLogins; --logins) {
    m_tokens.erase(std::ranges::find_if(m_tokens, isHis));
  }
  m_tokens.emplace_back(token, playerKey);
  save();
  return token;
}

std::string Accounts::playerOf(const std::string& token) const {
  const auto found =
      std::ranges::find(m_tokens, token, &std::pair<std::string, std::string>::first);
  return found == m_tokens.end() ? "" : found->second;
}

int Accounts::newGid() {
  // Raised and saved before it is handed out, so that a restart does not give the same id again.
  ++m_lastGid;
  save();
  return m_lastGid;
}

bool Accounts::isBound(const std::string& deviceCode) const {
  return std::ranges::any_of(
      m_accounts, [&](const auto& entry) { return entry.second.deviceCode == deviceCode; });
}

void Accounts::bind(const std::string& account, const std::string& password,
                    const std::string& deviceCode) {
  // "$6$" chooses SHA-512 in crypt, and the random text is the salt. An account of the same name
  // is replaced.
  m_accounts[account] = {hash(password, "$6$" + randomText(16)), deviceCode};
  save();
}

std::string Accounts::deviceOf(const std::string& account, const std::string& password) const {
  const auto found = m_accounts.find(account);
  if (found == m_accounts.end()) return {};
  const Account& known = found->second;
  return hash(password, known.hash) == known.hash ? known.deviceCode : "";
}

std::string Accounts::deviceOfChannel(const std::string& uid) {
  // An unknown uid gets an empty entry here, which is how the next line recognises a new player.
  // Later calls return the same code without saving.
  std::string& deviceCode = m_channels[uid];
  if (deviceCode.empty()) {
    std::random_device entropy;
    deviceCode = std::to_string(entropy()) + std::to_string(entropy());
    save();
  }
  return deviceCode;
}

}  // namespace plorx::devserver
