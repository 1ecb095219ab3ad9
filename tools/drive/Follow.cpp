/*
 * Plays through the game's tutorial by tapping what is offered, and can break it off on the way.
 * Follower looks at the screen every half second, taps a known offer or helps itself, and
 * otherwise adds up idle or watched time until it is done or gives up. An undisturbed run notes in
 * play.following how many taps each guide needed; after interruptTutorial(), a later run uses
 * these counts to choose the moment for the parts/comeBack script. checkTaught() then looks at the
 * outcome and the reports sent.
 */
#include "drive/Follow.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <set>

#include "battle/driver/FightLogicManager.h"
#include "drive/Driver.h"
#include "drive/Outside.h"
#include "drive/Play.h"
#include "drive/Road.h"
#include "drive/Sight.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "net/MsgType.h"
#include "player/guide/GuideData.h"
#include "player/guide/GuideManager.h"
#include "tables/RoleState.h"

namespace plorx::drive {
namespace {

// Counted for each guide by itself and within one run of the Follower.
constexpr int kMostTaps = 120;
// Seconds: between two looks; until a player helps himself; until nothing can be said to lead.
constexpr double kLook = Driver::kPace, kHesitation = 2.5, kRest = 3;
constexpr double kLongestShow = 300, kLateAnswer = 0.5;

// All that a player taps without thinking, if it is the topmost.
const std::string kOffers[] = {"GuideTip/Image_1",
                               "GuideTip/Panel_1",
                               "CPlotLayer/Panel_1",
                               "queding_btn",
                               "queDing_btn",
                               "button_sure",
                               "layer_remove",
                               "shiJian_img",
                               "Button_OK",
                               "VictoryLayer/BtnReturn",
                               "FailLayer/Button_1_0",
                               "errorcode/btn_ok"};
// What runs by itself.
constexpr std::string_view kShows[] = {"Cinematic", "city_pan"};

// The exploration shows no way out when its guide is over.
bool isLeftUnled(const Director& director) { return director.runningScene()->tag() == MODULE_TS; }

using Sights = std::vector<Sighting>;

void makeAnswersLate(Play& play) {
  play.outside().delay(Outside::kAny, kLateAnswer, std::numeric_limits<int>::max());
}

class Follower {
 public:
  Follower(Play& play, int goal) : m_play(play), m_goal(goal) {}

  void run() {
    // With a goal of 0 this condition never ends the loop; the return below does, once no guide
    // has run and nothing has offered itself for 3 s.
    while (m_goal == 0 || guide() != m_goal) {
      const Sights seen = lookAt(driver().director());
      if (tapOffer(seen) || helpHimself()) {
        m_idle = m_watched = 0;
        continue;
      }
      (isShowRunning(seen) ? m_watched : m_idle) += kLook;
      // Every fruitless look adds 0.5 s, so the sixth in a row reaches kRest.
      if (guide() == 0 && m_idle >= kRest) {
        if (m_goal == 0) return;
        throw ScriptError("nothing leads there");
      }
      // Here a guide is still active, or a show goes on for too long. Twenty quiet looks make up
      // the 10 s of patience.
      if (m_idle >= Driver::kPatience || m_watched >= kLongestShow) {
        throw ScriptError(fmt::format("guide {} is active, and nothing points", guide()));
      }
      driver().wait(kLook);
    }
  }

 private:
  Driver& driver() const { return m_play.driver(); }
  static int guide() { return GuideManager::getInstance().getRunningGuideId(); }

  bool isShowRunning(const Sights& seen) {
    const FightLogicManager* battle = FightLogicManager::living();
    const bool fights = battle && !battle->result;
    const bool runs = fights || std::ranges::any_of(seen, [](const Sighting& sight) {
                        return std::ranges::count(kShows, sight.node->name()) > 0;
                      });
    // A show starts the idle time afresh, so hesitation and rest are measured only from its end.
    // The watched time is not reset by a quiet look, only by a tap.
    if (runs) m_idle = 0;
    return runs;
  }

