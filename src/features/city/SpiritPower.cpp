/*
 * Shows the spirit power that has gathered in the city's building and lets the player collect it.
 * No amount is kept here: each refresh works it out from the role's rate, the time of its last
 * update and the server's clock. Collecting sends a request, and the display follows when the
 * answer comes.
 */
#include "features/city/SpiritPower.h"

#include <algorithm>

#include "features/income/ConvertData.h"
#include "player/GameRole.h"
#include "runtime/Bounded.h"
#include "tables/GameData.h"
#include "tables/ServerClock.h"
#include "ui/QKTool.h"
#include "ui/Tell.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

SpiritRate ownRate() {
  const GameRole& role = GameRole::getRole();
  return {GameData::getInstance().HOOK_LINGLI_CD, role.lingli_add, role.MAX_HOOK_LINGLI};
}

SpiritStore ownStore() {
  return spiritStore(ownRate(), ServerClock::getInstance().getNowTime() -
                                    GameRole::getRole().lingli_last_update_time);
}

std::string amountText(const SpiritStore& store) {
  return fill("%d/%d", store.amount, ownRate().cap);
}

}  // namespace

// Power grows in whole steps, and the last one may be cut off by the cap. With interval 10, step 3
// and cap 10 it takes 4 steps, or 40 seconds. After 25 seconds there are 6, with 15 seconds to go;
// at 40 the 12 is cut to 10. Rates of zero or less return early, which also avoids a division by
// zero.
SpiritStore spiritStore(const SpiritRate& rate, int64_t elapsed) {
  if (rate.interval <= 0 || rate.step <= 0 || rate.cap <= 0) return {};
  const int64_t steps = (int64_t{rate.cap} + rate.step - 1) / rate.step;
  const int64_t toFull = steps * rate.interval;
  // A clock behind the last update counts as no time passed, and a long absence counts only up to
  // the full store.
  elapsed = std::clamp<int64_t>(elapsed, 0, toFull);
  return {std::min<int64_t>(elapsed / rate.interval * rate.step, rate.cap), toFull - elapsed};
}

SpiritPower::SpiritPower(const View& city)
    : m_building(city["button_dzll"]),
      m_info(city["node_linli"]),
      m_collected(m_building["node_effect_place"].addLayout("effects/main_scene_linli_effect_2")),
      m_full(m_building["image_frame"].addLayout("1mainScene/main_scene_linli_effect_3")) {
  m_building["node_effect_place"]
      .addLayout("1mainScene/main_scene_linli_effect_1")
      .play(0, 17, true);
  m_collected.setVisible(false);
  m_full.play(0, 26, true);
  m_building.bindBTN("提取灵力", [this] { getFairy(); });
  city["button_linli_info"].bindHold([this] { showInfoLingLi(); },
                                     [this] { m_info.setVisible(false); });
  refresh();
}

void SpiritPower::refresh() {
  const GameRole& role = GameRole::getRole();
  // The picture is set again only when the element has changed, not on each refresh.
  if (std::exchange(m_element, role.wuxing) != role.wuxing) {
    m_building["image_hero"].setPicture(
        fill("ui/dazuo/img_dazuo_kp0%d_%d.png", role.wuxing, boundedSum(role.roleSex, 1)));
  }
  const SpiritStore store = ownStore();
  m_building.setTouchable(store.amount != 0);
  m_building["label_linli"].setText(amountText(store));
  m_building["loadingBar"].setProgress(static_cast<double>(store.amount), role.MAX_HOOK_LINGLI);
  m_full.setVisible(store.amount >= role.MAX_HOOK_LINGLI);
}

void SpiritPower::getFairy() {
  // Checked again at the press, as the touch state dates from the last refresh.
  if (ownStore().amount == 0) {
    tell("txt_not_task_lingli_time");
    return;
  }
  ConvertData::getInstance().reqIncome(ConvertData::GET_FAIRY, onAnswer(*this, [this] {
                                         tell("txt_tiqu_chenggong");
                                         m_collected.setVisible(true).play(0, 11);
                                         refresh();
                                       }));
}

void SpiritPower::showInfoLingLi() const {
  const GameRole& role = GameRole::getRole();
  const SpiritStore store = ownStore();
  const int bonus = role.lingli_right_add_ratio;
  m_info["label_shouyi"].setText(amountText(store));
  m_info["label_canchu"].setText(
      fill(txt("txt_zhiman_lingli_speed_time"), role.lingli_restore_num));
  m_info["label_time"].setText(QKTool::sToTMS(static_cast<double>(store.secondsToFull), true));
  // The ratio is in tenths of a percent, and the remainder is dropped: 125 shows +12%.
  m_info["label_lindi"].setText(bonus > 0 ? fill("+%d%%", bonus / 10) : txt("txt_not"));
  m_info.setVisible(true);
}

}  // namespace plorx
