/*
 * Keeps what the server has told of the event's stages, builds the requests, and derives from the
 * held state which step, text, price or refusal applies. Each request passes through
 * eventRemainsMsgReq, which puts the selected stage on it, so the stage must be selected first.
 * setMsgAns relies on the same selection to know whose lists to empty, and then merges the answer
 * stage by stage. The queries work on an empty record when a stage is not known.
 */
#include "features/remains/EventRemainsData.h"

#include <algorithm>

#include "msggoddess.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/guide/GuideManager.h"
#include "player/Modules.h"
#include "player/RoleRequest.h"
#include "runtime/Find.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tables/ForceType.h"
#include "tables/ModuleId.h"

namespace plorx {

EventRemainsData::EventRemainsData() : m_msg_ans(std::make_unique<MsgAnsGoddess>()) {}
EventRemainsData::~EventRemainsData() = default;

EventRemainsData& EventRemainsData::getInstance() {
  return ScriptMgr::current().get<EventRemainsData>();
}

void EventRemainsData::eventRemainsMsgReqOpt(Opt opt, const Reply& reply) {
  eventRemainsMsgReq(roleRequest<MsgReqGoddess>(opt), reply);
}

void EventRemainsData::eventRemainsMsgReq(MsgReqGoddess message, const Reply& reply) {
  std::vector<Condition> alsoWaitFor;
  if (message.opt() == AFTER_FIGHT && isTutorial(1)) alsoWaitFor = {{msgType_Guide}};
  // Overwrites whatever type the caller has set; the selection alone decides.
  message.set_type(m_current_selectStage);
  request(msgType_EventRemains, message, reply, std::move(alsoWaitFor));
}

void EventRemainsData::startFight(int card, int trump, int rune, const Reply& reply) {
  MsgReqGoddess message = roleRequest<MsgReqGoddess>(BEFORE_FIGHT);
  // A 0 leaves its field unset instead of being sent. A treasure is also left out, without a word
  // to the caller, while its module is closed.
  if (card > 0) message.set_card_no(card);
  if (trump > 0 && isModuleOpen(MODULE_ZD_FBCL)) message.mutable_attack_item()->set_trump_id(trump);
  if (rune > 0) message.mutable_attack_item()->set_charm_id(rune);
  eventRemainsMsgReq(std::move(message), reply);
}

void EventRemainsData::openSoulBoxes(int count, const Reply& reply) {
  MsgReqGoddess message = roleRequest<MsgReqGoddess>(GET_AWARD_SOUL);
  message.set_soul_num(count);
  eventRemainsMsgReq(std::move(message), reply);
}

void EventRemainsData::setMsgAns(const MsgAnsGoddess& answer) {
  using Answer = MsgAnsGoddess;
  // The stages are kept out of the general merge because they are matched by their type below.
  takeAllBut(*m_msg_ans, answer, {Answer::kGoddessInfoFieldNumber});
  // These answers tell their list whole, also when it is empty.
  if (MsgGoddessInfo* stage = findStage(m_current_selectStage)) {
    // A repeated field that arrives empty looks the same as one that was not sent, so the merge
    // alone would keep the old entries. Emptying must come before the merge, or it would remove
    // the new ones.
    if (answer.opt() == BEFORE_FIGHT || answer.opt() == GET_AWARD_SOUL) stage->clear_award_list();
    if (answer.opt() == BUY_ATK_TIMES_COUNT) stage->clear_team_list();
  }
  for (const MsgGoddessInfo& stage : answer.goddess_info()) {
    // A known stage is updated in place and a new one is added; stages that the answer does not
    // mention stay as they are.
    MsgGoddessInfo* held = findStage(stage.type());
    takePresent(held ? *held : *m_msg_ans->add_goddess_info(), stage);
  }
  // What was offered is gone with the fight and with the end of the run.
  if (answer.opt() == BEFORE_FIGHT || answer.opt() == GET_PASS_AWARD) {
    // Done after the merge, so that cards which came with this very answer go as well.
    if (MsgGoddessInfo* stage = findStage(m_current_selectStage)) stage->clear_card_list();
  }
}

// Can hand out a changeable stage from a const method, because the constness of a unique_ptr does
// not reach the message it owns.
MsgGoddessInfo* EventRemainsData::findStage(int stage) const {
  auto& stages = *m_msg_ans->mutable_goddess_info();
  return findIn(stages, &MsgGoddessInfo::type, stage);
}

const MsgGoddessInfo& EventRemainsData::getStageInfo(int stage) const {
  const MsgGoddessInfo* found = findStage(stage);
  return found ? *found : MsgGoddessInfo::default_instance();
}

bool EventRemainsData::isTutorial(int stage) {
  return stage == 1 && GuideManager::getInstance().isCurrentGuideId(ForceType_nvwa);
}

EventRemainsData::Step EventRemainsData::nextStep(int stage) const {
  // A waiting reward goes before a reset, even when the stage's reset flag is set too.
  if (getStageInfo(stage).pass_flag() > 0) return CLAIM_AWARD;
  return resetKind(stage) == RESET_NOT_NEEDED ? CHOOSE_CARD : RESET;
}

// The first matching rule wins, so the order matters. An entered run at stage 1 of 5 with its
// reset flag set reads as another challenge, not as a reset, although nextStep may answer RESET.
std::string EventRemainsData::buttonText(int stage) const {
  const MsgGoddessInfo& run = getStageInfo(stage);
  if (run.enter_flag() == 0 || isTutorial(stage)) return txt("txt_tiao_zhan");
  if (run.stage() == 1 && run.stage() < run.total_stage()) return txt("txt_challenge_again");
  if (run.reset_flag() != 0) return txt("txt_exploretableitem_cz");
  if (run.stage() == run.total_stage() && run.pass_flag() != 0) return txt("txt_get_award");
  return txt("txt_tiao_zhan");
}

int EventRemainsData::stageWithBoxes() const {
  for (const MsgGoddessInfo& stage : m_msg_ans->goddess_info()) {
    if (stage.soul_flag() > 0) return stage.type();
  }
  return 0;
}

EventRemainsData::BoxOffer EventRemainsData::boxOffer(int boxes) const {
  const auto& prices = m_msg_ans->soul_gold_list();
  const auto found = std::ranges::find(prices, boxes, &MsgGoddessGoldUnit::num);
  const int price = found == prices.end() ? 0 : found->gold();
  // If 10 boxes are listed at 90, the offer is 90 for 10 items, with a question first. A number
  // that is not listed gives price 0, one item and no question; a single box is never asked about.
  return {price, price == 0 ? 1 : boxes, found != prices.end() && boxes > 1};
}

EventRemainsData::Reset EventRemainsData::resetKind(int stage) const {
  switch (getStageInfo(stage).reset_flag()) {
    case 0:
      return RESET_NOT_NEEDED;
    case 1:
      return RESET_FREE;
    // Any flag other than 0 and 1 counts as paid.
    default:
      return RESET_PAID;
  }
}

std::string EventRemainsData::whyNotReset(int stage) const {
  // Only a paid reset needs a remaining purchase; a free one is allowed with none left.
  const bool none = resetKind(stage) == RESET_PAID && m_msg_ans->buy_info().less_times() <= 0;
  return none ? txt("txt_m_chongzhicishuwan") : "";
}

std::string EventRemainsData::whyNotFight(int stage, int card) const {
  // A run that stands at 0 can be fought without a card; from 1 on, one must be chosen.
  const bool needsCard = getStageInfo(stage).stage() != 0;
  return needsCard && card <= 0 ? txt("txt_qingxuanzexiayigeyingxiong") : "";
}

bool EventRemainsData::hasPassAward() const {
  return std::ranges::any_of(m_msg_ans->goddess_info(), [](const MsgGoddessInfo& stage) {
    // Stricter than nextStep, which looks at the flag alone: a flagged run at 3 of 5 does not
    // count here.
    return stage.pass_flag() > 0 && stage.stage() == stage.total_stage();
  });
}

}  // namespace plorx
