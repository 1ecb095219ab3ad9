/*
 * Writes VipData::progress() into a strip of widgets: below the top level the next level, the
 * amount missing and a partial bar, at the top a full bar with the total alone.
 */
#include "features/vip/VipProgress.h"

#include "features/vip/VipData.h"
#include "ui/View.h"

namespace plorx {

void showVipProgress(const View& strip) {
  const VipData::Progress progress = VipData::getInstance().progress();
  strip["own_level"].setText(progress.level);
  strip["next"].setVisible(!progress.top());
  strip["wenan_lbl_0"].setVisible(progress.top());
  if (progress.top()) {
    strip["prog_vip_level"].setProgress(100);
    strip["text_prog_cur_level"].setText(progress.total);
    return;
  }
  strip["AtlasLabel_1"].setText(fill("VIP%d", progress.level + 1));
  // With a total of 30 and a threshold of 100, 70 is shown as missing and the bar reads 30/100.
  strip["text_charge_money"].setText(progress.missing());
  strip["prog_vip_level"].setProgress(progress.total, progress.threshold);
  strip["text_prog_cur_level"].setText(fill("%d/%d", progress.total, progress.threshold));
}

}  // namespace plorx
