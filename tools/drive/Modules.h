#pragma once

#include <map>
#include <string>
#include <vector>

namespace plorx::drive {

class Play;
class Words;

// The ids of tables/ModuleId.h by their names, as the source has them now.
std::map<std::string, int> moduleNames(const std::string& source);

// What the step `open` is told for each id that the running client has registered.
std::vector<std::string> moduleOpenings(const std::string& source);

// The words are a module's name or id, and up to two numbers that it gets as its arguments.
void openModule(Play& play, Words& words);

}  // namespace plorx::drive
