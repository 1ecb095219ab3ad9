#pragma once

#include "devserver/Visit.h"

// What the chapters of the guild's dungeon have yielded, and who has done how much for it.
namespace plorx::devserver {

inline constexpr int kDungeonChapters = 10;

void addToSpoils(Visit& visit, int chapter, const Items& items);
void countHarm(Visit& visit, int chapter, int gid, int harm);
void forgetHarm(Visit& visit, int chapter);

}  // namespace plorx::devserver
