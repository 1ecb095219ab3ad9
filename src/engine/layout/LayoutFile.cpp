/*
 * Reads the XML of a layout into a tree of elements and checks the attributes on the way. A Reader
 * walks the file from the root down and takes the place first, then skin or picture, then what the
 * kind needs, since later steps use the name, size and skin that earlier ones found. The text
 * style goes down with the walk and is replaced below an element that has a skin. Repeats are
 * unrolled here, so the tree holds only their copies. The timeline is read apart, after the
 * elements.
 */
#include "engine/layout/LayoutFile.h"

#include <map>

#include "engine/art/Letters.h"
#include "engine/art/Theme.h"
#include "engine/base/Guard.h"
#include "engine/base/XmlFile.h"
#include "engine/layout/TimelineData.h"

namespace plorx {
namespace {

using Kind = LayoutElement::Kind;

const std::map<std::string_view, Kind> kKinds{
    {"node", Kind::Node},     {"panel", Kind::Panel},     {"image", Kind::Image},
    {"button", Kind::Button}, {"text", Kind::Text},       {"digits", Kind::Digits},
    {"bar", Kind::Bar},       {"slider", Kind::Slider},   {"check", Kind::Check},
    {"input", Kind::Input},   {"scroll", Kind::Scroll},   {"list", Kind::List},
    {"pages", Kind::Pages},   {"include", Kind::Include}, {"row", Kind::Row},
    {"column", Kind::Column}, {"grid", Kind::Grid}};

// Shares of width and height, with y growing upward: n is the middle of the top.
const std::map<std::string_view, Vec2> kEdges{
    {"c", {0.5f, 0.5f}}, {"n", {0.5f, 1}}, {"s", {0.5f, 0}}, {"e", {1, 0.5f}}, {"w", {0, 0.5f}},
    {"ne", {1, 1}},      {"nw", {0, 1}},   {"se", {1, 0}},   {"sw", {0, 0}}};

// Elements keep the bare skin pointers that the theme gave out, so the skins must live as long as
// the tree.
class Reader {
 public:
  Reader(const XmlFile& file, const Theme& theme) : m_file(file), m_theme(theme) {}

  void readRoot(LayoutElement& root) {
    Attributes from(m_file, m_file.root());
    // Set first, because readPlace and readWidget decide by the kind.
    root.kind = Kind::Panel;
    root.line = from.lineNumber();
    readPlace(from, root);
    readWidget(from, root, "layout");
    root.block = from.flag("block");
    root.dim = from.flag("dim");
    from.finish();
    readChildren(m_file.root(), root, m_theme.text(), 0);
  }

 private:
  // 'count' is the number of the round in the innermost repeat, 0 outside of one, and goes along
  // to the attributes of the elements below.
  void readChildren(const pugi::xml_node& node, LayoutElement& parent, const TextStyle& style,
                    int count) {
    for (const pugi::xml_node& child : node.children()) {
      const std::string_view word = child.name();
      if (word == "timeline" && node == m_file.root()) continue;
      Attributes from(m_file, child, count);
      if (word == "timeline") from.fail("belongs directly below the layout");
      if (word == "repeat") {
        const int times = from.integer("n", 0, {0, kMostElements});
        from.finish();
        for (int i = 1; i <= times; ++i) {
          // Counts each round besides its elements: 3 rounds with 2 elements use up 9. Otherwise
          // nested repeats around nothing could run on without ever reaching the limit.
          countOne(from);  // also those that hold nothing but others
          readChildren(child, parent, style, i);
        }
        continue;
      }
      countOne(from);
      const auto kind = kKinds.find(word);
      if (kind == kKinds.end()) from.fail("is no element of a layout");
      parent.children.push_back(readElement(from, kind->second, std::string(word), style));
      // The reference holds while the children are read, since they go into this element's own
      // list and not into the parent's.
      LayoutElement& element = parent.children.back();
      readChildren(child, element, element.skin ? element.skin->text : style, count);
    }
  }

  static constexpr int kMostElements = 10'000;

  void countOne(const Attributes& from) {
    // The limit is for the whole file, the root left out: 10,000 pass and the next one fails.
    if (++m_count > kMostElements) from.fail("is one element too many");
  }

  LayoutElement readElement(Attributes& from, Kind kind, const std::string& word,
                            const TextStyle& style) {
    LayoutElement element;
    element.kind = kind;
    element.line = from.lineNumber();
    readPlace(from, element);
    if (kind >= Kind::Row) {
      readGap(from, element);
      if (kind == Kind::Grid) element.columns = from.integer("cols", 1, {1, 1000});
    } else if (kind == Kind::Include) {
      element.src = from.text("src");
    } else if (kind != Kind::Node) {
      readWidget(from, element, word);
      readKind(from, element, element.skin ? element.skin->text : style);
    }
    // Comes after the last read, so a new attribute has to be read above it.
    from.finish();
    return element;
  }

  void readPlace(Attributes& from, LayoutElement& to) {
    if (from.has("at")) to.at = readAt(from);
    if (from.has("size")) {
      to.size = from.text("size") == "screen" ? kWorldSize : from.size("size");
    }
    // Groups make no node, so what follows is not read for them.
    if (to.kind >= Kind::Row) return;
    to.name = from.text("name");
    to.tag = from.integer("tag", to.tag);
    to.z = from.integer("z");
    if (from.has("anchor")) to.anchor = readPair(from, "anchor");
    if (from.has("scale")) to.scale = readPair(from, "scale");
    to.rotation = from.number("rotation");
    to.opacity = from.integer("opacity", to.opacity, {0, 255});
    to.hidden = from.flag("hidden");
  }

