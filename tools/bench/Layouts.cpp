/*
 * Compares building a layout of 200 nodes through the loader with pugixml's parsing of the same
 * text. Screen writes that text in memory and serves it as a file source, so its read() touches no
 * disk.
 */
#include <pugixml.hpp>

#include "bench/Pair.h"
#include "engine/art/Art.h"
#include "engine/base/FileSource.h"
#include "engine/layout/LayoutLoader.h"
#include "engine/scene/Director.h"
#include "engine/scene/Node.h"

namespace plorx::bench {
namespace {

// A screen as they are: 40 rows of five nodes, with texts, pictures and buttons.
class Screen : public FileSource {
 public:
  static constexpr const char* kName = "screen";

  Screen() {
    m_xml = "<layout size=\"screen\">\n";
    // A row is a panel with an icon, a label, a button and the button's title, five nodes; 40 rows
    // make the 200.
    for (int i = 0; i < 40; ++i) {
      const std::string n = std::to_string(i);
      m_xml += "  <panel name=\"row_" + n + "\" at=\"nw 10 -" + n +
               "\" size=\"580 84\" skin=\"row\">\n"
               "    <image name=\"icon\" at=\"w 12 0\" size=\"64 64\" skin=\"mark\"/>\n"
               "    <text name=\"label\" at=\"w 92 0\" size=\"330 60\" align=\"w\" text=\"第" +
               n +
               "关\"/>\n"
               "    <button name=\"go\" at=\"e -12 0\" skin=\"small\"><text name=\"title\" "
               "text=\"前往\"/></button>\n"
               "  </panel>\n";
    }
    m_xml += "</layout>\n";
  }
  const std::string& xml() const { return m_xml; }

  std::string fullPath(std::string_view name) const override { return std::string(name); }
  // Answers for two names, the layout and a theme that declares the three skins used above; other
  // names give an empty optional.
  std::optional<std::string> read(std::string_view name) const override {
    if (name == LayoutLoader::pathOf(kName)) return m_xml;
    if (name != Art::kThemeFile) return {};
    return "<theme><skin id='row'/><skin id='mark'/><skin id='small' size='108 42'/></theme>";
  }

 private:
  std::string m_xml;
};

void build(benchmark::State& state) {
  Director director;
  const Screen screen;
  Art::get().setFiles(&screen);
  for (auto _ : state) {
    benchmark::DoNotOptimize(LayoutLoader::get().build(Screen::kName));
    // Letting go is done each round so that nodes do not pile up, but with the clock stopped, so
    // that building alone is measured.
    state.PauseTiming();
    director.step(0);  // lets go of the nodes
    state.ResumeTiming();
  }
}

void parse(benchmark::State& state) {
  const Screen screen;
  for (auto _ : state) {
    pugi::xml_document document;
    benchmark::DoNotOptimize(document.load_buffer(screen.xml().data(), screen.xml().size()));
  }
}

const Pair kBuild("a layout of 200 nodes", build, parse, {.ratio = 4});

}  // namespace
}  // namespace plorx::bench
