#include "drive/Campaigner.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <iostream>
#include <ranges>

#include "drive/Driver.h"
#include "drive/Play.h"
#include "drive/Road.h"
#include "drive/Sight.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "features/campaign/CampaignStage.h"
#include "features/cards/CardListLayer.h"
#include "player/CardGrowth.h"
#include "player/GameRole.h"
#include "player/Holdings.h"
#include "player/ItemData.h"
#include "player/ItemTypes.h"
#include "player/LevelDataManager.h"
#include "player/Modules.h"
#include "records/HeroData.h"
#include "tables/columns/Cards.h"
#include "tables/columns/Stages.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"

namespace plorx::drive {
namespace {

constexpr int kTeam = 5;  // cards in a team
constexpr int kStoryStages = 15, kLevelsForASeries = 12, kAnything = 0;
// A player gives up after so many defeats in a row, and so many taps on one thing.
constexpr int kMostSetbacks = 12, kMostTaps = 30;
constexpr size_t kPiecesKept = 200;
constexpr double kSleep = 8 * 3600;
constexpr float kNearMiddle = 400;

// How he looks after his cards.
enum class Care {
  little,  // only after a defeat
  some,    // with each level of the team
  much,    // and he fights no stage before he has the power that it asks for
};

Care careOf(Words& words) {
  if (words.take("careless")) return Care::little;
  return words.take("careful") ? Care::much : Care::some;
}

const GameRole& role() { return GameRole::getRole(); }
bool isCleared(CampaignStage stage) { return stage.record().score > 0; }

// His best cards.
CardList team() {
  CardList cards = listedCards(0);
  std::erase_if(cards, [](const auto& card) { return !card->getCardIsActivate(); });
  if (cards.size() > kTeam) cards.resize(kTeam);
  return cards;
}

// To which his potions bring them all.
int levelForAll(const CardList& cards) {
  GameTables& tables = GameData::getInstance();
  const auto totalAt = [&](int level) {
    return tables.getJingYanBiaoCSVFile().getRowDataByKey(level - 1).whole(JYB_KapaiZongJingYan);
  };
  int held = 0;
  for (const int potion : kPotions)
    held += ownedAmount(potion) * experienceOfPotion(tables, potion);
  for (int level = role().teamLevel;; --level) {
    int needed = 0;
    for (const Ref<HeroData>& card : cards) {
      needed += std::max(0, totalAt(level) - totalAt(card->heroLevel) - card->JingYan);
    }
    if (needed <= held) return level;
  }
}

bool drops(CampaignStage stage, int item) {
  for (int column = CHAPTER_WuPin1Id; column <= CHAPTER_WuPin10Id; ++column) {
    if (stage.row().whole(column) == item) return true;
  }
  return false;
}

bool dropsSoulsOfTeam(CampaignStage stage) {
  return std::ranges::any_of(team(), [&](const auto& card) {
    return drops(stage, soulItemOf(GameData::getInstance(), card->getObjectId()));
  });
}

// Every errand begins and ends in the city. What he knows, the screens would tell him.
class Campaigner {
 public:
  Campaigner(Play& play, Care care) : m_play(play), m_driver(play.driver()), m_care(care) {}

  void run(CampaignStage goal) {
    goHome();
    while (!isCleared(goal)) {
      if (m_care != Care::little && role().teamLevel > m_grownAt) grow();
      const CampaignStage next = CampaignStage::highest(plot_normal);
      // The next chapter waits for his level, or he for the power.
      if (isCleared(next) || (m_care == Care::much && isTooStrong(next))) {
        toil();
      } else if (fight(next)) {
        ++m_wins;
        m_setbacks = 0;
        if (next == goal || next.id % kIdsOfChapter == kStoryStages) {
          std::cout << fmt::format("stage {} is cleared: {}", next.id, account()) << std::endl;
          m_lost.clear();
        }
      } else if (++m_setbacks <= kMostSetbacks) {
        ++m_defeats;
        m_lost += fmt::format(" {}", next.id);
        toil();
      } else {
        throw ScriptError(fmt::format("he does not get past stage {}: {}", next.id, account()));
      }
    }
  }

 private:
  std::string account() const {
    std::string cards;
    for (const Ref<HeroData>& card : team()) {
      cards += fmt::format(" {}:{}/{}", card->getObjectId(), card->heroLevel, card->XianJie);
    }
    return fmt::format(
        "level {}, power {}, {} wins, {} defeats, {} series swept, {} sleeps; lost since the last "
        "chapter:{}; card:level/rank{}",
        role().teamLevel, m_power, m_wins, m_defeats, m_series, m_sleeps,
        m_lost.empty() ? " none" : m_lost, cards);
  }

