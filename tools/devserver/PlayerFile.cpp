#include "devserver/PlayerFile.h"

#include <fmt/format.h>
#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/io/gzip_stream.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>
#include <google/protobuf/message.h>

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <iomanip>
#include <sstream>
#include <utility>

#include "devserver/KeepFile.h"
#include "engine/base/Guard.h"
#include "msgcomm.pb.h"
#include "net/MessageFamily.h"

namespace plorx::devserver {
namespace {

// The file has one record for all that is kept, and behind it one for each change; a copy of the
// first lies beside it. A record is lines "number NAME 3", "list NAME 1 2 3" and "answer REQUEST
// PACKAGES", both in hexadecimal digits and the packages zipped, then each message below a line
// "== NAME TYPE SUM", and the line "== end SUM": what has none was cut off. A message's sum is that
// of its name, type and text, the last one that of the lines. Older files have no sums, still older
// ones a single record without an end, no line that names the format, and no types.
constexpr std::string_view kHeading = "== ", kEnd = "== end", kFormat = "format ";

// Differs after any change of a single byte.
std::string sumOf(std::string_view bytes) {
  uint64_t sum = 0xCBF29CE484222325;
  for (const unsigned char byte : bytes) sum = (sum ^ byte) * 0x100000001B3;
  return fmt::format("{:016x}", sum);
}

std::string copyOf(const std::string& path) { return path + ".copy"; }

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
  explicit Part(const std::string& heading) {
    std::istringstream(heading) >> name >> message.type >> sum;
  }

  bool isWhole() const {
    if (!sum.empty()) return sum == sumOf(name + ' ' + message.type + ' ' + message.text);
    const Message* prototype = prototypeOf(name, message.type);
    return devserver::isWhole(message.text) && (!prototype || message.parse(*prototype));
  }

  std::string name, sum;
  Kept::Text message;
};

// What stands between two ends.
struct Record {
  std::string lines;
  std::vector<Part> parts;
};

bool hasRole(const Kept& kept) {
  const auto gid = kept.values.numbers.find("gid");
  return gid != kept.values.numbers.end() && gid->second != 0 && kept.messages.contains("role");
}

// False for a line that no server has written.
bool add(const std::string& line, Kept& kept) {
  std::istringstream words(line);
  std::string kind, name;
  words >> kind >> std::quoted(name);
  if (int value = 0; kind == "number" && words >> value) {
    kept.values.numbers[name] = value;
  } else if (kind == "list") {
    std::vector<int> values;
    while (words >> value) values.push_back(value);
    if (!words.eof()) return false;
    kept.values.lists[name] = std::move(values);
  } else if (std::string packages; kind == "answer" && words >> packages) {
    kept.remember({fromHex(name), unpack(fromHex(packages))});
  } else {
    return false;
  }
  return true;
}

void take(Record record, const std::string& sum, bool isFirst, Kept& kept, std::string& fault) {
  if (!sum.empty() && sum.substr(1) != sumOf(record.lines)) {
    fault = "its numbers are damaged";
  } else {
    if (isFirst) kept.values = {};
    std::istringstream lines(record.lines);
    for (std::string line; std::getline(lines, line);) {
      if (!line.starts_with(kFormat) && !add(line, kept))
        fault = "nothing is kept as " + line.substr(0, 40);
    }
  }
  for (Part& part : record.parts) {
    if (!part.isWhole()) {
      fault = part.name + " is damaged";
      continue;
    }
    kept.messages[part.name] = std::move(part.message);
  }
}

std::string linesOf(const Kept::Values& changes) {
  std::ostringstream lines;
  for (const auto& [name, value] : changes.numbers) {
    lines << "number " << std::quoted(name) << ' ' << value << '\n';
  }
  for (const auto& [name, values] : changes.lists) {
    lines << "list " << std::quoted(name);
    for (const int value : values) lines << ' ' << value;
    lines << '\n';
  }
  return lines.str();
}

// All, or those that the file lacks.
std::string linesOf(std::deque<Kept::Answer>& answers, bool all) {
  std::string lines;
  for (Kept::Answer& answer : answers) {
    if (!all && answer.isWritten) continue;
    lines += fmt::format("answer {} {}\n", toHex(answer.request), toHex(pack(answer.packages)));
    answer.isWritten = true;
  }
  return lines;
}

// What has been seen and the messages, all or those that the file lacks, behind the lines.
std::string recordOf(std::string lines, Kept& kept, bool all) {
  for (const auto& [name, value] : kept.values.numbers) {
    if (name.starts_with(Kept::kSeen)) lines += fmt::format("number \"{}\" {}\n", name, value);
  }
  const std::string end = fmt::format("{} {}\n", kEnd, sumOf(lines));
  for (auto& [name, message] : kept.messages) {
    if (all || !message.isWritten) {
      const std::string heading =
          fmt::format("{} {} ", name, message.type.empty() ? "-" : message.type);
      lines +=
          fmt::format("{}{}{}\n{}", kHeading, heading, sumOf(heading + message.text), message.text);
    }
    message.isWritten = true;
  }
  return lines + end;
}

}  // namespace

Kept PlayerFile::load() {
  Kept kept;
  if (m_path.empty() || !std::filesystem::exists(m_path)) return kept;
  const std::string fault = read(m_path, kept);
  if (fault.empty()) return kept;
  // Once more on top of the last whole file, which has what is damaged here.
  kept = {};
  if (std::filesystem::exists(copyOf(m_path))) read(copyOf(m_path), kept);
  read(m_path, kept);
  if (!hasRole(kept)) throw ScriptError(fault);
  copyAside(m_path, fault);
  m_whole = 0;
  save(kept, {});
  return kept;
}

// Takes all that is whole in there. Gives a fault, or "".
std::string PlayerFile::read(const std::string& path, Kept& kept) {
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
      take(std::exchange(record, {}), line.substr(kEnd.size()), m_whole == 0, kept, fault);
      if (m_whole == 0) m_whole = size;
    } else if (line.starts_with(kHeading)) {
      record.parts.emplace_back(line.substr(kHeading.size()));
    } else {
      ends |= line.starts_with(kFormat);
      (record.parts.empty() ? record.lines : record.parts.back().message.text).append(line) += '\n';
    }
  }
  m_appended = size - m_whole;
  // A change that was cut off is one that nobody has been told of. None may stand behind it.
  if (open && m_whole == 0) {
    // Its numbers may be half a line, and then others.
    take(std::move(record), ends ? " none" : "", true, kept, fault);
    if (ends || cutOff) fault = "it was cut off";
  }
  if (open || cutOff) m_whole = 0;
  if (!hasRole(kept)) fault = "it has no role";
  return fault;
}

void PlayerFile::save(Kept& kept, const Kept::Values& changes) {
  if (m_path.empty() || !hasRole(kept)) return;
  std::string lines = linesOf(changes) + linesOf(kept.answers, false);
  if (m_whole > 0 && m_appended + lines.size() <= m_whole) {
    const std::string change = recordOf(std::move(lines), kept, false);
    m_appended += change.size();
    m_saved = appendToFile(m_path, change);
    if (m_saved) return;
  }
  // The changes have grown longer than the first record, or the file has not taken one.
  lines =
      fmt::format("{}3\n", kFormat) + linesOf(kept.values.since({})) + linesOf(kept.answers, true);
  const std::string all = recordOf(std::move(lines), kept, true);
  m_saved = keepFile(m_path, all);
  m_whole = m_saved ? all.size() : 0;
  m_appended = 0;
  if (m_saved) static_cast<void>(keepFile(copyOf(m_path), all));  // what has failed is reported
}

}  // namespace plorx::devserver
