/*
 * Drives the main screen of the mountain climb. load() asks the server for the current state and
 * updateInfo() redraws from it: the counts of the wounded, four ledges around the current stage,
 * and the column with its five boxes. Taps lead to popups or to requests whose answers redraw the
 * screen or load it again. What is shown is read from MountainData at each redraw, and the scene
 * itself keeps only the home positions of the two nodes that it moves.
 */
#include "features/mountain/MountainScene.h"

#include "features/mountain/MountainData.h"
#include "features/mountain/MountainEnemyInfoLayer.h"
#include "features/mountain/MountainPopups.h"
#include "features/mountain/MountainTreateLayer.h"
#include "features/vip/VipData.h"
#include "msgmountain.pb.h"
#include "player/GameRole.h"
#include "runtime/QKAudioManager.h"
#include "tables/ModuleId.h"
#include "tables/SceneResources.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/dialogs/CommonRuleLayer.h"
#include "ui/ModulesManager.h"
#include "ui/QKUI.h"
#include "ui/Tell.h"
#include "ui/WhyNot.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/icons/RoleIcon.h"
#include "widgets/Outdated.h"
#include "widgets/popups/CommonPreview.h"
#include "widgets/Purchase.h"
#include "widgets/Rewards.h"
#include "widgets/team/StandingFigure.h"

