/*
 * Shows the wounded and heals them, in a free slot or for a price. A tap on a patient goes through
 * treat(), whose answer starts a chain of effects: showHealing() works out the new health,
 * fillBar() moves the bar there, and at its end the lists are drawn anew from MountainData.
 * Between these steps the patient travels as a copy, so the animation starts from the health that
 * the tapped cell showed. A timer redraws the slots each second to count the cooling down.
 */
#include "features/mountain/MountainTreateLayer.h"

#include "msgmountain.pb.h"
#include "player/CardDataManager.h"
#include "player/GameRole.h"
#include "player/ItemTypes.h"
#include "records/HeroData.h"
#include "runtime/Bounded.h"
#include "tables/ModuleId.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/Grid.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/Outdated.h"
#include "widgets/Price.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

constexpr float kHeadScale = 0.9f;

MountainData& mountain() { return MountainData::getInstance(); }
const MsgMountainInfo& info() { return mountain().getMsgAns().mountain_info(); }

HeadIcon& putPatient(const View& place, int card, int stage) {
  HeadIcon& head = place.put(HeadIcon::createCardWithId(card, HeadIcon::frameOfStage(stage)));
  head.setScale(kHeadScale);
  return head;
}

// Plays a layout once in the place; `peak` runs at its event of that name.
void flash(const View& place, std::string_view layout, View::Call peak) {
  // The layout needs both events: without "peak" the call never runs, and without "end" the effect
  // stays in the place.
  const View effect = place.addLayout(layout);
  effect.play("flash").onFrameEvent("peak", std::move(peak));
  effect.onFrameEvent("end", [effect] { effect->removeFromParent(); });
}

}  // namespace

MountainTreateLayer::MountainTreateLayer(MountainData::Treatment tab, Callback<> changed)
    : Screen("1mountain/zhiliao"), m_tab(tab), m_changed(std::move(changed)) {
  bindClose("button_close", "关闭");
  // A tab's position is cast straight to a Treatment, so the order of the buttons must follow the
  // enum's values.
  ui.bindTabs({"button_change_1", "button_change_2"}, tab, "医馆", [this](int position) {
    showTab(static_cast<MountainData::Treatment>(position));
    return true;
  });
  for (int slot = 1; slot <= MountainData::kTreatSlots; ++slot) {
    ui.at("node_treat_", slot).bindTouch("解锁治疗位", [this, slot] { askToUnlock(slot); });
  }
  showTab(tab);
  showSlots();
  ui.every("cooling", 1, [this] { showSlots(); });
}

void MountainTreateLayer::showTab(MountainData::Treatment tab) {
  // Set before the redraw, since showPatients() picks its lists by it.
  m_tab = tab;
  ui["node_treat"].setVisible(tab == MountainData::TREAT_FREE);
  ui["node_emergency"].setVisible(tab == MountainData::TREAT_PAID);
  showPatients();
}

void MountainTreateLayer::showPatients() {
  constexpr int kColumns = 7;
  std::vector<Patient> patients;
  const auto admit = [&patients](const auto& units) {
    for (const MsgMountainUnit& unit : units) {
      // A unit whose card the player does not own is left out; the rest get their stage from the
      // owned card.
      const HeroData* owned = CardDataManager::sharedManager().getKaPaiById(unit.id());
      if (owned) patients.push_back({unit.id(), owned->XianJie, unit.afterhp(), unit.hp()});
    }
  };
  // The paid tab shows both lists, the free tab only the second: with 2 in treat_hp_list and 3 in
  // aid_hp_list, all owned, that is 5 patients against 3.
  if (m_tab == MountainData::TREAT_PAID) admit(info().treat_hp_list());
  admit(info().aid_hp_list());

  showPrice(ui["label_cost"], ITEM_TYPE_GOLD_VALUE, info().gold());
  ui["label_empty"].setVisible(patients.empty());
  fillGrid(ui["lv_hero_treat"], ui["node_item"], kColumns, static_cast<int>(patients.size()),
           [&](const View& cell, int index) {
             const Patient patient = patients[static_cast<size_t>(index)];
             HeadIcon& head = putPatient(cell["node_hero_place"], patient.card, patient.stage);
             if (patient.health <= 0) head.setIconGray();
             cell["loadbar"].setProgress(patient.health, patient.fullHealth);
             cell.bindTouch("治疗卡牌", [this, cell, patient] { treat(cell, patient); });
           });
}

