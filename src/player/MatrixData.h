#pragma once

#include <memory>

#include "engine/base/Ref.h"

class MsgAnsMatrix;

namespace plorx {

// The formation family: keeps the campaign's team, and hands the teams told at login to their
// modes.
class MatrixData : public Owner {
 public:
  enum Opt { CAMPAIGN = 1, SAVE_CAMPAIGN, ALL_MODES };

  MatrixData();
  ~MatrixData() override;
  static MatrixData& getInstance();

  void setAnsMsg(const MsgAnsMatrix& answer);
  const MsgAnsMatrix& getAnsMsg() const { return *m_msg; }

 private:
  std::unique_ptr<MsgAnsMatrix> m_msg;
};

}  // namespace plorx
