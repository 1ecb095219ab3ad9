#pragma once

#include <memory>

#include "engine/draw/Render.h"

namespace plorx {

class Director;
class Files;
class SdlFonts;

// Gives the director fonts, pictures and, where there is one, a renderer, for as long as it lives.
class Drawing {
 public:
  // Without a renderer nothing is drawn, but texts and pictures have their true sizes.
  Drawing(Director& director, const Files& files, Renderer* renderer);
  ~Drawing();
  Drawing(const Drawing&) = delete;
  Drawing& operator=(const Drawing&) = delete;

 private:
  Director& m_director;
  std::unique_ptr<SdlFonts> m_fonts;
};

}  // namespace plorx
