#pragma once

#include <SDL.h>

#include <memory>

namespace plorx {

// For sources of this folder only.
struct SdlFree {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using SdlSurface = std::unique_ptr<SDL_Surface, SdlFree>;

}  // namespace plorx
