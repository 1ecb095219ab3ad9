// What the player's guild does for its own castles: posts, walls and the formation's stones. The
// crowd's attacks never come, so all of it is only kept and shown.
#include <numeric>

#include "devserver/Crowd.h"
#include "devserver/families/Castles.h"
#include "devserver/families/Fairyau.h"
#include "devserver/families/Teams.h"
#include "devserver/Family.h"
#include "msgcastle.pb.h"
#include "tables/columns/Fairyau.h"

namespace plorx::devserver {
namespace {

using namespace errorcodes;

// These are the values of the request's opt. They count on from 8, so kDefence is 12, and a name
// put in between would shift those after it.
enum Opt { kRaiseWall = 8, kPost, kTeam, kRepairWall, kDefence };
enum { kPlaceStones = 22, kResetStones, kStones };

constexpr int kWallIsFull = 734, kWallIsWhole = 735, kPostsAreFixed = 737;
constexpr int kDefenders = 12, kDefendersOfAWall = 5, kStoneKinds = 5, kResetPrice = 1000;
constexpr int kRaiseExperience = 1000, kRepairHealth = 100000;
constexpr int kBricks = 36301, kJade = 36302;

// The only offers that useOnWall accepts. Each action can be paid with either item, but only in
// exactly this number.
constexpr struct {
  int opt, item, count;
} kUses[] = {{kRaiseWall, kBricks, 20},
             {kRaiseWall, kJade, 10},
             {kRepairWall, kBricks, 10},
             {kRepairWall, kJade, 20}};

// By the guild's level; both the number of walls and the formation's stones are read from this
// row.
Row levelRow(Visit& visit) {
  return visit.tables().getWallLockConfCSVFile().getRowDataByKey(
      ownGuild(visit).fairyau_unit().level());
}

int openWalls(Visit& visit) { return levelRow(visit).whole(WALL_LOCL_CONF_WALL_COUNT); }

// --- walls ---

int experienceAt(int level) { return 5000 * level; }
// Level 3 has 500000, and needs 15000 experience for the next.
int healthAt(int level) { return 200000 + 100000 * level; }

// Of each castle's first wall.
int& damageOf(Visit& visit, int castle) {
  // The damage is kept, not the health left, so a higher level also adds its health to a damaged
  // wall: 160000 of damage leave 340000 at level 3 and 440000 at level 4.
  return visit.number("castle.wallDamage." + std::to_string(castle));
}

// All walls of all the guild's castles share one level and one experience; only the first wall of
// each castle can have damage.
void tellWalls(Visit& visit, MsgAnsCastle& answer) {
  const int level = visit.number("castle.wallLevel"), health = healthAt(level);
  for (int castle = 1; castle <= kCastles; ++castle) {
    if (ownerOf(visit, castle) != ownGuildId(visit)) continue;
    MsgCastleWallInfo& info = *answer.add_wall_info();
    info.set_castle_id(castle);
    for (int id = 1; id <= openWalls(visit); ++id) {
      const int damage = id == 1 ? damageOf(visit, castle) : 0;
      MsgCastleWallUnit& wall = *info.add_wall_list();
      wall.set_id(id);
      wall.set_level(level);
      wall.set_exp(visit.number("castle.wallExperience"));
      wall.set_level_exp(experienceAt(level));
      wall.set_acc_hp(health);
      wall.set_now_hp(health - damage);
      // The lost part in thousandths: 160000 of 500000 gives 320. In 64 bits, because damage above
      // 2147483 times 1000 no longer fits an int.
      wall.set_process(static_cast<int>(int64_t{damage} * 1000 / health));
      wall.set_phy_def(400 + 150 * level);
      wall.set_mag_def(300 + 150 * level);
    }
  }
}

void useOnWall(Visit& visit, const MsgReqCastle& request, MsgAnsCastle& answer) {
  const int guild = ownGuildId(visit), castle = request.obj_id();
  need(ownerOf(visit, castle) == guild, kNoRight);
  const auto offered = [&](const auto& use) {
    return use.opt == request.opt() && use.item == request.item_list(0).item_id() &&
           use.count == request.item_list(0).item_num();
  };
  // The size is tested first, as the lambda reads the first item without looking whether there is
  // one.
  need(request.item_list_size() == 1 && std::ranges::any_of(kUses, offered),
       ERROR_PARAM_VALUE_INVALID);
  // Refused before the items are taken, so that nothing is spent on a whole wall.
  need(request.opt() != kRepairWall || damageOf(visit, castle) > 0, kWallIsWhole);
  visit.take(request.item_list());
  visit.pushFirst(Push::bag);  // the screen counts them when the answer comes

  if (request.opt() == kRepairWall) {
    // Stops at 0: a repair of 100000 on 40000 of damage leaves none, and the rest is not kept.
    damageOf(visit, castle) = std::max(damageOf(visit, castle) - kRepairHealth, 0);
  } else {
    int& level = visit.number("castle.wallLevel");
    // The reference is bound to the stored number after the addition, so the subtraction below
    // changes that number too.
    int& experience = visit.number("castle.wallExperience") += kRaiseExperience;
    // The need is that of the level being left, as level++ gives the old value. At level 3, 14000
    // + 1000 reaches 15000, which leaves level 4 with 0. One step is enough, since 1000 is less
    // than any level's need.
    if (experience >= experienceAt(level)) experience -= experienceAt(level++);
  }
  tellWalls(visit, answer);
}

// --- defenders ---

// Only `gid` and `defend_wall`, of those who have been posted.
auto& postsOf(Visit& visit) {
  return *visit.kept<MsgCastleDefendInfo>("castle.posts").mutable_defend_list();
}

void setPost(Visit& visit, int gid, int wall) {
  // One post for each gid, so moving somebody does not leave him at two walls.
  removeFrom(postsOf(visit), [gid](const auto& post) { return post.gid() == gid; });
  MsgCastleDefendUnit& post = *postsOf(visit).Add();
  post.set_gid(gid);
  post.set_defend_wall(wall);
}

// The player and those of the highest offices.
std::vector<MsgCastleDefendUnit> defendersOf(Visit& visit) {
  std::vector<MsgMemberList> members = guildMembers(visit);
  // Puts the player first and keeps the order of the others, so cutting the list to twelve cannot
  // drop him.
  std::ranges::stable_partition(members, [&](const auto& one) { return one.gid() == visit.gid(); });
  if (members.size() > kDefenders) members.resize(kDefenders);
  std::vector<MsgCastleDefendUnit> defenders;
  for (const MsgMemberList& member : members) {
    MsgCastleDefendUnit& unit = defenders.emplace_back();
    unit.set_gid(member.gid());
    unit.set_head(member.head_id());
    unit.set_level(member.team_level());
    unit.set_vip_level(member.vip_level());
    unit.set_nick_name(member.nick_name());
    const auto* post = findIn(postsOf(visit), &MsgCastleDefendUnit::gid, member.gid());
    // 0 means no wall, both for one never posted and for one posted to 0.
    unit.set_defend_wall(post ? post->defend_wall() : 0);
    // Members from the crowd have a ready power. The player is not found there, so his comes from
    // the team he set for defence, or from the one chosenOrBest picks.
    if (const Person* person = visit.crowd().find(member.gid())) {
      unit.set_fighting(person->power);
    } else {
      *unit.mutable_team_info() =
          chosenOrBest(visit, visit.kept<MsgCopyTeam>("castle.defenceTeam"));
      unit.set_fighting(powerOf(fullTeam(visit, unit.team_info())));
    }
  }
  return defenders;
}

void tellDefence(Visit& visit, const MsgReqCastle&, MsgAnsCastle& answer) {
  for (const MsgCastleDefendUnit& defender : defendersOf(visit)) {
    *answer.mutable_defend_info()->add_defend_list() = defender;
  }
  tellWalls(visit, answer);
}

// Posts and the defence team can be changed only before the guild war begins.
void needPeace(Visit& visit) {
  need(phaseOf(visit, War::guildWar) == WarPhase::before, kPostsAreFixed);
}

void post(Visit& visit, const MsgReqCastle& request, MsgAnsCastle& answer) {
  const int wall = request.obj_id(), gid = request.aux_number();
  needOffice(visit);
  needPeace(visit);
  // Posted before the count, so that the count includes him: five others at the wall make six, and
  // that is refused. His old post is gone by then, so staying at the same wall does not count him
  // twice.
  setPost(visit, gid, wall);
  const std::vector<MsgCastleDefendUnit> defenders = defendersOf(visit);
  need(wall >= 0 && wall <= openWalls(visit) && findIn(defenders, &MsgCastleDefendUnit::gid, gid),
       ERROR_PARAM_VALUE_INVALID);
  // Wall 0 takes him off his post and has no limit.
  need(wall == 0 || std::ranges::count(defenders, wall, &MsgCastleDefendUnit::defend_wall) <=
                        kDefendersOfAWall,
       kWallIsFull);
  tellDefence(visit, request, answer);
}

void setTeam(Visit& visit, const MsgReqCastle& request, MsgAnsCastle& answer) {
  need(hasGuild(visit), kNoGuild);
  needPeace(visit);
  // Checked before it is stored, as defendersOf works out the power from the kept team.
  checkTeam(visit, request.team_info());
  visit.kept<MsgCopyTeam>("castle.defenceTeam") = request.team_info();
  tellDefence(visit, request, answer);
}

// --- the formation ---

std::vector<int>& stonesOf(Visit& visit) {
  std::vector<int>& stones = visit.list("castle.stones");
  // After clear() this brings back five zeros, so callers can count on one number for each kind.
  stones.resize(kStoneKinds);
  return stones;
}

// Negative when more lie in the formation than the level gives; placeStones tests for that. The
// sum starts from a 64-bit zero, which makes accumulate add in 64 bits, as counts from a request
// can be large.
int64_t freeStones(Visit& visit) {
  const std::vector<int>& stones = stonesOf(visit);
  return levelRow(visit).whole(FLEVEL_STONE_COUNT) -
         std::accumulate(stones.begin(), stones.end(), int64_t{0});
}

void tellStones(Visit& visit, const MsgReqCastle&, MsgAnsCastle& answer) {
  MsgCastleStoneInfo& formation = *answer.mutable_stone_info();
  formation.set_level(levelRow(visit).whole(FLEVEL_FORMATION_LEVEL));
  formation.set_stone_count(levelRow(visit).whole(FLEVEL_STONE_COUNT));
  formation.set_stone_num(static_cast<int>(freeStones(visit)));
  formation.set_consume_gold(kResetPrice);
  for (const int count : stonesOf(visit)) formation.add_stone_list(count);
}

void placeStones(Visit& visit, const MsgReqCastle& request, MsgAnsCastle& answer) {
  need(hasGuild(visit), kNoGuild);
  const std::vector<int> wanted(request.stone_list().begin(), request.stone_list().end());
  // The request has the whole new layout, not what is added. It needs the same length and no count
  // below the present one: from {8, 6, 6, 5, 5} to {8, 6, 7, 5, 5} is allowed, to {9, 6, 6, 5, 4}
  // is not. Only a reset takes stones out.
  need(std::ranges::equal(wanted, stonesOf(visit), std::greater_equal()),
       ERROR_PARAM_VALUE_INVALID);
  stonesOf(visit) = wanted;
  // After storing, since freeStones measures the stored layout.
  need(freeStones(visit) >= 0, ERROR_PARAM_VALUE_INVALID);
  tellStones(visit, request, answer);
}

void resetStones(Visit& visit, const MsgReqCastle& request, MsgAnsCastle& answer) {
  need(hasGuild(visit), kNoGuild);
  // Paid from the guild's funds, before the stones are cleared.
  visit.take(kGuildFunds, kResetPrice);
  stonesOf(visit).clear();
  tellStones(visit, request, answer);
}

// --- beginnings ---

void beginAnew(Visit& visit) {
  postsOf(visit).Clear();
  stonesOf(visit).clear();
  // Starts at 1, because a level of 0 would need no experience at all. The kept defence team is
  // left as it is.
  visit.number("castle.wallLevel") = 1;
  visit.number("castle.wallExperience") = 0;
  for (int castle = 1; castle <= kCastles; ++castle) damageOf(visit, castle) = 0;
}

void fortify(Visit& visit) {
  // One wall for each defender in the order of defendersOf, the player first. It needs at least
  // kDefenders entries, as the loop does not check the index. Five stand at wall 1, which fills
  // it, two at wall 2 and one at wall 3; the zeros have no post.
  constexpr int kWalls[] = {1, 1, 1, 2, 1, 0, 1, 2, 0, 3, 0, 0};
  const std::vector<MsgCastleDefendUnit> defenders = defendersOf(visit);
  for (size_t i = 0; i < defenders.size(); ++i) setPost(visit, defenders[i].gid(), kWalls[i]);
  // With level 3 the walls have 500000 health, so the damage below leaves 340000 in castle 1 and
  // 460000 in castle 6, and 12000 of the 15000 experience is there.
  visit.number("castle.wallLevel") = 3;
  visit.number("castle.wallExperience") = 12000;
  damageOf(visit, 1) = 160000;
  damageOf(visit, 6) = 40000;
  stonesOf(visit) = {8, 6, 6, 5, 5};
  visit.give({{kBricks, 100}, {kJade, 100}});
}

}  // namespace

void addCastleDefence(Rules& rules) {
  rules.answer(msgType_FairyauCastle, {kDefence}, tellDefence);
  rules.answer(msgType_FairyauCastle, {kPost}, post);
  rules.answer(msgType_FairyauCastle, {kTeam}, setTeam);
  // Both share one handler, which tells them apart by opt and looks up the price in kUses.
  rules.answer(msgType_FairyauCastle, {kRaiseWall, kRepairWall}, useOnWall);
  rules.answer(msgType_FairyauCastle, {kStones}, tellStones);
  rules.answer(msgType_FairyauCastle, {kPlaceStones}, placeStones);
  rules.answer(msgType_FairyauCastle, {kResetStones}, resetStones);
  // Whatever the walls, posts and stones were before, entering a guild sets them back.
  rules.on<GuildEntered>(beginAnew);
  rules.on<VeteranPlayed>(fortify);
}

}  // namespace plorx::devserver
