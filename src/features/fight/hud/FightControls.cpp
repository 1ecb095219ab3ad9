/*
 * Binds the HUD's buttons to the battle and keeps their pictures in step with it. Auto fight and
 * speed follow one path: a tap changes the battle, redraws the button and stores the choice in the
 * role's user data. The tutorial's fingers for these two run the same handlers as a tap, so a
 * guided choice is stored too. The combined skill has no work of its own here beyond the guide
 * that shows it, waits for the tap and hides it again.
 */
#include "features/fight/hud/FightControls.h"

#include <fmt/format.h>

#include "battle/driver/FightLogicManager.h"
#include "features/defense/EventDefenseData.h"
#include "features/fight/FightLeaving.h"
#include "features/fight/FightRules.h"
#include "net/Poll.h"
#include "player/GameRole.h"
#include "player/Modules.h"
#include "runtime/Log.h"
#include "runtime/Texts.h"
#include "tables/columns/System.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "tables/RoleStorage.h"
#include "tables/Row.h"
#include "tables/SkillLook.h"
#include "ui/Tell.h"
#include "ui/TipsHelper.h"
#include "widgets/guide/Guidance.h"

namespace plorx {

FightControls::FightControls(View hud, FightLogicManager& battle)
    : ui(std::move(hud)), m_battle(battle) {
  bindAutoFight();
  showSpeed();
  ui["Button_2"].bindBTN("速度切换", [this] { clickTimeScaleCB(); });
  ui["btn_tiaoguo"].bindBTN("跳过战斗", [this] { BtnSkipFightClick(); });
  // Only the tutorial's finger knows which skill it stands for.
  ui["BtnCombinedSkill"].bindBTN("组合技能", [] {});
  if (battle.currentLevel.endlessDefense) ui["btn_tiaoguo"].setVisible(false);
  if (battle.levelType == fight_type_guideStart) {
    ui["btn_auto"].setVisible(false);
    ui["Button_2"].setVisible(false);
  }
}

// --- auto fight ---

void FightControls::bindAutoFight() {
  // When locked, auto fight is drawn as on whatever the battle's flag says, provided its module is
  // open, and a tap can at most tell why it cannot be changed. The value is read once, when the
  // button is bound.
  const bool locked = m_battle.allows(config_tips);
  ui["suotou_img"].setVisible(locked);
  showAutoFight(isModuleOpen(MODULE_ZD_ZDZD) && (locked || m_battle.autoFightFlag));
  ui["btn_auto"].bindBTN(locked ? "自动战斗按钮 提示" : "自动战斗按钮", [this, locked] {
    // The order matters: where the fight type forbids the button, the tap stays silent and
    // refuseLocked is not asked.
    if (!m_battle.allows(config_zidongbt) || refuseLocked(MODULE_ZD_ZDZD)) return;
    if (!locked) return atomicfight();
    if (m_battle.levelType == fight_type_jingji) {
      tell("txt_tip4arean");
    } else if (m_battle.levelType == fight_type_cave) {
      tell("txt_tip4cave");
    }
  });
}

void FightControls::showAutoFight(bool on) const {
  ui["autofight_effect"].setVisible(on).showEffect("zd_xuanzhuan", on);
  ui["autofight_cancel"].setVisible(on);
  ui["autofight_sure"].setVisible(!on);
}

void FightControls::atomicfight() {
  // The new state is the opposite of what is drawn, not of the battle's flag. Picture and flag
  // must therefore change together, or a tap would set the wrong one.
  const bool on = !ui["autofight_cancel"]->visible();
  showAutoFight(on);
  m_battle.setAutoFlag(on);
  setRoleUserDataBoolByKey("autoFightValue", on);
}

// --- speed ---

void FightControls::showSpeed() const {
  const bool fast = m_battle.speed() > 0;
  // Speeds count from 0 and pictures from 1: speed 0 shows qx_kuaisu1x1.png, speed 1 shows
  // qx_kuaisu1x2.png.
  ui["Image_31"].setPicture(fmt::format("qx_kuaisu1x{}.png", m_battle.speed() + 1));
  ui["autofight_effect_0"].setVisible(fast).showEffect("zd_xuanzhuan", fast);
}

void FightControls::clickTimeScaleCB() {
  const GameRole& role = GameRole::getRole();
  const SpeedChoice choice = nextSpeed(m_battle.speed(), role.teamLevel, role.vip);
  // A refusal does not end the call; the next line decides by the speed alone whether there is
  // anything to set and store.
  if (!choice.refusal.empty()) tell(choice.refusal);
  if (choice.speed == m_battle.speed()) return;
  m_battle.setSpeed(choice.speed);
  showSpeed();
  setRoleUserDataIntByKey("fightSpeed", choice.speed);
}

// --- skipping ---

void FightControls::BtnSkipFightClick() {
  // With a result taken the battle is already over, and a late tap must not end it again.
  if (m_battle.result) return;
  if (m_battle.levelType == fight_type_guideStart) return m_battle.endFight();
  // Only this fight type asks canSkip below; the others, apart from the opening fight, leave
  // through replayCB.
  if (m_battle.levelType != fight_type_huodong1) return replayCB();
  if (EventDefenseData::getInstance().canSkip()) return m_battle.eventDefenseSkipFight();
  tell("txt_skip_after_pass");
}

// --- the tutorial ---

void FightControls::guideAutoFight(int guide, const View::Call& done) {
  const bool ofAuto = guide == ForceType_autoFight;
  const auto report = polling([guide] { reportGuide(guide); });  // the fight goes on at once
  if (ofAuto ? m_battle.autoFightFlag : m_battle.speed() > 0) {
    report();  // he has found it by himself, and the finger would turn it off
    return done();
  }
  const View button = ui[ofAuto ? "btn_auto" : "Button_2"];
  // Runs after this method has returned, so it holds copies of report and done.
  const auto tapped = [=, this] {
    report();
    ofAuto ? atomicfight() : clickTimeScaleCB();
    done();
  };
  GuideTip& finger = pointAt(button, {&button.node(), tapped});
  finger.showMengban(true);
  finger.say(txt(ofAuto ? "txt_guide_auto" : "txt_guide_speed"));
}

void FightControls::guideCombineSkill(const Row& event, const View::Call& done) {
  const View button = ui["BtnCombinedSkill"], frame = ui["kuang"];
  // The skill's id is read now, because event is only a reference and the tap comes later.
  const auto fire = [=, skill = event.whole(GuideEvent_SkillId)] {
    button.setVisible(false);
    frame.setVisible(false);
    cclog(fmt::format("BtnCombinedSkillClick({0}) GROUP_{0}", skill));
    done();
  };
  frame.setVisible(true);
  button.setVisible(true).setPicture(event.text(GuideEvent_SkillIcon));
  GuideTip& finger = pointAt(button, {&button.node(), fire});
  finger.showMengban(true);
  const SkillLook skill = readSkillLook(GameData::getInstance(), event.whole(GuideEvent_SkillId));
  finger.say(fill(txt("txt_guide_combined"), skill.name), event.text(GuideEvent_SkillIcon));
}

}  // namespace plorx
