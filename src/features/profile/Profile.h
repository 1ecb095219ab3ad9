/*
 * Lets the game's setup register the profile's network answers and popup.
 */
#pragma once

namespace plorx {

class QKMessage;

void addProfileRoutes(QKMessage& connection);
void addProfile();

}  // namespace plorx
