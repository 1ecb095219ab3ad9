/*
 * Turns each analytics call into text such as "setLevel(7)" and appends it to one list, so a test
 * can compare the calls, their values and their order at once. Nothing is sent.
 */
#pragma once

#include <fmt/format.h>

#include <vector>

#include "platform/Analytics.h"

namespace plorx {

// Writes down each call as one line.
class RecordingAnalytics : public Analytics {
 public:
  std::vector<std::string> calls;  // "setLevel(7)"
  // What setAccount returns. The call is written down either way, so a test can set this to false
  // and still see the attempt.
  bool hasAccount = true;

  void start(const std::string& appKey, const std::string& channel) override {
    record("start({}, {})", appKey, channel);
  }
  bool setAccount(const std::string& id) override {
    record("setAccount({})", id);
    return hasAccount;
  }
  void setAccountType(int type) override { record("setAccountType({})", type); }
  void setGender(Gender gender) override {
    record("setGender({})", gender == Gender::male ? "male" : "female");
  }
  void setGameServer(const std::string& server) override { record("setGameServer({})", server); }
  void setLevel(int level) override { record("setLevel({})", level); }
  void event(const std::string& id, const std::map<std::string, std::string>& data) override {
    // The map hands out its keys in sorted order, whatever order they were put in: "buy" with n=2
    // and id=7 gives "event(buy, id=7, n=2)".
    std::string line = id;
    for (const auto& [key, value] : data) line += fmt::format(", {}={}", key, value);
    record("event({})", line);
  }
  void missionBegin(const std::string& id) override { record("missionBegin({})", id); }
  void missionCompleted(const std::string& id) override { record("missionCompleted({})", id); }
  void missionFailed(const std::string& id, const std::string& cause) override {
    record("missionFailed({}, {})", id, cause);
  }

 private:
  template <class... Values>
  void record(fmt::format_string<const Values&...> line, const Values&... values) {
    calls.push_back(fmt::format(line, values...));
  }
};

}  // namespace plorx