void MountainTreateLayer::showSlots() {
  constexpr int kMinute = 60;
  // Runs on each tick of the timer too, so the owner's callback should stay light.
  m_changed();
  for (int slot = 1; slot <= MountainData::kTreatSlots; ++slot) {
    // Slots count from 1 and the server's list from 0. A slot beyond the list is drawn locked and
    // takes no tap.
    const bool known = slot <= info().treat_time_size();
    const bool open = known && info().treat_time(slot - 1).state() != 0;
    const int seconds = open ? mountain().treatSeconds(slot) : 0;
    const View place = ui.at("node_treat_", slot).setTouchable(known && !open);
    place["image_lock"].setVisible(!open);
    place["image_status"].setPicture(seconds > 0 ? "img_pmxs_zzlq.png" : "img_pmxs_mfzl.png");
    place["image_status"].setVisible(open);
    place["label_free"].setVisible(open && seconds == 0);
    place["node_status_1"].setVisible(seconds > 0);
    // Minutes are rounded up: 61 seconds give 120 / 60 = 2, and 1 second gives 60 / 60 = 1, so a
    // slot still cooling does not show 0.
    place["label_time"].setText(std::to_string(boundedSum(seconds, kMinute - 1) / kMinute) +
                                txt("txt_ExploreLayer_fz"));
    place["node_status_2"].setVisible(known && !open);
  }
}

void MountainTreateLayer::askToUnlock(int slot) {
  const auto unlocked = [this, slot] {
    flash(ui.at("node_treat_", slot)["node_effect"], "1mountain/effect_unlock",
          [this] { showSlots(); });
  };
  CommonDialogRichText::addCommonDialogRich(
      {{plainWords(txt("txt_unlock_free_treate"))}},
      {this, [this, slot, unlocked] {
         mountain().unlockSlot(slot, onAnswer(unlocked, outdated([this] { askAgain(); })));
       }});
}

// An emergency is paid without a question.
void MountainTreateLayer::treat(const View& cell, const Patient& patient) {
  const bool free = m_tab == MountainData::TREAT_FREE;
  // Slot 0 stands for none: it goes with a paid treatment, and for a free one it means that there
  // is no slot to use.
  const int slot = free ? mountain().freeTreatSlot() : 0;
  if (free && slot == 0) return tell("txt_wukeyongkacaoa");
  if (!free && mountain().isAtTop()) return tell("txt_is_final");
  if (!free && GameRole::getRole().xianyu < info().gold()) {
    return CommonDialogRichText::addCommonDialogRich({{plainWords(txt("txt_xianyubuzuqwcz"))}},
                                                     [] { openModule(MODULE_CC); });
  }
  mountain().treat(m_tab, patient.card, slot,
                   onAnswer([this, cell, patient, slot] { showHealing(cell, patient, slot); },
                            outdated([this] { askAgain(); })));
}

void MountainTreateLayer::askAgain() {
  mountain().mountainReqOpt(MountainData::GET_INFO, toShow([this] {
                              showPatients();
                              showSlots();
                            }));
}

// Only for the eye: the lists that follow are the server's.
void MountainTreateLayer::showHealing(const View& cell, const Patient& patient, int slot) {
  constexpr int kFreePercent = 30;
  constexpr double kInSlotSeconds = 1;
  m_changed();
  if (!cell) return showPatients();  // the tab has changed meanwhile
  // A paid treatment fills the bar, so the goal stays at full health unless a slot is given.
  int goal = patient.fullHealth;
  if (slot > 0) {
    // 64 bits, as 100,000,000 * 30 would overflow an int. With 1000 full health the gain is 300:
    // 150 rises to 450, and 800 stops at 1000.
    const auto gain = static_cast<int>(int64_t{patient.fullHealth} * kFreePercent / 100);
    goal = std::min(boundedSum(patient.health, gain), patient.fullHealth);
    const View bed = ui.at("node_treat_", slot)["node_effect"];
    putPatient(bed, patient.card, 1);
    flash(bed, "1mountain/effect_unlock", [] {});
    bed.after("leave", kInSlotSeconds, [bed] { bed.clear(); });
  }
  // The mask comes off only at the end of fillBar(), which starts at this effect's peak.
  ui["node_mask"].setVisible(true);
  flash(cell["node_light"], "1mountain/effect_treat",
        [this, cell, patient, goal] { fillBar(cell, patient, goal); });
}

void MountainTreateLayer::fillBar(const View& cell, const Patient& patient, int goal) {
  constexpr double kSeconds = 0.25;
  // A new head replaces the grey one of a patient who had no health left.
  putPatient(cell["node_hero_place"], patient.card, patient.stage);
  const auto rise = [bar = cell["loadbar"], patient, goal](Node&, float done) {
    bar.setProgress(std::lerp<double>(patient.health, goal, done), patient.fullHealth);
  };
  const auto finish = [this] {
    showPatients();
    showSlots();
    ui["node_mask"].setVisible(false);
  };
  ui->runAction(action::sequence({action::custom(kSeconds, rise), action::call(finish)}));
}

}  // namespace plorx
