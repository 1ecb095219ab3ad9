#pragma once

#include <map>
#include <memory>
#include <string>

#include "msgcomm.pb.h"

namespace plorx::devserver {

class AnswerFiles;

// One player's world: the role, and for each family the answer that tells all of it. That answer
// begins as the family's file and is changed by what the player does. Lives in one JSON file.
class Player {
 public:
  using Message = google::protobuf::Message;

  // Reads the player's file, when there is one. An empty path keeps him in memory only.
  Player(std::string deviceCode, std::string path, const AnswerFiles& files);
  ~Player();
  void save() const;

  const std::string& deviceCode() const { return m_deviceCode; }
  // 0 until a role has been created.
  int gid = 0;
  MsgRoleInfo role;

  template <class Answer>
  Answer& state(int id) {
    return static_cast<Answer&>(state(id));
  }
  Message& state(int id);

 private:
  std::string m_deviceCode, m_path;
  const AnswerFiles& m_files;
  std::map<int, std::unique_ptr<Message>> m_states;
};

}  // namespace plorx::devserver
