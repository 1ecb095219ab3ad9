/*
 * Reads the lists of pictures from one JSON file and turns whatever goes wrong with it into a
 * ScriptError that names the file.
 */
#include "startup/LoadingLists.h"

#include <nlohmann/json.hpp>

#include "engine/base/Guard.h"
#include "platform/Files.h"
#include "platform/Platform.h"

namespace plorx {
namespace {

std::map<int, std::vector<std::string>> byModule(const nlohmann::json& json) {
  std::map<int, std::vector<std::string>> lists;
  // JSON keys are text, so "12" becomes module 12; a key that does not begin with a number throws.
  for (const auto& [id, pictures] : json.items()) pictures.get_to(lists[std::stoi(id)]);
  return lists;
}

}  // namespace

LoadingLists LoadingLists::read() {
  constexpr const char* kFile = "res/loading.json";
  const auto text = Platform::current().files->read(kFile);
  if (!text) throw ScriptError(std::string(kFile) + " is missing");
  try {
    const auto json = nlohmann::json::parse(*text);
    LoadingLists lists;
    // All five keys must be there: at() throws for a missing one, while an empty list is fine.
    json.at("sheets").get_to(lists.sheets);
    json.at("icons").get_to(lists.icons);
    json.at("others").get_to(lists.others);
    json.at("dialogs").get_to(lists.dialogs);
    lists.modules = byModule(json.at("modules"));
    return lists;
  } catch (const std::exception& error) {
    throw ScriptError(std::string(kFile) + ": " + error.what());
  }
}

}  // namespace plorx
