/*
 * Draws nothing itself but leaves the veil to the canvas.
 */
#include "engine/Veil.h"

#include "engine/Canvas.h"

namespace plorx {

void Veil::draw(Canvas& canvas) { canvas.drawVeil(); }

}  // namespace plorx
