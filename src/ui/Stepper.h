#pragma once

#include <algorithm>

namespace plorx {

// A count that the player chooses between 1 and a limit. It is 0 while the limit is.
class Stepper {
 public:
  explicit Stepper(int limit = 0) : m_limit(std::max(limit, 0)), m_count(std::min(m_limit, 1)) {}

  // The choice stays as far as the new limit lets it.
  void setLimit(int limit) {
    m_limit = std::max(limit, 0);
    m_count = std::clamp(m_count, std::min(m_limit, 1), m_limit);
  }

  int count() const { return m_count; }
  bool canAdd() const { return m_count < m_limit; }
  bool canSubtract() const { return m_count > 1; }

  void add() { m_count += canAdd(); }
  void subtract() { m_count -= canSubtract(); }
  void toLimit() { m_count = m_limit; }

 private:
  int m_limit, m_count;
};

}  // namespace plorx
