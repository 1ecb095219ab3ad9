#pragma once

#include "features/forge/EquipAttributes.h"
#include "ui/dialogs/Dialog.h"

namespace plorx {

// Presents a piece that has become another item. Its title flies in first, while the mask is up.
class ForgeResultDialog : public Dialog {
 public:
  enum Kind { ENCHANT, ADVANCE, QUALITY_UP };

  ForgeResultDialog(Kind kind, const EquipDataUnit& before, const EquipDataUnit& piece);

 private:
  void showMainAttributes(const EquipDataUnit& before, const EquipDataUnit& piece);
  void showHead(const EquipDataUnit& piece);
  void showEnchant(const EquipDataUnit& piece);
  void showAdvance(const EquipDataUnit& piece);
  void showQualityUp(const EquipDataUnit& before, const EquipDataUnit& piece);
  void playEntrance();
  void onClose() override;
};

}  // namespace plorx
