/*
 * Shows the list of difficulties and puts a board in its place when the list reports one as
 * prepared. The list is hidden, not destroyed, while a board is open. When the board reports that
 * it is left, it is closed, and the list returns to its difficulty and asks for fresh data.
 */
#include "features/explore/ExploreScene.h"

#include "features/explore/board/ExploreLayer.h"
#include "features/explore/ExploreSelectLayer.h"
#include "features/income/ConvertData.h"
#include "player/SdkManager.h"
#include "runtime/QKAudioManager.h"
#include "tables/ModuleId.h"
#include "tables/SceneResources.h"
#include "widgets/popups/TeamLayer.h"

namespace plorx {
namespace {

constexpr int kMusic = 1006;
constexpr double kLevelCheckSeconds = 3;

}  // namespace

ExploreScene::ExploreScene() : Scene(MODULE_TS) {
  SdkManager::getInstance().analytics_retention("dice");
  loadResourceForScene(ui_explore);
  m_list = make<ExploreSelectLayer>(
      Callback<int>{this, [this](int difficulty) { addExploreLayer(difficulty); }});
  addChild(m_list);
}

ExploreScene::~ExploreScene() = default;

void ExploreScene::onEnter() {
  Scene::onEnter();
  QKAudioManager::sharedAudioManager().playeMusicByMusicId(kMusic);
  schedule("level", [](double) { showLevelUp(); }, kLevelCheckSeconds);
}

void ExploreScene::addExploreLayer(int difficulty, bool fightReward) {
  // A board that is still open is closed first, so two never lie on top of each other.
  if (m_board) m_board->close();
  m_board =
      make<ExploreLayer>(difficulty, fightReward,
                         Callback<bool>{this, [this](bool finished) { leaveBoard(finished); }});
  addChild(m_board);
  m_list->setVisible(false);
}

void ExploreScene::leaveBoard(bool finished) {
  if (!m_board) return;
  const int difficulty = m_board->getDiffcult();
  // The member is emptied before close runs, so a second call finds null and returns above. The
  // difficulty has to be read before this.
  std::exchange(m_board, nullptr)->close();
  m_list->setVisible(true);
  m_list->comeBack(difficulty);
  // An event that was broken off has cost its move power, too.
  ConvertData::getInstance().reqIncome(ConvertData::GET_INFO);
  if (finished) m_list->scheduleQuite();
}

}  // namespace plorx
