#pragma once

#include <string>

namespace plorx {

// Makes all that lives as long as the process in the living registry, takes over what the device
// keeps from earlier runs, and begins the start-up chain with ge_start_app. Runs once. Throws when
// the client cannot start, for example on a settings file. A tool may name another configuration
// server.
void startClient(const std::string& cfgserver = {});

// In place of a start: another client works on the same folder.
void tellAlreadyRunning();

}  // namespace plorx
