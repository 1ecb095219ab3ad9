#include "drive/Play.h"

#include <stdlib.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <optional>

#include "drive/Driver.h"
#include "drive/Outside.h"
#include "engine/base/Guard.h"
#include "engine/scene/Scene.h"
#include "features/Features.h"
#include "gallery/Screens.h"
#include "platform/Clocks.h"
#include "platform/Drawing.h"
#include "platform/Files.h"
#include "runtime/Log.h"
#include "startup/Client.h"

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

// One device with the client on it. Its clock is turned by hand, and stands still while an answer
// is on its way.
class Play::Phone {
 public:
  Phone(const Platform::Setup& setup, const std::string& cfgserver, std::string& log)
      : m_client(setup),
        m_drawing(m_client.director, *m_client.platform.files, nullptr),
        m_outside(m_client.platform),
        driver(
            m_client.director, [this] { frame(); }, [&log] { return log; }) {
    auto clocks = std::make_unique<HandClocks>(m_client.platform.clocks->wall());
    m_clocks = clocks.get();
    m_client.platform.clocks = std::move(clocks);
    m_client.scripts.keep<Log>(true, [&log](std::string_view line) { log.append(line) += "\n"; });
    addFeatures();
    m_client.start(cfgserver);
    m_errors.emplace([this](const std::string& message) { m_reported += message + "\n"; });
  }

 private:
  void frame() {
    m_outside.wait(2s);
    m_clocks->advance(Director::kFrameInterval);
    m_client.step(Director::kFrameInterval);
    if (!m_reported.empty()) throw ScriptError("the client reports " + m_reported);
  }

  Client m_client;
  Drawing m_drawing;
  HandClocks* m_clocks;
  Outside m_outside;
  std::optional<ErrorTrap> m_errors;  // in place of the client's own
  std::string m_reported;

 public:
  Driver driver;
};

Play::Play(Options options)
    : m_options(std::move(options)),
      m_url("http://" + m_options.server),
      m_folder(std::make_unique<Folder>(m_options.data)) {
  if (m_options.server.empty()) {
    m_players = std::make_unique<Folder>(m_options.players);
    startServer();
  }
  restart("");
}

Play::~Play() = default;

void Play::play(std::string_view road, const std::string& name) {
  playRoad(road, name, [this](const Step& step) { play(step); });
}

void Play::play(const Step& step) {
  std::string rest = step.rest;
  const auto number = [&rest](int unsaid) {
    const std::string word = takeWord(rest);
    return word.empty() ? unsaid : std::stoi(word);
  };
  if (step.verb == "road") {
    playOther(rest);
  } else if (step.verb == "restart") {
    restart(rest);
  } else if (step.verb == "gallery") {
    openGallery();
  } else if (step.verb == "refuse") {
    const int id = number(0), code = number(1);
    ownServer().refuse(id, code, number(1));
  } else if (step.verb == "ignore") {
    const int id = number(0);
    ownServer().ignore(id, number(1));
  } else if (step.verb == "server" && rest == "stop") {
    stopServer();
  } else if (step.verb == "server" && rest == "start") {
    startServer();
  } else if (!rest.empty() && (step.verb == "shot" || step.verb == "tree" || step.verb == "log")) {
    const std::string file = (std::filesystem::path(m_options.output) / rest).string();
    m_phone->driver.play({step.line, step.verb, file});
  } else {
    m_phone->driver.play(step);
  }
}

void Play::playOther(const std::string& name) {
  const std::string path = "tests/roads/" + name + ".road";
  std::ifstream file(m_options.source + "/" + path);
  if (!file) throw ScriptError("there is no " + path);
  play(std::string(std::istreambuf_iterator<char>(file), {}), path);
}

void Play::restart(const std::string& device) {
  m_phone.reset();
  const std::string folder = m_folder->path() + (device.empty() ? "" : "/" + device);
  m_phone = std::make_unique<Phone>(
      Platform::Setup{.installed = m_options.source, .writable = folder}, m_url, m_log);
}

void Play::openGallery() {
  Platform::current().files->searchFirst(m_options.source + "/tools/gallery/");
  for (const gallery::Sample& sample : gallery::samples()) {
    gallery::open(sample);
    play("wait 0.25\nshot screen-" + sample.name + ".png", sample.name);
  }
}

void Play::startServer() {
  if (!m_players || m_server) throw ScriptError("there is no stopped server of the road's own");
  m_server = std::make_unique<devserver::DevServer>(
      devserver::DevServer::Options{.port = m_port,
                                    .installed = m_options.source,
                                    .answers = m_options.source + "/tools/devserver/answers",
                                    .players = m_players->path(),
                                    .updates = {}});
  m_port = m_server->port();
  m_url = m_server->url();
}

void Play::stopServer() {
  ownServer();
  m_earlierRequests = requests();
  m_server.reset();
}

std::vector<devserver::DevServer::Request> Play::requests() const {
  std::vector<devserver::DevServer::Request> all = m_earlierRequests;
  if (m_server) std::ranges::copy(m_server->log(), std::back_inserter(all));
  return all;
}

devserver::DevServer& Play::ownServer() {
  if (!m_server) throw ScriptError("only a running server of the road's own does that");
  return *m_server;
}

std::string Play::tree() const { return m_phone->driver.tree(); }

}  // namespace plorx::drive
