#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace plorx {

// Threads of its own for slow work, begun in the order in which it comes. Starts with the first
// jobs; at its end it drops what it has not begun.
class Worker {
 public:
  explicit Worker(unsigned threads = 1) : m_most(threads) {}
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
  unsigned m_most;
  std::vector<std::thread> m_threads;
};

}  // namespace plorx
