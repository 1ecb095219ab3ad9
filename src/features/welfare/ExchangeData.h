#pragma once

#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"

namespace plorx {

// Gift codes. The server decides what a code is worth; the result code says whether it was good.
class ExchangeData : public Owner {
 public:
  static ExchangeData& getInstance();

  // False, and nothing is asked, without a code.
  bool redeem(const std::string& code, const Reply& reply);
};

}  // namespace plorx
