/*
 * Fills two card layouts from a HeroData record or, for the large face, from the unit table alone.
 * Showing a record on the large face first lays down the table's state and then writes over it
 * what the record has of its own. Both kinds of show() reset the marks, so setSelected(),
 * setRedPoint() and setChosen() must be called after them.
 */
#include "widgets/cards/CardLooks.h"

#include "engine/nodes/Sprite.h"
#include "records/HeroData.h"
#include "tables/columns/Skills.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/Rows.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

constexpr int kShownSkills = 4;

std::string jobPicture(int job) { return fill("img_ty_zhiye_%d.png", job); }

void showSkill(const View& place, int skillId) {
  const Row skill = GameData::getInstance().getJiNengCSVFile().getRowDataByKey(skillId);
  // An id without a row hides the place instead of leaving an old picture in it.
  place.setVisible(static_cast<bool>(skill));
  if (skill) place["skill"].setPicture(pathIn(kSkillFolder, skill.text(JNCSV_TuBiaoId)));
}

// What may have grown since the unit table's row.
void showGrowth(const View& ui, const std::string& name, int stage, int element, int elementLevel) {
  // The lower bound of 1, here and for the element below, keeps 0 out of the picture's name.
  const int tier = std::max(HeadIcon::frameOfStage(stage), 1);
  ui["image_bg"].setPicture(fill("originalRes/img_ty_kapai_box%d.png", tier));
  ui["image_wuxing"].setPicture(fill("img_wuxing_%d.png", std::max(element, 1)));
  ui["label_wuxing_level"].setText(elementLevel);
  ui["label_name"].setText(name);
}

}  // namespace

std::string rankedName(const HeroData& card) {
  // Four steps make a colour: a XianJie of 5 gives (5 - 1) % 4 = 0 and the bare name, 7 gives 2
  // and "+2". For 0 the name stays bare as well.
  const int steps = card.XianJie > 0 ? (card.XianJie - 1) % 4 : 0;
  return card.getHeroName() + (steps > 0 ? "+" + std::to_string(steps) : "");
}

void CardCell::show(const HeroData& card) const {
  const bool active = card.getCardIsActivate() || card.isFriendKp;
  ui["jueSe_img"].setPicture(headPicture(card.getObjectId())).setGrey(!active);
  ui["border_img"].setPicture(rankFrame(std::max(card.XianJie, 1))).setGrey(!active);
  ui["RenMing_lbl"].setText(rankedName(card));
  ui["wuLi_img"].setPicture(jobPicture(card.job_locate));
  ui["wuXing_img"].setPicture(pictureOf(ElementSprieteTable, card.wuXing));
  ui["wuXingLvl_lbl"].setText(card.wuXingDengJi).setVisible(active);

  ui["active_pnl"].setVisible(active);
  ui["level_lbl"].setText(card.heroLevel);
  ui["zhanDouLi_lbl"].setText(card.fight);

  // With 30 of 50 souls the bar shows; from 50 on the ready picture takes its place, while the
  // label keeps the numbers.
  const bool ready = card.yuanShenShuMu >= card.activate_num;
  ui["notActive_pnl"].setVisible(!active);
  ui["ready_img"].setVisible(ready);
  ui["soul_bar"].setVisible(!ready).setProgress(card.yuanShenShuMu, card.activate_num);
  ui["soul_lbl"].setText(fill("%d/%d", card.yuanShenShuMu, card.activate_num));
  setSelected(false);
  setRedPoint(false);
}

void CardCell::setSelected(bool selected) const { ui["xuanZeGuang_img"].setVisible(selected); }
void CardCell::setRedPoint(bool shown) const { ui["red_point"].setVisible(shown); }

void CardFace::show(int cardId) const {
  const Row unit = unitRow(cardId);
  showGrowth(ui, unit.text(KPJC_MingZi), unit.whole(KPJC_XianJie), unit.whole(KPJC_WuXing),
             unit.whole(KPJC_WuXingDengJi));
  ui["image_job"].setPicture(jobPicture(unit.whole(KPJC_ZhiYeDingWei)));
  const View place = ui["node_image_place"].clear();
  // Without a picture the place stays empty, as the earlier body is already cleared.
  if (const auto body = Sprite::create("originalRes/cardresources/" + unit.text(KPJC_WholeBody))) {
    body->setScale(0.49f);
    place.put(body);
  }
  for (int i = 0; i < kShownSkills; ++i) {
    // Relies on the table's four skill columns following each other from KPJC_JNId1.
    showSkill(ui.at("node_skill_place_", i + 1), unit.whole(KPJC_JNId1 + i));
  }
  setChosen(false);
}

void CardFace::show(const HeroData& card) const {
  show(card.getObjectId());
  showGrowth(ui, card.getHeroName(), card.XianJie, card.wuXing, card.wuXingDengJi);
  // Places past the end of the card's list keep the skills of the unit table: with two entries,
  // the third and fourth stay as they were.
  for (int i = 0; i < kShownSkills && i < std::ssize(card.skills); ++i) {
    showSkill(ui.at("node_skill_place_", i + 1), card.skills[static_cast<size_t>(i)].id);
  }
}

void CardFace::setChosen(bool chosen) const { ui["image_embattle"].setVisible(chosen); }

}  // namespace plorx
