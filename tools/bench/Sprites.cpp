/*
 * Draws 2000 moving sprites through the engine and with plain SDL calls, to show what the engine
 * adds. Both halves use the same picture, take their positions from place() and render in software
 * to a surface of 1136 by 640.
 */
#include <SDL.h>

#include <cmath>
#include <memory>
#include <vector>

#include "bench/Pair.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "platform/SdlRenderer.h"

namespace plorx::bench {
namespace {

constexpr int kSprites = 2000;
constexpr int kSide = 32;

// A picture with clear edges, as most sprites have.
Bitmap picture() {
  Bitmap bitmap(kSide, kSide);
  for (int y = 0; y < kSide; ++y) {
    for (int x = 0; x < kSide; ++x) {
      const float far = std::hypot(x - 15.5f, y - 15.5f) / 16;
      // Alpha falls from the centre to the rim: at (15, 15) far is 0.044 and alpha 243. In the
      // corner far is 1.37, where the formula would go below 0, so alpha is set to 0.
      bitmap.at(x, y) = {250, 200, 90, static_cast<uint8_t>(far > 1 ? 0 : 255 * (1 - far))};
    }
  }
  return bitmap;
}

// Both halves draw with SDL into memory, so that the machine's graphics card does not matter.
class Target {
 public:
  Target()
      : m_surface(SDL_CreateRGBSurfaceWithFormat(0, 1136, 640, 32, SDL_PIXELFORMAT_ARGB8888),
                  SDL_FreeSurface),
        renderer(SDL_CreateSoftwareRenderer(m_surface.get()), SDL_DestroyRenderer) {}

 private:
  // Stands before renderer because members are built in order and destroyed in reverse: the
  // renderer draws into the surface and has to go first.
  std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> m_surface;

 public:
  std::shared_ptr<SDL_Renderer> renderer;
};

// Where a sprite is in a frame: each on a circle of its own.
Vec2 place(int sprite, int frame) {
  const auto i = static_cast<float>(sprite);
  const float angle = static_cast<float>(frame) * 0.05f + i;
  // Centres stay within 20 to 1110 across and 20 to 610 up, so a side of 32 fits the target
  // everywhere. A turn of 0.05 on a radius of 20 moves a sprite by about one pixel a frame.
  return {40 + std::fmod(i * 37, 1050.f) + 20 * std::cos(angle),
          40 + std::fmod(i * 53, 550.f) + 20 * std::sin(angle)};
}

void inOurScene(benchmark::State& state) {
  Target target;
  Director director;
  SdlRenderer renderer(target.renderer);
  director.setRenderer(&renderer);
  director.replaceScene(make<Scene>());
  const auto frame = make<SpriteFrame>(make<Texture>(
      "sprite", picture(), Size{static_cast<float>(kSide), static_cast<float>(kSide)}));
  std::vector<Ref<Sprite>> sprites;
  for (int i = 0; i < kSprites; ++i) {
    sprites.push_back(make<Sprite>());
    sprites.back()->setFrame(frame);
    director.runningScene()->addChild(sprites.back());
  }
  int count = 0;
  for (auto _ : state) {
    ++count;
    for (int i = 0; i < kSprites; ++i)
      sprites[static_cast<size_t>(i)]->setPosition(place(i, count));
    director.step(Director::kFrameInterval);
  }
  director.clearStage();
  // The renderer is declared after the director and so destroyed before it; the director must not
  // keep the pointer.
  director.setRenderer(nullptr);
}

void withBareSdl(benchmark::State& state) {
  Target target;
  SDL_Renderer* renderer = target.renderer.get();
  const Bitmap bitmap = picture();
  SDL_Texture* texture =
      SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, kSide, kSide);
  SDL_UpdateTexture(texture, nullptr, bitmap.pixels.data(), kSide * 4);
  SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
  int count = 0;
  for (auto _ : state) {
    ++count;
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    for (int i = 0; i < kSprites; ++i) {
      const Vec2 at = place(i, count);
      // place() counts y from the bottom, SDL from the top and to the upper edge: a centre at y 40
      // gives 640 - 40 - 16 = 584.
      const SDL_FRect quad{at.x - kSide / 2, 640 - at.y - kSide / 2, kSide, kSide};
      SDL_RenderCopyF(renderer, texture, nullptr, &quad);
    }
    SDL_RenderPresent(renderer);
  }
  SDL_DestroyTexture(texture);
}

const Pair kMoving("draw 2000 moving sprites", inOurScene, withBareSdl, {.ratio = 1.3});

}  // namespace
}  // namespace plorx::bench
