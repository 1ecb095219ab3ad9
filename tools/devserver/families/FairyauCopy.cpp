// The guild's dungeon. Of a chapter is kept how many stages are cleared, and the health of the
// enemies of the next one once they are hurt.
#include <numeric>

#include "cardmaker/CardMaker.h"
#include "devserver/families/Castles.h"
#include "devserver/families/Fairyau.h"
#include "devserver/families/FairyauSpoils.h"
#include "devserver/families/Runes.h"
#include "devserver/families/Teams.h"
#include "devserver/Family.h"
#include "devserver/World.h"
#include "msginstance.pb.h"
#include "tables/Attributes.h"
#include "tables/columns/Fairyau.h"
#include "tables/StageMaps.h"

namespace plorx::devserver {
namespace {

// Keeps the player's copy of the guild's dungeon and lets him, the other members and a veteran's
// prepared past fight in it. Each of them takes the open stage from nextStage, lowers the health
// of its enemies and hands it to store, which keeps the wounds or moves the chapter on and passes
// the drops to the spoils. A player's fight takes two requests: kFight marks the stage and kResult
// is accepted only for that mark. After any operation the answer tells all chapters again.
enum Opt { kInfo = 1, kReset, kSetTeam, kCheck, kFight, kResult };
enum Status { kNotOpen, kOpen, kEnded };
constexpr int kNoChallengeLeft = 501, kClosed = 720, kHeld = 721, kRedDungeon = 6;
constexpr int kStages = 7, kChallenges = 3, kWhole = 1000;
// A whole guild is to wear them down.
constexpr int kToughness = 30;
// Another member is fighting there whenever the player first looks at it.
constexpr int kBusyChapter = 3, kBusySeconds = 75;

std::string nameOf(const char* what, int chapter) {
  return "fairyau.copy." + (what + std::to_string(chapter));
}
// Runs from 0 to kStages; the open stage is the one after this count.
int& cleared(Visit& visit, int chapter) { return visit.number(nameOf("cleared", chapter)); }
// Of the open stage, in thousandths.
int& progress(Visit& visit, int chapter) { return visit.number(nameOf("progress", chapter)); }
// Empty while the open stage is unhurt, otherwise one health for each enemy in the order of the
// stage's cards.
std::vector<int>& wounds(Visit& visit, int chapter) {
  return visit.list(nameOf("health", chapter));
}
int& challengesUsed(Visit& visit) { return visit.today("fairyau.copy.challenges"); }
int challengesADay(Visit& visit) {
  return kChallenges + castleRight(visit, CastleRight::dungeonChallenges);
}
// The part number of the fight that has begun, such as 305 for the fifth stage of chapter 3, or 0
// when none is awaited.
int& stageFought(Visit& visit) { return visit.number("fairyau.copy.fighting"); }
MsgCopyTeam& ownTeam(Visit& visit) { return visit.kept<MsgCopyTeam>("fairyau.copy.team"); }

Row chapterRow(Visit& visit, int chapter) {
  return visit.tables().getFairyauChapterCSVFile().getRowDataByKey(chapter);
}

int resetPrice(Visit& visit, int chapter) {
  const bool free = castleRight(visit, CastleRight::dungeonForFree) > 0;
  return free ? 0 : chapterRow(visit, chapter).whole(FCHAPTER_RESET_CONSUME);
}

// The guild's level decides how many chapters are open, counted from the first.
int openChapters(Visit& visit) {
  const int level = ownGuild(visit).fairyau_unit().level();
  return visit.tables().getFairyauLevelCSVFile().getRowDataByKey(level).whole(FLEVEL_FAIRYAU_GOID);
}

// The stage of a chapter that is being fought over.
struct Stage {
  int chapter;
  MsgCommTeam enemies;  // all that it begins with
  // Parallel to the cards of enemies. The fallen stay in it with 0, so that an index keeps its
  // meaning through the whole stage.
  std::vector<int> health;
  int fullHealth = 0;
  Items drops;

