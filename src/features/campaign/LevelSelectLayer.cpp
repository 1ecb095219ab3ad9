/*
 * Shows a chapter's map and moves between chapters, kinds and pages. Arrows, tabs and tutorial
 * steps that change the map meet in showStage(), which rebuilds the land only for another chapter
 * or kind, records m_kind and m_chapter, and ends in refresh(). refresh() redraws from the
 * player's data and can be called at any time after that. Star boxes are looked up afresh through
 * box() whenever they are drawn or tapped. Pages other than the two maps are left to the
 * m_showPage callback.
 */
#include "features/campaign/LevelSelectLayer.h"

#include <algorithm>

#include "features/campaign/Campaign.h"
#include "features/campaign/LevelDetailsLayer.h"
#include "features/chat/Chat.h"
#include "features/fairyau/Fairyau.h"
#include "msginstance.pb.h"
#include "player/GameRole.h"
#include "player/InstanceData.h"
#include "player/LevelDataManager.h"
#include "player/Modules.h"
#include "tables/columns/Stages.h"
#include "tables/GameData.h"
#include "ui/Tell.h"
#include "widgets/guide/Guidance.h"
#include "widgets/popups/CommonPreview.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

constexpr int kBoxes = 3, kFirstChapter = 1;
// In the order of the Tab enum, whose values count from 1: kStory = 1 is "tab_story". A change to
// one needs the same change to the other.
const std::vector<std::string> kTabs{"tab_story", "tab_elite", "tab_money", "tab_chest",
                                     "tab_guild"};

// Chapter 3 begins at 3 * kIdsOfChapter + 1. Whether that chapter exists is not checked here; see
// hasChapter().
CampaignStage firstOf(int kind, int chapter) { return {kind, chapter * kIdsOfChapter + 1}; }

bool hasChapter(int kind, int chapter) {
  // refresh() asks for both neighbours, so chapter 0 and the one after the last do arrive here and
  // must give false.
  return chapter >= kFirstChapter &&
         GameData::getInstance().getChapterConfigMap(kind).contains(chapter);
}

// The stage to fight next, in its own chapter; of any other one, the first.
CampaignStage entryOf(int kind, int chapter) {
  const CampaignStage highest = CampaignStage::highest(kind);
  return highest.chapter() == chapter ? highest : firstOf(kind, chapter);
}

// Such a guide asks only for the campaign to be opened and ends with that click, so lead() can
// report it straight away.
bool leadsIntoCampaign(int guide) {
  const GuideManager& guides = GuideManager::getInstance();
  return guides.getGuideConfig(guide, config_system_module_id) == MODULE_QXZL_PT &&
         guides.getGuideConfigBool(guide, config_clickModulefinish);
}

// Both are needed, or the red dot would call the player to a page that is still locked or has
// nothing to fight.
bool isOnOffer(int kind, int module) { return isModuleOpen(module) && !prizeOffers(kind).empty(); }

}  // namespace

LevelSelectLayer::LevelSelectLayer(int kind, const View& back, ShowPage showPage)
    : Screen("1level/ditu"),
      m_showPage(std::move(showPage)),
      m_land(ui, [this](CampaignStage stage) { tapStage(stage); }) {
  ui.bindTabs(kTabs, kStory, "关卡类型", [this](int tab) { return chooseTab(tab); });
  ui["button_previous"].bindBTN("上一章", [this] { turn(-1); });
  ui["button_next"].bindBTN("下一章", [this] { turn(1); });
  ui["button_chat"].bindBTN("聊天", [this] { openChatBar(*this); });
  for (int number = 1; number <= kBoxes; ++number) {
    ui.at("box_", number)["chest"].bindTouch("星级宝箱", [this, number] { tapBox(number); });
  }
  // The stages' records follow the event within the same answer.
  on(kChaptersEvent, [this] { ui.after("redraw", 0, [this] { refresh(); }); });
  on(kSweepClosedEvent, [this] { refresh(); });
  showStage(CampaignStage::toShow(kind));
  // Comes after showStage(), since lead() compares m_kind and points at nodes that must have been
  // built by then.
  followGuide(ui, [this](int guide) { return lead(guide); }, back);
}

