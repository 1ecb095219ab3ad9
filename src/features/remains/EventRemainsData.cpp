#include "features/remains/EventRemainsData.h"

#include <algorithm>

#include "msggoddess.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/Modules.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tables/ModuleId.h"

namespace plorx {

EventRemainsData::EventRemainsData() : m_msg_ans(std::make_unique<MsgAnsGoddess>()) {}
EventRemainsData::~EventRemainsData() = default;

EventRemainsData& EventRemainsData::getInstance() {
  return ScriptMgr::current().get<EventRemainsData>();
}

void EventRemainsData::eventRemainsMsgReqOpt(int opt, const Reply& reply) {
  eventRemainsMsgReq(roleRequest<MsgReqGoddess>(opt), reply);
}

void EventRemainsData::eventRemainsMsgReq(MsgReqGoddess message, const Reply& reply,
                                          std::vector<Condition> alsoWaitFor) {
  message.set_type(m_current_selectStage);
  request(msgType_EventRemains, message, reply, std::move(alsoWaitFor));
}

void EventRemainsData::startFight(int card, int trump, int rune, const Reply& reply) {
  MsgReqGoddess message = roleRequest<MsgReqGoddess>(BEFORE_FIGHT);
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
  using Stage = MsgGoddessInfo;
  takePresent(*m_msg_ans, answer,
              {Answer::kGidFieldNumber, Answer::kOptFieldNumber, Answer::kAtkTimesFieldNumber,
               Answer::kRefreshGoldFieldNumber, Answer::kBuyInfoFieldNumber,
               Answer::kSoulGoldListFieldNumber});
  for (const MsgGoddessInfo& stage : answer.goddess_info()) {
    MsgGoddessInfo* held = findStage(stage.type());
    takePresent(
        held ? *held : *m_msg_ans->add_goddess_info(), stage,
        {Stage::kTypeFieldNumber, Stage::kStageFieldNumber, Stage::kTotalStageFieldNumber,
         Stage::kSoulFlagFieldNumber, Stage::kEnterFlagFieldNumber, Stage::kPassFlagFieldNumber,
         Stage::kResetFlagFieldNumber, Stage::kTeamListFieldNumber, Stage::kCardListFieldNumber,
         Stage::kMonsterListFieldNumber, Stage::kAwardListFieldNumber, Stage::kPassAwardFieldNumber,
         Stage::kAttackItemFieldNumber, Stage::kSummonCardInfoFieldNumber});
  }
  // What was offered is gone with the fight and with the end of the run.
  if (answer.opt() == BEFORE_FIGHT || answer.opt() == GET_PASS_AWARD) {
    if (MsgGoddessInfo* stage = findStage(m_current_selectStage)) stage->clear_card_list();
  }
}

MsgGoddessInfo* EventRemainsData::findStage(int stage) const {
  auto& stages = *m_msg_ans->mutable_goddess_info();
  const auto found = std::ranges::find(stages, stage, &MsgGoddessInfo::type);
  return found == stages.end() ? nullptr : &*found;
}

const MsgGoddessInfo& EventRemainsData::getStageInfo(int stage) const {
  const MsgGoddessInfo* found = findStage(stage);
  return found ? *found : MsgGoddessInfo::default_instance();
}

int EventRemainsData::soulPrice(int count) const {
  const auto& prices = m_msg_ans->soul_gold_list();
  const auto found = std::ranges::find(prices, count, &MsgGoddessGoldUnit::num);
  return found == prices.end() ? 0 : found->gold();
}

EventRemainsData::Reset EventRemainsData::resetKind(int stage) const {
  switch (getStageInfo(stage).reset_flag()) {
    case 0:
      return RESET_NOT_NEEDED;
    case 1:
      return RESET_FREE;
    default:
      return RESET_PAID;
  }
}

std::string EventRemainsData::whyNotReset(int stage) const {
  const bool none = resetKind(stage) == RESET_PAID && m_msg_ans->buy_info().less_times() <= 0;
  return none ? txt("txt_m_chongzhicishuwan") : "";
}

std::string EventRemainsData::whyNotFight(int stage, int card) const {
  const bool needsCard = getStageInfo(stage).stage() != 0;
  return needsCard && card <= 0 ? txt("txt_qingxuanzexiayigeyingxiong") : "";
}

bool EventRemainsData::hasPassAward() const {
  return std::ranges::any_of(m_msg_ans->goddess_info(), [](const MsgGoddessInfo& stage) {
    return stage.pass_flag() > 0 && stage.stage() == stage.total_stage();
  });
}

}  // namespace plorx
