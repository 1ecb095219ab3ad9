#pragma once

#include <memory>
#include <string>

#include "engine/base/Geometry.h"

struct SDL_Window;
union SDL_Event;

namespace plorx {

class Director;
class FrameDemand;
class Node;
class Renderer;
class WorldPlace;

// The client's window, with the mouse or finger, the keys and the input method on it.
class SdlWindow {
 public:
  // Throws ScriptError when there is no display.
  explicit SdlWindow(const std::string& title);
  ~SdlWindow();

  Renderer& renderer();
  // Hands on what the player has done; false once he has closed the window.
  bool poll(Director& director);
  bool isMinimised() const;
  // Whether the next frame would be seen.
  bool wantsFrame() const;

 private:
  void makeRenderer();
  WorldPlace place() const;
  void handle(const SDL_Event& event, Director& director);
  float pixelsPerDesktopPoint() const;
  Vec2 toWorld(int x, int y) const;
  void followTextField(const Director& director);

  std::unique_ptr<SDL_Window, void (*)(SDL_Window*)> m_window;
  std::unique_ptr<FrameDemand> m_demand;
  std::unique_ptr<Renderer> m_renderer;
  bool m_open = true, m_pressed = false;
  bool m_shortcut = false;        // the last event was a key together with Ctrl
  bool m_back = false;            // the key has been released
  const Node* m_field = nullptr;  // only compared: which one the input method serves
  Rect m_fieldPlace;
};

}  // namespace plorx
