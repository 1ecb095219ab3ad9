/*
 * Owns the theme and the caches that the scene is drawn with, and renews them when the files
 * change. setFiles() empties the caches before it reads the new theme, while sweep() drops unheld
 * things over several frames, the textures last.
 */
#include "engine/art/Art.h"

#include "engine/base/FileSource.h"
#include "engine/scene/Director.h"

namespace plorx {

Art::Art(std::shared_ptr<FrameQueue> finished) : m_finished(std::move(finished)) {
  // theme() returns the last entry, so there must be one even before setFiles() is called.
  m_themes.push_back(std::make_unique<Theme>());
}
Art::~Art() = default;

Art& Art::get() {
  Director& director = Director::get();
  return director.attached().get<Art>(director.finishedWork());
}

void Art::sweep() {
  // What is dropped holds on to its parts until the end of the frame: so one kind in each frame.
  for (Cache* cache : m_caches) cache->sweep();
  nexttick(m_textures, [this] {
    m_frames.sweep();
    nexttick(m_textures, [this] { m_textures.sweep(); });
  });
}

void Art::setFiles(const FileSource* files) {
  m_files = files;
  m_textures.clear();
  m_frames.clear();
  m_skins.clear();
  m_letters.clear();
  m_armatures.clear();
  for (Cache* cache : m_caches) cache->clear();
  const auto theme = files ? files->read(kThemeFile) : std::nullopt;
  m_themes.push_back(theme ? std::make_unique<Theme>(*theme, kThemeFile)
                           : std::make_unique<Theme>());
}

Ref<LetterSheet> Art::letters(std::string_view fontFile) {
  // A reference into the map, so each return below also stores its sheet. Letters made by the
  // theme are thus kept too, until setFiles().
  Ref<LetterSheet>& sheet = m_letters[std::string(fontFile)];
  if (sheet) return sheet;
  const auto font = m_files ? m_files->read(fontFile) : std::nullopt;
  // "a/b.fnt" leads to "a/b.png"; a name without a dot just gets the ending added.
  const std::string picture = std::string(fontFile.substr(0, fontFile.rfind('.'))) + ".png";
  if (const Ref<Texture> texture = font ? m_textures.get(picture) : nullptr) {
    return sheet = make<LetterSheet>(*font, std::string(fontFile), texture);
  }
  return sheet = make<LetterSheet>(theme().letters(fontFile));
}

}  // namespace plorx
