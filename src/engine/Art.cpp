/*
 * Switches the source that art is read from: the caches are emptied, so that nothing from the old
 * source is served, and the theme is read anew or falls back to the default.
 */
#include "engine/Art.h"

#include "engine/Director.h"
#include "engine/FileSource.h"

namespace plorx {

Art::Art(std::shared_ptr<FrameQueue> finished) : m_finished(std::move(finished)) {}
Art::~Art() = default;

Art& Art::get() { return Director::get().art(); }

void Art::setFiles(const FileSource* files) {
  m_files = files;
  m_textures.clear();
  m_frames.clear();
  m_skins.clear();
  m_armatures.clear();
  m_layouts.clear();
  const auto theme = files ? files->read(kThemeFile) : std::nullopt;
  m_theme = theme ? Theme(*theme, kThemeFile) : Theme();
}

}  // namespace plorx
