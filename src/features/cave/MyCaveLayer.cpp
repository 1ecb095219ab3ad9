/*
 * Shows the cave of the shown slot and lets the player take its yield or give it up.
 * updateMyCaveLayer draws all that depends on the slot and starts a clock, which calls showOutput
 * each second. Both ways of taking the yield go through collect, then finish, which plays a short
 * flash, shows the award and lastly calls back to ask for the new state.
 */
#include "features/cave/MyCaveLayer.h"

#include "engine/nodes/ShaderSprite.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "features/cave/CaveKinds.h"
#include "msgcave.pb.h"
#include "ui/dialogs/CommonDialogLayer.h"
#include "ui/QKTool.h"
#include "ui/QKUI.h"
#include "widgets/Outdated.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

constexpr int kEntryFrames = 25, kIdleFrames = 18, kFinishFrames = 11;

}  // namespace

MyCaveLayer::MyCaveLayer(Callback<> collected)
    : Screen("1cave/myCave"), m_collected(std::move(collected)) {
  ui["lingqu_btn"].bindBTN("收取资源", [this] { collect(CaveData::COLLECT_CAVE_RESOURCE); });
  updateMyCaveLayer();
}

void MyCaveLayer::updateMyCaveLayer() {
  // Call this only while the shown slot exists and holds a cave, as updateCaveLayer does: the
  // pointer is dereferenced at once.
  const MsgCaveUnit& slot = *m_caves.shownSlot();
  const CaveKind& looks = CaveKind::ofCave(slot.id());
  const int kind = looks.kind;
  ui["bg_pos"].setPicture(looks.backdrop);
  ui["number_lbl"].setText(txt(looks.title));
  ui["speednum_lbl"].setText(
      fill(txt("txt_zhiman_lingli_speed_time"), CaveData::outputOf(slot).perMinute));
  for (const char* icon : {"Image_5", "Image_5_0", "ready_img"}) {
    ui[icon].setPicture(looks.resourceIcon);
  }

  // The layer is reused when the player turns to another slot, so the heaps of all kinds are
  // cleared and just the one that fits is shown.
  for (int each = CaveData::SPIRIT_POWER; each <= CaveData::WORLD_EARTH; ++each) {
    ui[fill("ziyuan%d_img", each)].setVisible(each == kind).clear();
  }
  const View heap = ui[fill("ziyuan%d_img", kind)];
  const auto idle = [heap, kind](int) {
    heap.put(QKUI::createForeverEffect(fill("cave_daiji%d", kind), 0, kIdleFrames));
  };
  // The entry effect plays once, and its play_end event puts the endless idle effect on the same
  // heap.
  heap.put(QKUI::createEffectWithEvent(fill("cave_ruchang%d", kind), 0, kEntryFrames, false,
                                       {{"play_end", idle}}));

  showOutput();
  // A clock from the slot shown before is stopped first. A cave with no time left is drawn once
  // and needs none.
  ui.stop("clock");
  if (CaveData::timeLeft(slot) > 0) ui.every("clock", 1, [this] { showOutput(); });
}

int64_t MyCaveLayer::showOutput() {
  const MsgCaveUnit* slot = m_caves.shownSlot();
  // A cave that was given up stays as it was until the screen is drawn anew.
  if (!slot || slot->id() <= 0) return 0;
  const CaveData::Output output = CaveData::outputOf(*slot);
  const auto gained = static_cast<double>(output.gained), total = static_cast<double>(output.total);
  ui["profit_lbl"].setText(isMoreThanTenThousand(gained) + "/" + isMoreThanTenThousand(total));
  ui["profit_bar"].setProgress(gained, total);
  ui["timenum_lbl"].setText(QKTool::sToTMS(static_cast<double>(CaveData::timeLeft(*slot)), true));
  ui["Image_1"].setVisible(output.gained > 0);
  return output.gained;
}

void MyCaveLayer::clearCaveAndCollectResource() {
  const auto clear = [this] { collect(CaveData::CLEAR_CAVE_COLLECT_RESOURCE); };
  // This call refreshes the numbers and also gives the gain as it is now, so the question is
  // skipped when nothing would be taken.
  if (showOutput() == 0) return clear();
  CommonDialogLayer::ask(txt("txt_cave_change"), {this, clear});
}

void MyCaveLayer::collect(CaveData::Opt opt) {
  const MsgCaveUnit* slot = m_caves.shownSlot();
  // While the flash of an earlier collection still plays, the slot looks full although its yield
  // has been given, so a second tap does nothing.
  if (!slot || slot->id() <= 0 || m_finishing) return;
  // The kind is remembered before the request, since the slot may hold no cave by the time the
  // answer has come.
  m_caves.collect(opt, onAnswer([this, kind = CaveData::kindOf(slot->id())] { finish(kind); },
                                outdated([this] { m_collected(); })));
}

void MyCaveLayer::finish(CaveData::Kind kind) {
  constexpr double kFade = 0.25;
  constexpr float kSilverHue = 240;
  constexpr const char* kFlash = "dtfd_dingdianji.png";
  const Ref<Sprite> flash = kind == CaveData::SILVER
                                ? ShaderSprite::createShaderSpriteFromFrame(kFlash, kSilverHue)
                                : Sprite::create(kFlash);
  ui["effct_ding_pos"].put(flash).setOpacity(0);
  // Fading in and out takes 0.25 seconds each; the award below waits for 2 * 0.25 = 0.5 seconds,
  // until the flash is over.
  flash->runAction(
      action::sequence({action::fadeIn(kFade), action::fadeOut(kFade), action::removeSelf()}));
  ui["effct_pos"].put(
      QKUI::createOneTimesEffect("main_scene_linli_effect_2", 0, kFinishFrames, true));
  // On the scene: the player may turn to an empty slot meanwhile, which takes this layer away.
  Director::get().runningScene()->runAction(
      action::sequence({action::delay(2 * kFade),
                        action::call([items = awardsOf(m_caves.getMsgAns().item_list()),
                                      collected = m_collected, ticket = m_finishing.begin()] {
                          // Items and callback are copies taken when the flash began, so this
                          // still works after the layer has been removed.
                          showAward(items);
                          collected();
                        })}));
}

}  // namespace plorx
