#include "devserver/Accounts.h"

#include <crypt.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <random>

#include "devserver/KeepFile.h"
#include "engine/base/Guard.h"

namespace plorx::devserver {
namespace {

using nlohmann::json;

std::string randomText(int length) {
  constexpr char kLetters[] = "abcdefghijklmnopqrstuvwxyz0123456789";
  std::random_device entropy;
  std::uniform_int_distribution<size_t> draw(0, sizeof kLetters - 2);
  std::string text;
  while (length-- > 0) text += kLetters[draw(entropy)];
  return text;
}

std::string hash(const std::string& password, const std::string& setting) {
  crypt_data data{};
  const char* result = ::crypt_r(password.c_str(), setting.c_str(), &data);
  return result ? result : "";
}

}  // namespace

Accounts::Accounts(std::string path) : m_path(std::move(path)) {
  std::ifstream file(m_path);
  if (m_path.empty() || !file) return;
  try {
    load(file);
  } catch (const json::exception& error) {
    beginAnew(error.what());
  }
}

void Accounts::load(std::istream& file) {
  const json saved = json::parse(file);
  m_lastGid = saved.at("last_gid");
  m_tokens = saved.at("tokens");
  m_channels = saved.at("channels");
  m_names = saved.at("names");
  for (const auto& [name, account] : saved.at("accounts").items()) {
    m_accounts[name] = {account.at("hash"), account.at("device_code")};
  }
}

// With a damaged file nobody could play any more. The roles lie in files of their own, and a
// guest's device code is enough to find his.
void Accounts::beginAnew(const std::string& why) {
  const std::string path = m_path, aside = path + ".damaged";
  std::filesystem::rename(path, aside);
  ErrorTrap::report("accounts begin anew, the old ones are in " + aside + ": " + why);
  *this = Accounts("");
  m_path = path;
  // Each role has taken an id.
  for (const auto& file :
       std::filesystem::directory_iterator(std::filesystem::path(path).parent_path())) {
    if (file.path().extension() == ".txt") ++m_lastGid;
  }
}

void Accounts::save() const {
  if (m_path.empty()) return;
  json accounts = json::object();
  for (const auto& [name, account] : m_accounts) {
    accounts[name] = {{"hash", account.hash}, {"device_code", account.deviceCode}};
  }
  const json all = {{"last_gid", m_lastGid},
                    {"tokens", m_tokens},
                    {"channels", m_channels},
                    {"names", m_names},
                    {"accounts", accounts}};
  keepFile(m_path, all.dump(1) + "\n");
}

std::string Accounts::login(const std::string& playerKey) {
  const std::string token = randomText(32);
  m_tokens[token] = playerKey;
  save();
  return token;
}

std::string Accounts::playerOf(const std::string& token) const {
  const auto found = m_tokens.find(token);
  return found == m_tokens.end() ? "" : found->second;
}

int Accounts::newGid() {
  ++m_lastGid;
  save();
  return m_lastGid;
}

bool Accounts::takeName(const std::string& roleName) {
  if (!m_names.insert(roleName).second) return false;
  save();
  return true;
}

bool Accounts::isBound(const std::string& deviceCode) const {
  return std::ranges::any_of(
      m_accounts, [&](const auto& entry) { return entry.second.deviceCode == deviceCode; });
}

void Accounts::bind(const std::string& account, const std::string& password,
                    const std::string& deviceCode) {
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
  std::string& deviceCode = m_channels[uid];
  if (deviceCode.empty()) {
    std::random_device entropy;
    deviceCode = std::to_string(entropy()) + std::to_string(entropy());
    save();
  }
  return deviceCode;
}

}  // namespace plorx::devserver
