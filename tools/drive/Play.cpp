#include "drive/Play.h"

#include <stdlib.h>

#include <chrono>
#include <filesystem>

#include "devserver/DevServer.h"
#include "engine/Guard.h"
#include "platform/Clocks.h"
#include "platform/Drawing.h"
#include "runtime/Log.h"

namespace plorx::drive {

using namespace std::chrono_literals;

// The client's files: those of an earlier run, or a folder that ends with this one.
class Play::Folder {
 public:
  explicit Folder(std::string path) : m_path(std::move(path)) {
    if (!m_path.empty()) return;
    m_path = (std::filesystem::temp_directory_path() / "plorx-drive-XXXXXX").string();
    if (!::mkdtemp(m_path.data())) throw ScriptError("no temporary directory");
    m_temporary = true;
  }
  ~Folder() {
    std::error_code ignored;
    if (m_temporary) std::filesystem::remove_all(m_path, ignored);
  }
  const std::string& path() const { return m_path; }

 private:
  std::string m_path;
  bool m_temporary = false;
};

Play::Play(const Options& options)
    : m_folder(std::make_unique<Folder>(options.data)),
      m_server(options.server.empty()
                   ? std::make_unique<devserver::DevServer>(devserver::DevServer::Options{
                         .installed = options.source,
                         .answers = options.source + "/tools/devserver/answers",
                         .players = options.players,
                         .updates = {}})
                   : nullptr),
      m_client({.installed = options.source, .writable = m_folder->path()}),
      m_drawing(std::make_unique<Drawing>(m_client.director, *m_client.platform.files, nullptr)),
      m_outside(m_client.platform),
      m_driver(
          m_client.director, [this] { frame(); }, [this] { return m_log; }) {
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  auto clocks =
      std::make_unique<HandClocks>(std::chrono::duration_cast<std::chrono::seconds>(now).count());
  m_clocks = clocks.get();
  m_client.platform.clocks = std::move(clocks);
  m_client.scripts.keep<Log>(true, [this](std::string_view line) { m_log.append(line) += "\n"; });
  m_client.start(m_server ? m_server->url() : "http://" + options.server);
}

Play::~Play() = default;

void Play::frame() {
  m_outside.wait(2s);
  m_clocks->advance(Director::kFrameInterval);
  m_client.step(Director::kFrameInterval);
}

}  // namespace plorx::drive
