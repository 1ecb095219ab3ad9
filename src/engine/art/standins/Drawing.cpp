#include "engine/art/standins/Drawing.h"

#include <cmath>
#include <filesystem>
#include <list>
#include <map>
#include <numbers>

#include "engine/art/Art.h"
#include "engine/art/standins/Painting.h"
#include "engine/art/Theme.h"
#include "engine/base/FileSource.h"
#include "engine/base/Guard.h"
#include "engine/base/Utf8.h"
#include "engine/base/XmlFile.h"
#include "engine/draw/Pixels.h"
#include "engine/draw/Texture.h"

namespace plorx {
namespace {

constexpr const char* kSharedParts = "drawings/parts.xml";
constexpr int kDeepest = 12;
// Shades lean towards the night and lights towards the sun, as a painter's do.
constexpr Color kShade = Color::rgb(0x141A30), kLight = Color::rgb(0xFFF8E4);

using Points = std::vector<Vec2>;
using Sheets = std::map<std::string, std::shared_ptr<const std::string>>;  // texts by file

// A bag's pictures all come from one sheet.
struct KnownSheets : Art::Cache {
  void clear() override { sheets.clear(); }
  Sheets sheets;
};

// Where a part goes and what "tone" means in it.
struct Place {
  Transform transform;
  Color tone;
  int depth = 0;

  float scale() const {
    return std::sqrt(std::abs(transform.a * transform.d - transform.b * transform.c));
  }
};

class Draughtsman {
 public:
  Draughtsman(Painting& painting, const Sheets& sheets) : m_painting(painting) {
    for (const auto& [name, text] : sheets) {
      const XmlFile& file = m_files.emplace_back(*text, name, "drawings");
      for (const pugi::xml_node& node : file.root().children("drawing")) {
        if (!m_drawings.try_emplace(node.attribute("id").value(), &file, node).second) {
          file.fail(file.lineOf(node), "a drawing of this id is there already");
        }
      }
    }
  }

  // False when there is no such drawing.
  bool draw(const std::string& id, const Place& place) {
    const auto found = m_drawings.find(id);
    if (found == m_drawings.end()) return false;
    drawChildren(*found->second.first, found->second.second, place);
    return true;
  }

 private:
  void drawChildren(const XmlFile& file, const pugi::xml_node& parent, const Place& place) {
    for (const pugi::xml_node& node : parent.children()) {
      Attributes from(file, node);
      const std::string_view kind = node.name();
      if (place.depth > kDeepest) from.fail("is part of itself");
      for (const Place& copy : placesOf(from, place)) {
        if (kind == "group") {
          drawChildren(file, node, copy);
        } else if (kind == "use") {
          if (!draw(from.text("of"), copy)) from.fail("names no drawing");
        } else {
          drawShape(kind, from, copy);
        }
      }
      from.finish();
    }
  }

  // One for each entry of `at`, each step of `repeat` and each side of `both`.
  static std::vector<Place> placesOf(Attributes& from, const Place& outer) {
    std::vector<float> scale = numbers(from, from.text("scale", "1"), 1, 2);
    const float turn = from.number("turn") * std::numbers::pi_v<float> / 180;
    const Transform turned{std::cos(turn), std::sin(turn), -std::sin(turn), std::cos(turn)};
    const std::vector<float> row = numbers(from, from.text("repeat", "1 0 0"), 3, 3);
    const Color tone = colorOf(from, from.text("tone", "tone"), outer.tone);
    const bool both = from.flag("both");
    const std::string list = from.text("at", "0 0") + ";";
    std::vector<Place> places;
    for (size_t start = 0, end; (end = list.find(';', start)) != list.npos; start = end + 1) {
      const std::vector<float> at = numbers(from, list.substr(start, end - start), 2, 3);
      const float own = at.size() > 2 ? at[2] : 1;  // below 0 it faces the other way
      const Transform sized{scale.front() * own, 0, 0, scale.back() * std::abs(own)};
      for (float i = 0; i < row[0]; ++i) {
        const Transform moved{1, 0, 0, 1, at[0] + i * row[1], at[1] + i * row[2]};
        const Transform inner = moved * turned * sized;
        places.push_back({outer.transform * inner, tone, outer.depth + 1});
        if (both) {
          places.push_back({outer.transform * Transform{-1} * inner, tone, outer.depth + 1});
        }
      }
    }
    return places;
  }

  void drawShape(std::string_view kind, Attributes& from, const Place& place) {
    if (kind == "glow") {
      const Size size = from.size("size");
      const Rect box =
          place.transform.apply(Rect{-size.width / 2, -size.height / 2, size.width, size.height});
      return m_painting.glow(box.center(), box.width / 2, box.height / 2,
                             colorOf(from, from.text("fill", "tone"), place.tone));
    }
    Points points = pointsOf(kind, from);
    for (Vec2& point : points) point = place.transform.apply(point);
    if (kind != "line") {
      if (from.has("fill")) {
        const std::vector<std::string> fill = from.words("fill");
        if (fill.empty()) from.fail("fill wants one or two colours");
        m_painting.fill(outlineOf(points), colorOf(from, fill.front(), place.tone),
                        colorOf(from, fill.back(), place.tone));
      }
      points.push_back(points[0]);
    }
    if (!from.has("edge")) return;
    const std::vector<std::string> edge = from.words("edge");
    if (edge.size() < 2) from.fail("edge wants a colour and a width");
    stroke(points, from.toNumber(edge[1]) * place.scale(),
           from.toNumber(edge.back()) * place.scale(), colorOf(from, edge[0], place.tone));
  }

