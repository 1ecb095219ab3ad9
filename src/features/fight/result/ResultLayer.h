#pragma once

#include "ui/Window.h"

namespace plorx {

class FightLogicManager;

// What the three screens after a battle share. The field stays in sight behind them.
class ResultLayer : public Window {
 protected:
  // A victory also finishes the guide that waits for one.
  ResultLayer(std::string_view layout, FightLogicManager& battle, bool victory);
  ~ResultLayer() override;

  void showLight(std::string_view place) const;
  void bindStatistics(std::string_view image);
  // Also the back key. Without a button to its side it moves into their middle.
  void bindReturn(std::string_view button, std::string opname, const View& beside);
  // Opens what the win has found and the level that it has brought, once; false when there is
  // nothing to tell. A victory does so by itself, but who leaves sooner sees it first.
  virtual bool tellNews() { return false; }
  void showPlunderScore() const;
  // Leads to the arena's recording of this battle, which may still have to be fetched.
  void watchAgain() const;

  void onExit() override;

  Ref<FightLogicManager> m_battle;

 private:
  bool m_victory;
  int m_fanfare = 0;
};

}  // namespace plorx
