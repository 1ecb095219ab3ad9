// Story and elite stages, their star boxes, sweeping, and the prize stages found on the way.
#include "devserver/families/Campaign.h"

#include "cardmaker/CardMaker.h"
#include "devserver/ActivityDays.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Castles.h"
#include "devserver/families/Role.h"
#include "devserver/families/Runes.h"
#include "devserver/families/Teams.h"
#include "devserver/families/Vip.h"
#include "devserver/Family.h"
#include "devserver/World.h"
#include "msginstance.pb.h"
#include "player/CardGrowth.h"
#include "tables/columns/Cards.h"
#include "tables/columns/Stages.h"
#include "tables/columns/Vip.h"

namespace plorx::devserver {
namespace {

enum Opt {
  kLoad = 1,
  kCheck,
  kResult,
  kSweep,
  kBuy,
  kCheckElite,
  kResultElite,
  kBuyElite,
  kSweepElite,
  kBox,
  kBoxElite
};
enum Status { locked, fresh, entered, cleared };
enum BoxFlag { notEarned, claimable, claimed };
enum { kStageLocked = 500, kThreeStarsFirst = 502, kStarsLess, kBoxClaimed };

constexpr int kAttempts = 10, kEliteAttempts = 3, kAttemptsPrice = 50, kAttemptsSold = 3;
constexpr int kBoxes = 3, kBoxGold = 50, kAllStars = 3;
constexpr int kSweepToken = 22010, kSweepGold = 1;
constexpr int kPrizeLevel = 8, kWinsForAPrize = 10;
constexpr int kTokensOfAChest = 5, kGearPerMille = 300;
constexpr const char* kRenewed = "campaign.renewed";
constexpr StageKind kMaps[] = {plot_normal, plot_elite};

// A stage of a map with what the player has done there, or a prize stage.
struct Stage {
  StageKind kind;
  Row row;
  MsgChapterUnit* chapter;  // null for a prize stage
  MsgSectionUnit& section;

