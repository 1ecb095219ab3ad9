#include "platform/DesktopDevice.h"

#include <SDL.h>

namespace plorx {

void DesktopDevice::showMsgBox(const std::string& title, const std::string& text) {
  const int result =
      SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr);
  if (result != 0) Device::showMsgBox(title, text);
}

}  // namespace plorx
