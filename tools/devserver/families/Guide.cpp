/*
 * Remembers which guides and tips the player has finished and hands out what they give. Forced
 * guides and tips come from two tables, and the record of both lies in the stored guide answer,
 * reached through infoOf. A request marks its guide, awards the prize the first time, and ends in
 * tell, which sends the whole record with the awards of the next unclaimed tip. Orders and the
 * veteran skip guides by writing to the same record, and beginAt rebuilds it up to a chosen guide.
 */
#include "devserver/families/Guide.h"

#include "cardmaker/CardMaker.h"
#include "devserver/families/Orders.h"
#include "devserver/Family.h"
#include "devserver/World.h"
#include "msgguide.pb.h"
#include "player/guide/GuideIds.h"
#include "tables/columns/System.h"
#include "tables/columns/Treasures.h"
#include "tables/ModuleTable.h"

namespace plorx::devserver {
namespace {

enum Opt { kInfo = 1, kFinishForced, kTeams, kFinishTip, kClaimTip };
// A tip's status is 0 once it is done and 1 once its awards are claimed.
constexpr int kClaimed = 1;
constexpr int kNoSuchGuide = errorcodes::RET_SYS_GM_PAPA;

// Every change goes through this reference, and tell copies the record from it.
MsgGuideInfo& infoOf(Visit& visit) { return *visit.state<MsgAnsGuide>().mutable_guide_info(); }
const QKCSVFile& forcedGuides(Visit& visit) { return visit.tables().getGuideMainConfCSVFile(); }
const QKCSVFile& tips(Visit& visit) { return visit.tables().getGuidePromptConfCSVFile(); }

int levelOfTip(Visit& visit, int tip) {
  return getModuleOpenLevel(visit.tables().getUINumCSVFile(), tip);
}

bool isFinished(Visit& visit, int guide) { return contains(infoOf(visit).guide_id(), guide); }

// False when it was finished before.
bool markFinished(Visit& visit, int guide) {
  // The false here is what keeps a prize from being given twice.
  if (isFinished(visit, guide)) return false;
  infoOf(visit).add_guide_id(guide);
  return true;
}

MsgPromptUnit& markDone(Visit& visit, int tip) {
  auto& done = *infoOf(visit).mutable_prompt_list();
  // A known tip comes back as it is, so finishing one again does not undo its claim.
  if (MsgPromptUnit* known = findIn(done, &MsgPromptUnit::id, tip)) return *known;
  MsgPromptUnit& added = *done.Add();
  added.set_id(tip);
  added.set_status(0);
  return added;
}

// --- prizes ---

Items prizeOf(Visit& visit, int guide) {
  // Read ahead for the cases that share the column; the silver and gold prize does not use it.
  const int item = forcedGuides(visit).getRowDataByKey(guide).whole(ForceGuide_item_id_1);
  switch (guide) {
    case ForceType_obtainGold:
      return {{kSilver, 10'000}, {kGold, 300}};
    case ForceType_obtainJiangZiYa:
      return {{item, 1}};
    case ForceType_ObtainJingPo:
      // The amount comes from the row of ForceType_activeCard, so a change of that guide's number
      // changes this prize with it.
      return {{item, forcedGuides(visit)
                         .getRowDataByKey(ForceType_activeCard)
                         .whole(ForceGuide_trigger_soul_num)}};
    case ForceType_fabaosuipian:
      return {{item, visit.tables()
                         .getFaBaoBiaoCSVFile()
                         .getRowDataByKey(GUIDETRUMP_ID)
                         .whole(MKB_JiHuoShuLiang)}};
    // Most guides give nothing; answerGuide then awards an empty list.
    default:
      return {};
  }
}

// The two rows of a tip's popup. They grow with the level at which it opens.
Items firstAward(Visit& visit, int tip) {
  constexpr int kRune = 37001;        // a later guide casts one
  constexpr int kSweepToken = 22010;  // the next tip is about the sweep
  if (tip == tipGuideId_fulucelue) return {{kRune, 5}, {kGold, 20}};
  if (tip == tipGuideId_qianghua) return {{kSweepToken, 5}, {kGold, 20}};
  // The division drops the units first: level 27 gives 20 + 20, so 40 gold.
  return {{kGold, 20 + levelOfTip(visit, tip) / 10 * 10}};
}

Items secondAward(Visit& visit, int tip) {
  constexpr int kSmallPotion = 22001;
  // A tip without a positive level counts as level 1, so the silver is at least 500.
  const int level = std::max(1, levelOfTip(visit, tip));
  // The potion's id goes up by one at level 15 and again at 30, then no further: level 20 gives
  // 10,000 silver and two of 22002.
  return {{kSilver, 500 * level}, {kSmallPotion + std::min(level / 15, 2), 2}};
}

// --- answers ---

void tell(Visit& visit, MsgAnsGuide& answer) {
  *answer.mutable_guide_info() = infoOf(visit);
  // The first tip in table order that is not claimed is the next one, also if it is already done.
  // When all are claimed, both award fields stay empty.
  for (const Row& row : rowsOf(tips(visit))) {
    const int tip = row.whole(Prompt_id);
    const MsgPromptUnit* done = findIn(infoOf(visit).prompt_list(), &MsgPromptUnit::id, tip);
    if (done && done->status() == kClaimed) continue;
    visit.show(firstAward(visit, tip), answer.mutable_next_item());
    visit.show(secondAward(visit, tip), answer.mutable_next_aux_item());
    return;
  }
}

void answerGuide(Visit& visit, const MsgReqGuide& request, MsgAnsGuide& answer) {
  const int guide = request.guide_id();
  if (request.opt() == kFinishForced) {
    // Checked before marking, so an unknown id never gets into the record.
    need(bool(forcedGuides(visit).getRowDataByKey(guide)), kNoSuchGuide);
    // Finishing a guide again is no error: it brings no prize, but the usual answer.
    if (markFinished(visit, guide)) visit.award(prizeOf(visit, guide), answer.mutable_gain_item());
  } else if (request.opt() != kInfo) {
    need(bool(tips(visit).getRowDataByKey(guide)), kNoSuchGuide);
    // A claim marks the tip done as well, so it needs no kFinishTip before it.
    MsgPromptUnit& tip = markDone(visit, guide);
    if (request.opt() == kClaimTip && tip.status() != kClaimed) {
      // Set along with the awards, so a repeated claim gives nothing more.
      tip.set_status(kClaimed);
      visit.award(firstAward(visit, guide), answer.mutable_gain_item());
      visit.award(secondAward(visit, guide), answer.mutable_gain_item());
    }
  }
  // The next guide may begin only when the client has what this one gave.
  for (const Push push : {Push::bag, Push::treasures, Push::cards}) visit.pushFirst(push);
  tell(visit, answer);
}

void answerTeams(Visit& visit, const MsgReqGuide&, MsgAnsGuide& answer) {
  std::vector<MsgCommTeam> heroes;
  // The heroes are built round by round, while the enemies come as one list; the summons need
  // both, so they are worked out last.
  for (int round = 0; round < kOpeningRounds; ++round) {
    heroes.push_back(openingHeroes(visit.tables(), round));
  }
  const std::vector<MsgCommTeam> enemies = openingEnemies(visit.tables());
  answer.mutable_friend_team()->Assign(heroes.begin(), heroes.end());
  answer.mutable_enemy_team()->Assign(enemies.begin(), enemies.end());
  *answer.mutable_summon_card() = summonsOf(visit.tables(), heroes, enemies);
  tell(visit, answer);
}

void tellUnasked(Visit& visit, Opt opt) {
  MsgAnsGuide answer;
  // There is no request here from which the opt could come, so it is set by hand.
  answer.set_opt(opt);
  tell(visit, answer);
  visit.also(msgType_Guide, answer);
}

// --- orders ---

void finishForcedGuides(Visit& visit) {
  // Marks only, without prizes: the results of markFinished are not looked at.
  for (const Row& row : rowsOf(forcedGuides(visit))) markFinished(visit, row.whole(ForceGuide_id));
}

void finishAllGuides(Visit& visit) {
  finishForcedGuides(visit);
  for (const Row& row : rowsOf(tips(visit))) {
    // Marked as claimed and not just done, so tell has no next tip to offer.
    markDone(visit, row.whole(Prompt_id)).set_status(kClaimed);
  }
}

// What a player has for having played a guide, be it its prize or not.
Items gainOf(Visit& visit, const Row& guide) {
  switch (const int id = guide.whole(ForceGuide_id)) {
    // For this and the three guides below prizeOf has nothing; their gain is read from the guide's
    // row or is the treasure itself.
    case ForceType_BonusGold:
    case ForceType_BonusXianYu:
      return {{guide.whole(ForceGuide_item_id_1), 1}};
    case ForceType_activeCard:
      return {{guide.whole(ForceGuide_trigger_card_id), 1}};
    case ForceType_trumpgrow:
      return {{GUIDETRUMP_ID, 1}};
    default:
      return prizeOf(visit, id);
  }
}

// As if he had played up to this guide: its level, and what those before it gave.
void beginAt(Visit& visit, Rules::Arguments arguments) {
  const int target = arguments[0];
  // A target belongs to one table or the other, and isTipGuide decides which.
  const Row row = (isTipGuide(target) ? tips(visit) : forcedGuides(visit)).getRowDataByKey(target);
  need(bool(row), kNoSuchGuide);
  const int level =
      isTipGuide(target) ? levelOfTip(visit, target) : row.whole(ForceGuide_trigger_teamlevel);
  constexpr int kSetLevel = 6;
  // The level is only ever raised; a player already above it keeps his own.
  if (visit.role().team_level() < level) carryOutOrder(visit, kSetLevel, std::to_string(level));

  // Cleared first, so the order can also lead back to a guide finished long ago.
  infoOf(visit).Clear();
  for (const Row& guide : rowsOf(forcedGuides(visit))) {
    // A tip as target matches no forced guide, so then all of them are finished and their gains
    // given.
    if (guide.whole(ForceGuide_id) == target) break;
    markFinished(visit, guide.whole(ForceGuide_id));
    visit.give(gainOf(visit, guide));
  }
  for (const Row& earlier : rowsOf(tips(visit))) {
    const int tip = earlier.whole(Prompt_id);
    // One forced guide is about claiming the tip of its own level.
    const int reached = target == ForceType_guidePrize ? level - 1 : level;
    // For a forced guide the loop ends at the first tip above the level, so it counts on rows
    // sorted by level. If ForceType_guidePrize starts at level 10, reached is 9 and the tip of
    // level 10 stays to be claimed.
    if (isTipGuide(target) ? tip == target : levelOfTip(visit, tip) > reached) break;
    markDone(visit, tip).set_status(kClaimed);
    visit.give(firstAward(visit, tip));
  }
  tellUnasked(visit, kInfo);  // only with that one does the client take back what was finished
}

}  // namespace

int currentGuide(Visit& visit) {
  for (const Row& row : rowsOf(forcedGuides(visit))) {
    if (isFinished(visit, row.whole(ForceGuide_id))) continue;
    const bool reached = visit.role().team_level() >= row.whole(ForceGuide_trigger_teamlevel);
    // The first unfinished guide decides alone: if its level is not reached, the result is 0,
    // whatever comes after it.
    return reached ? row.whole(ForceGuide_id) : 0;
  }
  return 0;
}

void finishGuide(Visit& visit, int guide) {
  // No prize is given on this way; a rule that ends a guide itself must see to that.
  markFinished(visit, guide);
  tellGuides(visit);
}

void tellGuides(Visit& visit) { tellUnasked(visit, kFinishForced); }

void addGuide(Rules& rules) {
  rules.answer(msgType_Guide, {kInfo, kFinishForced, kFinishTip, kClaimTip}, answerGuide);
  rules.answer(msgType_Guide, {kTeams}, answerTeams);
  rules.on<NewRole>([](Visit& visit) {
    // Other new roles start with an empty record.
    if (visit.world.skipsTutorial()) finishAllGuides(visit);
  });
  rules.on<VeteranOwns>(finishAllGuides);
  // The login's switch sends it before the data are asked for, so no guide answer may follow.
  rules.order(36, {"   完成全部引导和提示", 0, [](Visit& visit, auto) { finishAllGuides(visit); }});
  rules.order(38, {"   跳过新手引导", 0, [](Visit& visit, auto) {
                     finishForcedGuides(visit);
                     // Given in the midst of play, this order must tell the client at once, unlike
                     // the one above.
                     tellGuides(visit);
                   }});
  rules.order(msgType_Guide, {"引导或提示    完成它之前的引导，从它开始", 1, beginAt});
}

}  // namespace plorx::devserver
