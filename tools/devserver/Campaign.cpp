/*
 * Answers the campaign and formation requests out of state kept with the player. The first
 * campaign request builds both stage maps from the tables. Every campaign request is then turned
 * into an operation and a stage kind; a request for an operation is checked against the stored
 * chapter and section, changes them in place, and is answered with a copy of that chapter. Enemies
 * and drops are added to such copies alone, so the stored state stays small. A refusal is reported
 * through visit.code and returns before anything is paid or given.
 */
#include <algorithm>

#include "cardmaker/CardMaker.h"
#include "devserver/Answers.h"
#include "devserver/Families.h"
#include "devserver/Player.h"
#include "devserver/Purse.h"
#include "devserver/World.h"
#include "msgcard.pb.h"
#include "msginstance.pb.h"
#include "msgmatrix.pb.h"
#include "msgteamlevel.pb.h"
#include "net/MsgType.h"
#include "runtime/ErrorCodes.h"
#include "tables/columns/Stages.h"
#include "tables/StageMaps.h"

namespace plorx::devserver {
namespace {

// The order counts. std::max on these values can raise a section's status but never lower it, so a
// lost fight leaves a cleared stage cleared. New sections get no status at all and rely on locked
// being what an unset field reads as.
enum Status { locked, fresh, entered, cleared };
enum BoxFlag { notEarned, claimable, claimed };
constexpr int kTimes = 10, kTimesPrice = 50, kTimesSold = 3;
constexpr int kStarSteps = 15;  // a chapter's boxes open at 15, 30 and 45 stars

// The operations come in two rows, for the story and for the elite stages.
struct Operation {
  enum Kind { none, check, result, sweep, buyTimes, claimBox } kind = none;
  StageKind stages = plot_normal;
};

// Any opt without a case gives the default Operation of kind none, which answerInstance takes as a
// request for both whole maps.
Operation operationOf(int opt) {
  switch (opt) {
    case 2:
      return {Operation::check, plot_normal};
    case 3:
      return {Operation::result, plot_normal};
    case 4:
      return {Operation::sweep, plot_normal};
    case 5:
      return {Operation::buyTimes, plot_normal};
    case 10:
      return {Operation::claimBox, plot_normal};
    case 6:
      return {Operation::check, plot_elite};
    case 7:
      return {Operation::result, plot_elite};
    // Buying comes before sweeping here, the reverse of 4 and 5 in the story row, so no fixed
    // offset leads from one row to the other.
    case 8:
      return {Operation::buyTimes, plot_elite};
    case 9:
      return {Operation::sweep, plot_elite};
    case 11:
      return {Operation::claimBox, plot_elite};
    default:
      return {};
  }
}

// The mutable accessors create the part when it is absent. Calling this for the story stages is
// therefore what makes has_chapter_info() true for good.
MsgChapterInfo& chaptersOf(MsgAnsInstance& campaign, StageKind kind) {
  return kind == plot_elite ? *campaign.mutable_elite_info() : *campaign.mutable_chapter_info();
}

// Builds the chapters as a new player finds them: no box earned and every section locked, until
// openNext is called on the result.
void addChapters(const StageMaps& stages, StageKind kind, MsgChapterInfo& info) {
  for (const auto& [id, sections] : stages.getChapterConfigMap(kind)) {
    MsgChapterUnit& chapter = *info.add_chapter_list();
    chapter.set_chapter_id(id);
    for (int box = 1; box <= 3; ++box) {
      MsgChapterAward& award = *chapter.add_award_info();
      award.set_star_count(box * kStarSteps);
      award.set_award_flag(notEarned);
      // Box 1 holds 50 of item 18, box 2 holds 100 and box 3 holds 150.
      MsgItemUnit& gold = *award.add_award_list();
      gold.set_item_id(18);
      gold.set_item_num(box * 50);
    }
    for (const int section : sections) {
      MsgSectionUnit& unit = *chapter.add_section_list();
      unit.set_id(section);
      // What is left and its limit start out equal. Later code reads the limit and the price from
      // the section and not from the constants.
      unit.set_less_times(kTimes);
      unit.set_times_limit(kTimes);
      unit.set_consume_gold(kTimesPrice);
      unit.set_less_buy_times(kTimesSold);
      unit.set_buy_times_limit(kTimesSold);
    }
  }
}

// The first locked stage after all that are open becomes fresh.
void openNext(MsgChapterInfo& chapters) {
  // Walks in stored order and returns at the first section that is not cleared, so one call
  // changes one section at most, and a repeated call changes nothing more.
  for (MsgChapterUnit& chapter : *chapters.mutable_chapter_list()) {
    if (chapter.chapter_id() == 0) continue;  // the prologue
    for (MsgSectionUnit& section : *chapter.mutable_section_list()) {
      if (section.status() == cleared) continue;
      // A locked section, 0, becomes fresh, 1. One already entered, 2, stays as it is.
      section.set_status(std::max<int>(section.status(), fresh));
      return;
    }
  }
}

// Enemies and drops, which the player's file need not hold.
void describeStage(GameTables& tables, const Row& row, MsgSectionUnit& section) {
  // Each entry is the first of ten neighbouring columns that hold one wave, so the loop below
  // depends on the table keeping them side by side.
  constexpr int kWaves[] = {CHAPTER_CC1GuaiWu1Id, CHAPTER_CC2GuaiWu1Id, CHAPTER_CC3GuaiWu1Id};
  // At least 1, because makeCard adds growth for level - 1 levels and would subtract some below
  // that.
  const int level = std::max(1, static_cast<int>(row.number(CHAPTER_ZhanChangDengJi, 1)));
  for (const int first : kWaves) {
    MsgCommTeam team;
    for (int column = first; column < first + 10; ++column) {
      const auto unit = static_cast<int>(row.number(column, 0));
      if (unit > 0) *team.add_card_list() = makeCard(tables, unit, level);
    }
    // A wave without units is left out, so monster_list may hold fewer than three teams.
    if (team.card_list_size() > 0) *section.add_monster_list() = std::move(team);
  }
  for (int column = CHAPTER_WuPin1Id; column <= CHAPTER_WuPin10Id; ++column) {
    const auto item = static_cast<int>(row.number(column, 0));
    if (item <= 0) continue;
    MsgItemUnit& drop = *section.add_item_list();
    drop.set_item_id(item);
    drop.set_item_num(1);
  }
  // A stage of level 12 brings 1200. winOnce pays out this same number.
  section.set_total_silver(100 * level);
}

// Meant for an answer and not for the stored state: describeStage appends, so a second run over
// the same message would list every enemy and drop twice.
void describeOpenStages(Visit& visit, StageKind kind, MsgChapterInfo& chapters) {
  for (MsgChapterUnit& chapter : *chapters.mutable_chapter_list()) {
    for (MsgSectionUnit& section : *chapter.mutable_section_list()) {
      const auto row = visit.world.stages().getLevelConfigByID(section.id(), kind);
      if (row && section.status() != locked) {
        describeStage(visit.world.tables(), *row, section);
      }
    }
  }
}

// Adds up the best scores of the chapter. With 31 stars the boxes at 15 and 30 become claimable
// and the one at 45 does not. Only boxes not yet earned are touched, so a claimed one cannot open
// again.
void earnBoxes(MsgChapterUnit& chapter) {
  int stars = 0;
  for (const MsgSectionUnit& section : chapter.section_list()) stars += section.score();
  for (MsgChapterAward& box : *chapter.mutable_award_info()) {
    if (box.award_flag() == notEarned && stars >= box.star_count()) box.set_award_flag(claimable);
  }
}

void gainExperience(MsgRoleInfo& role, int experience) {
  role.set_now_story(role.now_story() + experience);
  // One gain may bring several levels. At level 3 with 250 of 300, a gain of 500 makes 750: 300 go
  // for level 4, which asks for 400, and those leave 50 at level 5. The old threshold has to be
  // subtracted before the new one replaces it.
  while (role.now_story() >= role.level_story()) {
    role.set_now_story(role.now_story() - role.level_story());
    role.set_team_level(role.team_level() + 1);
    role.set_level_story(100 * role.team_level());
  }
}

// What one won fight costs and brings.
void winOnce(Visit& visit, const Row& row, MsgSectionUnit& section) {
  MsgRoleInfo& role = visit.player->role;
  const auto vitality = static_cast<int>(row.number(CHAPTER_XiaoHaoTiLi, 0));
  // Too little vitality does not stop the fight here; what is left just ends at 0. The same goes
  // for the attempts below.
  role.set_vitality(std::max(0, role.vitality() - vitality));
  section.set_less_times(std::max(0, section.less_times() - 1));
  gainExperience(role, static_cast<int>(row.number(CHAPTER_BiaoZhunJingYan, 0)));
  // A scratch message, filled by the same function that describes the stage to the client, so that
  // what is paid matches what was shown.
  MsgSectionUnit gains;
  describeStage(visit.world.tables(), row, gains);
  role.set_silver(role.silver() + gains.total_silver());
  for (const MsgItemUnit& item : gains.item_list()) give(visit, item.item_id(), item.item_num());
}

void finishFight(Visit& visit, const MsgReqInstance& request, const Row& row, StageKind kind,
                 MsgChapterUnit& chapter, MsgSectionUnit& section) {
  // Any result but 1 counts as not won. It costs neither vitality nor an attempt and only marks
  // the stage as entered.
  if (request.section_info().fight_result() != 1) {
    section.set_status(std::max<int>(section.status(), entered));
    return;
  }
  winOnce(visit, row, section);
  // Status and score must be set before the next calls: openNext would otherwise stop at this very
  // section, and earnBoxes would miss the new stars.
  section.set_status(cleared);
  // The best score stays, so a poorer win takes no stars away.
  section.set_score(std::max(section.score(), request.section_info().star_count()));
  earnBoxes(chapter);
  openNext(chaptersOf(visit.player->state<MsgAnsInstance>(msgType_Instance), kind));
  // The client waits for all three before it shows the victory.
  visit.also(msgType_TeamLevel, teamLevelOf(*visit.player));
  MsgAnsCard cards;
  // A copy, so that the gid and opt set for the push do not end up in the stored cards.
  cards.CopyFrom(visit.player->state<MsgAnsCard>(msgType_Card));
  cards.set_gid(visit.player->gid);
  cards.set_opt(2);
  visit.also(msgType_Card, cards);
  pushRole(visit);
}

// Fights a cleared stage without a battle. On a refusal `answered` stays empty, and by its missing
// id answerInstance sees that nothing was swept.
void sweep(Visit& visit, const Row& row, MsgSectionUnit& section, MsgSectionUnit& answered) {
  if (section.status() != cleared || section.less_times() == 0) {
    visit.code = errorcodes::ERROR_REQ_OPT_TIMES_FULL;
    return;
  }
  winOnce(visit, row, section);
  // Copied after winOnce so that the client sees the lowered number of attempts. The description
  // then goes into the copy only.
  answered.CopyFrom(section);
  describeStage(visit.world.tables(), row, answered);
  answered.set_story(static_cast<int>(row.number(CHAPTER_BiaoZhunJingYan, 0)));
  pushRole(visit);
}

void buyTimes(Visit& visit, MsgSectionUnit& section) {
  if (section.less_buy_times() == 0) {
    visit.code = errorcodes::ERROR_REQ_OPT_TIMES_FULL;
  } else if (payGold(visit, section.consume_gold())) {
    // Refills and does not add: with 4 attempts left out of 10, the player has 10 afterwards and
    // not 14.
    section.set_less_times(section.times_limit());
    section.set_less_buy_times(section.less_buy_times() - 1);
    pushRole(visit);
  }
}

void claimBox(Visit& visit, int index, MsgChapterUnit& chapter) {
  // The index counts from 1. The range is tested first, since the flag is read from the list at
  // index - 1.
  if (index < 1 || index > chapter.award_info_size() ||
      chapter.award_info(index - 1).award_flag() != claimable) {
    visit.code = errorcodes::RET_INVALID_PARAM;
    return;
  }
  MsgChapterAward& box = *chapter.mutable_award_info(index - 1);
  // Once marked, a second claim of the same box fails the test above.
  box.set_award_flag(claimed);
  for (const MsgItemUnit& item : box.award_list()) give(visit, item.item_id(), item.item_num());
  pushRole(visit);
}

void answerInstance(Visit& visit, const MsgReqInstance& request, MsgAnsInstance& answer) {
  MsgAnsInstance& campaign = visit.player->state<MsgAnsInstance>(msgType_Instance);
  // The presence of the story map tells that the campaign has been built; this block runs once for
  // each player.
  if (!campaign.has_chapter_info()) {
    for (const StageKind kind : {plot_normal, plot_elite}) {
      addChapters(visit.world.stages(), kind, chaptersOf(campaign, kind));
      openNext(chaptersOf(campaign, kind));
    }
    campaign.mutable_section_data()->set_had_data(1);
    campaign.mutable_common_info()->set_swap_gold(1);
  }
  // Takes out maps that the answer may already hold, so that an operation sends back only the
  // chapter it concerns.
  answer.clear_chapter_info();
  answer.clear_elite_info();
  const Operation operation = operationOf(request.opt());
  if (operation.kind == Operation::none) {
    answer.CopyFrom(campaign);
    // After CopyFrom, which replaces the whole message and would wipe out a gid or opt set
    // earlier.
    answer.set_gid(visit.player->gid);
    answer.set_opt(request.opt());
    for (const StageKind kind : {plot_normal, plot_elite}) {
      describeOpenStages(visit, kind, chaptersOf(answer, kind));
    }
    return;
  }

  const bool box = operation.kind == Operation::claimBox;
  // A stage's id holds its chapter: 1203 belongs to chapter 12. When a box is claimed, the same
  // field carries the chapter's id itself.
  const int chapterId = box ? request.section_id() : request.section_id() / 100;
  // A reference into the player's state, so whatever the operations change through it is kept.
  auto& chapters = *chaptersOf(campaign, operation.stages).mutable_chapter_list();
  const auto chapter = std::ranges::find(chapters, chapterId, &MsgChapterUnit::chapter_id);
  if (chapter == chapters.end()) {
    visit.code = errorcodes::ERROR_FIND_CFG_NULL;
    return;
  }
  MsgChapterUnit& answered = *chaptersOf(answer, operation.stages).add_chapter_list();
  if (box) {
    claimBox(visit, request.obj_index(), *chapter);
    // Copied after the claim, and also when it was refused; the chapter then goes out unchanged.
    answered.CopyFrom(*chapter);
    return;
  }
  const auto row = visit.world.stages().getLevelConfigByID(request.section_id(), operation.stages);
  auto& sections = *chapter->mutable_section_list();
  const auto section = std::ranges::find(sections, request.section_id(), &MsgSectionUnit::id);
  // Must come before the switch, which dereferences both row and section.
  if (!row || section == sections.end() || section->status() == locked) {
    visit.code = errorcodes::ERROR_FIND_CFG_NULL;
    return;
  }
  MsgSectionUnit swept;
  switch (operation.kind) {
    case Operation::result:
      finishFight(visit, request, *row, operation.stages, *chapter, *section);
      break;
    case Operation::sweep:
      sweep(visit, *row, *section, swept);
      break;
    case Operation::buyTimes:
      buyTimes(visit, *section);
      break;
    // A check ends up here. It has passed the tests above, changes nothing and gets the chapter
    // with its enemies described.
    default:
      break;
  }
  answered.CopyFrom(*chapter);
  // Only a sweep that went through has set an id. Its described section takes the place of the
  // plain one; the position is the same because `answered` is a copy of the chapter.
  if (swept.id() != 0) {
    *answered.mutable_section_list(static_cast<int>(section - sections.begin())) = swept;
  } else {
    describeOpenStages(visit, operation.stages, chaptersOf(answer, operation.stages));
  }
}

// Stores a new formation. Any other opt is passed over, and nothing is written into the answer
// here.
void answerMatrix(Visit& visit, const MsgReqMatrix& request, MsgAnsMatrix&) {
  enum { SETTING_TEAM_INFO = 2 };
  if (request.opt() != SETTING_TEAM_INFO) return;
  MsgAnsMatrix& teams = visit.player->state<MsgAnsMatrix>(msgType_Matrix);
  MsgMatrixInfo& saved = *teams.mutable_matrix_info();
  *saved.mutable_matrix_list() = request.matrix_list();
  saved.set_trump_id(request.trump_id());
  saved.set_charm_id(request.charm_id());
  auto& cards = *teams.mutable_team_info()->mutable_instance_attack();
  // Without this the cards of the former team would stay in front of the new ones.
  cards.Clear();
  for (const MsgMatrixUnit& unit : request.matrix_list()) cards.Add(unit.card_id());
}

}  // namespace

// The one way in from outside, as all the handlers above have internal linkage.
void addCampaignAnswers(Answers& answers) {
  answers.on<MsgReqInstance, MsgAnsInstance>(msgType_Instance, answerInstance);
  answers.on<MsgReqMatrix, MsgAnsMatrix>(msgType_Matrix, answerMatrix);
}

}  // namespace plorx::devserver
