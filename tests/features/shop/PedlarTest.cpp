/*
 * Plays through a visit to the pedlar on the real screen, with taps for the player and answers for
 * the server. Two goods are bought and the screen is left, and each of the three requests is
 * checked for the steps it reports.
 */
#include <gmock/gmock.h>

#include "features/explore/Explore.h"
#include "features/shop/PedlarLayer.h"
#include "msgexplore.pb.h"
#include "msgnotify.pb.h"
#include "net/MsgType.h"
#include "support/PlayerScreenFixture.h"

namespace plorx {
namespace {

using testing::AllOf;
using testing::HasSubstr;

using PedlarTest = PlayerScreenTest;

TEST_F(PedlarTest, OnlyTheFirstPurchaseCarriesTheSteps) {
  addExploreRoutes(QKMessage::sharedMessage());
  // The second closing brace ends the shop_list that each use opens.
  const std::string goods = " shop_item { item_id: 22001 item_num: 1 } }";
  answer<MsgAnsExplore>(msgType_Explore, "opt: 3 event_unit { shop_list { item_no: 4" + goods +
                                             " shop_list { item_no: 7" + goods + " }");
  const auto pedlar = make<PedlarLayer>(2, 5);
  stage.scene().addChild(pedlar);
  const auto tap = [&](const View& node) {
    stage.seconds(1);
    stage.tap(node.node());
    stage.frames(2);
  };
  const auto buy = [&](int cell) {
    tap(pedlar->ui["PageView"].at("maincell", cell));
    tap(View(stage.scene())["Button_7_0"]);
    // The request is read before the answers arrive, so that nothing they might set off can be
    // taken for it. The answers then let the next purchase begin.
    const std::string sent = newRequest();
    answer<MsgAnsExplore>(msgType_Explore, "opt: 7");
    answer<MsgAnsNotify>(msgType_Notify, "");
    return sent;
  };
  const auto reports = [](const std::string& result, const std::string& steps,
                          const std::string& purchase) {
    return AllOf(HasSubstr("event_result: " + result), HasSubstr("true_step: " + steps),
                 HasSubstr("buy_continue: " + purchase));
  };
  // The result is the item_no of the good, 4 or 7, and not its cell. The 5 steps given to the
  // layer go out with the first request and count as 0 from then on.
  EXPECT_THAT(buy(1), reports("4", "5", "1"));
  EXPECT_THAT(buy(2), reports("7", "0", "2"));
  stage.back();
  stage.frames(2);
  // Leaving sends a report too, with a result of 0 because nothing was bought.
  EXPECT_THAT(newRequest(), reports("0", "0", "1"));
}

}  // namespace
}  // namespace plorx
