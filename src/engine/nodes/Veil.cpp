/*
 * Leaves the darkening to the canvas and hands it no rectangle.
 */
#include "engine/nodes/Veil.h"

#include "engine/draw/Canvas.h"

namespace plorx {

void Veil::draw(Canvas& canvas) { canvas.drawVeil(); }

}  // namespace plorx
