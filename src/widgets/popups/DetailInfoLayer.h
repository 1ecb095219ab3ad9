#pragma once

#include "widgets/Screen.h"

namespace plorx {

// The note on a currency of the resource bar: how much there is and what it is for, or where it
// comes from.
class DetailInfoLayer : public Screen {
 public:
  enum Kind { USE_VIEW, GET_VIEW };

  DetailInfoLayer(int currency, Kind kind);
  static Ref<DetailInfoLayer> create(int currency, Kind kind) {
    return make<DetailInfoLayer>(currency, kind);
  }
  // Where the middle of the frame's upper edge stands.
  void setDetailFramePosition(Vec2 position) { ui->setPosition(position); }

 private:
  void fillUses(int currency);
  void fillSources(int currency);
};

}  // namespace plorx
