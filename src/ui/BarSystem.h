#pragma once

namespace plorx {

class Node;

// The screens that the city's function bar opens, one at a time, in the order of its buttons.
enum class BarSystem { NONE, CARD, KNASPACK, ZHULIAN, WUXING, TASK, FRIEND, RELATION, LIANG_JIE };

// The id under which a system is found, whichever id has opened it.
int moduleOf(BarSystem system);

// What the close button of such a screen does: the screen goes, the bar and the city come back.
void closeBarSystem(Node& screen);

// Custom events. A screen that covers the whole city hides it; closing a system shows it again.
inline constexpr const char* kHideMainEvent = "hideMain";
inline constexpr const char* kShowMainEvent = "showMain";
// From the bar: a system has closed, and the city is the player's again.
inline constexpr const char* kBarSystemClosedEvent = "barSystemClosed";
// To the bar: ask the server whether a task's reward waits; look at the kept tasks; at the cards.
inline constexpr const char* kAskTaskPointEvent = "FUNCTION_BAR_TASK_RED_POINT";
inline constexpr const char* kTaskPointEvent = "updateTaskPoint";
inline constexpr const char* kCardPointEvent = "cardRedPoint";

// The function bar, as those below the city know it.
class FunctionBar {
 public:
  // Null outside the city.
  static FunctionBar* shown();

  // Closes what is open and makes way; gives the node under which the system's screen hangs.
  virtual Node& openSystem(BarSystem system) = 0;
  virtual void closeSystem() = 0;
  // As a press on the button of the cards, the forge, the bag or the tasks; false for other ids.
  virtual bool openFunctionBarModuleById(int module_id) = 0;

 protected:
  ~FunctionBar() = default;
};

}  // namespace plorx
