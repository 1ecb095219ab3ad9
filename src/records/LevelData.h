#pragma once

#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "tables/Row.h"

class MsgSectionUnit;

namespace plorx {

// One stage of the campaign: its row of the stage table, and what the server says of the player's
// progress in it.
class LevelData : public Counted {
 public:
  enum Status { STATUS_LOCKED, STATUS_UN_LOCKED, STATUS_INCOMPLETE, STATUS_COMPLETED };

  LevelData(Row row, int kind);
  ~LevelData() override;

  int getLevelID() const { return m_id; }
  int getChapterID() const { return m_chapter; }
  bool getIsElit() const;
  int getStatus() const;
  int getScore() const;  // stars, 0 to 3
  const Row& row() const { return m_row; }
  // Attempts, prices, drops, enemies, bonuses: all that the server has told last.
  const MsgSectionUnit& section() const { return *m_section; }

  // Drops that a section leaves out stay.
  void setSectionUnit(const MsgSectionUnit& section);

 private:
  Row m_row;
  int m_kind, m_id, m_chapter;
  std::unique_ptr<MsgSectionUnit> m_section;
};

}  // namespace plorx
