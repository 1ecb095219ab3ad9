// A chapter's record holds its stock, its queues and its damage; of people only the gid.
#include "devserver/families/FairyauSpoils.h"

#include "devserver/families/Fairyau.h"
#include "devserver/Family.h"
#include "tables/columns/Fairyau.h"

namespace plorx::devserver {
namespace {

// Keeps what the dungeon's chapters have dropped and allots it hour by hour to those who queue for
// it. The dungeon adds stock and harm through the functions at the end, apply puts the player into
// a queue, and the passing of time serves the queues and writes the log. A record holds bare gids,
// so names and ranks are looked up among the current members whenever something is told.
enum Opt { kSpoils = 1, kRank, kLog, kApply };
constexpr int kLongestLog = 60;

// Checks guild and chapter for its callers, which may therefore hand on the chapter of a request
// as it came. The reference leads to the kept record, so changes to it last.
MsgAnsAuction& recordOf(Visit& visit, int chapter) {
  need(hasGuild(visit), kNoGuild);
  need(chapter >= 1 && chapter <= kDungeonChapters, errorcodes::ERROR_PARAM_VALUE_INVALID);
  return visit.kept<MsgAnsAuction>("fairyau.spoils." + std::to_string(chapter));
}

// One log for all chapters, oldest line first; tellLog turns it round.
auto& logOf(Visit& visit) {
  return *visit.kept<MsgAnsAuction>("fairyau.allotted").mutable_record_list();
}

// The last one whose allotment is done.
int& hourOf(Visit& visit) { return visit.number("fairyau.spoils.hour"); }

// The items a chapter can yield, whether or not any is in stock. The columns from the first to the
// fifteenth must lie side by side.
std::vector<int> yieldOf(Visit& visit, int chapter) {
  const Row row = visit.tables().getFairyauChapterCSVFile().getRowDataByKey(chapter);
  std::vector<int> items;
  for (int column = FCHAPTER_ITEM1; column <= FCHAPTER_ITEM15; ++column) {
    items.push_back(row.whole(column));
  }
  return items;
}

// Makes the queue when the item is first asked for. It does not look for the gid in it, so apply
// takes the player out beforehand.
void enqueue(MsgAnsAuction& record, int item, int gid) {
  MsgDetailData* queue = findIn(*record.mutable_record_detail(), &MsgDetailData::item_id, item);
  if (!queue) (queue = record.add_record_detail())->set_item_id(item);
  queue->add_member_list()->set_gid(gid);
}

void noteAllotment(Visit& visit, int time, const MsgMemberList& member, int item) {
  auto& log = logOf(visit);
  MsgRecordUnit& line = *log.Add();
  line.set_gid(member.gid());
  line.set_role_name(member.nick_name());
  line.mutable_item()->set_item_id(item);
  line.set_time(time);
  // One line is added at a time, so removing the oldest is enough to hold the length at 60.
  if (log.size() > kLongestLog) log.erase(log.begin());
}

// The head of each queue gets one from the stock. False when nobody has.
bool allot(Visit& visit, int time, const std::vector<MsgMemberList>& members) {
  bool served = false;
  for (int chapter = 1; chapter <= kDungeonChapters; ++chapter) {
    MsgAnsAuction& record = recordOf(visit, chapter);
    for (MsgDetailData& queue : *record.mutable_record_detail()) {
      auto& waiting = *queue.mutable_member_list();
      // Drops those who have left the guild, which also guarantees that the member looked up for
      // the log below is found.
      removeFrom(waiting,
                 [&](auto& one) { return !findIn(members, &MsgMemberList::gid, one.gid()); });
      auto* stock = findIn(*record.mutable_item_list(), &MsgItemUnit::item_id, queue.item_id());
      // A queue without stock keeps its order and waits for the next drop.
      if (waiting.empty() || !stock || stock->item_num() == 0) continue;
      const int gid = waiting[0].gid();
      waiting.erase(waiting.begin());
      stock->set_item_num(stock->item_num() - 1);
      // Only the player has a bag to put it in; for the other members the stock and the log are
      // all that changes.
      if (gid == visit.gid()) visit.give(queue.item_id(), 1);
      noteAllotment(visit, time, *findIn(members, &MsgMemberList::gid, gid), queue.item_id());
      served = true;
    }
  }
  return served;
}

void allotEachHour(Visit& visit) {
  const int now = visit.now / kHour;
  // Does its work once in an hour, however often time is reported to have passed.
  if (!hasGuild(visit) || hourOf(visit) == now) return;
  const std::vector<MsgMemberList> members = guildMembers(visit);
  int hour = std::exchange(hourOf(visit), now);
  // Makes up for the hours missed: last done at 100 and now at 103, it allots for 101, 102 and
  // 103, each logged with its own time. It stops early once an hour serves nobody, since stock and
  // queues would be the same in the next.
  while (++hour <= now && allot(visit, hour * kHour, members)) {
  }
}

void tellSpoils(Visit& visit, const MsgReqAuction& request, MsgAnsAuction& answer) {
  const MsgAnsAuction& record = recordOf(visit, request.chapter());
  const std::vector<MsgMemberList> members = guildMembers(visit);
  *answer.mutable_item_list() = record.item_list();
  for (const MsgDetailData& queue : record.record_detail()) {
    MsgDetailData& told = *answer.add_record_detail();
    told.set_item_id(queue.item_id());
    // The next full hour, when allotEachHour serves the queues again: at 10:20 this is 11:00.
    told.set_time((visit.now / kHour + 1) * kHour);
    for (const MsgDetailUnit& waiting : queue.member_list()) {
      const MsgMemberList* member = findIn(members, &MsgMemberList::gid, waiting.gid());
      // Someone who has left is passed over here but stays in the record until allot removes him.
      if (!member) continue;
      MsgDetailUnit& unit = *told.add_member_list();
      unit.set_gid(member->gid());
      unit.set_role_name(member->nick_name());
      unit.set_vip(member->vip_level());
      unit.set_head(member->head_id());
      unit.set_team_level(member->team_level());
      unit.set_position(member->position());
    }
  }
}

void tellRank(Visit& visit, const MsgReqAuction& request, MsgAnsAuction& answer) {
  const MsgAnsAuction& record = recordOf(visit, request.chapter());
  // Goes by the members and not by the counts, so the harm of those who have left is not ranked.
  for (const MsgMemberList& member : guildMembers(visit)) {
    const MsgHarmUnit* counted = findIn(record.harm_list(), &MsgHarmUnit::gid, member.gid());
    if (!counted) continue;
    MsgHarmUnit& unit = *answer.add_harm_list() = *counted;
    unit.set_role_name(member.nick_name());
    unit.set_head(member.head_id());
    unit.set_level(member.team_level());
    unit.set_vip_level(member.vip_level());
    unit.set_position(member.position());
  }
  // Sorts the pointers, so no messages are copied. Members with equal harm stay in the order of
  // the guild's list.
  std::stable_sort(answer.mutable_harm_list()->pointer_begin(),
                   answer.mutable_harm_list()->pointer_end(),
                   [](auto* one, auto* other) { return one->harm() > other->harm(); });
}

void tellLog(Visit& visit, const MsgReqAuction&, MsgAnsAuction& answer) {
  need(hasGuild(visit), kNoGuild);
  answer.mutable_record_list()->Add(logOf(visit).rbegin(), logOf(visit).rend());
  dateBack(visit, *answer.mutable_record_list());
}

void apply(Visit& visit, const MsgReqAuction& request, MsgAnsAuction&) {
  MsgAnsAuction& record = recordOf(visit, request.chapter());
  need(contains(yieldOf(visit, request.chapter()), request.item_id()),
       errorcodes::ERROR_PARAM_VALUE_INVALID);
  // A player waits for one item in a chapter at a time. Applying again, even for the same item,
  // moves him to the end; his places in other chapters are untouched.
  for (MsgDetailData& queue : *record.mutable_record_detail()) {
    removeFrom(*queue.mutable_member_list(), [&](auto& one) { return one.gid() == visit.gid(); });
  }
  enqueue(record, request.item_id(), visit.gid());
}

void beginAnew(Visit& visit) {
  for (int chapter = 1; chapter <= kDungeonChapters; ++chapter) recordOf(visit, chapter).Clear();
  logOf(visit).Clear();
  // Starts at the present hour, so none from before the player joined is made up for.
  hourOf(visit) = visit.now / kHour;
}

// In the first two chapters: queues for two of the spoils that are there, and what was allotted in
// two days.
void queueVeteransGuild(Visit& visit) {
  const std::vector<MsgMemberList> members = guildMembers(visit);
  // Runs on through both chapters and ends at 14, so the guild needs at least 15 members. It picks
  // the logged items as well, and 14 is the last of the fifteen.
  size_t next = 1;
  for (const int chapter : {1, 2}) {
    const std::vector<int> items = yieldOf(visit, chapter);
    for (const size_t item : {0u, 0u, 0u, 3u}) {
      enqueue(recordOf(visit, chapter), items[item], members[next++].gid());
    }
    // 35, 29 and 26 hours ago for chapter 1, then 10, 4 and 1 for chapter 2, which keeps the log
    // in order of time.
    for (const int hoursAgo : {60 - 25 * chapter, 54 - 25 * chapter, 51 - 25 * chapter}) {
      noteAllotment(visit, (visit.now / kHour - hoursAgo) * kHour, members[next], items[next]);
      ++next;
    }
  }
}

}  // namespace

void addToSpoils(Visit& visit, int chapter, const Items& items) {
  auto& stock = *recordOf(visit, chapter).mutable_item_list();
  // Adds to what is left from earlier, so the same item dropped twice makes one entry with the
  // sum.
  for (const auto [id, count] : items) {
    MsgItemUnit* held = findIn(stock, &MsgItemUnit::item_id, id);
    if (!held) (held = stock.Add())->set_item_id(id);
    held->set_item_num(held->item_num() + count);
  }
}

void countHarm(Visit& visit, int chapter, int gid, int harm) {
  auto& counts = *recordOf(visit, chapter).mutable_harm_list();
  MsgHarmUnit* counted = findIn(counts, &MsgHarmUnit::gid, gid);
  if (!counted) (counted = counts.Add())->set_gid(gid);
  // Sums up over all fights until the chapter is reset.
  counted->set_harm(counted->harm() + harm);
}

void forgetHarm(Visit& visit, int chapter) { recordOf(visit, chapter).clear_harm_list(); }

void addFairyauSpoils(Rules& rules) {
  rules.answer(msgType_FairyauAuction, {kSpoils}, tellSpoils);
  rules.answer(msgType_FairyauAuction, {kRank}, tellRank);
  rules.answer(msgType_FairyauAuction, {kLog}, tellLog);
  rules.answer(msgType_FairyauAuction, {kApply}, apply);
  rules.on<TimePassed>(allotEachHour);
  rules.on<GuildEntered>(beginAnew);
  rules.on<VeteranPlayed>(queueVeteransGuild);
}

}  // namespace plorx::devserver
