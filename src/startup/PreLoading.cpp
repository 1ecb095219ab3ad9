/*
 * Gets files, tables and talismans ready behind a waiting scene, a little in every tick, and then
 * opens the login module. step() moves from Ahead, until the reading list is done, through Data,
 * one table step a tick, to Complete. The two working states fill m_percent to 50 and to 100,
 * which is shown as 0 to 80; the talismans' own events show the rest.
 */
#include "startup/PreLoading.h"

#include <algorithm>

#include "engine/controls/Text.h"
#include "engine/scene/Director.h"
#include "runtime/EventEmitter.h"
#include "runtime/Fill.h"
#include "runtime/GlobalEvents.h"
#include "runtime/Texts.h"
#include "startup/Logout.h"
#include "startup/WaitingScene.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {
namespace {

using DataStep = void (*)(GameData&);
// Each entry is the work of one tick; the percentages follow from the length of the list.
constexpr DataStep kDataSteps[] = {
    [](GameData& data) { data.getDaoJuCSVFile(); },
    [](GameData& data) { data.getOfudaSkillCSVFile(); },
    [](GameData& data) { data.getJiNengCSVFile(); },
    [](GameData& data) { data.getJiNengShengJiXiaoHaoCSVFile(); },
    [](GameData& data) { data.getJiNengMiaoShuCSVFile(); },
    [](GameData& data) { data.getStatusCSVFile(); },
    [](GameData& data) { data.getJiNengShouJiIdFile(); },
    [](GameData& data) { data.getJiNengShouJiEffectFile(); },
    [](GameData& data) { data.readlevel(); },
    [](GameData& data) { data.loadOfudaData(); },
    [](GameData& data) { data.getHeadConfigCSVFile(); },
    [](GameData& data) { data.getTipsCSVFile(); },
};

}  // namespace

PreLoading::PreLoading() {
  m_hint = showWaitingScene(txt("txt_cv_zzjz")).hint;
  nexttick(*this, [this] { start(); });
  EventEmitter::getInstance().on(
      ge_load_ofuda, keyOf<&PreLoading::showPercent>(),
      [this](const std::any& done) {
        // From the first such event on showPercent() is silent, or both would write to the same
        // hint. A value of 0.5 shows 90.
        m_showsTalismans = true;
        m_hint->setText(fill(txt("txt_rgx_cshyxsj"), 80 + 20 * std::any_cast<double>(done)));
      },
      this);
}

void PreLoading::start() {
  m_timer = Timer(0, [this](double) { step(); });
}

void PreLoading::step() {
  Director::get().hurry();
  switch (m_state) {
    case State::Ahead:
      readAhead();
      break;
    case State::Data:
      runDataStep();
      break;
    case State::Complete:
      // Returns past showPercent(), which would write over the closing text.
      return finish();
  }
  showPercent();
}

// All that is there already takes no time: usually the logos have left nothing to do.
void PreLoading::readAhead() {
  m_ahead.step();
  m_percent = std::max(m_percent, 50 * m_ahead.share());  // a layout adds its pictures to the list
  if (m_ahead.isDone()) m_state = State::Data;
}

void PreLoading::runDataStep() {
  const double steps = std::size(kDataSteps);
  // The first of the 12 steps gives about 54, the last 100; the cap is for the ticks after that,
  // when m_index stays at 12 and only the talismans are awaited.
  m_percent = std::min(100.0, 50 + 50 * static_cast<double>(m_index + 1) / steps);
  GameData& data = GameData::getInstance();
  if (m_index < std::size(kDataSteps)) {
    kDataSteps[m_index++](data);
  } else if (std::exchange(data.createOfudaOver, false)) {
    // Reading the flag has also cleared it, so a later run does not take it for its own.
    m_state = State::Complete;
  }
}

void PreLoading::showPercent() {
  if (!m_showsTalismans) m_hint->setText(fill(txt("txt_rgx_cshyxsj"), 0.8 * m_percent));
}

void PreLoading::finish() {
  m_timer.stop();
  m_hint->setText(txt("txt_rgx_jzwc"));
  // The mark of a running logout is lifted only after the login module was called; until then
  // further reports count as the same logout.
  nexttick(*this, [] {
    ModulesManager::getInstance().excuteModuleByID(MODULE_LOGIN);
    logoutDone();
  });
}

}  // namespace plorx
