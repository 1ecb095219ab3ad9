#pragma once

#include <future>
#include <map>
#include <memory>

#include "platform/Http.h"

namespace plorx {

class FrameQueue;

class CurlHttp : public Http {
 public:
  explicit CurlHttp(std::shared_ptr<FrameQueue> queue);
  ~CurlHttp() override;

  void get(const std::string& url, const Owner& owner, Done done) override;
  void post(const std::string& url, const std::string& text) override;
  void download(const std::string& url, const std::string& path, int64_t limit, const Owner& owner,
                Progress progress, Done done) override;

 private:
  class Transfer;
  class Worker;
  // What is to be called stays on the game thread: it may hold things that no other thread may
  // touch.
  struct Caller {
    std::weak_ptr<const void> life;
    Progress progress;
    Done done;
  };

  // From the worker: the call runs on the game thread, if this still exists then.
  void tell(std::function<void()> call) const;
  void onProgress(int id, double percent);
  void onDone(int id, const HttpAnswer& answer);

  const std::shared_ptr<FrameQueue> m_queue;
  const Owner m_self;
  const std::weak_ptr<const void> m_life = m_self.life();
  std::map<int, Caller> m_callers;
  int m_lastId = 0;
  // To get the library ready takes milliseconds, which the first picture does not wait for.
  std::shared_future<std::unique_ptr<Worker>> m_worker;
};

}  // namespace plorx
