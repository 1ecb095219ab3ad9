#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace plorx {

struct SentRequest {
  int id, opt;
  std::string body, address;
  int poll;                   // the number of the poll that has sent it, 0 for the player
  std::vector<int> askers;    // their numbers in the registry of those who wait
  int connection = 0;         // over which it went
  int64_t sentAt = 0;         // by the device's clock
  bool wanted = true;         // whether somebody may still need its answer
  bool repeated = false;      // the server may have carried out an earlier copy
  bool perhapsHeard = false;  // its id has come since, under an opt that nobody has sent
};

// The requests on their way, in the order of their sending. The answers of one connection come in
// the same order, so even a refusal, which names no opt, finds its own.
class Unanswered {
 public:
  // Whether somebody waits for an answer of this id and opt.
  using Awaited = std::function<bool(int id, int opt)>;

  void add(SentRequest request) { m_requests.push_back(std::move(request)); }
  // Each returns the request that is answered, and none if the server speaks unasked.
  std::optional<SentRequest> granted(int id, int opt);
  std::optional<SentRequest> refused(int id, int connection, int64_t now, const Awaited& awaited);
  bool empty() const { return m_requests.empty(); }
  bool contains(int id) const;
  // Nobody waits any more. What has been sent will be answered all the same.
  void forget();
  void clear() {
    m_requests.clear();
    m_grantedPolls.clear();
  }

  // All that must be sent again, and forgets the rest. Of equal requests, the last one.
  std::vector<SentRequest> takeSilent(const Awaited& awaited);

 private:
  std::vector<SentRequest> m_requests;
  // The last of each id. What has answered it may have been a push of the same opt, and a refusal
  // still come.
  std::vector<SentRequest> m_grantedPolls;
};

}  // namespace plorx
