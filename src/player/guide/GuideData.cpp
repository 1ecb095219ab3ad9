/*
 * Sends the tutorial's requests and spreads the answers. report keeps one request per guide under
 * way, while setMsgGuide merges an answer into the held message, stores the awards by track and
 * hands the progress to GuideManager.
 */
#include "player/guide/GuideData.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Guard.h"
#include "msgguide.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/guide/GuideManager.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"
#include "tables/ModuleId.h"

namespace plorx {
namespace {

// An empty list leaves what is held.
void takeItems(GuideData::Items& held,
               const google::protobuf::RepeatedPtrField<MsgItemUnit>& answer) {
  if (answer.empty()) return;
  held.clear();
  for (const MsgItemUnit& item : answer) held.push_back({item.item_id(), item.item_num()});
}

// False for another role's progress, and for one that a developer has set back.
bool goesOn(const MsgGuideInfo& before, const MsgGuideInfo& now) {
  // Each finished guide must still be finished, and each tip must be present with a status no
  // lower than before. Empty former progress passes, so the first load does not count as another
  // role's.
  return std::ranges::all_of(before.guide_id(),
                             [&](int id) { return std::ranges::count(now.guide_id(), id) > 0; }) &&
         std::ranges::all_of(before.prompt_list(), [&](const MsgPromptUnit& old) {
           return std::ranges::any_of(now.prompt_list(), [&](const MsgPromptUnit& tip) {
             return tip.id() == old.id() && tip.status() >= old.status();
           });
         });
}

}  // namespace

GuideData::GuideData() : m_ansguide(std::make_unique<MsgAnsGuide>()) {}
GuideData::~GuideData() = default;

GuideData& GuideData::getInstance() { return ScriptMgr::current().get<GuideData>(); }

void GuideData::reqGuide(Opt opt, int guide, const Reply& reply) {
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

void GuideData::report(int guide, const Reply& reply) {
  const Opt opt = isTipGuide(guide) ? FinishTipGuide : FinishForce;
  if (!m_reported.contains(guide)) {
    reqGuide(opt, guide, {this, [this, guide] { m_reported.erase(guide); }});
    // Marked after the request because reqGuide can throw, and the mark would then never be
    // erased.
    m_reported.insert(guide);
  }
  if (!reply) return;
  // The caller's reply is registered separately, so someone who reports a guide already under way
  // still hears of the answer. It is matched by message type and operation, not by guide.
  CMessageHandlerManager::getInstance().addAnHandler(*reply.listener, reply.callback,
                                                     {{msgType_Guide, opt}});
}

void GuideData::setMsgGuide(const MsgAnsGuide& answer) {
  // A load after a break leaves the running guide where it is.
  const bool another = answer.opt() == GetInfo && answer.has_guide_info() &&
                       !goesOn(m_ansguide->guide_info(), answer.guide_info());
  // The merge must follow the comparison above, which needs the former progress.
  takeAllBut(*m_ansguide, answer,
             {MergeRule::always(MsgAnsGuide::kFriendTeamFieldNumber),
              MergeRule::always(MsgAnsGuide::kEnemyTeamFieldNumber)});
  if (answer.opt() == FinishForce) takeItems(forceGuideItem, answer.gain_item());
  if (answer.opt() == GetAward) takeItems(tipGuideItem, answer.gain_item());

  // Released before getInstance, so that the new progress goes to a fresh manager and the
  // reference below is not left pointing at the old one.
  if (another) ScriptMgr::current().release<GuideManager>();
  GuideManager& guides = GuideManager::getInstance();
  if (answer.has_guide_info()) guides.setGuideInfo(answer.guide_info());
  // The awards are those of the guide that has its turn after this answer.
  if (TipGuideObject* guide = guides.getCurrentTipGuide()) {
    takeItems(guide->next_item_list, answer.next_item());
    takeItems(guide->next_aux_item_list, answer.next_aux_item());
  }
}

void GuideData::clearPrizeItem() {
  forceGuideItem.clear();
  tipGuideItem.clear();
  // The held answer has its own copy of the gains, which getMsgGuide would otherwise still show.
  m_ansguide->clear_gain_item();
}

}  // namespace plorx
