/*
 * Estimates the role's stamina and skill points between two answers of the server, and looks up
 * single cells and rows in the tables. The timer calls updateForTime(), which keeps a Growth for
 * each of the two amounts. Each tick works out the gain anew from what the server told instead of
 * adding to what is shown, so nothing is counted twice. What a tick writes into the role is
 * remembered as shown; a different value there at the next tick is taken as news and becomes the
 * new base.
 */
#include "tables/GameData.h"

#include <algorithm>
#include <cstdlib>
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
  if (role.tili_limit == 0 && role.jn_limit == 0) return;  // nobody has logged in
  const ServerClock& clock = ServerClock::getInstance();
  const int64_t now = clock.getNowTime(), last = role.tili_last_update_time;
  // The phone may have slept since the server said it, also before the client has read it.
  const int64_t said = clock.curServerTime() > 0 ? clock.curServerTime() : now - seconds;
  m_stamina.follow({role.tili, last}, role.tili_limit, said);
  const int64_t missing = int64_t{role.tili_limit} - m_stamina.told.first;
  if (missing > 0 && TILI_CD > 0 && tili_add > 0) {
    // Counts the whole intervals since the last update, and the difference leaves out those
    // already over when the server spoke. With TILI_CD 300, last 1000, told at 1500 and now 1950
    // that is 3 - 1 = 2 gains. A time before last counts as no interval.
    const auto steps = [&](int64_t time) { return std::max<int64_t>(0, time - last) / TILI_CD; };
    // The last step may go past the limit; the server's next push says what holds.
    const int64_t gained = std::clamp<int64_t>(steps(now) - steps(m_stamina.toldAt), 0,
                                               (missing + tili_add - 1) / tili_add);
    role.tili = boundedSum(m_stamina.told.first, gained * tili_add);
    m_stamina.shown.first = role.tili;
  }

  m_points.follow({role.curJnPoint, role.jnTime}, role.jn_limit, said);
  const auto [points, counted] = m_points.told;
  if (points < role.jn_limit) {
    // The ticks count, unless the phone has slept or its clock was put right.
    const int64_t passed = now - m_points.toldAt;
    m_points.ticked += seconds;
    // Up to two seconds of difference are taken as jitter. After a sleep of ten minutes the
    // clock's 600 replaces the few seconds ticked; a clock set back before the news gives 0.
    if (std::abs(passed - m_points.ticked) > 2) m_points.ticked = std::max<int64_t>(0, passed);
    const int64_t count = counted + m_points.ticked;
    // Here the stored time is a count of seconds, not a moment. With JN_POINT_CD 60, 50 counted
    // and 20 ticked, the count is 70 and the gain 70 / 60 - 50 / 60 = 1. Intervals already within
    // the told count are not paid again.
    const int64_t gained = JN_POINT_CD > 0 ? count / JN_POINT_CD - counted / JN_POINT_CD : 0;
    role.curJnPoint = std::min(role.jn_limit, boundedSum(points, gained));
    // Without a gain the count simply runs on. After one only the rest is kept, 10 of the 70
    // above, and a full role starts from 0.
    role.jnTime = gained == 0 ? count : role.curJnPoint < role.jn_limit ? count % JN_POINT_CD : 0;
    m_points.shown = {role.curJnPoint, role.jnTime};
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
  // The generator is new on each call, so m_seed carries the sequence: each draw is the seed of
  // the next. 0 means not seeded yet and takes the clock. A draw of 0.25 returns 250000.
  if (m_seed == 0) m_seed = static_cast<double>(Platform::current().clocks->wall());
  random.seed(m_seed);
  m_seed = random.draw();
  return static_cast<int>(m_seed * 1000000);
}

}  // namespace plorx
