/*
 * Fills the window that closes a finished board: rewards first, then one row for each kind of
 * event met. All of it comes from the finishing answer, which is only read during construction,
 * and both buttons and the back key lead to the same callback.
 */
#include "features/explore/events/SummaryView.h"

#include <deque>

#include "features/explore/EventInfo.h"
#include "features/explore/ExploreData.h"
#include "msgexplore.pb.h"
#include "runtime/Texts.h"
#include "ui/Tell.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {

SummaryView::SummaryView(const MsgAnsExplore& finish, Callback<> closed)
    : Dialog("1explore/tansuowancheng_1") {
  bindAnswer("guanBi_btn", "点击关闭按钮", closed);
  bindAnswer("queDing_btn", "点击确定按钮", closed);
  bindBackAnswer(closed);
  ui["fenXian_btn"].bindBTN("分享", [] { tell("txt_activity_desc_5"); });
  const auto& rewards = finish.item_list();
  // The rewards are told apart by position: two amounts, then the goods. With fewer than three
  // neither they nor the record are filled in, but the buttons are already bound and the window
  // can be closed.
  if (rewards.size() < 3) return;
  ui["jinQianShuLian_img_1"].setText(rewards[0].item_num());
  ui["jinQianShuLian_img_2"].setText(rewards[1].item_num());
  const ItemIcon& goods =
      ui["goods"].put(ItemIcon::create(rewards[2].item_id(), rewards[2].item_num()));
  ui["goods_name"].setText(goods.getItemName());
  showRecord(finish);
}

void SummaryView::showRecord(const MsgAnsExplore& finish) const {
  std::deque<const MsgEventResult*> met;
  for (const MsgEventResult& entry : finish.result()) {
    // Empty tiles and events that were never met get no row; eTIANGUANCIFU goes to the front.
    if (entry.event_id() == ExploreData::eSPACE || entry.event_num() == 0) continue;
    entry.event_id() == ExploreData::eTIANGUANCIFU ? met.push_front(&entry) : met.push_back(&entry);
  }
  auto next = met.begin();
  for (const View& row : ui.all("record_")) {
    // Rows without an entry are left as they are in the layout, and entries beyond the last row
    // are dropped.
    if (next == met.end()) break;
    const MsgEventResult& entry = **next++;
    const EventInfo info = EventInfo::of(entry.event_id());
    row.setVisible(true)["icon"].setPicture(info.icon);
    row["name"].setText(info.name);
    row["count"].setText(std::to_string(entry.event_num()) + txt("txt_change_cishu"));
  }
}

}  // namespace plorx
