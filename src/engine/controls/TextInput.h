#pragma once

#include <functional>
#include <string>

#include "engine/art/PaintedText.h"
#include "engine/controls/Widget.h"
#include "engine/scene/Input.h"

namespace plorx {

// A line that the player types. A tap gives it the focus and opens the input method; a tap
// elsewhere or the return key ends that.
class TextInput : public Widget, private TextReceiver {
 public:
  enum class Event { Began, Changed, Returned, Ended };

  TextInput();

  const std::string& text() const { return m_text; }
  // As it is seen: masked, or the placeholder.
  std::string shownText() const override { return m_shown.text(); }
  // Cut to the maximum length; no event.
  void setText(std::string_view text);
  // Shown while there is no text.
  void setPlaceholder(std::string text);
  // In letters; 0 is no limit.
  void setMaxLength(int letters);
  // Shows a sign for each letter.
  void setMasked(bool masked);
  void setStyle(TextStyle style);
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
  void insertText(const std::string& text) override;
  void eraseText() override;
  void submitText() override;
  void focusLost() override;
  void tell(Event event);
  void show();

  std::string m_text, m_placeholder;
  TextStyle m_style;
  PaintedText m_shown;
  int m_maxLength = 0;
  bool m_masked = false, m_focused = false;
  std::function<void(Event)> m_onEvent;
};

}  // namespace plorx
