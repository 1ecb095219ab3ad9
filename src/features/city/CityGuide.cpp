#include "features/city/CityGuide.h"

#include <algorithm>

#include "engine/controls/ScrollView.h"
#include "engine/scene/Director.h"
#include "features/city/CityScene.h"
#include "features/city/FunctionBarLayer.h"
#include "features/city/MainUILayer.h"
#include "features/city/TipGuideLayer.h"
#include "player/guide/GuideData.h"
#include "runtime/AppReport.h"
#include "tables/GuideTables.h"
#include "ui/QKUI.h"
#include "widgets/guide/CPlotLayer.h"
#include "widgets/guide/Guidance.h"
#include "widgets/popups/GainHeroLayer.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

constexpr double kAfterBar = 0.1, kPanSeconds = 3;
// From a guided tap until what it opens lies over the city.
constexpr double kOpening = 1;

// What a guide does in the city, after its story if it has one.
enum class Deed { Building, BarButton, Report, Prize, Pan, TipFrame };

struct Step {
  int guide;
  Deed deed;
  bool story = false;
};

// All others point at their building, if their row names one.
constexpr Step kSteps[] = {
    {ForceType_startFight, Deed::Report},  // the battle's own report was refused
    {ForceType_moveScreen, Deed::Pan},
    {ForceType_obtainGold, Deed::Report, true},
    {ForceType_obtainJiangZiYa, Deed::Prize, true},
    {ForceType_ObtainJingPo, Deed::Prize, true},
    {ForceType_fabaosuipian, Deed::Prize, true},
    {ForceType_BonusGold, Deed::Building, true},
    {ForceType_nvwa, Deed::Building, true},
    {ForceType_shop, Deed::Building, true},
    {ForceType_explore, Deed::Building, true},
    {ForceType_strengthEquip, Deed::BarButton, true},
    {ForceType_activeCard, Deed::BarButton, true},
    {ForceType_TaskJumpToInstanc, Deed::BarButton},
    {ForceType_wearEquip, Deed::BarButton},
    {ForceType_cardgrow, Deed::BarButton},
    {ForceType_guidePrize, Deed::TipFrame},
};

Step stepOf(int guide) {
  const auto* step = std::ranges::find(kSteps, guide, &Step::guide);
  return step != std::end(kSteps) ? *step : Step{guide, Deed::Building};
}

GuideManager& guides() { return GuideManager::getInstance(); }

BarSystem barButtonOf(int guide) {
  return static_cast<BarSystem>(guides().getGuideConfig(guide, config_system_function_id));
}

}  // namespace

CityGuide::CityGuide(CityScene& city) : m_city(city) {
  listen(kBarSystemClosedEvent, [this](const std::any&) { startGuide(); });
  View(*this).every("watch", 0, [this] { watch(); });
}

void CityGuide::watch() {
  const int guide = guides().getCurrentGuideId();
  if (guide == m_served) return;
  if (m_served && m_finger && m_finger.get() == GuideTip::live()) m_finger->close();
  if (!isIdle()) return;
  m_served = guide;
  updateTabelPosition();
  const auto again = [this] { View(*this).after("bar", kAfterBar, [this] { startGuide(); }); };
  if (checkBarState(again)) playStep(guide);
}

bool CityGuide::isIdle() const {
  return !m_busy && CityScene::shown() == &m_city && !m_city.isOpening() && isFreeToLead(m_city.ui);
}

void CityGuide::playStep(int guide) {
  userop("startGuide, type:" + std::to_string(guide));
  MainUILayer::shown().checkTipGuide();
  const Step step = stepOf(guide);
  const auto deed = [this, step] {
    switch (step.deed) {
      case Deed::Building:
        return systemModuleGuide(step.guide);
      case Deed::BarButton:
        return functionBarGuide(step.guide);
      case Deed::Report:
        return report(step.guide);
      case Deed::Prize:
        return getGuidePrize(step.guide);
      case Deed::Pan:
        return moveScreen();
      case Deed::TipFrame:
        return guideGetPrize();
    }
  };
  step.story ? playPlot(guide, deed) : deed();
}

void CityGuide::startTipGuide() {
  updateTabelPosition();
  if (!checkBarState([this] { startTipGuide(); })) return;
  const int tip = guides().getTipGuideCurrentForceGuideId();
  barButtonOf(tip) != BarSystem::NONE ? functionBarGuide(tip) : systemModuleGuide(tip);
}

