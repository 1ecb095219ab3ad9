/*
 * Keeps a grid of squares in which a changed pixel marks its whole square, and turns the marks
 * into boxes. add() marks a box directly, or compares the quads of two frames and marks where they
 * differ. take() joins marked squares along each row, then joins equal runs of adjoining rows, and
 * leaves the grid empty for the next round.
 */
#include "engine/draw/Changes.h"

#include <algorithm>

namespace plorx {
namespace {

constexpr int kSide = 32;

// Rounds up, so a rest gets a square of its own: 33 pixels need 2.
int squaresFor(int pixels) { return (pixels + kSide - 1) / kSide; }

}  // namespace

Changes::Changes(int width, int height)
    : m_whole{0, 0, width, height},
      m_columns(squaresFor(width)),
      m_squares(static_cast<size_t>(m_columns * squaresFor(height))) {}

void Changes::add(const PixelBox& box) {
  const PixelBox seen = box.intersection(m_whole);
  if (seen.isEmpty()) return;
  // `right` is exclusive: from 30 to 70 the squares 0, 1 and 2 are marked, while a box ending at
  // 64 stops after square 1.
  const int left = seen.left / kSide, count = squaresFor(seen.right) - left;
  for (int row = seen.top / kSide; row < squaresFor(seen.bottom); ++row) {
    std::fill_n(m_squares.begin() + row * m_columns + left, count, 1);
  }
}

void Changes::add(std::span<const PixelQuad> one, std::span<const PixelQuad> other) {
  // What both have in the same order beneath and above the rest cannot look different.
  const auto agreed = std::ranges::mismatch(one, other).in1 - one.begin();
  one = one.subspan(static_cast<size_t>(agreed));
  other = other.subspan(static_cast<size_t>(agreed));
  // From the end each has a partner, as far as the shorter one goes.
  while (!one.empty() && !other.empty()) {
    if (one.back() != other.back()) {
      add(one.back().box);
      add(other.back().box);
    }
    one = one.first(one.size() - 1);
    other = other.first(other.size() - 1);
  }
  // What is left has no partner. If A B C becomes A X B C, the loops above drop A, C and B, and
  // only the box of X is marked.
  for (const PixelQuad& quad : one) add(quad.box);
  for (const PixelQuad& quad : other) add(quad.box);
}

std::vector<PixelBox> Changes::take() {
  std::vector<PixelBox> boxes;
  for (int row = 0; row * m_columns < std::ssize(m_squares); ++row) {
    const auto begin = m_squares.begin() + row * m_columns, end = begin + m_columns;
    for (auto last = begin, first = begin; (first = std::find(last, end, 1)) != end;) {
      last = std::find(first, end, 0);
      const auto edge = [begin](auto square) { return static_cast<int>(square - begin) * kSide; };
      // The last squares may reach beyond the window, so a run is cut to it: with a width of 100,
      // the fourth square ends at 100 and not at 128.
      const PixelBox run =
          m_whole.intersection({edge(first), row * kSide, edge(last), (row + 1) * kSide});
      const auto reachesIt = [&run](const PixelBox& box) {
        return box.bottom == run.top && box.left == run.left && box.right == run.right;
      };
      if (const auto above = std::ranges::find_if(boxes, reachesIt); above != boxes.end()) {
        // Only a box with the same left and right edges grows, so it stays a rectangle and covers
        // no unmarked square.
        above->bottom = run.bottom;
      } else {
        boxes.push_back(run);
      }
    }
    std::fill(begin, end, 0);
  }
  return boxes;
}

}  // namespace plorx
