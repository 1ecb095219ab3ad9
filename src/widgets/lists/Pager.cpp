#include "widgets/lists/Pager.h"

namespace plorx {

void Pager::bind(int count, int index, const std::function<void(int)>& turned) const {
  const auto turnTo = [pager = *this, count, turned](int entry) {
    return [=] {
      pager.bind(count, entry, turned);
      turned(entry);
    };
  };
  previous.setVisible(index > 0).bindBTN("上一个", turnTo(index - 1));
  next.setVisible(index + 1 < count).bindBTN("下一个", turnTo(index + 1));
}

}  // namespace plorx
