/*
 * Takes a client's request to its answer: finds the message family, finds the player by token or
 * device code, runs the rule in a Visit and sends the answer with its pushes. answer() and act()
 * both go through carryOut(), which brings the player up to date, runs the rule, packs what it
 * says, commits and only then sends. A refusal becomes a head with a code for the client, but a
 * ScriptError for whoever gave an order. Players are loaded by key and then stay in m_players, so
 * the visits of one player share one object.
 */
#include "devserver/World.h"

#include <fmt/format.h>

#include <google/protobuf/message.h>

#include <algorithm>
#include <cctype>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <sstream>

#include "devserver/Calendar.h"
#include "devserver/Crowd.h"
#include "devserver/KeepFile.h"
#include "devserver/Visit.h"
#include "engine/base/Guard.h"
#include "engine/base/Utf8.h"
#include "msghead.pb.h"
#include "net/MessageFamily.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "platform/Framing.h"
#include "runtime/ErrorCodes.h"

namespace plorx::devserver {
namespace {

// What may be asked before the login has given a token.
constexpr int kOpenToAll[] = {msgType_RoleBrief, msgType_Login, msgType_CheckName, msgType_Register,
                              msgType_Account};

// Holds its own copy of the folder, since the reader lives on in the cache after this call.
TableCache::ReadFile filesBelow(const std::string& installed) {
  return [installed](const std::string& path) -> std::optional<std::string> {
    std::ifstream file(installed + "/" + path, std::ios::binary);
    if (!file) return {};
    return (std::ostringstream() << file.rdbuf()).str();
  };
}

// It names a file.
bool isCode(const std::string& text) {
  // Letters and digits only, so no path separator, dot or dash gets into a key. The unsigned char
  // matters, as isalnum() is undefined for negative values.
  constexpr size_t kLongest = 64;
  return !text.empty() && text.size() <= kLongest &&
         std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c); });
}

// Whatever comes may be kept, and what is kept is text.
bool isText(const Message& message) {
  // ListFields() gives only the fields that are set, and nested messages are searched by
  // recursion. Fields of type bytes are not looked at and may hold anything.
  std::vector<const google::protobuf::FieldDescriptor*> fields;
  const auto& reflection = *message.GetReflection();
  reflection.ListFields(message, &fields);
  return std::ranges::all_of(fields, [&](const auto* field) {
    const bool list = field->is_repeated();
    const int count = list ? reflection.FieldSize(message, field) : 1;
    for (int i = 0; i < count; ++i) {
      if (field->type() == field->TYPE_STRING) {
        const std::string text = list ? reflection.GetRepeatedString(message, field, i)
                                      : reflection.GetString(message, field);
        if (validUtf8(text) != text.size()) return false;
      } else if (field->type() == field->TYPE_MESSAGE) {
        if (!isText(list ? reflection.GetRepeatedMessage(message, field, i)
                         : reflection.GetMessage(message, field)))
          return false;
      }
    }
    return true;
  });
}

// A message without the field gives an empty text, which player() takes for a bad device code.
std::string textOf(const Message& message, const char* name) {
  const auto* field = message.GetDescriptor()->FindFieldByName(name);
  return field ? message.GetReflection()->GetString(message, field) : "";
}

// A misspelt name would be an answer that never comes.
void checkNames(const std::string& answers) {
  if (answers.empty()) return;
  for (const auto& file : std::filesystem::directory_iterator(answers)) {
    if (file.path().extension() != ".txt") continue;
    // Two stems, because an operation's file carries its opt: "Login.3.txt" becomes "Login.3" and
    // then "Login". NewRole is let through without a family.
    const std::string name = file.path().stem().stem().string();
    if (name != "NewRole" && std::ranges::find(MessageFamily::list(), name, &MessageFamily::name) ==
                                 MessageFamily::list().end()) {
      throw ScriptError(file.path().string() +
                        " is named after no family of net/MessageFamily.cpp");
    }
  }
}

// Where the message has such a field and the rule has left it alone.
void fillIn(Message& message, const char* name, int value) {
  // The field must be a single int32, as SetInt32() accepts no other.
  const auto* field = message.GetDescriptor()->FindFieldByName(name);
  if (!field || message.GetReflection()->HasField(message, field)) return;
  message.GetReflection()->SetInt32(&message, field, value);
}

