#pragma once

#include <memory>

#include "engine/base/Ref.h"
#include "net/Request.h"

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

  void load(const Reply& reply);
  // What load() has brought becomes the campaign's team, unless none of its cards is the player's.
  void takeCampaignTeam() const;
  // Sends the team that the team setup has just made.
  void saveCampaign(bool withRune, const Reply& reply);

  void setAnsMsg(const MsgAnsMatrix& answer);
  const MsgAnsMatrix& getAnsMsg() const { return *m_msg; }

 private:
  std::unique_ptr<MsgAnsMatrix> m_msg;
};

}  // namespace plorx
