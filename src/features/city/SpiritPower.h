#pragma once

#include <cstdint>

#include "ui/View.h"

namespace plorx {

// How spirit power gathers.
struct SpiritRate {
  int interval = 0;  // seconds; 0 while the server has not told
  int step = 0, cap = 0;
};

struct SpiritStore {
  int64_t amount = 0;
  int64_t secondsToFull = 0;
  friend bool operator==(const SpiritStore&, const SpiritStore&) = default;
};

// `elapsed`: seconds since the last collection.
SpiritStore spiritStore(const SpiritRate& rate, int64_t elapsed);

// The meditating figure in the city, with what it has gathered.
class SpiritPower : public Owner {
 public:
  explicit SpiritPower(const View& city);
  // Follows the clock and the role's element.
  void refresh();

 private:
  void getFairy();
  void showInfoLingLi() const;

  const View m_building, m_info, m_collected, m_full;
  int m_element = -1;
};

}  // namespace plorx
