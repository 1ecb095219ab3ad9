#pragma once

#include <deque>
#include <functional>
#include <set>
#include <string>

namespace plorx {

struct LayoutElement;

// Fills the caches with what res/ahead.txt names: the way to the city then finds it there. What
// fails is only logged, and reported by whoever needs it.
class ReadAhead {
 public:
  ReadAhead();
  // After the list all other tables and layouts, so that no screen reads them as it opens.
  void addRest();

  // Reads on for a few milliseconds; nothing at the end of the list.
  void step();
  bool isDone() const { return m_steps.empty(); }
  // From 0 to 1.
  double share() const;

 private:
  void next();
  void readList();
  void read(const std::string& kind, const std::string& name);
  void addPartsOf(const LayoutElement& element);

  std::deque<std::function<void()>> m_steps;
  size_t m_taken = 0;
  std::set<std::string> m_layouts;  // that have been read
};

}  // namespace plorx
