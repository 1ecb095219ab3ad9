/*
 * Compares a sample of the resource constants with the paths they must hold, and checks the order
 * and some entries of the list of loose pictures. Nothing is loaded from disk: the constants and
 * the list are tested as text alone. Including the name headers together is part of the test,
 * because clashes between them show at compile time.
 */
#include <gtest/gtest.h>

#include "names/audio_background.h"
#include "names/audio_effect.h"
#include "names/audio_sys.h"
#include "names/fnt.h"
#include "names/guide.h"
#include "names/originalRes.h"
#include "names/originalRes_background.h"
#include "names/originalRes_background_UI.h"
#include "names/originalRes_cardresources.h"
#include "names/originalRes_exploreIcon.h"
#include "names/originalRes_levelIcon.h"
#include "names/originalResFile.h"
#include "names/plistData.h"
#include "names/ResourceName.h"
#include "names/shaderFile.h"
#include "names/spine.h"
#include "names/Temp.h"
#include "names/Temp_fairyau.h"
#include "names/Temp_fairyau_level.h"
#include "names/texturePacker.h"
#include "names/ui_arena.h"
#include "names/ui_bag.h"
#include "names/ui_blessSpot.h"
#include "names/ui_bonus.h"
#include "names/ui_card.h"
#include "names/ui_cave.h"
#include "names/ui_charge.h"
#include "names/ui_chat.h"
#include "names/ui_commonResource1.h"
#include "names/ui_commonResource2.h"
#include "names/ui_commonscale9sprite.h"
#include "names/ui_createRole.h"
#include "names/ui_email.h"
#include "names/ui_equip.h"
#include "names/ui_eventDefense.h"
#include "names/ui_eventRemain.h"
#include "names/ui_explore.h"
#include "names/ui_fairyau.h"
#include "names/ui_fairyauCopy.h"
#include "names/ui_forge.h"
#include "names/ui_friendScene.h"
#include "names/ui_gamelayer.h"
#include "names/ui_level.h"
#include "names/ui_loading.h"
#include "names/ui_login.h"
#include "names/ui_magickeyHouse.h"
#include "names/ui_mainScene.h"
#include "names/ui_mountain.h"
#include "names/ui_rankscene.h"
#include "names/ui_reave.h"
#include "names/ui_shop.h"
#include "names/ui_sign.h"
#include "names/ui_talent.h"
#include "names/ui_task.h"
#include "names/ui_welfare.h"

namespace plorx {
namespace {

// All lists stand in one file here, so a name with two values does not compile.

struct Case {
  std::string_view value, expected;
};

TEST(ResourceNames, NamesThatTheRuleDoesNotGive) {
  // Similar names can lead to different places, so none of these values can be worked out from its
  // name alone. For example, ts_03 is a bare picture name while ts_03_jpg is a path to a JPG, and
  // bonus is the picture that belongs to bonus_plist.
  const Case cases[] = {
      {res::lgs_baizi, "lgs_baizi.png"},
      {res::Click_mp3, "audio/sys/Click.mp3"},
      {res::music002_wav, "music002.wav"},
      {res::HuaKangYuanTi_TTF, "fnt/HuaKangYuanTi.TTF"},
      {res::zjm_phb_json, "spine/zjm_phb_.json"},
      {res::login_wait, "spine/wait.png"},
      {res::bonus_plist, "texturePacker/bonus.plist"},
      {res::bonus, "texturePacker/bonus.png"},
      {res::cj_004, "res/layout/originalRes/background/cj_004.png"},
      {res::ts_03, "img_ts_ditu_3.png"},
      {res::ts_03_jpg, "originalRes/exploreIcon/ts_03.jpg"},
      {res::zl_xiaotanchuang, "zl_xiaotanchuang.png"},
      {res::kp_zhiliao_n, "img_ty_zhiye_4.png"},
      {res::ts_shijianxunhuobaowu, "ts_event_huodebaowu.png"},
      {res::ym_daoju, "layout/ui/commonResource/img_ty_lihe.png"},
  };
  // Both sides are string_views, so the characters are compared and not the addresses of the
  // literals.
  for (const Case& c : cases) EXPECT_EQ(c.value, c.expected);
}

TEST(ResourceNames, LoosePicturesAreSortedAndComplete) {
  const auto& all = res::scatterPicConfig;
  // Looks for a neighbour pair whose left side is greater than or equal to the right. Finding none
  // proves the list strictly ascending: "a, c, b" would stop at c, and "a, a" at the first a, so
  // duplicates fail as well as disorder.
  EXPECT_EQ(std::ranges::adjacent_find(all, std::greater_equal<>()), all.end());
  for (std::string_view picture : {"originalRes/kp_anniu.png", "originalRes/background/cj_001.png",
                                   "originalRes/exploreIcon/ts_06.jpg"}) {
    // binary_search relies on the order checked above. That check does not end the test, so if it
    // fails, a picture reported as absent here may only be out of place.
    EXPECT_TRUE(std::ranges::binary_search(all, picture)) << picture;
  }
}

}  // namespace
}  // namespace plorx
