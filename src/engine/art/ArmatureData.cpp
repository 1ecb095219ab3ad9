/*
 * Builds a figure from JSON and works out where its bones are at a given frame. Reader fills in
 * bones, looks, gestures and movements in that order, because tracks refer to bones by position
 * and movements copy from earlier ones. The constructor then sorts the drawing order and lays the
 * strokes out on a sheet, unless it can share the sheet of the figure it is like. pose() applies a
 * movement's tracks to the bones at rest and carries places and alphas down from parent to child.
 */
#include "engine/art/ArmatureData.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <numbers>
#include <numeric>

#include "engine/base/FileNumber.h"
#include "engine/base/Guard.h"
#include "engine/draw/Texture.h"

namespace plorx {

using nlohmann::json;

namespace {

constexpr const char* kAnyName = "*";

// What may be missing.
const json& partOf(const json& from, const char* name) {
  // A null value: loops over it run zero times and it counts as empty, so callers need no check of
  // their own.
  static const json none;
  const auto it = from.find(name);
  return it == from.end() ? none : *it;
}

constexpr Bounds kSides{0, 10'000}, kWidths{0, 1000}, kFrames{0, 100'000};

float numberOf(const json& from, Bounds bounds = kAnyPlace) {
  return static_cast<float>(bounds.check(from.get<double>()));
}
float numberOf(const json& from, const char* name, float otherwise, Bounds bounds = kAnyPlace) {
  return from.contains(name) ? numberOf(from[name], bounds) : otherwise;
}
int wholeOf(const json& from, Bounds bounds) { return static_cast<int>(numberOf(from, bounds)); }

Vec2 pointOf(const json& pair) { return {numberOf(pair.at(0)), numberOf(pair.at(1))}; }

float ArmatureData::Pose::* propertyOf(const std::string& name) {
  using Pose = ArmatureData::Pose;
  if (name == "x") return &Pose::x;
  if (name == "y") return &Pose::y;
  if (name == "turn") return &Pose::turn;
  if (name == "scaleX") return &Pose::scaleX;
  if (name == "scaleY") return &Pose::scaleY;
  if (name == "alpha") return &Pose::alpha;
  throw ScriptError("no track '" + name + "'");
}

// Keys are the far points of a swing: it leaves and reaches them slowly.
float valueAt(const std::vector<Vec2>& keys, float frame) {
  // Needs at least one key, and keys in rising order of frames. Before the first key its value
  // holds, after the last key the last one's.
  const auto next = std::ranges::find_if(keys, [&](const Vec2& key) { return key.x > frame; });
  if (next == keys.begin()) return next->y;
  if (next == keys.end()) return keys.back().y;
  const Vec2 last = *(next - 1);
  // Never divides by zero, since last.x <= frame < next->x. With keys (0, 0) and (10, 20), frame
  // 2.5 has a share of 0.25, which is eased to 0.15625 and gives 3.125 instead of 5.
  const float share = (frame - last.x) / (next->x - last.x);
  return std::lerp(last.y, next->y, share * share * (3 - 2 * share));
}

Transform placeOf(const ArmatureData::Pose& pose) {
  const float radians = pose.turn * std::numbers::pi_v<float> / 180;
  const float c = std::cos(radians), s = std::sin(radians);
  // A turn of 90 with scaleX 2 and scaleY 1 gives about 0, -2, 1, 0 for the first four numbers.
  return {c * pose.scaleX, -s * pose.scaleX, s * pose.scaleY, c * pose.scaleY, pose.x, pose.y};
}

}  // namespace

struct ArmatureData::Reader {
  ArmatureData& data;

