#pragma once

#include <gmock/gmock.h>

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "devserver/families/Divine.h"
#include "devserver/Family.h"
#include "devserver/World.h"
#include "engine/base/Guard.h"

namespace plorx::devserver {

// One player in front of the server's rules, without a wire and without the client.
class Session {
 public:
  static constexpr int kStart = 1'799'978'400;  // a Friday, 10:00

  // Logged in: on kNewZone as a new role, on kVeteransZone as the veteran. With a folder, he is
  // whoever an earlier session has left there.
  explicit Session(Zone zone = kNewZone, const std::string& folder = "",
                   const std::string& looks = "element: 1 is_male: 1");

  // The request in text format. After a refusal the answer is empty.
  template <class Answer>
  Answer ask(int id, const std::string& request) {
    send(id, request);
    return got<Answer>(id);
  }
  // Returns the result code. A client that has heard no answer asks again with a msgact above 0.
  int send(int id, const std::string& request, int msgact = 0);
  int order(int opt, const std::string& text = "");
  // Reads or prepares the player as a rule would.
  void with(const std::function<void(Visit&)>& action);
  int amount(int item);
  // Has another fortune until it favours the module, or does not. Returns its bonus.
  int seekFortune(Favour module, bool favoured);

  // Of the last request: the ids of all that came, in order, and the nth message of an id.
  std::vector<int> ids() const;
  template <class Answer>
  Answer got(int id, int nth = 0) const {
    Answer answer;
    EXPECT_TRUE(answer.ParseFromString(body(id, nth)));
    return answer;
  }

  int now = kStart;
  int gid = 0;
  std::string token;  // of his last login; another device of his has its own
  // What the server has reported. A test that expects something takes it away.
  std::vector<std::string> reports;

 private:
  struct Received {
    int id, code;
    std::string body;
  };
  struct Reports {
    ~Reports() { EXPECT_THAT(all, testing::IsEmpty()); }
    std::vector<std::string>& all;
  };
  World::Send receiver();
  std::string body(int id, int nth) const;

  Reports m_reports{reports};
  ErrorTrap m_trap{[this](const std::string& report) { reports.push_back(report); }};
  Zone m_zone;
  World m_world;
  std::vector<Received> m_received;
};

}  // namespace plorx::devserver
