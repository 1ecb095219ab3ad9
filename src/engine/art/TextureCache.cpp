/*
 * Keeps textures by name and makes missing ones from an image file or, failing that, from the
 * theme's rule for the name. get() does so at once. load() reads the file at once but decodes it
 * on the worker; the result comes back through the queue of finished work to arrived(), which
 * stores the texture, lets the easel prepare it and has answer() call the waiting callback. The
 * worker gets copies and never touches the cache's maps.
 */
#include "engine/art/TextureCache.h"

#include "engine/art/Art.h"
#include "engine/art/standins/Drawing.h"
#include "engine/art/standins/StandIns.h"
#include "engine/base/DamagedFile.h"
#include "engine/base/FileSource.h"
#include "engine/base/FrameQueue.h"
#include "engine/base/Guard.h"
#include "engine/draw/Easel.h"
#include "engine/scene/Director.h"

namespace plorx {

namespace {

// A file that cannot be decoded is reported and then counts as missing, so keep() turns to the
// theme's rule.
std::optional<Bitmap> decoded(const ImageDecoder& decoder, const std::string& file,
                              const std::string& path) {
  std::optional<Bitmap> bitmap = decoder.decode(file);
  if (!bitmap) tellDamaged(path, "is damaged, too large, or neither png, jpg nor webp");
  return bitmap;
}

// Taken by reference, since a copy would itself count as a holder. A texture with painted bytes
// stays even when only the cache holds it.
bool isCheapAndIdle(const Ref<Texture>& texture) {
  return texture->holders() == 1 && texture->paintedBytes() == 0;
}

}  // namespace

void paintAhead(const Texture& texture) {
  if (Easel* easel = Director::get().easel()) easel->prepare(texture);
}

Ref<Texture> TextureCache::find(std::string_view name) const {
  const auto found = m_textures.find(name);
  return found == m_textures.end() ? nullptr : found->second;
}

Ref<Texture> TextureCache::get(std::string_view name) {
  if (Ref<Texture> loaded = find(name)) return loaded;
  const FileSource* files = m_art.files();
  const auto file = files && m_art.decoder() ? files->read(name) : std::nullopt;
  return keep(name, file ? decoded(*m_art.decoder(), *file, files->fullPath(name)) : std::nullopt);
}

Ref<Texture> TextureCache::keep(std::string_view name, std::optional<Bitmap> bitmap) {
  std::string picture(name);
  Ref<Texture> texture;
  if (bitmap) {
    const Size size{static_cast<float>(bitmap->width), static_cast<float>(bitmap->height)};
    texture = make<Texture>(picture, std::move(*bitmap), size);
  } else if (const PictureRule* rule = m_art.theme().pictureRule(name)) {
    const std::string caption = rule->caption.empty() ? "" : m_art.captionOf(picture);
    texture = namesDrawing(*rule)
                  ? makeDrawing(*m_art.files(), m_art.theme(), *rule, picture, caption)
                  : makeStandIn(m_art.theme(), *rule, picture, caption);
  } else {
    // Nothing is noted for an unknown name, so the next call looks for it again.
    return nullptr;
  }
  m_textures.emplace(std::move(picture), texture);
  return texture;
}

bool TextureCache::exists(std::string_view name) const {
  // The file is not opened: one that turns out to be damaged exists too.
  return find(name) || (m_art.files() && !m_art.files()->fullPath(name).empty()) ||
         m_art.theme().pictureRule(name);
}

void TextureCache::load(std::string_view name, const Owner& owner,
                        std::function<void(Ref<Texture>)> done) {
  using Pixels = std::optional<Bitmap>;
  // The callback and the owner's life stay in the map; only this number travels to the worker and
  // back.
  const int request = ++m_lastRequest;
  m_requests.emplace(request, Request{std::string(name), owner.life(), std::move(done)});
  // When the cache is gone before the work is done, the result is dropped.
  const auto arrive = [cache = Weak(this), request](Pixels&& bitmap) {
    if (cache) cache->arrived(request, std::move(bitmap));
  };
  const std::shared_ptr<FrameQueue> finished = m_art.finishedWork();
  const auto decoder = m_art.decoder();
  auto file = !find(name) && decoder && m_art.files() ? m_art.files()->read(name) : std::nullopt;
  if (!file) {
    // A picture that is already here, or has no file, is answered through the queue too, so
    // arrived() handles every case.
    finished->post([arrive] { arrive({}); });
    return;
  }
  m_worker.add(
      [arrive, finished, decoder, file = std::move(*file), path = m_art.files()->fullPath(name)] {
        // Behind a shared pointer, copies of the posted task do not copy the pixels.
        auto bitmap = std::make_shared<Pixels>(decoded(*decoder, file, path));
        finished->post([arrive, bitmap] { arrive(std::move(*bitmap)); });
      });
}

void TextureCache::arrived(int request, std::optional<Bitmap>&& bitmap) {
  const Request& asked = m_requests.at(request);
  // Looked up again, because two loads of one name may be under way: the first to arrive stores
  // its texture, the second takes that one and drops its own pixels.
  Ref<Texture> texture = find(asked.name);
  // Whoever waits hears of it also where the theme names a drawing that is not there.
  if (!texture && !asked.life.expired()) {
    guarded([&] { texture = keep(asked.name, std::move(bitmap)); });
  }
  Easel* easel = Director::get().easel();
  // Without a texture the callback gets null; without an easel there is nothing to wait for.
  if (!texture || !easel) return answer(request, texture);
  // The texture is captured so that it lives until it is prepared. The easel's callback only
  // posts, which leaves the answer to the queue.
  easel->prepare(*texture, [cache = Weak(this), finished = m_art.finishedWork(), request, texture] {
    finished->post([cache, request, texture] {
      if (cache) cache->answer(request, texture);
    });
  });
}

void TextureCache::answer(int request, const Ref<Texture>& texture) {
  // Taken out of the map before the call, so the request is closed even if its callback throws or
  // starts another load.
  const Request asked = std::move(m_requests.extract(request).mapped());
  if (!asked.life.expired()) asked.done(texture);
}

Ref<Texture> TextureCache::withHue(const Ref<Texture>& texture, float degrees) {
  // Whole degrees make the name: 119.6 and 120.2 both end in "#120" and share the copy made first.
  std::string name = texture->name() + "#" + std::to_string(std::lround(degrees));
  if (Ref<Texture> made = find(name)) return made;
  auto copy = make<Texture>(name, texture->size(), [texture, degrees](float scale) {
    // The original's job is fetched when the scale is known, but it runs, and the colors turn,
    // only when the returned job is called. The copy holds the original, which therefore outlasts
    // sweeps as long as the copy does.
    return [job = texture->job(scale), degrees] {
      Bitmap bitmap = job();
      for (Color& pixel : bitmap.pixels) pixel = pixel.turned(degrees);
      return bitmap;
    };
  });
  m_textures.emplace(std::move(name), copy);
  return copy;
}

void TextureCache::sweep() {
  std::erase_if(m_textures, [](const auto& entry) { return isCheapAndIdle(entry.second); });
}

void TextureCache::sweep(std::span<const std::string> names) {
  for (const std::string& name : names) {
    const auto found = m_textures.find(name);
    if (found != m_textures.end() && isCheapAndIdle(found->second)) m_textures.erase(found);
  }
}

void TextureCache::remove(std::string_view name) {
  // Goes by name alone, whoever holds the texture: holders keep theirs, and the next get() makes a
  // new one.
  if (const auto found = m_textures.find(name); found != m_textures.end()) m_textures.erase(found);
}

}  // namespace plorx
