/*
 * Fills the arena's victory page from the battle's two players and the history in the last arena
 * answer. The ranks are written at once, while the light and the prize wait for frame events of
 * the animation. Which animation plays depends on whether the rank has improved.
 */
#include "features/fight/result/ArenaVictoryLayer.h"

#include "battle/driver/FightLogicManager.h"
#include "features/arena/ArenaData.h"
#include "features/fight/VersusPlate.h"
#include "msgarena.pb.h"
#include "runtime/Bounded.h"

namespace plorx {
namespace {

constexpr int kPrizes = 2;

void showPrize(const View& ui, const MsgArenaHistory& history) {
  for (const char* part : {"KuoHao", "UpIcon", "prizeTitle"}) ui[part].setVisible(true);
  ui["UpValue"]
      .setText(boundedDifference(history.old_rank_no(), history.now_rank_no()))
      .setVisible(true);
  // Shows at most two prizes, and fewer if the list is shorter. The widgets count from 1, so item
  // 0 goes to prizeItemicon1.
  for (int i = 0; i < std::min(kPrizes, history.item_list_size()); ++i) {
    ui.at("prizeItemicon", i + 1).setVisible(true);
    ui.at("prizeItemNum", i + 1).setText(history.item_list(i).item_num()).setVisible(true);
  }
}

}  // namespace

ArenaVictoryLayer::ArenaVictoryLayer(FightLogicManager& battle)
    : ResultLayer("1arena/jiesuan", battle, true) {
  setName("VictoryLayer");
  bindStatistics("Btn_DataStatistics");
  ui["Btn_replayvedio"].bindBTN("擂鼓山胜利结算界面回放", [this] { watchAgain(); });
  bindReturn("BtnReturn", "擂鼓山胜利结算返回 ", ui["Btn_replayvedio"]);
  VersusPlate{ui["MyIconNode"], ui["MyName"]}.show(battle.setup().player, VersusPlate::Won);
  VersusPlate{ui["EmemyIconNode"], ui["EnemyName"]}.show(battle.setup().opponent,
                                                         VersusPlate::Lost);

  const MsgArenaHistory history = ArenaData::getInstance().getMsgAns().history_info();
  // Text_currentRank takes the rank before the fight and Text_historyRank the one after it.
  ui["Text_currentRank"].setText(history.old_rank_no());
  ui["Text_historyRank"].setText(history.now_rank_no());
  // A smaller number is the better rank: 50 to 42 counts, 42 to 42 does not, and an old rank of 0
  // does not either.
  const bool improved = history.old_rank_no() > 0 && history.old_rank_no() > history.now_rank_no();
  ui.onFrameEvent("show_effect", [this] { showLight("effect_holder"); });
  // The history is copied into the handler, which runs after the constructor's local is gone.
  ui.onFrameEvent("show_prize", [this, history] { showPrize(ui, history); });
  ui.play(improved ? "with_prize" : "show");
}

}  // namespace plorx