namespace plorx {
namespace {

// 15 stages with a box after every third make 5 boxes.
constexpr int kBoxes = MountainStrip::kStages / MountainStrip::kStagesPerBox;

MountainData& mountain() { return MountainData::getInstance(); }

const char* chestPicture(int box) {
  const bool opened = mountain().box(box).state() == MountainData::BOX_OPENED;
  return opened ? "btn_ty_jinxiang2.png" : "btn_ty_jinxiang1.png";
}

// Null when none has any power.
Ref<HeroData> strongestEnemy() {
  // With an empty list max_element returns end(), so that is tested before best is read. Among
  // equal powers the first enemy wins.
  const auto& enemies =
      mountain().getMsgAns().mountain_info().mountain_data().enemy_hp_list().card_list();
  const auto best = std::ranges::max_element(enemies, {}, &MsgCardUnit::fighting);
  return best == enemies.end() || best->fighting() <= 0 ? nullptr : HeroData::create(best->id());
}

}  // namespace

// The home positions are taken here, before anything moves the nodes, since updateInfo() and
// showProgress() add their offsets to them.
MountainScene::MountainScene()
    : SceneScreen("1mountain/mountain", MODULE_PMXS),
      m_stripHome(ui["node_strip"]->position()),
      m_markerHome(ui["image_hero_frame"]->position()) {
  constexpr int kMusic = 1014, kVipForBonuses = 3;
  loadResourceForScene(ui_mountain);
  QKAudioManager::sharedAudioManager().playeMusicByMusicId(kMusic);
  CommonBarLayer::addTo(*this, [] { goToCity(); }, Bar::Mountain);
  const GameRole& role = GameRole::getRole();
  ui["image_hero_frame"].put(RoleIcon::createRoleIcon(role.m_head_id, role.vip)).setScale(0.46f);

  ui["rule_btn"].bindBTN("点击规则弹窗", [] { popup<CommonRuleLayer>(rule_HD3); });
  ui["rest_btn"].bindBTN("点击重置按钮", [this] { askToReset(); });
  ui["addition_btn"].bindBTN("点击加成按钮", [] {
    // The VIP level is tested before the position, so below VIP 3 this message is the one shown,
    // even at the top.
    if (GameRole::getRole().vip < kVipForBonuses) return tell("txt_vip3dadaokaiqi");
    if (mountain().isAtTop()) return tell("txt_is_final");
    popup<MountainBonusLayer>();
  });
  ui["button_clean"].bindBTN("点击扫荡按钮", [this] { askToSweep(); });
  ui["shop_btn"].bindBTN("点击商店按钮", [] { openModule(MODULE_PMXS_PMSD); });
  ui["hospital_btn"].bindBTN("点击医馆按钮", [this] { openHospital(MountainData::TREAT_FREE); });
  for (int box = 1; box <= kBoxes; ++box) {
    const View chest = ui.at("image_box_", box);
    // Each box is labelled with the last of its three stages: box 1 with stage 3, box 5 with stage
    // 15.
    const std::string stage = MountainData::stageName(box * MountainStrip::kStagesPerBox);
    chest["label"].setText(fill(txt("txt_dijiguan_fmt"), stage));
    chest.bindTouch("点击奖品", [this, box] { tapBox(box); });
    chest.bindHold([chest] { chest["chest"]->setScale(0.83f); },
                   [chest] { chest["chest"]->setScale(1); });
  }
  on(kVipLevelEvent, [this] { load(); });  // a higher VIP has more resets
  ui.after("load", 0, [this] { askDaily([this] { load(); }); });
}

void MountainScene::load() {
  mountain().mountainReqOpt(MountainData::GET_INFO, toShow([this] { updateInfo(); }));
}

// --- what is shown ---

void MountainScene::updateInfo() {
  constexpr float kLowered = 100;
  ui["node_detail"].setVisible(true);
  ui["rest_txt"].setText(mountain().getMsgAns().num());
  showWounded();
  const MountainStrip strip(mountain().getCurrentLevelID());
  // The offset is taken from the home position, not the present one, so repeated updates do not
  // add up. At stage 4 the ledges are 3 to 6 and the strip hangs 100 lower; at stage 5 they are 5
  // to 8 and it is back at home.
  ui["node_strip"]->setPosition(m_stripHome - Vec2{0, strip.lowered ? kLowered : 0});
  int slot = 0;
  for (const MountainStrip::Ledge& ledge : strip.ledges) {
    showLedge(ui.at("image_section_", ++slot), ledge);
  }
  // Only the strip that starts at 13 reaches stage 16, so the summit shows from stage 13 on.
  ui["image_summit"].setVisible(strip.ledges.back().state == MountainStrip::BEYOND_THE_TOP);
  showProgress();
}

void MountainScene::showWounded() {
  const MsgMountainInfo& info = mountain().getMsgAns().mountain_info();
  ui["injured_txt"].setText(info.aid_hp_list_size());
  ui["danger_txt"].setText(info.treat_hp_list_size());
}

void MountainScene::showLedge(const View& slot, MountainStrip::Ledge ledge) {
  // A current stage of 0 gives the ledges -1 to 2, and the two below stage 1 stay hidden.
  const bool shown = ledge.stage > 0 && ledge.state != MountainStrip::BEYOND_THE_TOP;
  if (!slot.setVisible(shown)->visible()) return;
  const bool current = ledge.state == MountainStrip::CURRENT;
  const bool locked = ledge.state == MountainStrip::LOCKED;
  slot["label_name"].setText(fill(txt("txt_pmxs_djg"), MountainData::stageName(ledge.stage)));
  slot["image_plate"].setPicture(locked ? "img_zj_diban_geay.png" : "img_zj_diban.png");
  slot["image_finish"].setVisible(ledge.state == MountainStrip::FINISHED);
  slot["node_locked"].setVisible(locked);
  slot["button_mask"].setVisible(current).bindTouch("点击关卡", [this] { tapStage(); });

  // A slot can show another stage after an update, so what stood on it is cleared before the
  // current ledge gets its effect and enemy.
  slot["node_stand"].clear();
  slot["node_figure"].clear();
  if (current) {
    slot["node_stand"].put(
        QKUI::createEffectPathWithEvent("1mountain/effect_stand", {0, 17}, true));
    if (const Ref<HeroData> enemy = strongestEnemy()) {
      slot["node_figure"].put(make<StandingFigure>(enemy));
    }
  }

  // A box that can be opened shines on the column instead.
  const int box = ledge.box();
  slot["image_frame"].setVisible(box > 0 && mountain().box(box).state() != MountainData::BOX_READY);
  slot["button_box"].setPicture(chestPicture(box)).bindBTN("点击奖品", [this, box] {
    tapBox(box);
  });
}

void MountainScene::showProgress() {
  for (int box = 1; box <= kBoxes; ++box) {
    const View chest = ui.at("image_box_", box);
    const int state = mountain().box(box).state();
    chest["chest"].setPicture(chestPicture(box));
    chest["light"].showEffect("qx_baoxiang", state == MountainData::BOX_READY);
    chest["red_point"].setVisible(state == MountainData::BOX_READY);
  }

  // The marker steps aside for a box.
  constexpr float kAside = 8;
  // The clamp keeps the bar and the marker within the column: stage 1 gives 0 of 15, and 16, when
  // all are won, gives 15 of 15.
  const int stage = std::clamp(mountain().getCurrentLevelID(), 1, MountainStrip::kStages + 1);
  const View column = ui["bar_climbed"].setProgress(stage - 1, MountainStrip::kStages);
  const float step = column->contentSize().width / MountainStrip::kStages;  // it is turned upright
  const bool atBox = stage % MountainStrip::kStagesPerBox == 0;
  // Measured from the marker's home: at stage 6 on a column 600 long, a step is 40, so the marker
  // stands 200 up and, as 6 is a box stage, 8 to the left.
  ui["image_hero_frame"]->setPosition(
      m_markerHome + Vec2{atBox ? -kAside : 0, step * static_cast<float>(stage - 1)});
}

// --- taps ---

void MountainScene::tapStage() {
  const Ref<HeroData>& protagonist = HeroData::protagonist();
  // A fallen protagonist is dealt with first: the tap offers the paid tab of the hospital, and the
  // enemy popup is not reached while he is down.
  if (protagonist && mountain().isFallen(protagonist->getObjectId())) {
    return CommonDialogRichText::addCommonDialogRich(
        {{plainWords(txt("txt_shoushangjijiuornot"))}},
        {this, [this] { openHospital(MountainData::TREAT_PAID); }});
  }
  if (mountain().isAtTop()) return tell("txt_is_final");
  popup<MountainEnemyInfoLayer>(Callback<>{this, [this] { load(); }});
}

void MountainScene::tapBox(int box) {
  const MsgMountainAward& award = mountain().box(box);
  if (award.state() == MountainData::BOX_OPENED) {
    return tell("txt_reward_state_ylq");
  }
  if (award.state() == MountainData::BOX_READY) {
    // The box is looked up again in here, since the answer may have replaced the data that award
    // refers to.
    const auto opened = [this, box] {
      showAward(awardsOf(mountain().box(box).item_list()));
      showProgress();
    };
    return mountain().openBox(award.id(), onAnswer(opened, outdated([this] { load(); })));
  }
  // Neither opened nor ready: the tap only previews what the box holds.
  std::vector<CommonPreview::Entry> items;
  for (const MsgItemUnit& item : award.item_list())
    items.push_back({item.item_id(), item.item_num()});
  popup<CommonPreview>(items);
}

void MountainScene::askToReset() {
  if (refuseFor(mountain().whyNotReset())) return;
  const auto reset = [this] {
    const auto done = [this] {
      tell("txt_reset_success");
      updateInfo();
    };
    mountain().mountainReqOpt(MountainData::RESET, onAnswer(done, outdated([this] { load(); })));
  };
  CommonDialogRichText::addCommonDialogRich({{plainWords(txt("txt_reset_ornot"))}}, {this, reset});
}

void MountainScene::askToSweep() {
  if (refuseFor(mountain().whyNotSweep())) return;
  const auto swept = [this] {
    // The awards are read before load() sends the next request, whose answer goes through the same
    // MountainData.
    popup<MountainCleanDrop>(awardsOf(mountain().getMsgAns().award_list()));
    updateInfo();
    load();  // a sweep's answer does not tell who waits on the new stage
  };
  const std::string reach =
      fill(txt("txt_zuigaojilu_fmt"), mountain().getMsgAns().max_id(), mountain().sweepGoal());
  CommonDialogRichText::addCommonDialogRich(
      {{plainWords(reach)}, {plainWords(txt("txt_saodangornot"))}},
      {this, [this, swept] {
         mountain().mountainReqOpt(MountainData::CLEAN,
                                   onAnswer(swept, outdated([this] { load(); })));
       }});
}

void MountainScene::openHospital(int tab) {
  // The callback redraws just the two counters; the hospital runs it about once a second through
  // showSlots().
  popup<MountainTreateLayer>(static_cast<MountainData::Treatment>(tab),
                             Callback<>{this, [this] { showWounded(); }});
}

}  // namespace plorx
