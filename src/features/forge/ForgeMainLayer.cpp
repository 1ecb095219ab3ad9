/*
 * The forge's hub: four workplaces, each with a button, that lead to the forge's modules. A press
 * checks the lock, plays the workplace's animation behind a mask and enters the module a second
 * later. The hub shows a bar of its own in place of the city's and gives the city's back in
 * onClose(). Guides use the same entries through lead().
 */
#include "features/forge/ForgeMainLayer.h"

#include "features/forge/SynthetiseView.h"
#include "player/Modules.h"
#include "ui/ModulesManager.h"
#include "ui/ScreenTools.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/guide/Guidance.h"

namespace plorx {
namespace {

constexpr double kStirSeconds = 1, kBeforeReport = 0.1;

// The lock and the target are separate: the last entry opens MODULE_ZL_HC but is locked by
// MODULE_ZL_QH.
struct Entry {
  const char *button, *opname, *place, *workplace;
  int lockedBy, opens;
};
constexpr Entry kEntries[] = {
    {"entry_btn_1", "强化", "strengthenDi_img", "1forge/anvil", MODULE_ZL_QH, MODULE_ZL_QH},
    {"entry_btn_2", "祭练", "jiLianDi_img", "1forge/furnace", MODULE_ZL_JL, MODULE_ZL_JL},
    {"entry_btn_3", "分解", "resolveDi_img", "1forge/millstone", MODULE_ZL_FJ, MODULE_ZL_FJ},
    {"entry_btn_3_0", "合成", "heChengDi_img", "1forge/hechengrukou1", MODULE_ZL_QH, MODULE_ZL_HC},
};

}  // namespace

ForgeMainLayer::ForgeMainLayer() : Screen("1forge/1forge") {
  dispatchEvent(kHideMainEvent);
  for (const Entry& entry : kEntries) {
    const View workplace = ui[entry.place].addLayout(entry.workplace).play("idle", true);
    const auto press = [this, &entry, workplace] {
      if (refuseLocked(entry.lockedBy)) return;
      showMask();
      workplace.play("dianji");
      ui.after("enter", kStirSeconds, [this, &entry, workplace] {
        hideMask();
        workplace.play("idle", true);
        enter(entry.opens);
      });
    };
    // Greyed but still bound, so that a press on a locked entry reaches refuseLocked().
    ui[entry.button].setGrey(!isModuleOpen(entry.lockedBy)).bindBTN(entry.opname, press);
    ui[entry.place].bindTouch(entry.opname, press);
  }
  showOwnBar();
  bindBack("close_btn", "关闭", [this] { closeBarSystem(*this); });
  followGuide(ui, [this](int guide) { return lead(guide); }, ui["close_btn"]);
}

// Beside the city's bar, so that it stays above all that the hub opens.
void ForgeMainLayer::showOwnBar() {
  const auto bar = CommonBarLayer::create(CommonBarLayer::STYLE_NORMAL, Bar::Forge);
  bar->setName("forgeCommonBar");
  bar->setHideQuitBtn(false);
  m_bar = bar.get();
  Node* cityBar = ModulesManager::getInstance().getLayerByID(MODULE_COMMON_BAR_MAIN_SCENE);
  if (!cityBar) return addChild(bar);
  m_cityBar = View(*cityBar).setVisible(false);
  // A sibling of the city's bar rather than a child of the hub, at the same depth.
  cityBar->parent()->addChild(bar, cityBar->localZ());
}

void ForgeMainLayer::onClose() {
  // The hub may close during the second before the timer takes the mask away.
  hideMask();
  m_cityBar.setVisible(true);
  // The bar can hang outside this layer, so it has to be closed separately.
  if (m_bar) m_bar.get()->close();
}

void ForgeMainLayer::enter(int module) {
  // Added as a child in its hub form; the registered popup would build the ALONE form.
  if (module == MODULE_ZL_HC) return addChild(make<SynthetiseView>(SynthetiseView::IN_HUB));
  openModule(module, {.parent = this});
}

bool ForgeMainLayer::lead(int guide) {
  const bool strengthens = guide == ForceType_strengthEquip || guide == tipGuideId_jinjie ||
                           guide == tipGuideId_qianghua;
  if (!strengthens && guide != tipGuideId_jilian) return false;
  const Entry& entry = kEntries[strengthens ? 0 : 1];
  pointAt(ui[entry.button], {this, [this, &entry, guide] {
                               // A guided press enters at once, without animation or lock check.
                               // ForceType_strengthEquip is not reported from here; the other
                               // guides are, shortly after entering.
                               enter(entry.opens);
                               if (guide == ForceType_strengthEquip) return;
                               ui.after("report", kBeforeReport, [guide] { reportGuide(guide); });
                             }});
  return true;
}

}  // namespace plorx
