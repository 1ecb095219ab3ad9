#include "devserver/Player.h"

#include <google/protobuf/util/json_util.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "devserver/AnswerFiles.h"
#include "engine/base/Guard.h"
#include "net/MessageFamily.h"

namespace plorx::devserver {
namespace {

using google::protobuf::Message;
using nlohmann::json;

json toJson(const Message& message) {
  google::protobuf::util::JsonPrintOptions options;
  options.preserve_proto_field_names = true;
  std::string text;
  if (!google::protobuf::util::MessageToJsonString(message, &text, options).ok()) {
    throw ScriptError(message.GetTypeName() + " cannot be kept");
  }
  return json::parse(text);
}

void fromJson(const json& value, Message& message, const std::string& file) {
  google::protobuf::util::JsonParseOptions options;
  options.ignore_unknown_fields = true;
  const auto status = google::protobuf::util::JsonStringToMessage(value.dump(), &message, options);
  if (!status.ok()) throw ScriptError(file + ": " + status.ToString());
}

}  // namespace

Player::Player(std::string deviceCode, std::string path, const AnswerFiles& files)
    : m_deviceCode(std::move(deviceCode)), m_path(std::move(path)), m_files(files) {
  std::ifstream file(m_path);
  if (m_path.empty() || !file) return;
  const json saved = json::parse(file);
  gid = saved.at("gid");
  fromJson(saved.at("role"), role, m_path);
  for (const auto& [name, value] : saved.at("state").items()) {
    for (const MessageFamily& family : MessageFamily::list()) {
      if (family.name != name) continue;
      auto& state = m_states[family.id];
      state.reset(family.answer->New());
      fromJson(value, *state, m_path);
    }
  }
}

Player::~Player() = default;

void Player::save() const {
  if (m_path.empty()) return;
  json state = json::object();
  for (const auto& [id, message] : m_states) {
    state[MessageFamily::find(id)->name] = toJson(*message);
  }
  // Beside, then in place: an interrupted server leaves no half-written player.
  const std::string beside = m_path + ".new";
  std::ofstream(beside) << json{{"gid", gid}, {"role", toJson(role)}, {"state", state}}.dump(1)
                        << '\n';
  std::filesystem::rename(beside, m_path);
}

Message& Player::state(int id) {
  auto& state = m_states[id];
  if (!state) {
    const MessageFamily* family = MessageFamily::find(id);
    if (!family) throw ScriptError("no family " + std::to_string(id));
    state.reset(family->answer->New());
    m_files.read(family->name, gid, *state);
  }
  return *state;
}

}  // namespace plorx::devserver
