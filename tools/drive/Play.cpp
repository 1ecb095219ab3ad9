/*
 * Runs a road against a client and, unless an outer server is named, against a development server
 * of its own. The client lives in a phone that can be thrown away and built anew, while the
 * folders, the log and the server's clock belong to the play and outlast it. Steps act on the
 * phone through its driver and on the network through its outside. Server and device share one
 * time that moves only by frames and skips, which keeps a run repeatable.
 */
#include "drive/Play.h"

#include <fmt/format.h>
#include <stdlib.h>

#include <algorithm>
#include <filesystem>
#include <iterator>
#include <optional>

#include "devserver/Crowd.h"
#include "drive/Checks.h"
#include "drive/Driver.h"
#include "drive/Ears.h"
#include "drive/Outside.h"
#include "drive/Road.h"
#include "drive/Sheet.h"
#include "drive/Steps.h"
#include "engine/draw/SoftRenderer.h"
#include "features/Features.h"
#include "net/CMessageHandlerManager.h"
#include "platform/Clocks.h"
#include "platform/Drawing.h"
#include "platform/Files.h"
#include "platform/Folders.h"
#include "platform/SdlImages.h"
#include "runtime/Log.h"
#include "runtime/update/HotKitMgr.h"
#include "startup/Client.h"
#include "tables/Random.h"

