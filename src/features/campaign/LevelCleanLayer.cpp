/*
 * Sweeps a stage run by run. begin() starts a fresh m_series, next() decides before each run
 * whether to stop, ask for payment or go on, and run() sends the request. Its answer books the
 * gains, redraws and schedules next() after a pause, so two requests of one series do not overlap.
 * m_running holds from begin() to stop() and disables both buttons meanwhile. The series has to
 * end through stop(), which lifts the delay that begin() put on the level-up notice.
 */
#include "features/campaign/LevelCleanLayer.h"

#include <algorithm>

#include "features/campaign/Campaign.h"
#include "features/campaign/StageFight.h"
#include "features/campaign/StageLooks.h"
#include "msginstance.pb.h"
#include "player/CleanItemData.h"
#include "player/GameRole.h"
#include "player/Holdings.h"
#include "player/InstanceData.h"
#include "player/ItemTypes.h"
#include "runtime/Bounded.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Stages.h"
#include "ui/dialogs/CommonCheckBoxLayer.h"
#include "ui/Grid.h"
#include "widgets/guide/Guidance.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/PrizeItemIcon.h"
#include "widgets/popups/TeamLayer.h"
#include "widgets/Price.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

constexpr int kSweepToken = 22010;
constexpr int kSeries = 10, kEliteSeries = 3, kColumns = 8;
// Between two runs: the player sees each arrive, and what follows the answer has come.
constexpr double kPauseSeconds = 0.25;

// Until the logout.
struct SweepHabit {
  bool paysUnasked = false;
};

// Hands out a reference, so askToPay() writes through it and begin() of a later layer reads the
// same answer.
bool& paysUnasked() { return ScriptMgr::current().get<SweepHabit>().paysUnasked; }

}  // namespace

LevelCleanLayer::LevelCleanLayer(CampaignStage stage, From from)
    : Screen("1level/saodang"), m_stage(stage) {
  bindClose("button_close", "关闭");
  ui["label_title"].setText(fill(txt("txt_sweep_title_fmt"), stageTitle(stage)));
  ui["button_once"].setText(fill(txt("txt_sweep_times_fmt"), 1));
  ui["button_once"].bindBTN("扫荡一次", [this] { begin(1); });
  ui["button_series"].bindBTN("连续扫荡", [this] { begin(seriesLength()); });
  on(kRoleChangeEvent, [this] { showState(); });
  // showState() reads the stage's record, which is filled after this event within the same answer.
  on(kChaptersEvent, [this] { ui.after("redraw", 0, [this] { showState(); }); });
  showState();
  showGains();
  GuideManager::getInstance().sendFinishIfNot(tipGuideId_saodang);
  // Opened from elsewhere, the layer follows no guide and m_guide stays null, hence the check in
  // stop().
  if (from != From::Detail) return;
  // A lesson that a new level brings waits for the end of the series.
  m_guide = &followGuide(ui, [this](int) { return m_running; }, ui["button_close"]);
}

void LevelCleanLayer::onClose() {
  dispatchEvent(kSweepClosedEvent);
  // Closing in mid-series must still end it, or level-ups would stay delayed on behalf of a layer
  // that is gone.
  if (m_running) stop();
}

int LevelCleanLayer::seriesLength() const {
  const int whole = m_stage.kind == plot_elite ? kEliteSeries : kSeries;
  const int left = m_stage.record().lessTimes;
  // With 4 attempts left a story stage gives min(10, 4) = 4 and an elite one min(3, 4) = 3. At
  // zero the full length is returned, and next() leaves it to lack() whether a run may start.
  return left > 0 ? std::min(whole, left) : whole;
}

void LevelCleanLayer::begin(int runs) {
  if (m_running) return;
  m_running = true;
  delayLevelUp(this);
  // Replaces the whole struct, so the count and gains of the previous series drop to zero. The
  // tokens are read from the bag just this once.
  m_series = {.wanted = runs, .tokens = ownedAmount(kSweepToken), .pays = paysUnasked()};
  showState();
  showGains();
  next();
}

void LevelCleanLayer::next() {
  // Tested first, so a finished series neither complains of something lacking nor asks for
  // payment.
  if (m_series.done >= m_series.wanted) return stop();
  if (m_stage.lack() != CampaignStage::Lack::Nothing) {
    // readyToEnter() is passed along instead of called here, so that it comes after the level-up
    // that the last run may have brought.
    return stop({this, [this] { readyToEnter(m_stage, *this, [this] { showState(); }); }});
  }
  // A token in hand is enough. Without one the run needs the player's consent, given for this
  // series or earlier.
  m_series.tokens > 0 || m_series.pays ? run() : askToPay();
}

void LevelCleanLayer::askToPay() {
  const auto agreed = [this](bool always) {
    // The box decides only about later series. Agreeing sets pays for the rest of this one, even
    // with the box left unticked.
    paysUnasked() = always;
    m_series.pays = true;
    run();
  };
  CommonCheckBoxLayer::addCommonDialogRich(
      {plainWords(txt("txt_sweep_no_token")), jadeWords(InstanceData::getInstance().getSwapGold()),
       nameWords(txt("txt_xianyu")), plainWords(txt("txt_sweep_pay"))},
      {this, agreed}, {this, [this] { stop(); }});
}

