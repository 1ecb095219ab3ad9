#include "platform/DesktopDevice.h"

#include <pthread.h>
#include <SDL.h>
#include <signal.h>
#include <sys/prctl.h>

#include <array>
#include <cstdlib>

namespace plorx {
namespace {

// Who asks the process to end gets that also while a box is open. The library would make an event
// of the signal, which nobody reads then; and it shows the box from a second process, which has to
// end with this one.
class EndsWithBox {
 public:
  EndsWithBox() {
    [[maybe_unused]] static const int registered = ::pthread_atfork(nullptr, nullptr, [] {
      if (s_open) ::prctl(PR_SET_PDEATHSIG, SIGKILL);
    });
    s_open = true;
    struct sigaction usual = {};
    usual.sa_handler = std::quick_exit;
    for (size_t i = 0; i < kSignals.size(); ++i) ::sigaction(kSignals[i], &usual, &m_before[i]);
  }
  ~EndsWithBox() {
    for (size_t i = 0; i < kSignals.size(); ++i) ::sigaction(kSignals[i], &m_before[i], nullptr);
    s_open = false;
  }
  EndsWithBox(const EndsWithBox&) = delete;
  EndsWithBox& operator=(const EndsWithBox&) = delete;

 private:
  static constexpr std::array kSignals = {SIGINT, SIGTERM};
  static inline bool s_open = false;
  std::array<struct sigaction, kSignals.size()> m_before{};
};

}  // namespace

void DesktopDevice::showMsgBox(const std::string& title, const std::string& text) {
  const EndsWithBox ends;
  const int result =
      SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr);
  if (result != 0) Device::showMsgBox(title, text);
}

// SDL hands the address over as one argument, without a shell.
void DesktopDevice::openAddress(const std::string& address) {
  if (SDL_OpenURL(address.c_str()) != 0) showMsgBox(SDL_GetError(), address);
}

}  // namespace plorx
