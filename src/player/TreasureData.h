#pragma once

#include <vector>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsTrump;
class MsgTrumpUnit;

namespace plorx {

class MagicKeyData;
class QKCSVFile;

// The treasure family: writes its answers into the table of owned treasures, and keeps the list
// that team setup, battles and caves look treasures up in.
class TreasureData : public Owner {
 public:
  using Treasures = std::vector<Ref<MagicKeyData>>;
  enum Opt {
    LOAD = 1,
    CHANGED,  // by the server itself
    ACTIVATE,
    LEVEL_UP,
    GROW,
    LEVEL_UP_WITH_GOLD,
    GROW_WITH_GOLD,
  };

  static TreasureData& getInstance();

  void setAnsMsg(const MsgAnsTrump& answer);

  // In the order in which the server tells them, those that are not activated yet as well.
  const Treasures& getMagicKeys() const { return arrMagicKey; }
  // Null when there is none.
  MagicKeyData* getDefaultMagicKeyId() const;
  MagicKeyData* getMagicKeyById(int id) const;

 private:
  void savaTrump(QKCSVFile& owned, const MsgTrumpUnit& treasure);
  void loadMagicKeyData();

  Treasures arrMagicKey;
};

}  // namespace plorx
