#pragma once

#include <vector>

#include "widgets/Screen.h"
#include "widgets/team/LoadoutSlot.h"

namespace plorx {

// A grid of treasures or runes, with the chosen one's text beside it.
class LoadoutPicker : public Screen {
 public:
  // For the tutorial: the finger goes to the first that is held, and then to OK.
  void lead();

 protected:
  struct Words {
    const char *title, *empty;
  };
  LoadoutPicker(Words words, std::vector<Loadout> things, int current, Callback<int> onOk);

 private:
  void tap(size_t index);
  void choose(size_t index);
  void confirm();

  std::vector<Loadout> m_things;
  std::vector<View> m_cells;
  Loadout m_chosen;
  Callback<int> m_onOk;
};

class LevelTrumpSelectLayer : public LoadoutPicker {
 public:
  explicit LevelTrumpSelectLayer(int current, Callback<int> onOk = {});
  // The activated ones, the best colour first.
  static std::vector<Loadout> offer();
};

class LevelRuneSelectLayer : public LoadoutPicker {
 public:
  explicit LevelRuneSelectLayer(int current, Callback<int> onOk = {});
  // Also those that are used up, in the server's order.
  static std::vector<Loadout> offer();
};

}  // namespace plorx
