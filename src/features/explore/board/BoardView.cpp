/*
 * Draws a board from the stored event list and moves the hero over it. Tiles are kept by step,
 * with the start at 0, so a tile's number is its index. Both standing and walking go through
 * showStep, which places hero, ground and landscape for one position, whole or between two tiles.
 * m_tile changes on arrival, not on the way, and the caller learns of it through the callback of
 * walk.
 */
#include "features/explore/board/BoardView.h"

#include "features/explore/board/PlayOnce.h"
#include "features/explore/ChangeCards.h"
#include "features/explore/EventInfo.h"
#include "features/explore/ExploreData.h"
#include "msgexplore.pb.h"
#include "names/originalRes_background.h"
#include "tables/Rows.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

constexpr double MOVE_STEP_TIME = 0.4;
constexpr float kOutOfSight = 50;  // a tile whose middle is so far beyond the screen's edge

constexpr std::string_view kLandscapes[ExploreData::kDifficulties] = {
    res::ts_bg01, res::ts_bg02, res::ts_bg03, res::ts_bg04, res::ts_bg05, res::ts_bg06};

}  // namespace

BoardView::BoardView(const View& layout, int difficulty)
    : ui(layout),
      m_ground(ui["Panel_Event"]),
      m_hero(ui["hero"]),
      m_path{ui["Pnl_Event_1"]->position(), ui["Pnl_Event_2"]->position()} {
  // An unknown difficulty gets the first landscape instead of reading past the table.
  const bool known = difficulty >= 1 && difficulty <= ExploreData::kDifficulties;
  for (const View& copy : ui.all("Img_Land_")) {
    copy.setPicture(kLandscapes[known ? difficulty - 1 : 0]);
  }
  // The start has no entry in the event list, but it has to be first so that the indices match the
  // steps.
  m_tiles.emplace_back(m_ground, m_path.start).setState(EventState::BNGIN);
  for (const int type : ExploreData::getInstance().getAnsMsg().event_list()) addTile(type);
  // A board without events keeps its start as it is.
  if (m_tiles.size() > 1) m_tiles.back().setState(EventState::END);
}

void BoardView::addTile(int type) {
  // Read before the tile is added: with the start alone in the list, the first event becomes step
  // 1.
  const int step = static_cast<int>(m_tiles.size());
  const Vec2 place = m_path.placeOf(static_cast<float>(step));
  // The reference holds until the next tile is added, since the vector may move its elements. The
  // touch callback therefore captures the type, not the icon.
  const EventIcon& icon = m_tiles.emplace_back(m_ground, place);
  icon.ui->setName(fill("tile_%d", step));
  icon.setEvent(type);
  if (!EventInfo::of(type).name.empty()) {
    icon.setTouchCallback([type] { popup<EventDescView>(type); });
  }
  const View way = m_ground.addItem(ui["Img_Way"]);
  // Halfway between the previous tile and this one. The way is mirrored for even steps, which lead
  // back to the other row.
  way->setPosition(m_path.placeOf(static_cast<float>(step) - 0.5f));
  way->setScale(step % 2 == 1 ? 1 : -1, 1);
}

// --- where the hero is ---

void BoardView::showStep(float step) {
  // The hero is placed as if nothing had scrolled, and the ground moves left beneath him. At step
  // 5 he is 5 tile widths along and the ground has moved 2, so he appears 3 from the start.
  // Rounding keeps the ground on whole units.
  const float scroll = std::round(m_path.scrollAt(step));
  m_hero->setPosition(m_path.placeOf(step));
  m_ground->setPosition(-scroll, 0);
  for (const Ref<Node>& node : m_ground->children()) {
    const float x = node->position().x - scroll;
    // The hero is among the ground's children but is no tile, so his visibility is left alone.
    if (node != &m_hero.node())
      node->setVisible(x > -kOutOfSight && x < kWorldSize.width + kOutOfSight);
  }
  // The second copy covers the first one's edge.
  const View left = ui["Img_Land_1"], right = ui["Img_Land_2"];
  // One less than the picture, so the copies overlap; at least 1, so that fmod does not divide by
  // 0.
  const float width = std::max(1.f, left->contentSize().width - 1);
  // With a width of 1000 and a scroll of 2300 the copies stand at -300 and 700, and the landscape
  // repeats without end.
  left->setPosition(-std::fmod(scroll, width), 0);
  right->setPosition(left->position().x + width, 0);
}

