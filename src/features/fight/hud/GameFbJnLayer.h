#pragma once

#include "ui/Window.h"

namespace plorx {

struct TrumpAttrSkill;

// The small signs of what the treasures give each side. They come as a treasure enters, and stay.
class GameFbJnLayer : public Window {
 public:
  GameFbJnLayer();

 private:
  void listenerTrumpAttrSkill(const TrumpAttrSkill& skills);
};

}  // namespace plorx
