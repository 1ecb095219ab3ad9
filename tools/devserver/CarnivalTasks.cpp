/*
 * Measures how far a player has come with a task from the activity table, and whether that is
 * enough. The type column picks the measure: a value of the player, a count of things he has, or a
 * total of deeds. For counts, param2 is the bar that each thing must reach, while param1 is the
 * aim for the result and is looked at only in isCarnivalTaskDone.
 */
#include "devserver/CarnivalTasks.h"

#include "devserver/families/Campaign.h"
#include "devserver/families/Cards.h"
#include "devserver/Family.h"
#include "msgcard.pb.h"
#include "msgequip.pb.h"
#include "msginstance.pb.h"
#include "msgtrump.pb.h"
#include "tables/columns/Activities.h"
#include "tables/columns/Items.h"

namespace plorx::devserver {
namespace {

constexpr int kLogin = 31, kArenaRank = 12;

// Searches chapters and stages from the back, so the first one with a star is the furthest.
// Returns its id, or 0 when there is none.
int furthestStage(Visit& visit, StageKind kind) {
  const MsgAnsInstance& campaign = visit.state<MsgAnsInstance>();
  const auto& map = kind == plot_elite ? campaign.elite_info() : campaign.chapter_info();
  for (auto chapter = map.chapter_list().rbegin(); chapter != map.chapter_list().rend();
       ++chapter) {
    const auto& stages = chapter->section_list();
    for (auto stage = stages.rbegin(); stage != stages.rend(); ++stage) {
      if (starsOf(visit, stage->id(), kind) > 0) return stage->id();
    }
  }
  return 0;
}

}  // namespace

int carnivalProgress(Visit& visit, const Row& task) {
  const int least = task.whole(WEEK_PART_CONF_param2);
  const auto count = [](const auto& list, auto test) {
    return static_cast<int>(std::ranges::count_if(list, test));
  };
  // Takes a pointer to the getter, so that one test serves both stage and level. A card must also
  // pass ownedCard to count.
  const auto cards = [&](auto value) {
    return count(visit.state<MsgAnsCard>().card_list(), [&](const MsgCardUnit& card) {
      return (card.*value)() >= least && ownedCard(visit, card.id());
    });
  };
  switch (task.whole(WEEK_PART_CONF_type)) {
    case 1:
      return visit.role().team_level();
    case 2:
      return cards(&MsgCardUnit::stage);
    case 8:
      return furthestStage(visit, plot_normal);
    case 9:
      return furthestStage(visit, plot_elite);
    case 10:
    case 11:
      return count(visit.state<MsgAnsTrump>().trump_info().trump_list(), [&](const auto& treasure) {
        return treasure.is_active() && treasure.level() >= least;
      });
    case kArenaRank:
      return visit.number("arena.best");
    case 13:
      return visit.role().total_fight();
    case 14:
      return cards(&MsgCardUnit::level);
    case 16:
      return visit.total(deed::arenaFought);
    case 21:
      return visit.total(deed::caveRaided);
    case 22:
      return visit.total(deed::boardExplored);
    case 23:
      return visit.total(deed::pieceStrengthened);
    case 25:
      return visit.total(deed::pieceRefined);
    case 26:
      return visit.total(deed::cardRanked);
    case 33:
      return count(visit.state<MsgAnsEquip>().equip_list().equip_info(), [&](const auto& piece) {
        // The bar is held against the item's table row, since the level it needs is looked up
        // there by cfg_id. Only pieces that are worn count.
        const Row item = visit.tables().getDaoJuCSVFile().getRowDataByKey(piece.cfg_id());
        return piece.is_puton() && item.whole(DAOJU_XuQiuDengJi) >= least;
      });
    // An unknown type shows no progress, so it is not done as long as its aim is above 0.
    default:
      return 0;
  }
}

bool isCarnivalTaskDone(Visit& visit, const Row& task) {
  const int type = task.whole(WEEK_PART_CONF_type), aim = task.whole(WEEK_PART_CONF_param1);
  // Has to come first: carnivalProgress knows neither type and would give 0.
  if (type == kLogin || type == kHalfPrice) return true;
  const int progress = carnivalProgress(visit, task);
  // A rank is better the smaller it is, and 0 stands for none. With an aim of 100, rank 40 is
  // enough, while 150 and 0 are not.
  return type == kArenaRank ? progress > 0 && progress <= aim : progress >= aim;
}

}  // namespace plorx::devserver
