/*
 * Looks up a fight type's settings in the two config tables by row and column, and gives each
 * battle state a label for display.
 */
#include "battle/driver/FightConstData.h"

#include <array>

#include "tables/GameData.h"

namespace plorx {

// The fight type is the row's key and config the column; the value comes back as a whole number.
int FIGHT_CONF(int fightType, int config) {
  return GameData::getInstance().getFightConfigCSVFile().getRowDataByKey(fightType).whole(config);
}

int RESULT_CONF(int fightType, int config) {
  return GameData::getInstance().getFightResultCSVFile().getRowDataByKey(fightType).whole(config);
}

// The labels follow the order of GameState, which starts at 1, so InitState takes index 0 and
// HD2_xuanZeKaPai index 18. A new state needs its label at the same position, and a value outside
// the range makes at() throw.
const char* gameStateLabel(GameState state) {
  static constexpr std::array kLabels{"初始状态",
                                      "入场状态",
                                      "剧情",
                                      "战斗",
                                      "战斗等待",
                                      "回合胜利",
                                      "等待过场",
                                      "过场",
                                      "战斗胜利",
                                      "战斗失败",
                                      "战斗超时",
                                      "奖励关卡 皮修入场",
                                      "奖励关卡 皮修逃跑",
                                      "奖励关卡 皮修入场后，卡牌入场",
                                      "宝箱入场状态",
                                      "宝箱前进",
                                      "活动1移动屏幕",
                                      "活动1入场",
                                      "活动2选择卡牌"};
  return kLabels.at(static_cast<size_t>(state - InitState));
}

}  // namespace plorx
