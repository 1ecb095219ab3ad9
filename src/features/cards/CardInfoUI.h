#pragma once

#include <vector>

#include "features/cards/CardPage.h"

namespace plorx {

class HeroData;
class SkillFigure;

// One card, large, beside the six tabs on which it grows.
class CardInfoUI : public Screen {
 public:
  // The arrows lead through `cards`. Away from the list it has a resource bar of its own.
  CardInfoUI(int cardId, std::vector<int> cards, bool alone);
  ~CardInfoUI() override;

 private:
  void showCard(int cardId);
  bool openTab(int position);
  void showPage();
  void refresh();
  void celebrateGrowth(const HeroData& card);
  bool lead(int guide);

  Ref<SkillFigure> m_figure;
  Ref<CardPage> m_page;
  int m_cardId = 0;
  int m_tab = 1;
  int m_level = 0, m_rank = 0;  // as last shown
};

}  // namespace plorx
