#pragma once

#include "ui/HoldToRepeat.h"
#include "ui/View.h"

namespace plorx {

struct ItemFacts;

// Something of which the player chooses some, with "chosen/held" and a minus: fills the layout
// "1forge/resolveItem".
struct PickTile {
  View ui;

  void show(const ItemFacts& item) const;
  // With none chosen the name stands in place of the numbers, unless `always` is set.
  void showChosen(int chosen, int held, bool always = false) const;
  void bind(HoldToRepeat hold, HoldToRepeat::Step add, View::Call remove,
            std::string opname = {}) const;
};

}  // namespace plorx
