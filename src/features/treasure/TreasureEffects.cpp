/*
 * Plays the effects and result dialogs of the treasure house. An activation puts up the mask,
 * builds a stage of layered animations around the shaking treasure, then clears the stage, lowers
 * the mask and opens its dialog. A break-through goes straight to a dialog, which fills itself
 * before its title moves in. The picture sheets are held by a TreasureSheets object, which has to
 * outlive the effects that draw from them.
 */
#include "features/treasure/TreasureEffects.h"

#include "engine/nodes/Sprite.h"
#include "engine/scene/Action.h"
#include "features/treasure/TreasurePanes.h"
#include "ui/Scenes.h"
#include "ui/ScreenTools.h"
#include "widgets/icons/TreasureIcon.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

// Names without extension; the constructor and destructor of TreasureSheets walk this same list,
// so each sheet retained is also released.
constexpr const char* kSheets[] = {
    "ui/magickeyHouse",          "texturePacker/fbjh_baolie",
    "texturePacker/fbjh_guang",  "texturePacker/fbjh_guangtiao",
    "texturePacker/fbjh_huohua", "texturePacker/fb_c160_160",
    "texturePacker/fb_g160_160", "texturePacker/ty_kp_1",
    "texturePacker/fbsj",
};
constexpr int kAbove = 9999, kShakenZ = 151;

// Pictures <prefix>0 to <prefix><last>, so far above the middle of the screen.
struct Blaze {
  const char* prefix;
  int last;
  float rise;
  int z;
};
// The z values order the stage: stripes at 120, glow at 130, sparks at 140, the burst at 141 and
// the shaken treasure in front of them at 151. A new layer has to fit into this order.
constexpr Blaze kBurst{"fbjh_baolie_", 4, 40, 141}, kGlow{"fbjh_guang_", 13, 0, 130},
    kStripes{"fbjh_guangtiao_", 3, 80, 120}, kSparks{"fbjh_huohua_", 22, 0, 140},
    kBreakThrough{"fbjj_", 20, 0, kAbove};

// The fixed name is how a sprite that is still playing is found again. It is looked up among the
// children of this place, so effects at two places, such as the two lights of a growth step, do
// not cut each other off.
Sprite& playAnew(const View& place, ActionRef motion, float rise) {
  constexpr const char* kName = "aniSp";
  if (Node* playing = place->getChildByName(kName)) playing->removeFromParent();
  Sprite& sprite = playOver(place, std::move(motion), kAbove, rise);
  sprite.setName(kName);
  return sprite;
}

Sprite& play(const View& screen, const Blaze& blaze) {
  Sprite& sprite = playOver(screen, getAnimation(blaze.prefix, 0, blaze.last), blaze.z, blaze.rise);
  sprite.setScale(2);
  return sprite;
}

class ActivationDialog : public Screen {
 public:
  explicit ActivationDialog(const OwnTreasure& treasure) : Screen("1magickeyHouse/jihuoxinfabao") {
    bindClose("queDing_btn", "trump popActiveDoneDlg queDing_btn");
    TreasureIcon{ui["FileNode_1"]}.show(treasure);
    showAttributes(ui, treasure);
    ui["content_lbl_1"].setText(treasure.skill(0).text);
  }
};

class BreakThroughDialog : public Screen {
 public:
  // `attributesBefore` has to be counted before the step, because the treasure passed in already
  // has the new growth.
  BreakThroughDialog(const OwnTreasure& treasure, int attributesBefore)
      : Screen("1magickeyHouse/tuPoChengGong") {
    bindClose("queDing_btn", "trump popTuPoOkDlg okBtn");
    // The earlier state is a copy one growth step lower: for a treasure now at growth 5 the left
    // side shows the name and colour of growth 4.
    OwnTreasure before = treasure;
    --before.growth;
    for (int side = 1; const OwnTreasure& shown : {before, treasure}) {
      TreasureIcon{ui.at("icon_pnl", side)}.showBare(shown);
      ui.at("trumpName_lbl_", side++).setText(shown.name()).setColor(treasureColor(shown.colour()));
    }
    showAttributes(ui, treasure);
    if (treasure.attributeCount() > attributesBefore) {
      // Pictures count from 1, so going from 1 attribute to 2 lights number 2. If more than one
      // were gained, the first new one would be marked.
      ui.at("new_img", attributesBefore + 1).setVisible(true);
    }
    showSkills(treasure);
    enter();
  }