  bool tapOffer(const Sights& seen) {
    // press() would otherwise sit out the waiting itself, and the sights taken before would be out
    // of date.
    if (driver().waitsForServer()) return false;
    // Read before the tap, which may already move on to the next guide; the tap belongs to the one
    // that asked for it.
    const int led = guide();
    for (auto sight = seen.rbegin(); sight != seen.rend(); ++sight) {
      const std::string& name = sight->node->name();
      for (const std::string& offer : kOffers) {
        // The ending is a quick first test, which an empty name would always pass. isAt() then
        // settles it: a node named Return would also match the end of VictoryLayer/BtnReturn.
        if (name.empty() || !offer.ends_with(name) || !isAt(*sight->node, offer)) continue;
        // Depends on the guide's pointer being the first entry of kOffers.
        if (offer == kOffers[0] && sight->outOfSight()) {
          throw ScriptError(fmt::format("guide {} points off the screen", led));
        }
        if (!driver().tryTap(offer)) continue;
        tapped(led);
        return true;
      }
    }
    return false;
  }

  bool helpHimself() {
    const int led = guide();
    // The hesitation gives the guide time to show its pointer. It is shorter than kRest and
    // kPatience, so help comes before the run gives up.
    if (m_idle < kHesitation || led == 0 || isTipGuide(led)) return false;
    if (led == ForceType_selectRune && driver().tryTap("button_qxzl")) {
      tapped(led);
      return true;
    }
    if (!isLeftUnled(driver().director())) return false;
    driver().back();
    tapped(led);
    return true;
  }

  void tapped(int led) {
    // Lets the tap take effect, or the next look would find the same offer again.
    driver().wait(kLook);
    if (led == 0) return;
    if (++m_taps[led] > kMostTaps) throw ScriptError(fmt::format("guide {} never ends", led));
    Following& way = m_play.following;
    if (way.interruption == Following::Never) return void(++way.tapsNeeded[led]);
    // A guide that needed 5 taps is interrupted after the 4th. One that needed a single tap gives
    // 0, and one that was never counted gives -1; the count below starts at 1, so neither is
    // interrupted.
    const int at = way.interruption == Following::AfterFirstTap ? 1 : way.tapsNeeded[led] - 1;
    // The count passes this number once, so each guide is interrupted at most once until
    // interruptTutorial() clears the taps.
    if (++way.taps[led] != at) return;
    m_play.playOther("parts/comeBack");
    makeAnswersLate(m_play);
  }

  Play& m_play;
  int m_goal;
  double m_idle = 0, m_watched = 0;
  std::map<int, int> m_taps;
};

}  // namespace

void followTutorial(Play& play, Words& words) { Follower(play, words.number(0)).run(); }

void interruptTutorial(Play& play, Words& words) {
  Following& way = play.following;
  // Only the taps of the last run go; tapsNeeded has to stay, since "last" is reckoned from it.
  way.taps.clear();
  makeAnswersLate(play);
  if (words.take("first")) {
    way.interruption = Following::AfterFirstTap;
  } else if (words.take("last") && !way.tapsNeeded.empty()) {
    way.interruption = Following::BeforeLastTap;
  } else {
    throw ScriptError("first, or last once a `follow` has counted the taps");
  }
}

void checkTaught(Play& play, Words&) {
  const GuideManager& guides = GuideManager::getInstance();
  if (!guides.getGuideTag()) {
    throw ScriptError(fmt::format("guide {} is left", guides.getCurrentObject()->getGuideId()));
  }
  // The space at the end keeps player 12 from matching the reports of player 123.
  const std::string own = fmt::format("gid: {} ", RoleState::getInstance().gid);
  std::set<std::string> reports;
  for (const auto& request : play.requests()) {
    const bool isReport = request.id == msgType_Guide && request.opt == GuideData::FinishForce;
    // The order matters: only this player's own final reports reach the insert, so an empty set at
    // the end means that there were none.
    if (isReport && request.text.starts_with(own) && !reports.insert(request.text).second) {
      throw ScriptError("reported twice: " + request.text);
    }
  }
  if (reports.empty()) throw ScriptError("this player has reported nothing");
}

}  // namespace plorx::drive
