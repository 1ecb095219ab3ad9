#include "startup/PreLoading.h"

#include <algorithm>
#include <sstream>

#include "engine/base/Guard.h"
#include "engine/controls/Text.h"
#include "engine/scene/Director.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "runtime/EventEmitter.h"
#include "runtime/Fill.h"
#include "runtime/GlobalEvents.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "startup/Logout.h"
#include "startup/WaitingScene.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {
namespace {

constexpr size_t kModulesAFrame = 10;

using DataStep = void (*)(GameData&);
constexpr DataStep kDataSteps[] = {
    [](GameData&) {},  // the hub itself
    [](GameData&) {},  // its general values, which stand in its fields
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

std::vector<std::string> readModules() {
  const auto text = Platform::current().files->read("res/preloading.txt");
  if (!text) throw ScriptError("res/preloading.txt is missing");
  std::istringstream lines(*text);
  std::vector<std::string> modules;
  for (std::string line; std::getline(lines, line);) modules.push_back(line);
  return modules;
}

}  // namespace

PreLoading::PreLoading() : m_modules(readModules()) {
  m_hint = showWaitingScene(txt("txt_cv_zzjz")).hint;
  nexttick(*this, [this] { start(); });
  EventEmitter::getInstance().on(
      ge_load_ofuda, keyOf<&PreLoading::showPercent>(),
      [this](const std::any& done) {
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
    case State::Modules:
      loadModules();
      break;
    case State::Data:
      runDataStep();
      break;
    case State::Complete:
      return finish();
  }
  showPercent();
}

void PreLoading::loadModules() {
  const size_t frames = (m_modules.size() + kModulesAFrame - 1) / kModulesAFrame;
  m_percent = std::min(50.0, 50.0 * static_cast<double>(m_index) / static_cast<double>(frames));
  for (size_t i = m_index * kModulesAFrame; i < (m_index + 1) * kModulesAFrame; ++i) {
    if (i == m_modules.size()) {
      m_index = 0;
      m_state = State::Data;
      return;
    }
    ScriptMgr::current().qk_require(m_modules[i]);
  }
  ++m_index;
}

void PreLoading::runDataStep() {
  const double steps = std::size(kDataSteps);
  m_percent = std::min(100.0, 50 + 50 * static_cast<double>(m_index + 1) / steps);
  GameData& data = GameData::getInstance();
  if (m_index < std::size(kDataSteps)) {
    kDataSteps[m_index++](data);
  } else if (std::exchange(data.createOfudaOver, false)) {
    m_state = State::Complete;
  }
}

void PreLoading::showPercent() {
  if (!m_showsTalismans) m_hint->setText(fill(txt("txt_rgx_cshyxsj"), 0.8 * m_percent));
}

void PreLoading::finish() {
  m_timer.stop();
  m_hint->setText(txt("txt_rgx_jzwc"));
  nexttick(*this, [] {
    ModulesManager::getInstance().excuteModuleByID(MODULE_LOGIN);
    logoutDone();
  });
}

}  // namespace plorx
