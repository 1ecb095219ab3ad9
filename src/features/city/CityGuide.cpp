/*
 * Leads the player through the city, guide by guide. isReady holds a guide back while something is
 * opening, arriving or resting, and scrolls the land to its place. lead then claims an overdue
 * award, follows a tip or plays the guide's step, which kSteps describes and playStep carries out.
 * A step may begin with a story, and it ends in a report, a prize or a finger on a button. The
 * marks m_isResting and m_tipShown link these calls, so the order in which they are set matters.
 */
#include "features/city/CityGuide.h"

#include <algorithm>

#include "engine/controls/ScrollView.h"
#include "engine/scene/Director.h"
#include "features/city/CityScene.h"
#include "features/city/FunctionBarLayer.h"
#include "features/city/MainUILayer.h"
#include "features/city/TipGuideLayer.h"
#include "net/Poll.h"
#include "player/guide/GuideData.h"
#include "runtime/AppReport.h"
#include "tables/GuideTables.h"
#include "ui/ClearView.h"
#include "ui/QKUI.h"
#include "widgets/guide/CPlotLayer.h"
#include "widgets/guide/Guidance.h"
#include "widgets/popups/GainHeroLayer.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

// One way only: there and back takes 6 seconds.
constexpr double kPanSeconds = 3;
// From a guided tap until what it opens lies over the city.
constexpr double kOpening = 1;

// What a guide does in the city, after its story if it has one.
enum class Deed { Finger, Report, Prize, Pan, TipFrame };

// With a story the deed is the story's callback and so waits for it.
struct Step {
  int guide;
  Deed deed;
  bool story = false;
};

// The finger points at the building or the button of the bar that the guide's row names, if any. So
// do all others, without a story.
constexpr Step kSteps[] = {
    {ForceType_startFight, Deed::Report},  // the battle's own report was refused
    {ForceType_moveScreen, Deed::Pan},
    {ForceType_obtainGold, Deed::Report, true},
    {ForceType_obtainJiangZiYa, Deed::Prize, true},
    {ForceType_ObtainJingPo, Deed::Prize, true},
    {ForceType_fabaosuipian, Deed::Prize, true},
    {ForceType_BonusGold, Deed::Finger, true},
    {ForceType_nvwa, Deed::Finger, true},
    {ForceType_shop, Deed::Finger, true},
    {ForceType_explore, Deed::Finger, true},
    {ForceType_strengthEquip, Deed::Finger, true},
    {ForceType_activeCard, Deed::Finger, true},
    {ForceType_guidePrize, Deed::TipFrame},
};

Step stepOf(int guide) {
  const auto* step = std::ranges::find(kSteps, guide, &Step::guide);
  return step != std::end(kSteps) ? *step : Step{guide, Deed::Finger};
}

GuideManager& guides() { return GuideManager::getInstance(); }

// NONE means that the guide names no button of the bar, and the finger goes to a building instead.
BarSystem barButtonOf(int guide) {
  return static_cast<BarSystem>(guides().getGuideConfig(guide, config_system_function_id));
}

}  // namespace

// A tip leads to its function once: in a later city the player is his own master again.
CityGuide::CityGuide(CityScene& city) : m_city(city) {
  guides().leaveTipGuide();
  listen(kBarSystemClosedEvent, [this](const std::any&) { again(); });
}

bool CityGuide::isReady(int guide) {
  // Each of these would move or cover what the finger points at: the pause after a tap, an award
  // under way, a building's flash or the bar on its way in.
  if (m_isResting || m_tipAwards.isUnderWay()) return false;
  if (m_city.isOpening() || CityScene::bar().isArriving()) return false;
  if (!GuideFollower::isReady(guide)) return false;
  // The guide is noted in the same step, so the land jumps once for it and the player may scroll
  // away afterwards. Guide 0 clears the note without a jump.
  if (std::exchange(m_placedFor, guide) != guide && guide != 0) {
    m_city.resetViewPoint(guides().tables().getMainSceneOffset(guide).x);
  }
  // A building needs no more than this, but a button can only be pointed at while the bar is in
  // view.
  return barButtonOf(guide) == BarSystem::NONE || CityScene::bar().isInView();
}

bool CityGuide::lead(int guide) {
  // Another tip may have taken the finger's place since; that one is left alone.
  if (m_finger && m_finger.get() == GuideTip::live()) m_finger->close();
  userop("startGuide, type:" + std::to_string(guide));
  MainUILayer::shown().checkTipGuide();
  // Awards are caught up on only when no guide is due.
  const int overdue = guide == 0 ? m_tipAwards.overdueTip() : 0;
  if (overdue != 0) {
    // After a refusal, of which he hears nothing, the next city asks again.
    poll([this, overdue] { claimTipAward(overdue); });
  } else {
    isTipGuide(guide) ? leadToTip(guide) : playStep(guide);
  }
  return true;
}

