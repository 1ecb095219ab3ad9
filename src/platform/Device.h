#pragma once

#include <string>

namespace plorx {

// The machine in the player's hands. This form has no screen of its own: a message box becomes a
// line on the error output, so that nothing waits for a click.
class Device {
 public:
  // `platform` is "linux", "android", "ios" or "windows"; `channel` names the store that the build
  // was made for.
  Device(std::string platform, std::string channel);
  virtual ~Device() = default;

  const std::string& platform() const { return m_platform; }
  const std::string& channel() const { return m_channel; }

  virtual void showMsgBox(const std::string& title, const std::string& text);
  virtual void vibrate(double /*seconds*/) {}
  // A page in the system's browser, or a "mailto:" in its mail program.
  virtual void openAddress(const std::string& /*address*/) {}
  // "" when the machine has none or keeps it to itself.
  virtual std::string imei() const { return {}; }
  virtual std::string macAddress() const { return {}; }

 private:
  std::string m_platform, m_channel;
};

}  // namespace plorx
