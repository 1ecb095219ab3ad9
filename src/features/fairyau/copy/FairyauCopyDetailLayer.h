#pragma once

#include "features/fairyau/copy/CopyRecords.h"
#include "widgets/Screen.h"

namespace plorx {

// One stage of the dungeon: its enemies and drops, whether another member holds it, and the fight.
class FairyauCopyDetailLayer : public Screen {
 public:
  // `ask` runs when others may have cleared it meanwhile.
  FairyauCopyDetailLayer(const CopyChapter& chapter, const CopyStage& stage, Callback<> back,
                         Callback<> ask);

  int stage() const { return m_stage.id; }

 private:
  void askHold();
  void showHold(int seconds);
  // The team, then whether the stage is still free, then its enemies.
  void challenge();
  void askForFight();
  void startFightCopy() const;

  const CopyStage m_stage;
  const Callback<> m_ask;
};

}  // namespace plorx
