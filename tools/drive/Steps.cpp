/*
 * Holds the vocabulary of the roads as two tables: one for steps that need only the Driver, one
 * for those that need the whole Play. playStep() looks a name up, and the entry's function reads
 * its arguments from Words in the order in which they are written. A Play tries its own table
 * first and then passes the step on to its current driver. listSteps() prints its help from the
 * same tables, so a new entry is playable and documented at once.
 */
#include "drive/Steps.h"

#include <fmt/format.h>

#include <iostream>

#include "drive/Campaigner.h"
#include "drive/Driver.h"
#include "drive/Fights.h"
#include "drive/Items.h"
#include "drive/Modules.h"
#include "drive/Monkey.h"
#include "drive/Outside.h"
#include "drive/Play.h"
#include "drive/Road.h"
#include "drive/Sight.h"
#include "drive/WayHome.h"
#include "engine/scene/Node.h"
#include "gallery/Screens.h"
#include "net/MsgType.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "platform/ShareKit.h"
#include "runtime/ErrorCodes.h"
#include "tables/Random.h"
#include "tables/ServerClock.h"

namespace plorx::drive {
namespace {

using Server = devserver::DevServer;

// `play` is a plain function pointer, so the lambdas in the tables cannot capture anything: all
// they work on comes through the player and the words.
template <class Player>
struct Step {
  std::string_view name, words, help;
  void (*play)(Player&, Words&);
};

// A phone's share panel, in which the player shares at once.
struct SharingPanel : ShareKit {
  explicit SharingPanel(int platform) : platform(platform) {}
  void setResult(Result call) override { result = std::move(call); }
  bool openPanel() override {
    if (result) result(platform, true);
    return true;
  }

