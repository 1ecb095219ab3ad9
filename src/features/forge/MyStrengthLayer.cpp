/*
 * Lets the player pick a piece for the forge, either from the slots of a card or from the bag by
 * kind, element and level band. Both ways end in openPages(), which opens the list screen with a
 * set of keys and the page to start on. m_kind and m_element form the bag filter and count from 1;
 * piecesIn() reads them both for the numbers shown and for the list a band opens. When a guide
 * about pieces is running, the screen starts on the bag and looks for a weapon the card can wear.
 */
#include "features/forge/MyStrengthLayer.h"

#include <algorithm>

#include "engine/nodes/Armature.h"
#include "features/forge/EquipAttributes.h"
#include "features/forge/MyEquipListLayer.h"
#include "features/tasks/Tasks.h"
#include "msgequip.pb.h"
#include "player/CardDataManager.h"
#include "player/CardGrowth.h"
#include "player/EquipDataUnit.h"
#include "player/ForgeLocalData.h"
#include "player/ItemTypes.h"
#include "records/HeroData.h"
#include "tables/columns/Units.h"
#include "tables/Rows.h"
#include "ui/Grid.h"
#include "ui/ModulesManager.h"
#include "widgets/guide/Guidance.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

enum Tab { kCardTab = 1, kBagTab };
enum AttackType { kGeneral, kPhysical, kSpell };

struct Kind {
  int slot, attackType;
};
// In the order of the type tabs, with m_kind - 1 as index. The order also fixes the picture
// numbers in countBands(), and the weapons have to stay in front, because turnToWeapons() stops at
// the first entry of another slot.
constexpr Kind kKinds[] = {{ITEM_TYPE_WEAPON, kPhysical}, {ITEM_TYPE_WEAPON, kSpell},
                           {ITEM_TYPE_HAT, kGeneral},     {ITEM_TYPE_CLOTH, kGeneral},
                           {ITEM_TYPE_BOOTS, kGeneral},   {ITEM_TYPE_RING, kPhysical},
                           {ITEM_TYPE_RING, kSpell},      {ITEM_TYPE_NECKLACE, kGeneral}};
constexpr int kBands = 8, kElements = 5;
// Band n runs from entry n - 1 to one below entry n, so band 1 covers 1 to 19 and band 8 covers
// 100 to 110. The ninth entry serves only to close the last band.
constexpr int kBandStarts[kBands + 1] = {1, 20, 40, 55, 70, 80, 90, 100, 111};

std::vector<std::string> numbered(const char* prefix, int count) {
  std::vector<std::string> names;
  for (int i = 1; i <= count; ++i) names.push_back(prefix + std::to_string(i));
  return names;
}

bool leadsToAPiece(int guide) {
  return guide == ForceType_strengthEquip || guide == ForceType_equipejinjie;
}

// tipGuideId_jinjie counts here but not in leadsToAPiece(): it brings up the bag, yet lead()
// declines it.
bool isLed() {
  const int guide = GuideManager::getInstance().getRunningGuideId();
  return leadsToAPiece(guide) || guide == tipGuideId_jinjie;
}

}  // namespace

