/*
 * Answers HTTP requests for the client's configuration and for update files out of two folders on
 * disk. isRequest() tells HTTP by its first bytes, isWhole() tells when head and body have come,
 * and answer() counts on both, as it cuts the request at fixed places. Files are read again for
 * each request, so a changed one is served without a restart.
 */
#include "devserver/WebFiles.h"

#include <algorithm>
#include <charconv>
#include <fstream>
#include <iterator>
#include <nlohmann/json.hpp>
#include <optional>

namespace plorx::devserver {
namespace {

constexpr std::string_view kHeadEnd = "\r\n\r\n";

std::string httpAnswer(std::string_view status, const std::string& body) {
  return "HTTP/1.1 " + std::string(status) +
         "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
         body;
}

// No value means that the file could not be opened; an empty file gives an empty string and is
// still served as an update.
std::optional<std::string> readFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) return std::nullopt;
  return std::string(std::istreambuf_iterator<char>(file), {});
}

// A plain file name; nothing that could lead out of the folder.
bool isName(std::string_view name) {
  return !name.empty() && name.front() != '.' && name.find('/') == name.npos;
}

}  // namespace

WebFiles::WebFiles(std::string installed, std::string updates, int port)
    : m_installed(std::move(installed)),
      m_updates(std::move(updates)),
      m_url("http://127.0.0.1:" + std::to_string(port)),
      m_port(port) {}

bool WebFiles::isRequest(std::string_view bytes) {
  // Both patterns are four bytes long, so fewer bytes than that give false.
  return bytes.starts_with("GET ") || bytes.starts_with("POST");
}

bool WebFiles::isWhole(std::string_view request) {
  const size_t end = request.find(kHeadEnd);
  if (end == request.npos) return false;
  constexpr std::string_view kLength = "Content-Length: ";
  const size_t length = request.find(kLength);
  size_t expected = 0;
  // A missing header gives npos, which is never below the end, and one that stands in the body
  // does not count either. With the head's end found at 60 and a length of 10, the request is
  // whole at 74 bytes.
  if (length < end) {
    std::from_chars(request.data() + length + kLength.size(), request.data() + end, expected);
  }
  return request.size() >= end + kHeadEnd.size() + expected;
}

std::string WebFiles::answer(std::string_view request) const {
  if (request.starts_with("POST")) return httpAnswer("200 OK", "");
  // Skips "GET " and stops at the next space. From "/plorxcfg/1/appcfg/a.json?x" the path loses
  // "?x" and the name is "a.json"; the folders between prefix and name are not looked at.
  const std::string_view url = request.substr(4, request.find(' ', 4) - 4);
  const std::string_view path = url.substr(0, url.find('?'));
  const std::string name(path.substr(path.rfind('/') + 1));
  if (path.starts_with("/plorxcfg/") && isName(name)) {
    const std::string text = configuration(name);
    // Empty text stands for a file that is not there and falls through to the 404.
    if (!text.empty()) return httpAnswer("200 OK", text);
  } else if (path.starts_with("/plorxkit/") && isName(name) && !m_updates.empty()) {
    if (const auto file = readFile(m_updates + "/" + name)) return httpAnswer("200 OK", *file);
  } else if (path.starts_with("/report")) {
    return httpAnswer("200 OK", "");
  }
  return httpAnswer("404 Not Found", "");
}

std::string WebFiles::configuration(const std::string& name) const {
  const auto text = readFile(m_installed + "/res/appcfg/" + name);
  if (!text) return {};
  // The other entries stay as the client's own file has them.
  auto conf = nlohmann::json::parse(*text);
  conf["cfgserver"] = m_url;
  conf["ip"] = "127.0.0.1";
  conf["port"] = m_port;
  conf["hotupdate_url"] = m_url;
  conf["log_url"] = m_url + "/report";
  return conf.dump(1);
}

}  // namespace plorx::devserver
