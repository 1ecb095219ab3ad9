/*
 * Turns the stored history into table rows and slides the drawer that holds them. refresh filters
 * the events and hands the rows to the table, which fills each one through HistoryTableItem. The
 * drawer's state is independent of the rows, so a refresh neither opens nor closes it.
 */
#include "features/explore/board/HistoryView.h"

#include "features/explore/EventInfo.h"
#include "features/explore/ExploreData.h"
#include "msgexplore.pb.h"
#include "runtime/Texts.h"
#include "tables/columns/Items.h"
#include "tables/Rows.h"

namespace plorx {
namespace {

constexpr float kLift = 500;
constexpr double kSeconds = 0.2;

// For eYUNYOUXIAOFAN the rewards are counted, so three entries give a 3 between the two texts. For
// other events just the first reward is named, with its number. No reward, or an item without a
// name, gives txt_ExploreLayer_wwc.
std::string gainOf(const MsgEventHistory& event) {
  if (event.event_id() == ExploreData::eYUNYOUXIAOFAN) {
    return fill("%s%d%s", txt("txt_ExploreLayer_gml"), event.event_reward_size(),
                txt("txt_ExploreLayer_jsp"));
  }
  if (event.event_reward().empty()) return txt("txt_ExploreLayer_wwc");
  const MsgItemUnit& first = event.event_reward(0);
  const std::string name = itemRow(first.item_id()).text(DAOJU_MingZi);
  return name.empty() ? txt("txt_ExploreLayer_wwc") : fill("%s %d", name, first.item_num());
}

}  // namespace

struct HistoryTableItem : TableItem<MsgEventHistory> {
  using TableItem::TableItem;

  void setData(const MsgEventHistory& event) override {
    ui["Txt_Event_Name"].setText(EventInfo::of(event.event_id()).name);
    ui["Txt_Content"].setText(gainOf(event));
  }
};

HistoryView::HistoryView(const View& drawer)
    : ui(drawer), m_rows(TableView<HistoryTableItem>::create(ui["SV_History"], ui["Panel_Item"])) {
  ui["Img_History"].bindTouch("open close explore history", [this] { toggle(); });
}

// Defined here because the header only declares HistoryTableItem, and releasing m_rows may need
// the complete type.
HistoryView::~HistoryView() = default;

void HistoryView::refresh() const {
  std::vector<MsgEventHistory> rows;
  for (const MsgEventHistory& event : ExploreData::getInstance().getAnsMsg().history()) {
    const int type = event.event_id();
    // Drops the types from eSPACE to eRANDOM, both included. This rests on the numeric order of
    // the enumerators: a new one placed between them would vanish from the list.
    if (type < ExploreData::eSPACE || type > ExploreData::eRANDOM) rows.push_back(event);
  }
  // Judged after the filter and before the rows are moved away.
  ui["Txt_Empty"].setVisible(rows.empty());
  m_rows->showItems(std::move(rows));
}

void HistoryView::toggle() {
  m_open = !m_open;
  ui["Img_Arrow"]->setRotation(m_open ? 180 : 0);
  // The rows are made visible before the slide in both directions, so that they are still seen
  // while the drawer closes; they are hidden at its end.
  ui["Pnl_Rows"].setVisible(true);
  ui->runAction(action::sequence({action::moveBy(kSeconds, {0, m_open ? kLift : -kLift}),
                                  action::call([this] { ui["Pnl_Rows"].setVisible(m_open); })}));
}

}  // namespace plorx
