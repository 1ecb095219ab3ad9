/*
 * Stops the game through the director, without asking any store.
 */
#include "platform/StoreChannel.h"

#include "engine/scene/Director.h"

namespace plorx {

void StoreChannel::quitGame() { Director::get().end(); }

}  // namespace plorx
