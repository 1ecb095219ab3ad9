#pragma once

#include <string>
#include <vector>

#include "widgets/Screen.h"

namespace plorx {

// A mail that is ready to be sent, as an address that a mail program opens.
std::string mailAddress(std::string_view to, std::string_view subject, std::string_view body);

// Volumes, the switches that the server keeps, the logout, and the edition's forum and support.
class SystemSettingLayer : public Screen {
 public:
  SystemSettingLayer();

 private:
  void addSwitches();
  void showSwitches();
  void toggle(const View& button, int number);
  void askToLeave();

  std::vector<View> m_switches;
};

}  // namespace plorx
