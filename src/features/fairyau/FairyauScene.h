#pragma once

#include <array>

#include "net/UnderWay.h"
#include "widgets/Screen.h"

namespace plorx {

// Custom event: a screen over the hall has closed, and the guild may have changed.
inline constexpr const char* kGuildUpdateEvent = "updateFairyauMainUI";

// The set of currencies in the resource bars of the guild.

// The guild's scene: the hall for a member, else the guilds to join. It holds at most one screen of
// each kind, and gives each its back key.
class FairyauScene : public SceneScreen {
 public:
  enum Slot {
    BAR,
    HALL,
    APPLY,
    MANAGE,
    LOG,
    MEMBERS,
    TASKS,
    BEAST,
    SHOP,
    TERRITORY_MAP,
    TERRITORY_DETAIL,
    kSlots
  };
  // What MODULE_XM takes as `varg1`. Anything but 0 goes on to the territory map.
  enum Entry { ENTER_HALL, ENTER_TERRITORY };

  explicit FairyauScene(int entry = ENTER_HALL);
  // For its screens. A ScriptError while another scene runs.
  static FairyauScene& running();

  // In place of the screen that the slot holds.
  void add(Slot slot, const Ref<Window>& screen);
  // Closes it; false when there is none.
  bool remove(Slot slot);
  // Null when there is none.
  Window* get(Slot slot) const;

  // With the resource bar, in place of the guilds to join.
  void showHall(int entry = ENTER_HALL);
  // The guilds to join, in place of all that belongs to a guild. A letter that he is writing or a
  // reward that he is looking at stays.
  void showGuilds();
  // The way back of the hall and of the resource bar.
  void returnCB();

 private:
  void askGuild(int entry);
  void askChangedGuild();

  std::array<Weak<Window>, kSlots> m_slots;
  UnderWay m_asking;
};

}  // namespace plorx
