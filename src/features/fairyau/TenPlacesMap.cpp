/*
 * Finds the panel of each place on the map and fills it from the guild's chapter table.
 */
#include "features/fairyau/TenPlacesMap.h"

#include <array>

#include "tables/columns/Fairyau.h"
#include "tables/GameData.h"

namespace plorx {

View TenPlacesMap::place(int id) const {
  // The panels are numbered in another order than the ids: place 1 is "Pnl_6" and place 8 is
  // "Pnl_1". An id outside 1 to 10 makes at() throw.
  constexpr std::array<int, kPlaces> kPanels{6, 7, 8, 9, 10, 2, 4, 1, 3, 5};
  return ui.at("Pnl_", kPanels.at(static_cast<size_t>(id - 1)));
}

void TenPlacesMap::showPlaces() const {
  const QKCSVFile& chapters = GameData::getInstance().getFairyauChapterCSVFile();
  for (int id = 1; id <= kPlaces; ++id) {
    const std::optional<Row> chapter = chapters.getRowData(id - 1);
    // With fewer chapters than places, the remaining panels are left untouched.
    if (!chapter) break;
    place(id)["Button_1"].setPicture(chapter->text(FCHAPTER_IMAGE));
    place(id)["Text_1_2_0"].setText(chapter->text(FCHAPTER_NAME));
  }
}

}  // namespace plorx
