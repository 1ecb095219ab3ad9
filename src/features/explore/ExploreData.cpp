/*
 * Builds the exploration's requests and keeps what the server has answered. The requests go out
 * through send, and setAnsMsg merges answers into one stored message, from which the small queries
 * below read positions, events, prices and refusals. Because it is a merge and not a replacement,
 * the rules there decide what outlives a single answer. A fight takes two calls in order:
 * prepareFight stores in m_reqmsg which event is fought, and reportFight joins that with the
 * outcome.
 */
#include "features/explore/ExploreData.h"

#include <utility>
#include <vector>

#include "msgexplore.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/GameRole.h"
#include "player/RoleRequest.h"
#include "player/TeamSettings.h"
#include "runtime/Bounded.h"
#include "runtime/ErrorCodes.h"
#include "runtime/Find.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tables/columns/Modes.h"
#include "tables/GameData.h"
#include "ui/Callback.h"

namespace plorx {
namespace {

// Stands in when the stored answer names no current card.
constexpr int kFirstChangeCard = 61000;
constexpr int kFightSkipped = 2;

// The entry of a list that counts from 1; 0 when there is none.
int entry(const google::protobuf::RepeatedField<int32_t>& list, int number) {
  // The range is checked before the index is formed. The 0 for a missing entry reads as eNULL for
  // an event and as the start for a position.
  return number >= 1 && number <= list.size() ? list[number - 1] : 0;
}

MsgReqExplore boardRequest(ExploreData::Opt opt, int difficulty) {
  auto message = roleRequest<MsgReqExplore>(opt);
  message.set_id(difficulty);
  return message;
}

}  // namespace

ExploreData::ExploreData()
    : m_ansmsg(std::make_unique<MsgAnsExplore>()), m_reqmsg(std::make_unique<MsgReqExplore>()) {}
ExploreData::~ExploreData() = default;

ExploreData& ExploreData::getInstance() { return ScriptMgr::current().get<ExploreData>(); }

// --- requests ---

void ExploreData::send(const MsgReqExplore& message, const Reply& reply) {
  std::vector<Condition> awaited;
  // A server may answer an event's result with the board's finish.
  if (message.opt() == EVENT_RESULT) {
    // Two conditions are awaited: an exploration answer with either of these operations, and a
    // notify message. Fights come through here as well, since their merged request also carries
    // EVENT_RESULT.
    awaited = {{msgType_Explore, EVENT_RESULT, FINISH}, {msgType_Notify}};
  }
  request(msgType_Explore, message, reply, std::move(awaited));
}

void ExploreData::sendReq(Opt opt, int difficulty, const Reply& reply) {
  // Difficulty 0 means that the operation has none, and the id is not set then.
  send(difficulty == 0 ? roleRequest<MsgReqExplore>(opt) : boardRequest(opt, difficulty), reply);
}

void ExploreData::useStepDie(int difficulty, int steps, const Reply& reply) {
  MsgReqExplore message = boardRequest(STEP_DIE, difficulty);
  message.set_true_step(steps);
  // The target counts from the stored tile: from tile 5 with 3 steps it is the event of tile 8. A
  // target past the end of the list gives 0.
  message.set_event_type(eventOf(stepOf(difficulty) + steps));
  send(message, reply);
}

void ExploreData::useChangeCard(int change_id, const Reply& reply) {
  auto message = roleRequest<MsgReqExplore>(USE_CHANGE_CARD);
  message.set_change_id(change_id);
  send(message, reply);
}

void ExploreData::buyChangeCard(int change_id, const Reply& reply) {
  auto message = roleRequest<MsgReqExplore>(BUY_CHANGE_CARD);
  // To buy, the card's id travels in event_result; to use one, it travels in change_id.
  message.set_event_result(change_id);
  send(message, reply);
}

void ExploreData::reportEvent(int difficulty, const EventResult& result, const Reply& reply) {
  MsgReqExplore message = boardRequest(EVENT_RESULT, difficulty);
  message.set_event_type(result.event);
  message.set_event_result(result.result);
  message.set_true_step(result.steps);
  if (result.purchase > 0) message.set_buy_continue(result.purchase);
  send(message, reply);
}

// The later result is put together first and kept in m_reqmsg, because reportFight is handed the
// outcome without the board, event and steps. Then the team made for LEVEL_TEMP is sent.
void ExploreData::prepareFight(int difficulty, int event, int steps, const Reply& reply) {
  *m_reqmsg = boardRequest(EVENT_RESULT, difficulty);
  m_reqmsg->set_event_type(event);
  m_reqmsg->set_true_step(steps);

  MsgReqExplore message = boardRequest(FIGHT_TEAM, difficulty);
  const TeamSetting& made = levelReadyDataManager::getInstance().at(LEVEL_TEMP, FIGHT_ATTACK);
  made.writeCards(*message.mutable_team_info());
  if (made.trump > 0) message.mutable_team_info()->set_trump_id(made.trump);
  send(message, reply);
}

void ExploreData::reportFight(MsgReqExplore outcome, const Reply& reply) {
  // Fields set in m_reqmsg win over those of the outcome. This has to come before send, which
  // looks at the operation to choose what to wait for.
  outcome.MergeFrom(*m_reqmsg);
  // Cleared before sending, so that an earlier victory does not count while this answer is pending
  // or if it is an error.
  m_bCombatVictory = false;
  // The trial pays even with a result of 0; other fights need a result that is not 0.
  const bool pays = outcome.event_result() != 0 || outcome.event_type() == NiRenShiLian;
  send(outcome, {this, [this, pays, tell = Callback<>(reply.listener, reply.callback)] {
                   const int code = QKMessage::sharedMessage().getErrorCode();
                   m_bCombatVictory = pays && code == 0;
                   // Played on another device of his: the board would lead into it again.
                   if (code == errorcodes::ERROR_PLACE_RENEWED) m_iCurentDiffcult = 0;
                   tell();
                 }});
}

// --- answers ---

void ExploreData::setAnsMsg(const MsgAnsExplore& answer) {
  using Answer = MsgAnsExplore;
  using Unit = MsgEventUnit;
  // The event unit is left out because it is merged by itself further down, and the luck numbers
  // because they are taken from certain operations alone.
  takeAllBut(
      *m_ansmsg, answer,
      {Answer::kEventUnitFieldNumber, Answer::kLuckNumFieldNumber, Answer::kTotalLuckNumFieldNumber,
       Answer::kUsedLuckNumFieldNumber, Answer::kTotalFreeLuckFieldNumber,
       // A skipped fight and gains are never carried over to the next event.
       MergeRule::always(Answer::kChangeTypeFieldNumber),
       MergeRule::always(Answer::kItemListFieldNumber)});
  // Assigned, not merged: a prepared board replaces the old history even with an empty one.
  if (answer.opt() == PREPARE) *m_ansmsg->mutable_history() = answer.history();
  if (answer.opt() == PREPARE || answer.opt() == EVENT_RESULT || answer.opt() == FINISH) {
    takeFields(*m_ansmsg, answer,
               {Answer::kLuckNumFieldNumber, Answer::kTotalLuckNumFieldNumber,
                Answer::kUsedLuckNumFieldNumber, Answer::kTotalFreeLuckFieldNumber});
  }
  // Copied after the merge above but before this answer's event is merged below. Later answers
  // leave the copy alone until a board is prepared or reset.
  if (answer.opt() == FINISH) m_summary = std::make_unique<Answer>(*m_ansmsg);
  if (answer.opt() == PREPARE || answer.opt() == RESET) m_summary.reset();
  // A new event inherits nothing. A prepared board names the one that is still to be played.
  const bool resumed = answer.opt() == PREPARE && answer.move_step() > 0 && answer.has_event_unit();
  if (answer.opt() == THROW || answer.opt() == STEP_DIE || resumed) m_ansmsg->clear_event_unit();
  // Leaving here keeps mutable_event_unit from creating an empty event that has_event_unit would
  // then report.
  if (!answer.has_event_unit()) return;
  MsgEventUnit& event = *m_ansmsg->mutable_event_unit();
  takeAllBut(event, answer.event_unit(), {MergeRule::always(Unit::kItemListFieldNumber)});
}

void ExploreData::clearHistory() { m_ansmsg->clear_history(); }

void ExploreData::noteSold(int goods) {
  auto& shop = *m_ansmsg->mutable_event_unit()->mutable_shop_list();
  // Goods that are not in the list change nothing.
  if (MsgExploreShopUnit* unit = findIn(shop, &MsgExploreShopUnit::item_no, goods)) {
    unit->set_buy_num(1);
  }
}

void ExploreData::settleMove(int difficulty, int tile) {
  if (difficulty >= 1 && difficulty <= m_ansmsg->step_size()) {
    // The list counts from 0: difficulty 2 on tile 57 writes 57 to step 1.
    m_ansmsg->set_step(difficulty - 1, tile);
  }
  m_ansmsg->set_move_step(0);
}

// --- what they mean ---

int ExploreData::stepOf(int difficulty) const {
  return boundedLevel(entry(m_ansmsg->step(), difficulty));
}

int ExploreData::progressOf(int difficulty) const {
  // With a stored id of 3, difficulties 1 to 3 may show their tile and 4 shows 0. The tile serves
  // as the percentage because a board has a hundred of them.
  return isOpen(difficulty) && difficulty <= m_ansmsg->id() ? stepOf(difficulty) : 0;
}

int ExploreData::eventOf(int tile) const { return entry(m_ansmsg->event_list(), tile); }

bool ExploreData::isOpen(int difficulty) const {
  const Row row = GameData::getInstance().getExploreSelectCSVFile().getRowDataByKey(difficulty);
  return row.whole(EXPLORE_opentag) == 1 &&
         GameRole::getRole().teamLevel >= row.whole(EXPLORE_level);
}

bool ExploreData::skipsFight() const { return m_ansmsg->change_type() == kFightSkipped; }

int ExploreData::changeCard() const {
  // Unset reads as 0 and becomes the first card, so whyNotChange refuses that card to a player who
  // has not changed yet.
  const int card = m_ansmsg->change_current().change_id();
  return card == 0 ? kFirstChangeCard : card;
}

int ExploreData::resetPrice(int difficulty) const {
  return entry(m_ansmsg->reset_consume(), difficulty);
}

std::string ExploreData::whyNotReset() const {
  // reset_num is what is left, not what was used. It is also 0 before an answer has been stored,
  // which refuses too.
  return m_ansmsg->reset_num() == 0 ? txt("txt_ExploreSelectLayer_czcssx") : "";
}

std::string ExploreData::whyNotChange(int change_id) const {
  return change_id == changeCard() ? txt("txt_ChangeLayer_syz") : "";
}

}  // namespace plorx
