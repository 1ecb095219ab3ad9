#pragma once

// All that a screen needs for its part in the tutorial:
//
//   followGuide(ui, [this](int guide) {
//     if (guide == ForceType_nvwa) pointAt(ui["button_fight"]);
//   });

#include <functional>

#include "net/Request.h"
#include "player/guide/GuideManager.h"
#include "tables/ForceType.h"
#include "ui/Callback.h"
#include "ui/View.h"
#include "widgets/guide/GuideFollower.h"
#include "widgets/guide/GuideTip.h"

namespace plorx {

// Scrolls the button into view and puts the finger on it. The action is the function that the real
// button runs, never a copy; without one it is what bindBTN() or bindTouch() has bound to it.
GuideTip& pointAt(const View& button, Callback<> action);
GuideTip& pointAt(const View& button);

// The screen is shown, and no popup, plot or answer is in the way.
bool isFreeToLead(const View& ui);

// Something that takes every touch lies over the node; a waiting sign does not count, nor what
// `counts` leaves out.
bool isCovered(const Node& node, std::function<bool(const Node& cover)> counts = {});

// Runs `step` for each guide that leads while the screen is on stage, once the screen is free to
// lead, and again if it has led nowhere: see GuideFollower.h.
GuideFollower& followGuide(const View& ui, std::function<void(int guide)> step);
// The same for a screen that leads the player out: when `step` says that a forced guide is none of
// this screen's, or is over, the finger points at `back`, a bound button.
GuideFollower& followGuide(const View& ui, std::function<bool(int guide)> step, const View& back);
// The same for a screen that teaches in one forced guide alone.
GuideFollower& followGuide(const View& ui, int guide, View::Call step, const View& back);

// Tells the server that a forced guide or a tip is done. While that is on its way, a second report
// of it only waits for the same answer.
void reportGuide(int guide, const Reply& then = {});
// Only if it is the forced guide that runs.
void reportIfCurrent(int guide);

// The reply to the request that a forced guide is about. The guide ends after success, or when the
// player lacks something; when the server is only busy, its step begins anew.
Reply endingGuide(const Owner& owner, int guide, View::Call done = {});
// The same for a refusal alone.
void refusedInGuide(int guide, int code);

}  // namespace plorx
