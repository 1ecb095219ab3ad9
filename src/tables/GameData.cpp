#include "tables/GameData.h"

#include <string>

#include "engine/base/Guard.h"
#include "engine/scene/Node.h"
#include "platform/Clocks.h"
#include "platform/Platform.h"
#include "runtime/Bounded.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Cards.h"
#include "tables/columns/Effects.h"
#include "tables/columns/Items.h"
#include "tables/columns/Units.h"
#include "tables/JiNengEffectInfo.h"
#include "tables/Random.h"
#include "tables/RoleState.h"
#include "tables/ServerClock.h"
#include "tables/TableCache.h"

namespace plorx {

GameData& GameData::getInstance() { return ScriptMgr::current().get<GameData>(); }
void GameData::releaseGameData() { ScriptMgr::current().release<GameData>(); }

GameData::GameData()
    : GameTables(ScriptMgr::current().get<TableCache>()),
      m_tick(
          1, [this](double seconds) { updateForTime(static_cast<int>(seconds)); }, TimeBase::Real) {
}

void GameData::readlevel() { StageMaps::readlevel(QKCSVFile(cache().get("instance_main_conf"))); }

void GameData::loadOfudaData() {
  // Start-up waits for the list, also for that of an item sheet that cannot be read.
  RuneList::loadOfudaData(QKCSVFile());
  RuneList::loadOfudaData(getDaoJuCSVFile());
}

void GameData::updateForTime(int seconds) {
  RoleState& role = RoleState::getInstance();
  if (role.tili < role.tili_limit && TILI_CD > 0) {
    const int64_t passed = ServerClock::getInstance().getNowTime() - role.tili_last_update_time;
    // The last step may go past the limit; the server's next push says what holds.
    if (passed != 0 && passed % TILI_CD == 0) role.tili = boundedSum(role.tili, tili_add);
  }
  if (role.curJnPoint < role.jn_limit) {
    role.jnTime += seconds;
    if (JN_POINT_CD > 0 && role.jnTime % JN_POINT_CD == 0) {
      role.jnTime = 0;
      ++role.curJnPoint;
    }
  }
}

Cell GameData::getJueSeXianJieForCSV(int level, int col) {
  const QKCSVFile& realms = getJueSeXianJieCSVFile();
  return realms.getData(realms.findColsData(JSXJ_JingJieDengJi, level), col);
}

void GameData::setJiNengEffectInfo(int effectId, jiNengEffectInfo& record) {
  const QKCSVFile& effects = getJiNengShouJiEffectFile();
  const std::optional<Row> row = effects.getRowData(effects.findColsData(JNSJ_Effect_id, effectId));
  if (!row) throw ScriptError("-1 == effecRowId," + std::to_string(effectId) + " 不存在");
  record = jiNengEffectInfo::from(*row);
}

int GameData::getDaoJuPinZhi(int itemId) {
  const Cell quality = getDaoJuCSVFile().getInformationByFirstColumn(itemId, DAOJU_PinZhi);
  return cellWhole(quality, -1);
}

Cell GameData::getPlayerHeadNameByID(int headId) {
  return getHeadConfigByID(headId).cell(HeadConfig_player_name);
}

int GameData::getRand() {
  Random random;
  if (m_seed == 0) m_seed = static_cast<double>(Platform::current().clocks->wall());
  random.seed(m_seed);
  m_seed = random.draw();
  return static_cast<int>(m_seed * 1000000);
}

}  // namespace plorx
