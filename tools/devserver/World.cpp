#include "devserver/World.h"

#include <google/protobuf/message.h>

#include <algorithm>
#include <cctype>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "devserver/Families.h"
#include "devserver/Player.h"
#include "engine/base/Guard.h"
#include "msghead.pb.h"
#include "net/MessageFamily.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "runtime/ErrorCodes.h"

namespace plorx::devserver {
namespace {

// What may be asked before the login has given a token.
constexpr int kOpenToAll[] = {msgType_RoleBrief, msgType_Login, msgType_CheckName, msgType_Register,
                              msgType_Account};

TableCache::ReadFile filesBelow(const std::string& installed) {
  return [installed](const std::string& path) {
    std::ifstream file(installed + "/" + path, std::ios::binary);
    if (!file) throw ScriptError(installed + "/" + path + " is missing");
    return std::string(std::istreambuf_iterator<char>(file), {});
  };
}

bool isCode(const std::string& text) {
  return !text.empty() &&
         std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c); });
}

std::string textOf(const Message& message, const char* name) {
  const auto* field = message.GetDescriptor()->FindFieldByName(name);
  return field ? message.GetReflection()->GetString(message, field) : "";
}

// A misspelt name would be an answer that never comes.
void checkNames(const std::string& answers) {
  if (answers.empty()) return;
  for (const auto& file : std::filesystem::directory_iterator(answers)) {
    if (file.path().extension() != ".txt") continue;
    const std::string name = file.path().stem().stem().string();
    if (name != "NewRole" && std::ranges::find(MessageFamily::list(), name, &MessageFamily::name) ==
                                 MessageFamily::list().end()) {
      throw ScriptError(file.path().string() +
                        " is named after no family of net/MessageFamily.cpp");
    }
  }
}

}  // namespace

World::World(const DevServer::Options& options)
    : m_folder(options.players),
      m_cache(filesBelow(options.installed)),
      m_tables(m_cache),
      m_accounts(m_folder.empty() ? "" : m_folder + "/server.json"),
      m_answers(options.answers) {
  checkNames(options.answers);
  if (!m_folder.empty()) std::filesystem::create_directories(m_folder);
  m_stages.readlevel(QKCSVFile(m_cache.get("instance_main_conf")));
  addAllAnswers(m_answers);
}

World::~World() = default;

Player& World::player(const std::string& deviceCode) {
  auto& player = m_players[deviceCode];
  if (!player) {
    const std::string path = m_folder.empty() ? "" : m_folder + "/" + deviceCode + ".json";
    player = std::make_unique<Player>(deviceCode, path, m_answers.files());
  }
  return *player;
}

void World::answer(const PBMsgHead& asked, const std::string& body, const Send& send) {
  PBMsgHead head;
  head.set_msgtype(asked.msgtype());
  head.set_msgid(asked.msgid());
  head.set_time(static_cast<int>(std::time(nullptr)));

  const MessageFamily* family = MessageFamily::find(asked.msgid());
  if (!family || !family->request) return send(head, "");
  const std::unique_ptr<Message> request(family->request->New());
  const auto refuse = [&](int code) {
    head.set_msgret(code);
    send(head, "");
  };
  if (!request->ParseFromString(body)) return refuse(errorcodes::RET_SYS_PB_DECODE_FAIL);

  const bool open = std::ranges::find(kOpenToAll, asked.msgid()) != std::end(kOpenToAll);
  const std::string deviceCode =
      open ? textOf(*request, "device_code") : m_accounts.deviceOf(asked.token());
  if (!open && deviceCode.empty()) return refuse(errorcodes::RET_SYS_PB_ILLEGAL_USER);

  Visit visit{*this, isCode(deviceCode) ? &player(deviceCode) : nullptr, asked.msgid(),
              pbnumber(*request, "opt"), head.time()};
  const std::string answer = m_answers.answer(visit, *request);
  if (visit.code != 0) return refuse(visit.code);
  if (visit.player && visit.player->gid != 0) visit.player->save();
  if (!visit.token.empty()) head.set_token(visit.token);
  send(head, answer);
  head.clear_token();
  for (const auto& [id, further] : visit.further) {
    head.set_msgid(id);
    send(head, further);
  }
}

}  // namespace plorx::devserver
