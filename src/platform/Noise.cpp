/*
 * Replaces the log handlers of ALSA and of Wayland's client library, dropping their messages or,
 * for Wayland on request, printing them to stderr.
 */
#include "platform/Noise.h"

#include <SDL.h>
#include <wayland-client-core.h>

#include <cstdarg>
#include <cstdio>

namespace plorx {
namespace {

void ignoreAlsa(const char*, int, const char*, int, const char*, ...) {}
void ignore(const char*, std::va_list) {}
void print(const char* format, std::va_list values) { std::vfprintf(stderr, format, values); }

}  // namespace

// SDL may do without this library, and so does the game.
void hushAlsa() {
  using SetHandler = void (*)(decltype(&ignoreAlsa));
  // Looked up at run time; without the library or the function, nothing is set.
  void* const alsa = SDL_LoadObject("libasound.so.2");
  void* const set = alsa ? SDL_LoadFunction(alsa, "snd_lib_error_set_handler") : nullptr;
  if (set) reinterpret_cast<SetHandler>(set)(ignoreAlsa);
}

// False sets a printing handler of the game's own and does not bring back the one before.
void hushWayland(bool hushed) { wl_log_set_handler_client(hushed ? ignore : print); }

}  // namespace plorx
