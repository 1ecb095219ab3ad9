/*
 * Fills the rows of a ranking: a badge for the place, a few texts and a picture.
 * RankTableItem::setData() draws the badge through RankBadge, then takes an emblem for a guild or
 * putRowAvatar() for a player.
 */
#include "widgets/lists/RankTable.h"

#include "engine/controls/Panel.h"
#include "runtime/Texts.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/RoleIcon.h"

namespace plorx {

void RankBadge::show(int rank, Unranked unranked) const {
  constexpr int kMedals = 3;
  for (int medal = 1; medal <= kMedals; ++medal)
    ui.at("Image_Top", medal).setVisible(rank == medal);
  // Rank 2 shows its medal, rank 7 the plate with its number. A rank below 1 shows neither, unless
  // Unranked::Zero asks for the plate.
  const bool plate = rank > kMedals || (rank < 1 && unranked == Unranked::Zero);
  ui["Image_Top4"].setVisible(plate);
  ui["Text_Ranking"].setText(rank).setVisible(plate);
}

void putRowAvatar(const View& place, int head, int vip, std::optional<int> level, int title) {
  RoleIcon& avatar =
      place.put(RoleIcon::createRoleIcon(head, vip, level.value_or(RoleIcon::NO_LEVEL), title));
  // Needed for rows without a level, for which RoleIcon leaves the VIP part hidden.
  avatar.setVipVisible(true);
  avatar.setScale(0.6f);
  avatar.getRoot().setTouches(Widget::Touches::Off);
}

void RankTableItem::setData(const RankRow& row) {
  const bool guild = row.ranktype == RankType::XianMengZhanLi;
  RankBadge{ui}.show(row.rank);
  ui["Text_Name"].setText(row.name);
  ui["Text_Num"].setText(row.rankVal);
  ui["Text_25_1"].setText(txt(guild                                ? "txt_ranktableitem_mz"
                              : row.ranktype == RankType::SHANGHAI ? "txt_ranktableitem_zw"
                                                                   : "txt_ranktableitem_qm"));
  ui["Text_Signature"].setText(row.sign);

  // A guild's row ends here, so its VIP, level and title fields have no effect.
  if (guild) {
    const Ref<HeadIcon> emblem = HeadIcon::createFairyauHead(row.headId);
    emblem->setScale(0.7f);
    ui["Pnl_PlayerHead"].put(emblem);
    return;
  }
  putRowAvatar(ui["Pnl_PlayerHead"], row.headId, row.vipLvl, row.lvl, row.title);
}

}  // namespace plorx
