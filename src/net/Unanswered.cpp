#include "net/Unanswered.h"

#include <algorithm>
#include <utility>

namespace plorx {
namespace {

bool isAnswered(const SentRequest& request, const Unanswered::Awaited& awaited) {
  return request.perhapsHeard && !awaited(request.id, request.opt);
}

}  // namespace

std::optional<SentRequest> Unanswered::granted(int id, int opt) {
  const auto found = std::ranges::find_if(m_requests, [=](const SentRequest& request) {
    return request.id == id && request.opt == opt;
  });
  if (found == m_requests.end()) {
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
    request.wanted &= request.id != id || request.opt != answered.opt;
  }
  return answered;
}

std::optional<SentRequest> Unanswered::refused(int id, int connection, const Awaited& awaited) {
  const auto found = std::ranges::find_if(m_requests, [&](const SentRequest& request) {
    return request.id == id && request.connection == connection && !isAnswered(request, awaited);
  });
  if (found == m_requests.end()) return {};
  SentRequest request = std::move(*found);
  m_requests.erase(found);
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
      request.askers.insert(request.askers.end(), earlier->askers.begin(), earlier->askers.end());
      request.polled &= earlier->polled;
      silent.erase(earlier);
    }
    silent.push_back(std::move(request));
  }
  return silent;
}

}  // namespace plorx
