/*
 * Gathers numbered pictures into series and makes actions that show them in turn on a sprite.
 * AnimationHelper keeps forward series by prefix in a cache of Art and hands the same object to
 * everyone who asks, so its delay and its restore flag are shared. animate() copies what it needs,
 * so a later change to a series reaches only the actions made after it.
 */
#include "engine/nodes/FrameSeries.h"

#include "engine/art/Art.h"
#include "engine/nodes/Sprite.h"

namespace plorx {
namespace {

struct KeptSeries : Art::Cache {
  std::map<std::string, Ref<FrameSeries>, std::less<>> byPrefix;

  void clear() override { byPrefix.clear(); }
  void sweep() override {
    // A single holder is the map itself, so nobody else uses the series.
    std::erase_if(byPrefix, [](const auto& entry) { return entry.second->holders() == 1; });
  }
};

}  // namespace

void FrameSeries::add(SpriteFrameCache& pictures, std::string_view prefix, int first, int count,
                      int step) {
  for (int i = 0; i < count; ++i) {
    const std::string name = std::string(prefix) + std::to_string(first + i * step) + ".png";
    if (Ref<SpriteFrame> frame = pictures.get(name)) {
      paintAhead(*frame->texture);  // its moment is too short to wait for it then
      frames.push_back(std::move(frame));
    }
  }
}

ActionRef action::animate(const FrameSeries& series) {
  // A series is empty when none of its pictures was found, and the last index taken below would
  // then wrap around.
  if (series.frames.empty()) return delay(0);
  const double seconds = series.delay * static_cast<double>(series.frames.size());
  return custom(seconds, [frames = series.frames, restore = series.restore,
                          before = Ref<SpriteFrame>()](Node& node, float share) mutable {
    auto& sprite = dynamic_cast<Sprite&>(node);
    // Taken when the action first runs, not when it is made, so that it is the picture shown just
    // before.
    if (!before) before = sprite.frame();
    // With four pictures a share of 0.3 gives index 1. A share of 1 gives 4, one past the last:
    // that marks the end, where either the earlier picture returns or the last one stays.
    const auto index = static_cast<size_t>(share * static_cast<float>(frames.size()));
    const bool ended = index >= frames.size();
    sprite.setFrame(ended && restore ? before : frames[std::min(index, frames.size() - 1)]);
  });
}

Ref<FrameSeries> AnimationHelper::animationWithFrame(std::string_view prefix, int count,
                                                     double delay, int first) {
  Art& art = Art::get();
  auto& kept = art.cache<KeptSeries>().byPrefix;
  if (const auto known = kept.find(prefix); known != kept.end()) {
    known->second->delay = delay;
    return known->second;
  }
  auto series = make<FrameSeries>();
  series->delay = delay;
  if (first == -1) {
    // Counts down from the highest number: a count of 4 asks for 3, 2, 1 and 0.
    series->add(art.frames(), prefix, count - 1, count, -1);
    return series;
  }
  series->add(art.frames(), prefix, first, count);
  kept.emplace(prefix, series);
  return series;
}

Ref<FrameSeries> AnimationHelper::actionSkillAnimationWithFrame(std::string_view prefix, int count,
                                                                double delay, int first) {
  // Has to be asked before the call below, which adds a new prefix to the map; after it, a first
  // request would look like a repeated one.
  const bool known = Art::get().cache<KeptSeries>().byPrefix.contains(prefix);
  Ref<FrameSeries> series = animationWithFrame(prefix, count, delay, first);
  if (known) series->restore = true;
  return series;
}

}  // namespace plorx
