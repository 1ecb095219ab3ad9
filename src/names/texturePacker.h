/*
 * Maps names in plorx::res to paths under texturePacker/, mostly in pairs that belong together. In
 * a pair the bare name stands for the .png and the same name with _plist for the .plist, so bag
 * and bag_plist give texturePacker/bag.png and texturePacker/bag.plist. The list itself declares
 * nothing; the two macros passed to it at the end decide what each entry becomes.
 */
#pragma once

#include "names/ResourceName.h"

// Sprite sheets: the sheet and its picture.
#define RES_TEXTURE_PACKER(F, V) \
  V(guide_enter_plist, "texturePacker/guide_enter.plist") \
  V(guide_enter, "texturePacker/guide_enter.png") V(arena_plist, "texturePacker/arena.plist") \
  V(arena, "texturePacker/arena.png") V(bag_plist, "texturePacker/bag.plist") \
  V(bag, "texturePacker/bag.png") V(Baoji_plist, "texturePacker/Baoji.plist") \
  V(Baoji, "texturePacker/Baoji.png") V(bonus_plist, "texturePacker/bonus.plist") \
  V(bonus, "texturePacker/bonus.png") V(levelclean_plist, "texturePacker/levelclean.plist") \
  V(levelclean, "texturePacker/levelclean.png") \
  V(levelready_plist, "texturePacker/levelready.plist") \
  V(levelready, "texturePacker/levelready.png") V(card_plist, "texturePacker/card.plist") \
  V(card, "texturePacker/card.png") \
  V(cardResources01_1_plist, "texturePacker/cardResources01_1.plist") \
  V(cardResources01_1, "texturePacker/cardResources01_1.png") \
  V(cardResources01_2_plist, "texturePacker/cardResources01_2.plist") \
  V(cardResources01_2, "texturePacker/cardResources01_2.png") \
  V(cardResources02_1_plist, "texturePacker/cardResources02_1.plist") \
  V(cardResources02_1, "texturePacker/cardResources02_1.png") \
  V(cardResources02_2_plist, "texturePacker/cardResources02_2.plist") \
  V(cardResources02_2, "texturePacker/cardResources02_2.png") \
  V(cardResources03_1_plist, "texturePacker/cardResources03_1.plist") \
  V(cardResources03_1, "texturePacker/cardResources03_1.png") \
  V(cardResources03_2_plist, "texturePacker/cardResources03_2.plist") \
  V(cardResources03_2, "texturePacker/cardResources03_2.png") \
  V(cardResources04_1_plist, "texturePacker/cardResources04_1.plist") \
  V(cardResources04_1, "texturePacker/cardResources04_1.png") \
  V(cardResources04_2_plist, "texturePacker/cardResources04_2.plist") \
  V(cardResources04_2, "texturePacker/cardResources04_2.png") \
  V(cardResources05_1_plist, "texturePacker/cardResources05_1.plist") \
  V(cardResources05_1, "texturePacker/cardResources05_1.png") \
  V(cardResources05_2_plist, "texturePacker/cardResources05_2.plist") \
  V(cardResources05_2, "texturePacker/cardResources05_2.png") \
  V(cardResources1_plist, "texturePacker/cardResources1.plist") \
  V(cardResources1, "texturePacker/cardResources1.png") \
  V(general_effects_frame_plist, "texturePacker/general_effects_frame.plist") \
  V(general_effects_frame, "texturePacker/general_effects_frame.png") \
  V(general_effects_frame1_plist, "texturePacker/general_effects_frame1.plist") \
  V(general_effects_frame1, "texturePacker/general_effects_frame1.png") \
  V(general_effects_frame2_plist, "texturePacker/general_effects_frame2.plist") \
  V(general_effects_frame2, "texturePacker/general_effects_frame2.png") \
  V(fulu_effect_plist, "texturePacker/fulu_effect.plist") \
  V(fulu_effect, "texturePacker/fulu_effect.png") \
  V(admissionCloud_ExportJson, "texturePacker/admissionCloud.ExportJson") \
  V(admissionCloud_0_plist, "texturePacker/admissionCloud_0.plist") \
  V(admissionCloud_0, "texturePacker/admissionCloud_0.png")

namespace plorx::res {
// Keep both halves of a pair in step when adding or renaming a sheet, since nothing here checks
// that a .plist entry has its .png. The numbered card sheets run from cardResources01 to
// cardResources05 with parts _1 and _2, which makes ten pairs, and cardResources1 is a further
// pair outside that scheme. admissionCloud has three entries: its .ExportJson file and the pair
// admissionCloud_0. Paths are plain strings, so the capital in Baoji matters wherever file names
// are case-sensitive.
RES_TEXTURE_PACKER(RES_FRAME, RES_VALUE)
}
