#pragma once

#include <array>
#include <string_view>

#include "features/income/ConvertData.h"
#include "widgets/Screen.h"

namespace plorx {

// All in which the money tree and the spirit cauldron differ. Words are names of texts.
struct ConvertStyle {
  ConvertData::Opt opt;
  int module, batchModule;
  std::string_view title, verb, batchVerb, gained;
  std::array<std::string_view, 3> batches;  // of 1, 3 and 10
  std::string_view picture, icon;
  std::string_view aura;   // a layout that plays behind the picture
  std::string_view flash;  // a picture that shines over it at a conversion
  struct {
    std::string_view name;
    int lastFrame;
    float scale;
  } effect;
  std::string_view sound, retention;
};
extern const ConvertStyle kMoneyTree, kCauldron;

// What the single and the batch screen share: title, picture and today's count.
class ConvertScreen : public Screen {
 protected:
  ConvertScreen(std::string_view layout, const ConvertStyle& style);

  // Asks the server, and shows what is known even if it refuses.
  void refresh();
  virtual void showOffer();
  void convert(View::Call converted, Refused refused = CCMessageBoxForErrno);
  // The marks "Image_11" and "Image_12" of a double and a triple yield.
  static void showMultiple(const View& place, int multiple);
  void onExit() override;

  const ConvertStyle& m_style;
};

}  // namespace plorx
