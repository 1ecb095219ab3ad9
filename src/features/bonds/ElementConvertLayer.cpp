/*
 * Lets the player look at the protagonist in each element and ask for the change to the one shown.
 * Choosing a tab sets m_element and m_preview, and the figure, the skills and the button are then
 * brought into line with them. The role's own element stays in GameRole and is compared with the
 * shown one to decide what is offered. Levels come from ElementData, whose answer also brings the
 * chart onto the screen. A successful change opens a dialog that sets the old element beside the
 * new.
 */
#include "features/bonds/ElementConvertLayer.h"

#include <algorithm>

#include "engine/controls/Widget.h"
#include "features/bonds/ElementData.h"
#include "msgchange.pb.h"
#include "player/CardData.h"
#include "player/GameRole.h"
#include "player/guide/GuideManager.h"
#include "player/ItemTypes.h"
#include "ui/BarSystem.h"
#include "ui/dialogs/CommonDialogLayer.h"
#include "ui/QKTool.h"
#include "ui/text/RichLabelHelper.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/Price.h"

namespace plorx {
namespace {

constexpr int kSkills = 4;
enum { kMetal = 1, kWood, kWater, kFire, kEarth };

// The skills are text keys, row and job are numbers in picture names, and the last two are element
// numbers.
struct Element {
  const char* kind;
  std::array<const char*, kSkills> skills;
  int row, job;
  int overcomes, overcomeBy;
};
// Must stay in the order of the enum above, because elementOf() finds an entry by element number
// minus one.
constexpr std::array<Element, 5> kElements{
    {{"txt_jinxi", {"txt_jin_1", "txt_jin_2", "txt_jin_3", "txt_jin_4"}, 1, 1, kWood, kFire},
     {"txt_muxi", {"txt_mu_1", "txt_mu_2", "txt_mu_3", "txt_mu_4"}, 3, 4, kEarth, kMetal},
     {"txt_shuixi", {"txt_shui_1", "txt_shui_2", "txt_shui_3", "txt_shui_4"}, 2, 5, kFire, kEarth},
     {"txt_huoxi", {"txt_huo_1", "txt_huo_2", "txt_huo_3", "txt_huo_4"}, 3, 2, kMetal, kWater},
     {"txt_tuxi", {"txt_tu_1", "txt_tu_2", "txt_tu_3", "txt_tu_4"}, 1, 3, kWater, kWood}}};

// The role's element is the server's word, and may be none of the five.
int known(int element) { return element >= kMetal && element <= kEarth ? element : kMetal; }
// Numbers outside 1 to 5 are read as metal, which keeps the index within the table: 0 and 9 both
// lead to entry 0, kWater to entry 2.
const Element& elementOf(int element) { return kElements[static_cast<size_t>(known(element) - 1)]; }
std::string kindName(int element) { return txt(elementOf(element).kind); }

void showRowAndJob(const View& row, const View& job, int element) {
  row.setPicture(fill("img_ty_zhanwei_%d.png", elementOf(element).row));
  job.setPicture(fill("img_ty_zhiye_%d.png", elementOf(element).job));
}

class ConvertedDialog : public Screen {
 public:
  ConvertedDialog(HeroData& card, int before, int after) : Screen("1talent/tanChuang") {
    showSide(ui["wuxing_icon1"], "old", card, before);
    showSide(ui["wuxing_icon2"], "now", card, after);
    ui["rule"].setText(plorx::fill(txt("txt_element_rule_fmt"),
                                   kindName(elementOf(after).overcomes),
                                   kindName(elementOf(after).overcomeBy)));
    bindClose("Button_12", "确定");
  }

