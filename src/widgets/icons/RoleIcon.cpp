#include "widgets/icons/RoleIcon.h"

#include "engine/controls/Image.h"
#include "engine/controls/Panel.h"
#include "engine/controls/Text.h"
#include "names/ui_commonResource1.h"
#include "player/GameRole.h"
#include "tables/GameData.h"
#include "ui/QKUI.h"
#include "widgets/icons/FrameIcons.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

constexpr const char* kLeft = "Text_1";
constexpr const char* kRight = "lvl_lbl";
constexpr const char* kVipImage = "Image_6";
constexpr const char* kVipNumber = "vipdengji";

std::string_view vipFrame(int vip) {
  if (vip >= 1 && vip <= 3) return res::ty_erjikuang;
  if (vip >= 4 && vip <= 8) return res::ty_sanjikuang;
  if (vip >= 9 && vip <= 14) return res::ty_sijikuang;
  return vip == 15 ? res::ty_wujikuang : res::ty_yijikuang;
}

}  // namespace

RoleIcon::RoleIcon() {
  m_root = cutOut("1commonresource/touxiangyuan", "root_pnl");
  m_root->setAnchor({0.5f, 0.5f});
  m_root->setPosition(0, 0);
  addChild(m_root);
  setLvlVisible(false);
}

Ref<RoleIcon> RoleIcon::createRoleIcon(int headId, int vip, int level, int title) {
  auto icon = make<RoleIcon>();
  icon->setRoleIcon(headId, vip, level, title);
  return icon;
}

void RoleIcon::setRoleIcon(int headId, int vip, int level, int title) {
  auto& head = QKUI::need<Image>(*m_root, "head_img");
  auto& frame = QKUI::need<Image>(*m_root, "frame_img");
  auto& titleImage = QKUI::need<Image>(*m_root, "img_chengHao");

  titleImage.setVisible(title != 0);
  if (title != 0) titleImage.showPicture("img_ch_chenghao_" + std::to_string(title) + ".png");

  head.setVisible(headId != 0);
  frame.showPicture(headId == 0 ? res::ty_renwutouxiangkuang : vipFrame(vip));
  const auto picture = GameData::getInstance().getPlayerHeadNameByID(headId);
  if (picture) head.showPicture(pathIn(kHeadFolder, *picture));

  if (level == NO_LEVEL) return;
  setVip(vip);
  setRightTxt(level);
}

void RoleIcon::setIconWithModel(Model model) {
  QKUI::need<Image>(*m_root, "frame_img")
      .showPicture(model == RANK_HEAD ? res::ty_renwutouxiangkuang : res::ty_jinsekuang);
}

void RoleIcon::showLevel(std::string_view label, std::string_view other, int level) {
  auto& shown = QKUI::need<Text>(*m_root, label);
  shown.setText(std::to_string(level == OWN_LEVEL ? GameRole::getRole().teamLevel : level));
  shown.setVisible(true);
  QKUI::need(*m_root, other).setVisible(false);
}

void RoleIcon::setLeftTxt(int level) { showLevel(kLeft, kRight, level); }
void RoleIcon::setRightTxt(int level) { showLevel(kRight, kLeft, level); }

void RoleIcon::setVip(int vip) {
  QKUI::need<Text>(*m_root, kVipNumber).setText(std::to_string(vip));
  setVipVisible(true);
}

void RoleIcon::setVipVisible(bool visible) {
  for (const char* part : {kVipImage, kVipNumber}) QKUI::need(*m_root, part).setVisible(visible);
}

void RoleIcon::setLvlVisible(bool visible) {
  for (const char* part : {kLeft, kRight}) QKUI::need(*m_root, part).setVisible(visible);
  setVipVisible(visible);
}

void RoleIcon::setClickCallback(std::function<void(RoleIcon&)> clicked) {
  m_root->setTouches(Widget::Touches::On);
  m_root->setClickHandler([this, clicked = std::move(clicked)] {
    if (clicked) clicked(*this);
  });
}

}  // namespace plorx
