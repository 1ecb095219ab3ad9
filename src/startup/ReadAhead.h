#pragma once

#include <deque>
#include <functional>
#include <set>
#include <string>

#include "engine/scene/Scheduler.h"

namespace plorx {

struct LayoutElement;

// While the logos show, fills the caches with what res/ahead.txt names, one thing a frame: the way
// to the city then finds it there. What fails is only logged, and reported by whoever needs it.
class ReadAhead {
 public:
  ReadAhead();

 private:
  void readList();
  void read(const std::string& kind, const std::string& name);
  void addPartsOf(const LayoutElement& element);
  void step();

  std::deque<std::function<void()>> m_steps;
  std::set<std::string> m_layouts;  // that have been read
  Timer m_timer{0, [this](double) { step(); }};
};

}  // namespace plorx
