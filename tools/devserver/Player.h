#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "devserver/Kept.h"
#include "devserver/PlayerFile.h"

namespace plorx::devserver {

// One role, as rules read and change it: messages, numbers and lists of numbers, each under a name.
// Changes hold only from commit() on, which also writes them to the file. Families reach it through
// Visit.
class Player {
 public:
  // As his file has him, see PlayerFile::load(). An empty path keeps him in memory only.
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
  bool isSaved() const { return m_file.isSaved(); }

  // What he was sent for one of his last requests that have changed him; null for any other. With
  // the commit that it belongs to.
  const std::string* answerTo(const std::string& request) const;
  void keepAnswer(std::string request, std::string packages);
  void forgetAnswer(const std::string& request) { m_kept.forget(request); }

 private:
  struct Opened {
    std::unique_ptr<Message> now, before;
  };

  std::string m_key;
  PlayerFile m_file;
  Kept m_kept;  // as at the last commit
  Kept::Values m_now;
  std::map<std::string, Opened> m_messages;  // those that somebody has asked for
  std::optional<Kept::Answer> m_newAnswer;
  bool m_hasSeen = false;  // since his file was last written
};

}  // namespace plorx::devserver
