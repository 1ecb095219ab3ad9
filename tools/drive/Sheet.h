#pragma once

#include <string>

#include "engine/draw/Render.h"

namespace plorx::drive {

// The pictures of a road side by side, six on a page, each with its name: sheet-1.png, sheet-2.png.
class Sheet {
 public:
  explicit Sheet(std::string folder) : m_folder(std::move(folder)) {}

  void add(const Bitmap& picture, const std::string& name, FontSource& fonts);
  // The page that has been begun.
  void save();

 private:
  std::string m_folder;
  Bitmap m_page;
  int m_pictures = 0;
};

}  // namespace plorx::drive
