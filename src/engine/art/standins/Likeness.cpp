/*
 * Turns the strokes of a posed armature into a still picture by noting fills and glows on a
 * Painting. The pose gives each bone a place and an alpha; the strokes are carried there, fitted
 * into the target rectangle and noted in drawing order, so that later ones lie on top.
 */
#include "engine/art/standins/Likeness.h"

#include <numbers>

#include "engine/art/ArmatureData.h"
#include "engine/draw/Pixels.h"

namespace plorx {
namespace {

// The piece of a stroke between two of its points, with round ends.
Outline pieceOf(const BrushPoint& from, const BrushPoint& to) {
  constexpr int kSteps = 16;
  constexpr float kHalfTurn = std::numbers::pi_v<float>;
  // The first half circle runs round the back of `from` and the second round the front of `to`, so
  // the straight sides close by themselves. With equal points the two halves make a full dot.
  float angle = std::atan2(to.at.y - from.at.y, to.at.x - from.at.x) + kHalfTurn / 2;
  Outline outline;
  for (const BrushPoint& end : {from, to}) {
    for (int i = 0; i <= kSteps; ++i) {
      const float at = angle + kHalfTurn * static_cast<float>(i) / kSteps;
      outline.to(end.at + Vec2{std::cos(at), std::sin(at)} * end.radius);
    }
    angle += kHalfTurn;
  }
  return outline;
}

// The strokes in the order of drawing, measured from where the figure stands.
std::vector<ArmatureData::Stroke> posedStrokes(const ArmatureData& figure) {
  std::vector<Transform> places;
  std::vector<float> alphas;
  figure.pose(figure.findMovement("wait"), 0, places, alphas);
  std::vector<ArmatureData::Stroke> strokes;
  for (const int i : figure.drawOrder()) {
    const auto bone = static_cast<size_t>(i);
    // A copy, so that the figure's own strokes stay unposed.
    for (ArmatureData::Stroke stroke : figure.bones()[bone].strokes) {
      for (BrushPoint& point : stroke.line)
        point.at = places[bone].apply(point.at) - figure.origin();
      stroke.color = faded(stroke.color, alphas[bone]);
      if (stroke.color.a > 0) strokes.push_back(std::move(stroke));
    }
  }
  return strokes;
}

}  // namespace

void paintLikeness(Painting& painting, const ArmatureData& figure, Rect seen, Rect place) {
  std::vector<ArmatureData::Stroke> strokes = posedStrokes(figure);
  if (strokes.empty()) return;
  if (seen.width <= 0) {
    seen = boundsOf(strokes.front().line);
    for (const auto& stroke : strokes) seen = seen.unite(boundsOf(stroke.line));
  }
  // The smaller ratio keeps all of `seen` inside: 50 by 50 in a place of 100 by 200 gives 2, not
  // 4.
  const float scale = std::min(place.width / seen.width, place.height / seen.height);
  for (ArmatureData::Stroke& stroke : strokes) {
    for (BrushPoint& point : stroke.line) {
      const Vec2 way = (point.at - seen.center()) * scale;
      // The figure's y runs up and the painting's runs down, hence the sign.
      point = {place.center() + Vec2{way.x, -way.y}, point.radius * scale};
    }
    const std::vector<BrushPoint>& line = stroke.line;
    if (stroke.soft > 0) {
      const Rect box = boundsOf(line);
      painting.glow(box.center(), box.width / 2, box.height / 2, stroke.color);
      continue;
    }
    // A lone point is paired with itself and becomes a dot.
    for (size_t i = line.size() > 1 ? 1 : 0; i < line.size(); ++i) {
      painting.fill(pieceOf(line[i > 0 ? i - 1 : 0], line[i]), stroke.color);
    }
  }
}

}  // namespace plorx
