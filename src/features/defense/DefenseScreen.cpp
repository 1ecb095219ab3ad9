/*
 * Loads the common resources and starts the music while a defence scene is being constructed; the
 * bar comes only when the derived scene calls addBar.
 */
#include "features/defense/DefenseScreen.h"

#include "runtime/QKAudioManager.h"
#include "tables/SceneResources.h"
#include "ui/ModulesManager.h"
#include "widgets/bar/CommonBarLayer.h"

namespace plorx {

DefenseScreen::DefenseScreen(std::string_view layout, int module) : SceneScreen(layout, module) {
  constexpr int kMusic = 1004;
  loadResourceForScene(ui_huodong1);
  QKAudioManager::sharedAudioManager().playeMusicByMusicId(kMusic);
}

void DefenseScreen::addBar() {
  CommonBarLayer::addTo(*this, [] { goToCity(); });
}

}  // namespace plorx
