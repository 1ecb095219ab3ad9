#include "engine/art/standins/Drawing.h"

#include <cmath>
#include <filesystem>
#include <list>
#include <map>
#include <numbers>

#include "engine/art/Art.h"
#include "engine/art/standins/Dice.h"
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
// Both limits are needed. Depth stops a drawing that uses itself, but ten copies on each of twelve
// levels would still make 10^12 shapes; the count stops those.
constexpr int kDeepest = 12, kMostShapes = 100'000;
// In points; a part of a part of a part may be scaled each time.
constexpr float kFarthest = 1'000'000;
// Shades lean towards the night and lights towards the sun, as a painter's do.
constexpr Color kShade = Color::rgb(0x141A30), kLight = Color::rgb(0xFFF8E4);

using Points = std::vector<Vec2>;
using Sheets = std::map<std::string, std::shared_ptr<const std::string>>;  // texts by file

// A bag's pictures all come from one sheet.
struct KnownSheets : Art::Cache {
  void clear() override { sheets.clear(); }
  Sheets sheets;
};

// The colours of an hour by their names. All that is drawn in it is seen through its "cast".
using Hour = std::map<std::string, Color, std::less<>>;

// Where a part goes, and what its colours become there.
struct Place {
  Transform transform;
  Color tone;
  int depth = 0;
  const Hour* hour = nullptr;
  Color veil{0, 0, 0, 0};
  bool shines = false;

  // The density is set aside while cast and veil work on a solid colour, and comes back at the
  // end: a thin colour is tinted but does not grow denser under a veil. What shines escapes the
  // cast, not the veil.
  Color seen(Color color) const {
    const uint8_t density = std::exchange(color.a, 255);
    if (hour && !shines) color = color * hour->at("cast");
    over(color, veil);
    color.a = density;
    return color;
  }

  // One factor for line widths where the two directions may differ: scales of 2 and 8 give
  // sqrt(16) = 4. Mirroring makes the determinant negative, hence the abs.
  float scale() const {
    return std::sqrt(std::abs(transform.a * transform.d - transform.b * transform.c));
  }
};

class Draughtsman {
 public:
  Draughtsman(Painting& painting, const Sheets& sheets) : m_painting(painting) {
    for (const auto& [name, text] : sheets) {
      const XmlFile& file = m_files.emplace_back(*text, name, "drawings");
      for (const pugi::xml_node& node : file.root().children("hour")) readHour(file, node);
      for (const pugi::xml_node& node : file.root().children("drawing")) {
        if (!m_drawings.try_emplace(node.attribute("id").value(), &file, node).second) {
          file.fail(file.lineOf(node), "a drawing of this id is there already");
        }
      }
    }
  }

  // False when there is no such drawing.
  bool draw(const std::string& id, Place place) {
    // Applies to the outermost call, and to deeper ones as long as no hour is known. Without a
    // "day" in the sheets colours are seen without a cast.
    if (!place.hour) place.hour = findHour("day");
    const auto found = m_drawings.find(id);
    if (found == m_drawings.end()) return false;
    drawChildren(*found->second.first, found->second.second, place);
    return true;
  }

 private:
  const Hour* findHour(const std::string& id) const {
    const auto hour = m_hours.find(id);
    return hour == m_hours.end() ? nullptr : &hour->second;
  }

  void readHour(const XmlFile& file, const pugi::xml_node& node) {
    Attributes from(file, node);
    Hour& hour = m_hours[from.text("id")];
    // Place::seen() asks for "cast" with at(), which throws for a missing key, so an hour that
    // sets none needs an entry too.
    hour["cast"] = {};
    for (const pugi::xml_attribute& color : node.attributes()) {
      if (std::string_view(color.name()) != "id") hour[color.name()] = from.color(color.name(), {});
    }
  }

