/*
 * Leads the player through the gain of a card, one step at a time, with m_step telling what a tap
 * means. The summoning animation reports its frames: at "appear_stop" it halts for a tap, and at
 * "appear_end" the card's face takes its place. The next tap shows either the full card or, for a
 * card already owned, the dialog about its conversion. Both endings close the layer through
 * m_finished.
 */
#include "widgets/popups/GainHeroLayer.h"

#include "engine/controls/Panel.h"
#include "engine/nodes/Armature.h"
#include "player/AnsDataManager.h"
#include "runtime/Texts.h"
#include "tables/columns/Items.h"
#include "tables/columns/Units.h"
#include "tables/Rows.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "widgets/cards/CardLooks.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

// One sign for each level, in a row about the middle of their place.
void showElements(const View& ui, int element, int level) {
  constexpr float kGap = 10;
  const float middle = ui["node_wuxing_place"]->position().x;
  int i = 0;
  for (const View& sign : ui.all("image_shuxing_")) {
    sign.setPicture(fill("img_shuxing_%d.png", element)).setVisible(i < level);
    // Level 3 gives the offsets -1, 0 and 1, level 2 gives -0.5 and 0.5, each times a sign's width
    // plus the gap. Signs from `level` on are placed too but hidden.
    const float fromMiddle = static_cast<float>(i++) - (static_cast<float>(level) - 1) / 2;
    sign->setPosition(middle + fromMiddle * (sign->contentSize().width + kGap), sign->position().y);
  }
}

}  // namespace

Ref<GainHeroLayer> GainHeroLayer::create(int cardId, Callback<> finished, bool owned) {
  return make<GainHeroLayer>(cardId, std::move(finished), owned);
}

GainHeroLayer::GainHeroLayer(int cardId, Callback<> finished, bool owned)
    : Window("1commonresource/gainHeroLayer"),
      m_card(unitRow(cardId)),
      m_finished(std::move(finished)),
      m_owned(owned),
      m_summoning(Armature::create("ck_", ArmatureCache::kEffect)) {
  ui["layer_remove"].as<Panel>().setClickHandler([this] { tap(); });
  ui.play(0, 48, true);
  // No tap counts until the animation halts.
  waitForTap(false);
  // Before the last step the back key acts as a tap, which does nothing while the animation runs.
  // In the last step it finishes the layer, as the closing button would.
  bindBack([this] { m_step == Step::Last ? closeAfter(m_finished) : tap(); });

  const View place = ui["node_effect_place"].showEffect("fbjh_huohua");
  place->setScale(2);
  // The listener is set before play() so that no frame event is missed.
  m_summoning->setFrameEvent(
      [this](const std::string&, const std::string& event, int, int) { summoningTells(event); });
  place->addChild(m_summoning);
  m_summoning->play("appear", Armature::Loop::Once);
}

GainHeroLayer::~GainHeroLayer() = default;

void GainHeroLayer::waitForTap(bool waits) {
  ui["layer_remove"].setTouchable(waits);
  ui["tap_to_go_on"].setVisible(waits);
}

void GainHeroLayer::summoningTells(const std::string& event) {
  if (event == "appear_stop") {
    // The animation stands still here until tap() resumes it.
    m_summoning->pause();
    m_step = Step::Halted;
  } else if (event == "appear_end") {
    m_summoning->removeFromParent();
    m_face = ui["node_effect_place"].addLayout("1eventRemain/kapai");
    CardFace{m_face}.show(m_card.whole(KPJC_Id));
    m_face["label_wuxing_level"].setText("");  // the last step tells it
    showRarity(ui["light"], m_face["label_name"]);
    m_step = Step::Face;
  } else {
    // Other events must not reach the end of the method, which would let the player tap too early.
    return;
  }
  waitForTap(true);
}

void GainHeroLayer::tap() {
  if (m_step == Step::Halted) {
    // Step and touch are settled before the resume, because the "appear_end" that follows sets
    // both anew.
    m_step = Step::Resumed;
    waitForTap(false);
    m_summoning->resume();
    // The news about the card was held back until now.
    AnsDataManager::getInstance().setTJYCBroadcastCanShowByHeroName(m_card.text(KPJC_MingZi));
  } else if (m_step == Step::Face) {
    // Moving on from Face at once makes a second tap harmless: tap() answers only to Halted and
    // Face.
    m_step = Step::Last;
    waitForTap(false);
    m_face->removeFromParent();
    m_owned ? showConversion() : showCard();
  }
}

void GainHeroLayer::showRarity(const View& light, const View& name) const {
  // The rarity is read from the item table under the card's id, not from the card's own row.
  // Without a positive one the light and the name keep the layout's look.
  const int rarity = itemRow(m_card.whole(KPJC_Id)).whole(DAOJU_PinZhi);
  if (rarity <= 0) return;
  light.setPicture(fill("gain_rays_%d.png", rarity));
  name.setColor(qualityColor(rarity));
}

void GainHeroLayer::showConversion() {
  // The number of souls comes from the card's row and fills the text of the dialog, whose callback
  // then closes this layer.
  const int souls = m_card.whole(KPJC_KaPaiZhuanHuanLingHunShi);
  CommonDialogRichText::addCommonDialogRich(
      {.first = {{Color{}, fill(txt("txt_gain_hero_desc_1"), souls)}}},
      {this, [this] { closeAfter(m_finished); }}, {}, true);
}

void GainHeroLayer::showCard() {
  const View card = View(*this).addLayout("1bonus/getHeroEffectLayer").play(0, 122, true);
  const int element = m_card.whole(KPJC_WuXing), level = m_card.whole(KPJC_WuXingDengJi);
  card["label_name"].setText(m_card.text(KPJC_MingZi));
  showRarity(card["light"], card["label_name"]);
  card["label_wuxing_level"].setText(level);
  showElements(card, element, level);

  // A card without an animation name is shown without its figure.
  if (const std::string figure = m_card.text(KPJC_DongHuaZiYuan); !figure.empty()) {
    const Ref<Armature> hero = Armature::create(figure);
    hero->setScale(1.3f);
    hero->play("wait", Armature::Loop::Forever);
    card["node_hero_place"]->addChild(hero);
  }
  card["button_sure"].setText(txt("txt_que_ding")).bindBTN("确定", [this] {
    closeAfter(m_finished);
  });
}

}  // namespace plorx
