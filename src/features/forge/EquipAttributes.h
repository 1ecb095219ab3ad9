#pragma once

#include <string>
#include <vector>

#include "engine/base/Color.h"
#include "runtime/Bounded.h"

class MsgEquipAttrList;

namespace plorx {

class EquipDataUnit;
class Node;
class View;

// How the forge's pages and dialogs read and show a piece.

// Custom event, with the piece's key (int): a page has changed it.
inline constexpr const char* kEquipChangeEvent = "equipChange";

struct EquipAttribute {
  int type, base, added, perLevel;
  int opensAt;  // the quality from which an extra attribute counts
  int grade;    // of its rolled value

  int total() const { return boundedSum(base, added); }
  bool isMain() const;
  std::string name() const;
  // "命中 120"
  std::string nameAndBase() const;
};
using EquipAttributes = std::vector<EquipAttribute>;

EquipAttributes attributesOf(const MsgEquipAttrList& list);
// Hit points, attack and defence, as far as the piece has any.
EquipAttributes mainAttributes(const EquipDataUnit& piece);
EquipAttributes extraAttributes(const EquipDataUnit& piece);

// Of a quality, or of a value's grade.
Color forgeColor(int quality);

// Null for a key that the player does not hold.
const EquipDataUnit* pieceByKey(int key);
// No step is left.
bool isAtTop(const EquipDataUnit& piece);
// "青铜剑+3", in the colour of its quality.
void showPieceName(const View& label, int itemId, int level);
// Puts an icon there that leaves touches to what is under it.
Node& putPieceIcon(const View& place, const EquipDataUnit& piece);

// The way out of a refusal: world earth that is short has no text and no dialog of its own.
void refusedByForge(int code);

}  // namespace plorx
