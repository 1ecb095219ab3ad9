/*
 * Turns an item's id into a picture, a frame and a count. The constructor hangs one icon panel
 * into the cell, and the setters find its nodes by name. setData() tells the placeholder ids from
 * real items and then chooses between two sets of frames.
 */
#include "widgets/icons/PropIconView.h"

#include "names/ui_commonResource1.h"
#include "player/ItemTypes.h"
#include "tables/columns/Items.h"
#include "tables/Rows.h"
#include "widgets/icons/FrameIcons.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {

PropIconView::PropIconView(int unknownFrame, std::string_view fragmentFrames)
    : m_unknownFrame(unknownFrame), m_fragmentFrames(fragmentFrames) {
  const Ref<Panel> cell = createItemIcon();
  // The inner panel is deaf so that touches reach the outer cell, which carries the handlers.
  cell->setTouches(Touches::Off);
  setContentSize(cell->contentSize());
  setTouches(Touches::On);
  addChild(cell);
}

void PropIconView::setData(int id, int count) {
  m_id = id;
  setCount(count);
  const View picture = ui["Image_Icon"];
  const Row item = itemRow(id);
  const int kind = item.whole(DAOJU_LeiBie);
  int quality = item.whole(DAOJU_PinZhi);
  bool fragment = kind == ITEM_TYPE_YUANSHEN || kind == ITEM_TYPE_TRUMP_FRAGMENT;
  if (id == ID_EMPTY_SUIPIAN) {
    picture.setPicture("");
    quality = 1;
    fragment = true;
  } else if (id == ID_EMPTY_ITEM || id == ID_RANDOM_ITEM) {
    picture.setPicture(res::ty_xiaowenhao);
    // One less, because setItemColor() below gets one more: an m_unknownFrame of 2 gives quality 1
    // here and frame 2 there.
    quality = m_unknownFrame - 1;
    fragment = false;
  } else {
    picture.setPicture(itemPicture(item));
  }
  if (fragment) {
    // Fragment frames are numbered by the quality itself: quality 3 takes 3.png, while a whole
    // item of quality 3 takes frame 4.
    ui["Image_Color"].setPicture(pathIn(m_fragmentFrames, std::to_string(quality) + ".png"));
  } else {
    setItemColor(*this, quality + 1);  // these cells are framed one step up
  }
}

// The constructor has already added an icon panel, which would stand beside the copied one.
Ref<Node> PropIconView::emptied(const Ref<PropIconView>& cell) {
  cell->removeAllChildren();
  return cell;
}

void PropIconView::copyLooks(const Node& from) {
  // Frame settings are not copied, as the constructor of the clone's own class sets them. The cast
  // is unchecked: `from` must be a PropIconView.
  Panel::copyLooks(from);
  m_id = static_cast<const PropIconView&>(from).m_id;
}

void PropIconView::setCount(int count) { setItemNum(*this, count); }
void PropIconView::setNumVisible(bool visible) { showItemNum(*this, visible); }

void PropIconView::setIconSelect(bool selected) { ui["image_select"].setVisible(selected); }

void PropIconView::setEquipDress(bool worn) { ui["image_dress"].setVisible(worn); }

void PropIconView::setClickCallback(std::function<void(PropIconView&)> clicked) {
  setTouchHandler([this, clicked = std::move(clicked)](TouchEvent event, Touch&) {
    if (event == TouchEvent::Ended && clicked) clicked(*this);
  });
}

void PropIconView::setTouchCallback(std::function<void(PropIconView&)> ended) {
  setTouchHandler([this, ended = std::move(ended)](TouchEvent event, Touch&) {
    // Any event but Began restores the scale, and does so before the callback runs.
    setScale(event == TouchEvent::Began ? 1.03f : 1);
    if (event == TouchEvent::Ended && ended) ended(*this);
  });
}

// Not virtual: a call through a PropIconView reference sets no name.
void PropsIcon::setData(int id, int count, const std::string& name) {
  PropIconView::setData(id, count);
  ui["Text_Name"].setText(name);
  showItemName(*this, true);
}

}  // namespace plorx
