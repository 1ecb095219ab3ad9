#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsRisk;
class MsgRiskUnit;

namespace plorx {

// An answer about the adventure has come, asked for or not.
inline constexpr const char* kAdventureEvent = "caveAdventure";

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
  // The events in markup, with a heading above those that have been collected.
  std::vector<std::string> logLines() const;

  // What happened, in rich-text markup; empty for an event that the table lacks.
  static std::string formatEvet(const MsgRiskUnit& event, Prizes prizes = Prizes::Show);
  // The same, segment by segment.
  static std::vector<std::string> splitString(const MsgRiskUnit& event);

 private:
  std::unique_ptr<MsgAnsRisk> m_msg_ans;
};

}  // namespace plorx
