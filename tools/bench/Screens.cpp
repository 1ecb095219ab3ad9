// The longest frame while screens open and lists scroll. Each is opened by a client that has shown
// nothing but the city, so that none finds its pictures or letters made.
#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <ranges>

#include "bench/Gauge.h"
#include "bench/Pair.h"
#include "bench/Player.h"
#include "cardmaker/CardMaker.h"
#include "drive/Modules.h"
#include "engine/base/Guard.h"
#include "player/ItemData.h"
#include "player/ItemTypes.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"

namespace plorx::bench {
namespace {

constexpr double kFrameGoal = 8.3e6;  // 120 a second

constexpr size_t kTries = 5;

// The longest frame of each opening, in rising order.
class Openings {
 public:
  // Goes in behind its equals, so the frames stay sorted at every moment. The other methods rely
  // on that: the median of five is the element at index 2, the worst is the last.
  void add(double frame) { m_frames.insert(std::ranges::upper_bound(m_frames, frame), frame); }

  size_t count() const { return m_frames.size(); }
  // What a player meets most of the time.
  double median() const { return m_frames.at(count() / 2); }
  double worst() const { return m_frames.back(); }
  // Counts from the first frame above the goal, so one that takes exactly 8.3 ms is not over it.
  size_t overGoal() const {
    return static_cast<size_t>(m_frames.end() - std::ranges::upper_bound(m_frames, kFrameGoal));
  }

