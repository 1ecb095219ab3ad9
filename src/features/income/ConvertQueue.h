#pragma once

namespace plorx {

// Conversions that have been ordered. They go to the server one at a time.
class ConvertQueue {
 public:
  // False when they do not fit into what is left today, beside those that are still open.
  bool order(int count, int left) {
    if (m_open + count > left) return false;
    m_open += count;
    return true;
  }
  // True when one is to be sent now.
  bool next() {
    if (m_waiting || empty()) return false;
    m_waiting = true;
    return true;
  }
  void answered() {
    m_waiting = false;
    --m_open;
  }
  void refused() { *this = {}; }
  bool empty() const { return m_open == 0; }

 private:
  int m_open = 0;  // with the one on its way
  bool m_waiting = false;
};

}  // namespace plorx
