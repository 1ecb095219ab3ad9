#include "widgets/popups/GainHeroLayer.h"

#include "engine/base/Guard.h"
#include "engine/controls/Button.h"
#include "engine/controls/Image.h"
#include "engine/controls/Panel.h"
#include "engine/controls/Text.h"
#include "engine/nodes/Armature.h"
#include "engine/nodes/Sprite.h"
#include "player/AnsDataManager.h"
#include "runtime/Fill.h"
#include "runtime/Texts.h"
#include "tables/columns/Skills.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/QKUI.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

constexpr int kSkills = 4;

std::string elementPicture(const char* kind, const Row& card) {
  return kind + card.text(KPJC_WuXing) + ".png";
}

void addPicture(Node& place, std::string_view picture, float scale = 1) {
  const Ref<Sprite> sprite = Sprite::create(picture);
  if (!sprite) return;
  sprite->setScale(scale);
  place.addChild(sprite);
}

}  // namespace

Ref<GainHeroLayer> GainHeroLayer::create(int cardId, std::function<void()> finished, bool owned) {
  return make<GainHeroLayer>(cardId, std::move(finished), owned);
}

GainHeroLayer::GainHeroLayer(int cardId, std::function<void()> finished, bool owned)
    : m_card(GameData::getInstance().getKapaiJiChuCSVFile().getRowDataByKey(cardId)),
      m_finished(std::move(finished)),
      m_owned(owned),
      m_ui(QKUI::getUI("1commonresource/gainHeroLayer")),
      m_summoning(Armature::create("ck_", ArmatureCache::kEffect)) {
  addChild(m_ui);
  auto& taps = QKUI::need<Panel>(*m_ui, "layer_remove");
  taps.setEnabled(false);
  taps.setClickHandler([this] { tap(); });

  Node& place = QKUI::need(*m_ui, "node_effect_place");
  const Ref<Node> fire = QKUI::createForeverEffectWithName("fbjh_huohua");
  fire->setScale(2);
  place.addChild(fire, -1);
  m_summoning->setScale(2);
  m_summoning->setFrameEvent(
      [this](const std::string&, const std::string& event, int, int) { summoningTells(event); });
  place.addChild(m_summoning);
  m_summoning->play("appear", Armature::Loop::Once);
}

void GainHeroLayer::summoningTells(const std::string& event) {
  if (event == "appear_stop") {
    m_summoning->pause();
    m_step = Step::Halted;
  } else if (event == "appear_end") {
    m_summoning->removeFromParent();
    showFace();
    m_step = Step::Face;
  } else {
    return;
  }
  QKUI::need<Panel>(*m_ui, "layer_remove").setEnabled(true);
}

void GainHeroLayer::tap() {
  if (m_step == Step::Halted) {
    m_step = Step::Resumed;
    QKUI::need<Panel>(*m_ui, "layer_remove").setEnabled(false);
    m_summoning->resume();
    // The news about the card was held back until now.
    AnsDataManager::getInstance().setTJYCBroadcastCanShowByHeroName(m_card.text(KPJC_MingZi));
  } else if (m_step == Step::Face) {
    m_step = Step::Last;
    m_face->removeFromParent();
    m_owned ? showConversion() : showCard();
  }
}

void GainHeroLayer::showFace() {
  m_face = QKUI::getUI("1eventRemain/kapai");
  m_face->setScale(2);
  QKUI::need(*m_ui, "node_effect_place").addChild(m_face);

  const int tier = HeadIcon::frameOfStage(m_card.whole(KPJC_XianJie));
  const auto image = [this](std::string_view name) -> Image& {
    return QKUI::need<Image>(*m_face, name);
  };
  image("image_bg").showPicture("originalRes/img_ty_kapai_box" + std::to_string(tier) + ".png");
  image("image_job").showPicture("img_ty_zhiye_" + m_card.text(KPJC_ZhiYeDingWei) + ".png");
  image("image_wuxing").showPicture(elementPicture("img_wuxing_", m_card));
  image("image_embattle").setVisible(false);
  addPicture(QKUI::need(*m_face, "node_image_place"),
             "originalRes/cardresources/" + m_card.text(KPJC_WholeBody), 0.49f);
  QKUI::need<Text>(*m_face, "label_name").setText(m_card.text(KPJC_MingZi));
  for (int i = 0; i < kSkills; ++i) {
    showSkill(QKUI::need(*m_face, "node_skill_place_" + std::to_string(i + 1)),
              m_card.whole(KPJC_JNId1 + i));
  }
}

void GainHeroLayer::showSkill(Node& place, int skillId) {
  const Row skill = GameData::getInstance().getJiNengCSVFile().getRowDataByKey(skillId);
  if (!skill) return;
  addPicture(place, pathIn(kSkillFolder, skill.text(JNCSV_TuBiaoId)), 0.55f);
  addPicture(place, "img_cj_jineng.png");
}

void GainHeroLayer::showConversion() {
  const int souls = m_card.whole(KPJC_KaPaiZhuanHuanLingHunShi);
  CommonDialogRichText::addCommonDialogRich(
      {.first = {{Color{}, fill(txt("txt_gain_hero_desc_1"), souls)}}},
      {nullptr, [self = Ref<GainHeroLayer>(this)] { self->finish(); }}, {}, true);
}

void GainHeroLayer::showCard() {
  const Ref<Node> ui = QKUI::createEffectPathWithEvent("1bonus/getHeroEffectLayer", {0, 122}, true);
  addChild(ui);
  QKUI::need<Text>(*ui, "label_name").setText(m_card.text(KPJC_MingZi));
  QKUI::need<Text>(*ui, "label_wuxing_level").setText(m_card.text(KPJC_WuXingDengJi));
  QKUI::need<Image>(*ui, "image_wuxing").showPicture(elementPicture("img_wuxing_", m_card));
  showElements(*ui, m_card.whole(KPJC_WuXingDengJi));

  if (const std::string figure = m_card.text(KPJC_DongHuaZiYuan); !figure.empty()) {
    const Ref<Armature> hero = Armature::create(figure);
    hero->setScale(1.3f);
    hero->play("wait", Armature::Loop::Forever);
    QKUI::need(*ui, "node_hero_place").addChild(hero);
  }

  auto& sure = QKUI::need<Button>(*ui, "button_sure");
  QKUI::need<Text>(sure, "Text_1_1").setText(txt("txt_que_ding"));
  QKUI::bindBTN(sure, *this, "确定").cb_click = [this](Button& button) {
    button.setEnabled(false);
    finish();
  };
}

// One sign for each level, in a row about the middle of their place.
void GainHeroLayer::showElements(Node& ui, int level) {
  constexpr float kGap = 10;
  const float middle = QKUI::need(ui, "node_wuxing_place").position().x;
  for (int i = 0; i < 4; ++i) {
    auto& sign = QKUI::need<Image>(ui, "image_shuxing_" + std::to_string(i + 1));
    sign.showPicture(elementPicture("img_shuxing_", m_card));
    sign.setVisible(i < level);
    const float step = sign.contentSize().width + kGap;
    const float fromMiddle = static_cast<float>(i) - static_cast<float>(level - 1) / 2;
    sign.setPosition(middle + fromMiddle * step, sign.position().y);
  }
}

void GainHeroLayer::finish() {
  callBack(m_finished);
  removeFromParent();
}

}  // namespace plorx