void LevelSelectLayer::showStage(CampaignStage stage) {
  // A stage whose chapter comes out as 0 is shown on chapter 1. As m_chapter starts at 0, it
  // differs from any clamped chapter, so the first call builds the land.
  const int chapter = std::max(stage.chapter(), kFirstChapter);
  if (stage.kind != m_kind || chapter != m_chapter) m_land.build(stage.kind, chapter);
  m_kind = stage.kind;
  m_chapter = chapter;
  stage.makeCurrent();  // he comes back to it from another tab's page
  ui.selectTab(kTabs, m_kind == plot_elite ? kElite : kStory);
  m_land.scrollTo(stage.id);
  refresh();
}

void LevelSelectLayer::refresh() {
  // The chapter's name is read from the row of its first stage.
  const std::string name = firstOf(m_kind, m_chapter).row().text(CHAPTER_ZhangJieMing);
  ui["label_chapter"].setText(fill(
      txt(m_kind == plot_elite ? "txt_map_elite_fmt" : "txt_map_chapter_fmt"), m_chapter, name));
  ui["button_previous"].setVisible(hasChapter(m_kind, m_chapter - 1));
  ui["button_next"].setVisible(hasChapter(m_kind, m_chapter + 1));
  // The arrow to a locked chapter is dim but takes taps, and turn() then says why it is locked.
  ui["button_next"].setBright(
      LevelDataManager::getInstance().getChapterLockState(m_chapter + 1, m_kind));
  showWaitingBoxes();
  ui["tab_money"]["red_point"].setVisible(isOnOffer(plot_money, MODULE_QXZL_MONEY));
  ui["tab_chest"]["red_point"].setVisible(isOnOffer(plot_box, MODULE_QXZL_BOX));
  m_land.refresh();
  showBoxes();
}

void LevelSelectLayer::turn(int by) {
  const CampaignStage first = firstOf(m_kind, m_chapter + by);
  if (LevelDataManager::getInstance().getChapterLockState(first.chapter(), m_kind)) {
    return showStage(entryOf(m_kind, first.chapter()));
  }
  const int level = first.row().whole(CHAPTER_open_level);
  // Two reasons for a locked chapter: if it opens at level 30, a team at 28 is told of the 30,
  // while a team at 30 gets the plain notice, as the level is not what is missing.
  if (GameRole::getRole().teamLevel >= level) return tell("txt_wei_jiesuo_tip");
  TipsHelper::createPopTipsView(fill(txt("txt_battle_desc_17"), level));
}

void LevelSelectLayer::tapStage(CampaignStage stage) {
  if (!stage.isOpen()) return tell("txt_wei_jiesuo_tip");
  stage.makeCurrent();
  popup<LevelDetailsLayer>(stage);
}

// --- star boxes ---

const MsgChapterAward* LevelSelectLayer::box(int number) const {
  const MsgChapterUnit* chapter = InstanceData::getInstance().getChapterUnit(m_chapter, m_kind);
  // Boxes count from 1 and the message from 0, so number must be at least 1. Past the last award,
  // or without a record of the chapter, the result is null.
  return chapter && number <= chapter->award_info_size() ? &chapter->award_info(number - 1)
                                                         : nullptr;
}

// Towards them: behind the arrows those of this map, behind the tab those of the other one.
void LevelSelectLayer::showWaitingBoxes() {
  const InstanceData& progress = InstanceData::getInstance();
  const std::vector<int> here = progress.chaptersWithBox(m_kind);
  const auto isBefore = [this](int chapter) { return chapter < m_chapter; };
  const auto isBehind = [this](int chapter) { return chapter > m_chapter; };
  // Both comparisons are strict: a waiting box of the shown chapter lights neither arrow, because
  // the box carries its own dot.
  ui["button_previous"]["red_point"].setVisible(std::ranges::any_of(here, isBefore));
  ui["button_next"]["red_point"].setVisible(std::ranges::any_of(here, isBehind));
  for (const auto& [tab, kind] : {std::pair{"tab_story", plot_normal}, {"tab_elite", plot_elite}}) {
    // The tab of the map on show stays without a dot, since its arrows already point to the other
    // chapters.
    ui[tab]["red_point"].setVisible(kind != m_kind && !progress.chaptersWithBox(kind).empty());
  }
}

