#pragma once

#include <optional>

#include "player/Holdings.h"
#include "widgets/Screen.h"

namespace plorx {

class EquipDataUnit;

// Custom event: a refine's result has replaced the extra attributes.
inline constexpr const char* kRefinedEvent = "jiLianOver";

// The page that rolls a piece's extra attributes anew, but for those that are locked. The result
// waits beside them until the player adopts it.
class JiLianLayer : public Screen {
 public:
  JiLianLayer();

  // The locks stay as long as the key does.
  void setItemKey(int key);

 private:
  void refresh();
  void showAttributes(const EquipDataUnit& piece);
  void showPending(const EquipDataUnit& piece);
  void showPrice();
  std::optional<ItemCost> price() const;

  unsigned lockMask() const;
  void onLockChanged(const View& box, bool checked);
  void unlock(const View& box);
  void refine();
  void replace();

  std::vector<View> m_rows;
  int m_key = 0, m_kind = 1;
};

}  // namespace plorx
