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

  static bool savePng(const Bitmap& bitmap, const std::string& path);
};

}  // namespace plorx
