#include "devserver/Player.h"

#include <fmt/format.h>
#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/io/gzip_stream.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>
#include <google/protobuf/message.h>
#include <google/protobuf/text_format.h>

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <sstream>

#include "devserver/KeepFile.h"
#include "engine/base/Guard.h"
#include "msgcomm.pb.h"
#include "net/MessageFamily.h"

namespace plorx::devserver {
namespace {

using google::protobuf::TextFormat;

// The file has one record for all that is kept, and behind it one for each change. A record is
// lines "number NAME 3", "list NAME 1 2 3" and "answer REQUEST PACKAGES", both in hexadecimal
// digits and the packages zipped, then each message below a line "== NAME TYPE", and the line
// "== end": what has none was cut off. Older files have a single record without an end, no line
// that names the format, and no types.
constexpr std::string_view kHeading = "== ", kEnd = "== end", kFormat = "format 2";
constexpr size_t kAnswers = 10;

std::string textOf(const Message& message) {
  TextFormat::Printer printer;
  printer.SetUseUtf8StringEscaping(true);
  printer.SetUseShortRepeatedPrimitives(true);
  std::string text;
  printer.PrintToString(message, &text);
  return text;
}

std::string toHex(std::string_view bytes) {
  constexpr char kDigits[] = "0123456789abcdef";
  std::string text;
  text.reserve(2 * bytes.size());  // the veteran's stages are half a megabyte
  for (const unsigned char byte : bytes) (text += kDigits[byte / 16]) += kDigits[byte % 16];
  return text;
}

std::string fromHex(std::string_view text) {
  std::string bytes;
  for (size_t at = 0; at + 1 < text.size(); at += 2) {
    int byte = 0;
    std::from_chars(&text[at], &text[at] + 2, byte, 16);
    bytes += static_cast<char>(byte);
  }
  return bytes;
}

// Null when no type is known. Then only who asks for the message can read it.
const Message* prototypeOf(const std::string& name, const std::string& type) {
  using google::protobuf::DescriptorPool, google::protobuf::MessageFactory;
  if (name == "role") return &MsgRoleInfo::default_instance();
  const auto family = std::ranges::find(MessageFamily::list(), name, &MessageFamily::name);
  if (family != MessageFamily::list().end()) return family->answer;
  const auto* known = DescriptorPool::generated_pool()->FindMessageTypeByName(type);
  return known ? MessageFactory::generated_factory()->GetPrototype(known) : nullptr;
}

std::unique_ptr<Message> parse(const std::string& name, const std::string& text,
                               const Message& prototype) {
  std::unique_ptr<Message> message(prototype.New());
  TextFormat::Parser parser;
  parser.AllowUnknownField(true);
  if (!parser.ParseFromString(text, message.get())) {
    throw ScriptError(name + " is no " + prototype.GetTypeName());
  }
  return message;
}

// An answer may tell the whole campaign, and shrinks to a tenth.
std::string pack(const std::string& bytes) {
  std::string packed;
  google::protobuf::io::StringOutputStream target(&packed);
  google::protobuf::io::GzipOutputStream zipped(&target);
  google::protobuf::io::CodedOutputStream(&zipped).WriteString(bytes);
  zipped.Close();
  return packed;
}

// Older files have them as they are.
std::string unpack(const std::string& packed) {
  if (!packed.starts_with("\x1f\x8b")) return packed;
  google::protobuf::io::ArrayInputStream source(packed.data(), static_cast<int>(packed.size()));
  google::protobuf::io::GzipInputStream zipped(&source);
  std::string bytes;
  const void* part = nullptr;
  for (int size = 0; zipped.Next(&part, &size);) {
    bytes.append(static_cast<const char*>(part), static_cast<size_t>(size));
  }
  return bytes;
}

// As far as one can tell without its type. What a disk has lost often reads as zeros.
bool isWhole(const std::string& text) {
  if (text.find('\0') != text.npos) return false;
  std::istringstream lines(text);
  int depth = 0;
  for (std::string line; std::getline(lines, line) && depth >= 0;) {
    if (line.ends_with('{')) ++depth;
    if (line.ends_with('}')) --depth;
  }
  return depth == 0;
}

}  // namespace

// What stands between two ends.
struct Player::Record {
  Numbers numbers;
  std::vector<Answer> answers;
  std::map<std::string, std::string> messages;
  std::string fault;

