#include "engine/controls/TextInput.h"

#include "engine/art/Art.h"
#include "engine/base/Guard.h"
#include "engine/base/Utf8.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Director.h"

namespace plorx {
namespace {

constexpr float kMargin = 12;
constexpr size_t kMostLetters = 1000;  // somebody may paste a book

bool holdsLines(Size field, const TextStyle& style) { return field.height > 4 * style.size; }

}  // namespace

TextInput::TextInput() : m_style(Art::get().theme().text()) {
  setAnchor({0.5f, 0.5f});
  setTouches(Touches::On);
}

void TextInput::setText(std::string_view text) {
  std::u32string letters = decodeUtf8(text);
  std::erase_if(letters, [](char32_t letter) { return letter < U' '; });
  const size_t most = m_maxLength > 0 ? static_cast<size_t>(m_maxLength) : kMostLetters;
  if (letters.size() > most) letters.resize(most);
  m_text = encodeUtf8(letters);
  show();
}

void TextInput::setPlaceholder(std::string text) {
  m_placeholder = std::move(text);
  show();
}

void TextInput::setMaxLength(int letters) {
  m_maxLength = letters;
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

void TextInput::show() {
  TextStyle style = m_style;
  if (holdsLines(contentSize(), style)) {
    style.wrapWidth = contentSize().width - 2 * kMargin;
    style.align = TextStyle::Align::Left;
  }
  std::string shown = m_text;
  if (m_text.empty()) {
    shown = m_placeholder;
    style.color.a /= 2;
  } else if (m_masked) {
    shown.clear();
    for (size_t i = decodeUtf8(m_text).size(); i > 0; --i) shown += "●";
  }
  // A letter that begins a line would take the one before along, and give it back at the next.
  if (style.wrapWidth > 0) shown += ' ';
  m_shown = PaintedText(std::move(shown), std::move(style));
}

void TextInput::focus() {
  if (!enabled() || !onStage()) return;
  const bool before = std::exchange(m_focused, true);
  // Also when it has the focus: the popup that kept the keys away may only be hidden.
  Director::get().setTextReceiver(this, this);
  if (!before) tell(Event::Began);
}

void TextInput::blur() {
  if (m_focused) Director::get().setTextReceiver(nullptr, nullptr);
}

void TextInput::focusLost() {
  m_focused = false;
  tell(Event::Ended);
}

void TextInput::tell(Event event) { callBack(m_onEvent, event); }

void TextInput::touched(TouchEvent event, Touch&) {
  if (event == TouchEvent::Ended) focus();
}

void TextInput::onExit() {
  Widget::onExit();
  blur();
}

void TextInput::insertText(const std::string& text) {
  const std::string before = m_text;
  setText(m_text + text);
  if (m_text != before) tell(Event::Changed);
}

void TextInput::eraseText() {
  if (m_text.empty()) return;
  std::u32string letters = decodeUtf8(m_text);
  letters.pop_back();
  setText(encodeUtf8(letters));
  tell(Event::Changed);
}

void TextInput::submitText() {
  tell(Event::Returned);
  blur();
}

void TextInput::draw(Canvas& canvas) {
  Widget::draw(canvas);
  const Size size = contentSize(), letters = m_shown.size();
  if (holdsLines(size, m_style)) {
    // The focus shows as a line below the text; the last lines stay in sight.
    const float top = std::max(size.height - kMargin, letters.height + kMargin);
    canvas.clipItem(Rect{0, 2, size.width, size.height - 4});
    m_shown.draw(canvas, {kMargin, top});
    if (m_focused) canvas.fillRect({kMargin, 5, size.width - 2 * kMargin, 2}, m_style.color);
    return;
  }
  const float room = size.width - 2 * kMargin;
  canvas.clipItem(Rect{kMargin, 0, room, size.height});
  // The end of a long text stays in sight while it is typed.
  const float left = kMargin + (m_focused ? std::min(0.f, room - 2 - letters.width) : 0);
  m_shown.draw(canvas, {left, (size.height + letters.height) / 2});
  if (m_focused && std::fmod(Director::get().time(), 1) < 0.5) {
    const float end = m_text.empty() ? kMargin : left + letters.width;
    const float height = m_style.size * 1.2f;
    canvas.fillRect({end, (size.height - height) / 2, 2, height}, m_style.color);
  }
}

void TextInput::copyLooks(const Node& from) {
  Widget::copyLooks(from);
  const auto& input = static_cast<const TextInput&>(from);
  m_text = input.m_text;
  m_placeholder = input.m_placeholder;
  m_style = input.m_style;
  m_shown = input.m_shown;
  m_maxLength = input.m_maxLength;
  m_masked = input.m_masked;
}

}  // namespace plorx
