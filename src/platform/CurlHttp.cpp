/*
 * Runs HTTP requests through libcurl's multi interface on one worker thread and brings their
 * results back to the game thread. A request becomes a Transfer, which moves to the Worker, while
 * its callbacks stay behind in m_callers under the same id. The worker begins it, lets curl drive
 * it and ends it; progress and answers go through tell() into the frame queue, and onProgress() or
 * onDone() then finds the callbacks by id. Downloads run one at a time, other requests side by
 * side.
 */
#include "platform/CurlHttp.h"

#include <curl/curl.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdio>
#include <list>
#include <mutex>
#include <thread>

#include "engine/base/FrameQueue.h"
#include "platform/Files.h"
#include "platform/Unreached.h"

namespace plorx {
namespace {

constexpr long kConnectSeconds = 10;
constexpr long kSilentSeconds = 30;  // without a byte, a transfer counts as lost
// 4 << 20 is 4,194,304 bytes. A download replaces this with its own limit.
constexpr int64_t kLongestText = 4 << 20;
// The longest sleep between two rounds; add() and the destructor wake the thread earlier.
constexpr int kPollMilliseconds = 200;

// Without what a request tells it.
std::string serverOf(const std::string& url) {
  return url.substr(0, url.find_first_of("/?", url.find("://") + 3));
}

struct CloseFile {
  void operator()(std::FILE* file) const { std::fclose(file); }
};
struct CloseHandle {
  void operator()(CURL* handle) const { curl_easy_cleanup(handle); }
};
struct CloseMulti {
  void operator()(CURLM* multi) const { curl_multi_cleanup(multi); }
};

}  // namespace

// One request. Made on the game thread, from then on the worker's alone.
class CurlHttp::Transfer {
 public:
  // Counts m_lastId up without a lock, so it must not run on the worker.
  Transfer(CurlHttp& http, std::string url, std::weak_ptr<const void> life)
      : m_http(http), m_id(++http.m_lastId), m_url(std::move(url)), m_life(std::move(life)) {}

  int id() const { return m_id; }
  void sendForm(std::string text) { m_form = std::move(text); }
  void saveAs(std::string file, int64_t limit) {
    m_file = std::move(file);
    m_room = limit;
  }
  bool isDownload() const { return !m_file.empty(); }
  CURL* handle() const { return m_handle.get(); }

