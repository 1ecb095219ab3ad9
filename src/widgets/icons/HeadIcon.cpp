#include "widgets/icons/HeadIcon.h"

#include <algorithm>

#include "engine/controls/Image.h"
#include "engine/controls/Panel.h"
#include "engine/controls/Text.h"
#include "engine/nodes/Sprite.h"
#include "names/ui_commonResource1.h"
#include "names/ui_level.h"
#include "records/HeroData.h"
#include "runtime/WidgetTools.h"
#include "tables/columns/Fairyau.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "ui/QKUI.h"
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

HeadIcon::HeadIcon() {
  m_root = createCardIcon();
  addChild(m_root);
  setAnchor({0.5f, 0.5f});
  QKUI::need(*m_root, "level_lbl").setVisible(false);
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
  icon->m_module = module;
  icon->setHeadID(iconId);
  return icon;
}

Image& HeadIcon::image(std::string_view name) const { return QKUI::need<Image>(*m_root, name); }

void HeadIcon::setHeadID(int headId, int frameIndex, bool isCard, bool isActive) {
  m_head_id = headId;
  m_isCard = isCard;
  if (headId == UnKnow) {
    image(kPicture).showPicture(pathIn(kHeadFolder, res::qx_jijiangcanzhan));
  } else if (headId == LOCKED) {
    image(kPicture).showPicture(pathIn(kHeadFolder, res::qx_suotoutielian));
  } else if (headId != EMPTY) {
    setIconSprite(pictureOfHead(headId));
    if (!isActive) setGray();
  }
  const std::string_view frame =
      isCard ? pictureOf(CardFrameTable, frameIndex) : pictureOf(ItemColorMappingTable, frameIndex);
  if (!frame.empty()) image(kFrame).showPicture(pathIn(kHeadFolder, frame));
  updateSize();
}

std::string HeadIcon::pictureOfHead(int headId) const {
  if (m_module == FAIRYAU_ICON) return emblemOf(headId);
  const auto& cards = GameData::getInstance().getKapaiJiChuCSVFile();
  const std::string head = cards.getRowDataByKey(headId).text(KPJC_TouXiang);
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
  if (stage < 1 || stage > 16) return;
  image(kFrame).showPicture(pathIn(kHeadFolder, pictureOf(CardFrameTable, frameOfStage(stage))));
}

void HeadIcon::setFairyauIcon(int headId) {
  for (const char* part : {kFrame, kBackground, "level_lbl", "wuXing_img", "wuXingLvl_lbl"}) {
    QKUI::need(*m_root, part).setVisible(false);
  }
  setIconSprite(emblemOf(headId));
}

void HeadIcon::setIconSprite(std::string_view picture) {
  if (!picture.empty()) image(kPicture).showPicture(picture);
}

void HeadIcon::show(std::string_view label, const std::string& text) {
  auto& shown = QKUI::need<Text>(*m_root, label);
  shown.setText(text);
  shown.setVisible(true);
}

void HeadIcon::setLvl(const std::string& text) { show("level_lbl", text); }
void HeadIcon::setWuxingLv(const std::string& text) { show("wuXingLvl_lbl", text); }

void HeadIcon::setWuxing(std::string_view picture) {
  image("wuXing_img").showPicture(picture);
  image("wuXing_img").setVisible(true);
}

void HeadIcon::setGray() { setWidgetGray(image(kPicture)); }

void HeadIcon::setIconGray() {
  setGray();
  setWidgetGray(image(kFrame));
}

void HeadIcon::setNormal() { setWidgetGray(image(kPicture), false); }

void HeadIcon::setSelect(bool selected) {
  m_is_selected = selected;
  setWidgetGray(image(kPicture), selected);
  Image& frame = image(kFrame);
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
  Size size = contentSize();
  for (const char* part : {kBackground, kPicture, kFrame}) {
    const Size own = image(part).contentSize();
    size = {std::max(size.width, own.width), std::max(size.height, own.height)};
  }
  setContentSize(size);
}

}  // namespace plorx
