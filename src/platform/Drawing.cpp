/*
 * Plugs SDL's fonts and image decoder into the director and the shared Art, and unplugs them again
 * on destruction. The stage is cleared first, while everything is still in place.
 */
#include "platform/Drawing.h"

#include "engine/art/Art.h"
#include "engine/scene/Director.h"
#include "platform/Files.h"
#include "platform/SdlFonts.h"
#include "platform/SdlImages.h"

namespace plorx {

Drawing::Drawing(Director& director, const Files& files, Renderer* renderer)
    : m_director(director), m_fonts(std::make_unique<SdlFonts>(files)) {
  director.setFonts(m_fonts.get());
  director.setRenderer(renderer);
  Art::get().setDecoder(std::make_shared<SdlImages>());
  if (Art::get().files() != &files) Art::get().setFiles(&files);
  if (const Skin* brush = Art::get().theme().findSkin("brush"))
    m_fonts->openAhead(brush->text.font);
}

Drawing::~Drawing() {
  m_director.clearStage();  // screens that leave may still ask for letters and pictures
  Art::get().setFiles(nullptr);
  Art::get().setDecoder(nullptr);
  m_director.setRenderer(nullptr);
  // The director holds a bare pointer to the fonts, which are destroyed right after this body.
  m_director.setFonts(nullptr);
}

}  // namespace plorx
