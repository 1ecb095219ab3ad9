#pragma once

#include <vector>

#include "engine/base/Ref.h"
#include "player/guide/GuideObject.h"
#include "player/guide/TipGuideObject.h"

class MsgGuideInfo;

namespace plorx {

// Which steps of the tutorial are done, which one runs, and what comes next. Forced guides and tip
// guides are two sequences in the order of their tables; at most one guide of each is current.
class GuideManager : public Owner {
 public:
  GuideManager();
  static GuideManager& getInstance();

  // What an answer says of finished guides. Moves both sequences on.
  void setGuideInfo(const MsgGuideInfo& info);

  // --- forced guides ---
  // 0 while none is active: every screen asks this one.
  int getCurrentGuideId() const;
  bool isCurrentGuideId(int guide) const { return !isOver() && guide == getCurrentGuideId(); }
  // Also of a tutorial that is over or switched off.
  bool isfinishGuide(int guide) const;
  // The current one in whatever state; null when all are done.
  const GuideObject* getCurrentObject() const { return m_currentGuide; }
  // Looks whether the current guide can start by now, or another one cuts in.
  void ifTrueCheckGuide();

  // --- tip guides ---
  // Null once every award is claimed.
  TipGuideObject* getCurrentTipGuide() const { return m_currentTipGuide; }
  // 0 unless the player follows the current one.
  int getTipGuideCurrentForceGuideId() const;
  void ifTrueCheckTipGuide();
  // The player has used the function that this guide shows, perhaps before its turn.
  void sendFinishIfNot(int guide);

  // --- both ---
  // A guide leads the player's hand.
  bool isInGuide() const;
  bool isShowRightUpGuide() const;
  // The stage that the running guide leads to, given the highest open one; 0 for none.
  int getLevelId(int highestStage) const;

 private:
  // No forced guide is left, or a developer has switched them off.
  bool isOver() const;
  void getNewForceGuide();
  void checkCurrentTipGuide();
  // True when the current guide runs, or has just finished by itself.
  bool checkMyState();
  bool cutIn(int guide, bool reached);

  std::vector<GuideObject> m_force_sequence;
  std::vector<TipGuideObject> m_tip_sequence;
  GuideObject* m_currentGuide = nullptr;
  TipGuideObject* m_currentTipGuide = nullptr;
};

}  // namespace plorx
