/*
 * Small helpers that the activity screens share: they turn item lists into awards and icons, fill
 * in an event's times and handle rows of tab buttons. They keep no state and work on the views
 * passed in. For tabs, setChoiceText writes the labels, bindChoice reports taps by position and
 * showChoice marks the chosen one.
 */
#include "features/activity/ActivityViews.h"

#include "engine/controls/Button.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "ui/QKTool.h"
#include "ui/QKUI.h"
#include "ui/ScreenTools.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {
namespace {

// The layouts spell some names in several ways.
View firstOf(const View& parent, std::initializer_list<const char*> names) {
  for (const char* name : names) {
    if (const View found = parent.find(name)) return found;
  }
  // An empty view tells the caller that the layout has none of the names.
  return {};
}

std::string timeText(int64_t time) { return time == 0 ? "" : QKTool::serverTimeStr(time); }

}  // namespace

Awards awardsFrom(const std::vector<ItemCount>& items) {
  Awards awards;
  for (const auto& [id, count] : items) awards.push_back({id, count});
  return awards;
}

// Drops the entries with a count of 0, which awardsFrom keeps.
Awards countedAwards(const std::vector<ItemCount>& items) {
  Awards awards = awardsFrom(items);
  std::erase_if(awards, [](const AwardItemStruct& item) { return item.item_count == 0; });
  return awards;
}

void showRowRewards(const View& row, const Awards& items) {
  for (const Ref<ItemIcon>& icon : RewardSlots{"node_place_", kRewardScale}.show(row, items)) {
    // Lets touches on an icon reach what lies beneath it.
    icon->setTouches(Widget::Touches::Through);
  }
}

void showGlowingRewards(const View& parent, const RewardSlots& slots, const Awards& items) {
  const std::vector<Ref<ItemIcon>> icons = slots.show(parent, items);
  if (icons.empty()) return;
  for (const Ref<ItemIcon>& icon : icons) icon->addEffect();
  const std::vector<View> places = parent.all(slots.prefix);
  // Centres the filled slots in their parent. If they span 0 to 200 in a parent 500 wide, their
  // middle is 100 and all places move by 150, the unfilled ones too, which keeps the spacing. The
  // middle is measured afresh on each call, so repeated calls do not add up.
  const float middle =
      (places.front()->getBoundingBox().x + places[icons.size() - 1]->getBoundingBox().maxX()) / 2;
  const Vec2 shift{places.front()->parent()->contentSize().width / 2 - middle, 0};
  for (const View& place : places) place->setPosition(place->position() + shift);
}

void showEventTime(const View& title, int64_t start, int64_t end, bool isOpen) {
  firstOf(title, {"label_timeStart", "label_start_time"}).setText(timeText(start));
  firstOf(title, {"label_timeEnd", "label_end_time"}).setText(timeText(end));
  const View closed = firstOf(title, {"node_weikaiqi", "Panel_weikaiqi", "node_unopen"});
  closed.setVisible(!isOpen);
  // A layout without a closed notice shows the times even when the event is not open.
  firstOf(title, {"node_shijian", "Panel_shijian", "node_time"}).setVisible(isOpen || !closed);
}

void lineUp(const std::vector<View>& pieces) {
  constexpr float kGap = 5;
  for (size_t i = 1; i < pieces.size(); ++i) {
    // Each piece is set against the one before it, which has already moved, so they must be given
    // from left to right. The first stays: if it ends at 100 and the next begins at 130, that one
    // moves by 100 + 5 - 130 = -25.
    const float shift =
        pieces[i - 1]->getBoundingBox().maxX() + kGap - pieces[i]->getBoundingBox().x;
    pieces[i]->setPosition(pieces[i]->position() + Vec2{shift, 0});
  }
}

void bindChoice(const std::vector<View>& buttons, std::string opname, Callback<int> tapped) {
  std::vector<Button*> tabs;
  for (const View& button : buttons) tabs.push_back(&button.as<Button>());
  const auto tell = [tapped = std::move(tapped)](Button&, int position, auto) {
    tapped(position);
    return false;
  };
  QKUI::bindTabEx(tell, 0, {}, std::move(opname), std::move(tabs));
}

void showChoice(const std::vector<View>& buttons, int chosen) {
  int position = 0;
  for (const View& button : buttons) {
    // Positions count from 1, so a `chosen` of 0 leaves all buttons plain.
    const bool isChosen = ++position == chosen;
    (isChosen ? highlight : cancelHighlight)(button.as<Button>(), {});
    button.find("label_text").setVisible(!isChosen);
  }
}

// Both labels get the text because showChoice hides label_text on the chosen button.
void setChoiceText(const View& button, const std::string& text) {
  for (const char* label : {"label_text", "highlight_lbl"}) button[label].setText(text);
}

void openTopUp() { openModule(MODULE_CC); }

}  // namespace plorx