  void read(const json& root, const Lookup& others) {
    const bool like = root.contains("like");
    if (like) {
      if (!others) throw ScriptError("no other figure to be like");
      // Goes first, so that all that is read below can replace it. The returned Ref lasts only for
      // this statement, which is why takeOver() copies.
      takeOver(*others(root["like"]));
    }
    if (root.contains("fps")) data.m_framesPerSecond = numberOf(root["fps"], {1, 1000});
    if (!like || root.contains("size")) {
      const json& size = root.at("size");
      data.m_size = {numberOf(size.at(0), kSides), numberOf(size.at(1), kSides)};
    }
    if (!like || root.contains("origin")) data.m_origin = pointOf(root.at("origin"));
    for (const json& bone : like ? partOf(root, "bones") : root.at("bones"))
      addBone(readBone(bone));
    dress(partOf(root, "looks"));
    // At this point only movements taken over from the other figure exist, so gestures reach just
    // those. The file's own movements come later and get the added tracks when they are like one
    // of them.
    for (const json& gesture : partOf(root, "gestures")) addGesture(gesture);
    for (const json& movement : like ? partOf(root, "movements") : root.at("movements")) {
      const Movement made = readMovement(movement);
      for (const std::string name : movement.at("names")) {
        // "*" is stored as read, so its events keep their star until findMovement() puts in the
        // name asked for.
        data.m_movements[name] = name == kAnyName ? made : named(made, name);
      }
    }
  }

  void takeOver(const ArmatureData& other) {
    data.m_framesPerSecond = other.m_framesPerSecond;
    data.m_size = other.m_size;
    data.m_origin = other.m_origin;
    data.m_bones = other.m_bones;
    data.m_movements = other.m_movements;
    // The strokes copied with the bones have their `source` in these pictures, so the two belong
    // together. addBone() and dress() let go of the pictures as soon as the strokes may differ,
    // and the constructor then lays out new ones.
    data.m_strokes = other.m_strokes;
  }

  void addBone(Bone bone) {
    data.m_strokes = {};
    const int known = data.findBone(bone.name);
    if (known < 0) return data.m_bones.push_back(std::move(bone));
    // A replaced bone keeps its position, so the children and tracks that refer to it stay right.
    // Its new parent must still stand before it, as pose() needs: bone 2 may hang on 0 or 1, but
    // not on 2 or 5.
    if (bone.parent >= known) throw ScriptError("bone '" + bone.name + "' comes before its parent");
    data.m_bones[size_t(known)] = std::move(bone);
  }

  // Looks are shown in place of the strokes that the bones had, and measure nothing: the boxes
  // and points that a battle asks for stay as they are.
  void dress(const json& looks) {
    if (looks.empty()) return;
    data.m_strokes = {};
    for (Bone& bone : data.m_bones) bone.strokes.clear();
    for (const json& look : looks) {
      Bone bone = readBone(look);
      // Without this, a bone that only a look brings would have a box of its own.
      bone.box.reset();
      bone.measures = false;
      if (const int known = data.findBone(bone.name); known < 0) {
        data.m_bones.push_back(std::move(bone));
      } else if (look.contains("at") || look.contains("parent")) {
        throw ScriptError("a look cannot move the bone '" + bone.name + "'");
      } else {
        // A known bone takes only the strokes from the look and keeps its rest, z, picture and
        // box. Several looks for one bone add up.
        std::ranges::move(bone.strokes, std::back_inserter(data.m_bones[size_t(known)].strokes));
      }
    }
  }

  // Tracks for movements that the figure has already. A part may name bones that it lacks.
  void addGesture(const json& gesture) {
    json tracks = json::object();
    for (const auto& [bone, keys] : gesture.at("tracks").items()) {
      // Left out here because need(), called by readTracks(), throws for an unknown bone.
      if (data.findBone(bone) >= 0) tracks[bone] = keys;
    }
    for (const std::string name : gesture.at("names")) {
      const auto movement = data.m_movements.find(name);
      if (movement == data.m_movements.end()) throw ScriptError("no movement '" + name + "'");
      readTracks(tracks, movement->second);
    }
  }

