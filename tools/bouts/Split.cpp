/*
 * Spreads numbered jobs over forked processes and waits for them all. Results come back only
 * through memory mapped before the fork, as other writes by a child stay in its own copy.
 */
#include "bouts/Split.h"

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <iostream>

#include "engine/base/Guard.h"

namespace plorx::bouts {

SharedMemory::SharedMemory(size_t bytes)
    : m_bytes(std::max<size_t>(bytes, 1)),
      m_data(mmap(nullptr, m_bytes, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) {
  if (m_data == MAP_FAILED) throw ScriptError("no memory to share");
}

SharedMemory::~SharedMemory() { munmap(m_data, m_bytes); }

void splitAmong(int processes, int count, const std::function<void(int)>& one) {
  // Text still buffered would be copied into each child and printed again.
  std::cout.flush();
  std::vector<pid_t> children;
  for (int first = 0; first < processes; ++first) {
    const pid_t child = fork();
    if (child < 0) throw ScriptError("cannot start another process");
    if (child > 0) {
      children.push_back(child);
      continue;
    }
    // The child leaves without a clean-up: what it has inherited belongs to its parent.
    try {
      // With 3 processes and 8 jobs, the second child takes 1, 4 and 7.
      for (int i = first; i < count; i += processes) one(i);
      std::cout.flush();
      _exit(0);
    } catch (const std::exception& error) {
      std::cerr << error.what() << std::endl;
      _exit(1);
    }
  }
  bool failed = false;
  for (const pid_t child : children) {
    int status = 0;
    failed |= waitpid(child, &status, 0) != child || status != 0;
  }
  if (failed) throw ScriptError("some of the fights could not be fought");
}

}  // namespace plorx::bouts
