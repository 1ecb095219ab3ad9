#include <filesystem>
#include <fstream>
#include <string>

#include "bench/Pair.h"
#include "devserver/DevServer.h"
#include "engine/scene/Scene.h"
#include "features/Features.h"
#include "platform/Drawing.h"
#include "runtime/Log.h"
#include "startup/Client.h"
#include "tables/ModuleId.h"

namespace plorx::bench {
namespace {

namespace fs = std::filesystem;

// From the start of the client to its login scene, with a configuration server that answers at
// once. The frames are so long that the logos and the notice pass in a few.
void start(benchmark::State& state) {
  constexpr double kLongFrame = 0.5;
  const devserver::DevServer server(
      {.installed = installed(), .answers = "", .players = "", .updates = ""});
  for (auto _ : state) {
    Client client(
        {.installed = installed(), .writable = fs::temp_directory_path() / "plorx-bench"});
    const Drawing drawing(client.director, *client.platform.files, nullptr);
    client.scripts.keep<Log>(false);
    addFeatures();
    client.start(server.url());
    while (client.director.runningScene()->tag() != MODULE_LOGIN) client.step(kLongFrame);
  }
}

void readSheets(benchmark::State& state) {
  for (auto _ : state) {
    for (const char* folder : {"/res/tables", "/res/text"}) {
      for (const auto& file : fs::directory_iterator(installed() + folder)) {
        std::string bytes(file.file_size(), '\0');
        std::ifstream(file.path(), std::ios::binary).read(bytes.data(), bytes.size());
        benchmark::DoNotOptimize(bytes);
      }
    }
  }
}

const Pair kStart("start to the login scene", start, readSheets, {.nanoseconds = 0.5e9});

}  // namespace
}  // namespace plorx::bench