  int platform;
  Result result;
};

// "+90s", "-2h", "+1d".
double distance(std::string time) {
  // Each unit is tried against the last character, and the sign is required: "-2h" gives 2 times
  // -3600, so -7200, and "+1.5h" gives 5400. The number between them goes through
  // Words::seconds(), which refuses a second minus as in "+-2h".
  constexpr std::pair<char, int> kUnits[] = {{'s', 1}, {'m', 60}, {'h', 3600}, {'d', 24 * 3600}};
  for (const auto& [sign, seconds] : kUnits) {
    const bool back = time.starts_with('-');
    if ((!back && !time.starts_with('+')) || !time.ends_with(sign)) continue;
    return Words(time.substr(1, time.size() - 2)).seconds() * (back ? -seconds : seconds);
  }
  throw ScriptError("is no time like +2h");
}

// So far from now, or the next time that the server's clock shows "12:30".
void turnClock(Play& play, Words& words) {
  std::string time = words.word();
  if (const size_t colon = time.find(':'); colon != time.npos) {
    // With a blank for the colon, Words can read both parts as numbers: "12:30" becomes 12 and 30,
    // so 45000 seconds after midnight.
    time[colon] = ' ';
    Words parts(time);
    const int hour = parts.number(), minute = parts.number();
    // calm() comes before the question how long it still is, so any time that passes in it is not
    // added to the jump.
    play.driver().calm();
    return play.skipTime(ServerClock::getInstance().secondsUntil(hour * 3600 + minute * 60));
  }
  const double seconds = distance(time);
  // distance() also serves `device`, where a minus is allowed, so it is refused here and not
  // there.
  if (seconds < 0) throw ScriptError("the server's time never goes back");
  play.driver().calm();
  play.skipTime(seconds);
}

// Without a name `beginning` is empty, and every sample starts with that, so all are opened.
void openGallery(Play& play, Words& words) {
  const std::string beginning = words.rest();
  Platform::current().files->searchFirst(play.source() + "/tools/gallery/");
  std::string blemishes;
  for (const gallery::Sample& sample : gallery::samples()) {
    if (!sample.name.starts_with(beginning)) continue;
    gallery::open(sample);
    // The sample gets a quarter of a second of running before its picture is taken.
    play.driver().wait(0.25);
    try {
      play.shot("screen-" + sample.name + ".png");
    } catch (const Blemish& blemish) {
      blemishes += fmt::format("\n {}: {}", sample.name, blemish.what());
    }
  }
  // All of them go out as one Blemish, each on a line of its own, so that the road itself can go
  // on as well.
  if (!blemishes.empty()) throw Blemish(blemishes);
}

// Without a file name the text goes to standard output, flushed so that it is there even if a
// later step fails hard. The name is a single word, taken below the road's output folder.
void save(Play& play, Words& words, const std::string& text) {
  if (words.empty()) {
    std::cout << text << std::flush;
  } else {
    writeFile(play.outputPath(words.word()), text);
  }
}

// clang-format off
const Step<Driver> kScreenSteps[] = {
    {"wait", "[SECONDS]", "lets the game run",
     [](Driver& driver, Words& words) { driver.wait(words.seconds(1)); }},
    {"until", "NODE [SECONDS]", "waits until it is shown",
     [](Driver& driver, Words& words) {
       // The place is read into a variable first, because C++ does not fix the order in which a
       // call's arguments are evaluated. With both reads inside the call, the seconds might be
       // taken before the place. Other steps with several words keep to this too.
       const std::string place = words.word();
       driver.until(place, words.seconds(Driver::kPatience));
     }},
    {"gone", "NODE [SECONDS]", "waits until it is no longer shown",
     [](Driver& driver, Words& words) {
       const std::string place = words.word();
       driver.gone(place, words.seconds(Driver::kPatience));
     }},
    {"scene", "TAG [SECONDS]", "waits for the scene",
     [](Driver& driver, Words& words) {
       const int tag = words.number();
       driver.scene(tag, words.seconds(Driver::kPatience));
     }},
    {"expect", "NODE TEXT", "waits until it, or what is below it, says this",
     [](Driver& driver, Words& words) {
       // The text is all that is left of the line, so it may contain blanks, while the place may
       // not.
       const std::string place = words.word();
       driver.expect(place, words.rest());
     }},
    {"tap", "NODE", "as soon as a finger can reach it",
     [](Driver& driver, Words& words) { driver.tap(words.word()); }},
    {"twice", "NODE [SECONDS]", "a double tap: its second half so much later, whatever is there by then",
     [](Driver& driver, Words& words) {
       const std::string place = words.word();
       // Without a number the second tap follows 0.12 seconds after the first.
       driver.tapTwice(place, words.seconds(0.12));
     }},
    {"both", "NODE NODE", "taps both within one frame",
     [](Driver& driver, Words& words) {
       const std::string place = words.word();
       driver.tapBoth(place, words.word());
     }},
    {"hold", "NODE", "puts the finger on it, until `release` or the next tap",
     [](Driver& driver, Words& words) { driver.hold(words.word()); }},
    {"release", "", "lifts the finger",
     [](Driver& driver, Words&) { driver.release(); }},
    {"drag", "NODE DX DY", "y is up",
     [](Driver& driver, Words& words) {
       driver.hold(words.word());
       // Braces, unlike the parentheses of a call, are evaluated from left to right, so DX is read
       // before DY. The finger stays down afterwards, and a road can go on with another step
       // before `release`.
       driver.drag({static_cast<float>(words.number()), static_cast<float>(words.number())});
     }},
    {"type", "TEXT", "into the field that has the focus",
     [](Driver& driver, Words& words) { driver.type(words.rest()); }},
    {"key", "back|tab|enter", "the phone's back key; in a field the keyboard's",
     [](Driver& driver, Words& words) {
       // take() removes the word only if it matches, so the keys can be tried one after the other.
       if (words.take("back")) return driver.back();
       if (words.take("tab")) {
         return driver.input({.kind = InputEvent::Edit, .key = EditKey::NextField});
       }
       // An unknown or missing key ends here, before anything is sent to the driver.
       if (!words.take("enter")) throw ScriptError("no such key");
       driver.input({InputEvent::Submit});
     }},
};

void checkSame(Play& play, Words& words) {
  const std::string name = words.word(), place = words.word();
  Driver& driver = play.driver();
  driver.calm();
  // The check returns what is wrong, or an empty text when all is well. A node that is not there
  // yet or says nothing is a reason like any other, not an error that ends the step at once.
  driver.insist(Driver::kPatience, [&]() -> std::string {
    const std::vector<Sighting> found = findShown(driver.director(), place);
    if (found.empty()) return whyMissing(driver.director(), place);
    const std::string text = textOf(*found.front().node);
    // An empty text must not get as far as the note below, or a label that is not filled yet would
    // become the standard for later looks.
    if (text.empty()) return "says nothing";
    // try_emplace() keeps what is already noted. The first look under a name therefore compares
    // the text with itself and succeeds; if it noted '120' and a later one finds '100', that one
    // reports "says '100', not '120'".
    const std::string& noted = play.textsSeen.try_emplace(name, text).first->second;
    return text == noted ? "" : fmt::format("says '{}', not '{}'", text, noted);
  });
}

const Step<Play> kSteps[] = {
    {"road", "NAME", "plays tests/roads/NAME.road here: `road city`, `road veteran`",
     [](Play& play, Words& words) { play.playOther(words.word()); }},
    {"open", "MODULE_X [N [N]]", "opens a module by name or id, with numbers as its arguments",
     [](Play& play, Words& words) { openModule(play, words); }},
    {"shot", "FILE.png", "checks what is shown and saves its picture",
     [](Play& play, Words& words) { play.shot(words.word()); }},
    {"excuse", "NODE", "later shots do not check it, nor what is below it",
     [](Play& play, Words& words) { play.excuse(words.word()); }},
    {"tree", "[FILE]", "names, kinds, texts and places of what is shown",
     [](Play& play, Words& words) { save(play, words, play.driver().tree()); }},
    {"log", "[FILE]", "the client's log so far",
     [](Play& play, Words& words) { save(play, words, play.log()); }},
    {"restart", "[DEVICE]", "closes the client and starts it again, here or on another device",
     [](Play& play, Words& words) { play.restart(words.rest()); }},
    {"clock", "+2h|12:30", "moves client and server on: by s, m, h or d, or to that time",
     turnClock},
    {"gm", "OPT [TEXT]", "an order to the server: 6 LEVEL, 27 ITEM,COUNT, 15 STAGE, ...",
     [](Play& play, Words& words) {
       // The number is read before the call and the text inside it. The function refers to this
       // step's `words`, so tellServer() has to run it before returning. `gm 6 30` becomes
       // order(6, "30").
       const int opt = words.number();
       play.tellServer([&](Server& server) { server.order(opt, words.rest()); });
     }},
    {"shares", "PLATFORM", "the device has a share panel, where he always chooses this platform",
     [](Play&, Words& words) {
       // The panel belongs to the platform and not to this step, so it stays after the step has
       // ended. It replaces the share kit that was there.
       Platform::current().shareKit = std::make_unique<SharingPanel>(words.number());
     }},
    {"tutorial", "", "roles that are made from now on have it before them, as a real player has",
     [](Play& play, Words&) { play.withTutorial = true; }},
    {"guide", "ID", "the tutorial goes on at this forced guide or tip, with its level and cards",
     [](Play& play, Words& words) {
       // Goes through the same order() as `gm`, with the message id of the guides as the number.
       play.tellServer([&](Server& server) { server.order(msgType_Guide, words.word()); });
     }},
    {"follow", "[GUIDE]", "does what the tutorial shows, until that guide is active or nothing leads",
     followTutorial},
    {"interrupt", "first|last", "`follow` restarts once in each guide: after its first tap, before its last",
     interruptTutorial},
    {"taught", "", "no forced guide is left, and none was reported twice",
     checkTaught},
    {"campaign", "STAGE [careless|careful]", "plays until it is cleared, by taps and with what the game gives",
     playCampaign},
    {"roll", "VALUE", "the server's next chance: 0 succeeds, 999 fails",
     [](Play& play, Words& words) {
       play.tellServer([&](Server& server) { server.roll(words.number()); });
     }},
    {"draw", "VALUE", "the client's own next chance outside a battle, from 0 to 999",
     [](Play&, Words& words) { LooksRandom::getInstance().script({words.number() / 1000.0}); }},
    {"push", "FAMILY TEXT", "an answer that nobody has asked for, in protobuf's text format",
     [](Play& play, Words& words) {
       // The family is one word; the rest of the line is the message, blanks included.
       const std::string family = words.word();
       play.tellServer([&](Server& server) { server.push(family, words.rest()); });
     }},
    {"told", "FAMILY REQUEST", "the answer to a request that the client has not sent",
     [](Play& play, Words& words) {
       const std::string family = words.word();
       play.tellServer([&](Server& server) { server.tell(family, words.rest()); });
     }},
    {"elsewhere", "FAMILY REQUEST", "another device of his asks this, and the client hears nothing",
     [](Play& play, Words& words) {
       const std::string family = words.word();
       // The last argument is the only difference from `told`: with false the client is not to
       // hear of it.
       play.tellServer([&](Server& server) { server.tell(family, words.rest(), false); });
     }},
    {"item", "ID [N|+N|-N]", "client and server agree on it; it is N, or has moved since the last look",
     checkItem},
    {"amounts", "", "client and server agree on every item",
     [](Play& play, Words&) { checkAmounts(play); }},
    {"home", "", "finds the way to the city, by taps on what is shown",
     [](Play& play, Words&) { goHome(play); }},
    {"same", "NAME NODE", "notes what it says under a name; if that is taken, it must say the same",
     checkSame},
    {"refuse", "ID CODE [TIMES]", "the server's answer to the next requests of a message id",
     [](Play& play, Words& words) {
       // Two variables in one declaration are initialized one after the other, so the id is read
       // before the code. TIMES is 1 when it is left out, also in `ignore` and `late`.
       const int id = words.number(), code = words.number();
       play.server().refuse(id, code, words.number(1));
     }},
    {"ignore", "ID [TIMES]", "they get no answer",
     [](Play& play, Words& words) {
       const int id = words.number();
       play.server().ignore(id, words.number(1));
     }},
    {"late", "ID|any SECONDS [TIMES]", "their answers, and all behind them, take so long",
     [](Play& play, Words& words) {
       // `any` has to be tried before number(), which would throw on it. `late any 2.5` becomes a
       // delay of 2.5 seconds for kAny, once.
       const int id = words.take("any") ? Outside::kAny : words.number();
       const double seconds = words.seconds();
       play.outside().delay(id, seconds, words.number(1));
     }},
    {"break", "[N]", "the connection breaks after N more packages; the next request opens another one",
     [](Play& play, Words& words) { play.outside().breakAfter(words.number(0)); }},
    {"turned", "", "answers and pushes that come together arrive in the opposite order from now on",
     [](Play& play, Words&) { play.outside().turnRound(); }},
    {"device", "+2h|-2h", "the device's clock is set so far from the server's, until the client restarts",
     [](Play& play, Words& words) {
       // The clock is set in whole seconds: "-2h" gives -7200, and the cast drops a fraction, so
       // "+1.5s" gives 1.
       play.setDeviceClock(static_cast<int64_t>(distance(words.word())));
     }},
    {"again", "", "the last tap once more on the same control, while what it has asked is still unanswered",
     [](Play& play, Words&) {
       // When no answer is owed, the step does nothing and still succeeds. A tap then would be a
       // new request and not a repetition.
       if (play.outside().owesPlayer()) play.driver().tapAgain();
     }},
    {"offline", "[CODE]", "the server ends the session: 190 for another device, 191 for idleness, 192 to restart",
     [](Play& play, Words& words) {
       // This push goes through outside() and not through tellServer(), and the step itself calls
       // calm() before it and acted() after it. Without a number the code is
       // ERROR_OFFLINE_DIFF_HANDLE.
       play.driver().calm();
       play.outside().pushCode(words.number(errorcodes::ERROR_OFFLINE_DIFF_HANDLE));
       play.driver().acted();
     }},
    {"server", "stop|start", "it goes away, and comes back with the players that it knew",
     [](Play& play, Words& words) {
       // Any other word, or none, is an error, so a misspelled `server` line cannot pass without
       // effect.
       if (words.take("stop")) play.stopServer();
       else if (words.take("start")) play.startServer();
       else throw ScriptError("stop or start?");
     }},
    {"battle", "TYPE SEED", "enters a random battle of a fight type, without its mode",
     enterRandomBattle},
    {"fight", "win|lose|fair", "the battle at full speed, to its result; unless fair, one side is weakened",
     fightItOut},
    {"fighter", "CARD ATTRIBUTE N", "in the battle that begins, the player's card has this value",
     checkFighter},
    {"monkey", "SEED N", "N random taps, drags, keys, texts, refusals, delays and jumps of the clock",
     [](Play& play, Words& words) {
       // The seed is read in a statement of its own, so that it cannot be swapped with N.
       const int seed = words.number();
       playMonkey(play, seed, words.number());
     }},
    {"gallery", "[NAME]", "opens the gallery's samples, or those that begin so, each with a shot",
     openGallery},
};
// clang-format on

template <class Player>
bool playFrom(const auto& steps, Player& player, const std::string& name, Words& words) {
  const auto step = std::ranges::find(steps, name, &Step<Player>::name);
  if (step == std::end(steps)) return false;
  step->play(player, words);
  return true;
}

}  // namespace

// For whoever has only a Driver. A name from Play's table is unknown here and throws, like a
// misspelled one.
void playStep(Driver& driver, const std::string& step, Words& words) {
  if (!playFrom(kScreenSteps, driver, step, words)) throw ScriptError("no such step");
}

// A name that stood in both tables would be taken from kSteps and hide the driver's step. The
// driver is asked for at the moment of the step, because a restart brings a new one. An unknown
// name ends in the error of the other playStep().
void playStep(Play& play, const std::string& step, Words& words) {
  if (!playFrom(kSteps, play, step, words)) playStep(play.driver(), step, words);
}

std::string listSteps() {
  std::string text;
  // The two tables have different element types, so the lambda takes either of them.
  const auto list = [&text](const auto& steps) {
    for (const auto& step : steps) {
      // Name and words are joined before they are padded to 29 characters, so the help stands in
      // one column: "wait [SECONDS]" has 14 and gets 15 blanks. A longer one, like that of
      // `campaign` with 33, is not cut but pushes its help to the right.
      text += fmt::format("  {:29} {}\n", fmt::format("{} {}", step.name, step.words), step.help);
    }
  };
  list(kScreenSteps);
  list(kSteps);
  return text;
}

}  // namespace plorx::drive
