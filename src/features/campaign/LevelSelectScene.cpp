/*
 * Holds one campaign page at a time and switches between them. Pages ask for a change through the
 * callbacks that makePage() gives them, and show() puts the new page in place only if one could be
 * made, so m_type names the page on screen. Which map opens depends on the shared plot type and
 * current stage, so showMapOf() and back() set these before they call show().
 */
#include "features/campaign/LevelSelectScene.h"

#include "engine/controls/Button.h"
#include "features/campaign/Campaign.h"
#include "features/campaign/LevelDetailsLayer.h"
#include "features/campaign/LevelSelectLayer.h"
#include "features/campaign/PrizeLayers.h"
#include "features/fairyau/Fairyau.h"
#include "player/guide/GuideManager.h"
#include "player/LevelDataManager.h"
#include "runtime/QKAudioManager.h"
#include "tables/GameData.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"
#include "widgets/bar/CommonBarLayer.h"

namespace plorx {
namespace {

constexpr int kMusic = 1010;

}  // namespace

LevelSelectScene::LevelSelectScene(int type) : SceneScreen("1level/scene", MODULE_QXZL_PT) {
  const Ref<CommonBarLayer> bar = CommonBarLayer::create();
  bar->setQuitBtnCallback([this] { back(); });
  addChild(bar, MODULE_ZORDER_FUNCTION_LAYER);
  m_bar = View(*bar);
  m_back = View(bar->getQuitButton());
  bindBack([this] { back(); });
  // Before the map, which turns to the story when no elite stage is open.
  if (type == TYPE_LEVEL_DETAIL) openDetail();
  // TYPE_LEVEL_DETAIL has no page of its own and gets the map, which then lies beneath the
  // details. The second call covers a type whose page could not be made.
  if (!show(type)) show(TYPE_LEVEL_SELECT);
  QKAudioManager::sharedAudioManager().playeMusicByMusicId(kMusic);
}

bool LevelSelectScene::show(int type) {
  Ref<Node> page = makePage(type);
  if (!page) return false;
  if (m_page) m_page->removeFromParent();
  // This may release the very page whose callback called show(), so such a caller must not use its
  // members after a true result.
  m_page = std::move(page);
  m_type = type;
  m_bar.setVisible(type != TYPE_LEVEL_FAIRYAU);
  addChild(m_page, MODULE_ZORDER_NORMAL_LAYER);
  return true;
}

Ref<Node> LevelSelectScene::makePage(int type) {
  LevelDataManager& stages = LevelDataManager::getInstance();
  switch (type) {
    case TYPE_LEVEL_PIXIU:
      return make<PrizeListLayer>(plot_money, m_back);
    case TYPE_LEVEL_BOX:
      return make<PrizeListLayer>(plot_box, m_back);
    case TYPE_LEVEL_FAIRYAU:
      stages.setPlotType(plot_fairyau);
      return createDungeonHub({.back = {this, [this] { back(); }},
                               .story = {this, [this] { showMapOf(plot_normal); }},
                               .elite = {this, [this] { showMapOf(plot_elite); }}});
    default:
      // A remembered elite map is used only once an elite stage has been opened. Any other plot
      // type ends up on the story map.
      const bool elite =
          stages.getPlotType() == plot_elite && stages.getMaxOpenedLevel(plot_elite) > 0;
      return make<LevelSelectLayer>(elite ? plot_elite : plot_normal, m_back,
                                    [this](int page) { return show(page); });
  }
}

void LevelSelectScene::openDetail() {
  const bool elite = LevelDataManager::getInstance().getPlotType() == plot_elite;
  const CampaignStage stage{elite ? plot_elite : plot_normal, GameData::getInstance().curlevelId};
  if (stage.isOpen()) return addChild(make<LevelDetailsLayer>(stage), MODULE_ZORDER_POP_LAYER);
  // This runs inside the constructor, before a page is up, so the notice waits until the scene
  // stands.
  ui.after("locked", 0, [] { tell("txt_wei_jiesuo_tip"); });
}

void LevelSelectScene::showMapOf(int kind) {
  const int highest = CampaignStage::highest(kind).id;
  const int lead = GuideManager::getInstance().getLevelId(highest);
  // Without a stage named by the guide the id is not above zero, and the highest stage is taken.
  CampaignStage{kind, lead > 0 ? lead : highest}.makeCurrent();
  show(TYPE_LEVEL_SELECT);
}

void LevelSelectScene::back() {
  if (m_type == TYPE_LEVEL_PIXIU || m_type == TYPE_LEVEL_BOX) {
    CampaignStage::lastOnMap().makeCurrent();  // a prize fight has taken its place
    return void(show(TYPE_LEVEL_SELECT));
  }
  // From the guild's page the way back is the guild itself. If that does not open, the player goes
  // to the city, as from the map.
  if (m_type == TYPE_LEVEL_FAIRYAU && openModule(MODULE_XM)) return;
  goToCity();
}

}  // namespace plorx