// Equal requests have the same.
std::string nameOf(const PBMsgHead& head, const std::string& body) {
  // The id keeps apart two kinds of request whose bodies are the same, such as two empty ones.
  return std::to_string(head.msgid()) + ' ' + body;
}

// One head serves for all messages, so the token is cleared each time and set only on the answer
// that was asked for.
std::string pack(const Visit& visit, const std::vector<Pushes::Said>& all, PBMsgHead head) {
  std::string packages;
  for (const Pushes::Said& said : all) {
    head.set_msgid(said.id);
    head.clear_token();
    if (said.asked && !visit.token.empty()) head.set_token(visit.token);
    fillIn(*said.message, "gid", visit.gid());
    packages += Framing::pack(head.SerializeAsString(), said.message->SerializeAsString());
  }
  return packages;
}

void sendPackages(const std::string& packages, int now, const World::Send& send) {
  // Takes the packed bytes apart again, so that a kept answer goes out the same way as a new one:
  // with the time of this sending in its head, and its body unchanged.
  Framing framing;
  framing.take(packages);
  while (const auto package = framing.next()) {
    PBMsgHead head;
    head.ParseFromString(package->head);
    head.set_time(now);
    send(head, package->body);
  }
}

// One after the other, as if he had looked in at each midnight: whoever was away is to have no
// less.
void liveDays(Visit& visit) {
  // With day 10 kept and day 12 today, DayEnds comes one second before midnight and NewDay at
  // midnight, first for day 11 and then for day 12. A new player has day 0 and starts today
  // without events.
  const int now = visit.now, today = dayOf(now);
  int& day = visit.number("day");
  // A day that lies ahead is one of a clock that has been set back.
  day = day == 0 ? today : std::clamp(day, today - kLongestAbsence, today);
  if (day == today) return;
  while (day < today) {
    visit.now = midnightOf(day + 1) - 1;
    visit.raise(DayEnds{});
    visit.now = midnightOf(++day);
    // Between the two events, so that listeners to DayEnds still see the numbers of the day that
    // ends.
    visit.player.forgetNumbers("today.");
    visit.raise(NewDay{});
  }
  // The listeners saw the clock of each midnight; the rest of the visit needs the real one.
  // dayPlayed counts once, however many days were made up for.
  visit.now = now;
  visit.did(deed::dayPlayed);
}

// What has happened since the player was last heard of.
void catchUp(Visit& visit) {
  // Gid 0 is a player without a role, who has nothing to catch up on.
  if (visit.gid() == 0) return;
  visit.unasked([&] {
    liveDays(visit);
    visit.raise(TimePassed{});
  });
}

void settle(Visit& visit) {
  if (visit.gid() == 0) return;
  catchUp(visit);  // an order may have moved the clock
  // Comes after the rule, so listeners to Settling see all that it has changed, and their pushes
  // still go out with its answer.
  visit.unasked([&] { visit.raise(Settling{}); });
}

// From the rule of the request, which begins with the text file of the operation, if there is one.
// Without either, what is known of the player, and a line on the terminal.
void makeAnswer(Visit& visit, const MessageFamily& family, const Message& request,
                Message& answer) {
  const int opt = pbnumber(request, "opt");
  AnswerFiles& files = visit.world.files();
  const std::string name = family.name;
  // Read before the rule runs, so the rule finds the text in its answer and can change it.
  const bool written = files.read(name + "." + std::to_string(opt), visit.gid(), visit.now, answer);
  const Rules::Answerer* rule = visit.world.rules().answerer(family.id, opt);
  // A family's id in this number lets one request of that family pass without its rule. It is
  // cleared at once, so the next one meets the rule again.
  const bool accepts = visit.gid() != 0 && visit.number(World::kAccepted) == family.id;
  if (accepts) {
    visit.number(World::kAccepted) = 0;
    for (const Push push : {Push::teamLevel, Push::cards, Push::role}) visit.push(push);
  }
  // A plugged-in rule goes first, then the operation's own file, then the state kept under the
  // family's name. An empty answerer is a wish for that state, so only a missing one gets a line
  // on the terminal.
  if (rule && *rule && !accepts) {
    (*rule)(visit, request, answer);
  } else if (!written && visit.gid() != 0) {
    if (!rule) fmt::print(stderr, "no rule for {} opt {}: it changes nothing\n", name, opt);
    answer.CopyFrom(visit.player.message(
        name, answer, [&](Message& fresh) { files.read(name, visit.gid(), visit.now, fresh); }));
  }
  // Last, so an opt that the rule or the file has set stays.
  fillIn(answer, "opt", opt);
}

}  // namespace

