#pragma once

namespace plorx {

class QKMessage;

// The answers about caves and the card adventure, and the cave tokens in the resource bar.
void addCaveRoutes(QKMessage& connection);
// The module id of the cave scene.
void addCave();

}  // namespace plorx
