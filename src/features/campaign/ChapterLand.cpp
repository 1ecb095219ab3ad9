/*
 * Draws one chapter as a wide scrolling land: tiled ground, a dotted path and a button for each
 * stage. build creates the views and records them in m_stops, in the order of the path. refresh,
 * scrollTo and buttonOf work on that record, so they need a build first. refresh can run again by
 * itself when stars or locks change, since it alters the looks and not the places.
 */
#include "features/campaign/ChapterLand.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/controls/ScrollView.h"
#include "engine/scene/Action.h"
#include "features/campaign/StageLooks.h"
#include "runtime/Find.h"
#include "startup/PictureLoading.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

constexpr float kAboveTabs = 50;  // the table's places know nothing of the strip at the bottom
// The margin is the land kept free to the right of a stage; the step length is the distance
// between two dots of the path.
constexpr float kMargin = 260, kStepLength = 24;
constexpr Color kEliteLight = Color::rgb(0x9084B4);
constexpr Color kWalked = Color::rgb(0xFFD76A), kAhead = Color::rgb(0xB9C0CC);

// The middle of "{{x,y},{w,h}}".
Vec2 placeOf(const LevelData& level) {
  Rect area;
  // The spaces in the pattern accept any or no whitespace. "{{100,200},{80,60}}" has its middle at
  // 140,230 and comes back as 140,280 after the lift above the tabs.
  std::sscanf(level.levelIconArea.c_str(), " { { %f , %f } , { %f , %f", &area.x, &area.y,
              &area.width, &area.height);
  return area.center() + Vec2{0, kAboveTabs};
}

std::string groundOf(int chapter) {
  return fill("originalRes/background_UI/qx_ditu_%d.png", chapter);
}

}  // namespace

ChapterLand::ChapterLand(const View& ui, std::function<void(CampaignStage)> tapped)
    : m_ui(ui), m_tapped(std::move(tapped)) {
  m_ui["land"].as<ScrollView>().setBounce(false);
}

void ChapterLand::paintGround(int chapter) { paintBackground(groundOf(chapter)); }

void ChapterLand::build(int kind, int chapter) {
  // The stops hold views of the old page, so they go together with the children removed below.
  m_stops.clear();
  for (const char* layer : {"ground", "path", "stages"}) m_ui[layer]->removeAllChildren();
  float width = kWorldSize.width;
  const StageMaps::ChapterMap& chapters = GameData::getInstance().getChapterConfigMap(kind);
  if (const auto ids = chapters.find(chapter); ids != chapters.end()) {
    for (const int id : ids->second) {
      const CampaignStage stage{kind, id};
      const Vec2 at = placeOf(stage.record());
      // The first path enters from the left edge at the stage's own height; each later one starts
      // at the stop before.
      const Vec2 from = m_stops.empty() ? Vec2{0, at.y} : m_stops.back().ui->position();
      m_stops.push_back({stage, addStage(stage, at), addPath(from, at)});
      // A stage at x 2000 widens the land to 2260. The land never gets narrower than the world.
      width = std::max(width, at.x + kMargin);
    }
  }
  m_ui["land"].as<ScrollView>().setInnerSize({width, kWorldSize.height});
  addGround(kind, chapter, width);
  // The arrows must not turn to an empty page.
  for (const int beside : {chapter, chapter - 1, chapter + 1}) {
    // The chapter shown is painted first, then its neighbours; those that the map lacks, such as
    // the one before the first, are skipped.
    if (chapters.contains(beside)) paintGround(beside);
  }
  refresh();
}

// Every second picture is mirrored, so that they meet without a seam.
void ChapterLand::addGround(int kind, int chapter, float width) const {
  const View sample = m_ui["ground_sample"];
  const float step = sample->contentSize().width;
  // Tiles are laid until they cover the width: for 2260 and tiles of 1000 that is three, centred
  // at 500, 1500 and 2500.
  for (int i = 0; static_cast<float>(i) * step < width; ++i) {
    const View tile = m_ui["ground"].addItem(sample);
    tile.setPicture(groundOf(chapter));
    tile->setPosition((static_cast<float>(i) + 0.5f) * step, kWorldSize.height / 2);
    tile->setScale(i % 2 == 0 ? 1 : -1, 1);
    if (kind == plot_elite) tile.setColor(kEliteLight);
  }
}

