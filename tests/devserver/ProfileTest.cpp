/*
 * Checks a role's name, titles and tasks through the requests a client sends, and prepares or
 * reads him through Visit where no request would do. Requests change the role, so their order
 * within a test is part of what is checked. Time passes only where a test moves the session's
 * clock.
 */
#include "devserver/families/Profile.h"
#include "msgchange.pb.h"
#include "msgtask.pb.h"
#include "msgtitle.pb.h"
#include "Session.h"
#include "tables/columns/System.h"

namespace plorx::devserver {
namespace {

TEST(Profile, ANameIsFreeOnceAndARefusalCostsNothing) {
  Session me;
  EXPECT_EQ(me.ask<MsgAnsChange>(msgType_Change, "opt: 6 sign_name: 'first'").change_name_time(),
            0);
  // The name he already bears is refused with 203, and the gold is still 100 after it.
  EXPECT_EQ(me.send(msgType_Change, "opt: 6 sign_name: 'first'"), 203);
  EXPECT_EQ(me.amount(kGold), 100);
  // The refusal has not used up the change: the next new name goes through, and only the one after
  // it ends in 306.
  EXPECT_EQ(me.send(msgType_Change, "opt: 6 sign_name: 'second'"), 0);
  EXPECT_EQ(me.send(msgType_Change, "opt: 6 sign_name: 'third'"), 306);
}

TEST(Profile, ATitleThatRunsOutIsNoLongerWorn) {
  Session me(kVeteransZone);
  EXPECT_NE(me.send(msgType_Title_Change, "opt: 2 index: 1"), 0);
  EXPECT_EQ(me.ask<MsgAnsTitle>(msgType_Title_Change, "opt: 2 index: 5").curr_index(), 5);
  me.now += 2 * kDay;
  const auto later = me.ask<MsgAnsTitle>(msgType_Title_Change, "opt: 1");
  // An unset field reads as 0 too, so the test also asks whether the field was sent.
  EXPECT_TRUE(later.has_curr_index() && later.curr_index() == 0);
  ASSERT_EQ(later.title_list_size(), 1);
  EXPECT_EQ(later.title_list(0).remain_second(), -1);
}

TEST(Profile, TheTitleOfTheRichIsEarnedByWhatIsSpent) {
  Session me;
  me.with([](Visit& visit) {
    visit.give(kGold, 200000);
    // Receiving 200000 earns nothing, nor does spending 199999 of it; the last single coin
    // completes the sum.
    visit.take(kGold, 199999);
    EXPECT_TRUE(ownedTitles(visit).empty());
    visit.take(kGold, 1);
    EXPECT_EQ(ownedTitles(visit), std::vector{12});
  });
}

TEST(Tasks, PayOnceAndNoListIsEverEmpty) {
  Session me;
  const auto tasks = me.ask<MsgAnsTask>(msgType_Task, "opt: 1");
  EXPECT_EQ(tasks.trunk_task().trunk_list_size(), 5);
  ASSERT_EQ(tasks.daily_task().daily_list_size(), 1);
  EXPECT_EQ(tasks.daily_task().daily_list(0).status(), 2);
  EXPECT_NE(me.send(msgType_Task, "opt: 2 task_id: 1001"), 0);

  Session veteran(kVeteransZone);
  EXPECT_EQ(veteran.send(msgType_Task, "opt: 5 task_id: 4"), 0);
  EXPECT_NE(veteran.send(msgType_Task, "opt: 5 task_id: 4"), 0);
  // The second request failed because the reward was already taken that day; a day later it is
  // there again.
  veteran.now += kDay;
  EXPECT_EQ(veteran.send(msgType_Task, "opt: 5 task_id: 4"), 0);
}

TEST(Tasks, EachDailyRowIsServedWithTheCountOfItsWords) {
  Session me;
  me.order(6, "100");
  const auto served = me.ask<MsgAnsTask>(msgType_Task, "opt: 1").daily_task().daily_list();
  me.with([&](Visit& visit) {
    // Walks the table and not the answer, so that a row the server leaves out is noticed.
    for (const Row& row : rowsOf(visit.tables().getDailyTaskCSVFile())) {
      const MsgTaskUnit* task = findIn(served, &MsgTaskUnit::id, row.whole(0));
      // The assertion leaves only the lambda, which ends the walk at the first row without an
      // entry.
      ASSERT_TRUE(task) << row.text(T_MR_MingZi) << " has no entry in kDailies of Tasks.cpp";
      EXPECT_NE(row.text(T_MR_XinXi).find(std::to_string(task->target_data())), std::string::npos)
          << row.text(T_MR_XinXi);
    }
  });
}

TEST(Tasks, DailyOnesCountFromTheLevelThatOpensThem) {
  constexpr int kStages = 12;
  Session me;
  const auto winStages = [](Visit& visit) { visit.did(deed::stageWon, 2); };
  const auto stagesWon = [&] {
    const auto tasks = me.ask<MsgAnsTask>(msgType_Task, "opt: 1");
    for (const MsgTaskUnit& task : tasks.daily_task().daily_list()) {
      if (task.id() == kStages) return task.task_data();
    }
    // Keeps a task that is not listed apart from one that is listed with a count of 0.
    return -1;
  };
  me.with(winStages);
  // The first two wins precede the rise to 13 and count for nothing. The next two are won at 13
  // and outlast the rise to 14, which makes 2 and not 4.
  me.order(6, "13");
  EXPECT_EQ(stagesWon(), 0) << "before they opened";
  me.with(winStages);
  me.order(6, "14");
  EXPECT_EQ(stagesWon(), 2);
  me.now += kDay;
  // Yesterday's 2 are gone, so two new wins make 2 again.
  me.with(winStages);
  EXPECT_EQ(stagesWon(), 2) << "the next day";
}

}  // namespace
}  // namespace plorx::devserver
