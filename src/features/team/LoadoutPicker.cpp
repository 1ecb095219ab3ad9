/*
 * Lets the player choose one treasure or rune from a grid and hands its id to a callback. The base
 * class does all the work on a list of Loadout values; the two subclasses supply only titles and
 * offer(). A tap goes through tap(), which may ask a question, to choose(), which shows the
 * details; only confirm() reports the choice.
 */
#include "features/team/LoadoutPicker.h"

#include <algorithm>

#include "features/cave/CaveData.h"
#include "features/shop/RuneData.h"
#include "msgshop.pb.h"
#include "player/TeamSettings.h"
#include "player/TreasureData.h"
#include "records/MagicKeyData.h"
#include "ui/dialogs/CommonDialogLayer.h"
#include "ui/Grid.h"
#include "widgets/guide/Guidance.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

constexpr int kColumns = 5;

int caveBeingSet() { return levelReadyDataManager::getInstance().caveToGuard; }

bool guardsAnotherCave(const Loadout& thing) {
  // While cave 2 is being set, a treasure of cave 3 counts as another's; one of cave 2 or of no
  // cave (0) does not.
  return thing.cave > 0 && thing.cave != caveBeingSet();
}

}  // namespace

LoadoutPicker::LoadoutPicker(Words words, std::vector<Loadout> things, int current,
                             Callback<int> onOk)
    : Screen("1level/xuanze"), m_things(std::move(things)), m_onOk(std::move(onOk)) {
  bindClose("button_close", "关闭");
  ui["label_title"].setText(txt(words.title));
  ui["label_empty"].setText(txt(words.empty)).setVisible(m_things.empty());
  ui["panel_chosen"].setVisible(false);
  ui["label_hint"].setVisible(!m_things.empty());
  ui["button_ok"].bindBTN("确定", [this] { confirm(); });
  fillGrid(ui["things"], ui["thing"], kColumns, static_cast<int>(m_things.size()),
           [this](const View& cell, int number) {
             const auto index = static_cast<size_t>(number);
             LoadoutSlot{cell}.show(m_things[index]);
             cell["slot"].bindTouch("选择", [this, index] { tap(index); });
             // Keeps m_cells parallel to m_things, which choose() and lead() rely on; fillGrid
             // must therefore go through the numbers in order.
             m_cells.push_back(cell);
           });

  auto first = std::ranges::find(m_things, current, &Loadout::id);
  // Another cave's treasure is never taken without its question.
  if (first == m_things.end()) first = std::ranges::find_if_not(m_things, guardsAnotherCave);
  // If each thing on offer guards another cave, nothing is chosen at first and the hint stays
  // visible.
  if (first != m_things.end()) choose(static_cast<size_t>(first - m_things.begin()));
}

void LoadoutPicker::tap(size_t index) {
  // A second tap on the chosen thing does nothing, so its question is not asked again.
  if (m_things[index].id == m_chosen.id) return;
  if (!guardsAnotherCave(m_things[index])) return choose(index);
  CommonDialogLayer::ask(txt("txt_yipeizhizaiqitaduiwugaior"),
                         {this, [this, index] { choose(index); }});
}

void LoadoutPicker::choose(size_t index) {
  m_chosen = m_things[index];
  for (size_t i = 0; i < m_cells.size(); ++i) LoadoutSlot{m_cells[i]}.setChosen(i == index);
  ui["label_hint"].setVisible(false);
  const View words = ui["panel_chosen"].setVisible(true);
  words["image_chosen"].setPicture(m_chosen.picture);
  words["label_name"].setText(m_chosen.name).setColor(qualityColor(m_chosen.quality));
  words["label_facts"].setText(m_chosen.facts);
  words["label_desc"].setRichText(m_chosen.description);
}

void LoadoutPicker::confirm() {
  closeAfter([this] {
    // An id of 0 means that nothing was chosen: the popup then closes without calling back.
    if (m_chosen.id != 0) m_onOk(m_chosen.id);
  });
}

void LoadoutPicker::lead() {
  const auto held = std::ranges::find(m_things, false, &Loadout::usedUp);
  if (held == m_things.end()) return;
  const auto index = static_cast<size_t>(held - m_things.begin());
  // The finger's tap takes the ordinary way through tap(), and only then moves on to the OK
  // button.
  pointAt(m_cells[index]["slot"], {this, [this, index] {
                                     tap(index);
                                     pointAt(ui["button_ok"]);
                                   }});
}

// offer() is static, so it can run before the base class is built, and the team setup can ask what
// is held without opening a picker.
LevelTrumpSelectLayer::LevelTrumpSelectLayer(int current, Callback<int> onOk)
    : LoadoutPicker({"txt_team_pick_treasure", "txt_team_no_treasure"}, offer(), current,
                    std::move(onOk)) {}

std::vector<Loadout> LevelTrumpSelectLayer::offer() {
  std::vector<Loadout> things;
  for (const Ref<MagicKeyData>& treasure : TreasureData::getInstance().getMagicKeys()) {
    if (!treasure->isActivate) continue;
    Loadout& thing = things.emplace_back(Loadout::ofTreasure(treasure->getObjectId()));
    // The cave is looked up only while guards are being set, so elsewhere the picker does not ask
    // about other caves.
    if (caveBeingSet() > 0) thing.cave = CaveData::getInstance().caveOfTrump(thing.id);
  }
  // The sort is stable: treasures of equal quality keep the order in which the player's list has
  // them.
  std::ranges::stable_sort(things, std::greater(), &Loadout::quality);
  return things;
}

LevelRuneSelectLayer::LevelRuneSelectLayer(int current, Callback<int> onOk)
    : LoadoutPicker({"txt_team_pick_rune", "txt_team_no_rune"}, offer(), current, std::move(onOk)) {
}

std::vector<Loadout> LevelRuneSelectLayer::offer() {
  std::vector<Loadout> things;
  for (const MsgCharmShopUnit& rune : RuneData::getInstance().charm_info().charm_list()) {
    // A rune that yields id 0 is left out, since confirm() takes 0 for no choice at all.
    if (Loadout thing = Loadout::ofRune(rune.charm_item().item_id()); thing.id != 0) {
      things.push_back(std::move(thing));
    }
  }
  return things;
}

}  // namespace plorx