std::vector<View> ChapterLand::addPath(Vec2 from, Vec2 to) const {
  std::vector<View> steps;
  // A distance of 240 gives a count of 10 and nine dots, as both ends are left to the stages.
  // Stages closer than two step lengths get no dots, and the division below is never reached with
  // 0.
  const int count = static_cast<int>(std::hypot(to.x - from.x, to.y - from.y) / kStepLength);
  for (int i = 1; i < count; ++i) {
    const float share = static_cast<float>(i) / static_cast<float>(count);
    // Eases the height in and out, so the path leaves and reaches the stages level. A quarter of
    // the way along, the share 0.25 gives a bend of about 0.16; halfway both are 0.5.
    const float bend = share * share * (3 - 2 * share);
    steps.push_back(m_ui["path"].addItem(m_ui["step_sample"]));
    steps.back()->setPosition(std::lerp(from.x, to.x, share), std::lerp(from.y, to.y, bend));
  }
  return steps;
}

View ChapterLand::addStage(CampaignStage stage, Vec2 at) const {
  const View ui = m_ui["stages"].addItem(m_ui["stage_sample"]);
  ui->setName(fill("stage_%d", stage.id));
  ui->setPosition(at);
  ui["stage_name"].setText(stageTitle(stage));
  ui["boss"].setVisible(stage.record().levelType == LevelData::BOSS_LEVEL);
  // The callback and the stage are copied, so a tap does not depend on this object or on m_stops.
  ui["enter"].bindTouch("选择关卡", [tapped = m_tapped, stage] { tapped(stage); });
  // The two moves cancel out, so the marker does not drift as it repeats.
  ui["marker"]->runAction(action::repeatForever(
      action::sequence({action::moveBy(0.45, {0, 12}), action::moveBy(0.45, {0, -12})})));
  return ui;
}

void ChapterLand::refresh() const {
  for (const auto& [stage, ui, steps] : m_stops) {
    const LevelData& level = stage.record();
    const bool open = stage.isOpen(), newest = stage == CampaignStage::highest(stage.kind);
    ui["picture"].setPicture(stagePicture(open ? level.levelOpenedIcon : level.levelLockedIcon));
    for (const char* part : {"picture", "frame", "boss"}) ui[part].setGrey(!open);
    ui["locked"].setVisible(!open);
    ui["marker"].setVisible(newest);
    ui["glow"].setVisible(newest);
    showStars(ui["stars"].setVisible(open), level.score);
    // The dots belong to the stage they lead to and change color once it is open.
    for (const View& step : steps) step.setColor(open ? kWalked : kAhead);
  }
}

const ChapterLand::Stop* ChapterLand::find(int stageId) const {
  const auto idOf = [](const Stop& s) { return s.stage.id; };
  // Null for a stage that is not on this page. The pointer is into m_stops and is good until the
  // next build.
  return findIn(m_stops, idOf, stageId);
}

void ChapterLand::scrollTo(int stageId) const {
  auto& land = m_ui["land"].as<ScrollView>();
  const Stop* stop = find(stageId);
  // Moves the stage to the middle of the screen. In a world 1280 wide, a stage at 2000 gives
  // -1360, which is then held at the land's right end; one at 300 gives 340, which becomes 0, the
  // left end. An unknown stage also leads to the left end.
  const float x = stop ? kWorldSize.width / 2 - stop->ui->position().x : 0;
  land.setOffset({std::round(std::clamp(x, land.minOffset().x, 0.f)), 0});
}

View ChapterLand::buttonOf(int stageId) const {
  const Stop* stop = find(stageId);
  // An empty View tells the caller that the stage has no button here.
  return stop ? stop->ui["enter"] : View();
}

}  // namespace plorx
