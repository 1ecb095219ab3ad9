#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsEquip;
class MsgAnsKnapsack;
class MsgEquipUnit;
class MsgExtendItemUnit;
class MsgReqEquip;
class MsgReqKnapsack;

namespace plorx {

class EquipDataUnit;

// Custom events: the server changed the bag by itself; any answer about equipment.
inline constexpr const char* kBagChangedEvent = "update_bag_opt_2";
inline constexpr const char* kEquipmentEvent = "MsgEquip";

// One item of the bag.
struct ItemDataUnit : Counted {
  int item_id = 0;
  int item_num = 0;
  int item_type = 0;  // ITEM_TYPE_*
  int item_key = 0;   // the id, or the unique key of a piece of equipment
  int item_element = 0;
  int64_t update_time = 0;
};

// The player's bag and equipment, worn or not. Records belong to it; readers do not change them.
class ItemData : public Owner {
 public:
  using Items = std::vector<Ref<ItemDataUnit>>;
  using Equipment = std::vector<Ref<EquipDataUnit>>;
  enum BagOpt {
    BAG_LOAD = 1,
    BAG_CHANGED,
    BAG_SELL,
    BAG_SEEN,
    BAG_USE,
    BAG_FULL,
    BAG_HERB,
    BAG_RECIPE,
  };
  enum EquipOpt {
    EQUIP_LOAD = 1,
    EQUIP_CHANGED,
    EQUIP_STRENGTHEN,
    EQUIP_REFINE,
    EQUIP_KEEP_REFINED,
    EQUIP_COMPOUND,
    EQUIP_DEVOUR = 9,
    EQUIP_DECOMPOSE,
    EQUIP_EXTRA,
    EQUIP_EXTRA_KIND,
  };

  static ItemData& getInstance();

  // --- bag ---
  // For items that give stamina the callback also waits for the role's change.
  void sendKnapsack(const MsgReqKnapsack& message, const Reply& reply = {});
  // Sells, uses or synthesises so many of an item. `choice` is an option of a choice gift, from 1.
  void spend(BagOpt opt, const ItemDataUnit& item, int count, const Reply& reply, int choice = 0);
  void setAnsKnapsack(const MsgAnsKnapsack& answer);
  // Null when none is held. Equipment is never found here.
  ItemDataUnit* getItemByItemId(int item_id) const;
  // Any of the three foods that give stamina.
  bool isExistPropInBag() const;
  const Items& getPropArr() const { return m_pPropArr; }
  // What the last gift gave, until its screen has shown it.
  Items& getGiftArr() { return m_pGiftArr; }

  // --- equipment ---
  void sendEquip(const MsgReqEquip& message, const Reply& reply = {});
  void setAnsEquip(const MsgAnsEquip& answer);
  // Pieces by their key, materials by their id: the numbers alone do not tell which is which.
  struct Surplus {
    enum Kind { PIECE, MATERIAL } kind;
    int id, count;
  };
  void decompose(std::span<const Surplus> things, const Reply& reply);
  void swallow(std::span<const Surplus> pieces, const Reply& reply);
  EquipDataUnit* getEquipByEquipKey(int key) const;
  const Equipment& getEquipArr() const { return m_pEquipArr; }
  // Of one slot: ITEM_TYPE_WEAPON to ITEM_TYPE_NECKLACE.
  Equipment getEquipArr(int slot) const;

  // New things that the player has not looked at.
  bool is_equip_tips = false, is_consume_tips = false;
  int max_strength_level = 0;

 private:
  void mergeItem(const MsgExtendItemUnit& unit);
  void setItemCount(int item_id, int count);
  void mergeEquipment(const MsgEquipUnit& unit);
  void removeEquipment(int key);

  Items m_pPropArr, m_pGiftArr;
  Equipment m_pEquipArr;
  int m_knapsackOpt = 0, m_equipOpt = 0;  // of the last answer that named one
};

}  // namespace plorx
