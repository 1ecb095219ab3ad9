/*
 * Lists what the bag can spare, lets the player choose amounts by tap or long press, and sends the
 * choice to be swallowed or decomposed. The entries hold both the things and the chosen amounts;
 * tiles, totals and the request are all made from them. Listing the bag anew therefore empties the
 * choice, unless it is carried over by thing. An accepted request plays its effect on the chosen
 * tiles before the list is rebuilt, while a refused one rebuilds it at once and keeps the choice.
 */
#include "features/forge/ResloveLayer.h"

#include <algorithm>

#include "engine/controls/Button.h"
#include "features/forge/EquipAttributes.h"
#include "features/forge/Forge.h"
#include "features/forge/ForgeEffects.h"
#include "features/forge/PickTile.h"
#include "msgequip.pb.h"
#include "net/MsgType.h"
#include "player/CardGrowth.h"
#include "player/EquipDataUnit.h"
#include "player/ForgeLocalData.h"
#include "player/ItemData.h"
#include "tables/columns/Items.h"
#include "tables/Row.h"
#include "tables/Rows.h"
#include "ui/Grid.h"
#include "ui/QKUI.h"
#include "ui/ScreenTools.h"
#include "ui/Tell.h"
#include "widgets/icons/FrameIcons.h"

namespace plorx {
namespace {

using ForgeLocalData::getWorldEarthByItemId;

constexpr int kColumns = 5;
constexpr HoldToRepeat kChoosing{0.2, HoldToRepeat::OnRelease},
    kGoingOn{0.2, HoldToRepeat::OnPress};
// At repeat 25 this gives 25 / 10 = 2 more, so one step chooses up to three pieces.
constexpr int kRepeatsForOneMore = 10;  // a finger that stays goes on ever faster

const EquipDataUnit* asPiece(const ItemDataUnit& thing) {
  return dynamic_cast<const EquipDataUnit*>(&thing);
}

}  // namespace

ResloveLayer::ResloveLayer() : Screen("1forge/resolve") {
  m_grid = GridView::create(ui["item_list"], ui["resolve_pnl"], kColumns, 4);
  ui.bindTabs({"ts_btn", "fj_btn"}, kSwallow, "吞噬分解", [this](int mode) {
    // A tap on the tab that is already open must not list again, since that would drop the choice.
    if (mode != m_mode) chooseMode(static_cast<Mode>(mode));
    return true;
  });
  for (const auto& [name, opname] : {std::pair{"swallow_btn", "吞噬"}, {"resolve_btn", "分解"}}) {
    const View button = ui[name];
    QKUI::bindBTN(button.as<Button>(), *this, opname, true).cb_click = [this](auto&) { confirm(); };
    // The button confirms on a tap and chooses pieces while held. A tap clears the flag, so that
    // its confirm goes through; a hold that chose something sets it, and confirm then stops once.
    kGoingOn.bind(button, [this](int repeat) {
      if (HoldToRepeat::isTap(repeat)) {
        m_chosenByButton = false;
        return true;
      }
      const bool chosen = chooseNext(-1, repeat / kRepeatsForOneMore);
      m_chosenByButton |= chosen;
      return chosen;
    });
  }
  bindClose("close_btn", "关闭");
  onPush({msgType_Equip, ItemData::EQUIP_LOAD}, [this] { listAgain(); });
  chooseMode(kSwallow);
}

void ResloveLayer::onClose() {
  // The screen may close while the flash still plays under the mask, so closing takes the mask
  // down too.
  hideMask();
  dispatchEvent(kResolveClosedEvent);
}

void ResloveLayer::chooseMode(Mode mode) {
  m_mode = mode;
  for (const char* part : {"swallow_btn", "linLi_img", "linLi_Num_lbl"}) {
    ui[part].setVisible(mode == kSwallow);
  }
  for (const char* part : {"resolve_btn", "wanWuTu_img", "wanWuTu_Num_lbl"}) {
    ui[part].setVisible(mode == kDecompose);
  }
  ui["resolveGet_lbl"].setText(txt(mode == kSwallow ? "txt_tun_shi_get" : "txt_fen_jie_get"));
  listEntries();
  m_grid->jumpToTop();
}

void ResloveLayer::listEntries() {
  const ItemData& bag = ItemData::getInstance();
  m_entries.clear();
  // Pieces that a card wears are left out in both modes.
  for (const Ref<EquipDataUnit>& piece : bag.getEquipArr()) {
    if (piece->unit().is_puton() == 0) m_entries.push_back({piece});
  }
  if (m_mode == kDecompose) {
    for (const Ref<ItemDataUnit>& item : bag.getPropArr()) m_entries.push_back({item});
  }
  // What yields no world earth cannot be chosen, and that holds for swallowing as well.
  std::erase_if(m_entries,
                [](auto& entry) { return getWorldEarthByItemId(entry.thing->item_id) <= 0; });
  ui["empty_lbl"].setVisible(m_entries.empty());
  m_grid->show(m_entries, [this](const View& tile, auto&, int index) { showTile(tile, index); });
  showTotals();
}

// After a refusal, and when all has been loaded anew: the choice stands, as far as it is still
// there.
void ResloveLayer::listAgain() {
  // A copy, because listEntries clears the entries and starts each one with nothing chosen.
  const std::vector<Entry> before = m_entries;
  listEntries();
  for (Entry& entry : m_entries) {
    // Matched by key and id, not by place in the list, as things may have gone or moved since.
    const auto known = std::ranges::find_if(before, [&](const Entry& other) {
      return other.thing->item_key == entry.thing->item_key &&
             other.thing->item_id == entry.thing->item_id;
    });
    // Of 5 chosen with 3 left, 3 stay chosen.
    if (known != before.end()) entry.chosen = std::min(known->chosen, entry.thing->item_num);
  }
  // The tiles and totals from listEntries were made before the amounts came back, so both are done
  // again.
  m_grid->reload();
  showTotals();
}

void ResloveLayer::showTile(const View& cell, int index) {
  const Entry& entry = m_entries.at(static_cast<size_t>(index));
  const EquipDataUnit* piece = asPiece(*entry.thing);
  const PickTile tile{cell};
  cell->setName(fill("tile_%d", entry.thing->item_id));
  tile.show(piece ? ItemFacts(*piece) : ItemFacts(*entry.thing));
  tile.showChosen(entry.chosen, entry.thing->item_num);
  tile.bind(
      kChoosing,
      [this, index](int repeat) {
        // One more of this thing comes first. When all of it is chosen, a tap ends there, while a
        // finger that stays goes on to the pieces behind this tile.
        return change(index, 1) || HoldToRepeat::isTap(repeat) ||
               chooseNext(index, repeat / kRepeatsForOneMore);
      },
      [this, index] { change(index, -1); });
}

// False means that nothing changed: the entry is gone, or the amount would leave the range from 0
// to what is held. Holding a tile relies on this to know when to move on.
bool ResloveLayer::change(int index, int by) {
  if (index >= std::ssize(m_entries)) return false;
  Entry& entry = m_entries[static_cast<size_t>(index)];
  if (entry.chosen + by < 0 || entry.chosen + by > entry.thing->item_num) return false;
  entry.chosen += by;
  // Only the tile concerned is redrawn; an entry may have no cell at the moment, and its amount
  // still counts.
  if (const View cell = m_grid->cellOfEntry(index)) {
    PickTile{cell}.showChosen(entry.chosen, entry.thing->item_num);
  }
  showTotals();
  return true;
}

// The first piece behind that entry that is not chosen, and so many more, but none that he has
// strengthened or that a card of his waits for.
bool ResloveLayer::chooseNext(int behind, int more) {
  int chosen = 0;
  for (int index = behind + 1; index < std::ssize(m_entries) && chosen <= more; ++index) {
    const Entry& entry = m_entries[static_cast<size_t>(index)];
    const EquipDataUnit* piece = asPiece(*entry.thing);
    // Materials are passed over too, since they are no pieces.
    if (!piece || entry.chosen > 0 || piece->unit().strenth_level() > 0 || isWanted(*piece)) {
      continue;
    }
    m_grid->scrollToEntry(index);
    // Goes through change so that the tile and the totals follow each piece.
    change(index, 1);
    ++chosen;
  }
  return chosen > 0;
}

void ResloveLayer::showTotals() {
  // Summed in 64 bits, as amounts times prices over a whole bag can outgrow an int.
  int64_t silver = 0, earth = 0, spirit = 0;
  for (const auto& [thing, chosen] : m_entries) {
    earth += int64_t{chosen} * getWorldEarthByItemId(thing->item_id);
    if (const EquipDataUnit* piece = asPiece(*thing)) {
      silver += int64_t{chosen} * piece->unit().resolve_silver();
      spirit += int64_t{chosen} * itemRow(piece->item_id).whole(DAOJU_TunShiJiaGe);
    }
  }
  ui["gold_Num_lbl"].setText(silver);
  ui["wanWuTu_Num_lbl"].setText(earth);
  ui["linLi_Num_lbl"].setText(spirit);
}

void ResloveLayer::confirm() {
  using Surplus = ItemData::Surplus;
  // He looks at what a long press has chosen before it goes.
  if (std::exchange(m_chosenByButton, false)) return;
  if (std::ranges::none_of(m_entries, &Entry::chosen)) return tell("txt_forge_choose_spare");
  std::vector<Surplus> things;
  for (const auto& [thing, chosen] : m_entries) {
    things.push_back(
        {asPiece(*thing) ? Surplus::PIECE : Surplus::MATERIAL, thing->item_key, chosen});
  }
  // The entries must stay as they were sent until the answer comes: celebrate reads the chosen
  // amounts from them.
  const Reply reply = onAnswer([this] { celebrate(); }, [this](int) { listAgain(); });
  ItemData& bag = ItemData::getInstance();
  m_mode == kSwallow ? bag.swallow(things, reply) : bag.decompose(things, reply);
}

// Over the pieces that are gone, before they leave the list.
void ResloveLayer::celebrate() {
  showMask();
  for (int index = 0; index < std::ssize(m_entries); ++index) {
    const View cell = m_grid->cellOfEntry(index);
    // Chosen tiles without a cell get no effect, as there is nothing to play it on.
    if (!cell || m_entries[static_cast<size_t>(index)].chosen == 0) continue;
    playFlash(cell["frame_img"]);
    playRisingWord(cell["frame_img"], m_mode == kSwallow ? "img_zl_tswc.png" : "img_zl_fjwc.png");
  }
  // The mask stays up until the list is read from the bag again, so that the old entries cannot be
  // chosen or sent a second time.
  ui.after("list", kFlashSeconds, [this] {
    listEntries();
    hideMask();
  });
}

}  // namespace plorx
