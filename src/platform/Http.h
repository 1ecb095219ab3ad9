#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Ref.h"

namespace plorx {

struct HttpAnswer {
  int status = 0;    // 0: no whole answer came
  std::string text;  // without a status: why
  bool diskFull = false;
  bool isSuccess() const { return status >= 200 && status <= 206; }
};

// Requests over HTTP and HTTPS. Everything is called back on the game thread, at the start of a
// frame, and never after its owner is gone: his requests end with him.
class Http {
 public:
  using Done = std::function<void(const HttpAnswer& answer)>;
  using Progress = std::function<void(double percent)>;  // 0 to 100

  virtual ~Http() = default;

  // `done` is called exactly once, also when no answer comes, or one too long for a text.
  virtual void get(const std::string& url, const Owner& owner, Done done) = 0;
  // Sends a text as a form; nobody waits for the answer.
  virtual void post(const std::string& url, const std::string& text) = 0;
  // Into the file `path`, which appears only when it is whole. One download runs at a time, the
  // next ones wait. The answer's text is empty. It fails beyond `limit` bytes.
  virtual void download(const std::string& url, const std::string& path, int64_t limit,
                        const Owner& owner, Progress progress, Done done) = 0;
};

std::string urlEncode(std::string_view text);

}  // namespace plorx
