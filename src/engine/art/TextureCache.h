#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/base/Ref.h"
#include "engine/base/Worker.h"
#include "engine/draw/Texture.h"

namespace plorx {

class Art;

// Has a slow picture painted before it is first drawn. Nothing happens without a renderer.
void paintAhead(const Texture& texture);

// The pictures in use, by file name. A file that is missing is drawn by the theme, when it has a
// rule for the name.
class TextureCache : public Owner {
 public:
  explicit TextureCache(Art& art) : m_art(art) {}

  // Null when there is neither a file nor a rule.
  Ref<Texture> get(std::string_view name);
  // Whether get() would find one; loads nothing.
  bool exists(std::string_view name) const;
  // Only what has been loaded.
  Ref<Texture> find(std::string_view name) const;
  // Decodes or paints off the game's thread. `done` runs in a later frame, also with null for a
  // missing or damaged file, and not at all once the owner is gone.
  void load(std::string_view name, const Owner& owner, std::function<void(Ref<Texture>)> done);

  // A copy with all colours turned by so many degrees of the colour circle. Kept like the others.
  Ref<Texture> withHue(const Ref<Texture>& texture, float degrees);

  // Drops what nothing but the cache holds: all of it, or only those of these names. Stand-ins
  // stay for as long as the easel keeps their pixels: they are slow to paint again.
  void sweep();
  void sweep(std::span<const std::string> names);
  void remove(std::string_view name);
  void clear() { m_textures.clear(); }

 private:
  // What is to be called stays on the game's thread: it may hold things that no other may touch.
  struct Request {
    std::string name;
    std::weak_ptr<const void> life;
    std::function<void(Ref<Texture>)> done;
  };
  void arrived(int request, std::optional<Bitmap>&& bitmap);
  void answer(int request, const Ref<Texture>& texture);
  // With the pixels of its file, or drawn by the theme.
  Ref<Texture> keep(std::string_view name, std::optional<Bitmap> bitmap);

  Art& m_art;
  std::map<std::string, Ref<Texture>, std::less<>> m_textures;
  std::map<int, Request> m_requests;
  int m_lastRequest = 0;
  Worker m_worker;
};

}  // namespace plorx
