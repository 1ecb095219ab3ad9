#pragma once

#include "features/income/ConvertQueue.h"
#include "features/income/ConvertScreen.h"

namespace plorx {

// Orders of one, three or ten conversions, and the log of the last ones.
class MultiConvertLayer : public ConvertScreen {
 public:
  explicit MultiConvertLayer(const ConvertStyle& style);

 private:
  void showOffer() override;
  void order(int count);
  void sendConvertReq();
  void updateList();

  ConvertQueue m_queue;
};

}  // namespace plorx
