/*
 * Turns the property lists of sheets into named frames that share the sheet's texture. All frames
 * lie in one map, and each sheet lists the names it put there, so that removing or sweeping it
 * touches no other sheet's frames. Users are counted apart from loading: adding a sheet counts no
 * user, and retaining one does not read it.
 */
#include "engine/art/SpriteFrameCache.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/art/Art.h"
#include "engine/base/FileNumber.h"
#include "engine/base/FileSource.h"
#include "engine/base/Guard.h"
#include "engine/base/PropertyList.h"

namespace plorx {
namespace {

// "{{1,2},{3,4}}"; without those that no picture can have.
std::vector<float> numbersOf(const std::string& text) {
  // Everything that is not a number is passed over. A number out of bounds is left out too, so the
  // caller finds too few of them and rejects the frame.
  std::vector<float> numbers;
  const char* at = text.c_str();
  while (*at) {
    char* end = nullptr;
    const float number = std::strtof(at, &end);
    if (end != at && kAnyPlace.hold(number)) numbers.push_back(number);
    // Where no number starts, strtof leaves the end at the start; without the single step the loop
    // would stand still.
    at = end != at ? end : at + 1;
  }
  return numbers;
}

}  // namespace

Ref<SpriteFrame> SpriteFrameCache::get(std::string_view name) {
  if (const auto found = m_frames.find(name); found != m_frames.end()) return found->second;
  const Ref<Texture> texture = m_art.textures().get(name);
  // A lone picture gets a new frame at each call; only its texture is shared.
  return texture ? make<SpriteFrame>(texture) : nullptr;
}

bool SpriteFrameCache::addSheet(std::string_view file) {
  // The entry stays even if loading fails, and with it any users counted before.
  Sheet& sheet = m_sheets[std::string(file)];
  if (sheet.loaded) return true;
  const auto text = m_art.files() ? m_art.files()->read(file) : std::nullopt;
  if (!text) return false;
  try {
    read(sheet, readPropertyList(*text, std::string(file)), std::string(file));
  } catch (const nlohmann::json::exception& error) {
    throw ScriptError(std::string(file) + ": " + error.what());
  }
  return sheet.loaded;
}

void SpriteFrameCache::read(Sheet& sheet, const nlohmann::json& list, const std::string& file) {
  const nlohmann::json about = list.value("metadata", nlohmann::json::object());
  // Without a slash, npos + 1 is 0: the folder is empty and the whole name is the picture's.
  // Otherwise "ui/icons.plist" without metadata leads to "ui/icons.png".
  const std::string folder = file.substr(0, file.rfind('/') + 1);
  const std::string picture = about.value("textureFileName", file.substr(file.rfind('/') + 1));
  const size_t ending = picture.rfind('.');
  const Ref<Texture> texture = m_art.textures().get(
      folder + (picture.ends_with(".plist") ? picture.substr(0, ending) + ".png" : picture));
  if (!texture) return;
  for (const auto& [name, entry] : list.at("frames").items()) {
    // Both ways in which sheets are written.
    const bool newer = entry.contains("textureRect");
    const std::vector<float> part = numbersOf(entry.at(newer ? "textureRect" : "frame"));
    const std::vector<float> offset = numbersOf(entry.at(newer ? "spriteOffset" : "offset"));
    const std::vector<float> size = numbersOf(entry.at(newer ? "spriteSourceSize" : "sourceSize"));
    if (part.size() != 4 || offset.size() != 2 || size.size() != 2) {
      throw ScriptError(file + ": frame '" + name + "' has no place in the picture");
    }
    // The first sheet to bring a name owns it. After a sweep this also passes over the frames that
    // were still shown, which the sheet lists already.
    if (m_frames.contains(name)) continue;
    m_frames[name] = make<SpriteFrame>(name, texture, Rect{part[0], part[1], part[2], part[3]},
                                       Vec2{offset[0], offset[1]}, Size{size[0], size[1]},
                                       entry.value(newer ? "textureRotated" : "rotated", false));
    sheet.frames.push_back(name);
  }
  // Set last, so that a sheet that threw halfway is read again; the frames it had added by then
  // are kept and skipped.
  sheet.loaded = true;
}

void SpriteFrameCache::retainSheet(std::string_view file) { ++m_sheets[std::string(file)].users; }

void SpriteFrameCache::releaseSheet(std::string_view file) {
  const auto found = m_sheets.find(file);
  // A release too many is ignored, so the count does not fall below 0.
  if (found != m_sheets.end() && found->second.users > 0) --found->second.users;
}

void SpriteFrameCache::removeSheet(std::string_view file) {
  const auto found = m_sheets.find(file);
  if (found == m_sheets.end()) return;
  // Whoever still holds a frame keeps it; only the name is gone.
  for (const std::string& frame : found->second.frames) m_frames.erase(frame);
  m_sheets.erase(found);
}

void SpriteFrameCache::sweep() {
  for (auto entry = m_sheets.begin(); entry != m_sheets.end();) {
    Sheet& sheet = entry->second;
    if (sheet.users == 0) {
      sheet.loaded = false;  // whoever adds it again gets back what is dropped here
      std::erase_if(sheet.frames, [this](const std::string& frame) {
        // One holder means that only the map is left. The frame leaves the map and the sheet's
        // list together, because at() throws for a listed name that the map lacks.
        return m_frames.at(frame)->holders() == 1 && m_frames.erase(frame) > 0;
      });
    }
    // A sheet without users stays while some of its frames are shown, so that a later sweep can
    // still find them.
    entry = sheet.users == 0 && sheet.frames.empty() ? m_sheets.erase(entry) : std::next(entry);
  }
}

void SpriteFrameCache::clear() {
  m_sheets.clear();
  m_frames.clear();
}

}  // namespace plorx
