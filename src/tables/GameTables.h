#pragma once

#include <array>
#include <memory>
#include <optional>

#include "tables/QKCSVFile.h"
#include "tables/TableList.h"

namespace plorx {

class TableCache;

// One getter for each table of the client. A table is read on the first call of its getter and
// kept; ask the getter again rather than keep the reference.
class GameTables {
 public:
  explicit GameTables(TableCache& cache);
  ~GameTables();
  GameTables(const GameTables&) = delete;
  GameTables& operator=(const GameTables&) = delete;

#define QK_GETTER(getter, sheet) \
  const QKCSVFile& getter() { return table(Slot::getter); }
  QK_TABLES(QK_GETTER)
#undef QK_GETTER

  // Filled from the server's answers: the player's cards and treasures, and friends' aid cards.
  QKCSVFile& getKapaiBaoCSVFile() { return m_cards; }
  QKCSVFile& getFaBaoBaoCSVFile() { return m_treasures; }
  QKCSVFile& getHaoYouZhuZhanKaPaiBaoCSVFile() { return m_aidCards; }

  // Numbers of the constants sheet; absent when the sheet lacks the row.
  std::optional<double> getCardSkillLvlLimit() { return constant(27); }
  std::optional<double> getCardSkill3LvlLimit() { return constant(28); }
  std::optional<double> getCardSkill4LvlLimit() { return constant(29); }
  std::optional<double> getOpenMaxLevel() { return constant(106); }
  std::optional<double> getActivityRankAwardDay(int id) { return constant(id); }

 protected:
  TableCache& cache() { return m_cache; }

 private:
#define QK_SLOT(getter, sheet) getter,
  enum class Slot { QK_TABLES(QK_SLOT) constants, count };
#undef QK_SLOT

  const QKCSVFile& table(Slot slot);
  std::optional<double> constant(int id);

  TableCache& m_cache;
  std::array<std::unique_ptr<QKCSVFile>, static_cast<size_t>(Slot::count)> m_stores;
  QKCSVFile m_cards, m_treasures, m_aidCards;
};

}  // namespace plorx
