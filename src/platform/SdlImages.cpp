#include "platform/SdlImages.h"

#include <SDL_image.h>

#include <cstring>

#include "engine/base/Guard.h"
#include "platform/PictureFile.h"
#include "platform/SdlSurface.h"

namespace plorx {
namespace {

// Decoded it takes 64 MB, and some more on the way. No window shows as much.
constexpr int64_t kMostPixels = 4096 * 4096;

bool isSensible(const std::optional<PixelSize>& size) {
  return size && size->width > 0 && size->height > 0 && size->width <= kMostPixels / size->height;
}

// A picture that is drawn smaller or larger mixes neighbouring pixels. Clear ones mostly hold
// black, which would darken the rim, so they take the colour of a neighbour.
void spreadColors(Bitmap& bitmap) {
  const auto spread = [&](Color& clear, const Color& neighbour) {
    if (clear.a == 0 && neighbour.a != 0) {
      clear = {neighbour.r, neighbour.g, neighbour.b, 0};
    }
  };
  for (int y = 0; y < bitmap.height; ++y) {
    for (int x = 0; x < bitmap.width; ++x) {
      if (x > 0) {
        spread(bitmap.at(x, y), bitmap.at(x - 1, y));
        spread(bitmap.at(x - 1, y), bitmap.at(x, y));
      }
      if (y > 0) {
        spread(bitmap.at(x, y), bitmap.at(x, y - 1));
        spread(bitmap.at(x, y - 1), bitmap.at(x, y));
      }
    }
  }
}

}  // namespace

SdlImages::SdlImages() { IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG | IMG_INIT_WEBP); }
SdlImages::~SdlImages() { IMG_Quit(); }

std::optional<Bitmap> SdlImages::decode(std::string_view file) const {
  if (!isSensible(pictureSize(file))) return {};
  const SdlSurface loaded(
      IMG_Load_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1));
  if (!loaded) return {};
  const SdlSurface surface(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0));
  if (!surface) return {};
  Bitmap bitmap(surface->w, surface->h);
  const size_t row = static_cast<size_t>(bitmap.width) * sizeof(Color);
  for (int y = 0; y < bitmap.height; ++y) {
    std::memcpy(&bitmap.at(0, y), static_cast<char*>(surface->pixels) + y * surface->pitch, row);
  }
  spreadColors(bitmap);
  return bitmap;
}

void SdlImages::savePng(const Bitmap& bitmap, const std::string& path) {
  auto* pixels = const_cast<Color*>(bitmap.pixels.data());  // only read
  const SdlSurface surface(SDL_CreateRGBSurfaceWithFormatFrom(
      pixels, bitmap.width, bitmap.height, 32, bitmap.width * 4, SDL_PIXELFORMAT_RGBA32));
  if (!surface || IMG_SavePNG(surface.get(), path.c_str()) != 0) {
    throw ScriptError("cannot write " + path);
  }
}

}  // namespace plorx
