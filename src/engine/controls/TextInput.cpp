/*
 * Edits text that comes from the keys, the input method or the program, and draws it with caret,
 * selection and scrolling. m_letters is the text itself; m_text is its UTF-8 copy and m_lines its
 * wrapped picture, and show must rebuild the lines after a change before a place in them is looked
 * up. What the player types passes through replace, while caret moves pass through moveCaret. The
 * focus makes the field the Director's text receiver until focusLost. Handlers run in the middle
 * of these steps and may change the text or the focus, so some state is checked again after them.
 */
#include "engine/controls/TextInput.h"

#include <algorithm>
#include <cmath>

#include "engine/art/Art.h"
#include "engine/base/Guard.h"
#include "engine/base/Utf8.h"
#include "engine/controls/Button.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/TextWrap.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Touch.h"

namespace plorx {
namespace {

constexpr float kMargin = 12, kCaretWidth = 2;
constexpr uint8_t kSelectionAlpha = 70;

constexpr Color kComposedColor{20, 24, 36};

std::string hidden(size_t letters) { return encodeUtf8(std::u32string(letters, U'●')); }

float widthOf(std::u32string_view letters, const TextStyle& style) {
  return letters.empty() ? 0 : Director::get().fonts().measure(encodeUtf8(letters), style).width;
}

// The screen to which the node belongs.
Node& formOf(Node& node) {
  // Stops at the nearest Layer above, or at the topmost node where there is none.
  Node* form = &node;
  while (form->parent() && !dynamic_cast<Layer*>(form)) form = form->parent();
  return *form;
}

template <class T>
void findShown(Node& node, std::vector<T*>& found) {
  // A hidden node takes its whole subtree out. A disabled one is left out itself, but its children
  // are still searched. Parents come before their children, and this order is the one in which the
  // tab key goes round.
  if (!node.visible()) return;
  if (auto* one = dynamic_cast<T*>(&node); one && one->enabled()) found.push_back(one);
  for (const Ref<Node>& child : node.children()) findShown(*child, found);
}

void pressEnterButton(Node& form) {
  std::vector<Button*> buttons;
  findShown(form, buttons);
  const auto found = std::ranges::find_if(buttons, &Button::answersEnter);
  if (found == buttons.end()) return;
  // As a finger does, with all that may hold it back.
  const Vec2 at = (*found)->worldBox().center();
  for (const auto kind : {InputEvent::TouchBegan, InputEvent::TouchEnded}) {
    Director::get().queueInput({.kind = kind, .at = at});
  }
}

}  // namespace

// The call of show at the end gives m_lines its first entry; lineOf, edit and placeAt count on at
// least one line.
TextInput::TextInput() : m_style(Art::get().theme().text()) {
  setAnchor({0.5f, 0.5f});
  setTouches(Touches::On);
  touchListeners().front()->onWheel = [this](Vec2 by) { return turnWheel(by.y); };
  show();
}

// --- the text ---

bool TextInput::holdsLines() const { return contentSize().height > 4 * m_style.size; }

// A low field takes a single line whatever the limit says. With a font size of 20 it has to be
// higher than 80 to hold more.
TextLimit TextInput::limit() const { return {m_limit.letters, holdsLines() ? m_limit.lines : 1}; }

void TextInput::setText(std::string_view text) {
  m_letters = readable(text, limit());
  m_text = encodeUtf8(m_letters);
  m_caret = m_anchor = m_letters.size();
  show();
}

void TextInput::setPlaceholder(std::string text) {
  m_placeholder = std::move(text);
  show();
}

void TextInput::setLimit(TextLimit limit) {
  m_limit = limit;
  // Cuts the present text to the new limit and puts the caret at its end. The view points into
  // m_text, which setText has read by the time it assigns to it.
  setText(m_text);
}

void TextInput::setMasked(bool masked) {
  m_masked = masked;
  show();
}

void TextInput::setStyle(TextStyle style) {
  m_style = std::move(style);
  show();
}

void TextInput::setContentSize(Size size) {
  Widget::setContentSize(size);
  show();
}

std::string TextInput::shownText() const {
  if (m_letters.empty()) return m_placeholder;
  if (!m_masked) return m_text;
  return hidden(m_letters.size());
}

// --- the keys ---

void TextInput::insertText(const std::string& text) {
  compose("");
  std::u32string kept = m_letters;
  kept.erase(selectionBegin(), selectionEnd() - selectionBegin());
  // The room is counted without the selection, which the new text replaces: with a limit of 10, 8
  // letters and 3 of them selected, 5 may come in. The min keeps the unsigned numbers from
  // wrapping round below zero.
  TextLimit room = limit();
  room.letters -= std::min(room.letters, kept.size());
  room.lines -= std::min(room.lines, static_cast<size_t>(std::ranges::count(kept, U'\n')));
  const std::u32string letters = readable(text, room);
  // A picture in the clipboard must not cost what is selected.
  if (!letters.empty()) replace(selectionBegin(), selectionEnd(), letters);
}

void TextInput::compose(const std::string& text) {
  if (text == m_composed.text()) return;
  TextStyle style = m_style;
  style.align = TextStyle::Align::Left;
  style.color = kComposedColor;
  // Kept apart from m_letters, so letters still being composed count for no limit and send no
  // event. They join the text through insertText.
  m_composed = PaintedText(m_masked ? hidden(decodeUtf8(text).size()) : text, style);
}

void TextInput::replace(size_t begin, size_t end, const std::u32string& letters) {
  if (begin == end && letters.empty()) return;
  m_letters.replace(begin, end - begin, letters);
  m_text = encodeUtf8(m_letters);
  // The caret has to be within the new text before show, which looks for its line. The event comes
  // last, so that a handler finds text, caret and lines in agreement.
  m_caret = m_anchor = begin + letters.size();
  m_caretMoved = Director::get().time();
  show();
  tell(Event::Changed);
}

void TextInput::moveCaret(size_t to, bool selects) {
  m_caret = to;
  // An anchor that stays behind spans the selection between itself and the caret; moved along, it
  // leaves none.
  if (!selects) m_anchor = to;
  m_caretMoved = Director::get().time();
  keepCaretInSight();
}

void TextInput::edit(EditKey key, bool selects) {
  const size_t begin = selectionBegin(), end = selectionEnd(), last = m_letters.size();
  // Both stop at the text's ends, so erasing there gives replace an empty range, and it does
  // nothing.
  const size_t before = m_caret - std::min<size_t>(m_caret, 1), after = std::min(m_caret + 1, last);
  const bool selected = begin < end;
  const size_t line = lineOf(m_caret);
  const float distance = distanceTo(m_caret, m_lines[line]);
  switch (key) {
    case EditKey::EraseBack:
      return replace(selected ? begin : before, end, {});
    case EditKey::EraseNext:
      return replace(begin, selected ? end : after, {});
    case EditKey::All:
      m_anchor = 0;
      return moveCaret(last, true);
    case EditKey::Left:
      // With a selection, the arrow without `selects` goes to the selection's edge instead of a
      // letter further.
      return moveCaret(selected && !selects ? begin : before, selects);
    case EditKey::Right:
      return moveCaret(selected && !selects ? end : after, selects);
    case EditKey::Up:
      // Up and down keep the caret's distance from the line's beginning, not its number of
      // letters, as letters differ in width. From the first line it goes to the text's start, and
      // down from the last to its end.
      return moveCaret(line > 0 ? placeAt(line - 1, distance) : 0, selects);
    case EditKey::Down:
      return moveCaret(line + 1 < m_lines.size() ? placeAt(line + 1, distance) : last, selects);
    case EditKey::LineStart:
      return moveCaret(m_lines[line].begin, selects);
    case EditKey::LineEnd:
      return moveCaret(m_lines[line].end, selects);
    case EditKey::TextStart:
      return moveCaret(0, selects);
    case EditKey::TextEnd:
      return moveCaret(last, selects);
    case EditKey::NextField:
      // `selects` means backwards here.
      if (TextInput* next = neighbour(selects, true)) next->focus();
      return;
  }
}

std::string TextInput::selectedText() const {
  // The letters of a masked field are not handed out, as a copy would reveal them.
  if (m_masked) return "";
  return encodeUtf8(
      std::u32string_view(m_letters).substr(selectionBegin(), selectionEnd() - selectionBegin()));
}

void TextInput::submitText() {
  if (holdsLines()) return insertText("\n");
  // While the last one is on its way, a finger cannot send another one either.
  if (!withinReach(Director::get().roots(), this)) return;
  tell(Event::Returned);
  // The handler may have ended the focus or given it to another field; then neither the next field
  // nor the button gets its turn.
  if (!m_focused) return;
  if (TextInput* next = neighbour(false, false)) return next->focus();
  blur();
  pressEnterButton(formOf(*this));
}

TextInput* TextInput::neighbour(bool before, bool around) {
  std::vector<TextInput*> fields;
  findShown(formOf(*this), fields);
  // Reversed, the same search finds the field before: from A in A, B, C the order is C, B, A, so A
  // is the last and `around` leads to C.
  if (before) std::ranges::reverse(fields);
  const auto own = std::ranges::find(fields, this);
  // The field is missing from its own list while it is hidden or disabled.
  if (own == fields.end() || fields.size() == 1) return nullptr;
  if (own + 1 != fields.end()) return own[1];
  return around ? fields.front() : nullptr;
}

// --- the focus ---

void TextInput::focus() {
  if (!enabled() || !onStage()) return;
  // Set before the caret moves, because keepCaretInSight does nothing without the focus. The old
  // value decides whether this is a beginning that needs an event.
  const bool before = std::exchange(m_focused, true);
  // Also when it has the focus: the popup that kept the keys away may only be hidden.
  Director::get().setTextReceiver(this, this);
  if (before) return;
  moveCaret(m_letters.size(), false);
  tell(Event::Began);
}

void TextInput::blur() {
  // m_focused is not cleared here but in focusLost.
  if (m_focused) Director::get().setTextReceiver(nullptr, nullptr);
}

void TextInput::focusLost() {
  m_focused = false;
  compose("");
  // A single line shows its beginning again; a high field stays where it was scrolled to.
  if (!holdsLines()) m_scroll = {};
  tell(Event::Ended);
}

void TextInput::tell(Event event) { callBack(m_onEvent, event); }

void TextInput::touched(TouchEvent event, Touch& touch) {
  // Looked up before focus, which puts the caret at the end and may scroll the text away from
  // under the finger.
  const size_t place = placeAt(touch.at());
  if (event == TouchEvent::Ended && !m_focused) {
    const Vec2 scroll = m_scroll;
    focus();
    m_scroll = scroll;                                    // the text stays under the finger
    moveCaret(std::min(place, m_letters.size()), false);  // its handler may have changed it
  } else if (m_focused && event != TouchEvent::Cancelled) {
    focus();
    // The first touch sets the caret and the anchor; moving on and letting go move the caret alone
    // and so select.
    moveCaret(place, event != TouchEvent::Began);
  }
}

void TextInput::onExit() {
  Widget::onExit();
  blur();
}

// --- the looks ---

void TextInput::show() {
  TextStyle style = m_style;
  style.align = TextStyle::Align::Left;
  if (m_letters.empty()) style.color.a /= 2;
  // A width of 0 stands for no wrapping: a single line scrolls sideways instead.
  const float room = holdsLines() ? contentSize().width - 2 * kMargin : 0;
  // A letter alone is as wide as its ink: two of them tell how far apart they stand.
  const auto advance = [this](char32_t letter) {
    return widthOf(std::u32string(2, letter), m_style) - widthOf({&letter, 1}, m_style);
  };
  // A letter that begins a line would take the one before along, and give it back at the next. The
  // blank behind it prevents that.
  std::vector<TextLine> lines = wrapText(shownText() + ' ', room, advance);
  // Takes that blank away again, so that the last line's end is the text's end.
  lines.back().letters.pop_back();
  m_lines.clear();
  for (const auto& [begin, line] : lines) {
    m_lines.push_back({begin, begin + line.size(), PaintedText(encodeUtf8(line), style)});
  }
  if (m_letters.empty()) {
    // These lines show the placeholder, while places count in m_letters, which is empty. Without
    // this the caret could be measured along letters that are not there.
    for (Line& line : m_lines) line.begin = line.end = 0;
  }
  // Fewer lines may have left the scroll beyond the end. This also holds without the focus, when
  // keepCaretInSight returns at once.
  m_scroll.y = std::min(m_scroll.y, surplus());
  keepCaretInSight();
}

size_t TextInput::lineOf(size_t place) const {
  // The line before the first one that begins behind the place: with beginnings at 0, 6 and 12,
  // place 6 is in the second line. Under a placeholder all begin at 0, which would give the last
  // line, hence the 0 below.
  const auto next = std::ranges::upper_bound(m_lines, place, {}, &Line::begin);
  return m_letters.empty() ? 0 : static_cast<size_t>(next - m_lines.begin()) - 1;
}

float TextInput::distanceTo(size_t place, const Line& line) const {
  // A place behind the line's last letter counts as its end.
  const size_t end = std::min(place, line.end);
  if (m_masked) return widthOf(std::u32string(end - line.begin, U'●'), m_style);
  return widthOf(std::u32string_view(m_letters).substr(line.begin, end - line.begin), m_style);
}

size_t TextInput::placeAt(size_t number, float distance) const {
  const Line& line = m_lines[number];
  size_t place = line.begin;
  float at = 0;
  while (place < line.end) {
    const float next = distanceTo(place + 1, line);
    // The middle of a letter decides: with letters 10 wide, a distance of 14 gives place 1 and 16
    // gives place 2.
    if (distance < (at + next) / 2) break;
    at = next;
    ++place;
  }
  return place;
}

size_t TextInput::placeAt(Vec2 world) const {
  const Vec2 corner = textCorner(), at = convertToNodeSpace(world);
  const float line = (corner.y - at.y) / m_style.lineHeight();
  const auto last = static_cast<float>(m_lines.size() - 1);
  // Above the text the first line counts, below it the last; in between the fraction is dropped,
  // so 2.7 is the third line.
  return placeAt(static_cast<size_t>(std::clamp(line, 0.f, last)), at.x - corner.x);
}

Vec2 TextInput::textCorner() const {
  const float height = contentSize().height;
  // A single line stands in the middle: in a height of 40 with lines of 20 its upper edge is at
  // 30.
  const float top = holdsLines() ? height - kMargin : (height + m_style.lineHeight()) / 2;
  return {kMargin - m_scroll.x, top + m_scroll.y};
}

Rect TextInput::caret() const {
  const size_t line = lineOf(m_caret);
  const Vec2 corner = textCorner();
  const float high = m_style.lineHeight();
  return {corner.x + distanceTo(m_caret, m_lines[line]),
          corner.y - static_cast<float>(line + 1) * high, kCaretWidth, high};
}

Rect TextInput::typingPlace() const {
  const Rect at = caret();
  // In the world's coordinates. For a single line it spans the field's whole height, not just the
  // caret's.
  return toWorld().apply(holdsLines() ? at : Rect{at.x, 0, at.width, contentSize().height});
}

void TextInput::keepCaretInSight() {
  if (!m_focused) return;
  const size_t number = lineOf(m_caret);
  const float high = m_style.lineHeight();
  const auto keep = [](float& scroll, float from, float to, float room, float all) {
    // No clamp: a field may be too narrow for its caret.
    scroll = std::min({std::max(scroll, to - room), from, std::max(0.f, all - room)});
  };
  const Size room{contentSize().width - 2 * kMargin, contentSize().height - 2 * kMargin};
  if (holdsLines()) {
    const float top = static_cast<float>(number) * high;
    keep(m_scroll.y, top, top + high, room.height, static_cast<float>(m_lines.size()) * high);
  } else {
    const float at = distanceTo(m_caret, m_lines[number]);
    // The caret's width is added, or the caret behind the last letter would be cut off.
    const float all = m_lines.front().shown.size().width + kCaretWidth;
    keep(m_scroll.x, at, at + kCaretWidth, room.width, all);
  }
}

float TextInput::surplus() const {
  const float all = static_cast<float>(m_lines.size()) * m_style.lineHeight();
  return std::max(0.f, all - (contentSize().height - 2 * kMargin));
}

// Through a letter that is longer than its field.
bool TextInput::turnWheel(float up) {
  if (!holdsLines() || surplus() == 0) return false;
  // The caret may leave the sight here; the next move or edit brings it back.
  m_scroll.y = std::clamp(m_scroll.y + up, 0.f, surplus());
  return true;
}

void TextInput::draw(Canvas& canvas) {
  Widget::draw(canvas);
  const Size size = contentSize();
  canvas.clipItem(holdsLines() ? Rect{0, 2, size.width, size.height - 4}
                               : Rect{kMargin, 0, size.width - 2 * kMargin, size.height});
  const bool composing = !m_composed.text().empty();
  const float high = m_style.lineHeight();
  Color behind = m_style.color;
  behind.a = kSelectionAlpha;
  Vec2 corner = textCorner();
  for (Line& line : m_lines) {
    // The part of the selection that lies in this line; it is empty where begin is not before end.
    const size_t begin = std::max(selectionBegin(), line.begin);
    const size_t end = std::min(selectionEnd(), line.end);
    if (m_focused && begin < end) {
      const float from = distanceTo(begin, line), to = distanceTo(end, line);
      canvas.fillRect({corner.x + from, corner.y - high, to - from, high}, behind);
    }
    // The placeholder gives way as soon as something is being composed.
    if (!m_letters.empty() || !composing) line.shown.draw(canvas, corner);
    corner.y -= high;
  }
  if (composing) return drawComposed(canvas);
  // Visible in the first half of each second since the last move, so the caret can be seen while
  // it is being moved.
  if (!m_focused || std::fmod(Director::get().time() - m_caretMoved, 1) >= 0.5) return;
  canvas.fillRect(caret(), m_style.color);
}

// Over what follows, in a box of the text's colour. Its end is always in sight.
void TextInput::drawComposed(Canvas& canvas) {
  Rect box = caret();
  box.width = m_composed.size().width;
  // In a field 300 wide, a box of 50 at a caret of 270 moves back to 238. One that is wider than
  // the field runs out on the left.
  box.x = std::min(box.x, contentSize().width - kMargin - box.width);
  canvas.fillRect(box, m_style.color);
  m_composed.draw(canvas, {box.x, box.maxY()});
}

void TextInput::copyLooks(const Node& from) {
  Widget::copyLooks(from);
  const auto& input = static_cast<const TextInput&>(from);
  m_placeholder = input.m_placeholder;
  m_style = input.m_style;
  m_limit = input.m_limit;
  m_masked = input.m_masked;
  // Comes last, as it cuts and lays out the text by the limit, mask and style copied above. The
  // caret goes to the end.
  setText(input.m_text);
}

}  // namespace plorx
