#pragma once

#include "features/cave/CaveData.h"

namespace plorx {

// How a kind of cave is shown, on every screen.
struct CaveKind {
  CaveData::Kind kind;
  const char *title, *offerTitle, *offer, *resourceWord;  // names of texts
  const char *resourceIcon, *icon, *backdrop;             // pictures

  static const CaveKind& of(CaveData::Kind kind);
  static const CaveKind& ofCave(int caveId) { return of(CaveData::kindOf(caveId)); }
};

}  // namespace plorx