void CityGuide::playStep(int guide) {
  const Step step = stepOf(guide);
  // Copies the step, because a story may end long after this method has returned.
  const auto deed = [this, step] {
    switch (step.deed) {
      case Deed::Finger:
        return pointAtFunction(step.guide);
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
  // Must come before again(), or leadToTip would take the new tip for one already shown and leave
  // it.
  m_tipShown = false;
  // isReady waits for the bar to be in view when the tip's function is one of its buttons.
  if (barButtonOf(guides().getRunningGuideId()) != BarSystem::NONE) CityScene::bar().unfold();
  again();
}

void CityGuide::claimTipAward(int tip) {
  if (!m_isResting) m_tipAwards.claim(tip);
}

void CityGuide::leadToTip(int tip) {
  // The first call after startTipGuide points the finger, the next one leaves the tip.
  std::exchange(m_tipShown, true) ? guides().leaveTipGuide() : pointAtFunction(tip);
}

void CityGuide::pointAtFunction(int guide) {
  barButtonOf(guide) != BarSystem::NONE ? functionBarGuide(guide) : systemModuleGuide(guide);
}

void CityGuide::report(int guide, View::Call then) {
  reportGuide(guide, onAnswer(*this, std::move(then)));
}

// --- stories and prizes ---

void CityGuide::playPlot(int guide, View::Call then) {
  CPlotLayer::createCPlotLayer(guides().getPlotId(guide), {this, std::move(then)});
}

void CityGuide::moveScreen() {
  // The mask lies over the city until arrive removes it. The pan itself runs on this node.
  const Ref<Node> mask = QKUI::getUI("1commonresource/mask");
  mask->setName("city_pan");
  keepClear(*mask);
  WindowsManager::popup(mask);
  const float farEnd = m_city.scrollView().minOffset().x;
  const auto pan = [this](float from, float to) {
    return action::custom(kPanSeconds, [=, this](Node&, float share) {
      // Starts and stops gently: after a quarter of the time the land has gone 0.0625 * 2.5, about
      // 0.16 of the way, and after half the time exactly half.
      m_city.resetViewPoint(std::lerp(from, to, share * share * (3 - 2 * share)));
    });
  };
  const auto arrive = [this, mask = View(*mask)] {
    mask->removeFromParent();
    report(ForceType_moveScreen);
    // Here the story follows the deed, which is why the row in kSteps has none. It does not wait
    // for the report's answer.
    playPlot(ForceType_moveScreen, {});
  };
  runAction(action::sequence({pan(0, farEnd), pan(farEnd, 0), action::call(arrive)}));
}

void CityGuide::getGuidePrize(int guide) {
  const GuideObject* row = guides().getGuideObject(guide);
  // Only this one guide shows a hero card; with 0 the prize is shown as items.
  const int card = row && guide == ForceType_obtainJiangZiYa ? row->getPrizeId() : 0;
  // Emptied before the report, so that showMagicKeyItem finds only what has come in since.
  GuideData::getInstance().clearPrizeItem();
  report(guide, [this, card] {
    if (card > 0) return WindowsManager::popup(GainHeroLayer::create(card, {}));
    showMagicKeyItem();
  });
}

void CityGuide::showMagicKeyItem() {
  Awards prize;
  for (const auto& [id, count] : GuideData::getInstance().getForcetypeItem()) {
    prize.push_back({id, count});
  }
  // The items are already copied; clearing them keeps the next prize from showing them again.
  GuideData::getInstance().clearPrizeItem();
  showAward(prize, {this, [this] { again(); }});
}

// --- the finger ---

void CityGuide::point(const View& button, View::Call action) {
  // Held weakly, since the finger may be gone by the time lead wants to close it.
  m_finger = &pointAt(button, {this, std::move(action)});
}

void CityGuide::restAfterTap() {
  // For this second isReady refuses and claimTipAward does nothing, so that neither gets in the
  // way of what is opening.
  m_isResting = true;
  View(*this).after("rest", kOpening, [this] { m_isResting = false; });
}

void CityGuide::systemModuleGuide(int guide) {
  const int module_id = guides().getGuideConfig(guide, config_system_module_id);
  const View building = m_city.building(module_id);
  // The module may have no building that opens; then there is no finger.
  if (!building) return;
  point(building, [this, guide, module_id] {
    const bool isDone = guides().getGuideConfigBool(guide, config_clickModulefinish);
    // Some guides are finished by the tap itself. They are reported before the building opens,
    // without waiting for an answer; a tip is not reported.
    if (isDone && !isTipGuide(guide)) reportGuide(guide);
    restAfterTap();
    // Joins a normal tap halfway, past the level check and the first flash of tapBuilding.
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
    // The tip's own click follows once the report is answered, and the main UI is looked up anew
    // at that time.
    report(ForceType_guidePrize, [] { MainUILayer::shown().tipGuide().getClickCB(); });
  });
}

}  // namespace plorx
