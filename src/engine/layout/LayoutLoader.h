#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/art/Art.h"
#include "engine/base/Ref.h"

namespace plorx {

class Node;
class TimelineData;
struct LayoutFile;

// Builds screens and effects from layout files. A layout's name is its path below the layout folder
// without the extension: "1login/login". Files are read once.
class LayoutLoader : public Art::Cache {
 public:
  static constexpr const char* kFolder = "res/layout/";
  static constexpr const char* kExtension = ".xml";
  static std::string pathOf(std::string_view name) {
    return kFolder + std::string(name) + kExtension;
  }
  // The text of that name, nothing when there is none.
  using TextLookup = std::function<std::optional<std::string>(std::string_view name)>;

  explicit LayoutLoader(Art& art);
  ~LayoutLoader() override;
  static LayoutLoader& get();

  // Texts are looked up for every build, since an update may replace them.
  void setTexts(TextLookup texts) { m_texts = std::move(texts); }
  std::optional<std::string> text(std::string_view name) const;

  bool exists(std::string_view name) const;
  // Throws ScriptError with file and line for a missing file and for what is wrong in it.
  Ref<Node> build(std::string_view name);
  // The node becomes the layout's root.
  void buildInto(Node& root, std::string_view name);
  // Null when nothing in the layout moves.
  std::shared_ptr<const TimelineData> timeline(std::string_view name);

  const LayoutFile& file(std::string_view name);

  // Of the layouts in sight that darken what is behind them.
  std::vector<const Node*> shownVeils();
  void noteVeil(const Node& veil);

  // Forgets the files that were read, after an update.
  void clear() override;

 private:
  Art& m_art;
  TextLookup m_texts;
  std::map<std::string, std::unique_ptr<const LayoutFile>, std::less<>> m_files;
  std::vector<Weak<const Node>> m_veils;
};

}  // namespace plorx
