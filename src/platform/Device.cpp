/*
 * Prints a message box as "[title] text" on stderr and returns at once; DesktopDevice falls back
 * on this when SDL cannot show one.
 */
#include "platform/Device.h"

#include <cstdio>
#include <utility>

namespace plorx {

Device::Device(std::string platform, std::string channel)
    : m_platform(std::move(platform)), m_channel(std::move(channel)) {}

void Device::showMsgBox(const std::string& title, const std::string& text) {
  std::fprintf(stderr, "[%s] %s\n", title.c_str(), text.c_str());
}

}  // namespace plorx
