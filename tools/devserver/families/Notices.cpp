/*
 * Pushes notices to the client and keeps the recent ones, so that a chat request can list them
 * again. sendNotice pushes one and appends it to a list in the visit's kept state, which
 * listNotices copies into the answer. The warning about unsaved progress goes its own way: it is
 * pushed at most once a minute until a CityBuilt event resets the wait, and it stays out of the
 * list.
 */
#include "devserver/families/Notices.h"

#include "devserver/families/Mail.h"
#include "devserver/Family.h"
#include "msgchat.pb.h"

namespace plorx::devserver {
namespace {

constexpr int kListNotices = 3, kMostKept = 30;

auto& noticesOf(Visit& visit) {
  return *visit.kept<MsgAnsChat>("notices.sent").mutable_notice_list();
}

void listNotices(Visit& visit, const MsgReqChat&, MsgAnsChat& answer) {
  *answer.mutable_notice_list() = noticesOf(visit);
}

int& toldOfLoss(Visit& visit) { return visit.moment(Kept::kSeen + std::string("unsaved")); }

// Once a minute.
void warnOfLoss(Visit& visit) {
  constexpr int kFreeNotice = 5;
  // Returns before the time is noted, so a loss without a login doesn't use up the minute.
  if (visit.login == 0) return;
  int& told = toldOfLoss(visit);
  if (visit.now - told < kMinute) return;
  told = visit.now;
  MsgAnsNotice push;
  push.set_id(kFreeNotice);
  fillNotice({"您的进度暂时无法保存，请检查磁盘空间！"}, push.mutable_argu_list());
  visit.also(msgType_Notice, push);
}

}  // namespace

void fillNotice(const NoticeArguments& arguments,
                google::protobuf::RepeatedPtrField<MsgNoticeUnit>* list) {
  // The values go over the wire: a number is 0, an item 1, a text 1000.
  enum { kNumber, kItem, kText = 1000 };
  for (const auto& argument : arguments) {
    MsgNoticeUnit& unit = *list->Add();
    if (const auto* text = std::get_if<std::string>(&argument)) {
      unit.set_type(kText);
      unit.set_str_list(*text);
    } else if (const auto* item = std::get_if<NoticeItem>(&argument)) {
      unit.set_type(kItem);
      unit.set_int_id(item->id);
    } else {
      unit.set_type(kNumber);
      unit.set_int_id(std::get<int>(argument));
    }
  }
}

void sendNotice(Visit& visit, int id, const NoticeArguments& arguments) {
  MsgAnsNotice push;
  push.set_id(id);
  fillNotice(arguments, push.mutable_argu_list());
  visit.also(msgType_Notice, push);

  auto& notices = noticesOf(visit);
  // The oldest goes before the new one comes, so the list stays at 30.
  if (notices.size() >= kMostKept) notices.erase(notices.begin());
  MsgNoticeData& kept = *notices.Add();
  kept.set_id(id);
  kept.set_time(visit.now);
  *kept.mutable_argu_list() = push.argu_list();
}

void addNotices(Rules& rules) {
  rules.answer(msgType_Chat, {kListNotices}, listNotices);
  rules.on<Unsaved>(warnOfLoss);
  // What has come behind the login was shown nowhere.
  rules.on<CityBuilt>([](Visit& visit) { toldOfLoss(visit) = 0; });
}

}  // namespace plorx::devserver