  static Points pointsOf(std::string_view kind, Attributes& from) {
    if (kind == "shape" || kind == "line") return pathOf(from);
    const Size size = from.size("size");
    const float half = size.width / 2;
    if (kind == "oval") return Outline::ellipse({}, half, size.height / 2).points();
    if (kind != "box") from.fail("is nothing that can be drawn");
    return {{-half, 0}, {half, 0}, {half, size.height}, {-half, size.height}};
  }

  // Points with commas between them; four numbers are a curve's control point and its end.
  static Points pathOf(Attributes& from) {
    const std::string list = from.text("d") + ",";
    Outline path;
    for (size_t start = 0, end; (end = list.find(',', start)) != list.npos; start = end + 1) {
      const std::vector<float> n = numbers(from, list.substr(start, end - start), 2, 4);
      if (n.size() == 2) {
        path.to({n[0], n[1]});
      } else if (n.size() == 4 && start > 0) {
        path.curve({n[0], n[1]}, {n[2], n[3]});
      } else {
        from.fail("d wants a point first, then points or curves");
      }
    }
    if (from.flag("mirror")) path.mirrored(0);
    return path.points();
  }

  // One band along the line, so that a colour that lets light through stays even.
  void stroke(const Points& line, float firstWidth, float lastWidth, Color color) {
    Points left, right;
    for (size_t i = 0; i + 1 < line.size(); ++i) {
      const Vec2 way = line[i + 1] - line[i];
      if (way.length() < 0.001f) continue;
      for (const size_t end : {i, i + 1}) {
        const float width = std::lerp(
            firstWidth, lastWidth, static_cast<float>(end) / static_cast<float>(line.size() - 1));
        const Vec2 side = Vec2{way.y, -way.x} * (width / 2 / way.length());
        left.push_back(line[end] + side);
        right.push_back(line[end] - side);
      }
    }
    left.insert(left.end(), right.rbegin(), right.rend());
    if (!left.empty()) m_painting.fill(outlineOf(left), color);
  }

  static Outline outlineOf(const Points& points) {
    Outline outline;
    for (const Vec2 point : points) outline.to(point);
    return outline;
  }

  static std::vector<float> numbers(const Attributes& from, std::string_view text, size_t least,
                                    size_t most) {
    constexpr const char* kBlank = " \t\n";
    std::vector<float> found;
    for (size_t at = text.find_first_not_of(kBlank); at != text.npos;) {
      const size_t end = text.find_first_of(kBlank, at);
      found.push_back(from.toNumber(text.substr(at, end - at)));
      at = text.find_first_not_of(kBlank, end);
    }
    if (found.size() < least || found.size() > most) {
      from.fail("'" + std::string(text) + "' has too few or too many numbers");
    }
    return found;
  }

  // RRGGBB, RRGGBBAA or "tone"; "+20" or "-20" behind it makes it lighter or darker, "/40" thinner.
  static Color colorOf(const Attributes& from, std::string_view text, Color tone) {
    if (const size_t at = text.find_last_of("+-/"); at != text.npos) {
      const Color base = colorOf(from, text.substr(0, at), tone);
      const float share = from.toNumber(text.substr(at + 1)) / 100;
      if (text[at] == '/') return faded(base, share);
      Color towards = text[at] == '+' ? kLight : kShade;
      towards.a = base.a;
      return mix(base, towards, share);
    }
    return text == "tone" ? tone : from.toColor(text);
  }

  Painting& m_painting;
  std::list<XmlFile> m_files;
  std::map<std::string, std::pair<const XmlFile*, pugi::xml_node>> m_drawings;
};

// A few small letters in the upper right corner: a thing's grade.
Painting markOf(const std::string& label, TextStyle style, Size size, float scale) {
  constexpr float kLetter = 16, kInset = 6;
  Painting mark(size, scale);
  if (label.empty()) return mark;
  style.size = kLetter;
  style.stroke = kShade;
  style.strokeWidth = 2;
  const float width = kLetter * static_cast<float>(decodeUtf8(label).size());
  mark.text(label, style, {size.width - kInset - width / 2, kInset + kLetter / 2});
  return mark;
}

}  // namespace

bool namesDrawing(const PictureRule& rule) { return rule.draw.find(".xml") != rule.draw.npos; }

Ref<Texture> makeDrawing(const FileSource& files, const Theme& theme, const PictureRule& rule,
                         const std::string& picture) {
  const size_t mark = rule.draw.find('#');
  const std::string id = mark == rule.draw.npos ? std::filesystem::path(picture).stem().string()
                                                : rule.draw.substr(mark + 1);
  Sheets sheets;
  for (const std::string& file : {rule.draw.substr(0, mark), std::string(kSharedParts)}) {
    std::shared_ptr<const std::string>& known = Art::get().cache<KnownSheets>().sheets[file];
    if (!known) {
      auto text = files.read("res/" + file);
      if (!text) throw ScriptError("picture " + picture + ": there is no " + file);
      known = std::make_shared<const std::string>(std::move(*text));
    }
    sheets[file] = known;
  }
  const Size size = rule.size;
  const Place foot{{1, 0, 0, -1, size.width / 2, size.height}, theme.toneOf(rule, picture)};
  const std::string label = theme.labelOf(rule, picture);
  const Texture::Sketcher sketcher = [=, style = theme.text()](float scale) -> Texture::Job {
    return [=, corner = markOf(label, style, size, scale)] {
      Painting painting(size, scale);
      if (!Draughtsman(painting, sheets).draw(id, foot)) {
        throw ScriptError("no drawing is called " + id);
      }
      painting.add(corner);
      return painting.take()();
    };
  };
  return make<Texture>(picture, size, sketcher);
}

}  // namespace plorx