  // False when the part file cannot be opened. There is no handle then, and the worker calls end()
  // at once.
  bool begin() {
    if (isDownload()) {
      m_out.reset(std::fopen(part().c_str(), "wbe"));
      if (!m_out) return noteFailure();
    }
    m_handle.reset(curl_easy_init());
    set(CURLOPT_URL, m_url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // never waits for a host name that is being looked up
    set(CURLOPT_CONNECTTIMEOUT, kConnectSeconds);
    set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    set(CURLOPT_LOW_SPEED_TIME, kSilentSeconds);
    set(CURLOPT_ERRORBUFFER, m_error);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_WRITEFUNCTION, &Transfer::write);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_XFERINFODATA, this);
    set(CURLOPT_XFERINFOFUNCTION, &Transfer::progress);
    // curl does not copy these bytes, so m_form has to stay unchanged until the transfer is over.
    if (!m_form.empty()) {
      set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(m_form.size()));
      set(CURLOPT_POSTFIELDS, m_form.data());
    }
    return true;
  }

  void end(CURLcode result, Unreached& unreached) {
    HttpAnswer answer;
    // CURLE_OK only means that the exchange was completed: a 404 comes this way too, with its
    // status and text.
    if (result == CURLE_OK) {
      long status = 0;
      curl_easy_getinfo(handle(), CURLINFO_RESPONSE_CODE, &status);
      answer = {static_cast<int>(status), std::move(m_text)};
    } else if (m_room < 0) {
      // write() has stopped the transfer, for which curl itself would only report a write error.
      answer.text = "longer than it may be";
    } else {
      answer.text = *m_error ? m_error : curl_easy_strerror(result);
    }
    // Any status proves that the server was reached, even if the transfer broke later. An owner
    // who has gone, or a file that could not be opened, says nothing about the server.
    if (hasAnswered()) {
      unreached.forget(serverOf(m_url));
    } else if (handle() && result != CURLE_ABORTED_BY_CALLBACK) {
      unreached.tell(serverOf(m_url), answer.text);
    }
    // keepFile() runs for failed downloads too, because it also removes the part file. Only a
    // success that could not be kept is turned into a failure with status 0.
    if (isDownload() && !keepFile(answer.isSuccess()) && answer.isSuccess())
      answer = {0, "cannot write " + m_file};
    // Set last, since the line above may have replaced the whole answer.
    answer.diskFull = m_diskFull;
    // Takes copies of the id and the answer, as this Transfer is destroyed before the call runs.
    m_http.tell([&http = m_http, id = m_id, answer] { http.onDone(id, answer); });
  }

 private:
  template <class Value>
  void set(CURLoption option, Value value) {
    curl_easy_setopt(handle(), option, value);
  }

  bool hasAnswered() const {
    long status = 0;
    return handle() && curl_easy_getinfo(handle(), CURLINFO_RESPONSE_CODE, &status) == CURLE_OK &&
           status != 0;
  }

  std::string part() const { return m_file + ".part"; }

  // Text goes into the part file first and gets its real name only when it is complete and on the
  // disk, so a broken download leaves an earlier file as it was.
  bool keepFile(bool whole) {
    if (!m_out) return false;
    std::FILE* out = m_out.get();
    // noteFailure() stands inside the condition to read errno before another call can change it.
    whole = whole && !m_life.expired() &&
            ((std::fflush(out) == 0 && ::fsync(fileno(out)) == 0) || noteFailure());
    m_out.reset();
    if (whole && (std::rename(part().c_str(), m_file.c_str()) == 0 || noteFailure())) return true;
    std::remove(part().c_str());
    return false;
  }

  // Right after a call that could not write.
  bool noteFailure() {
    m_diskFull = diskIsFull(errno);
    return false;
  }

  static size_t write(const char* bytes, size_t size, size_t count, void* self) {
    auto& transfer = *static_cast<Transfer*>(self);
    // Counted before anything is stored: with a limit of 100, pieces of 60 and 50 leave 40 and
    // then -10, and the second piece is not written.
    transfer.m_room -= static_cast<int64_t>(size * count);
    if (transfer.m_room < 0) return 0;  // ends the transfer
    if (transfer.m_out) {
      const size_t written = std::fwrite(bytes, size, count, transfer.m_out.get());
      if (written < count) transfer.noteFailure();
      // A count smaller than what curl handed over makes it end the transfer with an error.
      return written;
    }
    transfer.m_text.append(bytes, size * count);
    return size * count;
  }

  // curl calls this also while no bytes arrive, so a transfer whose owner has gone ends soon. The
  // total is 0 as long as the size is unknown.
  static int progress(void* self, curl_off_t total, curl_off_t now, curl_off_t, curl_off_t) {
    auto& transfer = *static_cast<Transfer*>(self);
    if (transfer.m_life.expired()) return 1;
    if (total > 0 && transfer.isDownload())
      transfer.show(100.0 * static_cast<double>(now) / static_cast<double>(total));
    return 0;
  }

  // Steps of at least 0.1 keep a large download from flooding the queue. After 99.95 the 100 is
  // not told, so the end shows only in the done call.
  void show(double percent) {
    if (percent < m_shown + 0.1) return;
    m_shown = percent;
    m_http.tell([&http = m_http, id = m_id, percent] { http.onProgress(id, percent); });
  }

  CurlHttp& m_http;
  const int m_id;
  const std::string m_url;
  const std::weak_ptr<const void> m_life;
  std::string m_form, m_file, m_text;
  std::unique_ptr<std::FILE, CloseFile> m_out;
  std::unique_ptr<CURL, CloseHandle> m_handle;
  int64_t m_room = kLongestText;
  bool m_diskFull = false;
  double m_shown = 0;
  char m_error[CURL_ERROR_SIZE] = {};
};

