#pragma once

#include <string>

#include "tables/Row.h"
#include "ui/Callback.h"
#include "ui/Window.h"

namespace plorx {

class Armature;

// How a card enters the player's hands: a summoning that halts for a tap, the card's face, and then
// the card itself or, when he has it already, what it turned into.
class GainHeroLayer : public Window {
 public:
  GainHeroLayer(int cardId, Callback<> finished, bool owned);
  ~GainHeroLayer() override;
  // `finished` runs before the layer goes.
  static Ref<GainHeroLayer> create(int cardId, Callback<> finished, bool owned = false);

 private:
  enum class Step { Summoning, Halted, Resumed, Face, Last };

  void waitForTap(bool waits);
  void summoningTells(const std::string& event);
  void tap();
  // The light behind the card and its name take the colour of its rarity.
  void showRarity(const View& light, const View& name) const;
  void showConversion();
  void showCard();

  Row m_card;
  Callback<> m_finished;
  bool m_owned;
  Step m_step = Step::Summoning;
  View m_face;
  Ref<Armature> m_summoning;
};

}  // namespace plorx
