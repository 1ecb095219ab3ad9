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
#include <iomanip>
#include <sstream>

#include "devserver/KeepFile.h"
#include "engine/base/Guard.h"
#include "msgcomm.pb.h"
#include "net/MessageFamily.h"

namespace plorx::devserver {
namespace {

using google::protobuf::TextFormat;

// The file has one record for all that is kept, and behind it one for each change; a copy of the
// first lies beside it. A record is lines "number NAME 3", "list NAME 1 2 3" and "answer REQUEST
// PACKAGES", both in hexadecimal digits and the packages zipped, then each message below a line
// "== NAME TYPE SUM", and the line "== end SUM": what has none was cut off. A message's sum is that
// of its name, type and text, the last one that of the lines. Older files have no sums, still older
// ones a single record without an end, no line that names the format, and no types.
constexpr std::string_view kHeading = "== ", kEnd = "== end", kFormat = "format ";
constexpr size_t kAnswers = 10;

// Differs after any change of a single byte.
std::string sumOf(std::string_view bytes) {
  uint64_t sum = 0xCBF29CE484222325;
  for (const unsigned char byte : bytes) sum = (sum ^ byte) * 0x100000001B3;
  return fmt::format("{:016x}", sum);
}

std::string copyOf(const std::string& path) { return path + ".copy"; }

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

// Null when the text is none.
std::unique_ptr<Message> parse(const std::string& text, const Message& prototype) {
  std::unique_ptr<Message> message(prototype.New());
  TextFormat::Parser parser;
  parser.AllowUnknownField(true);
  return parser.ParseFromString(text, message.get()) ? std::move(message) : nullptr;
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

// What a heading and what is below it tell of one message.
struct Part {
  explicit Part(const std::string& heading) { std::istringstream(heading) >> name >> type >> sum; }

  std::string ownSum() const { return sumOf(name + ' ' + type + ' ' + text); }
  bool isWhole() const {
    if (!sum.empty()) return sum == ownSum();
    const Message* prototype = prototypeOf(name, type);
    return devserver::isWhole(text) && (!prototype || parse(text, *prototype));
  }

  std::string name, type, sum, text;
};

}  // namespace

// What stands between two ends.
struct Player::Record {
  std::string lines;
  std::vector<Part> parts;
};

Player::Player(std::string key, std::string path) : m_key(std::move(key)), m_path(std::move(path)) {
  if (!m_path.empty() && std::filesystem::exists(m_path)) load();
  m_before = m_now;
}

Player::~Player() {
  if (m_hasSeen || !m_saved) save("");
}

void Player::load() {
  const std::string fault = read(m_path);
  if (fault.empty()) return;
  // Once more on top of the last whole file, which has what is damaged here.
  const bool hasCopy = std::filesystem::exists(copyOf(m_path));
  m_now = {};
  m_messages.clear();
  if (hasCopy) read(copyOf(m_path));
  read(m_path);
  if (gid() == 0 || !m_messages.contains("role")) throw ScriptError(fault);
  copyAside(m_path, fault);
  m_whole = 0;
  save("");
}

// Takes all that is whole in there. Gives a fault, or "".
std::string Player::read(const std::string& path) {
  std::istringstream file(readKept(path));
  Record record;
  std::string fault;
  bool ends = false, open = false, cutOff = false;
  size_t size = 0;
  m_whole = 0;
  for (std::string line; std::getline(file, line);) {
    size += line.size() + 1;
    cutOff = file.eof();
    const bool isEnd = line == kEnd || (line.starts_with(kEnd) && line.size() == kEnd.size() + 17);
    open = !isEnd;
    if (isEnd) {
      take(std::exchange(record, {}), line.substr(kEnd.size()), m_whole == 0, fault);
      if (m_whole == 0) m_whole = size;
    } else if (line.starts_with(kHeading)) {
      record.parts.emplace_back(line.substr(kHeading.size()));
    } else {
      ends |= line.starts_with(kFormat);
      (record.parts.empty() ? record.lines : record.parts.back().text).append(line) += '\n';
    }
  }
  m_appended = size - m_whole;
  // A change that was cut off is one that nobody has been told of. None may stand behind it.
  if (open && m_whole == 0) {
    // Its numbers may be half a line, and then others.
    take(std::move(record), ends ? " none" : "", true, fault);
    if (ends || cutOff) fault = "it was cut off";
  }
  if (open || cutOff) m_whole = 0;
  if (gid() == 0 || !m_messages.contains("role")) fault = "it has no role";
  return fault;
}

void Player::take(Record record, const std::string& sum, bool isFirst, std::string& fault) {
  if (!sum.empty() && sum.substr(1) != sumOf(record.lines)) {
    fault = "its numbers are damaged";
  } else {
    if (isFirst) m_now = {};
    std::istringstream lines(record.lines);
    for (std::string line; std::getline(lines, line);) {
      if (!line.starts_with(kFormat) && !add(line))
        fault = "nothing is kept as " + line.substr(0, 40);
    }
  }
  for (Part& part : record.parts) {
    if (!part.isWhole()) {
      fault = part.name + " is damaged";
      continue;
    }
    m_messages[part.name] = {std::move(part.type), std::move(part.text), true, {}, {}};
  }
}

bool Player::add(const std::string& line) {
  std::istringstream words(line);
  std::string kind, name;
  words >> kind >> std::quoted(name);
  if (int value = 0; kind == "number" && words >> value) {
    number(name) = value;
  } else if (kind == "list") {
    std::vector<int> values;
    while (words >> value) values.push_back(value);
    if (!words.eof()) return false;
    list(name) = std::move(values);
  } else if (std::string packages; kind == "answer" && words >> packages) {
    remember({fromHex(name), unpack(fromHex(packages))});
  } else {
    return false;
  }
  return true;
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

// What has been seen and all messages that the file lacks, behind the lines.
std::string Player::record(std::string lines, bool whole) {
  for (const auto& [name, value] : m_now.numbers) {
    if (name.starts_with(kSeen)) lines += fmt::format("number \"{}\" {}\n", name, value);
  }
  const std::string end = fmt::format("{} {}\n", kEnd, sumOf(lines));
  for (auto& [name, kept] : m_messages) {
    if (kept.now) kept.type = kept.now->GetTypeName();
    if (kept.type.empty()) kept.type = "-";
    if (whole || !kept.isWritten) {
      const std::string heading = name + ' ' + kept.type + ' ';
      lines += fmt::format("{}{}{}\n{}", kHeading, heading, sumOf(heading + kept.text), kept.text);
    }
    kept.isWritten = true;
  }
  return lines + end;
}

void Player::save(const std::string& changes) {
  if (m_path.empty() || gid() == 0) return;
  m_hasSeen = false;
  if (m_whole > 0 && m_appended + changes.size() <= m_whole) {
    const std::string change = record(changes, false);
    m_appended += change.size();
    m_saved = appendToFile(m_path, change);
    if (m_saved) return;
  }
  // The changes have grown longer than the first record, or the file has not taken one.
  std::string lines = fmt::format("{}3\n{}", kFormat, changesSince({}));
  for (const Answer& answer : m_answers) lines += lineOf(answer);
  const std::string all = record(std::move(lines), true);
  m_saved = keepFile(m_path, all);
  m_whole = m_saved ? all.size() : 0;
  m_appended = 0;
  if (m_saved) static_cast<void>(keepFile(copyOf(m_path), all));  // what has failed is reported
}

Message& Player::message(const std::string& name, const Message& prototype,
                         const std::function<void(Message&)>& begin) {
  const bool known = m_messages.contains(name);
  Kept& kept = m_messages[name];
  if (!kept.now) {
    kept.now = parse(kept.text, prototype);
    if (!kept.now) throw ScriptError(name + " is no " + prototype.GetTypeName());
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
  save(changes);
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
