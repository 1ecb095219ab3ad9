#pragma once

#include <future>
#include <map>
#include <string>
#include <vector>

#include "engine/draw/Render.h"

namespace plorx {

class FileSource;

// Text by TrueType fonts. One that the game does not ship, or that is damaged, is served by the
// system's Chinese font.
// A style may name several files with ';' between them: the first that has all letters writes.
class SdlFonts : public FontSource {
 public:
  // `preferred`: a font file of the system to use before the known ones. Throws ScriptError when
  // there is none at all.
  explicit SdlFonts(const FileSource& files, const std::string& preferred = "");
  ~SdlFonts() override;

  // To open a font takes milliseconds: has those of a style opened by a worker, the last one first.
  // Which they are is looked up anew for the first text, for by then there may be more files.
  void openAhead(const std::string& font);

  Size measure(std::string_view text, const TextStyle& style) override;
  Bitmap paint(std::string_view text, const TextStyle& style, float pixelsPerPoint) override;

 private:
  class Face;
  Face& face(const std::string& font, std::string_view text);
  using Opening = std::shared_future<std::unique_ptr<Face>>;
  // Null for a damaged one.
  const Opening& open(const std::string& path, bool hinted);
  std::vector<std::string> filesOf(const std::string& font) const;

  const FileSource& m_files;
  std::vector<std::string> m_system;       // the Chinese fonts that are there
  std::map<std::string, Opening> m_faces;  // by file
  Opening m_latest;
  std::map<std::string, std::vector<std::string>> m_choices;  // the files of a style's font
};

}  // namespace plorx
