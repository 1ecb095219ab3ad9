#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "ui/Callback.h"
#include "ui/ReturnKeys.h"
#include "ui/Window.h"

namespace plorx {

inline constexpr int GuideTipTagId = 59596544;

// The tutorial's overlay over the running scene: a finger on a button, or a box with words. A new
// one replaces the one that still waits. A finger steps back while its button cannot be reached,
// and leaves touches and the back key to what lies over it. Screens mostly use pointAt() of
// Guidance.h. Roads find it as GuideTip/Image_1 (the finger's target) or GuideTip/Panel_1 (the
// box).
class GuideTip : public Window {
 public:
  // Only the button's place can be tapped; the tap runs the handler, not the button. The finger
  // comes once the button stands still, and the overlay leaves the stage with it. `sequence` 1
  // turns the finger upside down, 2 left to right, 3 both; without one it keeps on the screen.
  static GuideTip& addGuideTipWithCButton(Node& button, Callback<> handler,
                                          std::optional<int> sequence = {});
  // The hand points at this part of the button, so that the rest can be read. All of it takes the
  // tap.
  void aimAt(const View& part) { m_aim = &part.node(); }
  // Darkens all but the button.
  void showMengban(bool show) { m_dims = show; }
  // Somebody says beside the finger what the button does: the fairy, or whom the picture shows.
  void say(const std::string& words, std::string_view face = {});
  // A finger, not a box with words.
  bool points() const { return !m_opname.empty(); }

  // Closes on a tap, or by itself after three seconds, and then calls.
  static GuideTip& addGuideTipWithContent(const std::string& text, Callback<> closed,
                                          bool autoClose = true);
  // With the words of the current forced guide. Without any it calls at once and gives null.
  static GuideTip* addGuideTipWithGuideId(Callback<> closed, bool autoClose = true);

  // No overlay: a glow on the button that takes its next tap and leaves all else usable.
  static void addGuideTipQuan(Node& button, Callback<> handler);

  // The one that waits for its tap; null without one.
  static GuideTip* live();

  GuideTip(std::string_view layout, Callback<> handler);

 protected:
  bool hasPicture() const override { return m_dims && ui->visible(); }
  void draw(Canvas& canvas) override;

 private:
  static GuideTip& createGuideTipLayer(std::string_view layout, Callback<> handler);
  void followButton();
  void stepBack(bool outOfReach);
  Vec2 tipOfFinger() const;
  void showFinger();
  void finish(double lingering);

  std::optional<GuideMark> m_mark{std::in_place};
  Callback<> m_handler;
  bool readyToRemove = false, m_dims = false;

  Weak<Node> m_button;
  Weak<Node> m_aim;  // the button, or a part of it
  std::string m_opname;
  std::optional<int> m_sequence;
  Rect m_target;
  int m_framesStill = 0;
  bool m_wasFree = false;
};

}  // namespace plorx
