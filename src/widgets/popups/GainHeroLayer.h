#pragma once

#include <functional>
#include <string>

#include "engine/scene/Scene.h"
#include "tables/Row.h"

namespace plorx {

class Armature;
class Panel;

// How a card enters the player's hands: a summoning that halts for a tap, the card's face, and then
// the card itself or, when he has it already, what it turned into.
class GainHeroLayer : public Layer {
 public:
  GainHeroLayer(int cardId, std::function<void()> finished, bool owned);
  // `finished` runs before the layer goes.
  static Ref<GainHeroLayer> create(int cardId, std::function<void()> finished, bool owned = false);

 private:
  enum class Step { Summoning, Halted, Resumed, Face, Last };

  void summoningTells(const std::string& event);
  void tap();
  void showFace();
  void showSkill(Node& place, int skillId);
  void showConversion();
  void showCard();
  void showElements(Node& ui, int level);
  void finish();

  Row m_card;
  std::function<void()> m_finished;
  bool m_owned;
  Step m_step = Step::Summoning;
  Ref<Node> m_ui, m_face;
  Ref<Armature> m_summoning;
};

}  // namespace plorx
