#pragma once

#include "features/welfare/WelfareTab.h"
#include "net/Poll.h"
#include "net/UnderWay.h"

namespace plorx {

// The rewards for time spent online, each with its countdown.
class OnlineAwardWidget : public WelfareTab {
 public:
  explicit OnlineAwardWidget(Callback<> tipsChanged);

 private:
  void query();
  void refreshList();
  void claim(int position);

  UnderWay m_asking;
  const std::function<void()> m_whenDue = pollingAgain(*this, [this] { query(); });
};

}  // namespace plorx
