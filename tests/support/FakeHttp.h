#pragma once

#include <fstream>
#include <string>
#include <vector>

#include "platform/Http.h"

namespace plorx {

// Keeps the requests until the test answers them.
class FakeHttp : public Http {
 public:
  struct Request {
    std::string url, text, path;  // the text of a post, the file of a download
    std::weak_ptr<const void> life;
    Progress progress;
    Done done;
  };
  std::vector<Request> requests;  // open ones, oldest first

  void get(const std::string& url, const Owner& owner, Done done) override {
    requests.push_back({url, "", "", owner.life(), nullptr, std::move(done)});
  }
  void post(const std::string& url, const std::string& text) override {
    requests.push_back({url, text, "", {}, nullptr, nullptr});
  }
  void download(const std::string& url, const std::string& path, int64_t, const Owner& owner,
                Progress progress, Done done) override {
    requests.push_back({url, "", path, owner.life(), std::move(progress), std::move(done)});
  }

  // Answers the oldest request; a successful download gets the text as its file.
  void answer(int status, const std::string& text = "") {
    const Request request = std::move(requests.at(0));
    requests.erase(requests.begin());
    const HttpAnswer answer{status, text};
    if (!request.path.empty() && answer.isSuccess())
      std::ofstream(request.path, std::ios::binary) << text;
    if (request.done && !request.life.expired()) request.done(answer);
  }
};

}  // namespace plorx