  static bool isTooStrong(CampaignStage stage) {
    int power = 0;
    for (const Ref<HeroData>& card : team()) power += card->fight;
    return power < stage.row().whole(CHAPTER_RecommondFightValue);
  }

  // --- his hands ---

  bool sees(const std::string& place) const {
    return !findShown(m_driver.director(), place).empty();
  }

  // The driver's complaints leave the place to the road's line, which does not name it here.
  void at(const std::string& place, const std::function<void()>& deed) const {
    try {
      deed();
    } catch (const ScriptError& error) {
      throw ScriptError(fmt::format("{} {}", place, error.what()));
    }
  }

  Ref<Node> awaits(const std::string& place, double seconds = Driver::kPatience) const {
    at(place, [&] { m_driver.until(place, seconds); });
    return findShown(m_driver.director(), place).front().node;
  }

  std::string reads(const std::string& place) const { return textOf(*awaits(place)); }

  void tap(const std::string& place) {
    at(place, [&] { m_driver.tap(place); });
    m_driver.calm();
  }

  // Until there is no more reason to.
  void repeat(const char* what, const std::function<bool()>& deed) {
    for (int times = 0; deed(); ++times) {
      if (times > kMostTaps) throw ScriptError(fmt::format("{} never ends", what));
    }
  }

  // Through battles, popups and whatever the tutorial has to show.
  void follow() {
    Words untilNothingLeads("");
    followTutorial(m_play, untilNothingLeads);
  }

  void goHome() {
    repeat("the way to the city", [this] {
      follow();
      const bool home = std::ranges::any_of(withinReach(m_driver.director()), [](const auto& seen) {
        return seen.node->name() == "button_card";
      });
      if (home) return false;
      // The defence's entry is left only through one of its gates.
      if (m_driver.director().runningScene()->tag() == MODULE_XZSWXQ) {
        tap("button_enter");
      } else {
        m_driver.back();
      }
      return true;
    });
  }

  // In the city and on a map, which scroll sideways: to the middle, or as far as they go.
  void scrollAndTap(const std::string& place) {
    std::optional<float> before;
    repeat("scrolling", [&] {
      m_driver.wait(1);
      const float way = kWindow.center().x - awaits(place)->worldBox().center().x;
      if (std::abs(way) < kNearMiddle || std::exchange(before, way) == way) return false;
      m_driver.holdAt(kWindow.center());
      m_driver.drag({way / 4, 0});  // it rolls on
      return true;
    });
    tap(place);
  }

  // --- stages ---

  void sleepFor(int stamina) {
    if (role().tili >= stamina) return;
    ++m_sleeps;
    m_play.skipTime(kSleep);
    goHome();
  }

  void openDetail(CampaignStage stage) {
    scrollAndTap("button_qxzl");
    awaits("label_chapter");
    if (LevelDataManager::getInstance().getPlotType() != stage.kind) {
      tap(stage.kind == plot_elite ? "tab_elite" : "tab_story");
    }
    const std::string place = fmt::format("stage_{}/enter", stage.id);
    int chapter = CampaignStage::highest(stage.kind).chapter();
    while (chapter > 1 && !sees(fmt::format("stage_{}", chapter * kIdsOfChapter + 1))) --chapter;
    for (; chapter < stage.chapter(); ++chapter) tap("button_next");
    for (; chapter > stage.chapter(); --chapter) tap("button_previous");
    scrollAndTap(place);
  }

  bool fight(CampaignStage stage) {
    sleepFor(stage.record().power);
    openDetail(stage);
    tap("button_fight");
    // The list has his best cards first.
    repeat("clearing the team", [this] {
      tap("place_1");
      return !reads("label_count").ends_with("0/5");
    });
    for (int i = 1; i <= kTeam && sees(fmt::format("card_panel#{}", i)); ++i) {
      tap(fmt::format("card_panel#{}", i));
    }
    m_power = reads("label_power");
    tap("button_confirm");
    awaits("GameUILayer", 30);
    goHome();
    return isCleared(stage);
  }

  // For about one level of the team: first for what the next ranks lack, then wherever he can.
  void toil() {
    if (!isModuleOpen(MODULE_QXZL_SD)) return practise();
    const int enough = m_series + std::max(1, role().teamLevel / kLevelsForASeries);
    if (isModuleOpen(MODULE_QXZL_JY)) fightElite();
    earnStars();
    for (const Ref<HeroData>& card : team()) {
      const auto needs = rankNeeds(GameData::getInstance(), card->getObjectId(), card->XianJie);
      if (!needs) continue;
      if (ownedAmount(needs->soulItem) < needs->souls || card->wuXingDengJi < needs->elementLevel) {
        while (sweepFor(plot_elite, needs->soulItem)) continue;
      }
      for (const int material : needs->materials) {
        if (m_series < enough && materialState(*card, material) == MaterialState::Missing) {
          sweepFor(plot_normal, material);
        }
      }
    }
    while (m_series < enough) {
      if (!sweepFor(plot_normal, kAnything)) throw ScriptError("nothing to sweep: " + account());
    }
    if (m_care != Care::little || m_setbacks > 0) grow();
  }

