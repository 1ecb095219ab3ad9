#pragma once

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <map>

#include "platform/StoreChannel.h"

namespace plorx {

// Writes down each call as one line, and speaks for the store's SDK.
class RecordingStore : public StoreChannel {
 public:
  std::vector<std::string> calls;           // "login(2)"
  std::map<std::string, Listener> adapter;  // the listener given last to each adapter method

  void bindEvent(Event event) override { m_event = std::move(event); }
  void init() override { calls.push_back("init()"); }
  void login(const std::vector<int>& extra) override { record("login", extra); }
  void logout() override { calls.push_back("logout()"); }
  void quitGame() override { calls.push_back("quitGame()"); }
  void realName() override { calls.push_back("realName()"); }
  void uploadInfo(const std::vector<std::string>& values) override { record("uploadInfo", values); }
  void updateExtendData(const std::vector<std::string>& values) override {
    record("updateExtendData", values);
  }
  void callAdapter(const std::string& method, const std::string& signature,
                   const std::vector<Argument>& arguments) override {
    std::vector<std::string> texts;
    for (const Argument& argument : arguments) {
      if (const auto* listener = std::get_if<Listener>(&argument)) adapter[method] = *listener;
      const auto* text = std::get_if<std::string>(&argument);
      texts.push_back(text ? *text : "listener");
    }
    record(method + signature, texts);
  }

  // An event of the SDK: its id first, then its values.
  void raise(const std::vector<std::string>& values) const {
    if (const Event event = m_event) event(values);
  }

 private:
  template <class Values>
  void record(const std::string& name, const Values& values) {
    calls.push_back(fmt::format("{}({})", name, fmt::join(values, ", ")));
  }

  Event m_event;
};

}  // namespace plorx
