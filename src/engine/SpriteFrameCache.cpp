/*
 * Finds frames by name, first among those of the sheets, then as a whole texture. Sheets count
 * their users, and `sweep` clears what nobody needs.
 */
#include "engine/SpriteFrameCache.h"

#include <algorithm>

#include "engine/Art.h"
#include "engine/FileSource.h"

namespace plorx {

Ref<SpriteFrame> SpriteFrameCache::get(std::string_view name) {
  if (const auto found = m_frames.find(name); found != m_frames.end()) return found->second;
  // A frame made this way isn't stored, so each call makes a new one around the texture.
  const Ref<Texture> texture = m_art.textures().get(name);
  return texture ? make<SpriteFrame>(texture) : nullptr;
}

bool SpriteFrameCache::addSheet(std::string_view file) {
  Sheet& sheet = m_sheets[std::string(file)];
  return sheet.loaded;
}

// Makes the entry if there is none, so the count can start before the sheet is loaded.
void SpriteFrameCache::retainSheet(std::string_view file) { ++m_sheets[std::string(file)].users; }

void SpriteFrameCache::releaseSheet(std::string_view file) {
  const auto found = m_sheets.find(file);
  if (found != m_sheets.end() && found->second.users > 0) --found->second.users;
}

// Takes no heed of the user count.
void SpriteFrameCache::removeSheet(std::string_view file) {
  const auto found = m_sheets.find(file);
  if (found == m_sheets.end()) return;
  for (const std::string& frame : found->second.frames) m_frames.erase(frame);
  m_sheets.erase(found);
}

void SpriteFrameCache::sweep() {
  for (auto entry = m_sheets.begin(); entry != m_sheets.end();) {
    Sheet& sheet = entry->second;
    if (sheet.users == 0) {
      std::erase_if(sheet.frames, [this](const std::string& frame) {
        // One holder means the cache alone; a frame still shown somewhere stays for a later sweep.
        return m_frames.at(frame)->holders() == 1 && m_frames.erase(frame) > 0;
      });
    }
    entry = sheet.users == 0 && sheet.frames.empty() ? m_sheets.erase(entry) : std::next(entry);
  }
}

void SpriteFrameCache::clear() {
  m_sheets.clear();
  m_frames.clear();
}

}  // namespace plorx
