/*
 * Runs the jigsaw event: a preview of the picture fades in and out, then its nine pieces lie
 * shuffled on the left and are tapped over to the right. Jigsaw keeps the rules as plain numbers
 * in slots and knows nothing of the view. After each tap the view is laid out anew from those
 * numbers, and the solved puzzle shows a stamp and then reports for the reward.
 */
#include "features/explore/events/Jigsaw.h"

#include <algorithm>
#include <memory>
#include <numeric>

#include "features/explore/events/Events.h"
#include "msgexplore.pb.h"
#include "tables/columns/Units.h"
#include "tables/Random.h"
#include "tables/Rows.h"

namespace plorx {
namespace {

// Serves as the number of rows too, the picture being cut three by three.
constexpr int kColumns = 3;

// The card's picture before a ground that tells its empty corners apart.
View addPicture(const View& parent) {
  const Row card = unitRow(ExploreEventLayer::unit().card_id());
  const View picture = parent.addLayout("1explore/pingtu_picture");
  picture["figure"].setPicture("originalRes/cardresources/" + card.text(KPJC_WholeBody));
  return picture;
}

// Slots 0 to 8 are pingtuLeft 1 to 9, and 9 to 17 are pingtuRight 1 to 9: slot 13 is pingtuRight
// 5.
View slotOf(const View& view, int slot) {
  return view.at(slot < Jigsaw::kPieces ? "pingtuLeft" : "pingtuRight", slot % Jigsaw::kPieces + 1);
}

// Each piece gets the whole picture, shifted so that its own cell lies at the piece's origin.
// Pieces count from the top left while y grows upwards: piece 6 has column 2 and one row below it,
// so its picture moves two widths left and one height down.
void cutPieces(const View& view) {
  for (int i = 0; i < Jigsaw::kPieces; ++i) {
    const View piece = view.at("piece_", i + 1);
    const Size cell = piece->contentSize();
    const int column = i % kColumns, rowsBelow = kColumns - 1 - i / kColumns;
    const View picture = addPicture(piece);
    picture->setPosition(-cell.width * static_cast<float>(column),
                         -cell.height * static_cast<float>(rowsBelow));
  }
}

void show(const View& view, const Jigsaw& jigsaw) {
  int slot = 0;
  for (const int number : jigsaw.slots()) {
    const View place = slotOf(view, slot++);
    if (number == 0) continue;
    // The Ref keeps the piece alive between leaving its old parent and joining the new slot.
    const Ref<Node> piece(&view.at("piece_", number).node());
    piece->removeFromParent();
    piece->setPosition({});
    place->addChild(piece);
  }
  const View mark = view["mark"].setVisible(jigsaw.selected().has_value());
  if (const auto selected = jigsaw.selected()) {
    mark->setPosition(slotOf(view, *selected)->getBoundingBox().center());
  }
}

void complete(ExploreEventLayer& event, const View& view) {
  // Closing is forbidden first, or the player could report kClosed while the stamp is still
  // moving.
  event.forbidClosing();
  view["stamp"].setVisible(true)->runAction(action::sequence(
      {action::scaleTo(0.2, 1),
       action::call([&event] { event.reportAndReward(ExploreEventLayer::kDone); })}));
}

void showPuzzle(ExploreEventLayer& event) {
  const View view = event.showView("1explore/pingtu");
  WindowsManager::enlargeWindow(view["window"].node());
  // Shared by the handlers of all the slots, which outlive this function.
  const auto jigsaw = std::make_shared<Jigsaw>(LooksRandom::getInstance());
  cutPieces(view);
  show(view, *jigsaw);
  for (int slot = 0; slot < 2 * Jigsaw::kPieces; ++slot) {
    slotOf(view, slot).bindTouch("点击拼图", [&event, view, jigsaw, slot] {
      // Taps during the stamp are ignored, so that complete runs only once.
      if (jigsaw->solved()) return;
      jigsaw->tap(slot);
      show(view, *jigsaw);
      if (jigsaw->solved()) complete(event, view);
    });
  }
  event.allowClosing();
}

}  // namespace

Jigsaw::Jigsaw(Random& random) {
  std::iota(m_slots.begin(), m_slots.begin() + kPieces, 1);
  // Shuffles the left slots only; the right ones stay 0.
  for (int i = kPieces - 1; i >= 0; --i) std::swap(at(i), at(random.between(1, kPieces) - 1));
}

// Two left slots never trade.
void Jigsaw::tap(int slot) {
  // With slot 2 selected, a tap on 12 trades their contents, so a piece lying in 12 returns to 2.
  // A tap on 5 selects 5 instead if it holds a piece. Empty slots are never selected.
  if (m_selected && *m_selected != slot && std::max(*m_selected, slot) >= kPieces) {
    std::swap(at(*m_selected), at(slot));
    m_selected.reset();
  } else if (at(slot) != 0) {
    m_selected = slot;
  }
}

bool Jigsaw::solved() const {
  // The right slots must hold 1 to 9 in order; an empty one fails at once.
  int wanted = 0;
  return std::all_of(m_slots.begin() + kPieces, m_slots.end(),
                     [&wanted](int piece) { return piece == ++wanted; });
}

void startJigsaw(ExploreEventLayer& event) {
  const View preview = addPicture(event.showView("1explore/pingtu_preview")["frame"]);
  // Starts invisible for the fade. The puzzle opens after 1.5 seconds.
  preview->setOpacity(0);
  preview->runAction(
      action::sequence({action::fadeIn(0.5), action::delay(0.5), action::fadeOut(0.5),
                        action::call([&event] { showPuzzle(event); })}));
}

}  // namespace plorx
