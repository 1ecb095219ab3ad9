#pragma once

#include <cstdint>

struct SDL_Window;
struct wl_callback;
struct wl_surface;

namespace plorx {

// Whether the desktop wants to show another frame. Under Wayland it does not tell that a window is
// minimised or covered; it only stops to ask for frames.
class FrameDemand {
 public:
  explicit FrameDemand(SDL_Window* window);
  ~FrameDemand();
  FrameDemand(const FrameDemand&) = delete;

  // Right before a frame is shown: it carries the question for the next one.
  void ask();
  // Always yes on other desktops.
  bool exists() const;

 private:
  static void answered(void* demand, wl_callback* question, uint32_t time);

  wl_surface* m_surface = nullptr;
  wl_callback* m_question = nullptr;
  uint64_t m_asked = 0;
};

}  // namespace plorx
