#pragma once

#include "platform/ShareKit.h"

namespace plorx {

class RecordingShareKit : public ShareKit {
 public:
  int panels = 0;

  void setResult(Result result) override { m_result = std::move(result); }
  bool openPanel() override { return ++panels > 0; }

  // The player has shared, or has not.
  void finish(int platform, bool success) const {
    if (const Result result = m_result) result(platform, success);
  }

 private:
  Result m_result;
};

}  // namespace plorx