// Members are built in the order of their declaration: m_cache has to stand before m_tables, and
// m_folder before m_accounts.
World::World(const DevServer::Options& options)
    : m_folder(options.players),
      m_clock(options.clock),
      m_skipsTutorial(options.skipsTutorial),
      m_lively(options.lively),
      m_cache(filesBelow(options.installed)),
      m_tables(m_cache),
      m_accounts(m_folder.accounts()),
      m_files(options.answers) {
  checkNames(options.answers);
  // Loads the saved roles at the start, which also lets isNameTaken() find them, as it looks only
  // at loaded players. Each is guarded by itself, so that one fault does not keep out the rest.
  for (const std::string& key : m_folder.roles()) {
    guarded([&] { m_accounts.noteGid(playerOfKey(key).gid()); });
  }
  m_stages.readlevel(QKCSVFile(m_cache.get("instance_main_conf")));
}

// Defined here, where Crowd is a complete type, as the unique_ptr needs to delete it.
World::~World() = default;

int World::now() const { return static_cast<int>(m_clock ? m_clock() : std::time(nullptr)); }

const Crowd& World::crowd() {
  // Built at the first call, so a server that is not asked for the crowd does not pay for it.
  if (!m_crowd) m_crowd = std::make_unique<Crowd>(m_tables, !m_lively);
  return *m_crowd;
}

Player& World::player(const std::string& deviceCode, int zone) {
  // Bad codes all share the player with the empty key. The same device has a second role in the
  // veterans' zone, and since a code holds no dash, "-veteran" cannot clash with another device's
  // key.
  if (!isCode(deviceCode)) return playerOfKey("");
  return playerOfKey(zone == kVeteransZone ? deviceCode + "-veteran" : deviceCode);
}

Player& World::playerOfKey(const std::string& key) {
  const auto known = m_players.find(key);
  if (known != m_players.end()) return *known->second;
  const std::string path = m_folder.role(key);
  std::unique_ptr<Player> player;
  // A player who cannot be loaded has his file set aside and his key noted, and is made again from
  // the same path. A fault in this second try goes to the caller, and nothing enters m_players.
  try {
    player = std::make_unique<Player>(key, path);
  } catch (const ScriptError& fault) {
    setAside(path, fault.what());
    m_damaged.insert(key);
    player = std::make_unique<Player>(key, path);
  }
  return *(m_players[key] = std::move(player));
}

bool World::isNameTaken(const std::string& roleName) {
  return std::ranges::any_of(m_players, [&](const auto& entry) {
    // A player without a gid has no role yet, so his name blocks nobody.
    return entry.second->gid() != 0 && entry.second->roleName() == roleName;
  });
}

// All of a rule holds and is told, or nothing.
void World::carryOut(Visit& visit, const std::function<std::vector<Pushes::Said>()>& rule,
                     const PBMsgHead& head, const std::string& request, const Send& send) {
  // Packing comes before the commit, so a fault there still undoes the rule. The answer is kept in
  // the same commit as the changes, so neither is held without the other. Sending comes last,
  // because what is sent cannot be taken back.
  std::string packages;
  try {
    catchUp(visit);
    packages = pack(visit, rule(), head);
    if (!request.empty()) visit.player.keepAnswer(request, packages);
    visit.player.commit();
  } catch (...) {
    visit.player.rollBack();
    throw;
  }
  sendPackages(packages, visit.now, send);
}

// Drops the kept answer to this request, so that the same bytes asked again run the rule anew. A
// token of no player does nothing.
void World::lose(const PBMsgHead& head, const std::string& body) {
  const std::string key = m_accounts.playerOf(head.token());
  if (!key.empty()) playerOfKey(key).forgetAnswer(nameOf(head, body));
}

