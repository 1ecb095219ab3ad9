/*
 * Fills a popup with a clickable list of castles and a detail panel for one of them. Both are
 * drawn in refill(), which the constructor runs and the map runs again after it has reread the
 * castles. A click on a row brings its castle into the panel. A claim goes to the server, and the
 * rewards shown for it end in the refresh event that leads back to refill().
 */
#include "features/fairyau/territory/FairyauTerritoryInfoLayer.h"

#include <algorithm>

#include "features/fairyau/hall/Emblems.h"
#include "features/fairyau/territory/FairyauTerritoryLayer.h"
#include "msgcastle.pb.h"
#include "ui/QKTool.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/Rewards.h"

namespace plorx {

struct FairyauTerritoryInfoLayer::CastleRow : TableItem<Castle> {
  using TableItem::TableItem;

  void setData(const Castle& castle) override {
    ui["Txt_Name"].setText(castle.name);
    ui["Text_No_Tip"].setVisible(!castle.ownered);
    ui["Panel_Fairyau"].setVisible(castle.ownered);
    showEmblem(ui["Image_Icon"], castle.ownerEmblem);
    ui["Txt_Xm_Name"].setText(castle.ownerName);
    ui["Txt_Mz_Name"].setText(castle.ownerChief);
    ui["Txt_Val"].setText(castle.ownerMembers);
  }
};

FairyauTerritoryInfoLayer::FairyauTerritoryInfoLayer()
    : CastlePopup("1fairyauTerritory/lingdixinxi_2"),
      m_list(RankTableView<CastleRow>::create(ui["ScrollView_Root"], ui["Panel_Root"])) {
  m_list->setItemClickCallback([this](CastleRow& row) { showDetail(row.entry()); });
  refill();
}

// Defined here because CastleRow is complete only in this file.
FairyauTerritoryInfoLayer::~FairyauTerritoryInfoLayer() = default;

void FairyauTerritoryInfoLayer::refill() {
  std::vector<Castle> all = Castle::all();
  // Own castles move to the front and both groups keep their order, so the detail opens on an own
  // castle if there is one.
  std::ranges::stable_partition(all, &Castle::myself);
  ui["Panel_Detail"].setVisible(!all.empty());
  // The detail has to be filled before the list, since showItems() is handed the vector itself.
  if (!all.empty()) showDetail(all.front());
  m_list->showItems(std::move(all));
}

void FairyauTerritoryInfoLayer::showDetail(const Castle& castle) {
  ui["Text_Territory_Name"].setText(castle.name);
  ui["Image_Castle"].setPicture(castle.icon);
  ui["Img_Res_Icon"].put(ItemIcon::create(castle.resource_id, 1)).setItemCountVisible(false);
  ui["Text_Res_Count"].setText(isMoreThanTenThousand(castle.resource_num));
  ui["Text_Private_1"].setText(castle.privileges[0]);
  ui["Text_Private_2"].setText(castle.privileges[1]);
  ui["Panel_Own"].setVisible(castle.myself);
  ui["Text_Open_Time_0"].setText(castle.rewardWaits ? 1 : 0);
  // The id is copied into the callback, so a later tap does not depend on the castle reference.
  ui["Button_Get"].bindBTN("领取", [this, id = castle.id] { claim(id); });
}

void FairyauTerritoryInfoLayer::claim(int castle) {
  const auto show = [] {
    showAward(awardsOf(answer().reward_list().item_info()),
              [] { dispatchEvent(kRefreshTerritoryEvent); });
  };
  castles().reqCastle(FairyauCastleData::SignUp, onAnswer(show), castle);
}

}  // namespace plorx
