// The role's name and signature, its titles, and the switches of the settings.
#include "devserver/families/Profile.h"

#include "devserver/families/Role.h"
#include "devserver/Family.h"
#include "devserver/World.h"
#include "msgchange.pb.h"
#include "msgpush.pb.h"
#include "msgtitle.pb.h"
#include "net/WrittenTexts.h"

namespace plorx::devserver {
namespace {

// The table's validity and a kept end both use -1 for a title without end, so the value can pass
// from one to the other unchanged.
constexpr int kPermanent = -1, kSwitches = 10, kNoSuchThing = 1, kSpendersTitle = 12;
// Columns of the title table. The third is read as the last rank that earns a title or as the sum
// to be spent, depending on which title is asked about.
constexpr int kLastRank = 3, kSumSpent = 3, kValidTime = 5;  // of a title

void sign(Visit& visit, const MsgReqChange& request, MsgAnsChange& answer) {
  need(fits(request.sign_name(), kSignature), errorcodes::ERROR_PARAM_VALUE_INVALID);
  visit.role().set_sign_name(request.sign_name());
  answer.set_sign_name(request.sign_name());
}

void rename(Visit& visit, const MsgReqChange& request, MsgAnsChange& answer) {
  checkRoleName(request.sign_name());
  MsgRoleInfo& role = visit.role();
  // Despite its name this is a count of free changes, not a time. With 1 left, the rename costs
  // nothing and leaves 0; the one after it takes the gold.
  if (role.change_name_time() > 0) {
    role.set_change_name_time(role.change_name_time() - 1);
  } else {
    visit.take(kGold, role.next_change_gold());
  }
  need(!visit.world.isNameTaken(request.sign_name()), errorcodes::ERROR_ROLE_NAME_USED);
  role.set_nick_name(request.sign_name());
  answer.set_sign_name(role.nick_name());
  answer.set_change_name_time(role.change_name_time());
  answer.set_next_change_gold(role.next_change_gold());
}

// All ten, in order: the client reads them by their position. They begin switched on.
void switches(Visit& visit, const MsgReqPush& request, MsgAnsPush& answer) {
  std::vector<int>& states = visit.list("settings.switches");
  // Only missing entries are filled with 1. An empty list becomes ten ones, while a list that
  // already has ten keeps its zeros.
  states.resize(kSwitches, 1);
  for (const MsgPushUnit& unit : request.push_list()) {
    // Ids count from 1 and the list from 0, so the range must be checked before the id becomes an
    // index.
    need(unit.id() >= 1 && unit.id() <= kSwitches, kNoSuchThing);
    states[static_cast<size_t>(unit.id() - 1)] = unit.status();
  }
  for (const int state : states) {
    MsgPushUnit& unit = *answer.add_push_list();
    // The size already includes the unit just added, so the ids run from 1 to 10.
    unit.set_id(answer.push_list_size());
    unit.set_status(state);
  }
}

// The kept titles tell their end in place of the time that is left.
auto& titlesOf(Visit& visit) {
  return *visit.kept<MsgAnsTitle>("titles.ends").mutable_title_list();
}

int validityOf(Visit& visit, int title) {
  return visit.tables().getTitleconfCSVFile().getRowDataByKey(title).whole(kValidTime);
}

// Runs as time passes: first shortens ends, then drops what has ended, then takes off a worn title
// that is gone. The last step relies on the removal before it.
void expire(Visit& visit) {
  auto& titles = titlesOf(visit);
  for (MsgTitleInfo& title : titles) {
    const int valid = validityOf(visit, title.index());
    if (valid == kPermanent) continue;
    // No end may lie further ahead than one full validity. With a validity of 100 and the time at
    // 1000, an end of 1300 becomes 1100, and one of 1050 stays. A kept -1 is the smaller value and
    // survives.
    title.set_remain_second(std::min(title.remain_second(), visit.now + valid));
  }
  removeFrom(titles, [&](const MsgTitleInfo& title) {
    // Without the first test, -1 would count as long past and the permanent titles would be
    // removed.
    return title.remain_second() != kPermanent && title.remain_second() <= visit.now;
  });
  const int worn = visit.role().curr_title();
  if (worn != 0 && !findIn(titles, &MsgTitleInfo::index, worn)) visit.role().set_curr_title(0);
}

// An option other than these two changes nothing and just fetches the list.
void titles(Visit& visit, const MsgReqTitle& request, MsgAnsTitle& answer) {
  enum { kWear = 2, kTakeOff };
  if (request.opt() == kWear) {
    need(findIn(titlesOf(visit), &MsgTitleInfo::index, request.index()), kNoSuchThing);
    visit.role().set_curr_title(request.index());
  }
  if (request.opt() == kTakeOff) visit.role().set_curr_title(0);
  answer.set_curr_index(visit.role().curr_title());
  *answer.mutable_title_list() = titlesOf(visit);
  // Only the copy in the answer is turned into time left. The kept list must go on holding ends,
  // or the next request would subtract the time again.
  for (MsgTitleInfo& title : *answer.mutable_title_list()) {
    const int end = title.remain_second();
    if (end != kPermanent) title.set_remain_second(end - visit.now);
  }
}

void rewardSpending(Visit& visit, const Done& done) {
  if (done.deed != deed::goldSpent) return;
  const Row title = visit.tables().getTitleconfCSVFile().getRowDataByKey(kSpendersTitle);
  // Holds again at each spending beyond the sum; giveTitle then renews the entry instead of adding
  // a second.
  if (visit.total(deed::goldSpent) >= title.whole(kSumSpent)) giveTitle(visit, kSpendersTitle);
}

}  // namespace

// Zero seconds means the table's validity. An owned title is updated in place, so each index is
// kept once, and its end counts from now: two days given with one still left make two, not three.
void giveTitle(Visit& visit, int title, int seconds) {
  if (seconds == 0) seconds = validityOf(visit, title);
  MsgTitleInfo* owned = findIn(titlesOf(visit), &MsgTitleInfo::index, title);
  if (!owned) owned = titlesOf(visit).Add();
  owned->set_index(title);
  owned->set_remain_second(seconds == kPermanent ? kPermanent : visit.now + seconds);
}

// The first match wins, so the titles must run from best to worst. With last ranks of 1, 3 and 10,
// rank 5 earns the third title and rank 11 none.
void giveTitleOfRank(Visit& visit, int rank, int first, int last) {
  for (int title = first; title <= last; ++title) {
    const Row row = visit.tables().getTitleconfCSVFile().getRowDataByKey(title);
    if (rank <= row.whole(kLastRank)) return giveTitle(visit, title);
  }
}

std::vector<int> ownedTitles(Visit& visit) {
  std::vector<int> owned;
  for (const MsgTitleInfo& title : titlesOf(visit)) owned.push_back(title.index());
  return owned;
}

void addProfile(Rules& rules) {
  rules.answer(msgType_Change, {2}, sign);
  rules.answer(msgType_Change, {6}, rename);
  rules.answer(msgType_SystemSetting, switches);
  rules.answer(msgType_Title_Change, titles);
  rules.on<TimePassed>(expire);
  rules.on<Done>(rewardSpending);
  rules.on<VeteranPlayed>([](Visit& visit) {
    giveTitle(visit, 5, 2 * kDay);
    giveTitle(visit, kSpendersTitle);
  });
}

}  // namespace plorx::devserver
