/*
 * Adds a layout to its parent, plays it through once and removes it when its time is over.
 */
#include "features/fight/hud/Flash.h"

#include "engine/layout/LayoutLoader.h"
#include "engine/layout/Timeline.h"
#include "engine/layout/TimelineData.h"

namespace plorx {

View playOnce(const View& parent, std::string_view layout, std::optional<double> seconds) {
  const View flash = parent.addLayout(layout);
  Timeline& timeline = flash.timeline();
  const auto data = LayoutLoader::get().timeline(layout);
  const double drawn = data->frames / static_cast<double>(data->fps);
  const double lasts = seconds.value_or(drawn);
  // Sixty frames at 30 a second are drawn for 2 seconds; asked to last 4, they play at speed 0.5.
  // A given length must be above 0, as it divides.
  timeline.setSpeed(static_cast<float>(drawn / lasts));
  flash.play(0, data->frames);
  flash->runAction(action::sequence({action::delay(lasts), action::removeSelf()}));
  return flash;
}

}  // namespace plorx
