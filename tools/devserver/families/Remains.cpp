// The remains: five difficulties, each a run of four fights with a team that grows by one lent hero
// before each.
#include "cardmaker/CardMaker.h"
#include "cardmaker/Growth.h"
#include "devserver/CardValues.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Divine.h"
#include "devserver/families/Guide.h"
#include "devserver/families/Teams.h"
#include "devserver/families/Vip.h"
#include "devserver/Family.h"
#include "msggoddess.pb.h"
#include "tables/columns/Units.h"
#include "tables/columns/Vip.h"
#include "tables/ForceType.h"
#include "tables/ModuleId.h"
#include "tables/ModuleTable.h"

namespace plorx::devserver {
namespace {

enum Opt { kInfo = 1, kReset, kStart, kResult, kRefresh, kOpenBoxes = 8, kClaim };
constexpr int kFights = 4, kOffered = 3;
constexpr int kRefreshPrice = 20, kResetPrice = 50;
constexpr int kBoxPrices[] = {0, 20, 50, 90, 150};
constexpr int kPotion = 22002, kRefiningStone = 22015;
constexpr int kNotOpen = 500, kNoResetLeft = 1400;
constexpr int kInvalid = errorcodes::ERROR_PARAM_VALUE_INVALID;

constexpr struct {
  int module;
  int units;  // the one before the first of three guards, who are followed by their master
  // How strong the first guard is in each fight, per mille of a lent hero's power. The others and
  // their master rise with him.
  int powers[kFights];
} kDifficulties[] = {{MODULE_WHYJ_ND1, 1500300, {1100, 1240, 1330, 1150}},
                     {MODULE_WHYJ_ND2, 1500400, {1210, 1285, 1415, 1185}},
                     {MODULE_WHYJ_ND3, 1500600, {975, 1120, 1145, 1030}},
                     {MODULE_WHYJ_ND4, 1500800, {850, 940, 990, 790}},
                     {MODULE_WHYJ_ND5, 1500100, {860, 960, 1040, 900}}};
constexpr int kCount = std::size(kDifficulties);

// What is kept of one difficulty.
struct Run {
  Run(Visit& visit, int difficulty)
      : type(difficulty),
        won(visit.number(key("won"))),
        entered(visit.number(key("entered"))),
        picked(visit.number(key("picked"))),
        fighting(visit.number(key("fighting"))),
        boxesWait(visit.number(key("boxes"))),
        awardWaits(visit.number(key("award"))),
        heroes(visit.list(key("heroes"))),
        offer(visit.list(key("offer"))) {}

  std::string key(const char* name) const { return "remains." + std::to_string(type) + "." + name; }
  bool over() const { return won == kFights; }
  bool needsReset() const { return over() && !boxesWait && !awardWaits; }

