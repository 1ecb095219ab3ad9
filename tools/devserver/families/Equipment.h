#pragma once

class MsgEquipUnit;

namespace plorx::devserver {

class Visit;

// A new piece in the bag, with its extra attributes rolled. The ledger gives pieces through this.
MsgEquipUnit& addPiece(Visit& visit, int item);
// Null for a key that he does not hold.
MsgEquipUnit* pieceOf(Visit& visit, int key);
// Works out main attributes, power and the next step anew. After every change of a piece.
void remakePiece(Visit& visit, MsgEquipUnit& piece);

}  // namespace plorx::devserver
