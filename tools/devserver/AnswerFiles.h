#pragma once

#include <string>

namespace google::protobuf {
class Message;
}

namespace plorx::devserver {

// Answers written by hand: messages in protobuf's text format, one a file, named after the family
// ("Shop.txt") or one of its sub-operations ("Shop.8.txt"). A name after $ stands for a number of
// the moment, alone or with a difference: $gid, $port, $now, $now+3600, $midnight.
class AnswerFiles {
 public:
  explicit AnswerFiles(std::string folder) : m_folder(std::move(folder)) {}
  // Where the server can be reached.
  void setPort(int port) { m_port = port; }

  // False when there is no such file. A file that cannot be read as this message is an error that
  // names it and the line. Read anew each time, so that an edit shows at once.
  bool read(const std::string& name, int gid, int now, google::protobuf::Message& answer) const;
  // The same from a text; `source` names it in an error.
  void parse(const std::string& text, const std::string& source, int gid, int now,
             google::protobuf::Message& answer) const;

 private:
  std::string m_folder;
  int m_port = 0;
};

}  // namespace plorx::devserver
