// The fights of the territory war: the contest's beast and then its players; the guild war's walls
// and then its beast. Walls and beasts keep their wounds until their war is settled.
#include "cardmaker/CardMaker.h"
#include "devserver/families/Castles.h"
#include "devserver/families/Fairyau.h"
#include "devserver/families/OtherInfo.h"
#include "devserver/families/Teams.h"
#include "devserver/Family.h"
#include "msgcastle.pb.h"
#include "tables/Attributes.h"
#include "tables/columns/Fairyau.h"

namespace plorx::devserver {
namespace {

// Castles.cpp answers the same message type under other numbers, so no number may stand in the
// lists of both files.
enum Opt { kContestTeam = 4, kContestResult, kResetCooldown };
enum { kSiegeTeam = 15, kSiegeResult, kContestProgress, kSiegeProgress };
enum class Foe { beast, wall, player, nobody };

constexpr int kInCooldown = 1100, kTakenAlready = 733;
constexpr int kCooldown = 30, kResetPrice = 10, kWall = 10171, kPeers = 8;
// Times the health of the plain unit: some three fights of a team of its level.
constexpr int kBeastToughness = 19, kWallToughness = 3;
// Who has just come to the castles meets a beast that has grown up, too.
constexpr int kYoungestBeast = 21;

// Whatever is not the contest's castle just now counts as the guild war's. Castles 3 and 9 change
// sides as contests are settled.
War warAt(Visit& visit, int castle) {
  return castle == openCastle(visit) ? War::contest : War::guildWar;
}

// The stage alone decides. In the contest the beast stands at stage 0 and players follow without
// end; in the guild war stages 0 and 1 are walls, 2 is the beast, and from 3 on nobody is left.
Foe foeAt(Visit& visit, int castle) {
  const int stage = assaultOn(visit, castle).stage;
  if (warAt(visit, castle) == War::contest) return stage == 0 ? Foe::beast : Foe::player;
  return stage < kWallsToBreak ? Foe::wall : stage == kWallsToBreak ? Foe::beast : Foe::nobody;
}

// The reference points into the card, so the card must outlive it, and it must have a health
// attribute.
MsgAttrUnit& healthOf(MsgCardUnit& card) {
  return *findIn(*card.mutable_attr_list()->mutable_key_value(), &MsgAttrUnit::attr_key,
                 int{ENM_ATTR_HP});
}

// Once he has met the castle's enemies their level stays fixed, so that wounds are always counted
// against the same full health. Before that his team's present level is used: at 15 a wall is of
// level 15 and a beast of 21. Any foe but a wall gives the beast.
MsgCardUnit makeFoe(Visit& visit, int castle, Foe foe) {
  const int met = assaultOn(visit, castle).level;
  const int level = met > 0 ? met : visit.role().team_level();
  const int unit = foe == Foe::wall ? kWall : castleRow(visit, castle).whole(FACSTLE_MON_ID_1);
  MsgCardUnit card =
      makeCard(visit.tables(), unit, foe == Foe::wall ? level : std::max(level, kYoungestBeast));
  MsgAttrUnit& health = healthOf(card);
  health.set_attr_value(health.attr_value() *
                        (foe == Foe::wall ? kWallToughness : kBeastToughness));
  return card;
}

int fullHealth(Visit& visit, int castle, Foe foe) {
  MsgCardUnit card = makeFoe(visit, castle, foe);
  return healthOf(card).attr_value();
}

// --- the cooldown ---

int& cooldownEnd(Visit& visit) { return visit.moment("castle.cooldown", kCooldown); }
// 10 for the first paid reset of the day, then 20, then 30.
int nextResetPrice(Visit& visit) { return kResetPrice * (visit.today("castle.resets") + 1); }

void resetCooldown(Visit& visit, const MsgReqCastle&, MsgAnsCastle& answer) {
  need(hasGuild(visit), kNoGuild);
  // When the cooldown is over already, the reset is free and does not make the next one dearer.
  // The price is taken before the count rises, else he would pay that of the reset after this one.
  if (visit.now < cooldownEnd(visit)) {
    visit.take(kGold, nextResetPrice(visit));
    ++visit.today("castle.resets");
  }
  cooldownEnd(visit) = 0;
  tellAttacker(visit, answer);
}

// --- a fight ---

// Three of a player of the crowd, who is weaker than the attacker.
MsgCommTeam guards(Visit& visit, int place) {
  constexpr int kGuards = 3;
  // Places 0 and 1 serve the two walls, 2 and 3 the two waves before the beast. Each of these
  // teams must have at least three cards.
  const auto people = visit.crowd().near(selfOf(visit).power / 2, kPeers);
  MsgCommTeam team;
  const auto& cards = people[static_cast<size_t>(place)]->team.card_list();
  team.mutable_card_list()->Add(cards.begin(), cards.begin() + kGuards);
  return team;
}

void meetPlayer(Visit& visit, MsgAnsCastle& answer) {
  const Person& player = *peersOf(visit, kPeers).at(static_cast<size_t>(visit.roll(kPeers)));
  answer.set_battle_type(1);
  *answer.mutable_target_info() = player.info;
  *answer.add_monster_team() = holdingGround(player.team);
  // Kept for endFight, which comes with a later request and counts this power as the harm of a
  // win.
  visit.number("castle.prize") = player.power;
}

void meetWallOrBeast(Visit& visit, int castle, Foe foe, MsgAnsCastle& answer) {
  const Assault assault = assaultOn(visit, castle);
  MsgCardUnit card = makeFoe(visit, castle, foe);
  if (foe == Foe::wall) {
    *answer.mutable_battle_wall_info() = card;
    *answer.add_monster_team() = guards(visit, assault.stage);
  } else {
    // Only the guild war's beast has guards before it, in two waves; the beast itself is the last
    // team.
    if (warAt(visit, castle) == War::guildWar) {
      for (int wave = 0; wave < 2; ++wave) *answer.add_monster_team() = guards(visit, 2 + wave);
    }
    *answer.add_monster_team()->add_card_list() = card;
  }
  // The enemy starts with what earlier fights have left of it: with 12000 lost of 30000, at 18000.
  // By the index 0 wound finds it again in the result.
  MsgMonsterUnit& start = *answer.add_after_team();
  start.set_id(card.id());
  start.set_index(0);
  start.set_hp(healthOf(card).attr_value() - assault.lost);
}

void beginFight(Visit& visit, const MsgReqCastle& request, MsgAnsCastle& answer) {
  const int guild = ownGuildId(visit);
  const War war = request.opt() == kContestTeam ? War::contest : War::guildWar;
  // In the contest the castle follows from the timetable, whatever the request names.
  const int castle = war == War::contest ? openCastle(visit) : request.obj_id();
  const WarPhase phase = phaseOf(visit, war);
  need(phase == WarPhase::running, phase == WarPhase::before ? kWarNotBegun : kWarOver);
  // The contest is free to all guilds, a siege only to the one that holds the bid for this castle.
  need(war == War::contest || attackerOf(visit, castle) == guild, kNoRight);
  need(visit.now >= cooldownEnd(visit), kInCooldown);
  checkTeam(visit, request.team_info());
  const Foe foe = foeAt(visit, castle);
  need(foe != Foe::nobody, kTakenAlready);

  visit.kept<MsgCopyTeam>("castle.attackTeam") = request.team_info();
  // The result is booked on this castle; endFight does not take one from its request.
  visit.number("castle.fighting") = castle;
  // Fixed at the first fight and kept until the war is settled, even if his team grows. That it is
  // not 0 also tells endFight that the war is still open.
  if (int& level = assaultOn(visit, castle).level; level == 0) level = visit.role().team_level();
  foe == Foe::player ? meetPlayer(visit, answer) : meetWallOrBeast(visit, castle, foe, answer);
  const MsgCommTeam own = fullTeam(visit, request.team_info());
  // Read back from the answer, so this must come after the enemies have been put there.
  const std::vector<MsgCommTeam> enemies(answer.monster_team().begin(),
                                         answer.monster_team().end());
  *answer.mutable_summon_card_info() = summonsOf(visit.tables(), {&own, 1}, enemies);
  tellAttacker(visit, answer);
}

// The client tells the health that was lost, not what is left.
int wound(Visit& visit, int castle, Foe foe, const MsgReqCastle& result) {
  const Assault assault = assaultOn(visit, castle);
  const MsgMonsterUnit* told = findIn(result.monster_team(), &MsgMonsterUnit::index, 0);
  const int left = fullHealth(visit, castle, foe) - assault.lost;
  // Never more than is left: with 70 of 100 lost, a told 45 counts as 30, and the rest does not
  // pass to the next enemy. Without an entry of index 0 there is no harm.
  const int harm = told ? std::clamp(told->hp(), 0, left) : 0;
  assault.lost += harm;
  if (harm < left) return harm;
  ++assault.stage;
  // The next enemy starts unhurt.
  assault.lost = 0;
  if (foe == Foe::wall) {
    reportNews(visit, kWallBroken, ownGuild(visit).fairyau_unit().name(), castle, visit.now);
  }
  return harm;
}

// A fight that has begun in time counts until its war is settled.
void endFight(Visit& visit, const MsgReqCastle& request, MsgAnsCastle& answer) {
  need(hasGuild(visit), kNoGuild);
  // Cleared as it is read, so that one fight cannot be counted twice.
  const int castle = std::exchange(visit.number("castle.fighting"), 0);
  // Settling sets the level back to 0, which refuses a result that comes too late. The castle is
  // tested first because assaultOn refuses 0 with another error.
  need(castle != 0 && assaultOn(visit, castle).level != 0, kWarOver);
  const bool won = request.fight_result().fight_result() == 1;
  // Asked before wound, which may raise the stage and so change the foe.
  const Foe foe = foeAt(visit, castle);
  // Walls and beasts take harm even from a fight that was lost; a player brings his power or
  // nothing.
  const int harm = foe != Foe::player ? wound(visit, castle, foe, request)
                   : won              ? visit.number("castle.prize")
                                      : 0;
  assaultOn(visit, castle).harm += harm;
  answer.set_harm_count(harm);

  Items rewards;
  // The four item columns must follow one another in the table. A win gives two of each item, a
  // defeat one.
  for (int column = FACSTLE_ITEM_ID_1; column <= FACSTLE_ITEM_ID_4; ++column) {
    const int item = castleRow(visit, castle).whole(column);
    if (item != 0) rewards.push_back({item, won ? 2 : 1});
  }
  visit.award(rewards, answer.mutable_reward_list()->mutable_item_info());
  cooldownEnd(visit) = visit.now + kCooldown;
  tellAttacker(visit, answer);
}

void tellProgress(Visit& visit, const MsgReqCastle& request, MsgAnsCastle& answer) {
  constexpr int kAll = 1000;
  need(hasGuild(visit), kNoGuild);
  const int castle = request.opt() == kContestProgress ? openCastle(visit) : request.obj_id();
  const Assault assault = assaultOn(visit, castle);
  const Foe foe = foeAt(visit, castle);
  MsgCastleProgress& progress = *answer.mutable_progress_info();
  progress.set_castle_id(castle);
  progress.set_battle_type(static_cast<int>(warAt(visit, castle)));
  // Walls count as 1 and 2, the contest's players as 1, and the beast as 0.
  progress.set_state_id(foe == Foe::wall ? assault.stage + 1 : foe == Foe::player ? 1 : 0);
  // Rounded up, so that the first blow shows; but never to nothing while it stands.
  const int64_t full = fullHealth(visit, castle, foe);
  // In thousandths, and in 64 bits since the product can outgrow an int. Of 50000, a loss of 1
  // shows as 1, and a loss of 49999 would round up to 1000 but is held at 999.
  const auto lost = static_cast<int>((int64_t{assault.lost} * kAll + full - 1) / full);
  progress.set_progress(foe == Foe::nobody ? kAll : std::min(lost, kAll - 1));
}

}  // namespace

// The level is that of this player's assault, so the crowd's harm, which is a share of this
// health, grows with him.
int beastHealth(Visit& visit, int castle) { return fullHealth(visit, castle, Foe::beast); }

void tellAttacker(Visit& visit, MsgAnsCastle& answer) {
  MsgCastleRoleInfo& role = *answer.mutable_role_info();
  role.set_atk_cold_time(cooldownEnd(visit));
  role.set_day_reset_time(visit.today("castle.resets"));
  role.set_next_reset_gold(nextResetPrice(visit));
  *answer.mutable_attack_team() = chosenOrBest(visit, visit.kept<MsgCopyTeam>("castle.attackTeam"));
}

// Contest and siege share their handlers. Two of these tell them apart by the option, while
// endFight goes by the castle it finds stored.
void addCastleFights(Rules& rules) {
  rules.answer(msgType_FairyauCastle, {kContestTeam, kSiegeTeam}, beginFight);
  rules.answer(msgType_FairyauCastle, {kContestResult, kSiegeResult}, endFight);
  rules.answer(msgType_FairyauCastle, {kResetCooldown}, resetCooldown);
  rules.answer(msgType_FairyauCastle, {kContestProgress, kSiegeProgress}, tellProgress);
}

}  // namespace plorx::devserver
