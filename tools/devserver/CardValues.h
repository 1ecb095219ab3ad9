#pragma once

#include <cstdint>

#include "msgcomm.pb.h"
#include "tables/Attributes.h"

// Reading and bending the values of a card that is about to be sent into a battle.
namespace plorx::devserver {

inline int fullHealthOf(const MsgCardUnit& card) {
  for (const MsgAttrUnit& attribute : card.attr_list().key_value()) {
    if (attribute.attr_key() == ENM_ATTR_HP) return attribute.attr_value();
  }
  return 0;
}

inline void raiseAttribute(MsgCardUnit& card, int key, int perMille) {
  for (MsgAttrUnit& attribute : *card.mutable_attr_list()->mutable_key_value()) {
    if (attribute.attr_key() != key) continue;
    const int64_t value = attribute.attr_value();
    attribute.set_attr_value(static_cast<int>(value * (1000 + perMille) / 1000));
  }
}

// Enemies who are stronger, or weaker, than their level says: in health, attack and defence alike.
inline void strengthen(MsgCommTeam& team, int perMille) {
  for (MsgCardUnit& card : *team.mutable_card_list()) {
    for (int key = ENM_ATTR_HP; key <= ENM_ATTR_MAG_DEF; ++key) {
      raiseAttribute(card, key, perMille);
    }
  }
}

}  // namespace plorx::devserver
