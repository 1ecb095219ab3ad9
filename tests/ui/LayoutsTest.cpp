#include <gtest/gtest.h>

#include <filesystem>

#include "engine/layout/LayoutLoader.h"
#include "engine/layout/Timeline.h"
#include "support/ToolkitStage.h"

namespace plorx {
namespace {

// Finds what nobody would notice before a player opens the screen: misspelt attributes, missing
// includes, unknown texts, skins and pictures, and timelines that move what is not there.
TEST(Layouts, AllLoad) {
  const ToolkitStage toolkit;
  LayoutLoader& layouts = LayoutLoader::get();
  const std::filesystem::path folder = std::string(PLORX_SOURCE_DIR "/") + LayoutLoader::kFolder;
  int loaded = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    if (entry.path().extension() != LayoutLoader::kExtension) continue;
    std::string name = std::filesystem::relative(entry.path(), folder).replace_extension("");
    if (name == "theme") continue;
    try {
      const Ref<Node> root = layouts.build(name);
      if (const auto timeline = layouts.timeline(name)) make<Timeline>(timeline)->start(*root);
      ++loaded;
    } catch (const std::exception& error) {
      ADD_FAILURE() << error.what();
    }
  }
  EXPECT_GT(loaded, 5);
}

}  // namespace
}  // namespace plorx
