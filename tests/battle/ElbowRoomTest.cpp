/*
 * Walks one fighter into another in small steps and checks that takeElbowRoom shifts where the
 * comer is drawn, without jumps, while his position stays as set.
 */
#include "battle/fighters/ElbowRoom.h"

#include "FighterFixture.h"

namespace plorx {
namespace {

TEST_F(FighterTest, WhoWalksIntoACrowdIsDrawnBesideItAndWhoStandsStays) {
  meet({card(kPlain), card(9002)}, {card(kMonster)});
  FightHero &standing = own(0), &coming = own(1);
  const Vec2 place = standing.position(), drawn = standing.drawOffset();
  float last = coming.drawOffset().x;
  for (float way = -300; way <= 0; way += 5) {
    coming.setPosition(place + Vec2{way, 40});
    takeElbowRoom(standing);
    takeElbowRoom(coming);
    // The first round is left out: last was read before he was moved to the start of his way.
    if (way > -300) EXPECT_LE(std::abs(coming.drawOffset().x - last), 2.1f) << way;
    last = coming.drawOffset().x;
  }
  EXPECT_EQ(standing.drawOffset(), drawn);
  EXPECT_GE(std::abs(last - drawn.x), 14);
  takeElbowRoom(coming);
  EXPECT_EQ(coming.drawOffset().x, last);
  EXPECT_EQ(coming.position(), place + Vec2(0, 40));
}

}  // namespace
}  // namespace plorx
