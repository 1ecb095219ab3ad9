#include "drive/Driver.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <iostream>

#include "drive/Sight.h"
#include "engine/base/Guard.h"
#include "engine/controls/Widget.h"
#include "engine/draw/SoftRenderer.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "platform/SdlImages.h"

namespace plorx::drive {

namespace {

double secondsOf(const std::string& text, double unsaid) {
  if (text.empty()) return unsaid;
  size_t end = 0;
  double seconds = -1;
  try {
    seconds = std::stod(text, &end);
  } catch (const std::exception&) {
  }
  if (seconds < 0 || end != text.size()) throw ScriptError("'" + text + "' is no time");
  return seconds;
}

bool isPartOf(const Node& part, const Node& whole) {
  return &part == &whole || part.isBelow(whole);
}

}  // namespace

Driver::Driver(Director& director, std::function<void()> frame, std::function<std::string()> log)
    : m_director(director), m_frame(std::move(frame)), m_log(std::move(log)) {}

void Driver::play(std::string_view road, const std::string& name) {
  playRoad(road, name, [this](const Step& step) { play(step); });
}

void Driver::play(const Step& step) {
  std::string rest = step.rest;
  const std::string& verb = step.verb;
  if (verb == "type") return type(rest);
  const std::string first = takeWord(rest);
  if (verb == "wait") return wait(secondsOf(first, 1));
  if (verb == "until") {
    return insist(secondsOf(rest, kPatience), [&] {
      return findShown(m_director, first).empty() ? whyMissing(m_director, first) : "";
    });
  }
  if (verb == "gone") {
    return insist(secondsOf(rest, kPatience),
                  [&] { return findShown(m_director, first).empty() ? "" : "is still there"; });
  }
  if (verb == "tap") return tap(first);
  if (verb == "drag") return drag(first, rest);
  if (verb == "key") return key(first);
  if (verb == "expect") return expect(first, rest);
  if (verb == "scene") {
    return insist(kPatience, [&]() -> std::string {
      const Scene* scene = m_director.runningScene();
      if (scene && std::to_string(scene->tag()) == first) return "";
      return scene ? fmt::format("the scene is {} {}", kindOf(*scene), scene->tag()) : "no scene";
    });
  }
  if (verb == "shot") return shot(first);
  if (verb == "tree") return save(first, tree());
  if (verb == "log") return save(first, m_log ? m_log() : "");
  throw ScriptError("no such step");
}

void Driver::wait(double seconds) {
  const double end = m_director.time() + seconds;
  while (m_director.time() < end - 1e-6) m_frame();
}

void Driver::insist(double seconds, const std::function<std::string()>& attempt) {
  const double end = m_director.time() + seconds;
  std::string complaint = attempt();
  while (!complaint.empty()) {
    if (m_director.time() >= end) throw ScriptError(complaint);
    m_frame();
    complaint = attempt();
  }
}

// Puts the finger where a player would, and lifts it again when it does not reach the node.
std::string Driver::press(const std::string& place, Vec2& at) {
  const std::vector<Sighting> found = findShown(m_director, place);
  if (found.empty()) return whyMissing(m_director, place);
  const Sighting& target = found.front();
  if (target.outOfSight()) return "is out of sight";
  const auto* widget = dynamic_cast<const Widget*>(target.node.get());
  if (widget && !widget->enabled()) return "is disabled";

  at = target.inSight.center();
  m_director.queueInput({InputEvent::TouchBegan, at});
  m_frame();
  const std::vector<Ref<Node>> takers = m_director.touches().claimers();
  const bool reached = std::ranges::any_of(takers, [&](const Ref<Node>& taker) {
    return isPartOf(*taker, *target.node) || isPartOf(*target.node, *taker);
  });
  if (reached) return "";
  m_director.queueInput({InputEvent::TouchCancelled, at});
  m_frame();
  return takers.empty() ? "takes no touch" : "is covered by " + describe(*takers.front());
}

void Driver::tap(const std::string& place) {
  Vec2 at;
  wait(m_lastTap + kPace - m_director.time());
  insist(kPatience, [&] { return press(place, at); });
  m_director.queueInput({InputEvent::TouchEnded, at});
  m_frame();
  m_lastTap = m_director.time();
}

void Driver::drag(const std::string& place, const std::string& way) {
  std::string rest = way;
  Vec2 by;
  try {
    by = {std::stof(takeWord(rest)), std::stof(takeWord(rest))};
  } catch (const std::exception&) {
    throw ScriptError("needs a way: DX DY");
  }
  Vec2 at;
  insist(kPatience, [&] { return press(place, at); });
  constexpr int kMoves = 12;
  for (int i = 1; i <= kMoves; ++i) {
    m_director.queueInput({InputEvent::TouchMoved, at + by * (static_cast<float>(i) / kMoves)});
    m_frame();
  }
  m_director.queueInput({InputEvent::TouchEnded, at + by});
  m_frame();
}

void Driver::type(const std::string& text) {
  insist(kPatience, [&] { return m_director.wantsText() ? "" : "no field has the focus"; });
  m_director.queueInput({InputEvent::Text, {}, text});
  m_frame();
}

void Driver::key(const std::string& name) {
  if (name != "back") throw ScriptError("no such key");
  m_director.queueInput({InputEvent::Back});
  m_frame();
}

void Driver::expect(const std::string& place, const std::string& text) {
  if (text.empty()) throw ScriptError("needs a text");
  insist(kPatience, [&]() -> std::string {
    const std::vector<Sighting> found = findShown(m_director, place);
    if (found.empty()) return whyMissing(m_director, place);
    for (const Sighting& seen : found) {
      if (textOf(*seen.node).find(text) != std::string::npos) return "";
    }
    return "says '" + textOf(*found.front().node) + "'";
  });
}

void Driver::shot(const std::string& file) {
  SoftRenderer renderer;
  Renderer* usual = m_director.renderer();
  m_director.setRenderer(&renderer);
  m_director.draw();
  m_director.setRenderer(usual);
  if (!SdlImages::savePng(renderer.screenshot(), file)) throw ScriptError("cannot write the file");
}

std::string Driver::tree() const {
  std::string text;
  for (const Sighting& seen : lookAt(m_director)) {
    const Node& node = *seen.node;
    const Rect box = node.worldBox();
    text += fmt::format("{:{}}{} {}", "", seen.depth * 2, node.name().empty() ? "-" : node.name(),
                        kindOf(node));
    if (const std::string own = node.shownText(); !own.empty()) text += " \"" + own + "\"";
    text += fmt::format(" {:.0f} {:.0f} {:.0f} {:.0f}{}\n", box.x, box.y, box.width, box.height,
                        seen.outOfSight() ? " out of sight" : "");
  }
  return text;
}

void Driver::save(const std::string& file, const std::string& text) const {
  if (file.empty()) {
    std::cout << text << std::flush;
  } else if (!(std::ofstream(file, std::ios::binary) << text).flush()) {
    throw ScriptError("cannot write the file");
  }
}

}  // namespace plorx::drive
