#pragma once

#include <vector>

#include "features/fight/FightRules.h"
#include "features/fight/result/ResultLayer.h"

namespace plorx {

class FightHero;

// After a won battle, and after every one that counts damage or kills: the stars or the mode's
// score, gold, items and what each card has gained.
class VictoryLayer : public ResultLayer {
 public:
  explicit VictoryLayer(FightLogicManager& battle);

 private:
  struct ExpBar {
    View bar;
    CardExperience now, target;
  };

  void addButtons();
  void playerInfo();
  void cardEffect(const View& row, FightHero& fighter);
  void addGoldAndExp();
  void addStar();
  void showTotal(std::string_view title, int total) const;
  void addItem();
  void showExpEffect();
  bool tellNews() override;
  bool tellFinds() const;

  std::vector<ExpBar> m_expBars;
  bool m_toldNews = false;
};

}  // namespace plorx
