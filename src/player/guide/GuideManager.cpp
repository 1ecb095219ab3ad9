/*
 * Runs the tutorial as two sequences in table order, each with one current entry held as a pointer
 * into its vector. A message marks entries finished or claimed in setGuideInfo, which then moves
 * the pointers on where needed and tests whether the new current guides can start. Forced guides
 * go through getNewForceGuide, ifTrueCheckGuide and checkMyState, and two of them may cut in out
 * of order. Tip guides open by team level and report through GuideData; their pointer moves on
 * once the current award is claimed. A null pointer means that its sequence has nothing left.
 */
#include "player/guide/GuideManager.h"

#include <algorithm>

#include "msgguide.pb.h"
#include "player/AnsDataManager.h"
#include "player/GameRole.h"
#include "player/guide/GuideData.h"
#include "player/LevelDataManager.h"
#include "runtime/Find.h"
#include "runtime/ScriptMgr.h"
#include "tables/GameData.h"
#include "tables/GuideTables.h"

namespace plorx {
namespace {

constexpr int kStarBoxChapter = 1, kStarBoxStars = 15;

// Keeps the order of the rows, on which the choice of the next guide depends.
template <class Guide>
std::vector<Guide> readSequence(const QKCSVFile& table) {
  std::vector<Guide> guides;
  for (int i = 0; i < table.getRows(); ++i) guides.emplace_back(*table.getRowData(i));
  return guides;
}

// Looks the index up without inserting it, so asking for a mark does not grow the map.
int tagOf(const FirstTimeTags& tags, int index) {
  const auto found = tags.find(index);
  return found == tags.end() ? 0 : found->second;
}

bool isClaimed(const TipGuideObject& guide) {
  return guide.state == TipGuideObject::tipGuide_GetAward;
}

}  // namespace

// The current pointers aim into these vectors, so nothing may add, remove or reorder entries from
// here on. Both start at the first row until setGuideInfo brings the player's progress.
GuideManager::GuideManager()
    : m_tables(std::make_unique<GuideTables>(GameData::getInstance())),
      m_force_sequence(
          readSequence<GuideObject>(GameData::getInstance().getGuideMainConfCSVFile())),
      m_tip_sequence(
          readSequence<TipGuideObject>(GameData::getInstance().getGuidePromptConfCSVFile())) {
  if (!m_force_sequence.empty()) m_currentGuide = &m_force_sequence.front();
  if (!m_tip_sequence.empty()) m_currentTipGuide = &m_tip_sequence.front();
}

// Defined here because the header only declares GuideTables, and unique_ptr needs the full type to
// delete it.
GuideManager::~GuideManager() = default;

GuideManager& GuideManager::getInstance() { return ScriptMgr::current().get<GuideManager>(); }

void GuideManager::setGuideInfo(const MsgGuideInfo& info) {
  for (const int id : info.guide_id()) {
    if (GuideObject* guide = findIn(m_force_sequence, &GuideObject::getGuideId, id)) {
      guide->state = GuideObject::guideState_Finish;
    }
  }
  getNewForceGuide();
  // A status other than 0 or 1 leaves the state as it was. A tip that is finished or claimed can
  // no longer be followed, so its forced mark goes.
  for (const MsgPromptUnit& prompt : info.prompt_list()) {
    TipGuideObject* guide = findIn(m_tip_sequence, &TipGuideObject::getGuideId, prompt.id());
    if (!guide) continue;
    if (prompt.status() == 0) guide->state = TipGuideObject::tipGuide_Finish;
    if (prompt.status() == 1) guide->state = TipGuideObject::tipGuide_GetAward;
    if (!guide->isOpenOrFrozen()) guide->forced = false;
  }
  if (!info.prompt_list().empty()) checkCurrentTipGuide();
}

// --- forced guides ---

bool GuideManager::getGuideTag() const {
  // The null test comes first: once this returns false, callers may use m_currentGuide without a
  // test of their own.
  return !m_currentGuide || AnsDataManager::getInstance().guideTag;
}

int GuideManager::getCurrentGuideId() const {
  if (getGuideTag() || m_currentGuide->state != GuideObject::guideState_Active) return 0;
  return m_currentGuide->getGuideId();
}

bool GuideManager::isfinishGuide(int id) const {
  const GuideObject* guide = getGuideObject(id);
  return getGuideTag() || (guide && guide->state == GuideObject::guideState_Finish);
}

const GuideObject* GuideManager::getGuideObject(int id) const {
  return getGuideTag() ? nullptr : findIn(m_force_sequence, &GuideObject::getGuideId, id);
}

int GuideManager::getPlotId(int id, int index) const {
  const GuideObject* guide = getGuideObject(id);
  return guide ? guide->getPlotId(index) : 0;
}

int GuideManager::getFirstTimeTag(int index) const {
  return getGuideTag() ? 0 : tagOf(m_currentGuide->firstTimeTag, index);
}

void GuideManager::setFirstTimeTag(int value, int index) {
  if (!getGuideTag()) m_currentGuide->firstTimeTag[index] = value;
}

void GuideManager::resetFirstTimeGuide() {
  if (m_currentGuide) m_currentGuide->firstTimeTag.clear();
}

// Searches by state from the front of the table, so a guide displaced by a cut-in gets its turn
// again.
void GuideManager::getNewForceGuide() {
  const auto next = std::ranges::find_if(m_force_sequence, [](const GuideObject& guide) {
    return guide.state != GuideObject::guideState_Finish;
  });
  m_currentGuide = next == m_force_sequence.end() ? nullptr : &*next;
  ifTrueCheckGuide();
}

void GuideManager::ifTrueCheckGuide() {
  // True from checkMyState means that the current guide runs or has already handed over to the
  // next one, so no cut-in is tried. Otherwise the box prize goes first: with 15 stars and an
  // elite stage open, its guide wins unless it is finished or needs a higher team level.
  if (getGuideTag() || checkMyState()) return;
  const LevelDataManager& stages = LevelDataManager::getInstance();
  const int stars = stages.getStarCountByChapterId(plot_normal, kStarBoxChapter);
  if (cutIn(ForceType_getBoxPrize, stars >= kStarBoxStars)) return;
  cutIn(ForceType_elite, stages.getMaxOpenedLevel(plot_elite) > 0);
}

bool GuideManager::checkMyState() {
  GuideObject& guide = *m_currentGuide;
  const int id = guide.getGuideId();
  // Back to waiting first, so a guide whose conditions no longer hold stops counting as active. A
  // guide that has cut in becomes active again through cutIn.
  guide.state = GuideObject::guideState_Wait;
  // These two stand last in the table and only ever cut in.
  if (id == ForceType_getBoxPrize || id == ForceType_elite || !guide.levelReached()) return false;
  // getNewForceGuide checks the next guide in turn, so several guides whose cards are already
  // active finish within one call. The state must be Finish before that, or the search could find
  // this same guide again and never end.
  if (guide.isDoneByItself()) {
    guide.state = GuideObject::guideState_Finish;
    GuideData::getInstance().report(id);
    getNewForceGuide();
    return true;
  }
  if (!guide.hasSouls()) return false;
  guide.state = GuideObject::guideState_Active;
  return true;
}

// Leaves the current guide in place unless every condition holds. The displaced one keeps the
// waiting state that checkMyState gave it.
bool GuideManager::cutIn(int id, bool reached) {
  GuideObject* guide = findIn(m_force_sequence, &GuideObject::getGuideId, id);
  if (!reached || !guide || guide->state == GuideObject::guideState_Finish) return false;
  if (!guide->levelReached()) return false;
  m_currentGuide = guide;
  guide->state = GuideObject::guideState_Active;
  return true;
}

// --- tip guides ---

int GuideManager::getTipGuideCurrentForceGuideId() const {
  return m_currentTipGuide && m_currentTipGuide->forced ? m_currentTipGuide->getGuideId() : 0;
}

void GuideManager::followTipGuide() {
  if (!m_currentTipGuide) return;
  m_currentTipGuide->forced = true;
  m_currentTipGuide->firstTimeTag.clear();
}

void GuideManager::leaveTipGuide() {
  if (m_currentTipGuide) m_currentTipGuide->forced = false;
}

int GuideManager::getTipFirstTimeTag(int index) const {
  return m_currentTipGuide ? tagOf(m_currentTipGuide->firstTimeTag, index) : 0;
}

void GuideManager::setTipFirstTimeTag(int value, int index) {
  if (m_currentTipGuide) m_currentTipGuide->firstTimeTag[index] = value;
}

// A tip that asks for neither a deed nor a claim runs through Open, Finish and GetAward in one
// call, requesting the finish before the award. Its state is then past Open, so a second call only
// drops forced and sends nothing twice. The pointer stays here until setGuideInfo next brings
// prompts.
void GuideManager::ifTrueCheckTipGuide() {
  if (!m_currentTipGuide) return;
  TipGuideObject& guide = *m_currentTipGuide;
  if (!guide.isOpenOrFrozen()) {
    guide.forced = false;
    return;
  }
  if (GameRole::getRole().teamLevel < guide.getActiveLevel()) return;
  guide.state = TipGuideObject::tipGuide_Open;
  GuideData& server = GuideData::getInstance();
  if (guide.finishesAtOnce()) {
    guide.state = TipGuideObject::tipGuide_Finish;
    server.reqGuide(GuideData::FinishTipGuide, guide.getGuideId());
  }
  if (guide.claimsAtOnce()) {
    guide.state = TipGuideObject::tipGuide_GetAward;
    server.reqGuide(GuideData::GetAward, guide.getGuideId());
  }
}

void GuideManager::checkCurrentTipGuide() {
  if (!m_currentTipGuide || !isClaimed(*m_currentTipGuide)) return;
  // Finds the first claimed entry directly followed by an unclaimed one: with claimed, claimed,
  // open, the third becomes current. Without such a pair the pointer turns null and stays so.
  const auto claimed = std::ranges::adjacent_find(
      m_tip_sequence, [](const TipGuideObject& guide, const TipGuideObject& next) {
        return isClaimed(guide) && !isClaimed(next);
      });
  m_currentTipGuide = claimed == m_tip_sequence.end() ? nullptr : &*std::next(claimed);
  ifTrueCheckTipGuide();
}

// Takes the id of any tip in the table, not just the current one. The state is left alone here and
// follows with the prompts in setGuideInfo; only forced drops at once.
void GuideManager::sendFinishIfNot(int id) {
  TipGuideObject* guide =
      m_currentTipGuide ? findIn(m_tip_sequence, &TipGuideObject::getGuideId, id) : nullptr;
  if (!guide) return;
  if (guide->isOpenOrFrozen()) GuideData::getInstance().report(id);
  guide->forced = false;
}

void GuideManager::finishTipsOf(int building) {
  for (const TipGuideObject& tip : m_tip_sequence) {
    const int id = tip.getGuideId();
    if (getGuideConfig(id, config_system_module_id) == building &&
        getGuideConfigBool(id, config_clickModulefinish)) {
      sendFinishIfNot(id);
    }
  }
}

// If the finished current tip opened at level 10 and an unclaimed one opens at 15, a team of level
// 16 gets the current id and a team of level 14 gets 0.
int GuideManager::overdueTip() const {
  const TipGuideObject* tip = m_currentTipGuide;
  if (!tip || tip->state != TipGuideObject::tipGuide_Finish) return 0;
  const auto isHeldBack = [tip](const TipGuideObject& other) {
    return !isClaimed(other) && other.getActiveLevel() > tip->getActiveLevel() &&
           other.getActiveLevel() <= GameRole::getRole().teamLevel;
  };
  return std::ranges::any_of(m_tip_sequence, isHeldBack) ? tip->getGuideId() : 0;
}

// --- both ---

bool GuideManager::isShowRightUpGuide() const {
  return getCurrentGuideId() == 0 && getTipGuideCurrentForceGuideId() == 0 && m_currentTipGuide &&
         m_currentTipGuide->isShowRightUpGuide();
}

bool GuideManager::isInGuide() const {
  return getCurrentGuideId() > 0 || getTipGuideCurrentForceGuideId() > 0 || isShowRightUpGuide();
}

int GuideManager::getRunningGuideId() const {
  const int forced = getCurrentGuideId();
  return forced > 0 ? forced : getTipGuideCurrentForceGuideId();
}

int GuideManager::getGuideConfig(int guide, int column) const {
  return static_cast<int>(m_tables->getGuideConfig(guide, column));
}

// A lead level below 0 stands for the highest open stage: -1 with highestStage 7 gives 7, while 0
// stays 0. A forced guide goes before a followed tip.
int GuideManager::getLevelId(int highestStage) const {
  int lead = 0;
  if (getCurrentGuideId() > 0) {
    lead = m_currentGuide->getLeadLevel();
  } else if (!getGuideTag() && getTipGuideCurrentForceGuideId() > 0) {
    lead = m_currentTipGuide->getLeadLevel();
  }
  return lead < 0 ? highestStage : lead;
}

}  // namespace plorx
