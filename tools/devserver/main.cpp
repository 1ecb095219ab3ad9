/*
 * Starts the development server on this machine and keeps it up until SIGINT or SIGTERM arrives.
 * The folders are worked out from where the program itself lies, then the options on the command
 * line are laid over the defaults, and the result goes to the function that builds the server,
 * prints its address and waits. A failure to start becomes one line on stderr and exit code 1.
 */
#include <csignal>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <iostream>
#include <string>
#include <system_error>

#include "devserver/DevServer.h"
#include "engine/base/Usage.h"
#include "platform/Folders.h"

namespace {

constexpr char kUsage[] =
    "plorx-devserver [--port N] [--players DIR] [--updates DIR]\n"
    "Prints its address once it serves. The players lie beside the client's data unless a folder "
    "is named.\n";

int serve(plorx::devserver::DevServer::Options options) {
  // Blocked before the server's thread starts, so that only the wait below takes them.
  sigset_t ends;
  sigemptyset(&ends);
  sigaddset(&ends, SIGINT);
  sigaddset(&ends, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &ends, nullptr);
  try {
    // Lives until the function returns, so it is destroyed only after the wait below has ended.
    const plorx::devserver::DevServer server(options);
    std::cout << server.url() << std::endl;
    int signal = 0;
    sigwait(&ends, &signal);
    return 0;
  } catch (const std::exception& error) {
    const auto* failure = dynamic_cast<const std::system_error*>(&error);
    if (failure && failure->code().value() == EADDRINUSE) {
      std::cerr << "plorx-devserver: port " << options.port
                << " is taken. Is the game running already?\n";
    } else {
      std::cerr << "plorx-devserver: " << error.what() << "\n";
    }
    return 1;
  }
}

}  // namespace

int main(int argc, char** argv) {
  namespace fs = std::filesystem;
  // Beside the program lies a link to res/, and the answers beside that.
  const fs::path home = fs::canonical("/proc/self/exe").parent_path();
  // Resolving the link first makes the parent the folder that really holds res/, not the program's
  // own.
  const fs::path source = fs::canonical(home / "res").parent_path();
  plorx::devserver::DevServer::Options options{
      .port = 17001,
      .installed = source.string(),
      .answers = (source / "tools/devserver/answers").string(),
      .lively = true};
  // Options come in pairs. The array ends with a null pointer, so a last "--port" without a number
  // finds a null value and gets the usage text, as an unknown name does.
  for (int i = 1; i < argc; i += 2) {
    const std::string name = argv[i];
    const char* value = argv[i + 1];
    if (name == "--port" && value) {
      options.port = std::atoi(value);
    } else if (name == "--players" && value) {
      options.players = value;
    } else if (name == "--updates" && value) {
      options.updates = value;
    } else {
      return plorx::tellUsage(name, kUsage);
    }
  }
  // An empty "--players" value counts as none given and also leads to the default folder.
  if (options.players.empty()) options.players = fs::path(plorx::playerFolder()) / "devserver";
  return serve(std::move(options));
}
