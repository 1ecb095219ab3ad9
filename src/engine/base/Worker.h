#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

namespace plorx {

// A thread of its own for slow work, done in the order in which it comes. Starts with the first
// job; at its end it drops what it has not begun.
class Worker {
 public:
  Worker() = default;
  ~Worker();
  Worker(const Worker&) = delete;
  Worker& operator=(const Worker&) = delete;

  void add(std::function<void()> job);

 private:
  void work();

  std::mutex m_lock;
  std::condition_variable m_news;
  std::deque<std::function<void()>> m_jobs;
  bool m_ending = false;
  std::thread m_thread;
};

}  // namespace plorx
