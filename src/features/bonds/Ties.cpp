/*
 * Turns the rows of the friendship and yoke tables into ties, each a row's id, name and cards plus
 * whether the player has them all activated. Affinities and bonds share one reader and differ in
 * the table, the last card column and, for bonds, the size asked for. The lists are built anew on
 * each call, so they show the activation of that moment. The remaining functions search, filter or
 * word a finished list.
 */
#include "features/bonds/Ties.h"

#include <algorithm>

#include "features/bonds/QingYiData.h"
#include "records/HeroData.h"
#include "tables/columns/Cards.h"
#include "tables/GameData.h"
#include "widgets/icons/FrameIcons.h"

namespace plorx {
namespace {

bool isActivated(int cardId) {
  const HeroData* card = getCardData(cardId).card;
  return card && card->getCardIsActivate();
}

// Both tables begin alike: id, name, cards.
std::vector<Tie> tiesOf(const QKCSVFile& table, int lastCardColumn) {
  std::vector<Tie> ties;
  for (int id = 1; id <= table.getRows(); ++id) {
    const Row row = table.getRowDataByKey(id);
    Tie& tie = ties.emplace_back(Tie{id, row.text(YC_NAME)});
    for (int column = YC_CARD1; column <= lastCardColumn; ++column) {
      // Empty card columns hold 0 and are left out, so cards 12, 0 and 7 make a tie of two.
      if (row.whole(column) != 0) tie.cards.push_back(row.whole(column));
    }
    tie.active = std::ranges::all_of(tie.cards, isActivated);
  }
  // The sort must be stable, or ties of equal state would lose the table's order.
  std::ranges::stable_sort(ties, std::greater(), &Tie::active);
  return ties;
}

}  // namespace

std::vector<Tie> affinities() {
  return tiesOf(GameData::getInstance().getFriendshipCSVFile(), FU_KA_PAI);
}

std::vector<Tie> bonds(BondSize size) {
  std::vector<Tie> ties = tiesOf(GameData::getInstance().getYokeCSVFile(), YC_CARD4);
  // Two cards make a Pair; every other count goes to Group.
  std::erase_if(
      ties, [&](const Tie& tie) { return (tie.cards.size() == 2) != (size == BondSize::Pair); });
  return ties;
}

std::vector<Tie> activeAmong(std::vector<Tie> ties) {
  std::erase_if(ties, [](const Tie& tie) { return !tie.active; });
  return ties;
}

int positionOf(const std::vector<Tie>& ties, int id) {
  // An id that is not in the list yields the list's size.
  return static_cast<int>(std::ranges::find(ties, id, &Tie::id) - ties.begin());
}

std::string cardNames(const Tie& tie, std::string_view between) {
  std::string names;
  for (const int id : tie.cards) {
    if (!names.empty()) names += between;
    if (const HeroData* card = getCardData(id).card) names += card->getHeroName();
  }
  return names;
}

Color gradeColor(int affinity) {
  static constexpr uint32_t vrk_color[] = {0xEDE2CC, 0xEDE2CC, 0x9CE409, 0x4ACCFE,
                                           0xC35CED, 0xFCC515, 0xE43620};
  // Grades outside the seven colors take the nearest end: 9 becomes 6, the last one.
  const int grade = QingYiData::getInstance().getLevel(affinity).whole(QYUP_BIG_LVL);
  return Color::rgb(vrk_color[std::clamp(grade, 0, 6)]);
}

}  // namespace plorx