class CurlHttp::Worker {
 public:
  Worker() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    m_multi.reset(curl_multi_init());
    // Started last, because work() uses the multi handle from its first round.
    m_thread = std::thread([this] { work(); });
  }
  ~Worker() {
    // The flag is set before the wake-up, or the thread could see the old value and go back to
    // sleep. The multi handle may go only after the join.
    m_ending = true;
    curl_multi_wakeup(m_multi.get());
    m_thread.join();
    m_multi.reset();
    curl_global_cleanup();
  }

  void add(std::unique_ptr<Transfer> transfer) {
    {
      const std::lock_guard lock(m_mutex);
      m_added.push_back(std::move(transfer));
    }
    curl_multi_wakeup(m_multi.get());
  }

 private:
  using Transfers = std::list<std::unique_ptr<Transfer>>;

  void work() {
    while (!m_ending) {
      begin();
      int count = 0;
      curl_multi_perform(m_multi.get(), &count);
      bool ended = false;
      while (const CURLMsg* message = curl_multi_info_read(m_multi.get(), &count)) {
        // Handle and result are passed by value: the message is no longer valid once end() removes
        // the handle.
        end(message->easy_handle, message->data.result);
        ended = true;
      }
      // After an end there is no sleep, so that a waiting download can begin at once.
      if (!ended) curl_multi_poll(m_multi.get(), nullptr, 0, kPollMilliseconds, nullptr);
    }
    // curl wants a handle out of the multi handle before it is cleaned up.
    for (const auto& transfer : m_running)
      curl_multi_remove_handle(m_multi.get(), transfer->handle());
  }

  void begin() {
    {
      // Splicing only relinks the nodes, so the game thread hardly waits for the lock; files are
      // opened after it is released.
      const std::lock_guard lock(m_mutex);
      m_waiting.splice(m_waiting.end(), m_added);
    }
    bool downloads =
        std::ranges::any_of(m_running, [](const auto& one) { return one->isDownload(); });
    for (auto next = m_waiting.begin(); next != m_waiting.end();) {
      // The iterator moves on first, since this node is about to leave the list.
      const auto transfer = next++;
      // With download A, text B and download C waiting, A and B begin, and C stays until A is no
      // longer running.
      if ((*transfer)->isDownload() && std::exchange(downloads, true)) continue;
      if ((*transfer)->begin()) {
        curl_multi_add_handle(m_multi.get(), (*transfer)->handle());
        m_running.splice(m_running.end(), m_waiting, transfer);
      } else {
        (*transfer)->end(CURLE_WRITE_ERROR, m_unreached);
        m_waiting.erase(transfer);
      }
    }
  }

  void end(CURL* handle, CURLcode result) {
    curl_multi_remove_handle(m_multi.get(), handle);
    const auto transfer =
        std::ranges::find(m_running, handle, [](const auto& running) { return running->handle(); });
    (*transfer)->end(result, m_unreached);
    m_running.erase(transfer);
  }

  std::unique_ptr<CURLM, CloseMulti> m_multi;
  std::atomic<bool> m_ending = false;
  std::mutex m_mutex;
  Transfers m_added;               // under the mutex
  Transfers m_waiting, m_running;  // the thread's own
  Unreached m_unreached;
  std::thread m_thread;
};

CurlHttp::CurlHttp(std::shared_ptr<FrameQueue> queue)
    : m_queue(std::move(queue)),
      m_worker(std::async(std::launch::async, [] { return std::make_unique<Worker>(); })) {}

// m_worker is declared last and so destroyed first: its thread is joined while the queue and
// m_life, which tell() uses, still exist.
CurlHttp::~CurlHttp() = default;

void CurlHttp::get(const std::string& url, const Owner& owner, Done done) {
  auto transfer = std::make_unique<Transfer>(*this, url, owner.life());
  m_callers.emplace(transfer->id(), Caller{owner.life(), nullptr, std::move(done)});
  m_worker.get()->add(std::move(transfer));
}

// Enters no Caller, so onDone() finds nothing and drops the answer. The life is this object's own,
// as there is no owner to follow.
void CurlHttp::post(const std::string& url, const std::string& text) {
  auto transfer = std::make_unique<Transfer>(*this, url, m_life);
  transfer->sendForm(text);
  m_worker.get()->add(std::move(transfer));
}

void CurlHttp::download(const std::string& url, const std::string& path, int64_t limit,
                        const Owner& owner, Progress progress, Done done) {
  auto transfer = std::make_unique<Transfer>(*this, url, owner.life());
  transfer->saveAs(path, limit);
  m_callers.emplace(transfer->id(), Caller{owner.life(), std::move(progress), std::move(done)});
  m_worker.get()->add(std::move(transfer));
}

void CurlHttp::tell(std::function<void()> call) const {
  m_queue->post([life = m_life, call = std::move(call)] {
    if (!life.expired()) call();
  });
}

void CurlHttp::onProgress(int id, double percent) {
  const auto caller = m_callers.find(id);
  if (caller == m_callers.end() || caller->second.life.expired()) return;
  // Calls a copy, which stays valid even if the entry goes away during the call.
  if (const Progress progress = caller->second.progress) progress(percent);
}

void CurlHttp::onDone(int id, const HttpAnswer& answer) {
  // The entry leaves the map before the call, so the callback is free to start further requests.
  const auto caller = m_callers.extract(id);
  if (caller && !caller.mapped().life.expired() && caller.mapped().done)
    caller.mapped().done(answer);
}

}  // namespace plorx
