#pragma once

#include <array>
#include <functional>
#include <optional>

#include "widgets/bar/CommonBar.h"
#include "widgets/popups/DetailInfoLayer.h"
#include "widgets/Screen.h"

namespace plorx {

class Button;
class Text;

// The strip across the top of a screen with up to four of the player's currencies. It keeps itself
// up to date; what grows counts up.
class CommonBarLayer : public Screen {
 public:
  enum Style { STYLE_NORMAL, STYLE_MAINUI };  // the main city has no way back

  static Ref<CommonBarLayer> create(Style style = STYLE_NORMAL, Bar bar = Bar::City);
  CommonBarLayer(Style style, Bar bar);
  // Lays a bar over the screen. Its arrow and the phone's back key both run `back`.
  static CommonBarLayer& addTo(Node& screen, const View::Call& back, Bar bar = Bar::City);

  void setQuitBtnCallback(std::function<void()> callback) { m_quit = std::move(callback); }
  // True shows the way back.
  void setHideQuitBtn(bool visible);
  Button& getQuitButton() const;
  // Slots count from 1.
  void hideIndexBar(int slot);

 private:
  void onExit() override { hideNote(); }

  struct Slot {
    int currency = BAR_NONE;
    Text* amount = nullptr;
    Text* cap = nullptr;  // of the last slot, when its currency has one
    int64_t shown = 0;
  };

  void buildSlot(int number, int currency, bool last);
  void refresh();
  void refresh(Slot& slot);
  void countUp(Slot& slot, const BarCount& to);
  void bindNote(const View& place, int slot, int currency, DetailInfoLayer::Kind view);
  void showNote(const Node& place, int currency, DetailInfoLayer::Kind view);
  void hideNote();

  std::array<Slot, 4> m_slots;
  int m_countingUp = 0;  // the refresh waits for them
  int64_t m_shownCap = 0;
  std::function<void()> m_quit;
  Weak<DetailInfoLayer> m_note;  // hangs on the running scene
  std::pair<int, DetailInfoLayer::Kind> m_noteOn;
};

}  // namespace plorx
