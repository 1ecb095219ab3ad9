/*
 * Shows a player's avatar from a layout whose labels start hidden. setRoleIcon() sets title, frame
 * and head, and goes on to the VIP number and level only if it is given a level. Both level labels
 * go through showLevel(), which shows one and hides the other.
 */
#include "widgets/icons/RoleIcon.h"

#include "engine/controls/Panel.h"
#include "names/ui_commonResource1.h"
#include "player/GameRole.h"
#include "tables/GameData.h"
#include "widgets/icons/FrameIcons.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

constexpr const char* kLeft = "Text_1";
constexpr const char* kRight = "lvl_lbl";
constexpr const char* kVipImage = "Image_6";
constexpr const char* kVipNumber = "vipdengji";

// Steps up at 1, 4, 9 and 15: VIP 3 still has ty_erjikuang, VIP 4 has ty_sanjikuang. A number
// outside 1 to 15 gets ty_yijikuang.
std::string_view vipFrame(int vip) {
  if (vip >= 1 && vip <= 3) return res::ty_erjikuang;
  if (vip >= 4 && vip <= 8) return res::ty_sanjikuang;
  if (vip >= 9 && vip <= 14) return res::ty_sijikuang;
  return vip == 15 ? res::ty_wujikuang : res::ty_yijikuang;
}

}  // namespace

RoleIcon::RoleIcon() {
  m_root = cutOut("1commonresource/touxiangyuan", "root_pnl");
  // The picture's middle lies on the icon's origin, so the icon is placed and scaled about its
  // middle.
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
  ui["img_chengHao"].setVisible(title != 0);
  if (title != 0) ui["img_chengHao"].setPicture(fill("img_ch_chenghao_%d.png", title));
  ui["frame_img"].setPicture(headId == 0 ? res::ty_renwutouxiangkuang : vipFrame(vip));
  const auto picture = GameData::getInstance().getPlayerHeadNameByID(headId);
  ui["head_img"].setVisible(headId != 0).setPicture(picture ? pathIn(kHeadFolder, *picture) : "");

  // The labels stay as they are: hidden on a new icon, but on a reused one an earlier level and
  // VIP number remain.
  if (level == NO_LEVEL) return;
  setVip(vip);
  setRightTxt(level);
}

// Call it after setRoleIcon(), which chooses the frame anew.
void RoleIcon::setIconWithModel(Model model) {
  ui["frame_img"].setPicture(model == RANK_HEAD ? res::ty_renwutouxiangkuang : res::ty_jinsekuang);
}

void RoleIcon::showLevel(std::string_view label, std::string_view other, int level) {
  // The team's level is read once, at this call; the label does not follow later changes.
  ui[label].setText(level == OWN_LEVEL ? GameRole::getRole().teamLevel : level).setVisible(true);
  ui[other].setVisible(false);
}

void RoleIcon::setLeftTxt(int level) { showLevel(kLeft, kRight, level); }
void RoleIcon::setRightTxt(int level) { showLevel(kRight, kLeft, level); }

void RoleIcon::setVip(int vip) {
  ui[kVipNumber].setText(vip);
  setVipVisible(true);
}

void RoleIcon::setVipVisible(bool visible) {
  for (const char* part : {kVipImage, kVipNumber}) ui[part].setVisible(visible);
}

void RoleIcon::setLvlVisible(bool visible) {
  for (const char* part : {kLeft, kRight}) ui[part].setVisible(visible);
  setVipVisible(visible);
}

void RoleIcon::setClickCallback(std::function<void(RoleIcon&)> clicked) {
  // The click belongs to the root panel, so this also undoes an earlier Touches::Off on getRoot().
  m_root->setTouches(Widget::Touches::On);
  m_root->setClickHandler([this, clicked = std::move(clicked)] {
    if (clicked) clicked(*this);
  });
}

}  // namespace plorx
