#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsRisk;
class MsgRiskUnit;

namespace plorx {

// The card adventure: one card is away and finds things until the player collects them.
class RiskData : public Owner {
 public:
  enum Opt { GET_INFO = 1, SendCard, GET_PROFIT };
  enum class Prizes { Show, Hide };

  RiskData();
  ~RiskData() override;
  static RiskData& getInstance();

  void riskReqOpt(Opt opt, const Reply& reply = {});
  void sendCard(int card_id, const Reply& reply = {});

  void setMsgAns(const MsgAnsRisk& answer);
  const MsgAnsRisk& getMsgAns() const { return *m_msg_ans; }
  // Nobody is away, or something waits to be collected.
  bool checkRiskState() const;

  // What happened, in rich-text markup; empty for an event that the table lacks.
  static std::string formatEvet(const MsgRiskUnit& event, Prizes prizes = Prizes::Show);
  // The same, segment by segment.
  static std::vector<std::string> splitString(const MsgRiskUnit& event);

 private:
  std::unique_ptr<MsgAnsRisk> m_msg_ans;
};

}  // namespace plorx
