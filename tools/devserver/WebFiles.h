#pragma once

#include <string>
#include <string_view>

namespace plorx::devserver {

// The configuration and the update server: a few files over HTTP, one request a connection.
//   /plorxcfg/<version>/appcfg/<name>.json  the client's own file, with this server's addresses
//   /plorxkit/<folder>/<file>               versionlist.json and kits
// Anything that is sent (reports) is accepted and forgotten.
class WebFiles {
 public:
  WebFiles(std::string installed, std::string updates, int port);

  static bool isRequest(std::string_view bytes);
  static bool isWhole(std::string_view request);
  std::string answer(std::string_view request) const;

 private:
  std::string configuration(const std::string& name) const;

  std::string m_installed, m_updates, m_url;
  int m_port;
};

}  // namespace plorx::devserver
