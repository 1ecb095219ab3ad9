/*
 * Turns hand-written text into protobuf messages. read finds the file and passes its text to
 * parse, which has fillIn replace the $ names by numbers before protobuf sees it. An unknown name
 * and text that does not fit the message both end in a ScriptError that names the source.
 */
#include "devserver/AnswerFiles.h"

#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/message.h>
#include <google/protobuf/text_format.h>

#include <cctype>
#include <charconv>
#include <cstdint>
#include <fstream>
#include <iterator>
#include <map>

#include "devserver/Calendar.h"
#include "engine/base/Guard.h"

namespace plorx::devserver {
namespace {

class FirstError : public google::protobuf::io::ErrorCollector {
 public:
  // The parser counts lines from 0, people from 1. Only the first error is kept.
  void AddError(int line, int, const std::string& message) override {
    if (text.empty()) text = std::to_string(line + 1) + ": " + message;
  }
  std::string text;
};

using Numbers = std::map<std::string, int64_t>;

// With now at 1000, "$now+60" becomes "1060" and "$now-60" becomes "940". A name ends at the first
// character that is not a letter.
std::string fillIn(const std::string& text, const Numbers& numbers, const std::string& file) {
  std::string filled;
  const char *at = text.data(), *end = at + text.size();
  while (at != end) {
    if (*at != '$') {
      filled += *at++;
      continue;
    }
    const char* name = ++at;
    while (at != end && std::isalpha(static_cast<unsigned char>(*at))) ++at;
    const auto found = numbers.find(std::string(name, at));
    if (found == numbers.end()) {
      throw ScriptError(file + ": unknown number $" + std::string(name, at));
    }
    int64_t difference = 0;
    if (at != end && (*at == '+' || *at == '-')) {
      // from_chars takes a minus but no plus, so a plus is stepped over first. Without digits
      // behind the sign the difference stays 0.
      at = std::from_chars(at + (*at == '+'), end, difference).ptr;
    }
    filled += std::to_string(found->second + difference);
  }
  return filled;
}

}  // namespace

bool AnswerFiles::read(const std::string& name, int gid, int now,
                       google::protobuf::Message& answer) const {
  const std::string path = m_folder + "/" + name + ".txt";
  std::ifstream file(path);
  if (!file) return false;
  parse(std::string(std::istreambuf_iterator<char>(file), {}), path, gid, now, answer);
  return true;
}

void AnswerFiles::parse(const std::string& text, const std::string& source, int gid, int now,
                        google::protobuf::Message& answer) const {
  const Numbers numbers = {
      {"gid", gid}, {"port", m_port}, {"now", now}, {"midnight", midnightBefore(now)}};
  FirstError error;
  google::protobuf::TextFormat::Parser parser;
  parser.RecordErrorsTo(&error);
  // Parsing clears the answer first, so nothing that it held before remains. Filling in adds no
  // line breaks, so the line in an error is that of the source.
  if (!parser.ParseFromString(fillIn(text, numbers, source), &answer)) {
    throw ScriptError(source + ":" + error.text);
  }
}

}  // namespace plorx::devserver
