#pragma once

#include <map>
#include <string>

#include "engine/draw/Render.h"

namespace plorx {

class FileSource;

// Text by TrueType fonts. A font that the game does not ship is served by the system's Chinese one.
class SdlFonts : public FontSource {
 public:
  // `preferred`: a font file of the system to use before the known ones. Throws ScriptError when
  // there is none at all.
  explicit SdlFonts(const FileSource& files, const std::string& preferred = "");
  ~SdlFonts() override;

  Size measure(std::string_view text, const TextStyle& style) override;
  Bitmap paint(std::string_view text, const TextStyle& style, float pixelsPerPoint) override;

 private:
  class Face;
  Face& face(const std::string& font);

  const FileSource& m_files;
  std::string m_system;
  std::map<std::string, std::unique_ptr<Face>> m_faces;  // by file
  std::map<std::string, Face*> m_named;
};

}  // namespace plorx