  Bone readBone(const json& from) const {
    Bone bone;
    bone.name = from.at("name");
    // Searches only the bones added so far, so a parent must be written before its children.
    if (from.contains("parent")) bone.parent = need(from["parent"]);
    bone.z = wholeOf(from.value("z", json(0)), kAnyPlace);
    const Vec2 at = pointOf(from.value("at", json{0, 0}));
    const float scale = numberOf(from, "scale", 1);
    bone.rest = {at.x, at.y, numberOf(from, "turn", 0), scale, scale};
    for (const json& stroke : partOf(from, "strokes")) {
      // The bone's box is made of the bounds without a rim; layStrokesOut() later widens the box
      // of each stroke but not this one.
      const Rect box = bone.strokes.emplace_back(readStroke(stroke)).box;
      bone.box = bone.box ? bone.box->unite(box) : box;
    }
    bone.picture = from.value("picture", "");
    return bone;
  }

  static Stroke readStroke(const json& from) {
    Stroke stroke;
    const std::string color = from.at("color");
    if (color == "robe") {
      stroke.own = &FigureColors::robe;
    } else if (color == "trim") {
      stroke.own = &FigureColors::trim;
    } else if (color == "hair") {
      stroke.own = &FigureColors::hair;
    } else {
      stroke.color = readColor(color);
    }
    // Applies to a figure's own colours as well. The fraction is cut off: 0.5 gives 127.
    stroke.color.a = static_cast<uint8_t>(numberOf(from, "alpha", 1, {0, 1}) * 255);
    stroke.soft = numberOf(from, "soft", 0, kWidths);
    for (const json& point : from.at("line")) {
      stroke.line.push_back({pointOf(point), numberOf(point.at(2), kWidths)});
    }
    if (stroke.line.empty()) throw ScriptError("a stroke without points");
    stroke.box = boundsOf(stroke.line);
    return stroke;
  }

  Movement readMovement(const json& from) const {
    std::vector<const Movement*> models;
    // A loop over a single JSON string visits it once, so `like` may be one name or a list.
    for (const std::string name : partOf(from, "like")) {
      // Asks for own movements only, so that a misspelt name throws instead of being filled in
      // from "*". The pointers stay valid while this movement is read, since it enters the map
      // only after it is returned.
      models.push_back(data.ownMovement(name));
      if (!models.back()) throw ScriptError("no movement '" + name + "'");
    }
    Movement movement;
    if (!models.empty()) {
      // With several models, the first one gives length, speed and loop. Events are not taken from
      // any of them.
      movement.length = models.front()->length;
      movement.speed = models.front()->speed;
      movement.loop = models.front()->loop;
    }
    if (models.empty() || from.contains("length")) {
      movement.length = wholeOf(from.at("length"), {1, kFrames.most});
    }
    // Must follow the final length, to which the models' keys are fitted, and come before
    // readTracks(), whose tracks replace theirs.
    playInTurn(movement, models);
    if (from.contains("speed")) movement.speed = numberOf(from["speed"], {0.01, 100});
    movement.loop = from.value("loop", movement.loop);
    for (const json& event : partOf(from, "events")) {
      const std::string bone = event.size() > 2 ? event[2].get<std::string>() : std::string();
      if (!bone.empty()) need(bone);
      movement.events.push_back({wholeOf(event.at(0), kFrames), event.at(1), bone});
    }
    // Stable, so events on the same frame keep the order in which they were written.
    std::ranges::stable_sort(movement.events, {}, &Event::frame);
    readTracks(partOf(from, "tracks"), movement);
    return movement;
  }

  void readTracks(const json& from, Movement& movement) const {
    for (const auto& [bone, tracks] : from.items()) {
      for (const auto& [what, keys] : tracks.items()) {
        Track track{need(bone), propertyOf(what), {}};
        const Bounds values = track.what == &Pose::alpha ? Bounds{0, 1} : kAnyPlace;
        for (const json& key : keys) {
          track.keys.push_back({numberOf(key.at(0), kFrames), numberOf(key.at(1), values)});
        }
        if (track.keys.empty()) throw ScriptError("a track without keys for '" + bone + "'");
        // One track for each bone and property: pose() applies every track it finds, so a second
        // one would be added on top of the first.
        std::erase_if(movement.tracks, [&](const Track& old) {
          return old.bone == track.bone && old.what == track.what;
        });
        movement.tracks.push_back(std::move(track));
      }
    }
  }

