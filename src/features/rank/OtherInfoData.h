#pragma once

#include "engine/base/Ref.h"
#include "net/Request.h"
#include "runtime/Enums.h"
#include "widgets/lists/PlayerInfoView.h"

class MsgAnsOtherInfo;

namespace plorx {

// Another player's profile and one of his teams. From a request to its answer it is empty, so that
// nobody takes an earlier player for the one he asked for.
class OtherInfoData : public Owner {
 public:
  static OtherInfoData& getInstance();

  void reqOtherInfo(int gid, CommonDefenseInfo team, const Reply& reply = {});
  const MsgAnsOtherInfo& getOtherInfoAns() const;
  // That player with that team, for PlayerInfoView::pop().
  PlayerInfoView::Data playerInfo() const;
};

}  // namespace plorx
