/*
 * Joins the features to the client in two steps. addFeatures lets them add themselves, and before
 * that it registers addRoutes with the script manager under a name, without calling it. When
 * addRoutes runs, it goes through the table of functions and hands each the shared connection, to
 * which they add their handlers for the servers' answers. A new feature that receives answers
 * therefore needs an entry in the table as well as a call in addFeatures; some, such as the bag or
 * the forge, have the call alone.
 */
#include "features/Features.h"

#include "features/activity/Activity.h"
#include "features/arena/Arena.h"
#include "features/bag/Bag.h"
#include "features/bonds/Bonds.h"
#include "features/campaign/Campaign.h"
#include "features/cards/Cards.h"
#include "features/cave/Cave.h"
#include "features/chat/Chat.h"
#include "features/city/City.h"
#include "features/defense/Defense.h"
#include "features/divine/Divine.h"
#include "features/explore/Explore.h"
#include "features/fairyau/Fairyau.h"
#include "features/forge/Forge.h"
#include "features/friends/Friends.h"
#include "features/guide/Guide.h"
#include "features/income/Income.h"
#include "features/login/Login.h"
#include "features/lottery/Lottery.h"
#include "features/mail/Mail.h"
#include "features/mountain/Mountain.h"
#include "features/plunder/Plunder.h"
#include "features/profile/Profile.h"
#include "features/rank/Rank.h"
#include "features/remains/Remains.h"
#include "features/shop/Shop.h"
#include "features/tasks/Tasks.h"
#include "features/team/Team.h"
#include "features/treasure/Treasure.h"
#include "features/vip/Vip.h"
#include "features/welfare/Welfare.h"
#include "net/QKMessage.h"
#include "player/PlayerAnswers.h"
#include "player/RoleAnswers.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

// Who keeps the servers' answers.
// clang-format off
constexpr void (*kRoutes[])(QKMessage& connection) = {
    addRoleRoutes,
    addPlayerRoutes,
    addActivityRoutes,
    addArenaRoutes,
    addCampaignRoutes,
    addBondsRoutes,
    addCaveRoutes,
    addChatRoutes,
    addDefenseRoutes,
    addDivineRoutes,
    addExploreRoutes,
    addFairyauRoutes,
    addFriendRoutes,
    addGuideRoutes,
    addIncomeRoutes,
    addLotteryRoutes,
    addMailRoutes,
    addMountainRoutes,
    addPlunderRoutes,
    addProfileRoutes,
    addRankRoutes,
    addRemainsRoutes,
    addShopRoutes,
    addTaskRoutes,
    addVipRoutes,
    addWelfareRoutes,
};
// clang-format on

void addRoutes() {
  // The shared connection is looked up when the routes are added, not when the features are
  // plugged in.
  for (const auto add : kRoutes) add(QKMessage::sharedMessage());
}

}  // namespace

void addFeatures() {
  // QKMessage::kRoutes is the name to register under, not the table of functions above, which has
  // the same name in this file's namespace.
  ScriptMgr::current().define(std::string(QKMessage::kRoutes), addRoutes);
  addLogin();
  addActivity();
  addBonds();
  addBag();
  addArena();
  addPlunder();
  addExplore();
  addFairyau();
  addDefense();
  addDivine();
  addForge();
  addTreasure();
  addCave();
  addCards();
  addLottery();
  addMountain();
  addRemains();
  addCity();
  addIncome();
  addShop();
  addVip();
  addProfile();
  addRank();
  addChat();
  addMail();
  addFriends();
  addTasks();
  addTeam();
  addWelfare();
  addCampaign();
}

}  // namespace plorx
