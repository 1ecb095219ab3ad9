#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"

namespace plorx {

class Label;

// The labels of the numbers that rise from fighters, by colour: a battle shows many every second.
class PiaoZiPool {
 public:
  static PiaoZiPool& getInstance();

  // Makes what a battle needs in its ordinary course.
  void initPool();
  // "lv", "hong", "fen", "huang", "jin" or "bai"; any other name is an error.
  Ref<Label> getFontByName(std::string_view colour);
  void pushPiaoZi(std::string_view colour, Ref<Label> label);

 private:
  std::map<std::string, std::vector<Ref<Label>>, std::less<>> m_labels;
};

}  // namespace plorx
