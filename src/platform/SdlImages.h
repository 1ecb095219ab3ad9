#pragma once

#include <string>

#include "engine/draw/Render.h"

namespace plorx {

// Picture files: png, jpg, webp.
class SdlImages : public ImageDecoder {
 public:
  SdlImages();
  ~SdlImages() override;
  std::optional<Bitmap> decode(std::string_view file) const override;

  // Throws ScriptError when the file cannot be written.
  static void savePng(const Bitmap& bitmap, const std::string& path);
};

}  // namespace plorx