  static void playInTurn(Movement& movement, const std::vector<const Movement*>& models) {
    float start = 0;
    for (const Movement* model : models) {
      // Every model gets an equal share, however long it is. With length 60 and models of 20 and
      // 40 frames, each gets 30 frames; the stretches are 1.5 and 0.75, and frame 10 of the second
      // lands on 30 + 7.5 = 37.5.
      const float share = static_cast<float>(movement.length) / static_cast<float>(models.size());
      const float stretch = share / static_cast<float>(model->length);
      for (const Track& part : model->tracks) {
        std::vector<Vec2>& keys = trackLike(part, movement, start).keys;
        for (const Vec2& key : part.keys) keys.push_back({start + key.x * stretch, key.y});
      }
      start += share;
    }
  }

  // A new one holds the bone at rest until `start`.
  static Track& trackLike(const Track& other, Movement& movement, float start) {
    for (Track& track : movement.tracks) {
      if (track.bone == other.bone && track.what == other.what) return track;
    }
    Track& track = movement.tracks.emplace_back(Track{other.bone, other.what, {}});
    // The default Pose holds the values that change nothing: 0 for x, y and turn, which are added,
    // and 1 for the scales and alpha, which are multiplied. As the first key, it also holds for
    // all frames before `start`.
    if (start > 0) track.keys.push_back({start, Pose{}.*other.what});
    return track;
  }

  int need(const std::string& bone) const {
    const int found = data.findBone(bone);
    if (found < 0) throw ScriptError("no bone '" + bone + "'");
    return found;
  }

