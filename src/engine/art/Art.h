#pragma once

#include <memory>
#include <vector>

#include "engine/art/ArmatureCache.h"
#include "engine/art/LetterSheet.h"
#include "engine/art/SkinPainter.h"
#include "engine/art/SpriteFrameCache.h"
#include "engine/art/TextureCache.h"
#include "engine/art/Theme.h"
#include "engine/base/Attachments.h"

namespace plorx {

class FileSource;
class FrameQueue;

// What the scene is drawn with. It lives as long as the director.
class Art {
 public:
  static constexpr const char* kThemeFile = "res/layout/theme.xml";

  // What the layers above make of the files and keep: layouts, series of pictures.
  class Cache {
   public:
    virtual ~Cache() = default;
    // The files are other ones now.
    virtual void clear() = 0;
    // Drops what nobody holds.
    virtual void sweep() {}
  };

  explicit Art(std::shared_ptr<FrameQueue> finished);
  ~Art();
  static Art& get();

  // Reads the theme. Without files every look is the plainest one, and every picture is missing.
  void setFiles(const FileSource* files);
  const FileSource* files() const { return m_files; }
  // Without a decoder all pictures are drawn by the theme.
  void setDecoder(std::shared_ptr<const ImageDecoder> decoder) { m_decoder = std::move(decoder); }
  const std::shared_ptr<const ImageDecoder>& decoder() const { return m_decoder; }
  const std::shared_ptr<FrameQueue>& finishedWork() const { return m_finished; }

  // Tells the name of the thing that a missing picture shows, "" for none: so that it can be
  // written on the stand-in.
  using Captions = std::function<std::string(const std::string& picture)>;
  void setCaptions(Captions captions) { m_captions = std::move(captions); }
  std::string captionOf(const std::string& picture) const {
    return m_captions ? m_captions(picture) : "";
  }

  const Theme& theme() const { return *m_themes.back(); }
  TextureCache& textures() { return m_textures; }
  SpriteFrameCache& frames() { return m_frames; }
  SkinPainter& skins() { return m_skins; }
  // A bitmap font, or letters by the theme in its place.
  Ref<LetterSheet> letters(std::string_view fontFile);
  ArmatureCache& armatures() { return m_armatures; }
  // The one of that kind, made from the arguments when it is first asked for.
  template <class T, class... Args>
  T& cache(Args&&... args) {
    if (T* known = m_attached.find<T>()) return *known;
    T& made = m_attached.get<T>(std::forward<Args>(args)...);
    m_caches.push_back(&made);
    return made;
  }

  // Within the next frames, drops the series, sheets and pictures that nobody holds.
  void sweep();

 private:
  const FileSource* m_files = nullptr;
  std::shared_ptr<const ImageDecoder> m_decoder;
  std::shared_ptr<FrameQueue> m_finished;
  Captions m_captions;
  std::vector<std::unique_ptr<const Theme>> m_themes;  // nodes keep the skins of the older ones
  TextureCache m_textures{*this};
  SpriteFrameCache m_frames{*this};
  SkinPainter m_skins;
  std::map<std::string, Ref<LetterSheet>, std::less<>> m_letters;
  ArmatureCache m_armatures{*this};
  Attachments m_attached;
  std::vector<Cache*> m_caches;
};

}  // namespace plorx