void BoardView::select(int tile) {
  const auto set = [this](int step, EventState state) {
    // Step 0 is passed over, so the start keeps its own look.
    if (step > 0 && step < std::ssize(m_tiles)) m_tiles[static_cast<size_t>(step)].setState(state);
  };
  set(std::exchange(m_selected, tile), EventState::UNDO);
  set(tile, EventState::DOING);
}

void BoardView::standOn(int tile) {
  m_tile = tile;
  // A tile beyond the board is drawn as the last one, while m_tile keeps the number it was given.
  const int shown = std::clamp(tile, 0, static_cast<int>(m_tiles.size()) - 1);
  select(shown);
  showStep(static_cast<float>(shown));
}

void BoardView::walk(int steps, View::Call arrived) {
  const auto walking = [this, from = m_tile, steps](Node&, float share) {
    const float step = static_cast<float>(from) + share * static_cast<float>(steps);
    // The fraction is dropped: from tile 4 with 3 steps, halfway is 5.5, and tile 5 is marked
    // until 6 is reached.
    select(static_cast<int>(step));
    showStep(step);
  };
  // Ends exactly on the target, whatever the last frame gave, and updates m_tile before the caller
  // hears of it.
  const auto done = [this, to = m_tile + steps, arrived = std::move(arrived)] {
    standOn(to);
    arrived();
  };
  m_ground->runAction(
      action::sequence({action::custom(MOVE_STEP_TIME * steps, walking), action::call(done)}));
}

// --- how he looks ---

void BoardView::setChangeCard(int changeId) {
  // The same card again leaves the figure untouched.
  if (std::exchange(m_changeId, changeId) == changeId) return;
  m_hero["body"]->removeAllChildren();
  m_hero["body"]->addChild(changeLook(changeId).figure());
}

void BoardView::showLuck(int luck) {
  if (std::exchange(m_luck, luck) == luck) return;
  ui["label_luck_status"].setVisible(luck > 0);
  ui["label_shit_status"].setVisible(luck < 0);
  ui["Img_NoLuck"].setVisible(luck == 0);
  m_hero["Img_Cloud"].setVisible(luck == 0);
  // The old cloud is removed in any case, so going from good to bad luck does not leave two.
  const View place = m_hero["special_cloud"].clear();
  if (luck == 0) return;
  place.put(QKUI::createEffectPathWithEvent(
      luck > 0 ? "1explore/explore_luck_cloud" : "1explore/explore_shit_cloud", {}, true));
}

void BoardView::floatGain(ItemCount gain, View::Call then) const {
  const View sign = m_hero.addItem(ui["samples"]["node_space_award"]);
  sign["label_desc"].setText(fill("+%d", gain.count));
  sign["image_icon"].setPicture(itemPicture(itemRow(gain.id)));
  sign->setPosition(m_hero["head"]->position());
  sign->runAction(action::sequence({action::scaleTo(0.1, 1.5f), action::scaleTo(0.1, 1)}));
  // Runs beside the scaling above: the sign swells and shrinks in 0.2 seconds while it rises for
  // one. Then the callback runs, and the sign removes itself.
  sign->runAction(action::sequence(
      {action::moveBy(1, {0, 100}), action::call(std::move(then)), action::removeSelf()}));
}

void BoardView::heroDisappearAnimal(View::Call then) const {
  m_hero["rider"].setVisible(false);
  playOnce(m_hero["puff"], "1level/hero_un_embattle_effect", std::move(then));
}

void BoardView::heroShowAnimal() const {
  playOnce(ui["dark"], "1explore/layer_mask", [hero = m_hero] {
    // The rider appears at the effect's "show" event, not at its end, so he comes out of the puff.
    playOnce(hero["puff"], "1level/hero_embattle_effect", {},
             {{"show", [hero](int) { hero["rider"].setVisible(true); }}});
  });
}

}  // namespace plorx
