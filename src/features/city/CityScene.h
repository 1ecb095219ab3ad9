#pragma once

#include "features/city/SpiritPower.h"
#include "widgets/Screen.h"

namespace plorx {

class CityGuide;
class FunctionBarLayer;
class ScrollView;

inline constexpr int TAG_MainScene = 100001;

// The city itself: the land that scrolls, and its buildings. It is the lowest layer of its scene,
// below the main UI and the two bars.
class CityScene : public Screen {
 public:
  // `go` is the module that opens on arrival, or 0.
  static Ref<Scene> scene(int go = 0);
  CityScene();

  // --- for the tutorial ---
  // Null outside the city.
  static CityScene* shown();
  // Its buttons and their action: getFunctionCheckBox(), functionBarInsistOpen().
  static FunctionBarLayer& bar();
  CityGuide& guide() const { return *m_guide; }
  // A building has been tapped, and is about to open.
  bool isOpening() const { return m_opening; }
  ScrollView& scrollView() const;
  // At once; 0 is the left end, and the others lie below 0.
  void resetViewPoint(float offset) const;
  // Empty when no building opens that module.
  View building(int module_id) const;
  // What a tap on the building does once its level is reached.
  void sysIconClickCallback(int module_id);

 private:
  void addBuildings();
  void tapBuilding(int module_id);
  void flash(int module_id, const char* effect, int frames, View::Call then);
  void toModuleById(int module_id);
  void showLocks() const;
  void followScroll() const;
  void check();

  void watchRedPoints();
  void askRemains();
  void askContest();
  void askDefences();
  void askMountain();
  void askGuild();
  void showStarBoxes() const;
  void showPoint(int module_id, bool shown) const;

  void askToQuit();
  void knock(int zone);

  SpiritPower m_spirit{ui};
  CityGuide* m_guide = nullptr;  // in the layout
  bool m_opening = false;        // a building's effects are playing
  size_t m_knocks = 0;           // right ones in a row
};

}  // namespace plorx