  void drawChildren(const XmlFile& file, const pugi::xml_node& parent, const Place& place) {
    for (const pugi::xml_node& node : parent.children()) {
      Attributes from(file, node);
      const std::string_view kind = node.name();
      // Each level of nesting adds one to the depth, through groups and uses alike, so honest
      // nesting deeper than the limit ends here as well as a circle of uses.
      if (place.depth > kDeepest) from.fail("is part of itself");
      for (const Place& copy : placesOf(from, place)) {
        if (++m_count > kMostShapes) from.fail("is one shape too many");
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
  std::vector<Place> placesOf(Attributes& from, const Place& outer) const {
    Place base = outer;
    ++base.depth;
    // The hour has to be settled before veil and tone, as their colours may be names that belong
    // to the new hour.
    if (from.has("hour") && !(base.hour = findHour(from.text("hour")))) from.fail("names no hour");
    base.shines |= from.flag("shines");
    if (from.has("veil")) {
      const Color outside = std::exchange(base.veil, colorOf(from, from.text("veil"), base));
      // The veil from outside is laid over the element's own, which is nearer to the thing.
      // Swapped, the inner one would cover the outer.
      over(base.veil, outside);
    }
    base.tone = colorOf(from, from.text("tone", "tone"), base);
    const std::vector<float> scale = numbers(from, from.text("scale", "1"), 1, 2);
    const float turn = from.number("turn") * std::numbers::pi_v<float> / 180;
    const Transform turned{std::cos(turn), std::sin(turn), -std::sin(turn), std::cos(turn)};
    const std::vector<Step> steps = stepsOf(from);
    const bool both = from.flag("both");
    const std::string list = from.text("at", "0 0") + ";";
    std::vector<Place> places;
    const auto add = [&](const Transform& transform) {
      base.transform = transform;
      places.push_back(base);
    };
    for (size_t start = 0, end; (end = list.find(';', start)) != list.npos; start = end + 1) {
      const std::vector<float> at = numbers(from, list.substr(start, end - start), 2, 3);
      for (const Step& step : steps) {
        // Below 0 it faces the other way.
        const float own = step.scale * (at.size() > 2 ? at[2] : 1);
        // The sign goes into the width alone, so the copy is turned left to right and not upside
        // down. With `at` "10 0 -2" the point (3, 4) becomes (-6, 8) and, once moved, (4, 8).
        const Transform sized{scale.front() * own, 0, 0, scale.back() * std::abs(own)};
        const Transform moved{1, 0, 0, 1, at[0] + step.way.x, at[1] + step.way.y};
        const Transform inner = moved * turned * sized;
        add(outer.transform * inner);
        // Mirrored after it was moved, so the twin stands on the other side of the parent's
        // middle: x 4 comes again at x -4.
        if (both) add(outer.transform * Transform{-1} * inner);
      }
    }
    return places;
  }

  struct Step {
    Vec2 way;
    float scale = 1;
  };

  // `repeat` sets them in a row, `sow` spreads them over an area, from its back to its front.
  static std::vector<Step> stepsOf(Attributes& from) {
    std::vector<Step> steps;
    if (!from.has("sow")) {
      const std::vector<float> row = numbers(from, from.text("repeat", "1 0 0"), 3, 3);
      const float count = countOf(from, row);
      for (float i = 0; i < count; ++i) steps.push_back({{i * row[1], i * row[2]}});
      return steps;
    }
    const std::string text = from.text("sow");
    const std::vector<float> area = numbers(from, text, 3, 4);
    constexpr float kGolden = 0.618034f;  // neighbours in depth stand far apart
    // The text itself is the seed: the same `sow` gives the same spread in each painting, and
    // changing one letter of it rearranges everything.
    Dice dice(text);
    float across = dice.next();
    const float count = countOf(from, area);
    for (float i = 0; i < count; ++i) {
      // Each copy has its own slice of the depth, so the order from back to front holds in spite
      // of the dice. Of 4 copies the second gets a `near` from 0.25 up to 0.5.
      const float near = (i + dice.next()) / count;
      across += kGolden + dice.between(-0.06f, 0.06f);
      const float size = std::lerp(area.size() > 3 ? area[3] : 1, 1.f, near);
      steps.push_back({{(across - std::floor(across) - 0.5f) * area[1], (1 - near) * area[2]},
                       size * dice.between(0.8f, 1.2f) * (dice.next() < 0.5f ? -1.f : 1.f)});
    }
    return steps;
  }

  static float countOf(const Attributes& from, const std::vector<float>& row) {
    if (row[0] > 1000) from.fail("is repeated too often");
    return row[0];
  }

  // Meant for values that are already transformed, since nested scales multiply. Widths pass
  // through it as well, as an x with y 0.
  static Vec2 inReach(const Attributes& from, Vec2 point) {
    if (!(std::max(std::abs(point.x), std::abs(point.y)) <= kFarthest))
      from.fail("reaches too far");
    return point;
  }

  void drawShape(std::string_view kind, Attributes& from, const Place& place) {
    if (kind == "glow") {
      const Size size = from.size("size");
      const Rect box =
          place.transform.apply(Rect{-size.width / 2, -size.height / 2, size.width, size.height});
      inReach(from, {box.x, box.y});
      inReach(from, {box.maxX(), box.maxY()});
      return m_painting.glow(box.center(), box.width / 2, box.height / 2,
                             place.seen(colorOf(from, from.text("fill", "tone"), place)));
    }
    Points points = pointsOf(kind, from);
    for (Vec2& point : points) point = inReach(from, place.transform.apply(point));
    if (kind != "line") {
      if (from.has("fill")) {
        const std::vector<std::string> fill = from.words("fill");
        if (fill.empty()) from.fail("fill wants one or two colours");
        m_painting.fill(outlineOf(points), place.seen(colorOf(from, fill.front(), place)),
                        place.seen(colorOf(from, fill.back(), place)));
      }
      // Repeats the first point so that the edge runs all the way round. A line stays open and is
      // not filled.
      points.push_back(points[0]);
    }
    if (!from.has("edge")) return;
    const std::vector<std::string> edge = from.words("edge");
    if (edge.size() < 2) from.fail("edge wants a colour and a width");
    const auto width = [&](const std::string& text) {
      return inReach(from, {from.toNumber(text, {0, 1000}) * place.scale()}).x;
    };
    // With a single width back() is that same entry, and the stroke stays even; "tone 4 1" tapers
    // from 4 to 1.
    stroke(points, width(edge[1]), width(edge.back()), place.seen(colorOf(from, edge[0], place)));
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
    // Mirrored before it is weathered, so the two halves take different throws of the dice and do
    // not crumble alike.
    if (from.flag("mirror")) path.mirrored(0);
    const float rough = from.number("rough", 0, {0, 20}) / 100;
    if (rough == 0) return path.points();
    Dice dice(list);
    Points points{path.points().front()};
    for (const Vec2 point : path.points()) weather(points, point, rough, dice);
    return points;
  }

  // Goes on to a point as weathered stone would: each half of the way leaves the straight line.
  static void weather(Points& points, Vec2 end, float rough, Dice& dice) {
    // In the drawing's own units, before any scaling. `rough` is at most 0.2, so half a way is at
    // most sqrt(0.25 + 0.04), about 0.54, of the whole, and the halving comes to an end.
    constexpr float kFinest = 5;
    const Vec2 way = end - points.back();
    if (way.length() > kFinest) {
      const Vec2 aside = Vec2{-way.y, way.x} * (rough * dice.between(-1, 1));
      weather(points, points.back() + way * 0.5f + aside, rough, dice);
      weather(points, end, rough, dice);
    } else {
      points.push_back(end);
    }
  }

  // One band along the line, so that a colour that lets light through stays even.
  void stroke(const Points& line, float firstWidth, float lastWidth, Color color) {
    Points left, right;
    for (size_t i = 0; i + 1 < line.size(); ++i) {
      const Vec2 way = line[i + 1] - line[i];
      // Points that fall together have no direction, and the length is divided by below. pathOf
      // makes such a pair when it weathers a path: its first point comes twice.
      if (way.length() < 0.001f) continue;
      for (const size_t end : {i, i + 1}) {
        const float width = std::lerp(
            firstWidth, lastWidth, static_cast<float>(end) / static_cast<float>(line.size() - 1));
        // Half the width, square to the way: for a way of (10, 0) and width 4 it is (0, -2), so
        // the band reaches 2 to either side.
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
    std::vector<float> found;
    for (const std::string_view word : wordsIn(text)) found.push_back(from.toNumber(word));
    if (found.size() < least || found.size() > most) {
      from.fail("'" + std::string(text) + "' has too few or too many numbers");
    }
    return found;
  }

  // RRGGBB, RRGGBBAA, "tone" or a colour of the hour; "+20" or "-20" behind it makes it lighter or
  // darker, "/40" thinner.
  static Color colorOf(const Attributes& from, std::string_view text, const Place& place) {
    // Cuts at the last sign, so changes apply from left to right: "tone+20/40" is lightened first
    // and thinned afterwards. An hour's colour with one of these signs in its name cannot be
    // reached.
    if (const size_t at = text.find_last_of("+-/"); at != text.npos) {
      const Color base = colorOf(from, text.substr(0, at), place);
      const float share = from.toNumber(text.substr(at + 1)) / 100;
      if (text[at] == '/') return faded(base, share);
      Color towards = text[at] == '+' ? kLight : kShade;
      towards.a = base.a;
      return mix(base, towards, share);
    }
    if (text == "tone") return place.tone;
    if (place.hour) {
      if (const auto named = place.hour->find(text); named != place.hour->end()) {
        return named->second;
      }
    }
    return from.toColor(text);
  }

  Painting& m_painting;
  int m_count = 0;
  // A list, because m_drawings keeps pointers to its files and adding another must not move them.
  // The nodes are mere handles into these documents as well.
  std::list<XmlFile> m_files;
  std::map<std::string, std::pair<const XmlFile*, pugi::xml_node>> m_drawings;
  std::map<std::string, Hour> m_hours;
};

// A few small letters in the upper right corner: a thing's grade.
Painting markOf(const std::string& label, TextStyle style, Size size, float scale) {
  constexpr float kLetter = 20, kInset = 4;
  Painting mark(size, scale);
  if (label.empty()) return mark;
  style.size = kLetter;
  style.stroke = kShade;
  style.strokeWidth = 2;
  // Counts characters, not bytes, and allows a full letter size for each. Three of them take 60,
  // so on a picture 128 wide the middle is at 128 - 4 - 30 = 94.
  const float width = kLetter * static_cast<float>(decodeUtf8(label).size());
  mark.text(label, style, {size.width - kInset - width / 2, kInset + kLetter / 2});
  return mark;
}

}  // namespace

bool namesDrawing(const PictureRule& rule) { return rule.draw.find(".xml") != rule.draw.npos; }

Ref<Texture> makeDrawing(const FileSource& files, const Theme& theme, const PictureRule& rule,
                         const std::string& picture, const std::string& sign) {
  const size_t mark = rule.draw.find('#');
  // Without a "#" the picture's own name chooses: "items/axe.png" draws "axe". With one, pictures
  // of the rule share the drawing named behind it.
  const std::string id = mark == rule.draw.npos ? std::filesystem::path(picture).stem().string()
                                                : rule.draw.substr(mark + 1);
  Sheets sheets;
  for (const std::string& file : {rule.draw.substr(0, mark), std::string(kSharedParts)}) {
    std::shared_ptr<const std::string>& known = Art::get().cache<KnownSheets>().sheets[file];
    // An empty slot means not read yet. A missing file leaves it empty, so the next picture that
    // wants the file tries again.
    if (!known) {
      auto text = files.read("res/" + file);
      if (!text) throw ScriptError("picture " + picture + ": there is no " + file);
      known = std::make_shared<const std::string>(std::move(*text));
    }
    sheets[file] = known;
  }
  const Size size = rule.size;
  const Color tone = theme.toneOf(rule, sign.empty() ? picture : sign);
  constexpr float kSignedSize = 128;
  // Under a sign the drawings count as made for 128 points: a picture of 64 by 64 gets the scale
  // 0.5.
  const float scale = sign.empty() ? 1 : std::min(size.width, size.height) / kSignedSize;
  // Drawings have y going up from the middle of the lower edge, pictures have it going down. At 64
  // by 64 and scale 0.5 the point (0, 10) lands at (32, 59).
  const Place foot{{scale, 0, 0, -scale, size.width / 2, size.height}, tone};
  const Place middle{{scale, 0, 0, -scale, size.width / 2, size.height / 2}, tone};
  const std::string label = theme.labelOf(rule, picture);
  // Captured by copy, as sketcher and job may run long after this call. The sheets are shared
  // pointers, so clearing the cache does not take the texts from a waiting job.
  const Texture::Sketcher sketcher = [=, style = theme.text()](float pixels) -> Texture::Job {
    return [=, corner = markOf(label, style, size, pixels)] {
      Painting painting(size, pixels);
      Draughtsman draughtsman(painting, sheets);
      const auto draw = [&](const std::string& name, const Place& place) {
        if (!draughtsman.draw(name, place)) throw ScriptError("no drawing is called " + name);
      };
      // A drawing named with "#" lies beneath the sign; without one the sign stands alone. Of
      // "fire_2" the part before the "_" names the drawing, while its number has chosen the tone
      // above.
      if (mark != rule.draw.npos || sign.empty()) draw(id, foot);
      if (!sign.empty()) draw(sign.substr(0, sign.find('_')), middle);
      painting.add(corner);
      return painting.take()();
    };
  };
  return make<Texture>(picture, size, sketcher);
}

}  // namespace plorx
