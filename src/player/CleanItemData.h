#pragma once

#include <memory>

#include "engine/base/Ref.h"

class MsgAnsInstance;
class MsgSectionUnit;

namespace plorx {

// What the last sweep of a stage gave.
class CleanItemData : public Owner {
 public:
  CleanItemData();
  ~CleanItemData() override;
  static CleanItemData& getInstance();

  // Of several sections the last one counts.
  void takeSweep(const MsgAnsInstance& answer);
  // Items, experience and silver; null before the first sweep.
  const MsgSectionUnit* result() const { return m_result.get(); }

 private:
  std::unique_ptr<MsgSectionUnit> m_result;
};

}  // namespace plorx
