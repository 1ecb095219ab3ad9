/*
 * Makes up the other players once, in the constructor, and then only looks them up. Each place
 * gets dice of its own made from its number, from which sex, element, name, team and the rest are
 * drawn in a fixed order; an additional draw would change what follows for that person. The list
 * is sorted by power last of all and not altered afterwards, so the pointers that the lookups hand
 * out stay good while the Crowd lives.
 */
#include "devserver/Crowd.h"

#include <set>

#include "cardmaker/CardMaker.h"
#include "cardmaker/Growth.h"
#include "devserver/families/Role.h"
#include "devserver/Family.h"

namespace plorx::devserver {
namespace {

constexpr int kFirstGid = 500001, kTeamSize = 5;

// Names that try every screen: signs that mean something in rich text, lists and formats, and the
// greatest length. Spread over all ranks.
constexpr const char* kHardNames[] = {"东方不败独孤剑", "逍遥,客", "剑>天下", "a=b",
                                      "%s仙人",         "WWWWWWW", "<云>",    "100%d",
                                      "九天玄女座下童"};
// Nine names fall on places 1, 24 and so on up to 185. A tenth would need place 208, beyond the
// last.
constexpr int kHardNameStep = 23;

constexpr const char* kSignatures[] = {
    "道可道，非常道", "一剑霜寒十四州",         "求带副本，每天在线", "愿者上钩",        "",
    "我命由我不由天", "山中无甲子，寒尽不知年", "体力互赠，来者不拒", "闭关修炼中，勿扰"};

// The veteran, at level 60, meets his equals at about the 40th place. Further down they stand
// closer together, since a level means more there: a newcomer finds somebody whom he can beat.
int levelAt(int place) {
  // Place 0 has level 75, place 20 has 68 and place 39 has 61.
  if (place < 40) return 75 - place * 15 / 40;
  constexpr int kBelow = 159;
  const int above = kBelow + 40 - place;  // whom he has left behind
  // Place 40 gets level 60, place 120 gets 29 and the last, 199, gets 6. The inner division keeps
  // the square in scale with the linear part.
  return 6 + (40 * above + 14 * above * above / kBelow) / kBelow;
}

std::string nameOf(GameTables& tables, Dice& dice, bool male) {
  enum { kFamily = 1, kMale, kFemale };
  const QKCSVFile& names = tables.getRandNameCSVFile();
  const auto part = [&](int column) {
    return names.getRowData(dice.roll(names.getRows()))->text(column);
  };
  // Drawn in a statement of its own: within one sum the order of the two draws would be up to the
  // compiler, and so would the names.
  const std::string family = part(kFamily);
  return family + part(male ? kMale : kFemale);
}

int guildAt(int place, int guilds) {
  constexpr int kMembers = 23, kStep = 8;
  // Places 5, 13 and so on up to 181, which makes 23 members.
  if (place % kStep == 5 && place / kStep < kMembers) return Crowd::kVeteransGuild;
  // Every sixth place has no guild. With 12 guilds the rest get 2 to 12, so nobody else lands in
  // the veteran's guild.
  return place % 6 == 4 ? 0 : 2 + place % (guilds - 1);
}

// The heroes come by value because they are shuffled and cut to four here; the main character then
// goes in front. The head and level must already be set.
void giveTeam(GameTables& tables, Dice& dice, std::vector<int> heroes, Person& person) {
  const int level = person.info.team_level();
  dice.shuffle(heroes);
  heroes.resize(kTeamSize - 1);
  heroes.insert(heroes.begin(), person.info.head());
  for (const int hero : heroes) {
    MsgCardUnit& card = *person.team.add_card_list() = makeGrownCard(tables, hero, level);
    card.set_role_gid(person.gid);
    person.power += card.fighting();
  }
  const QKCSVFile& treasures = tables.getFaBaoBiaoCSVFile();
  const int id = treasures.getRowData(dice.roll(treasures.getRows()))->whole(0);
  *person.team.add_trump_list() = makeGrownTreasure(tables, id, level);
  person.power += person.team.trump_list(0).fighting();
  // The factor grows with the level: 4 times the team's power at level 30, 7 times at level 60.
  person.totalPower = person.power * (10 + level) / 10;
}

}  // namespace

Crowd::Crowd(GameTables& tables, bool withHardNames)
    : m_guilds{"玉虚宫",
               "碧游宫",
               "八景宫",
               "乾元山",
               "火云洞",
               "金鳌岛",
               "西岐",
               "陈塘关",
               "三山五岳同盟",
               "朝歌",
               withHardNames ? "剑,仙>" : "九宫山",
               "终南山"} {
  constexpr int kAway[] = {0, 0, 7 * kMinute, 3 * kHour, 2 * kDay, 70 * kDay};
  const std::vector<int> heroes = allHeroes(tables);
  std::set<std::string> names;
  for (int place = 0; place < kSize; ++place) {
    Dice dice({place});
    Person person{.gid = kFirstGid + place,
                  .guild = guildAt(place, static_cast<int>(m_guilds.size())),
                  .away = dice.pick(kAway)};
    MsgOtherRoleInfo& info = person.info;
    info.set_target_gid(person.gid);
    info.set_is_male(dice.roll(2));
    info.set_element(dice.between(1, 5));
    // Needs the element and the sex from the lines above.
    info.set_head(mainCardOf(info.element(), info.is_male()));
    info.set_team_level(levelAt(place));
    info.set_vip_level(dice.roll(1 + info.team_level() / 5));
    info.set_fairyau_name(person.guild == 0 ? "" : m_guilds[person.guild - 1]);
    if (withHardNames && place % kHardNameStep == 1)
      info.set_nick_name(kHardNames[place / kHardNameStep]);
    // Draws until the name is neither empty nor taken. A hard name that is still free passes
    // without a draw.
    while (info.nick_name().empty() || !names.insert(info.nick_name()).second) {
      info.set_nick_name(nameOf(tables, dice, info.is_male()));
    }
    giveTeam(tables, dice, heroes, person);
    person.signature = dice.pick(kSignatures);
    m_people.push_back(std::move(person));
  }
  // Stable, so that people of equal power keep the order of their places and the list is the same
  // at every start.
  std::ranges::stable_sort(m_people, std::greater(), &Person::power);
}

const Person* Crowd::find(int gid) const { return findIn(m_people, &Person::gid, gid); }

std::vector<const Person*> Crowd::near(int power, int count) const {
  count = std::min(count, kSize);
  const auto stronger = std::ranges::count_if(
      m_people, [power](const Person& person) { return person.power > power; });
  // With 50 stronger people and a count of 10, places 45 to 54 are taken. At either end the window
  // is shifted instead of shortened: with 198 stronger it starts at 190.
  const int first = std::clamp(static_cast<int>(stronger) - count / 2, 0, kSize - count);
  std::vector<const Person*> people;
  for (int place = first; place < first + count; ++place) people.push_back(&m_people[place]);
  return people;
}

std::vector<const Person*> Crowd::membersOf(int guild) const {
  std::vector<const Person*> members;
  for (const Person& person : m_people) {
    if (person.guild == guild) members.push_back(&person);
  }
  return members;
}

std::span<const char* const> Crowd::hardNames() { return kHardNames; }

}  // namespace plorx::devserver
