/*
 * Ties a Wayland frame callback to a shown frame and takes a long silence as a sign that no other
 * is wanted. ask() keeps at most one callback open, answered() clears it, and exists() judges by
 * its age.
 */
#include "platform/FrameDemand.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <wayland-client.h>

namespace plorx {

FrameDemand::FrameDemand(SDL_Window* window) {
  SDL_SysWMinfo info;
  SDL_VERSION(&info.version);
  if (SDL_GetWindowWMInfo(window, &info) && info.subsystem == SDL_SYSWM_WAYLAND) {
    m_surface = info.info.wl.surface;
  }
}

FrameDemand::~FrameDemand() {
  // A callback still open would otherwise reach answered() with a pointer to a dead object.
  if (m_question) wl_callback_destroy(m_question);
}

void FrameDemand::ask() {
  if (!m_surface || m_question) return;
  static constexpr wl_callback_listener kListener{answered};
  m_question = wl_surface_frame(m_surface);
  wl_callback_add_listener(m_question, &kListener, this);
  m_asked = SDL_GetTicks64();
}

bool FrameDemand::exists() const {
  // Asked at 5000 and unanswered, the demand exists up to 5999 and is gone from 6000.
  constexpr uint64_t kPatience = 1000;  // milliseconds; a busy desktop may be slow
  return !m_question || SDL_GetTicks64() - m_asked < kPatience;
}

void FrameDemand::answered(void* demand, wl_callback* question, uint32_t /*time*/) {
  static_cast<FrameDemand*>(demand)->m_question = nullptr;
  wl_callback_destroy(question);
}

}  // namespace plorx
