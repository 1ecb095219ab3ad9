// The longest frame while screens open and lists scroll. Each is opened by a client that has shown
// nothing but the city, so that none finds its pictures or letters made.
#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <ranges>

#include "bench/Gauge.h"
#include "bench/Pair.h"
#include "bench/Player.h"
#include "devserver/families/Cards.h"
#include "drive/Modules.h"
#include "engine/base/Guard.h"
#include "player/ItemData.h"
#include "player/ItemTypes.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"

namespace plorx::bench {
namespace {

constexpr double kFrameGoal = 8.3e6;  // 120 a second

// The least of a few tries: the same frames take longer when other programs fill the caches.
double longestFrame(Player& veteran, const std::string& road, int tries) {
  double least = INFINITY;
  for (int i = 0; i < tries; ++i) {
    veteran.play("road parts/resume\nwait 1");
    least = std::min(least, veteran.longestFrameOf(road));
  }
  return least;
}

// MODULE=MODULE_YX in the environment leaves out all whose names do not begin so, and lists the
// rest.
Reading openEveryModule() {
  constexpr size_t kNamed = 3;
  const char* only = std::getenv("MODULE");
  Player veteran;
  veteran.play("road veteran");
  std::vector<std::pair<double, std::string>> frames;
  for (const std::string& module : drive::moduleOpenings(installed())) {
    if (only && !module.starts_with(only)) continue;
    const std::string road = fmt::format("open {}\nwait 1", module);
    double time = longestFrame(veteran, road, 1);
    if (time > 0.7 * kFrameGoal) time = std::min(time, longestFrame(veteran, road, 2));
    frames.emplace_back(time, module.substr(0, module.find(' ')));
  }
  std::ranges::sort(frames, std::greater());
  Reading reading{.value = frames.at(0).first, .note = fmt::format("of {}:", frames.size())};
  for (const auto& [time, name] : frames | std::views::take(only ? frames.size() : kNamed)) {
    reading.note += fmt::format(" {} {:.1f}", name, time / 1e6);
  }
  return reading;
}

Reading openAndScroll(Player& veteran, const std::string& opening, const std::string& list,
                      int way) {
  constexpr int kTries = 3, kDrags = 12;
  std::string scrolling;
  for (int i = 0; i < kDrags; ++i) scrolling += fmt::format("drag {} 0 {}\nwait 0.3\n", list, way);
  double opened = INFINITY, scrolled = INFINITY;
  for (int i = 0; i < kTries; ++i) {
    opened = std::min(opened, longestFrame(veteran, opening + "\nwait 1", 1));
    scrolled = std::min(scrolled, veteran.longestFrameOf(scrolling));
  }
  return {.value = std::max(opened, scrolled),
          .note = fmt::format("opening {:.1f}, scrolling {:.1f}", opened / 1e6, scrolled / 1e6)};
}

std::string gift(int item, int count) { return fmt::format("gm 27 {},{}\n", item, count); }

// Every material and pack, and pieces of many kinds for the rest.
Reading fullBag() {
  constexpr int kEntries = 2000, kOfAKind = 16;
  Player veteran;
  veteran.play("road veteran");
  const QKCSVFile& items = GameData::getInstance().getDaoJuCSVFile();
  const ItemData& bag = ItemData::getInstance();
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
  if (bag.getEquipArr().size() + bag.getPropArr().size() < kEntries) {
    throw ScriptError("the bag does not fill");
  }
  return openAndScroll(veteran, "open MODULE_BB", "lv_bag", 400);
}

Reading everyCard() {
  Player veteran;
  veteran.play("road veteran");
  for (const int card : devserver::allHeroes(GameData::getInstance())) veteran.play(gift(card, 1));
  return openAndScroll(veteran, "open MODULE_KP_LB", "list", 400);
}

// They arrive in one answer; the history keeps the last of them.
Reading longChat() {
  constexpr int kLines = 1000;
  std::string lines;
  for (int i = 0; i < kLines; ++i) {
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
