#include "records/LevelData.h"

#include "msginstance.pb.h"
#include "tables/columns/Stages.h"
#include "tables/StageMaps.h"

namespace plorx {

LevelData::LevelData(Row row, int kind)
    : m_row(std::move(row)),
      m_kind(kind),
      m_id(static_cast<int>(m_row.number(CHAPTER_LevelId, 0))),
      m_chapter(static_cast<int>(m_row.number(CHAPTER_ChapterId, 0))),
      m_section(std::make_unique<MsgSectionUnit>()) {}

LevelData::~LevelData() = default;

bool LevelData::getIsElit() const { return m_kind == plot_elite; }
int LevelData::getStatus() const { return m_section->status(); }
int LevelData::getScore() const { return m_section->score(); }

void LevelData::setSectionUnit(const MsgSectionUnit& section) {
  const auto drops = m_section->item_list();
  *m_section = section;
  if (section.item_list().empty()) *m_section->mutable_item_list() = drops;
}

}  // namespace plorx