void LevelSelectLayer::showBoxes() {
  const int stars = LevelDataManager::getInstance().getStarCountByChapterId(m_kind, m_chapter);
  // The boxes stand evenly along the bar, whatever stars they need.
  double reached = 0;
  double before = 0;
  for (int number = 1; number <= kBoxes; ++number) {
    const MsgChapterAward* award = box(number);
    const View place = ui.at("box_", number).setVisible(award != nullptr);
    // A box that the chapter lacks adds nothing, yet the bar is still measured against kBoxes,
    // because each box keeps its fixed place.
    if (!award) continue;
    const int needed = award->star_count(), flag = award->award_flag();
    place["needed"].setText(needed);
    place["shut"].setVisible(flag != InstanceData::BOX_CLAIMED);
    place["open"].setVisible(flag == InstanceData::BOX_CLAIMED);
    place["red_point"].setVisible(flag == InstanceData::BOX_WAITS);
    place["light"].showEffect("qx_baoxiang", flag == InstanceData::BOX_WAITS);
    // Each box owns an equal section, filled by the stars since the box before. With boxes at 5,
    // 10 and 20 and 12 stars, the sections give 1, 1 and (12 - 10) / 10 = 0.2, so the bar stands
    // at 2.2 of 3. The lower bound of 1 prevents a division by zero when two boxes need the same
    // number.
    reached += std::clamp((stars - before) / std::max(needed - before, 1.0), 0.0, 1.0);
    before = needed;
  }
  const auto& chapters = GameData::getInstance().getChapterConfigMap(m_kind);
  // The check keeps at() from being asked for a chapter that the tables do not have.
  const size_t stages = hasChapter(m_kind, m_chapter) ? chapters.at(m_chapter).size() : 0;
  ui["label_stars"].setText(fill("%d/%d", stars, stages * CampaignStage::kStars));
  ui["bar_stars"].setProgress(reached, kBoxes);
}

void LevelSelectLayer::tapBox(int number) {
  const MsgChapterAward* award = box(number);
  // An opened box ignores the tap. One not yet earned shows its contents below, and only what
  // remains goes on to the request.
  if (!award || award->award_flag() == InstanceData::BOX_CLAIMED) return;
  if (award->award_flag() == InstanceData::BOX_NOT_EARNED) {
    std::vector<CommonPreview::Entry> entries;
    for (const MsgItemUnit& item : award->award_list()) {
      if (item.item_id() != 0) entries.push_back({item.item_id(), item.item_num()});
    }
    return popup<CommonPreview>(entries).setTitle(COMMON_PERVIEW_REWARD);
  }
  // The contents are taken now, before the request, because the answer may renew the message that
  // award points into.
  const auto claimed = [this, items = awardsOf(award->award_list())] {
    showBoxes();
    showWaitingBoxes();
    showAward(items);
  };
  requestStarBox(m_kind, m_chapter, number, endingGuide(*this, ForceType_getBoxPrize, claimed));
}

// --- tabs: only those of the two maps ever stay chosen ---

bool LevelSelectLayer::chooseTab(int tab) {
  // The result says whether the tapped tab stays chosen. The other three tabs give false even on
  // success, since they lead away from the map or leave it as it was.
  if (tab == kStory || tab == kElite) {
    if (tab == kElite && refuseLocked(MODULE_QXZL_JY)) return false;
    const CampaignStage highest = CampaignStage::highest(tab == kElite ? plot_elite : plot_normal);
    // The module can be open while no elite stage is, so this needs a refusal of its own.
    if (tab == kElite && !highest.isOpen()) {
      tell("txt_wei_jiesuo_tip");
      return false;
    }
    showStage(highest);
    return true;
  }
  if (tab == kMoney && !refuseBelowLevel(MODULE_QXZL_MONEY)) m_showPage(TYPE_LEVEL_PIXIU);
  if (tab == kChest && !refuseBelowLevel(MODULE_QXZL_BOX)) m_showPage(TYPE_LEVEL_BOX);
  if (tab == kGuild) askGuild();
  return false;
}

