/*
 * Matches what the server says to the requests on their way, and picks those to send again. A
 * granted answer is matched by id and opt, a refusal by id and connection, and in both cases the
 * oldest fitting request leaves the list. A request that nobody needs any more stays in its place
 * as unwanted, so that its own answer still finds it. takeSilent() empties the list and hands back
 * what is still needed.
 */
#include "net/Unanswered.h"

#include <algorithm>
#include <utility>

namespace plorx {
namespace {

constexpr int64_t kLatest = 10;  // seconds after a poll, in which it may be refused

bool isAnswered(const SentRequest& request, const Unanswered::Awaited& awaited) {
  // A mere suspicion is not enough: while somebody still waits for this id and opt, the request
  // counts as unanswered.
  return request.perhapsHeard && !awaited(request.id, request.opt);
}

std::optional<SentRequest> takeFirst(std::vector<SentRequest>& requests,
                                     const std::function<bool(const SentRequest&)>& wanted) {
  const auto found = std::ranges::find_if(requests, wanted);
  if (found == requests.end()) return {};
  SentRequest request = std::move(*found);
  requests.erase(found);
  return request;
}

}  // namespace

std::optional<SentRequest> Unanswered::granted(int id, int opt) {
  const auto found = std::ranges::find_if(m_requests, [=](const SentRequest& request) {
    return request.id == id && request.opt == opt;
  });
  if (found == m_requests.end()) {
    // No request has this opt, yet the answer may belong to one of the same id. Which one is
    // unknown, so all of them are marked and none is removed.
    for (SentRequest& request : m_requests) request.perhapsHeard |= request.id == id;
    return {};
  }
  SentRequest answered = std::move(*found);
  // What was sent before it has been answered, or never will be.
  const auto next = m_requests.erase(found);
  m_requests.erase(
      std::remove_if(m_requests.begin(), next, [](const SentRequest& r) { return !r.wanted; }),
      next);
  // Who asked the same has heard it, too.
  for (SentRequest& request : m_requests) {
    // With two equal requests on their way, the first answer serves both: the second stays listed,
    // but takeSilent() will not send it again.
    request.wanted &= request.id != id || request.opt != answered.opt;
  }
  std::erase_if(m_grantedPolls, [id](const SentRequest& poll) { return poll.id == id; });
  if (answered.poll != 0) m_grantedPolls.push_back(answered);
  return answered;
}

std::optional<SentRequest> Unanswered::refused(int id, int connection, int64_t now,
                                               const Awaited& awaited) {
  const auto isOf = [=](const SentRequest& r) { return r.id == id && r.connection == connection; };
  auto request = takeFirst(
      m_requests, [&](const SentRequest& r) { return isOf(r) && !isAnswered(r, awaited); });
  if (!request) {
    // No open request fits, so the refusal may be for a poll that a push has seemed to answer.
    request = takeFirst(m_grantedPolls,
                        [&](const SentRequest& r) { return isOf(r) && now - r.sentAt <= kLatest; });
  }
  return request;
}

bool Unanswered::contains(int id) const {
  return std::ranges::find(m_requests, id, &SentRequest::id) != m_requests.end();
}

void Unanswered::forget() {
  for (SentRequest& request : m_requests) request.wanted = false;
}

std::vector<SentRequest> Unanswered::takeSilent(const Awaited& awaited) {
  std::vector<SentRequest> silent;
  for (SentRequest& request : std::exchange(m_requests, {})) {
    if (!request.wanted || isAnswered(request, awaited)) continue;
    const auto earlier = std::ranges::find_if(
        silent, [&](const SentRequest& r) { return r.id == request.id && r.opt == request.opt; });
    if (earlier != silent.end()) {
      // The later copy takes over the earlier one's askers and its standing as the player's own.
      // From 7, 8, 7 comes 8, 7, so the order is that of the last sending.
      request.askers.insert(request.askers.end(), earlier->askers.begin(), earlier->askers.end());
      if (earlier->poll == 0) request.poll = 0;
      silent.erase(earlier);
    }
    silent.push_back(std::move(request));
  }
  return silent;
}

}  // namespace plorx
