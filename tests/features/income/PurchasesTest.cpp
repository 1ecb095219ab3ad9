/*
 * Plays a purchase of energy or action points from the question for the price to the answer that
 * completes it. A test sets the premium currency of the shared role, starts a purchase and lets
 * agreeTo act as server and player. The request that comes back shows whether the purchase went
 * out.
 */
#include <gmock/gmock.h>

#include "features/income/Income.h"
#include "msgincome.pb.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "support/PlayerScreenFixture.h"
#include "ui/QKUI.h"

namespace plorx {
namespace {

using testing::EndsWith;

struct PurchasesTest : PlayerScreenTest {
  PurchasesTest() { addIncomeRoutes(QKMessage::sharedMessage()); }

  // Answers the question for the price and says OK, if the player is asked. Gives what is sent
  // then.
  std::string agreeTo(int energyLeft) {
    EXPECT_THAT(newRequest(), EndsWith("opt: 1"));
    answer<MsgAnsIncome>(msgType_Income, R"(opt: 1 income_info {
      vitality_info { change_limit: 999 } move_info { gold: 40 energy: 5 }
      energy_info { gold: 50 energy: 10 times_limit: 2 less_times: )" +
                                             std::to_string(energyLeft) + "} }");
    stage.frames(2);
    // Without the button the player was not asked. Nothing more is sent then, and newRequest gives
    // an empty string.
    if (const Node* ok = QKUI::getChildByName(stage.scene(), "button_sure")) stage.tap(*ok);
    stage.frames(2);
    return newRequest();
  }

  GameRole& role = GameRole::getRole();
};

TEST_F(PurchasesTest, EnergyIsOfferedFromTwentyOnWhateverItCostsAndUpToTheLimit) {
  // 20 is enough although the answer asks 50 for energy, so the balance is not held against that
  // price here.
  role.xianyu = 20;
  buyEnergy();
  EXPECT_THAT(agreeTo(1), EndsWith("opt: 7"));
  answer<MsgAnsIncome>(msgType_Income, "opt: 7");
  buyEnergy();
  EXPECT_EQ(agreeTo(0), "");
  role.xianyu = 19;
  buyEnergy();
  EXPECT_EQ(agreeTo(1), "");
}

TEST_F(PurchasesTest, WhoAskedForActionPointsHearsOfThePurchaseAlone) {
  role.xianyu = 40;
  int heard = 0;
  buyMovePower({this, [&] { ++heard; }});
  EXPECT_THAT(agreeTo(0), EndsWith("opt: 9"));
  // Price answers have the same message type as purchase answers, so the callback must wait for
  // opt 9.
  answer<MsgAnsIncome>(msgType_Income, "opt: 1");
  EXPECT_EQ(heard, 0);
  answer<MsgAnsIncome>(msgType_Income, "opt: 9");
  EXPECT_EQ(heard, 1);
}

}  // namespace
}  // namespace plorx
