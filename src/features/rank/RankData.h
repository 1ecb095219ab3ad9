#pragma once

#include <memory>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsRank;

namespace plorx {

// The leaderboards by power, by stars and by a guild's power. The arena keeps its own.
class RankData : public Owner {
 public:
  enum Opt { POWER = 1, STARS, GUILD_POWER = 4 };

  RankData();
  ~RankData() override;
  static RankData& getInstance();

  void sendReq(Opt opt, const Reply& reply = {});

  // A list without rows leaves the rows that are held.
  void setAnsMsg(const MsgAnsRank& answer);
  const MsgAnsRank& getAnsMsg() const { return *m_ansmsg; }

 private:
  std::unique_ptr<MsgAnsRank> m_ansmsg;
};

}  // namespace plorx
