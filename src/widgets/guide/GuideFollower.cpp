/*
 * Looks again and again at which guide runs, and plays its step through lead(), or leadOut() once
 * lead() has returned false, as soon as isReady() allows.
 */
#include "widgets/guide/GuideFollower.h"

#include "widgets/guide/Guidance.h"

namespace plorx {
namespace {

constexpr double kLostSeconds = 4;
constexpr int kMostRetries = 3;

}  // namespace

void GuideFollower::onEnter() {
  again();
  schedule("follow", [this](double seconds) { follow(seconds); });
}

void GuideFollower::again() {
  m_due = true;
  m_leadsOut = false;
  m_retries = 0;
}

void GuideFollower::follow(double seconds) {
  const int guide = GuideManager::getInstance().getRunningGuideId();
  if (std::exchange(m_guide, guide) != guide) again();
  const bool mayRetry = guide != 0 && m_retries < kMostRetries;
  const bool isLost = !GuideTip::live() && (m_leadsOut || mayRetry);
  if ((!m_due && !isLost) || !isReady(guide)) {
    m_idle = 0;
    return;
  }
  m_idle += seconds;
  // A due step and leadOut() go ahead at once. Only a retry waits, until m_idle has gathered
  // kLostSeconds without a break.
  if (!m_due && !m_leadsOut) {
    if (m_idle < kLostSeconds) return;
    ++m_retries;
  }
  m_idle = 0;
  m_due = false;
  if (!m_leadsOut) m_leadsOut = !lead(guide);
  if (m_leadsOut) leadOut();
}

bool GuideFollower::isReady(int) { return isFreeToLead(View(*parent())); }

}  // namespace plorx
