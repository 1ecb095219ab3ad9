#include "engine/Veil.h"

#include "engine/Canvas.h"

namespace plorx {

void Veil::draw(Canvas& canvas) {
  canvas.moveItem(toWorld().inverse());
  canvas.fillRect({0, 0, kWorldSize.width, kWorldSize.height}, {0, 0, 0, 160});
}

}  // namespace plorx
