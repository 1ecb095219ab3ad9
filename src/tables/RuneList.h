#pragma once

#include <vector>

#include "engine/base/Ref.h"
#include "engine/scene/Scheduler.h"

namespace plorx {

class QKCSVFile;

// One kind of talisman and how many of it the player owns.
struct Rune : Counted {
  Rune(int id, int quality) : o_id(id), o_pinZhi(quality) {}

  const int o_id;  // item id
  const int o_pinZhi;
  int o_num = 0;
};

// Every talisman that the item sheet knows. The list is made during start-up, one a frame, so that
// the progress bar moves.
class RuneList {
 public:
  static constexpr int kItemType = 10;

  // Raises ge_load_ofuda before each rune and sets createOfudaOver one frame after the last.
  void loadOfudaData(const QKCSVFile& items);

  // Below 0: the first of the list, which is a best one. Null when there is none.
  Ref<Rune> getOfudaById(int id) const;
  Ref<Rune> getCurentRune() const { return getOfudaById(curRuneId); }
  const std::vector<Ref<Rune>>& runes() const { return m_runes; }

  // After an answer about the bag, for each item in it. Items of other types change nothing.
  void reSetOfuda(int id, int type, int count);

  int curRuneId = 0;  // taken into the next battle
  bool createOfudaOver = false;

 private:
  struct Kind {
    int id, quality;
  };

  void makeNext();

  std::vector<Kind> m_kinds;
  std::vector<Ref<Rune>> m_runes;
  Timer m_making;
};

// The more owned and the better come first. Equal ones may change places: the exact order decides
// which rune is the default.
void orderMyOfudaForNumPinZhi(std::vector<Ref<Rune>>& runes);

}  // namespace plorx
