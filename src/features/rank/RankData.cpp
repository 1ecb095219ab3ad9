/*
 * Requests one leaderboard at a time and merges the answers into a single message that the boards
 * read. The data arrives through setAnsMsg; the reply given to sendReq carries none of it.
 */
#include "features/rank/RankData.h"

#include "msgrank.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

RankData::RankData() : m_ansmsg(std::make_unique<MsgAnsRank>()) {}
RankData::~RankData() = default;

RankData& RankData::getInstance() { return ScriptMgr::current().get<RankData>(); }

void RankData::sendReq(Opt opt, const Reply& reply) {
  request(msgType_Rank, roleRequest<MsgReqRank>(opt), reply);
}

void RankData::setAnsMsg(const MsgAnsRank& answer) {
  // The rows lie one level down, in a message for each ranking, so the merge rules have to reach
  // inside these fields.
  takeAllBut(*m_ansmsg, answer,
             {MergeRule::inside(MsgAnsRank::kFightRankFieldNumber),
              MergeRule::inside(MsgAnsRank::kStarRankFieldNumber),
              MergeRule::inside(MsgAnsRank::kXiqiRankFieldNumber),
              MergeRule::inside(MsgAnsRank::kFairyauFightRankFieldNumber)});
}

}  // namespace plorx