 private:
  // From purple upwards the first two skills are shown. Below that the one line holds the newest
  // skill: a count of 2 gives skill(1), and a count of 0 is raised to 1 and gives skill(0). The
  // second line and its label then stay hidden, because its text is empty.
  void showSkills(const OwnTreasure& treasure) {
    const bool two = treasure.colour() >= TreasureRules::Purple;
    const int newest = std::clamp(treasure.skillCountAt(treasure.growth), 1, OwnTreasure::kLines);
    ui["content_lbl_1"].setText(treasure.skill(two ? 0 : newest - 1).text);
    const std::string second = two ? treasure.skill(1).text : "";
    ui["content_lbl_2"].setText(second).setVisible(!second.empty());
    ui["jiNengJiHuo_lbl"]
        .setText(txt(treasure.colour() == TreasureRules::Orange ? "txt_skill_promote"
                                                                : "txt_skill_active"))
        .setVisible(!second.empty());
  }

  // The title falls onto the screen and moves to its place; then the rest is there.
  void enter() {
    const View board = ui["board"].setVisible(false), title = ui["tuPoChengGong_img"];
    const View light(play(ui, kBreakThrough));
    // The place from the layout must be read before the title is moved to the middle, as it is
    // where the title returns to.
    const Vec2 place = title->position();
    title->setPosition(kWorldSize.width / 2, kWorldSize.height / 2);
    title->setScale(2.5f);
    title->runAction(action::sequence(
        {action::scaleTo(0.3, 1), action::moveTo(0.5, place), action::call([board, light] {
           board.setVisible(true);
           hideMask();
           // The light may have finished and gone before the title arrives, 0.8 seconds after the
           // start.
           if (light) light->removeFromParent();
         })}));
  }
};

}  // namespace

TreasureSheets::TreasureSheets() {
  for (const std::string sheet : kSheets) g_addAndRetainPlist(sheet + ".plist");
}

// The change of scene sweeps their pictures away.
TreasureSheets::~TreasureSheets() {
  for (const std::string sheet : kSheets) g_releasePlist(sheet + ".plist");
}

void playUpgradeArm(const View& place) { playAnew(place, getAnimation("fvsj_", 0, 14), 10); }

void playLightAni(const View& place, std::string_view picture) {
  // The motion only fades, so the sprite has no picture until it is given one here.
  playAnew(place, action::fadeOut(1), 0).showPicture(picture);
}

void celebrateActivation(const View& screen, int treasureId) {
  using namespace action;
  // Up for the whole show, about 1.3 seconds: ten shakes of 0.08 and half a second of shrinking.
  showMask();
  const View stage = screen.addLayout("1magickeyHouse/blaze");
  for (const Blaze& blaze : {kGlow, kStripes, kSparks}) play(stage, blaze);
  // The turns of 10, -20 and 10 degrees add up to 0, so ten repeats leave the treasure upright.
  const auto shake = sequence({rotateBy(0.02, 10), rotateBy(0.02, -20), delay(0.02),  //
                               rotateBy(0.02, 10)});
  const auto done = [stage, treasureId] {
    stage->removeFromParent();
    hideMask();
    // The treasure is read again by its id, so the dialog shows its state at this moment.
    popup<ActivationDialog>(OwnTreasure(treasureId));
  };
  Sprite& shaken = playOver(stage,
                            sequence({repeat(shake, 10), call([stage] { play(stage, kBurst); }),
                                      scaleTo(0.5, 0.5f), call(done)}),
                            kShakenZ, 60);
  shaken.showPicture(fill("fb_%d_g.png", treasureId));
  // Grey, because the show begins with the treasure as it looked before it was activated.
  shaken.setGrey(true);
}

void celebrateBreakThrough(int treasureId, int attributesBefore) {
  popup<BreakThroughDialog>(OwnTreasure(treasureId), attributesBefore);
}

}  // namespace plorx
