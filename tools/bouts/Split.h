#pragma once

#include <functional>
#include <span>
#include <type_traits>
#include <vector>

namespace plorx::bouts {

// Memory that forked processes share.
class SharedMemory {
 public:
  explicit SharedMemory(size_t bytes);
  ~SharedMemory();
  SharedMemory(const SharedMemory&) = delete;
  SharedMemory& operator=(const SharedMemory&) = delete;

  void* data() const { return m_data; }

 private:
  size_t m_bytes;
  void* m_data;
};

// Calls `one` for each number below `count`, in so many processes: a process has one battle at a
// time. Throws when one of them fails.
void splitAmong(int processes, int count, const std::function<void(int)>& one);

// What `one` returns for each number below `count`.
template <class T>
std::vector<T> collect(int processes, int count, const std::function<T(int)>& one) {
  static_assert(std::is_trivially_copyable_v<T>);
  const SharedMemory memory(sizeof(T) * static_cast<size_t>(count));
  const std::span results(static_cast<T*>(memory.data()), static_cast<size_t>(count));
  splitAmong(processes, count, [&](int i) { results[static_cast<size_t>(i)] = one(i); });
  return {results.begin(), results.end()};
}

}  // namespace plorx::bouts