MyStrengthLayer::MyStrengthLayer(ForgeEntry entry) : Screen("1forge/equip"), m_entry(entry) {
  bindClose("close_btn_1", "关闭");
  ui["title_lbl"].setText(
      txt(entry == FORGE_STRENGTHEN ? "txt_forge_pick_strengthen" : "txt_forge_pick_refine"));
  listCards();
  // Makes the handler for one filter. choice refers to a member, m_kind or m_element, so the
  // handler may go on using the reference after filterBy has returned.
  const auto filterBy = [this](int& choice) {
    return [this, &choice](int position) {
      choice = position;
      countBands();
      return true;
    };
  };
  ui.bindTabs(numbered("type_btn_", std::size(kKinds)), 1, "装备类型", filterBy(m_kind));
  ui.bindTabs(numbered("wuXing_btn_", kElements), 1, "装备五行", filterBy(m_element));
  for (int band = 1; band <= kBands; ++band) {
    ui.at("band_lbl_", band)
        .setText(fill(txt("txt_forge_band_fmt"), kBandStarts[band - 1], kBandStarts[band] - 1));
    ui.at("equipIconFrame_img_", band).bindTouch("等级段", [this, band] { openBand(band); });
  }

  const Tab first = isLed() ? kBagTab : kCardTab;
  ui.bindTabs({"yqCard_btn", "yqBag_btn"}, first, "页签", [this](int tab) {
    chooseTab(tab);
    return true;
  });
  chooseTab(first);

  // A forged piece may have become another item, so the bands and the slot icons are both read
  // again.
  on(kEquipChangeEvent, [this] {
    countBands();
    showSlots();
  });
  on(kForgePagesClosedEvent, [this] { showCard(); });
  on(kResolveClosedEvent, [this] { countBands(); });
  followGuide(ui, [this](int guide) { return lead(guide); }, ui["close_btn_1"]);
}

void MyStrengthLayer::onClose() { dispatchEvent(kRefreshTasksEvent); }

void MyStrengthLayer::chooseTab(int tab) {
  ui["card_pnl"].setVisible(tab == kCardTab);
  ui["bag_pnl"].setVisible(tab == kBagTab);
  if (tab == kBagTab) resetFilter();
}

// --- by card ---

void MyStrengthLayer::listCards() {
  CardList cards = CardDataManager::sharedManager().usable();
  // Sorted in descending order by the pair: the protagonist comes first, then the others by fight,
  // and ties keep their order. The first card becomes the chosen one.
  std::ranges::stable_sort(cards, std::greater(), [](const Ref<HeroData>& card) {
    return std::pair(card->isProtagonist(), card->fight);
  });
  if (!cards.empty()) m_cardId = cards.front()->getObjectId();
  m_cards = GridView::create(ui["cardType_sclv"], ui["root_pnl"], 1, 6);
  m_cards->show(cards, [this](const View& row, const Ref<HeroData>& card, int) {
    const int id = card->getObjectId();
    row["rowName_lbl"].setText(card->getHeroName());
    row["level_lbl"].setText(card->heroLevel);
    row["cardIcon_pos"].put(HeadIcon::createCardWithId(id, HeadIcon::frameOfStage(card->XianJie)));
    row["select_img"].setVisible(id == m_cardId);
    row.bindTouch("选择卡牌", [this, id] {
      m_cardId = id;
      // The highlight is set while a row is being filled, so the rows are filled again to move it.
      m_cards->reload();
      showCard();
    });
  });
  showCard();
}

void MyStrengthLayer::showCard() {
  const HeroData* card = CardDataManager::sharedManager().getKaPaiById(m_cardId);
  if (!card) return;
  ui["cardName_lbl"]
      .setText(card->getHeroName())
      .setColor(qualityColor(HeadIcon::frameOfStage(card->XianJie)));
  ui["kpZhanLi_lbl"].setText(card->fight);
  showSlots();

  const Row unit = unitRow(m_cardId);
  const Ref<Armature> figure = Armature::create(card->m_armatureName);
  figure->play("wait", Armature::Loop::Forever);
  // The column holds a percentage: 80 draws the figure at 0.8.
  figure->setScale(static_cast<float>(unit.number(KPJC_ANI_SCALE, 100) / 100));
  ui["liHui_pos"]->removeAllChildren();
  ui["liHui_pos"]->addChild(figure);
}

void MyStrengthLayer::showSlots() {
  const HeroData* card = CardDataManager::sharedManager().getKaPaiById(m_cardId);
  if (!card) return;
  // The handlers below keep copies of this list. The whole set goes to the list screen, which
  // drops the keys that have no piece.
  const std::vector<int> keys(card->zhuangbeiKey.begin(), card->zhuangbeiKey.end());
  int slot = 0;
  for (const int key : keys) {
    const View place = ui.at("equip_pnl_", ++slot).clear();
    // A key of 0 or less counts as an empty slot. Its place, like that of a missing record, stays
    // bare and cannot be touched.
    const EquipDataUnit* piece = key > 0 ? pieceByKey(key) : nullptr;
    if (piece) putPieceIcon(place, *piece);
    place.bindTouch("选择装备", [this, keys, key] { openPages(keys, key); });
    place.setTouchable(piece != nullptr);
  }
}