  // Works on its own copy, so the model can serve further names. Only the first star of an event
  // is replaced: "*_hit" becomes "jump_hit" for "jump".
  static Movement named(Movement movement, std::string_view name) {
    movement.name = name;
    for (Event& event : movement.events) {
      if (const size_t star = event.name.find('*'); star != std::string::npos) {
        event.name.replace(star, 1, name);
      }
    }
    return movement;
  }
};

ArmatureData::ArmatureData(const json& root, const std::string& file, const Lookup& others) {
  try {
    Reader{*this}.read(root, others);
  } catch (const std::exception& error) {
    // Also catches the JSON library's exceptions. An error in a figure that this one is like
    // already names its own file, so the message then lists both.
    throw ScriptError(file + ": " + error.what());
  }
  m_drawOrder.resize(m_bones.size());
  std::iota(m_drawOrder.begin(), m_drawOrder.end(), 0);
  // Bones of equal z stay in the order of m_bones: z values of 1, 0, 1 give the order 1, 0, 2.
  std::ranges::stable_sort(m_drawOrder, {}, [this](int i) { return m_bones[size_t(i)].z; });
  if (!m_strokes[0]) layStrokesOut(file);
}

ArmatureData::~ArmatureData() = default;

int ArmatureData::findBone(std::string_view name) const {
  const auto it = std::ranges::find(m_bones, name, &Bone::name);
  return it == m_bones.end() ? -1 : static_cast<int>(it - m_bones.begin());
}

const ArmatureData::Movement* ArmatureData::ownMovement(std::string_view name) const {
  const auto it = m_movements.find(name);
  return it == m_movements.end() ? nullptr : &it->second;
}

const ArmatureData::Movement* ArmatureData::findMovement(std::string_view name) const {
  if (const Movement* own = ownMovement(name)) return own;
  if (const auto it = m_madeUp.find(name); it != m_madeUp.end()) return &it->second;
  const Movement* any = ownMovement(kAnyName);
  // Made once for each name and then kept. A map does not move its entries, so pointers handed out
  // earlier stay valid as others are added.
  return any ? &(m_madeUp[std::string(name)] = Reader::named(*any, name)) : nullptr;
}

void ArmatureData::pose(const Movement* movement, double frame, std::vector<Transform>& places,
                        std::vector<float>& alphas) const {
  std::vector<Pose> poses;
  poses.reserve(m_bones.size());
  for (const Bone& bone : m_bones) poses.push_back(bone.rest);
  if (movement) {
    for (const Track& track : movement->tracks) {
      float& value = poses[size_t(track.bone)].*track.what;
      const float change = valueAt(track.keys, static_cast<float>(frame));
      const bool adds =
          track.what == &Pose::x || track.what == &Pose::y || track.what == &Pose::turn;
      // A rest x of 10 and a change of 5 give 15; a rest scaleX of 2 and a change of 0.5 give 1.
      value = adds ? value + change : value * change;
    }
  }
  places.resize(m_bones.size());
  alphas.resize(m_bones.size());
  for (size_t i = 0; i < m_bones.size(); ++i) {
    const int parent = m_bones[i].parent;
    // The parent's place is already final, because parents come before their children in m_bones.
    // A bone without a parent starts from the origin.
    const Transform above =
        parent < 0 ? Transform{1, 0, 0, 1, m_origin.x, m_origin.y} : places[size_t(parent)];
    places[i] = above * placeOf(poses[i]);
    // Alphas multiply down the chain: a child at 0.5 under a parent at 0.5 is seen at 0.25.
    alphas[i] = poses[i].alpha * (parent < 0 ? 1 : alphas[size_t(parent)]);
  }
}

void ArmatureData::layStrokesOut(const std::string& file) {
  // A stroke is shown with half of the gap around it: else its edge would have steps when it turns.
  constexpr float kGap = 1, kRim = kGap / 2, kRowWidth = 640;
  const auto withRim = [](Vec2 corner, const Rect& bounds) {
    return Rect{corner.x - kRim, corner.y - kRim, bounds.width + kGap, bounds.height + kGap};
  };
  Size size;
  Vec2 pen{kGap, kGap};
  std::vector<Stroke> strokes;
  for (Bone& bone : m_bones) {
    for (Stroke& stroke : bone.strokes) {
      // Checked before a stroke is placed, so a row may run past the width by its last stroke. The
      // new row begins below the tallest stroke so far.
      if (pen.x > kRowWidth) pen = {kGap, size.height};
      const Rect bounds = boundsOf(stroke.line);
      // Box and source have the same size, so a stroke goes from the sheet to the bone's space
      // without being stretched.
      stroke.box = withRim({bounds.x, bounds.y}, bounds);
      stroke.source = withRim(pen, bounds);
      // Rounded up so that the pen stays on whole points. A first stroke of 10.2 by 4.5 moves the
      // pen from 1 to 13 and makes the sheet 7 high.
      pen.x += std::ceil(bounds.width) + kGap;
      size.width = std::max(size.width, pen.x);
      size.height = std::max(size.height, pen.y + std::ceil(bounds.height) + kGap);
      strokes.push_back(stroke);
    }
  }
  constexpr float kMost = 10 * kWorldSize.width * kWorldSize.height;
  // Stops a figure with huge strokes before any bitmap of that size is made.
  if (size.width * size.height > kMost) throw ScriptError(file + ": its strokes are too large");
  // The job holds copies of the strokes, so it does not depend on this figure's bones when it
  // runs.
  const auto sketch = [size, strokes](float pixelsPerPoint) -> Texture::Job {
    // Every stroke begins on a whole pixel.
    return [size, strokes, scale = std::ceil(pixelsPerPoint)] {
      Bitmap sheet(static_cast<int>(size.width * scale), static_cast<int>(size.height * scale));
      for (const Stroke& stroke : strokes) {
        // Adds back the rim that withRim() took off, which gives the pen's whole-numbered place
        // again. The scale is whole too: 1.5 becomes 2, and a place at 13 lands on pixel 26.
        const Vec2 place{stroke.source.x + kRim, stroke.source.y + kRim};
        paintStroke(sheet, stroke.line, stroke.soft, place * scale, scale);
      }
      return sheet;
    };
  };
  // Both pictures have the same size in points, so one `source` fits either; only the number of
  // pixels differs. The order matches strokes(), where closeUp picks the second.
  m_strokes = {make<Texture>(file, size, Texture::Sketcher(sketch)),
               make<Texture>(file, size, [sketch](float scale) { return sketch(2 * scale); })};
}

}  // namespace plorx
