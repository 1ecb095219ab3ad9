#pragma once

#include <functional>
#include <string_view>

namespace plorx {

class View;

// Each plays once, over the middle of a place, and then goes.

void playSparkle(const View& place, double frameSeconds = 0.083, std::function<void()> done = {});
// A lettering such as "img_zl_qhwc.png".
void playRisingWord(const View& place, std::string_view picture, double seconds = 0.5);
void playFlash(const View& place, std::string_view picture = "zxzl_kpsj_8.png");

inline constexpr double kFlashSeconds = 1;

}  // namespace plorx
