#pragma once

#include "engine/base/Ref.h"
#include "ui/Callback.h"

namespace plorx {

class Node;
class Window;

// Auto-battle: the fight for a castle is repeated without a tap. The steps are those of the screens
// on the way (castle, team setup, fight, victory, hall, map); this shows the overlay that takes all
// touches, and presses for them. The switch itself is FairyauNetData's.
class GuajiMgr : public Owner {
 public:
  static constexpr double kStepSeconds = 1.5;

  static GuajiMgr& getInstance();

  // Leaves the overlay as it is.
  void setGuaJiState(bool on);
  bool isGuaJiState() const;

  // While it is on: the overlay, in place of an earlier one. Null is the running scene.
  void addGuajiView(Node* parent = nullptr);
  // While it is on and the overlay shows: brings that to the front again and runs the step a moment
  // later. The step ends with the overlay, with its owner, and with the next one.
  void start(Callback<> step);
  // With a reason, also a dialog that tells it.
  void stop(const char* reason = nullptr);
  // Stops it when an answer is overdue, and is true then.
  bool isEnd();

 private:
  Window* overlay() const;

  Weak<Window> m_overlay;
};

}  // namespace plorx
