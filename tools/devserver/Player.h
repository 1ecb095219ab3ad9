#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace google::protobuf {
class Message;
}

namespace plorx::devserver {

using google::protobuf::Message;

// All that is kept of one role: messages, numbers and lists of numbers, each under a name, in one
// text file. Changes hold only from commit() on, which writes what has changed. Families reach it
// through Visit.
class Player {
 public:
  // Numbers whose names begin so are no change by themselves: they are written with the next one,
  // and at the end.
  static constexpr const char* kSeen = "seen.";

  // Reads the player's file, when there is one. Of what is damaged in it, only that is lost which
  // the file's copy lacks, too; without a role it is a ScriptError. A file that cannot be read is a
  // std::system_error. An empty path keeps him in memory only.
  Player(std::string key, std::string path);
  ~Player();

  const std::string& key() const { return m_key; }
  // 0 until a role has been created.
  int gid() { return number("gid"); }
  std::string roleName();

  // One that is asked for the first time is empty, and is then handed to `begin`. A name keeps its
  // type for good, since files tell it: another type needs another name.
  Message& message(const std::string& name, const Message& prototype,
                   const std::function<void(Message&)>& begin = {});
  // As it was at the last commit; null when nobody has asked for it since.
  const Message* before(const std::string& name) const;
  int& number(const std::string& name) { return m_now.numbers[name]; }
  std::vector<int>& list(const std::string& name) { return m_now.lists[name]; }
  void forgetNumbers(const std::string& prefix);

  void commit();
  void rollBack();
  // False while the disk does not take his changes.
  bool isSaved() const { return m_saved; }

  // What he was sent for one of his last requests that have changed him; null for any other. With
  // the commit that it belongs to.
  const std::string* answerTo(const std::string& request) const;
  void keepAnswer(std::string request, std::string packages);
  void forgetAnswer(const std::string& request);

 private:
  struct Kept {
    std::string type;  // its message's; older files do not name it
    std::string text;
    bool isWritten = true;  // or the file has an older one, or none
    std::unique_ptr<Message> now, before;
  };
  struct Numbers {
    std::map<std::string, int> numbers;
    std::map<std::string, std::vector<int>> lists;
  };
  struct Answer {
    std::string request, packages;
  };
  struct Record;
  void load();
  std::string read(const std::string& path);
  void take(Record record, const std::string& sum, bool isFirst, std::string& fault);
  bool add(const std::string& line);
  void remember(Answer answer);
  static std::string lineOf(const Answer& answer);
  std::string changesSince(const Numbers& old) const;
  std::string record(std::string lines, bool whole);
  void save(const std::string& changes);

  std::string m_key, m_path;
  std::map<std::string, Kept> m_messages;
  Numbers m_now, m_before;
  std::deque<Answer> m_answers;  // the last one at the end
  std::optional<Answer> m_newAnswer;
  bool m_saved = true, m_hasSeen = false;
  size_t m_whole = 0, m_appended = 0;  // bytes: of the first record, and of those behind it
};

}  // namespace plorx::devserver
