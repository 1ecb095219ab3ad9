// The leaderboards by power, by stars and by the power of guilds.
#include "devserver/families/Campaign.h"
#include "devserver/families/Fairyau.h"
#include "devserver/families/OtherInfo.h"
#include "devserver/Family.h"
#include "msginstance.pb.h"
#include "msgrank.pb.h"

namespace plorx::devserver {
namespace {

enum Opt { kPower = 1, kStars, kGuildPower = 4 };
// Taking the first fifty of a span requires that many entries, so the crowd and the player
// together must not be fewer.
constexpr size_t kListed = 50;

// Borrows the person, who must outlive the list. The player's entry points at a local of the
// handler.
struct Placed {
  const Person* person;
  int value;
};

// The crowd and the player, the best first; among equals he comes last.
template <class Value>
std::vector<Placed> ranked(Visit& visit, const Placed& self, Value valueOf) {
  std::vector<Placed> all;
  for (const Person& person : visit.crowd().all()) all.push_back({&person, valueOf(person)});
  all.push_back(self);
  // The player was added last and a stable sort keeps equals in their order, which puts him behind
  // those with the same value.
  std::ranges::stable_sort(all, std::greater(), &Placed::value);
  return all;
}

// Compares addresses, not ids, so it needs the very object that was handed to ranked. Places count
// from 1.
int placeOf(const std::vector<Placed>& all, const Person& self) {
  return static_cast<int>(std::ranges::find(all, &self, &Placed::person) - all.begin()) + 1;
}

template <class Unit>
Unit& describe(Unit& unit, const Person& person) {
  introduce(unit, person);
  unit.set_sign_word(person.signature);
  unit.set_fairyau_name(person.info.fairyau_name());
  unit.set_title(person.info.curr_title());
  return unit;
}

void rankByPower(Visit& visit, const MsgReqRank&, MsgAnsRank& answer) {
  const Person self = selfOf(visit);
  const auto all = ranked(visit, {&self, self.power}, std::mem_fn(&Person::power));
  MsgFightRank& board = *answer.mutable_fight_rank();
  // Counted in the whole list, so the player learns his place even when it lies beyond those
  // listed.
  board.set_my_order(placeOf(all, self));
  board.set_my_fighting(self.power);
  for (const auto& [person, power] : std::span(all).first(kListed)) {
    MsgFightUnit& unit = describe(*board.add_fight_list(), *person);
    unit.set_fighting(power);
    showHeads(unit, person->team);
  }
}

int storyStars(Visit& visit) {
  int stars = 0;
  for (const MsgChapterUnit& chapter :
       visit.state<MsgAnsInstance>().chapter_info().chapter_list()) {
    for (const MsgSectionUnit& stage : chapter.section_list()) stars += stage.score();
  }
  return stars;
}

void rankByStars(Visit& visit, const MsgReqRank&, MsgAnsRank& answer) {
  const Person self = selfOf(visit);
  const int own = storyStars(visit);
  const auto all = ranked(visit, {&self, own}, [](const Person& person) {
    // The crowd has no played stages, so its stars are derived from the level. Multiplying before
    // halving keeps the half of odd levels: 41 gives 307 before the roll. The dice are seeded with
    // the gid alone, so a person's stars stay the same between requests while the level does.
    return person.info.team_level() * 15 / 2 - Dice({person.gid}).roll(15);
  });
  MsgStarRank& board = *answer.mutable_star_rank();
  board.set_my_order(placeOf(all, self));
  board.set_my_star(own);
  for (const auto& [person, stars] : std::span(all).first(kListed)) {
    MsgStarUnit& unit = describe(*board.add_star_list(), *person);
    unit.set_star(stars);
    // Zero means that no moment is noted for the player, who then gets a derived time like the
    // others.
    const int reached = person == &self ? visit.moment(kStarsReachedAt) : 0;
    // Counted back from midnight and shifted by the gid, so the times differ between persons but
    // hold still during a day.
    unit.set_update_time(reached ? reached
                                 : midnightBefore(visit.now) - person->away - person->gid % kDay);
  }
}

void rankGuilds(Visit& visit, const MsgReqRank&, MsgAnsRank& answer) {
  const Person self = selfOf(visit);
  MsgFairyauFightRank& board = *answer.mutable_fairyau_fight_rank();
  for (const MsgFairyauList& guild : allGuilds(visit)) {
    const bool own = guild.fairyau_id() == self.guild;
    // The crowd does not contain the player, so his power has to be added to his own guild's sum
    // here.
    int power = own ? self.power : 0;
    for (const Person* member : visit.crowd().membersOf(guild.fairyau_id())) power += member->power;
    MsgFairyauFightUnit& unit = *board.add_fight_list();
    unit.set_gid(guild.fairyau_id());
    unit.set_head(guild.fairyau_icon());
    unit.set_level(guild.level());
    unit.set_fight(power);
    unit.set_nick_name(guild.chief_name());
    unit.set_fairyau_name(guild.name());
    unit.set_member_num(guild.now_num());
    unit.set_member_limit(guild.count_num());
    // Only the player's own guild shows its notice; the other entries leave the field unset.
    if (own) unit.set_sign_word(ownGuild(visit).fairyau_notice());
  }
  auto& guilds = *board.mutable_fight_list();
  std::ranges::stable_sort(guilds, std::greater(), &MsgFairyauFightUnit::fight);
  // Searched after the sorting, since the position found is the place. A player whose guild is not
  // on the board gets place 0 and power 0.
  const auto own = std::ranges::find(guilds, self.guild, &MsgFairyauFightUnit::gid);
  const bool member = own != guilds.end();
  board.set_my_order(member ? static_cast<int>(own - guilds.begin()) + 1 : 0);
  board.set_my_fight(member ? own->fight() : 0);
  board.set_my_fairyau_name(self.info.fairyau_name());
}

}  // namespace

void addRank(Rules& rules) {
  rules.answer(msgType_Rank, {kPower}, rankByPower);
  rules.answer(msgType_Rank, {kStars}, rankByStars);
  rules.answer(msgType_Rank, {kGuildPower}, rankGuilds);
}

}  // namespace plorx::devserver