namespace plorx::drive {

// The client's files: those of an earlier run, or a folder that ends with this one.
class Play::Folder {
 public:
  // A given path is used and left in place. Otherwise `mkdtemp` writes the final name over the X's
  // in the string itself, which is why it gets the member's own buffer.
  explicit Folder(std::string path) : m_path(std::move(path)) {
    if (!m_path.empty()) return;
    m_path = (std::filesystem::temp_directory_path() / "plorx-drive-XXXXXX").string();
    if (!::mkdtemp(m_path.data())) throw ScriptError("no temporary directory");
    m_temporary = true;
  }
  ~Folder() {
    // The form with an error code is used because a destructor must not throw.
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
  // Clocks, log, random seed, features and sound are all set before the client starts, since it
  // may use them from its first moment.
  Phone(Play& play, const Platform::Setup& setup)
      : m_options(play.m_options),
        m_now(play.m_now),
        m_client(setup),
        m_drawing(m_client.director, *m_client.platform.files, m_options.renderer),
        outside(m_client.platform),
        driver(m_client.director, [this] { frame(); }) {
    auto clocks = std::make_unique<HandClocks>(m_now);
    m_clocks = clocks.get();
    m_client.platform.clocks = std::move(clocks);
    // The lines go into the play's log, which therefore survives a restart of the client.
    m_client.scripts.keep<Log>(
        m_options.logs, [&log = play.m_log](std::string_view line) { log.append(line) += "\n"; });
    m_client.scripts.keep<LooksRandom>().seed(m_now.load());
    addFeatures();
    // The build's sounds lie beside the program.
    if (m_options.mixes || !m_options.sound.empty()) {
      m_client.platform.files->searchFirst(programFolder());
    }
    if (m_options.mixes) {
      m_client.platform.sound = std::make_unique<MixerSound>(*m_client.platform.files, *m_clocks);
    }
    // If mixing is asked for as well, this one replaces the mixer set above.
    if (!m_options.sound.empty()) {
      auto ears = std::make_unique<Ears>(*m_client.platform.files, *m_clocks, m_options.sound);
      m_ears = ears.get();
      m_client.platform.sound = std::move(ears);
    }
    m_client.start(play.m_url);
    // What the update manager takes the blame for is left out. The rest is collected and thrown
    // later by `checkErrors`, not from within the client's call.
    m_errors.emplace([this](const std::string& message) {
      if (!HotKitMgr::getInstance().takesBlame(message)) m_reported += "\n  " + message;
    });
  }

  void advance(double seconds) {
    m_clocks->advance(seconds);
    // The server's time is the device's less its lead: with the device at 10000 and 3600 ahead,
    // the server has 6400.
    m_now = m_clocks->wall() - m_ahead;
  }
  void setDeviceClock(int64_t ahead) {
    // Turns by the difference to the present lead: from 100 to 300 it is 200. The server's time
    // stays as it was.
    m_clocks->turn(ahead - m_ahead);
    m_ahead = ahead;
  }

  // An answer that is under way arrives meanwhile, also a late one.
  void sleep(double seconds) {
    // Fetched before the clock moves, so an answer is stamped with the old time. One that is 2
    // seconds late at 10 is due at 12, and after a sleep of 60 seconds the next frame finds it
    // overdue.
    outside.deliver(m_clocks->monotonic());
    advance(seconds);
  }

  // The renderer stays, and with it all that has been painted for it.
  Bitmap picture() {
    if (!m_renderer) m_renderer.emplace();
    // Attached for the screenshot alone, so ordinary frames do not draw with it.
    m_client.director.setRenderer(&*m_renderer);
    Bitmap picture = m_client.director.screenshot();
    m_client.director.setRenderer(nullptr);
    return picture;
  }

  void checkErrors() {
    // The exchange empties the list, so an error is thrown once and does not spoil a later check.
    if (!m_reported.empty())
      throw ScriptError("the client reports" + std::exchange(m_reported, {}));
  }

 private:
  void frame() {
    // Waiting for the server is kept apart from the client's step, so that a stopwatch measures
    // the step alone.
    m_options.aside([this] { outside.deliver(m_clocks->monotonic()); });
    advance(Director::kFrameInterval);
    const auto step = [this] { m_client.step(Director::kFrameInterval); };
    m_options.stopwatch ? m_options.stopwatch(step) : step();
    if (m_ears) m_ears->keepPace();
    checkErrors();
  }

  const Options& m_options;
  std::atomic<int64_t>& m_now;
  std::optional<SoftRenderer> m_renderer;
  Client m_client;
  Drawing m_drawing;
  HandClocks* m_clocks;
  Ears* m_ears = nullptr;
  int64_t m_ahead = 0;                // so far it is ahead of the server's
  std::optional<ErrorTrap> m_errors;  // in place of the client's own
  std::string m_reported;

 public:
  // Declared after the client, whose parts they use, and so destroyed before it.
  Outside outside;
  Driver driver;
};

Play::Play(Options options)
    : m_options(std::move(options)),
      m_url("http://" + m_options.server),
      m_folder(std::make_unique<Folder>(m_options.data)) {
  if (m_options.sheet) m_sheet = std::make_unique<Sheet>(outputPath("."));
  // The server has to run before the first phone is made, because it provides the address with
  // which the client starts.
  if (m_options.server.empty()) {
    m_players = std::make_unique<Folder>(m_options.players);
    startServer();
  }
  restart("");
}

Play::~Play() {
  // An error while saving must not leave the destructor.
  if (m_sheet) guarded([this] { m_sheet->save(); });
}

void Play::play(std::string_view road, const std::string& name) {
  playSteps(road, name);
  // With its own server stopped, requests may stay without an answer, so the check at the end
  // would have no meaning.
  if (m_players && !m_server) return;  // a road may end in an outage
  try {
    checkNothingWaits();
  } catch (const ScriptError& error) {
    throw ScriptError(fmt::format("{}: at its end: {}", name, error.what()));
  }
}

void Play::playSteps(std::string_view road, const std::string& name) {
  playRoad(road, name, [this](const std::string& step, Words& words) {
    playStep(*this, step, words);
    // Checked after each step, so that an error is not put down to a later one.
    m_phone->checkErrors();
  });
}

// Plays the steps without the check at the end, which is left to the road that called it.
void Play::playOther(const std::string& name) {
  const std::string path = "tests/roads/" + name + ".road";
  playSteps(readFile(source() + "/" + path), path);
}

// What a screen asks for with the answer to its last request has its time, too.
void Play::checkNothingWaits() {
  // Held answers go first. The short wait then lets screens send what follows from them, before
  // the client is asked what it still awaits.
  driver().insist(60, [this] { return outside().holdsAnswers() ? "an answer is still late" : ""; });
  driver().wait(0.1);
  driver().insist(1, [this]() -> std::string {
    const std::vector<int> ids = CMessageHandlerManager::getInstance().awaited();
    if (!ids.empty()) return fmt::format("the client waits for answer {}", fmt::join(ids, ", "));
    if (!driver().waitsForServer()) return "";
    return fmt::format("the waiting layer is up; the last request was {}", outside().sent().back());
  });
}

void Play::setDeviceClock(int64_t ahead) { m_phone->setDeviceClock(ahead); }

Driver& Play::driver() { return m_phone->driver; }
Outside& Play::outside() { return m_phone->outside; }

void Play::restart(const std::string& device) {
  // Closing the connection waits until the server has carried out what it was sent, so the next
  // client finds it done.
  if (m_phone) outside().setServerAway(true);
  // The old phone must be gone before the new one is built; the assignment alone would let both
  // exist for a while.
  m_phone.reset();
  // Without a device name the same files serve again, as when a player reopens the client. A name
  // gives a folder of its own below them.
  const std::string folder = m_folder->path() + (device.empty() ? "" : "/" + device);
  m_phone =
      std::make_unique<Phone>(*this, Platform::Setup{.installed = source(), .writable = folder});
  // A client that is restarted during an outage must not find the server either.
  outside().setServerAway(m_players && !m_server);
}

void Play::skipTime(double seconds) {
  m_phone->sleep(seconds);
  driver().acted();
}

void Play::startServer() {
  if (!m_players || m_server) throw ScriptError("there is no stopped server of the road's own");
  // Its clock is the play's, so skipped time passes for the server, too. The port is kept for the
  // next start, so that a client still running after an outage finds it at the same address.
  m_server = std::make_unique<devserver::DevServer>(
      devserver::DevServer::Options{.port = m_port,
                                    .installed = m_options.source,
                                    .answers = m_options.source + "/tools/devserver/answers",
                                    .players = m_players->path(),
                                    .updates = {},
                                    .clock = [this] { return m_now.load(); },
                                    .skipsTutorial = [this] { return !withTutorial; }});
  m_port = m_server->port();
  m_url = m_server->url();
  // The constructor starts the server before there is a phone.
  if (m_phone) outside().setServerAway(false);
}

// The client has asked for nothing here, so without `expectPushes` the next frame would not wait
// for what the server sends by itself.
void Play::tellServer(const std::function<void(devserver::DevServer&)>& tell) {
  driver().calm();
  m_options.aside([&] { tell(server()); });
  outside().expectPushes();
  driver().acted();
}

void Play::stopServer() {
  // Called for its exception alone when no server is running.
  server();
  // Has to come before the log is read, since closing lets the server finish the last requests.
  // The log in turn must be copied before the server goes.
  outside().setServerAway(true);
  m_earlierRequests = requests();
  m_server.reset();
}

// Oldest first, across all servers that the road has started and stopped.
std::vector<devserver::DevServer::Request> Play::requests() const {
  std::vector<devserver::DevServer::Request> all = m_earlierRequests;
  if (m_server) std::ranges::copy(m_server->log(), std::back_inserter(all));
  return all;
}

devserver::DevServer& Play::server() {
  if (!m_server) throw ScriptError("only a running server of the road's own does that");
  return *m_server;
}

void Play::shot(const std::string& file) {
  driver().calm();
  // Taken before the search, so the picture exists even when blemishes make the step fail. The
  // search runs without pictures, too.
  if (m_options.pictures) takePicture(file);
  // Texts typed on the road and the crowd's hard names may look odd without being the screen's
  // doing.
  Excuses excuses{.places = m_excused, .typed = driver().typed()};
  for (const char* name : devserver::Crowd::hardNames()) excuses.typed.push_back(name);
  const std::vector<std::string> blemishes = findBlemishes(driver().director(), excuses);
  if (!blemishes.empty()) throw Blemish(fmt::format("\n  {}", fmt::join(blemishes, "\n  ")));
}

void Play::takePicture(const std::string& file) {
  const Bitmap picture = m_phone->picture();
  SdlImages::savePng(picture, outputPath(file));
  if (m_sheet) m_sheet->add(picture, file, driver().director().fonts());
}

std::string Play::outputPath(const std::string& file) const {
  // An absolute file name replaces the output folder instead of being joined to it.
  return (std::filesystem::path(m_options.output) / file).string();
}

}  // namespace plorx::drive
