/*
 * Keeps a list of equipment keys and one chosen key in step with three pages, of which one is
 * shown at a time. Records are looked up by key at each use, so a key can outlive its piece;
 * rebuild() drops such keys and closes the screen when none is left. choose() hands the key to all
 * three pages, visible or not, so a change of tab finds them already filled. Events and server
 * pushes lead back to fillRows(), follow() or rebuild().
 */
#include "features/forge/MyEquipListLayer.h"

#include <algorithm>

#include "engine/controls/ListView.h"
#include "features/forge/EquipAttributes.h"
#include "features/forge/ExStrength.h"
#include "features/forge/Forge.h"
#include "features/forge/JiLianLayer.h"
#include "features/forge/MyStrengthInfoLayer.h"
#include "msgequip.pb.h"
#include "net/MsgType.h"
#include "player/CardDataManager.h"
#include "player/EquipDataUnit.h"
#include "player/GameRole.h"
#include "player/ItemData.h"
#include "player/Modules.h"
#include "records/HeroData.h"
#include "tables/columns/Items.h"
#include "tables/ModuleId.h"
#include "tables/Row.h"
#include "tables/Rows.h"
#include "ui/ScreenTools.h"
#include "widgets/guide/Guidance.h"
#include "widgets/Reactions.h"

namespace plorx {
namespace {

std::vector<std::string> tabs() { return {"yqStrengthen_btn", "yqJiLian_btn", "eWaiQianHua_btn"}; }

template <class Page>
Page* addPage(const View& place) {
  // The parent's child list keeps the page alive once the local reference is gone, so the raw
  // pointer is good only while the page stays attached.
  const Ref<Page> page = make<Page>();
  place->addChild(page);
  return page.get();
}

// is_puton() is used as the id of the wearer's card; without such a card the text is empty, which
// also wipes a former wearer from the row.
std::string wearerOf(const EquipDataUnit& piece) {
  const HeroData* card = CardDataManager::sharedManager().getKaPaiById(piece.unit().is_puton());
  return card ? card->getHeroName() : "";
}

}  // namespace

Ref<MyEquipListLayer> MyEquipListLayer::create(std::vector<int> keys, int entry, int chosenKey) {
  // Checked up front because the constructor ends in rebuild(), which would close a screen that
  // has no piece to show.
  if (std::ranges::none_of(keys, pieceByKey)) return nullptr;
  const auto layer = make<MyEquipListLayer>(std::move(keys), entry);
  // Has to follow construction, where rebuild() chooses the first key.
  if (std::ranges::count(layer->m_keys, chosenKey) > 0) layer->choose(chosenKey);
  return layer;
}

MyEquipListLayer::MyEquipListLayer(std::vector<int> keys, int entry)
    : Screen("1forge/equipList"),
      m_keys(std::move(keys)),
      m_entry(entry == FORGE_STRENGTHEN ? kStrengthen : kRefine),
      m_strengthen(addPage<MyStrengthInfoLayer>(ui["strengthen1_pos"])),
      m_refine(addPage<JiLianLayer>(ui["jiLian1_pos"])),
      m_extra(addPage<ExStrength>(ui["exStrength_pos"])) {
  ui.bindTabs(tabs(), kExtra, "铸炼页签", [this](int page) { return showPage(page); });
  bindBack("close_btn_2", "关闭", [this] {
    close();
    dispatchEvent(kForgePagesClosedEvent);
  });
  // A piece that has outgrown its wearer comes off only after the answer to its advance.
  on(kEquipmentEvent, [this] { fillRows(); });
  onPush({msgType_Equip, ItemData::EQUIP_LOAD}, [this] { follow(); });
  // The refine page already holds this key from choose(), so it redraws and keeps its locks.
  on(kEquipChangeEvent, [this] { m_refine->setItemKey(m_chosen); });
  on(kResolveClosedEvent, [this] { rebuild(); });
  on<FightUp>(kFightUpEvent,
              [](const FightUp& up) { playFightUpAni(up.originFight, up.newFight); });
  followGuide(ui, ForceType_strengthEquip, [this] { m_strengthen->lead(); }, ui["close_btn_2"]);
  rebuild();
}

// The back key passes the mask, and the effect that would lift it goes with the pages.
void MyEquipListLayer::onClose() { hideMask(); }

void MyEquipListLayer::rebuild() {
  std::erase_if(m_keys, [](int key) { return !pieceByKey(key); });
  if (m_keys.empty()) return close();
  const View list = ui["equipList_sclv"].clear();
  // Rows are refilled in the order of m_keys, because fillRows() and choose() pair the two by
  // index.
  m_rows.clear();
  for (const int key : m_keys) {
    m_rows.push_back(list.addItem(ui["sample"]["root_pnl"]));
    m_rows.back().bindTouch("选择装备", [this, key] { choose(key); });
  }
  fillRows();
  // Where the entry page is locked, the first that is open stands in.
  for (const Page page : {m_entry, kStrengthen, kExtra}) {
    // kExtra passes no lock test, so the loop ends on a shown page even if both others are
    // refused.
    if (!showPage(page)) continue;
    ui.selectTab(tabs(), page);
    break;
  }
  choose(m_keys.front());
  list.as<ListView>().jumpToTop();
}

// Another device of his may have changed pieces, or taken them apart.
void MyEquipListLayer::follow() {
  // rebuild() moves the choice to the first row, so the old one is saved and chosen again. If that
  // piece is gone, choose() ignores the key and the first row stays.
  const int chosen = m_chosen;
  if (!std::ranges::all_of(m_keys, pieceByKey)) rebuild();
  choose(chosen);
}

void MyEquipListLayer::fillRows() {
  for (size_t i = 0; i < m_rows.size(); ++i) {
    const EquipDataUnit* piece = pieceByKey(m_keys[i]);
    if (!piece) continue;
    const View& row = m_rows[i];
    putPieceIcon(row["equip_pos"], *piece);
    row["equipName_lbl"]
        .setText(itemRow(piece->item_id).text(DAOJU_MingZi))
        .setColor(forgeColor(piece->equip_color));
    row["levelNumber_lbl"].setText(piece->equip_level);
    row["card_lbl"].setText(wearerOf(*piece));
  }
}

void MyEquipListLayer::choose(int key) {
  if (!pieceByKey(key)) return;
  m_chosen = key;
  for (size_t i = 0; i < m_rows.size(); ++i) m_rows[i]["select_img"].setVisible(m_keys[i] == key);
  m_refine->setItemKey(key);
  m_strengthen->setItemKey(key);
  m_extra->setItemKey(key);
}

bool MyEquipListLayer::showPage(int page) {
  // The lock test comes before any change, so a refusal leaves the current page showing.
  if (page != kExtra && refuseLocked(page == kRefine ? MODULE_ZL_JL : MODULE_ZL_QH)) return false;
  if (page == kExtra) m_extra->reset();
  ui["strengthen1_pos"].setVisible(page == kStrengthen);
  ui["jiLian1_pos"].setVisible(page == kRefine);
  ui["exStrength_pos"].setVisible(page == kExtra);
  return true;
}

}  // namespace plorx
