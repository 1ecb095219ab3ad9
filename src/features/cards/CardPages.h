#pragma once

#include "features/cards/CardPage.h"

// The tabs of the card detail, each in the source file of its name.
namespace plorx {

Ref<CardPage> makeAttributePage(int cardId);
Ref<CardPage> makeLevelPage(int cardId);
Ref<CardPage> makeEquipPage(int cardId);
Ref<CardPage> makeRankPage(int cardId);
Ref<CardPage> makeTrainingPage(int cardId);
Ref<CardPage> makeSkillPage(int cardId);

}  // namespace plorx