 private:
  std::vector<double> m_frames;
};

// The way back and its wait are played before the timing starts; only the opening and the wait
// after it are measured.
double openAnew(Player& veteran, const std::string& road) {
  veteran.play("road parts/resume\nwait 1");
  return veteran.longestFrameOf(road + "\nwait 1");
}

// MODULE=MODULE_YX in the environment leaves out all whose names do not begin so, and lists the
// rest. A stage has no name but its number: MODULE_10101.
Reading openEveryModule() {
  constexpr size_t kNamed = 3;
  const char* only = std::getenv("MODULE");
  Player veteran;
  veteran.play("road veteran");
  std::vector<std::pair<double, std::string>> modules;
  Openings all;
  int halfPainted = 0;
  for (const std::string& module : drive::moduleOpenings(installed())) {
    // Without a space find gives npos, and the whole opening is the name.
    std::string name = module.substr(0, module.find(' '));
    if (!name.starts_with("MODULE")) name = "MODULE_" + name;
    if (only && !name.starts_with(only)) continue;
    Openings own;
    while (own.count() < kTries) {
      const double frame = openAnew(veteran, "open " + module);
      own.add(frame);
      all.add(frame);
      // Read after each opening, since longestFrameOf sets the count back to 0.
      halfPainted += veteran.halfPainted();
    }
    modules.emplace_back(own.median(), name);
  }
  if (modules.empty()) throw ScriptError(fmt::format("no module's name begins with {}", only));
  // Pairs compare by their first member, the median, so the slowest module comes first; equal
  // medians fall back to the name.
  std::ranges::sort(modules, std::greater());
  // The value is the median of the slowest module, not the worst single opening, which appears
  // only in the note.
  Reading reading{.value = modules.at(0).first,
                  .note = fmt::format(
                      "{} of {} openings over it, the worst {:.1f}; {} frames half painted; of {}:",
                      all.overGoal(), all.count(), all.worst() / 1e6, halfPainted, modules.size())};
  for (const auto& [time, name] : modules | std::views::take(only ? modules.size() : kNamed)) {
    reading.note += fmt::format(" {} {:.1f}", name, time / 1e6);
  }
  return reading;
}

Reading openAndScroll(Player& veteran, const std::string& opening, const std::string& list,
                      int way) {
  constexpr int kDrags = 12;
  std::string scrolling;
  for (int i = 0; i < kDrags; ++i) scrolling += fmt::format("drag {} 0 {}\nwait 0.3\n", list, way);
  Openings opened, scrolled;
  // Both lists grow by one in each round, so one count is enough. The scrolling must follow the
  // opening, as it drags the list which that leaves on the screen.
  while (opened.count() < kTries) {
    opened.add(openAnew(veteran, opening));
    scrolled.add(veteran.longestFrameOf(scrolling));
  }
  // The slower of the two medians is held to the goal, so quick scrolling cannot hide a slow
  // opening.
  return {.value = std::max(opened.median(), scrolled.median()),
          .note = fmt::format("opening {:.1f}, at worst {:.1f}; scrolling {:.1f}, at worst {:.1f}",
                              opened.median() / 1e6, opened.worst() / 1e6, scrolled.median() / 1e6,
                              scrolled.worst() / 1e6)};
}

std::string gift(int item, int count) { return fmt::format("gm 27 {},{}\n", item, count); }

// Every material and pack, and pieces of many kinds for the rest.
Reading fullBag() {
  constexpr int kEntries = 2000, kOfAKind = 16;
  Player veteran;
  veteran.play("road veteran");
  const QKCSVFile& items = GameData::getInstance().getDaoJuCSVFile();
  const ItemData& bag = ItemData::getInstance();
  // Materials and packs come in the first pass, pieces in the second. The break leaves only the
  // inner loop, but once the bag is full the second pass stops at its first item.
  for (const bool pieces : {false, true}) {
    for (int i = 0; i < items.getRows(); ++i) {
      if (bag.getEquipArr().size() + bag.getPropArr().size() >= kEntries) break;
      const Row item = *items.getRowData(i);
      const int type = item.whole(DAOJU_LeiBie);
      if (pieces ? type <= ITEM_TYPE_NECKLACE
                 : type == ITEM_TYPE_MATERIAL || type == ITEM_TYPE_GIFT) {
        veteran.play(gift(item.whole(DAOJU_Id), kOfAKind));
      }
    }
  }
  // If the table runs out of items first, the gauge fails here rather than measure a smaller bag
  // than its name promises.
  if (bag.getEquipArr().size() + bag.getPropArr().size() < kEntries) {
    throw ScriptError("the bag does not fill");
  }
  return openAndScroll(veteran, "open MODULE_BB", "lv_bag", 400);
}

Reading everyCard() {
  Player veteran;
  veteran.play("road veteran");
  for (const int card : allHeroes(GameData::getInstance())) veteran.play(gift(card, 1));
  return openAndScroll(veteran, "open MODULE_KP_LB", "list", 400);
}

// They arrive in one answer; the history keeps the last of them.
Reading longChat() {
  constexpr int kLines = 1000;
  std::string lines;
  for (int i = 0; i < kLines; ++i) {
    // Doubled braces come out as single ones. The times rise by one from kStart - 1000 to kStart -
    // 1, so all lie before the start, and twenty icons, 9001 to 9020, take turns.
    lines += fmt::format(
        R"(text_info {{ msg_type: 1 mktime: {} author_gid: {} author_icon: {} )"
        R"(author_name: "仙友{}" content: "第{}次问：飘渺仙山第十关怎么过？求指点" }} )",
        drive::Play::kStart - kLines + i, i + 1, 9001 + i % 20, i, i);
  }
  Player veteran;
  veteran.play("road veteran");
  const std::string opening =
      "push Chat opt: 4 text_list { " + lines + "}\ntap button_chat\ntap button_record";
  return openAndScroll(veteran, opening, "ScrollView", -300);
}

constexpr auto kTime = Gauge::Unit::Nanoseconds;
const Gauge kModules("game: worst frame, any module", kTime, kFrameGoal, openEveryModule);
const Gauge kBag("game: worst frame, bag of 2,000", kTime, kFrameGoal, fullBag);
const Gauge kCards("game: worst frame, every card", kTime, kFrameGoal, everyCard);
const Gauge kChat("game: worst frame, chat of 1,000", kTime, kFrameGoal, longChat);

}  // namespace
}  // namespace plorx::bench
