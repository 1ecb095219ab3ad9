#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/art/PaintedText.h"
#include "engine/base/TextLimit.h"
#include "engine/controls/Widget.h"
#include "engine/scene/Input.h"

namespace plorx {

// What the player types: a line, or in a high field as many as he likes. A tap gives it the focus
// and opens the input method; a tap elsewhere ends that. The tab key goes round the fields of the
// same screen. In a line the return key goes on to the next one, and from the last it presses the
// button that answers it.
class TextInput : public Widget, private TextReceiver {
 public:
  enum class Event { Began, Changed, Returned, Ended };

  TextInput();

  const std::string& text() const { return m_text; }
  // As it is seen: masked, or the placeholder.
  std::string shownText() const override;
  // Cut to the maximum length; no event.
  void setText(std::string_view text);
  // Shown while there is no text.
  void setPlaceholder(std::string text);
  void setLimit(TextLimit limit);
  void setMaxLength(size_t letters) { setLimit({letters, m_limit.lines}); }
  // Shows a sign for each letter.
  void setMasked(bool masked);
  void setStyle(TextStyle style);
  void setContentSize(Size size) override;
  void setEventHandler(std::function<void(Event)> handler) { m_onEvent = std::move(handler); }

  void focus();
  void blur();
  bool focused() const { return m_focused; }

 protected:
  Ref<Node> newOfSameKind() const override { return make<TextInput>(); }
  void copyLooks(const Node& from) override;
  void touched(TouchEvent event, Touch& touch) override;
  void onExit() override;
  bool hasPicture() const override { return true; }
  void draw(Canvas& canvas) override;

 private:
  // Places in the text are counted in letters; one more than the last is its end.
  struct Line {
    size_t begin, end;
    PaintedText shown;
  };

  void insertText(const std::string& text) override;
  void compose(const std::string& text) override;
  void edit(EditKey key, bool selects) override;
  std::string selectedText() const override;
  Rect typingPlace() const override;
  void submitText() override;
  void focusLost() override;
  void tell(Event event);
  // Null where there is no other, or without `around` behind the last.
  TextInput* neighbour(bool before, bool around);

  bool holdsLines() const;
  TextLimit limit() const;
  size_t selectionBegin() const { return std::min(m_caret, m_anchor); }
  size_t selectionEnd() const { return std::max(m_caret, m_anchor); }
  void replace(size_t begin, size_t end, const std::u32string& letters);
  void moveCaret(size_t to, bool selects);

  void show();
  void keepCaretInSight();
  // By how much the lines are higher than their place.
  float surplus() const;
  bool turnWheel(float up);
  size_t lineOf(size_t place) const;
  // From the line's beginning.
  float distanceTo(size_t place, const Line& line) const;
  size_t placeAt(size_t line, float distance) const;
  size_t placeAt(Vec2 world) const;
  // Where the first line's upper left corner is.
  Vec2 textCorner() const;
  Rect caret() const;
  void drawComposed(Canvas& canvas);

  std::u32string m_letters;
  std::string m_text, m_placeholder;
  size_t m_caret = 0, m_anchor = 0;  // the selection's ends
  double m_caretMoved = 0;           // it does not blink at once
  TextStyle m_style;
  std::vector<Line> m_lines;
  PaintedText m_composed;         // what the input method has not given yet
  Vec2 m_scroll;                  // how far the text has moved to the left and up
  TextLimit m_limit{1000, 1000};  // somebody may paste a book
  bool m_masked = false, m_focused = false;
  std::function<void(Event)> m_onEvent;
};

}  // namespace plorx
