#pragma once

#include <memory>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsAuction;
class MsgDetailData;

namespace plorx {

struct DayLog;

// What a chapter of the guild's dungeon has yielded, and who applies for it.
class FairyauAuctionData : public Owner {
 public:
  enum Opt { SPOILS = 1, HARM_RANK, ALLOT_LOG, APPLY };

  FairyauAuctionData();
  ~FairyauAuctionData() override;
  static FairyauAuctionData& getInstance();

  // Makes it the dungeon's current chapter and forgets the spoils of the last one.
  void reqSpoils(int chapter, const Reply& reply);
  void reqHarmRank(int chapter, const Reply& reply);
  void reqAllotLog(const Reply& reply);
  void apply(int item_id, const Reply& reply);  // in the dungeon's current chapter

  void setMsgAuctionAns(const MsgAnsAuction& answer);
  const MsgAnsAuction& getMsgAuctionAns() const { return *m_msg; }
  int stock(int item_id) const;
  // Null when nobody has applied for it.
  const MsgDetailData* applications(int item_id) const;
  // The player's place among those who applied, from 1; 0 when he has not.
  int ownPlace(int item_id) const;
  // What the player waits for; 0 for nothing.
  int ownItem() const;
  // Who has been given what, as rich text. Each line stands under its own day.
  DayLog getAllotLog() const;

 private:
  void auctionMsgReq(Opt opt, int chapter, int item_id, const Reply& reply);

  std::unique_ptr<MsgAnsAuction> m_msg;
};

}  // namespace plorx