 private:
  // Fills one half of the dialog; the side's name is part of the widget names. Element level and
  // stage belong to the given element, while the hero level is that of the role's present
  // protagonist and is therefore the same on both halves. Without a protagonist it is left out.
  void showSide(const View& place, const std::string& side, HeroData& card, int element) const {
    const MsgElementUnit& growth = ElementData::getInstance().getElement(element);
    HeadIcon& head = place.put(HeadIcon::createCardWithHero(&card));
    head.setScale(0.8f);
    head.setWuxing(pictureOf(ElementSprieteTable, element));
    head.setWuxingLv(std::to_string(growth.element_level()));
    head.setXianjieLvl(growth.stage());
    if (const auto& own = GameRole::getRole().zhujue) head.setLvl(std::to_string(own->heroLevel));
    showRowAndJob(ui["location_" + side + "_img"], ui["pro_" + side], element);
    int slot = 0;
    // The slot is counted up before use, since the labels are numbered from 1.
    for (const char* skill : elementOf(element).skills) {
      ui.at("skill_" + side, ++slot).setText(txt(skill));
    }
  }
};

}  // namespace

ElementConvertLayer::ElementConvertLayer()
    : Screen("1talent/zhuJieMian"),
      m_element(known(GameRole::getRole().wuxing)),
      m_figure(SkillFigure::standOn(ui["show_hero"].as<Widget>())),
      m_chart(make<ElementChart>()) {
  bindBack("Image_65", "关闭", [this] { closeBarSystem(*this); });
  // showElement() has to come first: the figure needs the new m_preview, and the skill icons and
  // texts are then read from the figure. The choice of skill goes back to the first slot.
  ui.bindTabs({"Button_1", "Button_2", "Button_3", "Button_4", "Button_5"}, m_element, "五行",
              [this](int element) {
                showElement(element);
                m_figure->showWaiting(*m_preview);
                updateSkill();
                showSkill(0);
                return true;
              });
  for (int slot = 0; slot < kSkills; ++slot) {
    ui.at("skill_icon", slot + 1).bindTouch("技能", [this, slot] { showSkill(slot); });
  }
  ui["Button_7"].bindBTN("转换", [this] {
    CommonDialogLayer::ask(txt("txt_wu_xing_zhuan_huan_hou"), {this, [this] { convert(); }});
  });
  // The chart is put on the screen only here, when the levels have been answered. The skill slots
  // are filled at the same time, as their levels come with that answer.
  ElementData::getInstance().load(toShow([this] {
    showSkill(0);
    updateSkill();
    ui["image_detail"].put(m_chart).takeLevels();
  }));
  // The new protagonist comes after the answer to the change.
  on(kCardsChangedEvent, [this] { m_chart->takeLevels(); });
  // Sets m_preview, which the next line dereferences.
  showElement(m_element);
  m_figure->show(*m_preview);
  GuideManager::getInstance().sendFinishIfNot(tipGuideId_wuxing);
}

void ElementConvertLayer::showElement(int element) {
  m_preview = protagonistOf(element);
  m_element = element;
  ui["image_wuxing"].setPicture(fill("img_wuxing_%d.png", m_element));
  showRowAndJob(ui["Image_102"], ui["Image_101"], m_element);
  updateButtonState();
}

// Compares with the role's element as it stands, not with the corrected one. A role whose element
// is 0 is shown metal, and since 1 differs from 0 the change to metal is on offer.
void ElementConvertLayer::updateButtonState() {
  const bool other = m_element != GameRole::getRole().wuxing;
  ui["Button_7"].setEnabled(other);
  ui["node_price"].setVisible(other);
  showPrice(ui["cost_txt"], ITEM_TYPE_SILVER_VALUE, ElementData::kConvertCost,
            fill(txt("txt_multiply_cost"), isMoreThanTenThousand(ElementData::kConvertCost)));
  ui["Text_2"].setVisible(!other);
}

// Joins two lists by slot: the id for the level comes from the preview card, the icon from the
// figure. Both must therefore describe the same card and have at least four skills, or at()
// throws.
void ElementConvertLayer::updateSkill() {
  for (size_t slot = 0; slot < kSkills; ++slot) {
    const View icon = ui.at("skill_icon", static_cast<int>(slot) + 1);
    const int level =
        ElementData::getInstance().getSkillLevel(m_element, m_preview->skills.at(slot).id);
    icon["image_skill"].setPicture(m_figure->skills().at(slot).icon);
    // The level appears only for the element that the role has now, and not for a skill at level
    // 0.
    icon["label_level"]
        .setText(fill("LV.%d", level))
        .setVisible(level > 0 && m_element == GameRole::getRole().wuxing);
  }
}

void ElementConvertLayer::showSkill(int slot) {
  for (int other = 0; other < kSkills; ++other) {
    ui.at("skill_icon", other + 1)["image_chosen"].setVisible(other == slot);
  }
  // Reads the figure, so the figure must already have been given the shown card.
  const SkillLook& skill = m_figure->skills().at(static_cast<size_t>(slot));
  ui["Text_65"].setText(fill("%s：", skill.name));
  ui["m_skill_desc_label"].setText(RichLabelHelper::plainText(skill.shortDesc));
}

// The old element is captured when the request is made, because the role holds the new one by the
// time the dialog opens. Button and skills are refreshed as the shown element has become the
// role's own.
void ElementConvertLayer::convert() {
  const auto converted = [this, before = GameRole::getRole().wuxing] {
    popup<ConvertedDialog>(*m_preview, before, GameRole::getRole().wuxing);
    updateButtonState();
    updateSkill();
  };
  const int refusal = ElementData::getInstance().changeElement(m_element, onAnswer(converted));
  // A refusal here means that no request went out, so the answer's handlers will not report it.
  if (refusal != 0) CCMessageBoxForErrno(refusal);
}

}  // namespace plorx
