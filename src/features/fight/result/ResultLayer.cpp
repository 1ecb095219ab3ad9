/*
 * Carries the shared work of the result pages: the sound, the light, the statistics, the way back
 * and the arena replay. The constructor stops the battle's music and leaves the fanfare to the
 * next frame; onExit() stops it by the handle kept in m_fanfare. The derived constructors call the
 * bind methods with the names used in their own layouts.
 */
#include "features/fight/result/ResultLayer.h"

#include "battle/driver/FightLogicManager.h"
#include "engine/scene/Scheduler.h"
#include "features/arena/FightRecordData.h"
#include "features/fight/Fight.h"
#include "features/fight/FightLeaving.h"
#include "features/fight/result/DataStatistics.h"
#include "features/plunder/ReaveScriptData.h"
#include "msgreave.pb.h"
#include "names/audio_sys.h"
#include "runtime/ErrorCodes.h"
#include "runtime/QKAudioManager.h"
#include "tables/columns/System.h"
#include "ui/LoadingBaseScene.h"
#include "ui/Scenes.h"
#include "widgets/guide/Guidance.h"
#include "widgets/Screen.h"

namespace plorx {

ResultLayer::ResultLayer(std::string_view layout, FightLogicManager& battle, bool victory)
    : Window(layout), m_battle(&battle), m_victory(victory) {
  QKAudioManager::sharedAudioManager().stopMusic();  // the next scene brings its own
  // A sound of several seconds takes as long to decode as the page to build: each has a frame.
  nexttick(*this, [this] {
    m_fanfare =
        QKAudioManager::sharedAudioManager().playeEffect(m_victory ? res::win_mp3 : res::lose_mp3);
  });

  const GuideManager& guides = GuideManager::getInstance();
  const int guide = guides.getCurrentGuideId();
  // A defeat reports nothing, so the guide's step stays open for another try.
  if (victory && guides.getGuideConfigBool(guide, guideItem_endFightFinished)) reportGuide(guide);
}

ResultLayer::~ResultLayer() = default;

// The next scene's music has another beat.
void ResultLayer::onExit() { QKAudioManager::sharedAudioManager().stopEffect(m_fanfare); }

void ResultLayer::showLight(std::string_view place) const {
  ui[place]
      .addLayout(m_victory ? "1settle/node_light_effect" : "1settle/node_light_effect_fail")
      .play("loop", true);
}

void ResultLayer::bindStatistics(std::string_view image) {
  // Made on each tap from the teams as they then stand, and placed above the page.
  ui[image].bindTouch(m_victory ? "胜利数据统计" : "失败数据统计",
                      [this] { addChild(make<DataStatistics>(m_battle->getTeamManager()), 2); });
}

void ResultLayer::bindReturn(std::string_view button, std::string opname, const View& beside) {
  const View back = ui[button];
  // If tellNews() has opened something, this tap does not leave the page.
  bindBack(button, std::move(opname), [this] {
    if (!tellNews()) returnCB();
  });
  if (beside->visible()) return;
  // Only x changes: 300 beside a hidden button at 500 becomes 400.
  back->setPosition((back->position().x + beside->position().x) / 2, back->position().y);
}

void ResultLayer::showPlunderScore() const {
  // The score is shown for this fight type alone; elsewhere the widgets stay as the layout has
  // them.
  if (m_battle->levelType != fight_type_fabao) return;
  const int score = ReaveScriptData::getInstance().parts().battle_score();
  ui["Text_jifen"].setText("+" + std::to_string(score)).setVisible(true);
  ui["jifen"].setVisible(true);
}

void ResultLayer::watchAgain() const {
  // Changes the scene if a recording is held, and otherwise reports false without doing anything.
  const auto play = [] {
    const bool held = FightRecordData::getInstance().getDefaultData() != nullptr;
    if (held) g_gotoScene(make<LoadingMidScene>(menuGetVideo));
    return held;
  };
  if (play()) return;
  // Fetches the recording and tries once more when the answer comes. If there is still none, the
  // player gets an error message instead of another request.
  FightRecordData::getInstance().reqRecord(onAnswer(*this, [play] {
    if (!play()) CCMessageBoxForErrno(errorcodes::ERROR_FIND_MSG_NULL);
  }));
}

}  // namespace plorx
