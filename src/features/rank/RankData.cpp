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
  using Power = MsgFightRank;
  using Stars = MsgStarRank;
  using Waves = MsgXiQiRank;
  using Guilds = MsgFairyauFightRank;
  takePresent(*m_ansmsg, answer, {MsgAnsRank::kGidFieldNumber, MsgAnsRank::kOptFieldNumber});
  takePresent(
      *m_ansmsg->mutable_fight_rank(), answer.fight_rank(),
      {Power::kFightListFieldNumber, Power::kMyOrderFieldNumber, Power::kMyFightingFieldNumber});
  takePresent(*m_ansmsg->mutable_star_rank(), answer.star_rank(),
              {Stars::kStarListFieldNumber, Stars::kMyOrderFieldNumber, Stars::kMyStarFieldNumber});
  takePresent(*m_ansmsg->mutable_xiqi_rank(), answer.xiqi_rank(),
              {Waves::kXiqiListFieldNumber, Waves::kMyOrderFieldNumber, Waves::kMyWaveFieldNumber});
  takePresent(*m_ansmsg->mutable_fairyau_fight_rank(), answer.fairyau_fight_rank(),
              {Guilds::kFightListFieldNumber, Guilds::kMyOrderFieldNumber,
               Guilds::kMyFightFieldNumber, Guilds::kMyFairyauNameFieldNumber});
}

}  // namespace plorx