  void readWidget(Attributes& from, LayoutElement& to, const std::string& word) {
    to.src = from.text("src");
    if (from.has("skin")) {
      const std::string id = from.text("skin");
      // Null is accepted for the word 'none' alone; it turns off the theme's choice and leaves
      // 'src', if given, to the builder.
      to.skin = m_theme.findSkin(id);
      if (!to.skin && id != "none") from.fail("has an unknown skin '" + id + "'");
    } else if (to.src.empty()) {
      // The theme chooses by word and name. A panel drops a skin whose id is merely its own word,
      // but keeps one with another id.
      to.skin = m_theme.skinFor(word, to.name);
      // What only holds others is not seen unless it asks to be.
      if (to.skin && to.skin->id == word && to.kind == Kind::Panel) to.skin = nullptr;
    }
    if (from.has("caps")) {
      const std::vector<std::string> caps = from.words("caps");
      if (caps.size() != 4) from.fail("wants caps for the left, right, top and bottom");
      to.caps = {from.toNumber(caps[0]), from.toNumber(caps[1]), from.toNumber(caps[2]),
                 from.toNumber(caps[3])};
    }
    if (from.has("touch")) {
      const std::string touch = from.text("touch");
      // An unknown word ends up as Off too, so the check below tells it from a real 'off'.
      to.touches = touch == "on"        ? Widget::Touches::On
                   : touch == "through" ? Widget::Touches::Through
                                        : Widget::Touches::Off;
      if (to.touches == Widget::Touches::Off && touch != "off") {
        from.fail("has touch '" + touch + "', which is not on, off or through");
      }
    }
    to.clip = from.flag("clip");
  }

  void readKind(Attributes& from, LayoutElement& to, const TextStyle& style) {
    switch (to.kind) {
      case Kind::Button:
        to.enter = from.flag("enter");
        break;
      case Kind::Input:
        to.masked = from.flag("masked");
        to.value = from.number("max");
        [[fallthrough]];
      case Kind::Text:
      case Kind::Digits:
        readWords(from, to, style);
        break;
      case Kind::Bar:
      case Kind::Slider:
      case Kind::Check:
        // Without a value a bar starts full, sliders and check boxes at 0.
        to.value = from.number("value", to.kind == Kind::Bar ? 100 : 0);
        break;
      case Kind::List:
        readGap(from, to);
        [[fallthrough]];
      case Kind::Scroll:
        to.across = from.flag("across");
        break;
      default:
        break;
    }
  }

  // 'style' is a copy, so what one element says about its letters does not reach its siblings.
  void readWords(Attributes& from, LayoutElement& to, TextStyle style) {
    to.text = from.text("text");
    to.textName = from.text("t");
    readLetters(from, style);
    to.style = std::move(style);
    if (from.has("align")) to.align = readEdge(from, from.text("align"));
    // Code fills most texts later: without a size they grow away from the edge where they stand.
    if (!to.size && !to.anchor && to.kind != Kind::Input) {
      // At the edge w, without size or 'align', a text gets the anchor (0, 0.5): its left end
      // stays put and it grows to the right. Where 'at' is two numbers alone and 'align' is
      // missing, the anchor stays unset.
      to.anchor = to.align ? to.align : to.at.edge;
    }
  }

  void readGap(Attributes& from, LayoutElement& to) {
    if (from.has("gap")) to.gap = readPair(from, "gap");
  }

  // One number counts twice.
  Vec2 readPair(Attributes& from, const char* name) {
    const std::vector<std::string> words = from.words(name);
    if (words.empty() || words.size() > 2) from.fail(std::string(name) + " wants two numbers");
    return {from.toNumber(words.front()), from.toNumber(words.back())};
  }

  Vec2 readEdge(Attributes& from, const std::string& word) {
    const auto edge = kEdges.find(word);
    if (edge == kEdges.end()) from.fail("'" + word + "' is no edge");
    return edge->second;
  }

  LayoutElement::Place readAt(Attributes& from) {
    const std::vector<std::string> words = from.words("at");
    LayoutElement::Place place;
    if (words.size() == 1 || words.size() == 3) {
      place.edge = readEdge(from, words[0]);
    } else {
      // A new Place has the centre as its edge. It is emptied here so that two numbers alone count
      // as the position itself.
      place.edge = {};
    }
    if (words.size() == 2 || words.size() == 3) {
      place.offset = {from.toNumber(words[words.size() - 2]), from.toNumber(words.back())};
    } else if (words.size() != 1) {
      from.fail("wants an edge, two numbers or both in 'at'");
    }
    return place;
  }

  const XmlFile& m_file;
  const Theme& m_theme;
  int m_count = 0;
};

}  // namespace

// The elements hold copies of what they took from 'source', which ends with the constructor.
LayoutFile::LayoutFile(std::string_view xml, std::string file, const Theme& theme)
    : name(std::move(file)) {
  const XmlFile source(xml, name, "layout");
  Reader(source, theme).readRoot(root);
  if (const pugi::xml_node node = source.root().child("timeline")) {
    timeline = std::make_shared<TimelineData>(source, node);
  }
}

void LayoutFile::fail(const LayoutElement& element, const std::string& what) const {
  throw ScriptError(name + ":" + std::to_string(element.line) + ": " + what);
}

}  // namespace plorx
