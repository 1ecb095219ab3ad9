/*
 * Sends the player's guide steps to the server and keeps what it answers. Answers are merged into
 * one message, and the items gained are also sorted into two lists by the operation that brought
 * them, until clearPrizeItem() empties them.
 */
#include "features/guide/GuideData.h"

#include <fmt/format.h>

#include "engine/Guard.h"
#include "msgguide.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"
#include "tables/ModuleId.h"

namespace plorx {

GuideData::GuideData() : m_ansguide(std::make_unique<MsgAnsGuide>()) {}
GuideData::~GuideData() = default;

GuideData& GuideData::getInstance() { return ScriptMgr::current().get<GuideData>(); }

void GuideData::reqGuide(Opt opt, int guide, const Reply& reply) {
  // Only GetInfo may go without a guide; 0 or a negative id throws before anything is sent.
  if (opt != GetInfo && guide <= 0) {
    throw ScriptError(fmt::format("检查引导数据 opt {} ,guide_id{}", int{opt}, guide));
  }
  if (opt == FinishTipGuide && guide == MODULE_ZD_ZDZD) {
    throw ScriptError(fmt::format("引导Id 错误{}", guide));
  }
  MsgReqGuide message = roleRequest<MsgReqGuide>(opt);
  message.set_guide_id(guide);
  request(msgType_Guide, message, reply);
}

void GuideData::setMsgGuide(const MsgAnsGuide& answer) {
  // The two teams carry the `always` rule, unlike the other fields.
  takePresent(*m_ansguide, answer,
              {MsgAnsGuide::kGidFieldNumber, MsgAnsGuide::kOptFieldNumber,
               MsgAnsGuide::kGuideInfoFieldNumber, MsgAnsGuide::kGainItemFieldNumber,
               MergeRule::always(MsgAnsGuide::kFriendTeamFieldNumber),
               MergeRule::always(MsgAnsGuide::kEnemyTeamFieldNumber),
               MsgAnsGuide::kSummonCardFieldNumber, MsgAnsGuide::kNextItemFieldNumber,
               MsgAnsGuide::kNextAuxItemFieldNumber, MsgAnsGuide::kAuxCardListFieldNumber});
  // An answer without items leaves the lists of an earlier one as they are.
  if (answer.gain_item().empty()) return;
  Items gained;
  for (const MsgItemUnit& item : answer.gain_item()) {
    gained.push_back({item.item_id(), item.item_num()});
  }
  // Items under any other operation stay in the merged message only.
  if (answer.opt() == FinishForce)
    forceGuideItem = std::move(gained);
  else if (answer.opt() == GetAward)
    tipGuideItem = std::move(gained);
}

void GuideData::clearPrizeItem() {
  forceGuideItem.clear();
  tipGuideItem.clear();
  // The message holds the items too, so it is cleared along with both lists.
  m_ansguide->clear_gain_item();
}

}  // namespace plorx
