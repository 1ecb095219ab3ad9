#include "engine/TextureCache.h"

#include "engine/Art.h"
#include "engine/FileSource.h"
#include "engine/FrameQueue.h"
#include "engine/standins/StandIns.h"

namespace plorx {

Ref<Texture> TextureCache::find(std::string_view name) const {
  const auto found = m_textures.find(name);
  return found == m_textures.end() ? nullptr : found->second;
}

Ref<Texture> TextureCache::get(std::string_view name) {
  if (Ref<Texture> loaded = find(name)) return loaded;
  Ref<Texture> texture;
  if (m_art.files() && m_art.decoder()) {
    if (const auto file = m_art.files()->read(name)) {
      if (auto bitmap = m_art.decoder()->decode(*file)) {
        // One point for each pixel: a bitmap of 200 by 100 pixels gets a size of 200 by 100
        // points.
        const Size size{static_cast<float>(bitmap->width), static_cast<float>(bitmap->height)};
        texture = make<Texture>(std::string(name), std::move(*bitmap), size);
      }
    }
  }
  if (!texture) {
    const PictureRule* rule = m_art.theme().pictureRule(name);
    if (!rule) return nullptr;
    const std::string picture(name);
    texture = makeStandIn(m_art.theme(), *rule, picture, m_art.captionOf(picture));
  }
  m_textures.emplace(name, texture);
  return texture;
}

bool TextureCache::exists(std::string_view name) const {
  return find(name) || (m_art.files() && !m_art.files()->fullPath(name).empty()) ||
         m_art.theme().pictureRule(name);
}

void TextureCache::load(std::string_view name, const Owner& owner,
                        std::function<void(Ref<Texture>)> done) {
  m_art.finishedWork()->post(
      [this, name = std::string(name), life = owner.life(), done = std::move(done)] {
        // The owner may be gone when the queue gets here; then no picture is made and `done` is
        // not called.
        if (!life.expired()) done(get(name));
      });
}

void TextureCache::sweep() {
  // The map's own Ref counts as one holder, so 1 means that nobody else has it.
  std::erase_if(m_textures, [](const auto& entry) { return entry.second->holders() == 1; });
}

void TextureCache::sweep(std::span<const std::string> names) {
  for (const std::string& name : names) {
    const auto found = m_textures.find(name);
    if (found != m_textures.end() && found->second->holders() == 1) m_textures.erase(found);
  }
}

void TextureCache::remove(std::string_view name) {
  if (const auto found = m_textures.find(name); found != m_textures.end()) m_textures.erase(found);
}

}  // namespace plorx
