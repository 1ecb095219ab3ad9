#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Input.h"
#include "engine/scene/LastTap.h"

namespace plorx {
class Director;
}

namespace plorx::drive {

// Plays the running game as a player would: looks for what is shown, taps and types. It moves the
// game's clock itself, so that a road takes no longer than its work. What cannot be done throws
// ScriptError with the reason. A `place` is what findShown() of Sight.h takes.
class Driver {
 public:
  // Seconds for which a step waits for what it needs.
  static constexpr double kPatience = 10;
  // Between two taps. A control drops a second one that comes too soon.
  static constexpr double kPace = 0.5;

  // `frame` runs one frame of the game.
  Driver(Director& director, std::function<void()> frame);

  Director& director() const { return m_director; }
  void frame();
  void wait(double seconds);
  // Repeats `attempt` frame by frame until it has no complaint; throws its last one.
  void insist(double seconds, const std::function<std::string()>& attempt);
  // Until the last touch has had its effect and the client waits for no answer.
  void calm();
  // The waiting layer lies over the game, seen or not.
  bool waitsForServer() const;

  void until(const std::string& place, double seconds = kPatience);
  void gone(const std::string& place, double seconds = kPatience);
  void scene(int tag, double seconds = kPatience);
  void expect(const std::string& place, const std::string& text);

  void tap(const std::string& place);
  // The second half comes so many seconds after the first, in the same place.
  void tapTwice(const std::string& place, double after);
  // Another control before the next frame, as in a slow one.
  void tapBoth(const std::string& place, const std::string& other);
  // Where the finger was lifted last, unless another control has come there meanwhile.
  void tapAgain();
  // Only if a finger can reach it now.
  bool tryTap(const std::string& place);
  void hold(const std::string& place);
  // Wherever that is, and at once.
  void holdAt(Vec2 at);
  // Both end a hold.
  void release();
  void drag(Vec2 by);
  void type(const std::string& text);
  // Sooner after a tap than any hand, but not before the tap is handled.
  void back();
  // Something has been done to the game from outside: the frame that takes it up.
  void acted();
  // The event, and the frame that handles it.
  void input(InputEvent event);

  const std::vector<std::string>& typed() const { return m_typed; }
  // Names, kinds, texts and places of what is shown.
  std::string tree() const;

 private:
  std::string press(const std::string& place);
  // As if it had never come down.
  void letGo();
  double time() const;

  Director& m_director;
  std::function<void()> m_frame;
  long m_frames = 0;
  double m_lastTap = -kPace, m_lastInput = -kPace;
  std::optional<Vec2> m_finger;
  Vec2 m_lifted;
  LastTap::Control m_reached{nullptr};  // by the finger's last touch
  std::vector<std::string> m_typed;
};

}  // namespace plorx::drive
