/*
 * Keeps the message boxes and vibrations asked of the device, each kind in call order, so that a
 * test can check them without anything being shown.
 */
#pragma once

#include <utility>
#include <vector>

#include "platform/Device.h"

namespace plorx {

class RecordingDevice : public Device {
 public:
  using Device::Device;
  std::vector<std::pair<std::string, std::string>> boxes;  // title and text
  std::vector<double> vibrations;

  void showMsgBox(const std::string& title, const std::string& text) override {
    boxes.emplace_back(title, text);
  }
  void vibrate(double seconds) override { vibrations.push_back(seconds); }
};

}  // namespace plorx