  const int type;
  int &won, &entered;
  int &picked, &fighting;  // who has joined for the fight that runs, and whether one does
  int &boxesWait, &awardWaits;
  std::vector<int>&heroes, &offer;  // beside the main character; to pick from
};

int openLevelOf(Visit& visit, int type) {
  return getModuleOpenLevel(visit.tables().getUINumCSVFile(), kDifficulties[type - 1].module);
}

// The tutorial leads into the first difficulty long before it opens.
Run askedRun(Visit& visit, const MsgReqGoddess& request) {
  const int type = request.type();
  need(type >= 1 && type <= kCount, kInvalid);
  const bool guided = type == 1 && currentGuide(visit) == ForceType_nvwa;
  need(guided || visit.role().team_level() >= openLevelOf(visit, type), kNotOpen);
  return {visit, type};
}

// Three others than those of the team and of the last offer.
void makeOffer(Visit& visit, const Run& run) {
  std::vector<int> heroes = allHeroes(visit.tables());
  std::erase_if(heroes, [&](int hero) {
    return std::ranges::count(run.heroes, hero) + std::ranges::count(run.offer, hero) > 0;
  });
  Dice({visit.gid(), ++visit.number("remains.offers")}).shuffle(heroes);
  heroes.resize(run.over() ? 0 : kOffered);
  run.offer = heroes;
}

MsgCardUnit lentCard(Visit& visit, int hero) {
  MsgCardUnit card = makeGrownCard(visit.tables(), hero, visit.role().team_level());
  card.set_role_gid(visit.gid());
  return card;
}

// No currency: in the battle each piece falls as a chest.
Items dropsOf(const Run& run) { return {{kPotion, run.type}, {kRefiningStone, 1}}; }

Items passAwardOf(const Run& run) {
  return {{kGold, 10 + 10 * run.type}, {kWakan, 2000 * run.type}, {kRefiningStone, 5 * run.type}};
}

// Every flag, also when it is 0: one that is left out keeps its old value in the client.
MsgGoddessInfo& tellRun(Visit& visit, const Run& run, MsgAnsGoddess& answer) {
  MsgGoddessInfo& info = *answer.add_goddess_info();
  info.set_type(run.type);
  info.set_stage(run.won);
  info.set_total_stage(kFights);
  info.set_enter_flag(run.entered);
  info.set_soul_flag(run.boxesWait);
  info.set_pass_flag(run.awardWaits);
  info.set_reset_flag(!run.needsReset() ? 0 : visit.today("remains.resets") == 0 ? 1 : 2);
  *info.add_team_list() = mainCard(visit);
  for (const int hero : run.heroes) *info.add_team_list() = lentCard(visit, hero);
  if (run.offer.empty() && !run.over()) makeOffer(visit, run);
  visit.showed(run.key("offer"), run.offer);
  for (const int hero : run.offer) {
    const MsgCardUnit card = lentCard(visit, hero);
    MsgGoddessCard& offered = *info.add_card_list();
    offered.set_id(hero);
    offered.set_level(card.level());
    offered.set_stage(card.stage());
    offered.set_element_level(card.element_level());
  }
  *info.mutable_attack_item() = visit.kept<MsgGoddessAttackItem>("remains.loadout");
  visit.show(passAwardOf(run), info.mutable_pass_award());
  return info;
}

// Also after a reset: that the free one is gone concerns every difficulty.
void tellAll(Visit& visit, const MsgReqGoddess&, MsgAnsGoddess& answer) {
  for (int type = 1; type <= kCount; ++type) tellRun(visit, {visit, type}, answer);
  answer.set_refresh_gold(kRefreshPrice);
  for (const int price : kBoxPrices) {
    MsgGoddessGoldUnit& boxes = *answer.add_soul_gold_list();
    boxes.set_num(answer.soul_gold_list_size());
    boxes.set_gold(price);
  }
  const int limit = privilege(visit, VIP_WHYZ_RESET);
  MsgGoddessBuyInfo& resets = *answer.mutable_buy_info();
  resets.set_times_limit(limit);
  resets.set_less_times(limit - visit.today("remains.resets"));
  resets.set_consume_gold(kResetPrice);
}

// One more guard with each fight, and their master in the last. Lent heroes grow by leaps, with
// each rank and each grade of gear, so the enemies' strength follows theirs, not the level.
MsgCommTeam enemiesOf(Visit& visit, const Run& run) {
  const auto& difficulty = kDifficulties[run.type - 1];
  std::vector<int> units = {difficulty.units + 1};
  for (int next = 0; next <= run.won; ++next) units.push_back(difficulty.units + 1 + next);
  MsgCommTeam enemies = makeTeam(visit.tables(), units, visit.role().team_level());
  // A tenth more turns a fight that is always won into one that never is, so their strength differs
  // from offer to offer. Who has left the battle meets the same ones again.
  Dice dice({visit.gid(), run.type, visit.number("remains.offers")});
  constexpr int kSpread = 120, kOrdinaryHero = 9012;
  // From ten levels after their opening on, the earlier remains become easier than the later ones.
  constexpr int kLevelsAsHard = 10, kEase = 5;
  const int grown = visit.role().team_level() - openLevelOf(visit, run.type) - kLevelsAsHard;
  const int power =
      difficulty.powers[run.won] + dice.between(-kSpread, kSpread) - kEase * std::max(0, grown);
  const int hero = lentCard(visit, kOrdinaryHero).fighting();
  const int guard = enemies.card_list(0).fighting();
  strengthen(enemies, power * hero / guard - 1000);
  return enemies;
}

void start(Visit& visit, const MsgReqGoddess& request, MsgAnsGoddess& answer) {
  const Run run = askedRun(visit, request);
  const int card = request.card_no();
  if (card > 0) visit.needShown(run.key("offer"), run.offer);
  need(!run.over() && card >= (run.won > 0) && card <= std::ssize(run.offer), kInvalid);
  run.picked = card > 0 ? run.offer[card - 1] : 0;
  run.entered = run.fighting = 1;

  MsgCopyTeam loadout;
  loadout.add_card_list(mainCard(visit).id());
  loadout.set_trump_id(request.attack_item().trump_id());
  checkTeam(visit, loadout);
  visit.kept<MsgGoddessAttackItem>("remains.loadout") = request.attack_item();

  MsgGoddessInfo& info = tellRun(visit, run, answer);
  if (run.picked > 0) *info.add_team_list() = lentCard(visit, run.picked);
  MsgCommTeam own = fullTeam(visit, loadout);
  *own.mutable_card_list() = info.team_list();
  const MsgCommTeam& enemies = *info.add_monster_list() = enemiesOf(visit, run);
  *info.mutable_summon_card_info() = summonsOf(visit.tables(), own, enemies);
  visit.show(dropsOf(run), info.mutable_award_list());
}

void takeResult(Visit& visit, const MsgReqGoddess& request, MsgAnsGoddess& answer) {
  const Run run = askedRun(visit, request);
  need(std::exchange(run.fighting, 0), kInvalid);
  visit.did(deed::remainsFought);
  if (request.atk_info().fight_result() == 1) {
    if (run.picked > 0) run.heroes.push_back(run.picked);
    ++run.won;
    run.boxesWait = run.awardWaits = run.over();
    visit.give(dropsOf(run));
  }
  makeOffer(visit, run);
  tellRun(visit, run, answer);
  // The client waits for this, however the fight has ended.
  if (currentGuide(visit) == ForceType_nvwa) finishGuide(visit, ForceType_nvwa);
}

void refreshOffer(Visit& visit, const MsgReqGoddess& request, MsgAnsGoddess& answer) {
  const Run run = askedRun(visit, request);
  need(!run.over(), kInvalid);
  visit.take(kGold, kRefreshPrice);
  makeOffer(visit, run);
  tellRun(visit, run, answer);
}

void openBoxes(Visit& visit, const MsgReqGoddess& request, MsgAnsGoddess& answer) {
  const Run run = askedRun(visit, request);
  const int boxes = request.soul_num();
  need(std::exchange(run.boxesWait, 0) && boxes >= 1 && boxes <= std::ssize(kBoxPrices), kInvalid);
  visit.take(kGold, kBoxPrices[boxes - 1]);
  MsgGoddessInfo& info = tellRun(visit, run, answer);
  for (int box = 0; box < boxes; ++box) {
    const int hero = run.heroes[visit.roll(static_cast<int>(run.heroes.size()))];
    const Row unit = visit.tables().getKapaiJiChuCSVFile().getRowDataByKey(hero);
    const int souls = run.type + visit.roll(2);
    visit.award({{unit.whole(KPJC_LingHunShiDaoJuId), souls + luckyFinds(visit, Favour::remains)}},
                info.mutable_award_list());
  }
}

void claim(Visit& visit, const MsgReqGoddess& request, MsgAnsGoddess& answer) {
  const Run run = askedRun(visit, request);
  need(std::exchange(run.awardWaits, 0), kInvalid);
  visit.give(passAwardOf(run));
  tellRun(visit, run, answer);
}

void reset(Visit& visit, const MsgReqGoddess& request, MsgAnsGoddess& answer) {
  const Run run = askedRun(visit, request);
  need(run.needsReset(), kInvalid);
  const int before = visit.today("remains.resets")++;
  need(before < privilege(visit, VIP_WHYZ_RESET), kNoResetLeft);
  if (before > 0) visit.take(kGold, kResetPrice);
  run.won = run.entered = 0;
  run.heroes.clear();
  tellAll(visit, request, answer);
}

// One fight from the end of the first difficulty.
void playAsVeteran(Visit& visit) {
  const Run run(visit, 1);
  for (run.entered = 1; run.won < kFights - 1; ++run.won) {
    makeOffer(visit, run);
    run.heroes.push_back(run.offer.front());
  }
  makeOffer(visit, run);
}

}  // namespace

void addRemains(Rules& rules) {
  rules.answer(msgType_EventRemains, {kInfo}, tellAll);
  rules.answer(msgType_EventRemains, {kReset}, reset);
  rules.answer(msgType_EventRemains, {kStart}, start);
  rules.answer(msgType_EventRemains, {kResult}, takeResult);
  rules.answer(msgType_EventRemains, {kRefresh}, refreshOffer);
  rules.answer(msgType_EventRemains, {kOpenBoxes}, openBoxes);
  rules.answer(msgType_EventRemains, {kClaim}, claim);
  rules.on<VeteranPlayed>(playAsVeteran);
}

}  // namespace plorx::devserver
