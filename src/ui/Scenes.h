#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>

#include "engine/base/Ref.h"

namespace plorx {

class Scene;

// Replaces the running scene at once. One tick later pictures that nothing uses any more are
// dropped, unless the caller has work of his own for that moment.
void g_gotoScene(Ref<Scene> scene, std::function<void()> afterwards = {});

// Sheets that several screens share stay for as long as one of them holds them.
void g_addAndRetainPlist(std::string_view sheet);
void g_releasePlist(std::string_view sheet);
void g_removeSpriteFramesFromPlist(std::string_view sheet);
// Of these pictures, those that nothing but the cache holds.
void g_removeUnusedPngs(std::span<const std::string> files);

}  // namespace plorx
