/*
 * Draws guild emblems from the table of heads and lets the player pick one that the guild's level
 * allows. A pick is only reported to the caller, who decides what to do with it.
 */
#include "features/fairyau/hall/Emblems.h"

#include <algorithm>

#include "features/fairyau/FairyauData.h"
#include "msgfairyau.pb.h"
#include "tables/columns/Fairyau.h"
#include "tables/GameData.h"
#include "ui/Grid.h"

namespace plorx {
namespace {

constexpr int kColumns = 5;

std::vector<int> emblemsUpTo(int level) {
  const QKCSVFile& table = GameData::getInstance().getFairyauHeadCSVFile();
  std::vector<int> emblems;
  for (int index = 0; index < table.getRows(); ++index) {
    const Row row = *table.getRowData(index);
    if (row.number(HEAD_LEVEL_NEED, 1) <= level) emblems.push_back(row.whole(HEAD_ID));
  }
  return emblems;
}

}  // namespace

void showEmblem(const View& image, int emblem) {
  const QKCSVFile& table = GameData::getInstance().getFairyauHeadCSVFile();
  const Row row = table.getRowDataByKey(emblem);
  // An unknown id falls back to the row of the first emblem, so that row has to stay in the table.
  image.setPicture((row ? row : table.getRowDataByKey(kFirstEmblem)).text(HEAD_PNG));
}

SelectHeadIconLayer::SelectHeadIconLayer(Callback<int> picked) : Screen("1fairyau/xuanZe") {
  bindClose("Button_Close", "关闭");
  const MsgFairyauData& guild = FairyauData::getInstance().guild();
  // A player who is still founding a guild may have no level yet; 0 is raised to 1 so that the
  // emblems of level 1 are offered.
  const std::vector<int> emblems = emblemsUpTo(std::max(guild.fairyau_unit().level(), 1));
  fillGrid(ui["ScrollView_Icon"], ui["Image_Item"], kColumns, static_cast<int>(emblems.size()),
           [&](const View& cell, int index) {
             const int emblem = emblems[static_cast<size_t>(index)];
             showEmblem(cell["Image_Emblem"], emblem);
             cell["Image_Sel"].setVisible(emblem == guild.fairyau_icon());
             // The emblem and the callback are copied into the handler, because a tap comes after
             // the constructor and its parameters are gone.
             cell.bindTouch("仙盟图标", [=, this] { closeAfter([&] { picked(emblem); }); });
           });
}

}  // namespace plorx