void LevelCleanLayer::run() {
  const auto swept = [this] {
    // The gains go first, since both redraws take their numbers from m_series.
    takeGains();
    showState();
    showGains();
    ui.after("next", kPauseSeconds, [this] { next(); });
  };
  InstanceData::getInstance().clearSectionInfo();
  // A failed run is not counted as done. The series ends there and keeps on show what the earlier
  // runs gave.
  requestStage(StageOpts::of(m_stage.kind).sweep, m_stage.id, onAnswer(swept, [this](int code) {
                 stop();
                 CCMessageBoxForErrno(code);
               }));
}

void LevelCleanLayer::takeGains() {
  ++m_series.done;
  // Three tokens become 2, while a paid run at zero gives max(0, 1) - 1 = 0 and not -1.
  m_series.tokens = std::max(m_series.tokens, 1) - 1;
  // Booked before the check of the result below, so a found prize counts even when no item list
  // came.
  if (const std::optional<CampaignStage> found = foundPrize()) {
    auto& prizes = m_series.prizes;
    const auto known = std::ranges::find(prizes, *found, &PrizeOffer::stage);
    // A new entry starts at 0 and is raised at once: the same prize stage found twice shows a
    // count of 2.
    ++(known != prizes.end() ? *known : prizes.emplace_back(PrizeOffer{*found, 0})).count;
  }
  const MsgSectionUnit* gains = CleanItemData::getInstance().result();
  if (!gains) return;
  m_series.experience = boundedSum(m_series.experience, gains->story());
  m_series.silver = boundedSum(m_series.silver, gains->total_silver());
  for (const MsgItemUnit& gain : gains->item_list()) {
    if (gain.item_id() == 0) continue;
    // A token that the sweep itself brings pays for a later run: from 0 it rises to 1, and next()
    // goes on without asking.
    if (gain.item_id() == kSweepToken)
      m_series.tokens = boundedSum(m_series.tokens, gain.item_num());
    auto& items = m_series.items;
    const auto known = std::ranges::find(items, gain.item_id(), &ItemCount::id);
    // The reference holds only for this pass, because the next emplace_back may move the elements.
    ItemCount& sum =
        known != items.end() ? *known : items.emplace_back(ItemCount{gain.item_id(), 0});
    sum.count = boundedSum(sum.count, gain.item_num());
  }
}

void LevelCleanLayer::stop(const Callback<>& then) {
  // The flag falls before again(), because the guide's callback from the constructor answers with
  // m_running and would otherwise hold the guide here still.
  m_running = false;
  if (m_guide) m_guide->again();
  showState();
  delayLevelUp(nullptr);
  showLevelUp(then);
}

void LevelCleanLayer::showState() {
  const LevelData& level = m_stage.record();
  ui["label_attempts"].setText(attemptsLeft(level));
  ui["label_tokens"].setText(m_running ? m_series.tokens : ownedAmount(kSweepToken));
  showPrice(ui["label_stamina"], ITEM_TYPE_VITALITY, level.power,
            fill(txt("txt_sweep_stamina_fmt"), level.power, GameRole::getRole().tili));
  ui["button_series"].setText(fill(txt("txt_sweep_times_fmt"), seriesLength()));
  for (const char* button : {"button_once", "button_series"}) ui[button].setEnabled(!m_running);
  ui["label_state"].setText(m_running
                                ? fill(txt("txt_sweep_running_fmt"), m_series.done, m_series.wanted)
                                : fill(txt("txt_sweep_done_fmt"), m_series.done));
}

void LevelCleanLayer::showGains() {
  // begin() sets done to zero, so a new series shows the start panel again until its first answer.
  ui["panel_start"].setVisible(m_series.done == 0);
  ui["panel_gains"].setVisible(m_series.done > 0);
  ui["label_experience"].setText(fill("+%d", m_series.experience));
  ui["label_silver"].setText(fill("+%d", m_series.silver));
  const auto& prizes = m_series.prizes;
  const int count = static_cast<int>(prizes.size() + m_series.items.size());
  // Prizes fill the first cells and items follow: with 2 prizes, cell 3 shows items[3 - 2], the
  // second item.
  fillGrid(ui["gains"], ui["gain"], kColumns, count, [&](const View& cell, int number) {
    const auto index = static_cast<size_t>(number);
    if (index < prizes.size()) {
      const auto& [stage, times] = prizes[index];
      cell.put(PrizeItemIcon::create(stage.kind, stage.id, times,
                                     stage.row().whole(CHAPTER_ZhanChangDengJi)));
    } else {
      const ItemCount& item = m_series.items[index - prizes.size()];
      cell.put(ItemIcon::create(item.id, item.count));
      cell->setName(fill("gain_%d", item.id));
    }
  });
}

}  // namespace plorx
