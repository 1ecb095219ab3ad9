/*
 * Lists the damage of guild members for one chapter at a time. Choosing a tab clears the list and
 * sends a request, and the answer is read from FairyauAuctionData and turned into table rows.
 */
#include "features/fairyau/copy/FairyauCopyRankLayerEx.h"

#include "features/fairyau/FairyauAuctionData.h"
#include "msgfairyau.pb.h"

namespace plorx {

FairyauCopyRankLayerEx::FairyauCopyRankLayerEx(const std::vector<CopyChapter>& chapters)
    : ChapterTabs(txt("txt_xm_copy_harm_rank"), chapters),
      m_list(TableView<RankTableItem>::create(ui["ScrollView_Content"],
                                              ui.addLayout("1rankscene/wanJiaXinXi")["Pnl_Root"])) {
  updateChapter(1);
}

bool FairyauCopyRankLayerEx::choose(const CopyChapter& chapter) {
  // The old rows and the empty notice go at once, so that nothing of the last chapter stands under
  // the new tab while the answer is on its way.
  m_list->showItems({});
  ui["Text_No_List"].setVisible(false);
  updateChapter(chapter.id);
  return true;
}

void FairyauCopyRankLayerEx::updateChapter(int chapter) {
  FairyauAuctionData::getInstance().reqHarmRank(chapter, toShow([this] { updateList(); }));
}

void FairyauCopyRankLayerEx::updateList() {
  std::vector<RankRow> rows;
  for (const MsgHarmUnit& member :
       FairyauAuctionData::getInstance().getMsgAuctionAns().harm_list()) {
    // The rank is the place in the answer: the first row sees a size of 0 and gets 1. Nothing is
    // sorted here, and equal damage still gets different ranks.
    rows.push_back({.rank = static_cast<int>(rows.size()) + 1,
                    .name = member.role_name(),
                    .rankVal = member.harm(),
                    .headId = member.head(),
                    .vipLvl = member.vip_level(),
                    .lvl = member.level(),
                    .sign = guildPositionText(member.position()),
                    .ranktype = RankType::SHANGHAI,
                    .gid = member.gid()});
  }
  ui["Text_No_List"].setVisible(rows.empty());
  m_list->showItems(std::move(rows));
}

}  // namespace plorx