  // Before he may sweep: the last stage once more, for its experience and its potions.
  void practise() {
    const auto& stages = *GameData::getInstance().getLevelConfigMap(plot_normal);
    const auto next = stages.find(CampaignStage::highest(plot_normal).id);
    if (next != stages.begin()) fight({plot_normal, std::prev(next)->first});
    grow();
  }

  // Later stages drop more, but only those with all stars can be swept.
  void earnStars() {
    const auto& stages = *GameData::getInstance().getLevelConfigMap(plot_normal);
    const auto best = std::ranges::find_if(stages | std::views::reverse, [](const auto& entry) {
      return entry.first <= CampaignStage::highest(plot_normal).id &&
             CampaignStage{plot_normal, entry.first}.hasAllStars();
    });
    for (auto entry = best.base(); entry != stages.end(); ++entry) {
      const CampaignStage stage{plot_normal, entry->first};
      if (!isCleared(stage) || stage.record().lessTimes <= 0) return;
      fight(stage);
      if (!stage.hasAllStars()) return;
    }
  }

  // New ones, and for all stars those with his cards' souls, until he loses.
  void fightElite() {
    for (const auto& [id, row] : *GameData::getInstance().getLevelConfigMap(plot_elite)) {
      const CampaignStage stage{plot_elite, id};
      if (!stage.isOpen()) return;
      if (stage.hasAllStars() || (isCleared(stage) && !dropsSoulsOfTeam(stage))) continue;
      if (stage.record().lessTimes <= 0 || !fight(stage)) return;
    }
  }

  // The latest stage that drops it and allows a sweep.
  bool sweepFor(StageKind kind, int item) {
    for (const auto& [id, row] :
         *GameData::getInstance().getLevelConfigMap(kind) | std::views::reverse) {
      const CampaignStage stage{kind, id};
      if (item != kAnything && !drops(stage, item)) continue;
      if (!stage.isOpen() || !stage.hasAllStars() || stage.record().lessTimes <= 0) continue;
      sweep(stage);
      return true;
    }
    return false;
  }

  void sweep(CampaignStage stage) {
    sleepFor(stage.record().power * stage.record().lessTimes);
    const int before = ownedAmount(ITEM_TYPE_SILVER_VALUE);
    openDetail(stage);
    tap("button_sweep");
    tap("button_series");
    m_series += stage.kind == plot_normal;
    m_driver.wait(Driver::kPatience);
    follow();  // he pays for runs without a token
    m_driver.wait(Driver::kPatience);
    if (ownedAmount(ITEM_TYPE_SILVER_VALUE) == before) throw ScriptError("a sweep brings nothing");
    goHome();
  }

  // --- growing ---

  void grow() {
    m_grownAt = role().teamLevel;
    claimTips();
    takeMail();
    claimTasks();
    drawForFree();
    activateCards();
    growCards();
    meltSurplus();
  }

  void claimTips() {
    repeat("claiming tips", [this] {
      if (sees("image_fight_frame_1")) {
        tap("image_fight_frame_1");
        tap("button_togo");
      } else if (sees("image_fight_frame_2")) {
        tap("image_fight_frame_2");
      } else {
        return false;
      }
      goHome();
      return true;
    });
  }

  void takeMail() {
    if (!sees("button_mail/image_red_point")) return;
    tap("button_mail");
    tap("btn_take_all");
    goHome();
  }

  void claimTasks() {
    for (const std::string tab : {"Button_JuQing", "Button_RenWu"}) {
      if (!sees("button_task/image_red_point")) return;
      tap("button_task");
      awaits(tab);
      if (sees(tab + "/tiShi_img")) {
        tap(tab);
        tap("Button_LingQu_all");
      }
      goHome();
    }
  }

  void drawForFree() {
    for (const std::string area : {"area_1", "area_2"}) {
      scrollAndTap("button_tjyc");
      if (reads(area + "/amount") == "免费") {
        tap(area);
        tap("btn_one");
        m_driver.wait(Driver::kPatience);
      }
      goHome();
    }
  }

  void activateCards() {
    repeat("activating cards", [this] {
      const Ref<HeroData> first = listedCards(0).front();
      if (first->getCardIsActivate()) return false;
      tap("button_card");
      tap(fmt::format("card_{}", first->getObjectId()));
      goHome();
      return true;
    });
  }

