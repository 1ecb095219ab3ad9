/*
 * Keeps the spoils of a dungeon chapter, the queues of those who apply for them, the harm ranking
 * and the log of what was allotted. All requests go out through auctionMsgReq, and their answers
 * are merged into one stored message, which the queries read. reqSpoils has to come before apply,
 * because it sets the current chapter that apply sends.
 */
#include "features/fairyau/FairyauAuctionData.h"

#include <algorithm>

#include "features/fairyau/FairyauCopyData.h"
#include "features/fairyau/FairyauNetData.h"
#include "msgfairyau.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "runtime/Fill.h"
#include "runtime/Markup.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "ui/dialogs/DayLog.h"

namespace plorx {
namespace {

// Counts from 1, so the third applicant gets 3 and 0 is free to mean that the player isn't in the
// queue. ownItem relies on that 0 as a plain "no".
int placeIn(const MsgDetailData& queue) {
  const auto& members = queue.member_list();
  const auto own = std::ranges::find(members, GameRole::getRole().gid,
                                     [](const MsgDetailUnit& member) { return member.gid(); });
  return own == members.end() ? 0 : static_cast<int>(own - members.begin()) + 1;
}

}  // namespace

FairyauAuctionData::FairyauAuctionData() : m_msg(std::make_unique<MsgAnsAuction>()) {}
// Defined here because the header only declares MsgAnsAuction, and the unique_ptr needs the full
// type to delete it.
FairyauAuctionData::~FairyauAuctionData() = default;

FairyauAuctionData& FairyauAuctionData::getInstance() {
  return ScriptMgr::current().get<FairyauAuctionData>();
}

void FairyauAuctionData::reqSpoils(int chapter, const Reply& reply) {
  FairyauCopyData::getInstance().current_chapter = chapter;
  // Answers are merged into the stored message, so the last chapter's lists are cleared before
  // asking; otherwise they would be on show until the new ones arrive.
  m_msg->clear_item_list();
  m_msg->clear_harm_list();
  m_msg->clear_record_detail();
  auctionMsgReq(SPOILS, chapter, 0, reply);
}

void FairyauAuctionData::reqHarmRank(int chapter, const Reply& reply) {
  // Leaves the dungeon's current chapter as it is, unlike reqSpoils.
  auctionMsgReq(HARM_RANK, chapter, 0, reply);
}

void FairyauAuctionData::reqAllotLog(const Reply& reply) { auctionMsgReq(ALLOT_LOG, 0, 0, reply); }

void FairyauAuctionData::apply(int item_id, const Reply& reply) {
  auctionMsgReq(APPLY, FairyauCopyData::getInstance().current_chapter, item_id, reply);
}

void FairyauAuctionData::auctionMsgReq(Opt opt, int chapter, int item_id, const Reply& reply) {
  auto message = roleRequest<MsgReqAuction>(opt);
  // 0 means that the request has no chapter or no item, and the field is then left unset.
  if (chapter != 0) message.set_chapter(chapter);
  if (item_id != 0) message.set_item_id(item_id);
  FairyauNetData::getInstance().msgReq(msgType_FairyauAuction, message, reply);
}

void FairyauAuctionData::setMsgAuctionAns(const MsgAnsAuction& answer) {
  using Ans = MsgAnsAuction;
  takeAllBut(*m_msg, answer, {MergeRule::always(Ans::kHarmListFieldNumber)});
  // The record list's own rule is applied only for an answer to ALLOT_LOG, the one request that
  // asks for the log.
  if (answer.opt() == ALLOT_LOG) {
    takeFields(*m_msg, answer, {MergeRule::always(Ans::kRecordListFieldNumber)});
  }
}

// 0 stands both for an item that isn't among the spoils and for one with none left.
int FairyauAuctionData::stock(int item_id) const {
  const auto found = std::ranges::find(m_msg->item_list(), item_id,
                                       [](const MsgItemUnit& item) { return item.item_id(); });
  return found == m_msg->item_list().end() ? 0 : found->item_num();
}

const MsgDetailData* FairyauAuctionData::applications(int item_id) const {
  // A queue without members counts as none, so a result that isn't null has at least one
  // applicant. It points into the stored message: don't keep it beyond the next answer or
  // reqSpoils.
  const auto found = std::ranges::find_if(m_msg->record_detail(), [&](const MsgDetailData& queue) {
    return queue.item_id() == item_id && !queue.member_list().empty();
  });
  return found == m_msg->record_detail().end() ? nullptr : &*found;
}

int FairyauAuctionData::ownPlace(int item_id) const {
  const MsgDetailData* queue = applications(item_id);
  return queue ? placeIn(*queue) : 0;
}

int FairyauAuctionData::ownItem() const {
  const auto& queues = m_msg->record_detail();
  // Searches from the back, so a player found in several queues gets the item of the last one.
  const auto last = std::find_if(queues.rbegin(), queues.rend(), placeIn);
  return last == queues.rend() ? 0 : last->item_id();
}

DayLog FairyauAuctionData::getAllotLog() const {
  // Three coloured parts: who, the fixed words, and the item. Names pass through markupText
  // because they are set inside markup.
  constexpr const char* kLine =
      "<color=D1DD22,size=22,content=    %s,stroke_color=000000,stroke_size=2>"
      "<color=FFFFFF,size=22,content=%s,stroke_color=000000,stroke_size=2>"
      "<color=FFFFFF,size=22,content=%s。,stroke_color=000000,stroke_size=2>";
  const QKCSVFile& items = GameData::getInstance().getDaoJuCSVFile();
  DayLog log;
  for (const MsgRecordUnit& record : m_msg->record_list()) {
    const Row item = items.getRowDataByKey(record.item().item_id());
    // A record whose item the table doesn't know has no name to show and is left out.
    if (!item) continue;
    log.add(record.time(), fill(kLine, markupText(record.role_name()), txt("txt_copy_xtfphd"),
                                markupText(item.text(DAOJU_MingZi))));
  }
  return log;
}

}  // namespace plorx
