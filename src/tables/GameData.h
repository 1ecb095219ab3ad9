#pragma once

#include <cstdint>
#include <utility>

#include "engine/base/Ref.h"
#include "engine/scene/Scheduler.h"
#include "tables/GameTables.h"
#include "tables/RuneList.h"
#include "tables/StageMaps.h"

namespace plorx {

struct jiNengEffectInfo;

// The hub of what lives from start-up to logout: every table, the stages, the runes, the choices
// for the next battle and the second's tick. Ask getInstance() each time: a logout ends the hub.
class GameData : public GameTables, public StageMaps, public RuneList {
 public:
  static GameData& getInstance();
  static void releaseGameData();

  GameData();

  void readlevel();
  void loadOfudaData();

  // Once a second: the role's stamina and skill points grow between two answers of the server, also
  // by what a phone has slept over.
  void updateForTime(int seconds);

  // A cell of a realm's row.
  Cell getJueSeXianJieForCSV(int level, int col);
  // An unknown effect throws and leaves the record as it was.
  void setJiNengEffectInfo(int effectId, jiNengEffectInfo& record);
  // An item's quality, -1 for an unknown item.
  int getDaoJuPinZhi(int itemId);
  // The row of a head picture, empty for an unknown one, and the player's portrait in it.
  Row getHeadConfigByID(int headId) { return getHeadConfigCSVFile().getRowDataByKey(headId); }
  Cell getPlayerHeadNameByID(int headId);
  // From 0 to 999999, for random names.
  int getRand();

  // Seconds between two gains, and the gain, from the server's answers. 0 never fires.
  int TILI_CD = 300;
  int tili_add = 0;
  int JN_POINT_CD = 60;
  int HOOK_LINGLI_CD = 0;

  // The next battle, or the running one.
  int curlevelId = 0;
  int curMagicKeyId = 0;

  static constexpr int maxXianJie = 24;
  bool isCurrentLogin = false;

 private:
  // An amount, and the time that its growth is counted by: as the server has told them, and as the
  // last tick has left them. Whatever else stands there now is news.
  struct Growth {
    using Held = std::pair<int, int64_t>;
    void follow(const Held& held, int upTo, int64_t at) {
      if (toldAt == 0 || held != shown || upTo != limit) *this = {held, held, upTo, at, 0};
    }
    Held told, shown;
    int limit = 0;
    int64_t toldAt = 0, ticked = 0;
  };

  Timer m_tick;
  Growth m_stamina, m_points;
  double m_seed = 0;
};

}  // namespace plorx