// --- by kind ---

void MyStrengthLayer::resetFilter() {
  // A failed search leaves its end position in the two members, with m_element at 6, one past the
  // last tab; both go back to 1 before the tabs are selected.
  if (!isLed() || !turnToWeapons()) m_kind = m_element = 1;
  ui.selectTab(numbered("type_btn_", std::size(kKinds)), m_kind);
  ui.selectTab(numbered("wuXing_btn_", kElements), m_element);
  countBands();
}

bool MyStrengthLayer::turnToWeapons() {
  const HeroData* card = CardDataManager::sharedManager().getKaPaiById(m_cardId);
  const auto isHis = [card](const auto& piece) { return canWear(*card, piece->item_id); };
  // Tries the weapon kinds and for each the five elements, in band 1 alone, since that is the band
  // lead() points at. The members themselves serve as loop variables because piecesIn() reads
  // them, and a match leaves the filter set to it. Without a card the loop is not entered, so
  // isHis never meets a null one.
  for (m_kind = 1; card && kKinds[m_kind - 1].slot == ITEM_TYPE_WEAPON; ++m_kind) {
    for (m_element = 1; m_element <= kElements; ++m_element) {
      if (std::ranges::any_of(piecesIn(1), isHis)) return true;
    }
  }
  return false;
}

ItemData::Equipment MyStrengthLayer::piecesIn(int band) const {
  const Kind& kind = kKinds[m_kind - 1];
  return ForgeLocalData::getItemIDByAttr(kBandStarts[band - 1], kBandStarts[band] - 1, m_element,
                                         kind.slot, kind.attackType);
}

void MyStrengthLayer::countBands() {
  for (int band = 1; band <= kBands; ++band) {
    const int count = static_cast<int>(piecesIn(band).size());
    ui.at("equipNumber_lbl_", band)
        .setText(count)
        .setColor(Color::rgb(count ? 0x8FD6A0 : 0xA8B0C0));
    // Each kind has eight pictures in a row: kind 3 and band 2 give (3 - 1) * 8 + 2, so
    // item18.png. An empty band turns grey and, below, untouchable.
    ui.at("wlWuQi_img_", band)
        .setPicture(pathIn(kItemFolder, fill("item%d.png", (m_kind - 1) * kBands + band)))
        .setGrey(count == 0);
    ui.at("wuXing_img_", band).setPicture(pictureOf(ElementSprieteTable, m_element));
    ui.at("equipIconFrame_img_", band).setTouchable(count > 0);
  }
}

void MyStrengthLayer::openBand(int band) {
  ItemData::Equipment pieces = piecesIn(band);
  // Strongest first. As no key is chosen here, the list screen starts on the first one, the
  // strongest.
  std::ranges::stable_sort(pieces, std::greater(),
                           [](const auto& piece) { return piece->unit().battle_power(); });
  std::vector<int> keys;
  for (const auto& piece : pieces) keys.push_back(piece->item_key);
  openPages(keys, 0);
}

void MyStrengthLayer::openPages(const std::vector<int>& keys, int chosenKey) {
  // Null when none of the keys has a piece any more; then nothing opens.
  if (const auto pages = MyEquipListLayer::create(keys, m_entry, chosenKey)) {
    addChild(pages, MODULE_ZORDER_POP_LAYER);
  }
}

bool MyStrengthLayer::lead(int guide) {
  if (!leadsToAPiece(guide)) return false;
  // With the bag hidden or band 1 empty there is no frame to point at, so the guide is reported
  // instead of being left waiting. Either way it counts as handled.
  if (!ui["bag_pnl"]->visible() || piecesIn(1).empty()) {
    reportGuide(guide);
  } else {
    pointAt(ui["equipIconFrame_img_1"]);
  }
  return true;
}

}  // namespace plorx
