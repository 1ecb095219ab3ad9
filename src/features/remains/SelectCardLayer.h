#pragma once

#include <array>
#include <vector>

#include "widgets/Screen.h"

class MsgGoddessInfo;

namespace plorx {

class EventRemainsData;
class StandingFigure;

// Shows a refusal, which may end the tutorial's fight.
void refuseTrial(int code);

// Before each fight of a run: its team on a stage, and three cards of which one is to join it.
class SelectCardLayer : public Screen {
 public:
  // `changed` when another device has fought on in this run, and the popup has closed.
  SelectCardLayer(int difficulty, Callback<> changed);
  ~SelectCardLayer() override;

 private:
  static constexpr int kOffered = 3, kPlaces = 5;

  const MsgGoddessInfo& run() const;
  // The manager, with this popup's difficulty selected: for every request.
  EventRemainsData& selected() const;

  void bringOnStage(int member);
  void askAnew();
  void showAnew();
  std::vector<int> offered() const;
  void showOffer();
  void showLoadout();
  void tapCard(int card);
  void tapFigure(int place);
  void choose(int card);
  void pickTreasure();
  void pickRune();
  void refreshOffer();
  void start();
  void lead();

  const int m_difficulty, m_won;
  const Callback<> m_changed;
  std::vector<int> m_offer;  // who is shown, whatever has been told since
  int m_chosen = 0;          // of the offered cards, from 1; 0 is none
  int m_treasure = 0, m_rune = 0;
  std::array<bool, kOffered> m_justTapped{};
  Ref<StandingFigure> m_candidate;
};

}  // namespace plorx
