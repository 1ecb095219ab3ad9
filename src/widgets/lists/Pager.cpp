/*
 * Every turn binds both arrows anew for its entry and then reports it. The handlers hold copies of
 * pager and callback, so neither must outlive bind().
 */
#include "widgets/lists/Pager.h"

namespace plorx {

void Pager::bind(int count, int index, const std::function<void(int)>& turned) const {
  const auto turnTo = [pager = *this, count, turned](int entry) {
    return [=] {
      pager.bind(count, entry, turned);
      turned(entry);
    };
  };
  previous.setVisible(index > 0).bindBTN(screen + " " + previous->name(), turnTo(index - 1));
  next.setVisible(index + 1 < count).bindBTN(screen + " " + next->name(), turnTo(index + 1));
}

}  // namespace plorx
