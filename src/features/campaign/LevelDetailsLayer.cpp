/*
 * Shows a story or elite stage and leads on to its fight or its sweep. The constructor fills in
 * what stays the same, while showProgress() draws what a fight, a sweep or a purchase can change
 * and runs again on three events. fight() and sweep() check their conditions at the tap and do not
 * rely on how the buttons look. The constructor also asks for the player's lineup and joins the
 * tutorial, which points at one of the two buttons.
 */
#include "features/campaign/LevelDetailsLayer.h"

#include "features/campaign/Campaign.h"
#include "features/campaign/LevelCleanLayer.h"
#include "features/campaign/StageFight.h"
#include "features/campaign/StageLooks.h"
#include "player/GameRole.h"
#include "player/InstanceData.h"
#include "player/ItemTypes.h"
#include "player/MatrixData.h"
#include "player/Modules.h"
#include "player/TeamSettings.h"
#include "records/HeroData.h"
#include "startup/PictureLoading.h"
#include "tables/columns/System.h"
#include "ui/Tell.h"
#include "widgets/cards/EnemyHeads.h"
#include "widgets/guide/Guidance.h"
#include "widgets/Price.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

constexpr Color kEnough = Color::rgb(0xF1E6CF);

// The first guided fight is the main character's alone, without the team setup.
bool fightsAlone() {
  const GuideManager& guides = GuideManager::getInstance();
  // Also needs a main character to exist, since fight() builds the lineup from that one hero.
  return guides.getGuideConfigBool(guides.getRunningGuideId(), guideItem_initMyTeam) &&
         HeroData::protagonist();
}

}  // namespace

LevelDetailsLayer::LevelDetailsLayer(CampaignStage stage)
    : Screen("1level/xiangqing"), m_stage(stage) {
  bindClose("button_close", "关闭");
  ui["button_fight"].bindBTN("挑战", [this] { fight(); });
  ui["button_sweep"].bindBTN("扫荡", [this] { sweep(); });

  paintDialog("dlg_beizhan");  // he reads for a while
  const LevelData& level = stage.record();
  ui["label_name"].setText(stageTitle(stage));
  ui["elite"].setVisible(stage.kind == plot_elite);
  ui["picture"].setPicture(stagePicture(level.levelCardIcon));
  ui["label_desc"].setText(level.levelDesc);
  ui["label_power"].setText(level.recommondFightValue);
  EnemyHeads{"enemy_", 0.85f, "boss"}.show(ui, stage.enemies());
  RewardSlots{"drop_", 0.85f}.show(ui, level.itemIDs);
  showProgress();
  for (const char* event : {kSweepClosedEvent, kRoleChangeEvent, kChaptersEvent}) {
    // The zero delay lets records that follow the event in the same answer arrive before they are
    // drawn.
    on(event, [this] { ui.after("redraw", 0, [this] { showProgress(); }); });
  }

  MatrixData::getInstance().load(onAnswer([] { MatrixData::getInstance().takeCampaignTeam(); },
                                          [](int) { tell("txt_get_team_info_fail"); }));
  // True keeps the guide on this layer. False means that it has no business here, and the player
  // is led to the close button.
  const auto lead = [this](int guide) {
    if (guide == tipGuideId_saodang && m_stage.hasAllStars()) {
      pointAt(ui["button_sweep"]);
      return true;
    }
    // A tip guide says by its own setting whether it uses the fight button. The others are matched
    // against this stage.
    const bool playedHere = isTipGuide(guide) ? GuideManager::getInstance().getGuideConfigBool(
                                                    guide, guideItem_StartFightButton)
                                              : m_stage.playsGuide(guide);
    if (!playedHere) return false;
    // A guide that he cannot pay for would keep him in the campaign until he can.
    if (m_stage.lack() == CampaignStage::Lack::Nothing) {
      pointAt(ui["button_fight"]);
    } else {
      reportGuide(guide);
    }
    return true;
  };
  followGuide(ui, lead, ui["button_close"]);
}

void LevelDetailsLayer::showProgress() {
  const LevelData& level = m_stage.record();
  // Only a limited stage can be spent: a limit of 3 with 0 left turns the label to the shortage
  // colour, a limit of 0 with 0 left does not.
  const bool spent = level.timesLimit > 0 && level.lessTimes <= 0;
  showStars(ui, level.score);
  showPrice(ui["label_stamina"], ITEM_TYPE_VITALITY, level.power);
  ui["label_attempts"].setText(attemptsLeft(level)).setColor(spent ? kShortColor : kEnough);
  // Dimmed, not disabled: a tap still reaches sweep(), which tells the player what is missing.
  ui["button_sweep"].setBright(isModuleOpen(MODULE_QXZL_SD) && m_stage.hasAllStars());
}

void LevelDetailsLayer::fight() {
  if (!readyToEnter(m_stage, *this, [this] { showProgress(); })) return;
  if (!fightsAlone()) return startStageFight(m_stage, *this);
  for (const int kind : {LEVEL_NORMAL, LEVEL_TEMP}) {
    // Both attack lineups are overwritten whole, so no hero chosen earlier stands beside the main
    // character.
    levelReadyDataManager::getInstance().at(kind, FIGHT_ATTACK) = {{HeroData::protagonist()}};
  }
  fightWithScratchTeam(m_stage, *this);
}

void LevelDetailsLayer::sweep() {
  if (refuseLocked(MODULE_QXZL_SD)) return;
  if (!m_stage.hasAllStars()) return tell("txt_sweep_needs_stars");
  popup<LevelCleanLayer>(m_stage, LevelCleanLayer::From::Detail);
}

}  // namespace plorx
