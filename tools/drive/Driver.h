#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "drive/Road.h"
#include "engine/base/Geometry.h"

namespace plorx {
class Director;
}

namespace plorx::drive {

// Plays the running game as a player would: looks for what is shown, taps and types. It moves the
// game's clock itself, so that a road takes no longer than its work.
class Driver {
 public:
  // Seconds of the game for which a step waits for what it needs.
  static constexpr double kPatience = 10;
  // Between two taps. A control drops a second one that comes too soon.
  static constexpr double kPace = 0.5;

  // `frame` runs one frame of the game, `log` gives the client's log so far.
  Driver(Director& director, std::function<void()> frame, std::function<std::string()> log = {});

  // Throws ScriptError with the number and text of the line that fails.
  void play(std::string_view road, const std::string& name);
  void play(const Step& step);
  // Names, kinds, texts and places of what is shown.
  std::string tree() const;

 private:
  void tap(const std::string& place);
  void drag(const std::string& place, const std::string& way);
  void type(const std::string& text);
  void key(const std::string& name);
  void expect(const std::string& place, const std::string& text);
  void shot(const std::string& file);
  void save(const std::string& file, const std::string& text) const;

  void wait(double seconds);
  // Repeats `attempt` frame by frame until it has no complaint; throws its last one.
  void insist(double seconds, const std::function<std::string()>& attempt);
  std::string press(const std::string& place, Vec2& at);

  Director& m_director;
  std::function<void()> m_frame;
  std::function<std::string()> m_log;
  double m_lastTap = -kPace;
};

}  // namespace plorx::drive
