#pragma once

#include <memory>
#include <vector>

#include "engine/base/Ref.h"
#include "player/guide/GuideIds.h"
#include "player/guide/GuideObject.h"
#include "player/guide/TipGuideObject.h"

class MsgGuideInfo;

namespace plorx {

class GuideTables;

// Which steps of the tutorial are done, which one runs, and what comes next. Forced guides and tip
// guides are two sequences in the order of their tables; at most one guide of each is current.
class GuideManager : public Owner {
 public:
  GuideManager();
  ~GuideManager() override;
  static GuideManager& getInstance();

  // What an answer says of finished guides. Moves both sequences on.
  void setGuideInfo(const MsgGuideInfo& info);

  // --- forced guides ---
  // 0 while none is active: every screen asks this one.
  int getCurrentGuideId() const;
  bool isCurrentGuideId(int guide) const { return !getGuideTag() && guide == getCurrentGuideId(); }
  // Also of a tutorial that is over or switched off.
  bool isfinishGuide(int guide) const;
  // The current one in whatever state; null when all are done.
  const GuideObject* getCurrentObject() const { return m_currentGuide; }
  // The first one that is not finished becomes current, in place of one that has cut in.
  void getNewForceGuide();
  // Looks whether the current guide can start by now, or another one cuts in.
  void ifTrueCheckGuide();
  // No forced guide is left, or a developer has switched them off.
  bool getGuideTag() const;
  // Null, and plot 0, for an id without a row and once the guide tag is on.
  const GuideObject* getGuideObject(int guide) const;
  int getPlotId(int guide, int index = 0) const;
  // False while the guide that activates a card runs.
  bool getTryToOpenFunctionTag() const { return !isCurrentGuideId(ForceType_activeCard); }
  // The current guide's.
  int getFirstTimeTag(int index = 0) const;
  void setFirstTimeTag(int value, int index = 0);
  void resetFirstTimeGuide();

  // --- tip guides ---
  // Null once every award is claimed.
  TipGuideObject* getCurrentTipGuide() const { return m_currentTipGuide; }
  int getTipGuideCurrentId() const {
    return m_currentTipGuide ? m_currentTipGuide->getGuideId() : 0;
  }
  // The player has chosen to go to its function.
  void followTipGuide();
  // He has been there, or gone elsewhere.
  void leaveTipGuide();
  int getTipFirstTimeTag(int index = 0) const;
  void setTipFirstTimeTag(int value, int index = 0);
  // 0 unless the player follows the current one.
  int getTipGuideCurrentForceGuideId() const;
  void ifTrueCheckTipGuide();
  // The player has used the function that this guide shows, perhaps before its turn.
  void sendFinishIfNot(int guide);
  // He opens a building of the city. Some tips ask for no more.
  void finishTipsOf(int building);
  // The current one, when its award still waits although a later level has opened another function:
  // until it is claimed, that one is not shown. Else 0.
  int overdueTip() const;

  // --- both ---
  // A guide leads the player's hand.
  bool isInGuide() const;
  // The active forced guide, else the tip that he follows, else 0.
  int getRunningGuideId() const;
  // A cell of guide_guide_data_conf: guideItem_fulu, cardconfig_ready1, ... 0 for guide 0.
  int getGuideConfig(int guide, int column) const;
  bool getGuideConfigBool(int guide, int column) const { return getGuideConfig(guide, column) > 0; }
  // Also the city's places and the script of the opening battle.
  const GuideTables& tables() const { return *m_tables; }
  bool isShowRightUpGuide() const;
  // The stage that the running guide leads to, given the highest open one; 0 for none.
  int getLevelId(int highestStage) const;
  bool hasLeadLevel() const { return getLevelId(1) != 0; }

 private:
  void checkCurrentTipGuide();
  // True when the current guide runs, or has just finished by itself.
  bool checkMyState();
  bool cutIn(int guide, bool reached);

  std::unique_ptr<GuideTables> m_tables;
  std::vector<GuideObject> m_force_sequence;
  std::vector<TipGuideObject> m_tip_sequence;
  GuideObject* m_currentGuide = nullptr;
  TipGuideObject* m_currentTipGuide = nullptr;
};

}  // namespace plorx
