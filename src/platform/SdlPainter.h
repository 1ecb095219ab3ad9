#pragma once

#include <memory>

#include "engine/draw/SoftRenderer.h"

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;
union SDL_Event;

namespace plorx {

class FrameDemand;

// Shows the game in a window without the help of a graphics card: the processor paints it, and the
// window gets what has changed.
class SdlPainter : public SoftRenderer {
 public:
  // Where a desktop lets nobody write into its windows' pixels, `carrier` brings them there.
  SdlPainter(SDL_Window& window, std::shared_ptr<SDL_Renderer> carrier, FrameDemand& demand);
  ~SdlPainter() override;

  void begin() override;
  void present() override;

 private:
  static int hear(void* painter, SDL_Event* event);
  void copy(const Bitmap& picture, const std::vector<PixelBox>& boxes);
  void carry(const Bitmap& picture, const std::vector<PixelBox>& boxes);

  SDL_Window& m_window;
  FrameDemand& m_demand;
  std::shared_ptr<SDL_Renderer> m_carrier;
  std::unique_ptr<SDL_Texture, void (*)(SDL_Texture*)> m_texture;
  bool m_isStale = true;  // the window may have lost what it has shown
};

}  // namespace plorx
