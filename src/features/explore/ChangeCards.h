#pragma once

#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "tables/Row.h"

class MsgAnsExplore;

namespace plorx {

class Node;

// The form that a change card gives the hero. An unknown card leaves him the protagonist's.
struct ChangeLook {
  int unit = 0;
  std::string armature, head;
  float scale = 1;

  // It idles, standing on its position.
  Ref<Node> figure() const;
};
ChangeLook changeLook(int changeId);

// A row of the change card table, and what the player has of it.
struct ChangeCard {
  Row row;
  int id = 0;
  bool free = false, held = false, worn = false;
  int uses = 0;  // -1: without end

  static Row rowOf(int changeId);
  std::string usesText() const;
};
// The worn one, the free ones held, the paid ones held by their uses, then the free and the paid
// ones that he lacks.
std::vector<ChangeCard> changeCards(const MsgAnsExplore& answer);

}  // namespace plorx
