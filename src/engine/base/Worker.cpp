/*
 * Runs jobs on up to m_most threads; each add() starts one more until there are enough.
 */
#include "engine/base/Worker.h"

#include <utility>

namespace plorx {

Worker::~Worker() {
  {
    const std::lock_guard lock(m_lock);
    m_ending = true;
  }
  // All must wake to see m_ending. Running jobs are finished before join() returns, waiting ones
  // are dropped.
  m_news.notify_all();
  for (std::thread& thread : m_threads) thread.join();
}

void Worker::add(std::function<void()> job) {
  {
    const std::lock_guard lock(m_lock);
    m_jobs.push_back(std::move(job));
  }
  if (m_threads.size() < m_most) m_threads.emplace_back([this] { work(); });
  m_news.notify_one();
}

void Worker::work() {
  std::unique_lock lock(m_lock);
  while (true) {
    m_news.wait(lock, [this] { return m_ending || !m_jobs.empty(); });
    if (m_ending) return;
    const std::function<void()> job = std::move(m_jobs.front());
    m_jobs.pop_front();
    // Unlocked while the job runs, so others can add and take jobs.
    lock.unlock();
    job();
    lock.lock();
  }
}

}  // namespace plorx
