/*
 * Carries out sweeps and opens the rankings for the screens of the endless defence. A sweep is
 * checked, put to the player as a question and requested once he agrees; the screen's own callback
 * runs on the answer. The rankings are requested anew at each opening.
 */
#include "features/defense/EndlessActions.h"

#include "features/defense/EndLessDefenseData.h"
#include "features/defense/EndlessDefenseRankLayer.h"
#include "msginfdefend.pb.h"
#include "ui/dialogs/CommonDialogLayer.h"
#include "ui/WhyNot.h"

namespace plorx {

void askToSweep(const Owner& screen, std::function<void()> swept) {
  const EndLessDefenseData& endless = EndLessDefenseData::getInstance();
  if (refuseFor(endless.whyNotSweep())) return;
  // The limit is a stage, but the question names a wave: stage 10 becomes 10 * 5 - 4 = 46.
  const int wave = EndLessDefenseData::waveConvert(endless.getMsgAns().swap_limit());
  const auto sweep = [&screen, swept = std::move(swept)] {
    if (refuseFor(EndLessDefenseData::getInstance().whyNotSweep())) return;  // a new day has begun
    EndLessDefenseData::getInstance().msgReqOpt(EndLessDefenseData::Swap, onAnswer(screen, swept));
  };
  CommonDialogLayer::ask(fill(txt("txt_endless_sweep_fmt"), wave), {&screen, sweep});
}

void openEndlessRanking(const Owner& screen) {
  const auto show = [] {
    popup<EndlessDefenseRankLayer>(EndLessDefenseData::getInstance().getMsgAns().rank());
  };
  EndLessDefenseData::getInstance().msgReqOpt(EndLessDefenseData::GetRankInfo,
                                              onAnswer(screen, show));
}

}  // namespace plorx
