/*
 * Shows the rune button and turns a tap into a cast when the battle allows it. Two things must
 * agree: setFuLuState() decides whether the panel takes touches, and m_ready tells whether the
 * doors have finished opening. Frame events of the layout's animation set both. Without runes `ui`
 * stays empty and m_hasRune false.
 */
#include "features/fight/hud/RuneButton.h"

#include "battle/driver/FightLogicManager.h"
#include "features/fight/hud/Flash.h"
#include "net/Poll.h"
#include "runtime/Texts.h"
#include "tables/GameData.h"
#include "widgets/guide/Guidance.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {

RuneButton::RuneButton(const View& hud, FightLogicManager& battle) : m_battle(battle) {
  hud["fulu_forbid"].setVisible(!battle.runesCount());
  if (!battle.runesCount()) return;
  ui = hud["fulu_pos"].addLayout("1gamelayer/fulu");
  m_panel = ui["Panel_fulu"];

  GameData& tables = GameData::getInstance();
  const Ref<Rune> best = tables.getOfudaById(-1);
  // The rune brought along comes first. The opening fight falls back on the one found under -1,
  // and 0 means none, which leaves the icon without a picture.
  const int rune = battle.setup().rune ? battle.setup().rune->id
                   : forShow() && best ? best->o_id
                                       : 0;
  m_hasRune = rune > 0;
  if (m_hasRune) {
    ui["fulu_icon"].setPicture(itemPicture(tables.getDaoJuCSVFile().getRowDataByKey(rune)));
  }
  setCount(battle.runesLeft());

  ui.onFrameEvent("open_end",
                  [this] { setFuLuState(m_battle.canUseFulu() ? FuLuYouXiao : FuLuWuXiao, true); });
  ui.onFrameEvent("begin_end", [this] { m_ready = true; });
  // The opening fight gets no touch handler, and its doors wait for setGuideStartFight().
  if (forShow()) return;
  m_panel.bindTouch("符箓按钮", [this] { FuluClick(); });
  openDoors();
}

bool RuneButton::forShow() const { return m_battle.levelType == fight_type_guideStart; }

void RuneButton::setFuLuState(FuLuState state, bool always) const {
  // Without a rune this also returns before the layout is touched, which may be empty.
  if (!m_hasRune || (forShow() && !always)) return;
  const bool usable = state != FuLuWuXiao;
  ui["fulu_icon"].setVisible(true).setGrey(!usable);
  ui["fuluCountLabel"].setVisible(true);
  ui["fulu_hint"].showEffect("futs", state == FuLuShiYongTiShi);
  m_panel.setTouchable(usable);
}

void RuneButton::setCount(int left) const { ui["fuluCountLabel"].setText(left); }

void RuneButton::openDoors() {
  // Taps are ignored until the "begin_end" frame sets this again.
  m_ready = false;
  if (ui) ui.play("begin");
}

// For the first round they are open already.
void RuneButton::open() {
  // The first call just sets the flag; from the second on the doors open.
  if (std::exchange(m_foughtBefore, true) && !forShow()) openDoors();
}

void RuneButton::close() {
  if (!ui || forShow()) return;
  m_ready = false;
  ui.play("close");
}

void RuneButton::FuluClick() {
  if (!m_ready || m_battle.getGameState() != ZhanDouState) return;
  m_battle.shiFangFuLuDongHua();
  playOnce(ui["fulu_hint"], "effects/fl_dj_");
}

// --- the tutorial ---

void RuneButton::setGuideStartFight() { openDoors(); }

void RuneButton::startGuideFulu() {
  // The fight goes on meanwhile.
  const auto report = polling([] { reportGuide(ForceType_fuluClick); });
  // He may have thrown one by himself.
  if (!m_hasRune || !m_battle.canUseFulu()) return report();
  m_battle.stopGameLayer();
  setFuLuState(FuLuShiYongTiShi, false);
  // The battle must go on before FuluClick(), which does nothing outside ZhanDouState.
  const auto tapped = [this, report] {
    report();
    m_battle.goOnFight();
    FuluClick();
  };
  GuideTip& finger = pointAt(m_panel, {&m_panel.node(), tapped});
  finger.showMengban(true);
  finger.say(txt("txt_guide_rune"));
}

}  // namespace plorx