  void growCards() {
    const CardList cards = team();
    const int level = levelForAll(cards);
    tap("button_card");
    tap(fmt::format("card_{}", cards.front()->getObjectId()));
    for (const Ref<HeroData>& card : cards) {
      drinkPotions(*card, level);
      if (sees("tab_equip/red_point")) {
        tap("tab_equip");
        tap("button_all_on");
      }
      train(*card);
      if (sees("tab_rank/red_point")) raiseRank();
      if (sees("tab_skill/red_point")) raiseSkills();
      if (card != cards.back()) tap("button_next");
    }
    goHome();
  }

  void drinkPotions(const HeroData& card, int level) {
    if (card.heroLevel >= level) return;
    tap("tab_level");
    const auto reached = [&] { return std::stoi(reads("label_level_then").substr(3)); };  // "Lv.9"
    for (size_t i = 0; i < kPotions.size(); ++i) {
      for (int left = ownedAmount(kPotions[i]); left > 0 && reached() < level; --left) {
        tap(fmt::format("potion_{}/panel_pick", i + 1));
      }
    }
    if (sees("image_chosen")) tap("button_use");
  }

  // As far as the next rank asks.
  void train(const HeroData& card) {
    GameData& tables = GameData::getInstance();
    const auto needs = rankNeeds(tables, card.getObjectId(), card.XianJie);
    repeat("training", [&] {
      if (!needs || card.wuXingDengJi >= needs->elementLevel) return false;
      const int step = trainingIndex(card.wuXingDengJi, card.wuXingZiDengJi);
      const auto cost = trainingCost(tables, card.getObjectId(), step, card.lucky_value);
      if (!cost || ownedAmount(cost->stoneItem) < cost->stones) return false;
      if (!sees("button_train")) tap("tab_train");
      tap("button_train");
      return true;
    });
  }

  void raiseRank() {
    tap("tab_rank");
    for (int i = 1; sees(fmt::format("material_{}", i)); ++i) {
      const std::string material = fmt::format("material_{}", i);
      // The first tap may only make it of its fragments.
      for (int taps = 0; taps < 2 && sees(material + "/red_point"); ++taps) {
        tap(material + "/panel_material");
        if (sees("button_sure")) follow();
      }
    }
    if (!sees("tab_rank/red_point")) return;
    tap("button_advance");
    tap("confirm_btn");
  }

  // One level of each, so that the points go round the team.
  void raiseSkills() {
    tap("tab_skill");
    for (int i = 1; i <= kRaisableSkills; ++i) {
      const std::string button = fmt::format("skill_{}/button_raise", i);
      if (!sees("tab_skill/red_point") || !sees(button)) return;
      tap(button);
      m_driver.wait(2);  // presses go out when the finger rests
    }
  }

  // Ranks cost spirit, and that comes of the pieces that nobody wears. A full bag stops all sweeps.
  void meltSurplus() {
    if (!isModuleOpen(MODULE_KP_SJ)) return;
    int wanted = 0;
    for (const Ref<HeroData>& card : team()) {
      const auto needs = rankNeeds(GameData::getInstance(), card->getObjectId(), card->XianJie);
      wanted = std::max(wanted, needs ? needs->wakan : 0);
    }
    const auto pieces = [] { return ItemData::getInstance().getEquipArr().size(); };
    const auto isDone = [&] {
      return ownedAmount(ITEM_TYPE_WAKAN) >= wanted && pieces() <= kPiecesKept;
    };
    if (isDone()) return;
    tap("button_duanzao");
    tap("entry_btn_3");
    awaits("swallow_btn");
    // A finger that stays chooses what none of his cards waits for, a dozen pieces in that time.
    constexpr double kDozen = 3;
    for (size_t left = 0; !isDone() && left != pieces(); follow()) {
      left = pieces();
      m_driver.hold("swallow_btn");
      m_driver.wait(kDozen);
      m_driver.release();
      tap("swallow_btn");
    }
    goHome();
  }

  Play& m_play;
  Driver& m_driver;
  Care m_care;
  int m_grownAt = 0;              // the team's level then
  int m_setbacks = 0;             // in a row
  int m_wins = 0, m_defeats = 0;  // on new stages of the story
  int m_series = 0, m_sleeps = 0;
  std::string m_power, m_lost;  // the label's words; stages since the last chapter's end
};

}  // namespace

void playCampaign(Play& play, Words& words) {
  const CampaignStage goal{plot_normal, words.number()};
  Campaigner(play, careOf(words)).run(goal);
}

}  // namespace plorx::drive
