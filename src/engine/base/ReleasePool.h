#pragma once

#include <vector>

namespace plorx {

class Counted;

// Objects that nobody holds any more, kept until the end of the frame. The director owns one; while
// none exists, an object ends with its last holder.
class ReleasePool {
 public:
  ReleasePool();
  ~ReleasePool();
  ReleasePool(const ReleasePool&) = delete;
  ReleasePool& operator=(const ReleasePool&) = delete;

  // Ends all that is still without a holder, and what falls free by that.
  void drain();

 private:
  friend class Counted;
  static ReleasePool* s_current;

  ReleasePool* m_outer;
  std::vector<const Counted*> m_objects;
};

}  // namespace plorx
