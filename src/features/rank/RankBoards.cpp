/*
 * Describes the four leaderboards in one constant table, so that the scene can treat them alike.
 * Each entry joins the request, a reader that turns the held answer into rows, the player's own
 * line and a function that builds the details of a tapped row. The requests go to ArenaData or
 * RankData, and the readers look at what those two hold, so they show the new state only after the
 * reply.
 */
#include "features/rank/RankBoards.h"

#include "features/arena/ArenaData.h"
#include "features/rank/OtherInfoData.h"
#include "features/rank/RankData.h"
#include "msgarena.pb.h"
#include "msgrank.pb.h"
#include "player/GameRole.h"

namespace plorx {
namespace {

using Form = PlayerInfoView::Form;

const MsgAnsRank& ranks() { return RankData::getInstance().getAnsMsg(); }
const MsgAnsArena& arena() { return ArenaData::getInstance().getMsgAns(); }

// The option is a template argument because the table holds plain function pointers, which cannot
// carry a captured value.
template <RankData::Opt opt>
void askFor(const Reply& reply) {
  RankData::getInstance().sendReq(opt, reply);
}

// The list's order is the ranking.
template <class List, class Value>
std::vector<RankRow> rowsOf(const List& list, RankType type, Value value) {
  std::vector<RankRow> rows;
  for (const auto& unit : list) {
    RankRow& row = rows.emplace_back();
    // The row is already in the vector, so its size is 1 for the first one. Both numbers therefore
    // count from 1, and unitOf takes the 1 off again.
    row.rank = row.index = static_cast<int>(rows.size());
    row.ranktype = type;
    // The value is a pointer to a getter, which lets one loop read the fighting power, the stars
    // or a guild's power.
    row.rankVal = (unit.*value)();
    row.headId = unit.head();
    row.lvl = unit.level();
    row.gid = unit.gid();
    // A guild's row has the guild as its name and a player's nick name in place of the sign;
    // vipLvl and title keep their defaults. The choice falls at compile time, so each branch has
    // to fit only its own message types.
    if constexpr (std::is_same_v<typename List::value_type, MsgFairyauFightUnit>) {
      row.name = unit.fairyau_name();
      row.sign = unit.nick_name();
    } else {
      row.name = unit.nick_name();
      row.sign = unit.sign_word();
      row.vipLvl = unit.vip_level();
      row.title = unit.title();
    }
  }
  return rows;
}

// An empty one when a late answer has shortened the list.
template <class List>
const auto& unitOf(const List& list, const RankRow& row) {
  // With three units, index 3 reads element 2 and index 4 gets the default instance. That one
  // lives as long as the program, so returning a reference to it is valid.
  return row.index <= list.size() ? list[row.index - 1] : List::value_type::default_instance();
}

// Leaves the team and the record time unset; the callers add what their form shows.
template <class Unit>
PlayerInfoView::Data playerOf(const Unit& unit, Form form) {
  return {.headId = unit.head(),
          .vip = unit.vip_level(),
          .nickName = unit.nick_name(),
          .xmName = unit.fairyau_name(),
          .title = unit.title(),
          .form = form};
}

PlayerInfoView::Data powerDetails(const RankRow& row) {
  const MsgFightUnit& unit = unitOf(ranks().fight_rank().fight_list(), row);
  PlayerInfoView::Data data = playerOf(unit, Form::BestTeam);
  // The team came with the ranking itself, which is why this board asks for none before the
  // details open.
  data.history_team = PlayerInfoView::teamOf(unit.history_team());
  return data;
}

PlayerInfoView::Data starDetails(const RankRow& row) {
  const MsgStarUnit& unit = unitOf(ranks().star_rank().star_list(), row);
  PlayerInfoView::Data data = playerOf(unit, Form::RecordTime);
  data.recordTime = unit.update_time();
  return data;
}

PlayerInfoView::Data guildDetails(const RankRow& row) {
  const MsgFairyauFightUnit& unit = unitOf(ranks().fairyau_fight_rank().fight_list(), row);
  PlayerInfoView::Data data{.headId = unit.head(),
                            .xmName = unit.fairyau_name(),
                            .form = Form::Guild,
                            .notice = unit.sign_word()};
  // A number that was not sent keeps the default of the view's data, not that of the message.
  if (unit.has_member_num()) data.members = unit.member_num();
  if (unit.has_member_limit()) data.memberLimit = unit.member_limit();
  return data;
}

RankBoard::Own self(int place, int value) { return {place, GameRole::getRole().nickName, value}; }

// The scene picks an entry by its tab's position, so the order must match its buttons, and a
// further entry needs a further button. An entry with a team has it requested on a tap;
// std::nullopt opens the details at once from the held list.
constexpr RankBoard kBoards[] = {
    {RankType::JingJIChang, "txt_rankview_wjxx", "txt_rankview_fszl", "txt_rankview_fszl",
     [](const Reply& reply) {
       // The arena's ranking comes from ArenaData, and its details come from OtherInfoData instead
       // of the tapped row.
       ArenaData::getInstance().reqArena(ArenaData::GET_ARENA_RANK, reply);
     },
     [] { return rowsOf(arena().rank_list(), RankType::JingJIChang, &MsgArenaRank::fighting); },
     [] { return self(GameRole::getRole().rank_no, arena().arena_info().fighting()); },
     CommonDefenseInfo::ARENA,
     [](const RankRow&) { return OtherInfoData::getInstance().playerInfo(); }},

    {RankType::ZhanLi, "txt_rankview_wjxx", "txt_rankview_zgzl", "txt_rankview_zgzl",
     askFor<RankData::POWER>,
     [] {
       return rowsOf(ranks().fight_rank().fight_list(), RankType::ZhanLi, &MsgFightUnit::fighting);
     },
     [] { return self(ranks().fight_rank().my_order(), ranks().fight_rank().my_fighting()); },
     std::nullopt, powerDetails},

    {RankType::JuQing, "txt_rankview_wjxx", "txt_rankview_zxs", "txt_rankview_jqxs",
     askFor<RankData::STARS>,
     [] { return rowsOf(ranks().star_rank().star_list(), RankType::JuQing, &MsgStarUnit::star); },
     [] { return self(ranks().star_rank().my_order(), ranks().star_rank().my_star()); },
     CommonDefenseInfo::LEVEL, starDetails},

    {RankType::XianMengZhanLi, "txt_rankview_xmxx", "txt_rankview_xmzzl", "txt_rankview_xmzzl",
     askFor<RankData::GUILD_POWER>,
     [] {
       return rowsOf(ranks().fairyau_fight_rank().fight_list(), RankType::XianMengZhanLi,
                     &MsgFairyauFightUnit::fight);
     },
     [] {
       // Here the own line names the player's guild, so self, which takes the role's nick name,
       // does not fit.
       const MsgFairyauFightRank& guilds = ranks().fairyau_fight_rank();
       return RankBoard::Own{guilds.my_order(), guilds.my_fairyau_name(), guilds.my_fight()};
     },
     std::nullopt, guildDetails},
};

}  // namespace

std::span<const RankBoard> rankBoards() { return kBoards; }

}  // namespace plorx
