/*
 * Asks SDL for both folders and hands its answers on as strings.
 */
#include "platform/Folders.h"

#include <SDL.h>

#include <memory>

namespace plorx {
namespace {

std::string owned(char* text) {
  // Frees SDL's text only after the returned string has copied it.
  const std::unique_ptr<char, void (*)(void*)> holder(text, SDL_free);
  return text ? text : ".";
}

}  // namespace

std::string programFolder() { return owned(SDL_GetBasePath()); }
std::string playerFolder() { return owned(SDL_GetPrefPath("plorx", "client")); }

}  // namespace plorx