  void add(const std::string& line) {
    std::istringstream words(line);
    std::string kind, name;
    words >> kind >> std::quoted(name);
    if (int value = 0; kind == "number" && words >> value) {
      numbers.numbers[name] = value;
    } else if (kind == "list") {
      std::vector<int>& list = numbers.lists[name];
      while (words >> value) list.push_back(value);
      if (!words.eof()) fault = "the list " + name + " is none of numbers";
    } else if (std::string packages; kind == "answer" && words >> packages) {
      answers.push_back({fromHex(name), unpack(fromHex(packages))});
    } else {
      fault = "nothing is kept as \"" + line.substr(0, 40) + "\"";
    }
  }
};

Player::Player(std::string key, std::string path) : m_key(std::move(key)), m_path(std::move(path)) {
  if (!m_path.empty()) load();
  m_before = m_now;
}

Player::~Player() {
  if (m_hasSeen || !m_saved) save("");
}

void Player::load() {
  if (!std::filesystem::exists(m_path)) return;
  std::ifstream file(m_path, std::ios::binary);
  if (!file) throw ScriptError("it cannot be read");
  Record record;
  std::string* message = nullptr;
  bool ends = false, open = false, cutOff = false;
  size_t size = 0;
  for (std::string line; std::getline(file, line); open = line != kEnd) {
    size += line.size() + 1;
    cutOff = file.eof();
    if (cutOff && line != kEnd) record.fault = "its last line was cut off";
    if (line == kEnd) {
      take(std::exchange(record, {}));
      if (m_whole == 0) m_whole = size;
      message = nullptr;
    } else if (line.starts_with(kHeading)) {
      message = &(record.messages[line.substr(kHeading.size())] = "");
    } else if (message) {
      message->append(line) += '\n';
    } else if (line == kFormat) {
      ends = true;
    } else {
      record.add(line);
    }
  }
  m_appended = size - m_whole;
  // A change that was cut off is one that nobody has been told of. None may stand behind it.
  if (open && m_whole == 0) {
    if (ends) throw ScriptError("it was cut off");
    take(std::move(record));
  }
  if (open || cutOff) m_whole = 0;
  check();
}

void Player::take(Record record) {
  if (!record.fault.empty()) throw ScriptError(record.fault);
  for (const auto& [name, value] : record.numbers.numbers) number(name) = value;
  for (auto& [name, values] : record.numbers.lists) list(name) = std::move(values);
  for (Answer& answer : record.answers) remember(std::move(answer));
  for (auto& [heading, text] : record.messages) {
    std::istringstream words(heading);
    std::string name, type;
    words >> name >> type;
    m_messages[name] = {std::move(type), std::move(text), true, {}, {}};
  }
}

// Here and never later: a role that is damaged concerns nobody but its owner.
void Player::check() {
  if (gid() == 0 || !m_messages.contains("role")) throw ScriptError("it has no role");
  for (auto& [name, kept] : m_messages) {
    if (!isWhole(kept.text)) throw ScriptError(name + " is not whole");
    if (const Message* prototype = prototypeOf(name, kept.type)) {
      kept.now = parse(name, kept.text, *prototype);
    }
  }
  if (roleName().empty()) throw ScriptError("its role has no name");
}

std::string Player::lineOf(const Answer& answer) {
  return fmt::format("answer {} {}\n", toHex(answer.request), toHex(pack(answer.packages)));
}

std::string Player::changesSince(const Numbers& old) const {
  std::ostringstream lines;
  for (const auto& [name, value] : m_now.numbers) {
    const auto was = old.numbers.find(name);
    if (name.starts_with(kSeen) || value == (was == old.numbers.end() ? 0 : was->second)) continue;
    lines << "number " << std::quoted(name) << ' ' << value << '\n';
  }
  for (const auto& [name, values] : m_now.lists) {
    const auto was = old.lists.find(name);
    if (was == old.lists.end() ? values.empty() : values == was->second) continue;
    lines << "list " << std::quoted(name);
    for (const int value : values) lines << ' ' << value;
    lines << '\n';
  }
  return lines.str();
}

// Once the changes are longer than the first record, that is written anew.
void Player::save(std::string changes) {
  if (m_path.empty() || gid() == 0) return;
  const bool all = m_whole == 0 || m_appended + changes.size() > m_whole;
  if (all) {
    changes = std::string(kFormat) + '\n' + changesSince({});
    for (const Answer& answer : m_answers) changes += lineOf(answer);
  }
  for (const auto& [name, value] : m_now.numbers) {
    if (name.starts_with(kSeen)) changes += fmt::format("number \"{}\" {}\n", name, value);
  }
  for (auto& [name, kept] : m_messages) {
    if (kept.now) kept.type = kept.now->GetTypeName();
    if (all || !kept.isWritten) {
      changes += fmt::format("{}{} {}\n{}", kHeading, name, kept.type, kept.text);
    }
    kept.isWritten = true;
  }
  changes += std::string(kEnd) + '\n';
  m_saved = all ? keepFile(m_path, changes) : appendToFile(m_path, changes);
  m_appended = all ? 0 : m_appended + changes.size();
  if (all || !m_saved) m_whole = m_saved ? changes.size() : 0;
  m_hasSeen = false;
}

Message& Player::message(const std::string& name, const Message& prototype,
                         const std::function<void(Message&)>& begin) {
  const bool known = m_messages.contains(name);
  Kept& kept = m_messages[name];
  if (!kept.now) {
    kept.now = parse(name, kept.text, prototype);
    if (!known && begin) {
      begin(*kept.now);
      kept.text = textOf(*kept.now);
      kept.isWritten = false;
    }
  }
  if (kept.now->GetDescriptor() != prototype.GetDescriptor()) {
    throw ScriptError(name + " is kept as a " + kept.now->GetTypeName());
  }
  if (!kept.before) {
    kept.before.reset(prototype.New());
    kept.before->CopyFrom(*kept.now);
  }
  return *kept.now;
}

const Message* Player::before(const std::string& name) const {
  const auto found = m_messages.find(name);
  return found == m_messages.end() ? nullptr : found->second.before.get();
}

std::string Player::roleName() {
  const Message& role = message("role", MsgRoleInfo::default_instance());
  return static_cast<const MsgRoleInfo&>(role).nick_name();
}

void Player::forgetNumbers(const std::string& prefix) {
  for (auto& [name, value] : m_now.numbers) {
    if (name.starts_with(prefix)) value = 0;
  }
}

void Player::commit() {
  std::string changes = changesSince(m_before);
  bool changed = !changes.empty();
  m_hasSeen |= m_now.numbers != m_before.numbers;
  m_before = m_now;
  for (auto& [name, kept] : m_messages) {
    const std::unique_ptr<Message> before = std::move(kept.before);
    if (!before || before->SerializeAsString() == kept.now->SerializeAsString()) continue;
    kept.text = textOf(*kept.now);
    kept.isWritten = false;
    changed = true;
  }
  std::optional<Answer> answer = std::exchange(m_newAnswer, {});
  if (!changed) return;
  if (answer) {
    changes += lineOf(*answer);
    remember(std::move(*answer));
  }
  save(std::move(changes));
}

void Player::remember(Answer answer) {
  forgetAnswer(answer.request);
  m_answers.push_back(std::move(answer));
  if (m_answers.size() > kAnswers) m_answers.pop_front();
}

const std::string* Player::answerTo(const std::string& request) const {
  const auto found = std::ranges::find(m_answers, request, &Answer::request);
  return found == m_answers.end() ? nullptr : &found->packages;
}

void Player::keepAnswer(std::string request, std::string packages) {
  m_newAnswer = {std::move(request), std::move(packages)};
}

void Player::forgetAnswer(const std::string& request) {
  std::erase_if(m_answers, [&](const Answer& answer) { return answer.request == request; });
}

void Player::rollBack() {
  m_newAnswer.reset();
  m_now = m_before;
  for (auto& [name, kept] : m_messages) {
    if (kept.before) kept.now = std::move(kept.before);
  }
}

}  // namespace plorx::devserver
