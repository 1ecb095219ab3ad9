#pragma once

#include <fstream>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/FrameQueue.h"
#include "platform/Http.h"

namespace plorx {

// HTTP without a network: the test answers each address, at the start of the next frame. A download
// puts the answer's text into the file.
class ScriptedHttp : public Http {
 public:
  using Serve = std::function<HttpAnswer(const std::string& url)>;

  ScriptedHttp(std::shared_ptr<FrameQueue> queue, Serve serve)
      : m_queue(std::move(queue)), m_serve(std::move(serve)) {}

  std::vector<std::string> requests;  // addresses, in order
  std::vector<std::string> posts;     // address, a space, the text

  void get(const std::string& url, const Owner& owner, Done done) override {
    requests.push_back(url);
    m_queue->post([answer = m_serve(url), life = owner.life(), done = std::move(done)] {
      if (!life.expired()) done(answer);
    });
  }
  void post(const std::string& url, const std::string& text) override {
    posts.push_back(url + " " + text);
  }
  void download(const std::string& url, const std::string& path, const Owner& owner,
                Progress progress, Done done) override {
    get(url, owner, [=](HttpAnswer answer) {
      if (answer.isSuccess()) {
        progress(7.9);
        std::ofstream(path, std::ios::binary) << answer.text;
      }
      answer.text.clear();
      done(answer);
    });
  }

 private:
  std::shared_ptr<FrameQueue> m_queue;
  Serve m_serve;
};

}  // namespace plorx
