/*
 * Draws the login rewards as rows and sends the claim for a chosen one. The page holds no reward
 * data itself: query asks for the state, and refreshList and awardsOfDay read what SevenLoginData
 * holds at that moment. Positions count from 0 within the page, while a claim request counts days
 * from 1.
 */
#include "features/welfare/SevenLoginAward.h"

#include "features/welfare/ClaimRow.h"
#include "features/welfare/SevenLoginData.h"
#include "msgseven.pb.h"
#include "ui/QKTool.h"
#include "widgets/Outdated.h"

namespace plorx {
namespace {

constexpr const char* kDays[] = {"txt_welface_first_day",  "txt_welface_second_day",
                                 "txt_welface_third_day",  "txt_welface_fourth_day",
                                 "txt_welface_fifth_day",  "txt_welface_sixth_day",
                                 "txt_welface_seventh_day"};

// A position past the end of the held list gives no awards: with 3 days held, position 3 yields an
// empty Awards.
Awards awardsOfDay(int position) {
  const auto& days = SevenLoginData::getInstance().getAnsMsg().seven_info();
  return position < days.size() ? awardsOf(days[position].item_list().item_info()) : Awards{};
}

}  // namespace

SevenLoginAward::SevenLoginAward(Callback<> tipsChanged)
    : WelfareTab("1welfare/qitiandenglu", std::move(tipsChanged)) {
  askDaily([this] { query(); });
}

void SevenLoginAward::query() {
  SevenLoginData::getInstance().sendReq(SevenLoginData::GET_INFO, 0,
                                        toShow([this] { refreshList(); }));
}

void SevenLoginAward::refreshList() {
  const SevenLoginData& data = SevenLoginData::getInstance();
  ui["time_star"].setText(QKTool::serverTimeStr(data.getAnsMsg().time()));
  ui["time_end"].setText(QKTool::serverTimeStr(data.getAnsMsg().close_time()));
  // The list is drawn again after a claim, so the old rows must go first or they would pile up.
  ui["rewards"].clear();
  for (const int position : data.dayOrder()) {
    // There are 7 titles, so positions 0 to 6 get a row; position 7 would read past kDays.
    if (position >= std::ssize(kDays)) continue;
    ClaimRow{txt(kDays[position]), awardsOfDay(position), data.statusOf(position),
             [this, position] { claim(position); }}
        .addTo(ui);
  }
  refreshTips();
}

void SevenLoginAward::claim(int position) {
  const auto claimed = [this, position] {
    showAward(awardsOfDay(position));
    refreshList();
  };
  // Position 2 is sent as day 3.
  SevenLoginData::getInstance().sendReq(SevenLoginData::CLAIM, position + 1,
                                        onAnswer(claimed, outdated([this] { query(); })));
}

}  // namespace plorx
