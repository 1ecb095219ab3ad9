/*
 * Sorts the two guide sheets into maps once, in the constructor; the queries then read only these
 * maps. Guides are kept by id, with their building and button in maps of their own, and battle
 * events are grouped by round.
 */
#include "tables/GuideTables.h"

#include "tables/columns/System.h"
#include "tables/GameTables.h"

namespace plorx {

namespace {

constexpr int kCombinedSkill = 4;  // the event type that shows a combined skill's button

}  // namespace

GuideTables::GuideTables(GameTables& tables) {
  const QKCSVFile& guides = tables.getGuideDataConfCSVFile();
  for (int i = 0; i < guides.getRows(); ++i) {
    const Row row = *guides.getRowData(i);
    const int guide = row.whole(guideItem_id);
    // A later row with the same id replaces the earlier one. The building and button maps change
    // only for a value above 0, so there an earlier row's entry can remain.
    m_guides[guide] = row;
    if (const int building = row.whole(config_system_module_id); building > 0)
      m_buildings[guide] = building;
    if (const int button = row.whole(config_system_function_id); button > 0)
      m_functionButtons[guide] = button;
  }
  const QKCSVFile& events = tables.getGuideEventConfCSVFile();
  for (int i = 0; i < events.getRows(); ++i) {
    const Row row = *events.getRowData(i);
    m_events[row.whole(GuideEvent_SceneId)].push_back(row);
  }
}

double GuideTables::getGuideConfig(int guide, int column) const {
  const auto found = m_guides.find(guide);
  // A guide of 0 or less means none, even if the sheet has a row by that id.
  return guide > 0 && found != m_guides.end() ? found->second.number(column, 0) : 0;
}

Vec2 GuideTables::getMainSceneOffset(int guide) const {
  return {static_cast<float>(getGuideConfig(guide, guideItem_main_offsetx)), 0};
}

const GuideTables::Events* GuideTables::getGuideEvent(int round) const {
  const auto found = m_events.find(round);
  return found == m_events.end() ? nullptr : &found->second;
}

Row GuideTables::getCurrentGuideEvent(int round, double from, double to) const {
  if (const Events* events = getGuideEvent(round)) {
    for (const Row& event : *events) {
      const double time = event.number(GuideEvent_EventTime, 0);
      // The span is open at its start and closed at its end, so spans that follow on each other
      // find an event once: one at 16 belongs to 0 to 16, not to 16 to 33. An event at 0 needs a
      // start below 0.
      if (from < time && time <= to) return event;
    }
  }
  return {};
}

std::vector<std::string> GuideTables::getAllCommbineSkillId() const {
  std::vector<std::string> skills;
  for (const auto& [round, events] : m_events) {
    for (const Row& event : events) {
      if (event.whole(GuideEvent_EventType) != kCombinedSkill) continue;
      // Skills come by round, then in table order. Repeats stay, and an event without a skill cell
      // adds an empty string.
      skills.emplace_back(event.cell(GuideEvent_SkillId).value_or(""));
    }
  }
  return skills;
}

}  // namespace plorx