void CityGuide::updateTabelPosition() const {
  for (const int guide :
       {guides().getCurrentGuideId(), guides().getTipGuideCurrentForceGuideId()}) {
    if (guide > 0) m_city.resetViewPoint(guides().tables().getMainSceneOffset(guide).x);
  }
}

bool CityGuide::checkBarState(View::Call retry) {
  const bool needsBar = barButtonOf(guides().getCurrentGuideId()) != BarSystem::NONE ||
                        barButtonOf(guides().getTipGuideCurrentForceGuideId()) != BarSystem::NONE;
  return !needsBar || CityScene::bar().checkFuntionBar({this, std::move(retry)});
}

// A refusal leaves the guide where it is, until the next city.
void CityGuide::report(int guide, View::Call then) {
  reportGuide(guide, onAnswer(*this, std::move(then)));
}

// --- stories and prizes ---

void CityGuide::playPlot(int guide, View::Call then) {
  CPlotLayer::createCPlotLayer(guides().getPlotId(guide), {this, std::move(then)});
}

void CityGuide::moveScreen() {
  const Ref<Node> mask = QKUI::getUI("1commonresource/mask");
  mask->setName("city_pan");
  WindowsManager::popup(mask);
  const float farEnd = m_city.scrollView().minOffset().x;
  const auto pan = [this](float from, float to) {
    return action::custom(kPanSeconds, [=, this](Node&, float share) {
      m_city.resetViewPoint(std::lerp(from, to, share * share * (3 - 2 * share)));
    });
  };
  const auto arrive = [this, mask = View(*mask)] {
    mask->removeFromParent();
    report(ForceType_moveScreen);
    playPlot(ForceType_moveScreen, {});
  };
  runAction(action::sequence({pan(0, farEnd), pan(farEnd, 0), action::call(arrive)}));
}

void CityGuide::getGuidePrize(int guide) {
  const GuideObject* row = guides().getGuideObject(guide);
  const int card = row && guide == ForceType_obtainJiangZiYa ? row->getPrizeId() : 0;
  GuideData::getInstance().clearPrizeItem();
  report(guide, [this, card] {
    if (card <= 0) return showMagicKeyItem(true);
    WindowsManager::popup(GainHeroLayer::create(card, {}));
  });
}

void CityGuide::showMagicKeyItem(bool isForceGuide) {
  GuideData& server = GuideData::getInstance();
  Awards prize;
  for (const auto& [id, count] :
       isForceGuide ? server.getForcetypeItem() : server.getTiptypeItem()) {
    prize.push_back({id, count});
  }
  server.clearPrizeItem();
  showAward(prize, {this, [this] { startGuide(); }});
}

void CityGuide::claimTipAward(int tip) {
  if (std::exchange(m_busy, true)) return;
  const auto given = [this] {
    m_busy = false;
    showMagicKeyItem(false);
  };
  const auto refused = [this](int code) {
    m_busy = false;
    CCMessageBoxForErrno(code);
  };
  GuideData::getInstance().clearPrizeItem();
  GuideData::getInstance().reqGuide(GuideData::GetAward, tip, onAnswer(*this, given, refused));
}

// --- the finger ---

void CityGuide::point(const View& button, View::Call action) {
  m_finger = &pointAt(button, {this, std::move(action)});
}

void CityGuide::restAfterTap() {
  m_busy = true;
  View(*this).after("rest", kOpening, [this] { m_busy = false; });
}

void CityGuide::systemModuleGuide(int guide) {
  const int module_id = guides().getGuideConfig(guide, config_system_module_id);
  const View building = m_city.building(module_id);
  if (!building) return;
  point(building, [this, guide, module_id] {
    if (guides().getGuideConfigBool(guide, config_clickModulefinish)) {
      isTipGuide(guide) ? guides().sendFinishIfNot(guide) : reportGuide(guide);
    }
    restAfterTap();
    m_city.sysIconClickCallback(module_id);
  });
}

void CityGuide::functionBarGuide(int guide) {
  const BarSystem system = barButtonOf(guide);
  const View button = CityScene::bar().getFunctionCheckBox(system);
  if (button) point(button, [system] { CityScene::bar().functionBarInsistOpen(system); });
}

// The guide that teaches the tip frame. Without a frame there is nothing to teach.
void CityGuide::guideGetPrize() {
  const View frame = MainUILayer::shown().tipGuide().getKuang();
  if (!frame) return report(ForceType_guidePrize);
  point(frame, [this] {
    report(ForceType_guidePrize, [] { MainUILayer::shown().tipGuide().getClickCB(); });
  });
}

}  // namespace plorx
