/*
 * Measures two costs of the engine with no renderer set: stepping a scene full of idle nodes and
 * animated figures, and opening a long list. Each is paired with a bare loop over the same number
 * of figures or rows, so that the engine's time can be set against the plain arithmetic.
 */
#include <nlohmann/json.hpp>

#include "bench/Pair.h"
#include "engine/controls/CellTable.h"
#include "engine/nodes/Armature.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

namespace plorx::bench {
namespace {

constexpr int kIdle = 500, kFighters = 60, kRows = 10'000;

// countFrames repeats the length 24 and the event at 11 from here, so both places must change
// together.
constexpr const char* kFigure = R"({
  "size": [100, 200], "origin": [50, 0], "bones": [{"name": "body"}],
  "movements": [{"names": ["attack"], "length": 24, "loop": true,
                 "events": [[11, "hit", "body"], [23, "end"]],
                 "tracks": {"body": {"turn": [[0, 0], [12, 90], [24, 0]]}}}]})";

// A battle's frame without a window.
void frame(benchmark::State& state) {
  Director director;
  director.replaceScene(make<Scene>());
  for (int i = 0; i < kIdle; ++i) director.runningScene()->addChild(make<Node>());
  const Ref<ArmatureData> figure = make<ArmatureData>(nlohmann::json::parse(kFigure), "figure");
  int events = 0;
  for (int i = 0; i < kFighters; ++i) {
    const Ref<Armature> fighter = make<Armature>(figure);
    fighter->setFrameEvent([&](const std::string&, const std::string&, int, int) { ++events; });
    fighter->play("attack");
    director.runningScene()->addChild(fighter);
  }
  for (auto _ : state) director.step(Director::kFrameInterval);
  benchmark::DoNotOptimize(events);
}

// Sixty positions that go on and are compared with their next event.
void countFrames(benchmark::State& state) {
  std::vector<double> positions(kFighters);
  int events = 0;
  for (auto _ : state) {
    for (double& position : positions) {
      position += Director::kFrameInterval * 30;
      // Taking 24 off rather than setting 0 keeps the overshoot: 24.3 goes on at 0.3.
      if (position >= 24) position -= 24;
      // The window is half a position wide, so steps of 0.5 meet the event once in each round.
      events += position >= 11 && position < 11.5;
    }
    benchmark::DoNotOptimize(events);
  }
}

const Pair kFrame("a frame: 500 idle nodes, 60 figures", frame, countFrames, {.nanoseconds = 50e3});

void openList(benchmark::State& state) {
  Director director;
  director.replaceScene(make<Scene>());
  for (auto _ : state) {
    const Ref<CellTable> table = make<CellTable>();
    table->setContentSize({400, 500});
    director.runningScene()->addChild(table);
    table->setSource(
        {[] { return kRows; }, [](int) { return Size{400, 80}; },
         [](int, Node* reusable) { return reusable ? Ref<Node>(reusable) : make<Node>(); }});
    // Takes the table off again, so that the next iteration starts with an empty scene.
    table->removeFromParent();
  }
}

void sumSizes(benchmark::State& state) {
  for (auto _ : state) {
    std::vector<float> ends(kRows);
    float end = 0;
    // Running ends: 80, 160 and so on to 800,000, which a float still holds exactly.
    for (float& row : ends) row = end += 80;
    benchmark::DoNotOptimize(ends.data());
  }
}

const Pair kOpenList("open a list of 10,000 rows", openList, sumSizes, {.nanoseconds = 5e6});

}  // namespace
}  // namespace plorx::bench
