/*
 * Leads from a campaign stage to its battle through a chain of callbacks. The team setup comes
 * first, and its OK saves the team; the answer to that sends the start request, and the answer to
 * that request sets up the battle. Stamina and attempts are checked apart from this chain, in
 * readyToEnter(), which startStageFight() does not call itself.
 */
#include "features/campaign/StageFight.h"

#include "features/fight/Fight.h"
#include "features/team/Team.h"
#include "msginstance.pb.h"
#include "player/BattleTeam.h"
#include "player/guide/GuideManager.h"
#include "player/InstanceData.h"
#include "player/MatrixData.h"
#include "player/Modules.h"
#include "runtime/Bounded.h"
#include "runtime/ErrorCodes.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/Tell.h"
#include "widgets/Purchase.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

void offerAttempts(CampaignStage stage, const Owner& screen, std::function<void()> bought) {
  const LevelData& level = stage.record();
  if (level.lessBuyTimes <= 0) return tellNoPurchaseLeft();
  // With a limit of 5 and 3 purchases left, the dialog says that 2 of 5 are used.
  const int used = boundedDifference(level.buyTimesLimit, level.lessBuyTimes);
  askToSpend({{plainWords(txt("txt_cost_ornot")), jadeWords(level.buyTimesCost),
               nameWords(txt("txt_xianyu")), plainWords(txt("txt_stage_buy_attempts"))},
              {plainWords(fill(txt("txt_goumaicishu_fmt"), used, level.buyTimesLimit))}},
             {&screen, [stage, &screen, bought = std::move(bought)] {
                requestStage(StageOpts::of(stage.kind).buy, stage.id, onAnswer(screen, bought));
              }});
}

void enter(CampaignStage stage) {
  LevelData& level = stage.record();
  // A prize stage takes its section unit from the instance message, so this comes before the
  // record is checked and used for the battle.
  if (stage.isPrize())
    level.setSectionUnit(InstanceData::getInstance().getInstanceMsg().section_info());
  if (level.monster_list_.empty()) return tell("txt_stage_no_enemies");
  stage.makeCurrent();
  BattleTeam::getInstance().mark(BattleTeam::LevelDetailLayer, LEVEL_NORMAL);
  enterBattle(BattleSetup(level));
}

}  // namespace

bool readyToEnter(CampaignStage stage, const Owner& screen, std::function<void()> bought) {
  using enum CampaignStage::Lack;
  const CampaignStage::Lack lack = stage.lack();
  if (lack == Stamina) CCMessageBoxForErrno(errorcodes::ERROR_INSTANCE_VITALITY_LESS);
  if (lack == Attempts) offerAttempts(stage, screen, std::move(bought));
  // False also while the purchase dialog is still open, so a caller goes on from `bought`, not
  // from this result.
  return lack == Nothing;
}

void startStageFight(CampaignStage stage, const Owner& screen) {
  const auto playsGuide = [stage](int guide) { return stage.playsGuide(guide); };
  TeamRequest setup{.kind = LEVEL_NORMAL,
                    .onOk = {&screen, [stage, &screen] { fightWithScratchTeam(stage, screen); }}};
  // No finger leads away from a prize to which he has been invited.
  if (!stage.isPrize() || playsGuide(GuideManager::getInstance().getRunningGuideId())) {
    setup.playsGuide = playsGuide;
  }
  openTeamSetup(std::move(setup));
}

void fightWithScratchTeam(CampaignStage stage, const Owner& screen) {
  TeamSetting& team = levelReadyDataManager::getInstance().at(LEVEL_TEMP, FIGHT_ATTACK);
  // An empty rune slot is filled once the module is open; a rune already chosen stays, and without
  // a result the slot remains 0.
  if (team.rune == 0 && isModuleOpen(MODULE_ZD_FLCL)) {
    if (const Ref<Rune> best = GameData::getInstance().getOfudaById(-1)) team.rune = best->o_id;
  }
  const auto saved = [stage, &screen] {
    // Runs on the answer to saveCampaign() below. The section info is cleared before the start
    // request, so that enter() does not work with what an earlier stage left.
    acceptTeam(LEVEL_NORMAL);
    InstanceData::getInstance().clearSectionInfo();
    requestStage(StageOpts::of(stage.kind).start, stage.id,
                 onAnswer(screen, [stage] { enter(stage); }));
  };
  MatrixData::getInstance().saveCampaign(!stage.isPrize(), onAnswer(screen, saved));
}

}  // namespace plorx
