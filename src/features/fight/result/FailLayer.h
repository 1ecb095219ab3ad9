#pragma once

#include "features/fight/result/ResultLayer.h"

namespace plorx {

// After a lost battle: once more, back, or one of three ways to grow stronger.
class FailLayer : public ResultLayer {
 public:
  explicit FailLayer(FightLogicManager& battle);

 private:
  void showGrowth() const;
};

}  // namespace plorx
