#include "platform/DesktopDevice.h"

#include <SDL.h>

namespace plorx {

void DesktopDevice::showMsgBox(const std::string& title, const std::string& text) {
  const int result =
      SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr);
  if (result != 0) Device::showMsgBox(title, text);
}

// SDL hands the address over as one argument, without a shell.
void DesktopDevice::openAddress(const std::string& address) {
  if (SDL_OpenURL(address.c_str()) != 0) showMsgBox(SDL_GetError(), address);
}

}  // namespace plorx