  int healthLeft() const { return std::accumulate(health.begin(), health.end(), 0); }
};

Stage nextStage(Visit& visit, int chapter) {
  // Chapter 3 with four stages cleared gives 305. Callers make sure first that the chapter has not
  // ended, since the count would otherwise lead past its last stage.
  const int id = chapter * 100 + cleared(visit, chapter) + 1;
  const std::optional<Row> row = visit.world.stages().getLevelConfigByID(id, plot_fairyau);
  need(row.has_value(), errorcodes::ERROR_FIND_CFG_NULL);
  MsgSectionUnit section;
  describeStage(visit.tables(), *row, section);

  Stage stage{chapter, section.monster_list(0)};
  for (MsgCardUnit& enemy : *stage.enemies.mutable_card_list()) {
    MsgAttrUnit& health = *findIn(*enemy.mutable_attr_list()->mutable_key_value(),
                                  &MsgAttrUnit::attr_key, ENM_ATTR_HP);
    // The raised health is written back into the card too, so the enemies sent to the player agree
    // with what is counted here.
    health.set_attr_value(health.attr_value() * kToughness);
    stage.health.push_back(health.attr_value());
  }
  // Has to be summed before the wounds are put in, because progress and shares are measured
  // against the unhurt stage.
  stage.fullHealth = stage.healthLeft();
  // Without wounds the sizes differ and the stage stays at full health.
  if (wounds(visit, chapter).size() == stage.health.size()) stage.health = wounds(visit, chapter);
  for (const MsgItemUnit& drop : section.item_list()) {
    stage.drops.push_back({drop.item_id(), drop.item_num()});
  }
  return stage;
}

// True when that has cleared it.
bool store(Visit& visit, const Stage& stage) {
  const int left = stage.healthLeft();
  // In 64 bits, as the product with kWhole can outgrow an int: 2,500,000 lost of 10,000,000 gives
  // 250 thousandths.
  const int64_t lost = stage.fullHealth - left;
  // A cleared stage must leave no wounds behind, or nextStage would lay them on the following
  // stage if that has as many enemies.
  wounds(visit, stage.chapter) = left > 0 ? stage.health : std::vector<int>{};
  progress(visit, stage.chapter) =
      left > 0 ? static_cast<int>(lost * kWhole / stage.fullHealth) : 0;
  if (left > 0) return false;
  ++cleared(visit, stage.chapter);
  addToSpoils(visit, stage.chapter, stage.drops);
  return true;
}

// Touches neither stock nor queues nor harm; reset drops the harm itself, and what was won before
// stays to be allotted.
void restart(Visit& visit, int chapter) {
  cleared(visit, chapter) = progress(visit, chapter) = 0;
  wounds(visit, chapter).clear();
}

void needOpenStage(Visit& visit, const MsgReqFairyauCopy& request) {
  const int chapter = request.chapter();
  need(chapter >= 1 && chapter <= openChapters(visit), kClosed);
  const int next = cleared(visit, chapter) + 1;
  // Only the very next stage passes. With four cleared in chapter 3 that is 305, so a request for
  // a stage that has been cleared in the meantime is refused.
  need(next <= kStages && request.part() == chapter * 100 + next, kClosed);
}

// Seconds until the chapter is free, or 0 when nobody is in the way. In a guild of one there is no
// other member to hold it.
int heldFor(Visit& visit, int chapter) {
  if (chapter != kBusyChapter || ownGuild(visit).fairyau_unit().now_num() == 1) return 0;
  int& firstLook = visit.today("fairyau.copy.firstLook");
  if (firstLook == 0) firstLook = visit.now;
  // First looked at when the clock reads 1000, it gives 45 at 1030 and 0 from 1075 on. Both kCheck
  // and kFight count as a look.
  return std::clamp(firstLook + kBusySeconds - visit.now, 0, kBusySeconds);
}

// --- the operations ---

void reset(Visit& visit, int chapter) {
  needRight(visit, GuildRight::dungeon);
  // Only an ended chapter can be started over. It needs no test against openChapters, as its
  // stages were cleared while it was open.
  need(chapter >= 1 && chapter <= kDungeonChapters && cleared(visit, chapter) == kStages, kClosed);
  visit.take(kGuildFunds, resetPrice(visit, chapter));
  restart(visit, chapter);
  forgetHarm(visit, chapter);
  noteInGuild(visit, GuildNews::dungeonOpened, chapterRow(visit, chapter).text(FCHAPTER_NAME));
}

void beginFight(Visit& visit, const MsgReqFairyauCopy& request, MsgAnsFairyauCopy& answer) {
  needOpenStage(visit, request);
  // Asked before the challenge is counted, so that a held chapter costs none.
  need(heldFor(visit, request.chapter()) == 0, kHeld);
  need(challengesUsed(visit)++ < challengesADay(visit), kNoChallengeLeft);
  checkTeam(visit, ownTeam(visit));
  // finishFight demands this mark, and membersFight leaves the stage alone while it stands.
  stageFought(visit) = request.part();
  visit.did(kDungeonFought);

  const Stage stage = nextStage(visit, request.chapter());
  MsgCommTeam& standing = *answer.mutable_monster_team();
  for (int index = 0; index < stage.enemies.card_list_size(); ++index) {
    // The fallen are not sent, yet index below still counts them: if the first of three is dead,
    // the others go out as 1 and 2, and finishFight finds their health by that.
    if (stage.health[index] == 0) continue;
    *standing.add_card_list() = stage.enemies.card_list(index);
    standing.add_rate_list(stage.enemies.rate_list(index));
    MsgMonsterUnit& start = *answer.add_after_team();
    start.set_id(stage.enemies.card_list(index).id());
    start.set_index(index);
    start.set_hp(stage.health[index]);
  }
  *answer.mutable_summon_card_info() =
      summonsOf(visit.tables(), fullTeam(visit, ownTeam(visit)), standing);
  visit.show(stage.drops, answer.mutable_reward_list()->mutable_item_info());
}

// Called only after store has reported a cleared stage, so the news goes out once for each time a
// chapter ends.
void noteIfEnded(Visit& visit, int chapter) {
  if (cleared(visit, chapter) < kStages) return;
  noteInGuild(visit, GuildNews::dungeonCleared, chapterRow(visit, chapter).text(FCHAPTER_NAME));
}

void finishFight(Visit& visit, const MsgReqFairyauCopy& request, MsgAnsFairyauCopy& answer) {
  needOpenStage(visit, request);
  // The exchange uses up the mark, so one begun fight brings one result. A mark of 0 matches no
  // part, since the lowest is 101.
  need(std::exchange(stageFought(visit), 0) == request.part(), kClosed);
  if (request.has_charm_id()) {
    useRunes(visit, request.charm_id().item_id(), request.charm_id().item_num());
  }
  // Built anew from what is stored, which is the state that beginFight sent out.
  Stage stage = nextStage(visit, request.chapter());
  const int before = stage.healthLeft();
  // Enemies that the report leaves out keep the health they had.
  for (const MsgMonsterUnit& enemy : request.monster_team()) {
    if (!enemy.has_id()) continue;  // a summon
    need(enemy.index() >= 0 && enemy.index() < std::ssize(stage.health),
         errorcodes::ERROR_PARAM_VALUE_INVALID);
    int& health = stage.health[enemy.index()];
    // Health can only fall: a report of 500 for an enemy with 300 leaves 300, and a negative one
    // counts as 0.
    health = std::clamp(enemy.hp(), 0, health);
  }
  const int harm = before - stage.healthLeft();
  answer.set_harm_count(harm);
  if (harm > 0) countHarm(visit, stage.chapter, visit.gid(), harm);
  // Percent of the unhurt stage. A quarter of it earns 45 contribution and 4500 silver, and a
  // fight without harm still earns 20 and 2000.
  const int share = static_cast<int>(int64_t{harm} * 100 / stage.fullHealth);
  visit.award({{kContribution, 20 + share}, {kSilver, 2000 + 100 * share}},
              answer.mutable_reward_list()->mutable_item_info());

  // The drops go into the guild's spoils within store; here they are merely shown to the player.
  if (!store(visit, stage)) return;
  visit.show(stage.drops, answer.mutable_mon_list()->mutable_item_info());
  noteIfEnded(visit, stage.chapter);
}

// Each other member fights once a day, as well as a player of his level would, and only in the
// first chapter that has not ended. The stage that the player is fighting waits for his report.
void membersFight(Visit& visit) {
  constexpr int kAmongEquals = 30;  // thousandths of a stage
  if (!hasGuild(visit)) return;
  // Stops at the last open chapter even if that has ended; the loop over the members then returns
  // at once.
  int chapter = 1;
  while (chapter < openChapters(visit) && cleared(visit, chapter) == kStages) ++chapter;
  for (const MsgMemberList& member : guildMembers(visit)) {
    // The chapter is chosen once, so when one member ends it the rest do not go on to the next
    // that day.
    if (cleared(visit, chapter) == kStages) return;
    if (member.gid() == visit.gid()) continue;
    // Returns instead of skipping the member, because the others would meet the same open stage.
    if (stageFought(visit) == chapter * 100 + cleared(visit, chapter) + 1) return;
    Stage stage = nextStage(visit, chapter);
    const int level = member.team_level(), wanted = stage.enemies.card_list(0).level();
    // Grows with the square of the level: against enemies of level 40, a member of 40 does 30
    // thousandths, one of 20 does 7 and one of 80 does 120.
    const int perMille = std::min(kWhole, kAmongEquals * level * level / (wanted * wanted));
    // The same amount for each enemy, taken from their average health. Five enemies with
    // 10,000,000 together lose up to 60,000 each at 30 thousandths; what a nearly dead one cannot
    // lose is not passed on to another.
    const int64_t each = stage.fullHealth / std::ssize(stage.health) * perMille / kWhole;
    int harm = 0;
    for (int& health : stage.health) {
      const int lost = static_cast<int>(std::min<int64_t>(health, each));
      health -= lost;
      harm += lost;
    }
    countHarm(visit, chapter, member.gid(), harm);
    if (store(visit, stage)) noteIfEnded(visit, chapter);
  }
}

void tellChapters(Visit& visit, MsgAnsFairyauCopy& answer) {
  for (int chapter = 1; chapter <= kDungeonChapters; ++chapter) {
    const int done = cleared(visit, chapter), running = progress(visit, chapter);
    // Wounds count as a beginning too, since a slight harm can round to a progress of 0.
    const bool begun = done > 0 || !wounds(visit, chapter).empty();
    MsgCopyData& told = *answer.add_copy_list();
    told.set_reset_consume(resetPrice(visit, chapter));
    told.set_status(done == kStages ? kEnded : begun ? kOpen : kNotOpen);
    // Three stages cleared and half of the fourth give 3500 / 7 = 500 thousandths.
    told.set_progress((done * kWhole + running) / kStages);
    for (int index = 0; index < kStages; ++index) {
      MsgPartUnit& stage = *told.add_part();
      stage.set_part_id(chapter * 100 + index + 1);
      // The stage after the cleared ones is told as open even where the chapter itself has not
      // begun.
      stage.set_status(index < done ? kEnded : index == done ? kOpen : kNotOpen);
      stage.set_part(index < done ? kWhole : index == done ? running : 0);
    }
  }
}

void serve(Visit& visit, const MsgReqFairyauCopy& request, MsgAnsFairyauCopy& answer) {
  need(hasGuild(visit), kNoGuild);
  switch (request.opt()) {
    case kReset:
      reset(visit, request.chapter());
      break;
    case kSetTeam:
      // Checked before it is kept, so a refused team does not replace the former one.
      checkTeam(visit, request.attack_team());
      ownTeam(visit) = request.attack_team();
      break;
    case kCheck:
      needOpenStage(visit, request);
      answer.set_timeless(heldFor(visit, request.chapter()));
      break;
    case kFight:
      beginFight(visit, request, answer);
      break;
    case kResult:
      finishFight(visit, request, answer);
  }
  tellChapters(visit, answer);
  answer.set_num(challengesADay(visit) - challengesUsed(visit));
  answer.set_count(challengesADay(visit));
  *answer.mutable_mine_team() = chosenOrBest(visit, ownTeam(visit));
}

void addRedPoint(Visit& visit, const GuildRedPoints& points) {
  if (challengesUsed(visit) >= challengesADay(visit)) return;
  for (int chapter = openChapters(visit); chapter >= 1; --chapter) {
    if (cleared(visit, chapter) < kStages) points.kinds.insert(kRedDungeon);
  }
}

// The first chapter has ended and the second is half done, by a dozen of the members.
void fightAsVeteransGuild(Visit& visit) {
  constexpr int kFighters = 12;
  ownTeam(visit) = bestTeam(visit);
  const std::vector<MsgMemberList> members = guildMembers(visit);
  Dice dice({kFighters});
  // Counts half stages, 21 in all. Ten rounds clear a stage each, seven in chapter 1 and three in
  // chapter 2, and the last round, with one half left, only halves the health of the fourth.
  for (int halves = 3 * kStages; halves > 0; halves -= 2) {
    Stage stage = nextStage(visit, cleared(visit, 1) < kStages ? 1 : 2);
    for (int& health : stage.health) {
      const int harm = halves > 1 ? health : health / 2;
      // Credited enemy by enemy, so several members can share a stage. The guild needs at least
      // kFighters members for the index to hold.
      countHarm(visit, stage.chapter, members[dice.roll(kFighters)].gid(), harm);
      health -= harm;
    }
    store(visit, stage);
  }
}

}  // namespace

void addFairyauCopy(Rules& rules) {
  rules.answer(msgType_FairyauCopy, {kInfo, kReset, kSetTeam, kCheck, kFight, kResult}, serve);
  rules.on<GuildEntered>([](Visit& visit) {
    // The dungeon belongs to the guild, so nothing of the former one's progress may remain.
    for (int chapter = 1; chapter <= kDungeonChapters; ++chapter) restart(visit, chapter);
  });
  rules.on<NewDay>(membersFight);
  rules.on<GuildRedPoints>(addRedPoint);
  rules.on<VeteranPlayed>(fightAsVeteransGuild);
}

}  // namespace plorx::devserver