void LevelSelectLayer::askGuild() {
  if (!isModuleOpen(MODULE_XM_FUBEN)) return tell("txt_qidai_tip");
  askToEnterGuild(*this, [this] {
    // On success the scene has swapped this layer out, so no member is touched any more. On
    // failure the scene has already set the plot type to the guild's, and it is put back to that
    // of the map still on show.
    if (m_showPage(TYPE_LEVEL_FAIRYAU)) return;
    LevelDataManager::getInstance().setPlotType(m_kind);
  });
}

// --- the tutorial ---

bool LevelSelectLayer::lead(int guide) {
  // True means that the guide was pointed somewhere or reported. False leaves it to the way out
  // given to followGuide(). The broad tests stand last, so that a guide named here gets its own
  // step first.
  if (guide == ForceType_getBoxPrize) {
    leadToBox();
  } else if (guide == ForceType_plotRuiShou && !isOnOffer(plot_money, MODULE_QXZL_MONEY)) {
    reportGuide(guide);
  } else if (guide == ForceType_plotRuiShou) {
    pointAt(ui["tab_money"], {this, [this] { chooseTab(kMoney); }});
  } else if (guide == ForceType_elite && m_kind != plot_elite) {
    pointAt(ui["tab_elite"], {this, [this] {
                                // The tab can still refuse at the tap. The guide is then reported,
                                // so that it does not wait for an elite map that will not open.
                                chooseTab(kElite) ? leadToHighest(plot_elite)
                                                  : reportIfCurrent(ForceType_elite);
                              }});
  } else if (guide == ForceType_elite) {
    leadToHighest(plot_elite);
  } else if (guide == tipGuideId_saodang) {
    leadToSweep();
  } else if (CampaignStage{plot_normal}.playsGuide(guide)) {
    leadToHighest(plot_normal);
  } else if (leadsIntoCampaign(guide)) {  // where he is already
    reportGuide(guide);
  } else {
    return false;
  }
  return true;
}

// Or to the one that the guide names.
void LevelSelectLayer::leadToHighest(int kind) {
  const CampaignStage highest = CampaignStage::highest(kind);
  const CampaignStage lead{kind, GuideManager::getInstance().getLevelId(highest.id)};
  // The guide may name a stage that the player has not reached; the highest one takes its place.
  leadToStage(lead.isOpen() ? lead : highest);
}

void LevelSelectLayer::leadToSweep() {
  if (const std::optional<CampaignStage> stage = CampaignStage::toSweep()) {
    return leadToStage(*stage);
  }
  tell("txt_sweep_needs_stars");
  reportGuide(tipGuideId_saodang);
}

void LevelSelectLayer::leadToStage(CampaignStage stage) {
  showStage(stage);
  // Looked up after showStage(), because the land knows only the stages of the chapter it was
  // built for. An empty button is not pointed at.
  if (const View button = m_land.buttonOf(stage.id)) pointAt(button);
}

void LevelSelectLayer::leadToBox() {
  showStage(entryOf(plot_normal, kFirstChapter));
  // Looks at the first story chapter alone and ends at the first missing box. Numbers above kBoxes
  // are passed over, as the layout has no node for them.
  for (int number = 1; const MsgChapterAward* award = box(number); ++number) {
    if (number > kBoxes || award->award_flag() != InstanceData::BOX_WAITS) continue;
    pointAt(ui.at("box_", number)["chest"]);
    return;
  }
  reportGuide(ForceType_getBoxPrize);
}

}  // namespace plorx