Player* World::answer(int zone, const PBMsgHead& asked, const std::string& body, const Send& send) {
  PBMsgHead head;
  head.set_msgtype(asked.msgtype());
  head.set_msgid(asked.msgid());
  Player* known = nullptr;
  try {
    const MessageFamily* family = MessageFamily::find(asked.msgid());
    // Refusal 0 sends back a bare head with code 0 for an id that cannot be asked.
    if (!family || !family->request) refuse(0);
    const std::unique_ptr<Message> request(family->request->New());
    need(request->ParseFromString(body) && isText(*request), errorcodes::RET_SYS_PB_DECODE_FAIL);

    const bool open = std::ranges::find(kOpenToAll, asked.msgid()) != std::end(kOpenToAll);
    // Requests that need no login leave known null and take the player from the device code. All
    // others need a token that leads to a player with a role.
    if (!open) {
      const std::string key = m_accounts.playerOf(asked.token());
      need(!key.empty() && playerOfKey(key).gid() != 0, errorcodes::RET_SYS_PB_ILLEGAL_USER);
      known = &playerOfKey(key);
    }
    Visit visit(*this, known ? *known : player(textOf(*request, "device_code"), zone), zone);
    // Tells two devices of one player apart in what showed() and needShown() note.
    if (known) visit.login = static_cast<int>(std::hash<std::string>()(asked.token()));
    const std::string name = known ? nameOf(asked, body) : "";
    // With msgact 0 the request is a new one, even if its bytes equal the last, so the old answer
    // must go or a second purchase would do nothing. Any other value marks a repeat, which gets
    // the kept answer if there is one and otherwise runs the rule.
    if (asked.msgact() == 0) {
      visit.player.forgetAnswer(name);
    } else if (const std::string* told = visit.player.answerTo(name)) {
      // He has heard no answer and asks again. What has been done is not done twice.
      sendPackages(*told, visit.now, send);
      // The amounts in there may be older than what he has heard since.
      visit.push(Push::role);
      // The empty name keeps nothing, so the first answer stays for a third asking.
      carryOut(visit, [&] { return visit.pushes.around(visit, {}); }, PBMsgHead(), "", send);
      return known;
    }
    const auto rule = [&] {
      const Pushes::Said answer{family->id, std::shared_ptr<Message>(family->answer->New()), true};
      makeAnswer(visit, *family, *request, *answer.message);
      settle(visit);
      // Open requests get their answer alone, without pushes.
      return open ? std::vector{answer} : visit.pushes.around(visit, answer);
    };
    carryOut(visit, rule, head, name, send);
    // The answer has gone out by now, so this is a round of its own. The pushes are emptied first,
    // or those already sent would go out twice.
    if (!visit.player.isSaved()) {
      const auto warn = [&] {
        visit.pushes = {};
        visit.raise(Unsaved{});
        return visit.pushes.around(visit, {});
      };
      carryOut(visit, warn, PBMsgHead(), "", send);
    }
    // A rule that sets a token has logged the player in, and the caller learns here who he is.
    if (!visit.token.empty()) known = &visit.player;
  } catch (const Refusal& refusal) {
    head.set_msgret(refusal.code);
    send(head, "");
  }
  return known;
}

// An order has no request, so no answer is kept and only pushes go out. It settles like a request
// does, so whatever the order changed is followed up before the commit.
void World::act(int zone, Player& player, const std::function<void(Visit&)>& action,
                const Send& send) {
  Visit visit(*this, player, zone);
  const auto rule = [&] {
    action(visit);
    settle(visit);
    return visit.pushes.around(visit, {});
  };
  try {
    carryOut(visit, rule, PBMsgHead(), "", send);
  } catch (const Refusal& refusal) {
    throw ScriptError("the server refuses with " + std::to_string(refusal.code));
  }
}

// Runs another family's rule within this visit and queues its answer behind the one being made.
// When that rule refuses, the client hears nothing of it, and rollBack() is the same call with
// which carryOut() drops a whole rule.
void World::tell(Visit& visit, const MessageFamily& family, const Message& request) {
  const std::unique_ptr<Message> answer(family.answer->New());
  try {
    makeAnswer(visit, family, request, *answer);
  } catch (const Refusal&) {
    return visit.player.rollBack();
  }
  visit.also(family.id, *answer);
}

}  // namespace plorx::devserver
