/*
 * Brings the picture that SoftRenderer paints in memory into an SDL window. begin() fits the
 * picture to the window's size in pixels, and present() passes on the boxes that changed, either
 * straight into the window's surface or, when there is a carrier, through a texture. Window events
 * set m_isStale, which makes the next present() pass on the whole picture.
 */
#include "platform/SdlPainter.h"

#include <SDL.h>

#include "platform/FrameDemand.h"

namespace plorx {
namespace {

SDL_Rect areaOf(const PixelBox& box) { return {box.left, box.top, box.width(), box.height()}; }

int bytesOfARow(const Bitmap& picture) { return picture.width * static_cast<int>(sizeof(Color)); }

// Rows follow each other without gaps: in a picture 100 pixels wide, a box at top 2 and left 5
// starts at pixel 205.
const Color* cornerOf(const Bitmap& picture, const PixelBox& box) {
  return picture.pixels.data() + box.top * picture.width + box.left;
}

}  // namespace

SdlPainter::SdlPainter(SDL_Window& window, std::shared_ptr<SDL_Renderer> carrier,
                       FrameDemand& demand)
    : m_window(window),
      m_demand(demand),
      m_carrier(std::move(carrier)),
      m_texture(nullptr, SDL_DestroyTexture) {
  SDL_AddEventWatch(hear, this);
  SdlPainter::begin();
}

// Needs the same pair as the constructor gave, or SDL would go on calling hear() with a painter
// that is gone.
SdlPainter::~SdlPainter() { SDL_DelEventWatch(hear, this); }

int SdlPainter::hear(void* painter, SDL_Event* event) {
  if (event->type == SDL_WINDOWEVENT) static_cast<SdlPainter*>(painter)->m_isStale = true;
  return 0;
}

void SdlPainter::begin() {
  int width = 0, height = 0;
  SDL_GetWindowSizeInPixels(&m_window, &width, &height);
  resize(width, height);
  SoftRenderer::begin();
}

void SdlPainter::present() {
  std::vector<PixelBox> changed;
  const Bitmap& picture = paint(changed);
  if (std::exchange(m_isStale, false)) changed = {{0, 0, picture.width, picture.height}};
  if (changed.empty()) return;
  m_demand.ask();
  m_carrier ? carry(picture, changed) : copy(picture, changed);
}

void SdlPainter::copy(const Bitmap& picture, const std::vector<PixelBox>& boxes) {
  SDL_Surface* const surface = SDL_GetWindowSurface(&m_window);
  // A window that has just got another size is painted in the next frame.
  if (!surface || surface->w != picture.width || surface->h != picture.height) return;
  std::vector<SDL_Rect> areas;
  for (const PixelBox& box : boxes) {
    // The pitch counts bytes and may be more than a row's pixels take, so it cannot be worked out
    // from the width.
    char* const to = static_cast<char*>(surface->pixels) + box.top * surface->pitch +
                     box.left * surface->format->BytesPerPixel;
    SDL_ConvertPixels(box.width(), box.height(), SDL_PIXELFORMAT_RGBA32, cornerOf(picture, box),
                      bytesOfARow(picture), surface->format->format, to, surface->pitch);
    areas.push_back(areaOf(box));
  }
  SDL_UpdateWindowSurfaceRects(&m_window, areas.data(), static_cast<int>(areas.size()));
}

void SdlPainter::carry(const Bitmap& picture, const std::vector<PixelBox>& boxes) {
  int width = 0, height = 0;
  if (m_texture) SDL_QueryTexture(m_texture.get(), nullptr, nullptr, &width, &height);
  // Without a texture both sides are still 0, so the first picture makes one too. A new texture
  // holds nothing yet: its first boxes have to cover the whole picture.
  if (width != picture.width || height != picture.height) {
    m_texture.reset(SDL_CreateTexture(m_carrier.get(), SDL_PIXELFORMAT_RGBA32,
                                      SDL_TEXTUREACCESS_STATIC, picture.width, picture.height));
    SDL_SetTextureBlendMode(m_texture.get(), SDL_BLENDMODE_NONE);
  }
  for (const PixelBox& box : boxes) {
    const SDL_Rect area = areaOf(box);
    SDL_UpdateTexture(m_texture.get(), &area, cornerOf(picture, box), bytesOfARow(picture));
  }
  // The whole texture is drawn even for a small box, since SDL does not promise to keep the back
  // buffer after a present.
  SDL_RenderCopy(m_carrier.get(), m_texture.get(), nullptr, nullptr);
  SDL_RenderPresent(m_carrier.get());
}

}  // namespace plorx
