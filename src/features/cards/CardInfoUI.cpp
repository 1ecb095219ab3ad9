/*
 * Shows one card with its figure, its main values and the page of the chosen tab. showCard() sets
 * the card, showPage() replaces the page for the current card and tab, and refresh() redraws
 * values, tab marks and page from the player's data. Events about cards, bag, equipment, role or
 * team level lead back to refresh(). The current guide can choose the first tab, and guides that
 * follow come in through lead().
 */
#include "features/cards/CardInfoUI.h"

#include <algorithm>

#include "engine/controls/Widget.h"
#include "engine/nodes/Sprite.h"
#include "features/cards/CardPages.h"
#include "player/CardGrowth.h"
#include "player/GameRole.h"
#include "player/ItemData.h"
#include "player/Modules.h"
#include "records/HeroData.h"
#include "runtime/Bounded.h"
#include "tables/columns/Units.h"
#include "tables/Rows.h"
#include "ui/BarSystem.h"
#include "ui/ScreenTools.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/guide/Guidance.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/icons/SkillFigure.h"
#include "widgets/lists/Pager.h"
#include "widgets/Reactions.h"

namespace plorx {
namespace {

struct Tab {
  const char* button;
  Ref<CardPage> (*makePage)(int cardId);
  // MODULE_NONE marks a tab that is never locked.
  int module = MODULE_NONE;
  int guide = 0;  // a forced one opens the tab; a tip points at it
  // Null for a tab that never gets a red point.
  bool (*hasPoint)(const HeroData&) = nullptr;
};

// Tab positions count from 1 in this order, so position 2 is kTabs[1], "tab_level". tabNames()
// follows the same order, and the two must agree.
constexpr Tab kTabs[] = {
    {"tab_card", makeAttributePage},
    {"tab_level", makeLevelPage, MODULE_NONE, ForceType_cardgrow, canGainLevel},
    {"tab_equip", makeEquipPage, MODULE_KP_ZB, ForceType_wearEquip, checkEquipRedTips},
    {"tab_rank", makeRankPage, MODULE_KP_SJ, tipGuideId_xianjie, isCardCanUpgrade},
    {"tab_train", makeTrainingPage, MODULE_KP_PY, tipGuideId_wuxingpeiyang},
    {"tab_skill", makeSkillPage, MODULE_KP_JN, tipGuideId_skill, isCardCanUpgradeSkill},
};

std::vector<std::string> tabNames() {
  std::vector<std::string> names;
  for (const Tab& tab : kTabs) names.emplace_back(tab.button);
  return names;
}

// From 1; 0 for a guide that is about none of them.
int tabOfGuide(int guide) {
  // The first tab has guide 0 by default, so a search for 0 would find it; that case is ruled out
  // below. ForceType_cardgrow is found at index 1 and gives 2.
  const auto tab = std::ranges::find(kTabs, guide, &Tab::guide);
  return guide == 0 || tab == std::end(kTabs) ? 0 : static_cast<int>(tab - kTabs) + 1;
}

}  // namespace

CardInfoUI::CardInfoUI(int cardId, std::vector<int> cards, bool alone)
    : Screen("card/detail"),
      m_figure(SkillFigure::standOn(ui["panel_figure"].as<Widget>())),
      m_tab(std::max(1, tabOfGuide(GuideManager::getInstance().getCurrentGuideId()))) {
  bindClose("button_return", "返回");
  if (alone) addChild(CommonBarLayer::create(CommonBarLayer::STYLE_MAINUI));
  ui.bindTabs(tabNames(), m_tab, "卡牌详情", [this](int position) { return openTab(position); });
  const int index = static_cast<int>(std::ranges::find(cards, cardId) - cards.begin());
  Pager{ui["button_previous"], ui["button_next"], "CardInfoUI"}.bind(
      static_cast<int>(cards.size()), index, [this, cards](int turned) {
        const int card = cards.at(static_cast<size_t>(turned));
        // A card may have gone since `cards` was copied, and showing it would throw in ownCard().
        isCardThere(card) ? showCard(card) : close();
      });
  showCard(cardId);

  on(kCardsChangedEvent, [this] {
    if (!isCardThere(m_cardId)) close();
  });
  for (const char* event :
       {kCardsChangedEvent, kBagChangedEvent, kEquipmentEvent, kRoleChangeEvent, kTeamLevelEvent}) {
    on(event, [this] {
      ui.after("refresh", 0, [this] {
        refresh();
        dispatchEvent(kCardPointEvent);
      });
    });
  }
  on<FightUp>(kFightUpEvent,
              [](const FightUp& up) { playFightUpAni(up.originFight, up.newFight); });
  followGuide(ui, [this](int guide) { return lead(guide); }, ui["button_return"]);
}

// Defined here, where SkillFigure is a complete type; the header only declares it.
CardInfoUI::~CardInfoUI() = default;

void CardInfoUI::showCard(int cardId) {
  m_cardId = cardId;
  // Zero means that nothing was shown yet, so turning from a card of level 10 to one of level 30
  // does not count as growth.
  m_level = m_rank = 0;
  const Row unit = unitRow(cardId);
  m_figure->showWaiting(ownCard(cardId));
  // The column is in percent: 100 gives a scale of 1.
  m_figure->setScale(static_cast<float>(unit.number(KPJC_ANI_SCALE, 100) / 100));
  showPage();
}

bool CardInfoUI::openTab(int position) {
  const Tab& tab = kTabs[position - 1];
  // A refused tab leaves m_tab and the page as they were.
  if (tab.module != MODULE_NONE && refuseLocked(tab.module)) return false;
  m_tab = position;
  showPage();
  // Opening its tab is all that a tip guide asks for, so it is finished here.
  if (isTipGuide(tab.guide)) GuideManager::getInstance().sendFinishIfNot(tab.guide);
  return true;
}

void CardInfoUI::showPage() {
  if (m_page) m_page->close();
  m_page = kTabs[m_tab - 1].makePage(m_cardId);
  ui["node_page"]->addChild(m_page);
  refresh();
}

void CardInfoUI::refresh() {
  const HeroData& card = ownCard(m_cardId);
  showRankedName(ui["label_card_name"], card);
  ui["image_row"].setPicture(fill("img_ty_zhanwei_%d.png", card.positionPriority));
  ui["image_job"].setPicture(fill("img_ty_zhiye_%d.png", card.job_locate));
  ui["image_element"].setPicture(pictureOf(ElementSprieteTable, card.wuXing));
  ui["label_element_level"].setText(card.wuXingDengJi);
  ui["label_card_level"].setText(fill("Lv.%d", card.heroLevel));
  ui["bar_card_exp"].setProgress(card.JingYan, card.JingYanShenJi);
  ui["label_card_exp"].setText(fill("%d/%d", card.JingYan, card.JingYanShenJi));
  ui["label_power"].setText(
      boundedSum(card.fight, CardData::getInstance().absorbedPower(m_cardId)));
  for (const Tab& tab : kTabs) {
    const bool open = tab.module == MODULE_NONE || isModuleOpen(tab.module);
    ui[tab.button]["image_lock"].setVisible(!open);
    ui[tab.button]["red_point"].setVisible(open && tab.hasPoint && tab.hasPoint(card));
  }
  m_page->refresh();
  celebrateGrowth(card);
}

// A light rises around the figure.
void CardInfoUI::celebrateGrowth(const HeroData& card) {
  // Level 10 shown and 11 now plays the light, as does a higher rank at the same level; the new
  // values are stored either way.
  const bool grown = m_level > 0 && (card.heroLevel > m_level || card.XianJie > m_rank);
  m_level = card.heroLevel;
  m_rank = card.XianJie;
  if (grown) playOver(ui["panel_figure"], getAnimation("fvsj_", 0, 14), 1).setScale(1.4f);
}

bool CardInfoUI::lead(int guide) {
  const int position = tabOfGuide(guide);
  if (position == 0) return false;
  const auto open = [this, position] {
    // The tab buttons follow only after openTab() has accepted, so a locked tab is not marked as
    // chosen.
    if (openTab(position)) ui.selectTab(tabNames(), position);
  };
  // A tip waits for the player's tap on the tab button; a forced guide goes on below, opens the
  // tab and hands over to its page.
  if (isTipGuide(guide)) {
    pointAt(ui[kTabs[position - 1].button], {this, open});
    return true;
  }
  if (position != m_tab) open();
  m_page->lead();
  return true;
}

}  // namespace plorx
