#pragma once

#include <string>

namespace plorx::drive {

class Driver;
class Play;
class Words;

// All that a road can say. A new step is one entry of a table in Steps.cpp.

// Those that need nothing but a running scene.
void playStep(Driver& driver, const std::string& step, Words& words);
// Those, and all that need the server or the device.
void playStep(Play& play, const std::string& step, Words& words);
// A line for each.
std::string listSteps();

}  // namespace plorx::drive
