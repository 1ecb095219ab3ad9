#pragma once

#include "platform/Device.h"

namespace plorx {

class DesktopDevice : public Device {
 public:
  using Device::Device;
  // Waits for the player's click.
  void showMsgBox(const std::string& title, const std::string& text) override;
  void openAddress(const std::string& address) override;
};

}  // namespace plorx
