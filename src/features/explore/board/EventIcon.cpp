/*
 * Builds one event tile from a layout and fills it with the icon, name and description that
 * EventInfo holds for a type. The tile keeps nothing but its view: each setter writes straight to
 * the nodes, which is why they can be const. The window for a type draws on the same EventInfo and
 * closes on a tap on its background or by the back action.
 */
#include "features/explore/board/EventIcon.h"

#include "features/explore/EventInfo.h"
#include "names/ui_explore.h"

namespace plorx {

EventIcon::EventIcon(const View& parent, Vec2 place) : ui(parent.addLayout("1explore/diZhuan")) {
  ui->setPosition(place);
}

void EventIcon::setEvent(int type) const {
  const EventInfo info = EventInfo::of(type);
  ui["Img_Icon"].setPicture(info.icon);
  ui["Txt_Name"].setText(info.name);
  ui["Img_Name"].setVisible(!info.name.empty());
}

void EventIcon::showStep(int number) const { ui["Txt_Step"].setText(number).setVisible(true); }

// BNGIN overwrites the picture that setEvent puts into Img_Icon, so it has to come after setEvent.
// DOING and UNDO share one node.
void EventIcon::setState(EventState state) const {
  switch (state) {
    case EventState::BNGIN:
      ui["Img_Icon"].setPicture(res::ts_dizhuankaishi);
      break;
    case EventState::END:
      ui["Img_End"].setVisible(true);
      break;
    case EventState::DOING:
    case EventState::UNDO:
      ui["Img_Sel"].setVisible(state == EventState::DOING);
  }
}

void EventIcon::setTouchCallback(View::Call tapped) const {
  ui["Pnl_Root"].bindTouch("event_icon_root_touch", std::move(tapped));
}

EventDescView::EventDescView(int type) : Window("1explore/event_disc") {
  const EventInfo info = EventInfo::of(type);
  ui["Img_Icon"].setPicture(info.icon);
  ui["Text_Name"].setText(info.name);
  ui["Text_Desc"].setText(info.description);
  ui["Panel_Bg"].bindTouch("关闭事件描述", [this] { close(); });
  bindBack([this] { close(); });
}

}  // namespace plorx
