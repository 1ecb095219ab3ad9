/*
 * Shows a head by swapping the pictures of named parts in a card panel that the constructor adds
 * below the node. The create functions make a bare head and hand it to setHeadID(), setHeroData()
 * or setFairyauIcon(); setHeroData() ends in setHeadID(), which picks picture and frame and then
 * lets the node grow to fit. Grey, tick, level and element are laid over that by separate calls,
 * which leave the stored id alone.
 */
#include "widgets/icons/HeadIcon.h"

#include <algorithm>

#include "engine/controls/Panel.h"
#include "engine/nodes/Sprite.h"
#include "names/ui_commonResource1.h"
#include "names/ui_level.h"
#include "records/HeroData.h"
#include "runtime/Bounded.h"
#include "tables/columns/Fairyau.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "widgets/icons/FrameIcons.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

constexpr const char* kBackground = "bg_img";
constexpr const char* kPicture = "Image_9";
constexpr const char* kFrame = "border_img";

std::string emblemOf(int headId) {
  return GameData::getInstance().getFairyauHeadCSVFile().getRowDataByKey(headId).text(HEAD_PNG);
}

}  // namespace

// Adding 3 before the whole-number division rounds up: a bounded stage of 4 gives 7 / 4 = 1, and 5
// gives 8 / 4 = 2.
int HeadIcon::frameOfStage(int stage) { return (boundedLevel(stage) + 3) / 4; }

HeadIcon::HeadIcon() {
  m_root = createCardIcon();
  addChild(m_root);
  setAnchor({0.5f, 0.5f});
  ui["level_lbl"].setVisible(false);
  updateSize();
}

Ref<HeadIcon> HeadIcon::createCardWithId(int headId, int frameIndex, bool isCard, bool isActive) {
  auto icon = make<HeadIcon>();
  icon->setHeadID(headId, frameIndex, isCard, isActive);
  return icon;
}

Ref<HeadIcon> HeadIcon::createCardWithHero(HeroData* hero) {
  auto icon = make<HeadIcon>();
  icon->setHeroData(hero);
  return icon;
}

Ref<HeadIcon> HeadIcon::createFairyauHead(int headId) {
  auto icon = make<HeadIcon>();
  icon->setFairyauIcon(headId);
  return icon;
}

Ref<HeadIcon> HeadIcon::createIconWithModel(int iconId, Module module) {
  auto icon = make<HeadIcon>();
  // Must come before setHeadID(), which reaches pictureOfHead(), where the module decides which
  // table the id is looked up in.
  icon->m_module = module;
  icon->setHeadID(iconId);
  return icon;
}

void HeadIcon::setHeadID(int headId, int frameIndex, bool isCard, bool isActive) {
  m_head_id = headId;
  m_isCard = isCard;
  // The special ids are sorted out before any table is asked. EMPTY sets no picture, so a new head
  // keeps the one from the layout.
  if (headId == UnKnow) {
    ui[kPicture].setPicture(pathIn(kHeadFolder, res::qx_jijiangcanzhan));
  } else if (headId == LOCKED) {
    ui[kPicture].setPicture(pathIn(kHeadFolder, res::qx_suotoutielian));
  } else if (headId != EMPTY) {
    setIconSprite(pictureOfHead(headId));
    if (!isActive) setGray();
  }
  // The same index means different frames in the two tables: cards have 1 to 7, the others 1 to 6.
  // Outside that, pictureOf() gives "" and the frame stays.
  const std::string_view frame =
      isCard ? pictureOf(CardFrameTable, frameIndex) : pictureOf(ItemColorMappingTable, frameIndex);
  if (!frame.empty()) ui[kFrame].setPicture(pathIn(kHeadFolder, frame));
  updateSize();
}

std::string HeadIcon::pictureOfHead(int headId) const {
  if (m_module == FAIRYAU_ICON) return emblemOf(headId);
  const auto& cards = GameData::getInstance().getKapaiJiChuCSVFile();
  const std::string head = cards.getRowDataByKey(headId).text(KPJC_TouXiang);
  // An empty name is passed on without the folder, so that setIconSprite() can see that there is
  // no picture and keep the present one.
  return head.empty() ? head : pathIn(kHeadFolder, head);
}

void HeadIcon::setHeroData(HeroData* hero) {
  m_hero_data = hero;
  if (hero) {
    setHeadID(hero->getObjectId(), frameOfStage(hero->XianJie));
  } else {
    setHeadID(EMPTY);
  }
}

void HeadIcon::setXianjieLvl(int stage) {
  // Checked before frameOfStage() bounds the stage, so that one out of range changes nothing
  // instead of getting the frame of the bounded value.
  if (stage < 1 || stage > 16) return;
  ui[kFrame].setPicture(pathIn(kHeadFolder, pictureOf(CardFrameTable, frameOfStage(stage))));
}

// Stores no id, so getHeadID() still answers with the former one.
void HeadIcon::setFairyauIcon(int headId) {
  for (const char* part : {kFrame, kBackground, "level_lbl", "wuXing_img", "wuXingLvl_lbl"}) {
    ui[part].setVisible(false);
  }
  setIconSprite(emblemOf(headId));
}

void HeadIcon::setIconSprite(std::string_view picture) {
  if (!picture.empty()) ui[kPicture].setPicture(picture);
}

void HeadIcon::setLvl(const std::string& text) { ui["level_lbl"].setText(text).setVisible(true); }

void HeadIcon::setWuxingLv(const std::string& text) {
  ui["wuXingLvl_lbl"].setText(text).setVisible(true);
}

void HeadIcon::setWuxing(std::string_view picture) {
  ui["wuXing_img"].setPicture(picture).setVisible(true);
}

void HeadIcon::setGray() { ui[kPicture].setGrey(true); }

void HeadIcon::setIconGray() {
  setGray();
  ui[kFrame].setGrey(true);
}

void HeadIcon::setNormal() { ui[kPicture].setGrey(false); }

void HeadIcon::setSelect(bool selected) {
  m_is_selected = selected;
  // The same grey is switched by setGray() and setNormal(), so the last call among them decides.
  ui[kPicture].setGrey(selected);
  Node& frame = ui[kFrame].node();
  // Clears an earlier tick, so that selecting twice doesn't add a second; any other child of the
  // frame goes with it.
  frame.removeAllChildren();
  if (!selected) return;
  const auto tick = make<Sprite>();
  tick->showPicture(res::ty_quedinggou);
  tick->setAnchor({0.5f, 0});
  tick->setPosition(frame.contentSize().width - 15, -5);
  frame.addChild(tick);
}

void HeadIcon::setRootScele(float scale) { m_root->setScale(scale); }

// Never smaller than before.
void HeadIcon::updateSize() {
  // Starts from the present size and takes each side's maximum: 100 x 100 with a part of 110 x 96
  // becomes 110 x 100.
  Size size = contentSize();
  for (const char* part : {kBackground, kPicture, kFrame}) {
    const Size own = ui[part]->contentSize();
    size = {std::max(size.width, own.width), std::max(size.height, own.height)};
  }
  setContentSize(size);
}

}  // namespace plorx
