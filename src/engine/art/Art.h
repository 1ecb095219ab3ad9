#pragma once

#include <memory>
#include <vector>

#include "engine/art/ArmatureCache.h"
#include "engine/art/LetterSheet.h"
#include "engine/art/SkinPainter.h"
#include "engine/art/SpriteFrameCache.h"
#include "engine/art/TextureCache.h"
#include "engine/art/Theme.h"
#include "engine/layout/LayoutLoader.h"
#include "engine/nodes/FrameSeries.h"

namespace plorx {

class FileSource;
class FrameQueue;

// What the scene is drawn with. The director holds it: Director::get().art().
class Art {
 public:
  static constexpr const char* kThemeFile = "res/layout/theme.xml";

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
  LayoutLoader& layouts() { return m_layouts; }
  AnimationHelper::Cache& series() { return m_series; }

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
  LayoutLoader m_layouts{*this};
  AnimationHelper::Cache m_series;
};

}  // namespace plorx
