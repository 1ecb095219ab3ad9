#include <csignal>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <iostream>
#include <string>

#include "devserver/DevServer.h"

// plorx-devserver [--port N] [--players DIR] [--updates DIR]
int main(int argc, char** argv) {
  namespace fs = std::filesystem;
  // Beside the program lies a link to res/, and the answers beside that.
  const fs::path home = fs::canonical("/proc/self/exe").parent_path();
  const fs::path source = fs::canonical(home / "res").parent_path();
  plorx::devserver::DevServer::Options options;
  options.port = 17001;
  options.installed = source.string();
  options.answers = (source / "tools/devserver/answers").string();
  options.players = (home.parent_path() / "players").string();
  for (int i = 1; i + 1 < argc; i += 2) {
    const std::string name = argv[i];
    if (name == "--port") {
      options.port = std::atoi(argv[i + 1]);
    } else if (name == "--players") {
      options.players = argv[i + 1];
    } else if (name == "--updates") {
      options.updates = argv[i + 1];
    } else {
      std::cerr << "unknown option " << name << "\n";
      return 2;
    }
  }
  // Blocked before the server's thread starts, so that only the wait below takes them.
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);
  try {
    const plorx::devserver::DevServer server(std::move(options));
    std::cout << server.url() << std::endl;
    int signal = 0;
    sigwait(&ends, &signal);
  } catch (const std::exception& error) {
    std::cerr << "plorx-devserver: " << error.what() << "\n";
    return 1;
  }
  return 0;
}
