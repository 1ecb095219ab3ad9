/*
 * Keeps the last known title list and the worn title, and turns a tap on a title into the matching
 * request. Answers come in through setMsgAns, which also copies the worn title into GameRole. The
 * status is worked out from the held answer at each call and is not stored.
 */
#include "features/profile/TitleChangeData.h"

#include <algorithm>

#include "msgtitle.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "runtime/Find.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

TitleChangeData::TitleChangeData() : m_msg(std::make_unique<MsgAnsTitle>()) {}
TitleChangeData::~TitleChangeData() = default;

TitleChangeData& TitleChangeData::getInstance() {
  return ScriptMgr::current().get<TitleChangeData>();
}

void TitleChangeData::load(const Reply& reply) {
  request(msgType_Title_Change, roleRequest<MsgReqTitle>(LOAD), reply);
}

void TitleChangeData::change(int title, const Reply& reply) {
  const Status status = getStatus(title);
  if (status == NOT_OWNED) return;
  MsgReqTitle message = roleRequest<MsgReqTitle>(status == WORN ? TAKE_OFF : WEAR);
  message.set_index(title);
  request(msgType_Title_Change, message, reply);
}

void TitleChangeData::setMsgAns(const MsgAnsTitle& answer) {
  takeAllBut(*m_msg, answer, {MergeRule::always(MsgAnsTitle::kTitleListFieldNumber)});
  // An answer that leaves the index out must not overwrite the role's title with the field's
  // default.
  if (answer.has_curr_index()) GameRole::getRole().title = answer.curr_index();
}

int TitleChangeData::getcurr_index() const { return m_msg->curr_index(); }

const MsgTitleInfo* TitleChangeData::getTitle(int title) const {
  return findIn(m_msg->title_list(), &MsgTitleInfo::index, title);
}

TitleChangeData::Status TitleChangeData::getStatus(int title) const {
  // Ownership comes first, so a current index whose title has left the list counts as not owned.
  if (!getTitle(title)) return NOT_OWNED;
  return title == getcurr_index() ? WORN : OWNED;
}

}  // namespace plorx
