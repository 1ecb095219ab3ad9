#pragma once

#include "engine/base/Ref.h"
#include "net/Request.h"

namespace plorx {

// The switches that the server keeps for the player, numbered from 1. All are off until it has told
// them.
class SystemSettingData : public Owner {
 public:
  enum Opt { LOAD = 1, CHANGE };
  static constexpr int kSwitches = 10;

  static SystemSettingData& getInstance();

  void load(const Reply& reply);
  void setSwitch(int number, bool on, const Reply& reply = {});
  bool isTold() const;
  bool getIsOpenWithIndex(int number) const;

  // What the device itself has to know of the switches of the last answer: the kinds of push
  // messages, and whether it may vibrate.
  void apply() const;
};

}  // namespace plorx