  int stamina() const { return row.whole(CHAPTER_XiaoHaoTiLi); }
};

StageKind mapOf(int opt) { return opt >= kCheckElite && opt != kBox ? plot_elite : plot_normal; }

auto& chaptersIn(MsgAnsInstance& campaign, StageKind kind) {
  return *(kind == plot_elite ? campaign.mutable_elite_info() : campaign.mutable_chapter_info())
              ->mutable_chapter_list();
}

auto& chaptersOf(Visit& visit, StageKind kind) {
  return chaptersIn(visit.state<MsgAnsInstance>(), kind);
}

auto& offersOf(Visit& visit, StageKind kind) {
  MsgSectionData& offers = *visit.state<MsgAnsInstance>().mutable_section_data();
  return kind == plot_money ? *offers.mutable_money_section() : *offers.mutable_box_section();
}

Row rowOf(Visit& visit, int stage, StageKind kind) {
  return visit.world.stages().getLevelConfigByID(stage, kind).value_or(Row());
}

std::optional<Stage> findStage(Visit& visit, int id, StageKind map) {
  const Row row = rowOf(visit, id, map);
  if (auto* chapter = findIn(chaptersOf(visit, map), &MsgChapterUnit::chapter_id,
                             row.whole(CHAPTER_ChapterId, -1))) {
    auto* section = findIn(*chapter->mutable_section_list(), &MsgSectionUnit::id, id);
    if (section) return Stage{map, row, chapter, *section};
  }
  if (map != plot_normal) return std::nullopt;
  for (const StageKind kind : {plot_money, plot_box}) {
    auto* offer = findIn(offersOf(visit, kind), &MsgSectionUnit::id, id);
    if (offer) return Stage{kind, rowOf(visit, id, kind), nullptr, *offer};
  }
  return std::nullopt;
}

Stage openStage(Visit& visit, const MsgReqInstance& request) {
  const auto stage = findStage(visit, request.section_id(), mapOf(request.opt()));
  need(stage && stage->section.status() != locked, kStageLocked);
  return *stage;
}

// --- the maps ---

// How often an elite stage's attempts are sold follows the VIP level, also in the middle of a day.
void followVipLevel(Visit& visit) {
  const int limit = privilege(visit, VIP_RESET_HERO_COPY);
  for (MsgChapterUnit& chapter : chaptersOf(visit, plot_elite)) {
    for (MsgSectionUnit& section : *chapter.mutable_section_list()) {
      section.set_less_buy_times(section.less_buy_times() + limit - section.buy_times_limit());
      section.set_buy_times_limit(limit);
    }
  }
}

void renewAttempts(Visit& visit) {
  const int elite = kEliteAttempts + castleRight(visit, CastleRight::eliteAttempts);
  for (const StageKind kind : kMaps) {
    for (MsgChapterUnit& chapter : chaptersOf(visit, kind)) {
      for (MsgSectionUnit& section : *chapter.mutable_section_list()) {
        section.set_times_limit(kind == plot_elite ? elite : kAttempts);
        section.set_less_times(section.times_limit());
        section.set_consume_gold(kAttemptsPrice);
        section.set_buy_times_limit(kAttemptsSold);
        section.set_less_buy_times(kAttemptsSold);
      }
    }
  }
  followVipLevel(visit);
}

// Opens the first stage that is not cleared, if his level allows. Returns its chapter when it has.
MsgChapterUnit* openNext(Visit& visit, StageKind kind) {
  for (MsgChapterUnit& chapter : chaptersOf(visit, kind)) {
    for (MsgSectionUnit& section : *chapter.mutable_section_list()) {
      if (section.status() == cleared) continue;
      const int level = rowOf(visit, section.id(), kind).whole(CHAPTER_open_level);
      if (section.status() != locked || visit.role().team_level() < level) return nullptr;
      section.set_status(fresh);
      return &chapter;
    }
  }
  return nullptr;
}

void beginCampaign(Visit& visit) {
  for (const StageKind kind : kMaps) {
    for (const auto& [id, stages] : visit.world.stages().getChapterConfigMap(kind)) {
      if (id == 0) continue;  // the prologue
      MsgChapterUnit& chapter = *chaptersOf(visit, kind).Add();
      chapter.set_chapter_id(id);
      for (const int stage : stages) chapter.add_section_list()->set_id(stage);
      for (int box = 1; box <= kBoxes; ++box) {
        MsgChapterAward& award = *chapter.add_award_info();
        award.set_star_count(box * chapter.section_list_size());
        award.set_award_flag(notEarned);
        visit.show({{kGold, box * kBoxGold}}, award.mutable_award_list());
      }
    }
    openNext(visit, kind);
  }
  renewAttempts(visit);
  visit.state<MsgAnsInstance>().mutable_section_data()->set_had_data(1);
  visit.state<MsgAnsInstance>().mutable_common_info()->set_swap_gold(kSweepGold);
}

void clear(MsgChapterUnit& chapter, MsgSectionUnit& section, int stars) {
  section.set_status(cleared);
  section.set_score(std::max(section.score(), std::clamp(stars, 1, kAllStars)));
  int sum = 0;
  for (const MsgSectionUnit& other : chapter.section_list()) sum += other.score();
  for (MsgChapterAward& box : *chapter.mutable_award_info()) {
    if (box.award_flag() == notEarned && sum >= box.star_count()) box.set_award_flag(claimable);
  }
}

// --- what the client is told ---

// The first wins bring the pieces that the tutorial has him put on his second hero.
Items firstDropsOf(int stage) {
  if (stage == 101) return {{114111, 1}, {124101, 1}};
  if (stage == 102) return {{134101, 1}, {144101, 1}};
  if (stage == 103) return {{154111, 1}, {164101, 1}};
  return {};
}

// A card's level costs far more as it rises, the team's only a little. The runs that bring the team
// one level bring the potions for one level of five cards: of those who can sweep the stage, and
// these are a quarter above its level.
void multiplyPotions(Visit& visit, const Row& stage, MsgSectionUnit& section) {
  constexpr int kCards = 5, kFirstDearLevel = 13, kRunStamina = 6;
  const int own = stage.whole(CHAPTER_ZhanChangDengJi);
  if (own < kFirstDearLevel) return;
  const QKCSVFile& levels = visit.tables().getJingYanBiaoCSVFile();
  const int level = std::min(own + own / 4, levels.getRows());
  const int need = levels.getRowDataByKey(level).whole(JYB_ShengJiJingYan);
  const int worth = kCards * need * kRunStamina / experienceToLeave(visit.tables(), level);
  for (MsgItemUnit& drop : *section.mutable_item_list()) {
    if (!contains(kPotions, drop.item_id())) continue;
    drop.set_item_num(std::max(1, worth / experienceOfPotion(visit.tables(), drop.item_id())));
  }
}

// The first win brings every piece that the stage has, each later one now and then a single one. It
// is settled beforehand: the battle shows what drops as it begins.
void leaveGear(Visit& visit, MsgSectionUnit& section) {
  if (section.status() != cleared) return;
  const auto isPiece = [](const MsgItemUnit& drop) {
    return drop.item_type() <= ITEM_TYPE_NECKLACE;
  };
  auto& drops = *section.mutable_item_list();
  const int pieces = static_cast<int>(std::ranges::count_if(drops, isPiece));
  if (pieces == 0) return;
  Dice dice(
      {visit.gid(), section.id(), visit.total(deed::stageWon), visit.total(deed::eliteStageWon)});
  int left = dice.roll(1000) < kGearPerMille ? dice.roll(pieces) : -1;
  removeFrom(drops, [&](const MsgItemUnit& drop) { return isPiece(drop) && left-- != 0; });
}

bool isDrop(const MsgItemUnit& item) { return item.item_type() != ITEM_TYPE_EXP_VALUE; }

// The cards' experience is listed among the drops. The victory screen names what the team gets
// beside the stage's own.
void boost(Visit& visit, const Row& stage, MsgSectionUnit& section) {
  const bool more = runs(visit, doubleDrop), faster = runs(visit, doubleExp);
  for (MsgItemUnit& drop : *section.mutable_item_list()) {
    if (isDrop(drop) ? more : faster) drop.set_item_num(drop.item_num() * kBoosted / 100);
  }
  if (faster) section.set_attr_exp(stage.whole(CHAPTER_XiaoHaoTiLi) * (kBoosted - 100) / 100);
}

// With enemies and drops, which the player's file need not hold. A stage without them would lose
// those that the client has.
MsgSectionUnit described(Visit& visit, StageKind kind, MsgSectionUnit section) {
  if (section.status() == locked) return section;
  const Row row = rowOf(visit, section.id(), kind);
  describeStage(visit.tables(), row, section);
  if (kind == plot_normal || kind == plot_box) multiplyPotions(visit, row, section);
  if (kind == plot_box) {
    findIn(*section.mutable_item_list(), &MsgItemUnit::item_id, kSweepToken)
        ->set_item_num(kTokensOfAChest);
  }
  if (contains(kMaps, kind)) {
    leaveGear(visit, section);
    boost(visit, row, section);
  }
  if (kind == plot_normal && section.status() != cleared) {
    visit.show(firstDropsOf(section.id()), section.mutable_item_list());
  }
  if (const int more = castleRight(visit, CastleRight::stageSilver); more > 0) {
    section.set_right_ratio(more);
    section.set_total_silver(section.total_silver() + section.total_silver() * more / 1000);
  }
  // The victory screen names these as part of the silver.
  if (const int vip = visit.role().vip_level(); vip > 0) {
    section.set_attr_silver(5 * vip);
    section.set_trump_ratio(15);
  }
  return section;
}

// The client replaces all stages of a chapter that it is sent.
void tell(Visit& visit, StageKind kind, const MsgChapterUnit& chapter, MsgAnsInstance& answer) {
  for (MsgSectionUnit& section :
       *(*chaptersIn(answer, kind).Add() = chapter).mutable_section_list()) {
    section = described(visit, kind, std::move(section));
  }
}

void tellOffers(Visit& visit, MsgAnsInstance& answer) {
  *answer.mutable_section_data() = visit.state<MsgAnsInstance>().section_data();
}

void load(Visit& visit, const MsgReqInstance&, MsgAnsInstance& answer) {
  for (const StageKind kind : kMaps) {
    openNext(visit, kind);
    for (const MsgChapterUnit& chapter : chaptersOf(visit, kind))
      tell(visit, kind, chapter, answer);
  }
  tellOffers(visit, answer);
  *answer.mutable_common_info() = visit.state<MsgAnsInstance>().common_info();
}

void pushAll(Visit& visit) {
  MsgAnsInstance all;
  all.set_opt(kLoad);
  load(visit, {}, all);
  visit.also(msgType_Instance, all);
}

void beginDay(Visit& visit) {
  renewAttempts(visit);
  visit.number(kRenewed) = 1;
}

// A client that stays through midnight does not ask again. After the rule, which may be a stage's.
void tellNewDay(Visit& visit) {
  if (std::exchange(visit.number(kRenewed), 0) != 0) pushAll(visit);
}

// --- prize stages ---

const MsgSectionUnit& offerPrize(Visit& visit, StageKind kind) {
  const auto nearest = std::ranges::min_element(
      *visit.world.stages().getLevelConfigMap(kind), {}, [&](const auto& stage) {
        return std::abs(stage.second.whole(CHAPTER_ZhanChangDengJi) - visit.role().team_level());
      });
  MsgSectionUnit& offer = *offersOf(visit, kind).Add();
  offer.set_id(nearest->first);
  offer.set_status(fresh);
  return offer;
}

void lookForPrize(Visit& visit, MsgAnsInstance& answer) {
  if (visit.role().team_level() < kPrizeLevel) return;
  const int wins = ++visit.number("campaign.wins");
  if (wins % kWinsForAPrize != 0) return;
  const bool money = wins / kWinsForAPrize % 2 == 1;
  *answer.mutable_section_info() = offerPrize(visit, money ? plot_money : plot_box);
}

// The tutorial leads to this one.
void offerFirstPrize(Visit& visit, const LevelGained& level) {
  if (level.from < kPrizeLevel && level.to >= kPrizeLevel) offerPrize(visit, plot_money);
}

// --- fighting ---

void checkEntry(Visit& visit, const Stage& stage) {
  if (!stage.chapter) return;
  need(visit.amount(kStamina) >= stage.stamina(), errorcodes::ERROR_INSTANCE_VITALITY_LESS);
  need(stage.section.less_times() > 0, errorcodes::ERROR_REQ_OPT_TIMES_FULL);
}

// Without the cards' experience, which is nothing for the bag. A sweep does not pay for the next.
MsgSectionUnit gainsOf(Visit& visit, const Stage& stage, bool swept) {
  MsgSectionUnit gains = described(visit, stage.kind, stage.section);
  removeFrom(*gains.mutable_item_list(), [swept](const MsgItemUnit& item) {
    return !isDrop(item) || (swept && item.item_id() == kSweepToken);
  });
  if (swept && runs(visit, sweepDrop)) {
    for (MsgItemUnit& drop : *gains.mutable_item_list()) {
      drop.set_item_num(drop.item_num() * kBoostedSweep / 100);
    }
  }
  gains.set_story(stage.stamina() + gains.attr_exp());
  return gains;
}

// What a win costs and brings, fought or swept: with the boosts and on the account of the day on
// which it was allowed. Gives the gains.
MsgSectionUnit win(Visit& visit, const Stage& stage, MsgAnsInstance& answer, int allowed,
                   bool swept = false) {
  checkEntry(visit, stage);
  const int now = std::exchange(visit.now, allowed);
  const MsgSectionUnit gains = gainsOf(visit, stage, swept);
  visit.now = now;
  visit.unasked([&] { visit.give(gains.item_list()); });  // no victory is refused for want of room
  visit.give(kSilver, gains.total_silver());
  if (!stage.chapter) return gains;
  const bool ofToday = dayOf(allowed) == dayOf(now);
  if (ofToday) stage.section.set_less_times(stage.section.less_times() - 1);
  visit.take(kStamina, stage.stamina());
  if (stage.kind == plot_normal) lookForPrize(visit, answer);
  visit.give(kTeamExperience, gains.story());
  visit.did(stage.kind == plot_elite ? deed::eliteStageWon : deed::stageWon);
  return gains;
}

void trainTeam(Visit& visit, int experience) {
  const MsgCopyTeam team = campaignTeam(visit);
  std::vector<int> cards(team.card_list().begin(), team.card_list().end());
  std::ranges::sort(cards);  // the main character first: his level is the others' limit
  for (const int id : cards) {
    if (MsgCardUnit* card = ownedCard(visit, id)) gainCardExperience(visit, *card, experience);
  }
}

void check(Visit& visit, const MsgReqInstance& request, MsgAnsInstance& answer) {
  const Stage stage = openStage(visit, request);
  checkEntry(visit, stage);
  visit.allowFight("campaign");
  MsgSectionUnit* section = nullptr;
  if (stage.chapter) {
    tell(visit, stage.kind, *stage.chapter, answer);
    section = findIn(*chaptersIn(answer, stage.kind)[0].mutable_section_list(), &MsgSectionUnit::id,
                     stage.section.id());
  } else {
    section = &(*answer.mutable_section_info() = described(visit, stage.kind, stage.section));
  }
  // Only now is his team known. Any other hero may be a friend's.
  const MsgCommTeam mine[] = {
      fullTeam(visit, campaignTeam(visit)),
      makeTeam(visit.tables(), allHeroes(visit.tables()), visit.role().team_level())};
  *section->mutable_summon_card_info()->mutable_mine_card_list() =
      summonsOf(visit.tables(), mine, {}).mine_card_list();
}

void finishFight(Visit& visit, const MsgReqInstance& request, MsgAnsInstance& answer) {
  const Stage stage = openStage(visit, request);
  const MsgReqSection& result = request.section_info();
  const int allowed = visit.endFight("campaign");
  useRunes(visit, result.charm_list());
  if (result.fight_result() != 1) {
    if (!stage.chapter) return;
    stage.section.set_status(std::max<int>(stage.section.status(), entered));
    return tell(visit, stage.kind, *stage.chapter, answer);
  }
  const bool faster = win(visit, stage, answer, allowed).attr_exp() > 0;
  trainTeam(visit, stage.row.whole(CHAPTER_BiaoZhunJingYan) * (faster ? kBoosted : 100) / 100);
  if (stage.chapter) {
    const int before = stage.section.score();
    clear(*stage.chapter, stage.section, result.star_count());
    if (stage.kind == plot_normal && stage.section.score() > before) {
      visit.number(kStarsReachedAt) = visit.now;
    }
    for (const StageKind kind : kMaps) {
      const MsgChapterUnit* opened = openNext(visit, kind);
      if (kind == stage.kind) tell(visit, kind, *stage.chapter, answer);
      if (opened && opened != stage.chapter) tell(visit, kind, *opened, answer);
    }
  } else {
    auto& offers = offersOf(visit, stage.kind);
    offers.erase(std::ranges::find(offers, request.section_id(), &MsgSectionUnit::id));
  }
  tellOffers(visit, answer);
  // The battle waits for the first two before it shows the victory.
  for (const Push push : {Push::teamLevel, Push::cards, Push::role}) visit.push(push);
}

void sweep(Visit& visit, const MsgReqInstance& request, MsgAnsInstance& answer) {
  const Stage stage = openStage(visit, request);
  need(stage.section.score() == kAllStars, kThreeStarsFirst);
  checkEntry(visit, stage);
  visit.amount(kSweepToken) > 0 ? visit.take(kSweepToken, 1) : visit.take(kGold, kSweepGold);
  MsgSectionUnit gains = win(visit, stage, answer, visit.now, true);
  gains.set_less_times(stage.section.less_times());
  visit.did(deed::stageSwept);
  // Alone: the client takes the last stage of the answer for the gains.
  MsgChapterUnit& chapter = *chaptersIn(answer, stage.kind).Add();
  chapter.set_chapter_id(stage.chapter->chapter_id());
  *chapter.add_section_list() = std::move(gains);
  tellOffers(visit, answer);
  visit.push(Push::teamLevel);
}

void buyAttempts(Visit& visit, const MsgReqInstance& request, MsgAnsInstance& answer) {
  const Stage stage = openStage(visit, request);
  MsgSectionUnit& section = stage.section;
  need(section.less_buy_times() > 0, errorcodes::ERROR_REQ_OPT_TIMES_FULL);
  visit.take(kGold, section.consume_gold());
  section.set_less_times(section.times_limit());
  section.set_less_buy_times(section.less_buy_times() - 1);
  tell(visit, stage.kind, *stage.chapter, answer);
}

void claimBox(Visit& visit, const MsgReqInstance& request, MsgAnsInstance& answer) {
  const StageKind kind = mapOf(request.opt());
  auto* chapter =
      findIn(chaptersOf(visit, kind), &MsgChapterUnit::chapter_id, request.section_id());
  need(chapter && request.obj_index() >= 1 && request.obj_index() <= kBoxes,
       errorcodes::ERROR_PARAM_VALUE_INVALID);
  MsgChapterAward& box = *chapter->mutable_award_info(request.obj_index() - 1);
  need(box.award_flag() != notEarned, kStarsLess);
  need(box.award_flag() != claimed, kBoxClaimed);
  box.set_award_flag(claimed);
  visit.give(box.award_list());
  tell(visit, kind, *chapter, answer);
}

// --- orders and the veteran ---

template <class Stars>
void clearUpTo(Visit& visit, StageKind kind, int last, Stars stars) {
  for (MsgChapterUnit& chapter : chaptersOf(visit, kind)) {
    for (MsgSectionUnit& section : *chapter.mutable_section_list()) {
      if (section.id() <= last) clear(chapter, section, stars(section.id()));
    }
  }
  openNext(visit, kind);
}

void orderStages(Visit& visit, Rules::Arguments last) {
  const StageKind kind = last.size() > 1 && last[1] == plot_elite ? plot_elite : plot_normal;
  clearUpTo(visit, kind, last[0], [](int) { return kAllStars; });
  pushAll(visit);
}

// As far as his team just wins. The last chapter of each map lacks some stars, so it has a box in
// each state.
void playCampaign(Visit& visit) {
  for (const auto& [kind, chapters] : {std::pair{plot_normal, 16}, {plot_elite, 17}}) {
    const int last = chapters * 100;
    clearUpTo(visit, kind, last + 99, [last](int stage) {
      if (stage < last) return kAllStars;
      return stage % 5 == 3 ? 1 : stage % 4 == 0 ? 2 : kAllStars;
    });
    for (MsgChapterUnit& chapter : chaptersOf(visit, kind)) {
      const int opened =
          chapter.chapter_id() < chapters ? kBoxes : chapter.chapter_id() == chapters;
      for (int box = 0; box < opened; ++box)
        chapter.mutable_award_info(box)->set_award_flag(claimed);
    }
  }
  for (const StageKind kind : {plot_money, plot_money, plot_box}) offerPrize(visit, kind);
  visit.give(kSweepToken, 12);
}

}  // namespace

int starsOf(Visit& visit, int stage, StageKind kind) {
  const auto found = findStage(visit, stage, kind);
  return found ? found->section.score() : 0;
}

void addCampaign(Rules& rules) {
  rules.answer(msgType_Instance, {kLoad}, load);
  rules.answer(msgType_Instance, {kCheck, kCheckElite}, check);
  rules.answer(msgType_Instance, {kResult, kResultElite}, finishFight);
  rules.answer(msgType_Instance, {kSweep, kSweepElite}, sweep);
  rules.answer(msgType_Instance, {kBuy, kBuyElite}, buyAttempts);
  rules.answer(msgType_Instance, {kBox, kBoxElite}, claimBox);
  rules.on<NewRole>(beginCampaign);
  rules.on<NewDay>(beginDay);
  rules.on<Settling>(tellNewDay);
  rules.on<LevelGained>(offerFirstPrize);
  rules.on<Done>([](Visit& visit, const Done& done) {
    if (done.deed == deed::toppedUp) followVipLevel(visit);
  });
  rules.on<VeteranOwns>(playCampaign);
  rules.order(15, {"关卡[,2]    三星通关到此关为止，2 为精英关卡", 1, orderStages});
}

}  // namespace plorx::devserver
