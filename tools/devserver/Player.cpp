#include "devserver/Player.h"

#include <google/protobuf/message.h>
#include <google/protobuf/text_format.h>

#include <algorithm>
#include <charconv>
#include <fstream>
#include <iomanip>
#include <sstream>

#include "devserver/KeepFile.h"
#include "engine/base/Guard.h"

namespace plorx::devserver {
namespace {

using google::protobuf::TextFormat;

// The file: lines "number NAME 3", "list NAME 1 2 3" and "answer REQUEST PACKAGES", the last two in
// hexadecimal digits, then each message below a line "== NAME".
constexpr std::string_view kHeading = "== ";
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

}  // namespace

Player::Player(std::string key, std::string path) : m_key(std::move(key)), m_path(std::move(path)) {
  if (!m_path.empty()) load();
  m_before = m_now;
}

Player::~Player() = default;

void Player::load() {
  std::ifstream file(m_path);
  Kept* kept = nullptr;
  for (std::string line; std::getline(file, line);) {
    if (line.starts_with(kHeading)) {
      kept = &m_messages[line.substr(kHeading.size())];
    } else if (kept) {
      kept->text.append(line) += '\n';
    } else {
      std::istringstream words(line);
      std::string kind, name;
      words >> kind >> std::quoted(name);
      if (kind == "number") words >> number(name);
      for (int value; kind == "list" && words >> value;) list(name).push_back(value);
      if (std::string packages; kind == "answer" && words >> packages) {
        m_answers.push_back({fromHex(name), fromHex(packages)});
      }
    }
  }
}

void Player::save() const {
  std::ostringstream file;
  for (const auto& [name, value] : m_now.numbers) {
    if (value != 0) file << "number " << std::quoted(name) << ' ' << value << '\n';
  }
  for (const auto& [name, values] : m_now.lists) {
    file << "list " << std::quoted(name);
    for (const int value : values) file << ' ' << value;
    file << '\n';
  }
  for (const Answer& answer : m_answers) {
    file << "answer " << toHex(answer.request) << ' ' << toHex(answer.packages) << '\n';
  }
  for (const auto& [name, kept] : m_messages) file << kHeading << name << '\n' << kept.text;
  keepFile(m_path, file.str());
}

Message& Player::message(const std::string& name, const Message& prototype,
                         const std::function<void(Message&)>& begin) {
  const bool known = m_messages.contains(name);
  Kept& kept = m_messages[name];
  if (!kept.now) {
    std::unique_ptr<Message> message(prototype.New());
    TextFormat::Parser parser;
    parser.AllowUnknownField(true);
    if (!parser.ParseFromString(kept.text, message.get())) {
      throw ScriptError(m_path + ": " + name + " is no " + prototype.GetTypeName());
    }
    if (!known && begin) {
      begin(*message);
      kept.text = textOf(*message);
    }
    kept.now = std::move(message);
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

void Player::forgetNumbers(const std::string& prefix) {
  for (auto& [name, value] : m_now.numbers) {
    if (name.starts_with(prefix)) value = 0;
  }
}

void Player::commit() {
  bool changed = m_now != m_before;
  m_before = m_now;
  for (auto& [name, kept] : m_messages) {
    const std::unique_ptr<Message> before = std::move(kept.before);
    if (!before || before->SerializeAsString() == kept.now->SerializeAsString()) continue;
    kept.text = textOf(*kept.now);
    changed = true;
  }
  std::optional<Answer> answer = std::exchange(m_newAnswer, {});
  if (!changed) return;
  if (answer) {
    forgetAnswer(answer->request);
    m_answers.push_back(std::move(*answer));
    if (m_answers.size() > kAnswers) m_answers.pop_front();
  }
  if (!m_path.empty() && gid() != 0) save();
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
