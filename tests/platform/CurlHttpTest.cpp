/*
 * Sends requests through CurlHttp to servers on the loopback and checks what its callbacks get.
 * The helpers get() and download() start a request, run frames of the FrameQueue until the answer
 * is there, and return it. Status 0 stands for a request without a usable HTTP answer, with the
 * reason in the text. Downloads go to a ".part" name first, which the tests look for after
 * failures and also use to stage a full disk. Server callbacks run beside the test, which waits on
 * atomics before it relies on what they did.
 */
#include "platform/CurlHttp.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <atomic>
#include <cstdio>

#include "support/Frames.h"
#include "support/LoopbackServer.h"
#include "support/TempDir.h"

namespace plorx {
namespace {

// The length is given apart from the text, so that a server can announce more than it sends.
std::string answer(int status, const std::string& text, size_t length) {
  return "HTTP/1.1 " + std::to_string(status) +
         " x\r\nConnection: close\r\nContent-Length: " + std::to_string(length) + "\r\n\r\n" + text;
}
std::string answer(int status, const std::string& text) {
  return answer(status, text, text.size());
}

constexpr int64_t kAny = INT64_MAX;

class CurlHttpTest : public testing::Test {
 protected:
  HttpAnswer get(const std::string& url) {
    std::optional<HttpAnswer> got;
    m_http.get(url, m_owner, [&](const HttpAnswer& answer) { got = answer; });
    EXPECT_FALSE(got) << "called before the next frame";
    EXPECT_TRUE(runFramesUntil(*m_queue, [&] { return got.has_value(); }));
    // -1 tells a callback that never came from status 0, with which a failed request is reported.
    return got.value_or(HttpAnswer{-1, ""});
  }
  HttpAnswer download(const std::string& url, const std::string& path, int64_t limit = kAny) {
    std::optional<HttpAnswer> got;
    // Progress is added to m_progress and not cleared here, so a test that looks at it must empty
    // the list first.
    m_http.download(
        url, path, limit, m_owner, [this](double percent) { m_progress.push_back(percent); },
        [&](const HttpAnswer& answer) { got = answer; });
    EXPECT_TRUE(runFramesUntil(*m_queue, [&] { return got.has_value(); }));
    return got.value_or(HttpAnswer{-1, ""});
  }

  const TempDir m_dir;
  const std::shared_ptr<FrameQueue> m_queue = std::make_shared<FrameQueue>();
  const Owner m_owner;
  std::vector<double> m_progress;
  // Declared last and so destroyed first, before the owner, the progress list and the queue that
  // its requests use.
  CurlHttp m_http{m_queue};
};

TEST_F(CurlHttpTest, StatusAndTextOfEveryAnswer) {
  const LoopbackServer server([](LoopbackServer::Peer peer) {
    const std::string request = peer.receiveRequest();
    // "GET /" takes five characters, so "GET /404 HTTP/1.1" leaves "404 HTTP/1.1", of which stoi
    // reads 404 and stops at the space.
    peer.send(answer(std::stoi(request.substr(5)), "text of " + request.substr(5, 3)));
  });
  for (const int status : {200, 206, 207, 404, 500}) {
    const HttpAnswer got = get(server.url("/" + std::to_string(status)));
    EXPECT_EQ(got.status, status);
    EXPECT_EQ(got.text, "text of " + std::to_string(status));
    // Of the codes tried, 200 and 206 count as success, but 207 does not.
    EXPECT_EQ(got.isSuccess(), status <= 206);
  }
}

TEST_F(CurlHttpTest, WithoutAWholeAnswerTheCallStillComesBack) {
  const LoopbackServer server([](LoopbackServer::Peer peer) {
    peer.receiveRequest();
    peer.send(answer(200, "half", 8));
  });
  // In turn an answer of 4 bytes where 8 were announced, a port nobody listens on, a name that
  // does not resolve, a file that does exist, and no address at all. The file shows that its
  // scheme is refused, not that reading failed.
  for (const std::string& url : {server.url("/cut"), std::string("http://127.0.0.1:1/"),
                                 std::string("http://no-such.invalid/"),
                                 "file://" + m_dir.put("secret", "x"), std::string()}) {
    const HttpAnswer got = get(url);
    EXPECT_EQ(got.status, 0) << url;
    EXPECT_NE(got.text, "") << url;
  }
}

TEST_F(CurlHttpTest, AServerThatCannotBeReachedIsNamedOnceWithTheReason) {
  testing::internal::CaptureStderr();
  get("http://127.0.0.1:1/install?device=7");
  get("http://127.0.0.1:1/other");
  // Both requests differ only behind the port, so they share one line, and the path with its query
  // does not appear in it.
  EXPECT_THAT(testing::internal::GetCapturedStderr(),
              testing::MatchesRegex("cannot reach http://127.0.0.1:1: [^\n]+\n"));
}

TEST_F(CurlHttpTest, AServerWithACertificateOfItsOwnMakingIsRefused) {
  const std::string key = m_dir / "key.pem", certificate = m_dir / "certificate.pem";
  // Makes a self-signed certificate; -nodes leaves the key without a password, so the server below
  // starts without asking for one.
  ASSERT_EQ(std::system(("openssl req -x509 -newkey rsa:2048 -nodes -subj /CN=localhost -keyout " +
                         key + " -out " + certificate + " 2>/dev/null")
                            .c_str()),
            0);
  // pclose waits for the child, so the child must end by itself: after one connection, or after 20
  // seconds at the latest. With exec no shell stays in between.
  const std::unique_ptr<std::FILE, int (*)(std::FILE*)> server(
      ::popen(("exec timeout 20 openssl s_server -www -naccept 1 -accept 127.0.0.1:0 -key " + key +
               " -cert " + certificate + " 2>&1")
                  .c_str(),
              "r"),
      ::pclose);
  int port = 0;
  // Port 0 lets the system choose, and the server prints its choice. Lines of another form leave
  // port at 0; the end of the output ends the loop.
  for (char line[200]; port == 0 && std::fgets(line, sizeof line, server.get());)
    std::sscanf(line, "ACCEPT 127.0.0.1:%d", &port);
  ASSERT_NE(port, 0);
  const HttpAnswer got = get("https://localhost:" + std::to_string(port) + "/");
  EXPECT_EQ(got.status, 0);
  // Status 0 alone would also fit a server that was not reached, so the reason has to speak of the
  // certificate.
  EXPECT_NE(got.text.find("certificate"), std::string::npos) << got.text;
}

TEST_F(CurlHttpTest, TakesNoMoreThanWasAnnouncedOrATextMayHave) {
  const LoopbackServer server([&](LoopbackServer::Peer peer) {
    const bool text = peer.receiveRequest().starts_with("GET /text ");
    // A text gets 4194305 bytes, one more than 4 MiB. The kit has 1000, which a limit of 999
    // refuses and a limit of 1000 still takes.
    peer.send(answer(200, std::string(text ? (4 << 20) + 1 : 1000, 'k')));
  });
  EXPECT_EQ(get(server.url("/text")).status, 0);
  EXPECT_EQ(download(server.url("/kit"), m_dir / "kit.zip", 999).status, 0);
  EXPECT_TRUE(std::filesystem::is_empty(m_dir.path()));
  EXPECT_TRUE(download(server.url("/kit"), m_dir / "kit.zip", 1000).isSuccess());
}

TEST_F(CurlHttpTest, AFileAppearsOnlyWhenItIsWhole) {
  const std::string content(3'000'000, 'k');
  const LoopbackServer server([&](LoopbackServer::Peer peer) {
    const std::string request = peer.receiveRequest();
    if (request.starts_with("GET /whole ")) peer.send(answer(200, content));
    // Sends the whole content but announces one byte more, so only the missing byte tells it from
    // a good download.
    if (request.starts_with("GET /cut ")) peer.send(answer(200, content, content.size() + 1));
    if (request.starts_with("GET /none ")) peer.send(answer(404, "not here"));
  });
  for (const char* name : {"cut", "none"}) {
    EXPECT_FALSE(download(server.url(std::string("/") + name), m_dir / "kit.zip").isSuccess())
        << name;
    EXPECT_TRUE(std::filesystem::is_empty(m_dir.path())) << name;
  }
  EXPECT_EQ(download(server.url("/whole"), m_dir / "no/such/folder/kit.zip").status, 0);

  m_progress.clear();
  EXPECT_TRUE(download(server.url("/whole"), m_dir / "kit.zip").isSuccess());
  EXPECT_EQ(m_dir.get("kit.zip"), content);
  EXPECT_FALSE(std::filesystem::exists(m_dir / "kit.zip.part"));
  // Has to stop the test here, since back() of an empty list is undefined.
  ASSERT_FALSE(m_progress.empty());
  EXPECT_TRUE(std::is_sorted(m_progress.begin(), m_progress.end()));
  EXPECT_EQ(m_progress.back(), 100);
}

TEST_F(CurlHttpTest, AFullDiskIsNoFaultOfTheNetwork) {
  const LoopbackServer server([](LoopbackServer::Peer peer) {
    const size_t length = std::stoul(peer.receiveRequest().substr(5));
    peer.send(answer(200, std::string(length, 'k')));
  });
  for (const char* length : {"/1", "/3000000"}) {  // refused at the end, and in between
    // Writing to /dev/full fails with ENOSPC, and the link leads the download there.
    // create_symlink throws if the name is taken, so the second round also needs the first to have
    // removed its part file.
    std::filesystem::create_symlink("/dev/full", m_dir / "kit.zip.part");
    const HttpAnswer got = download(server.url(length), m_dir / "kit.zip");
    EXPECT_EQ(got.status, 0);
    EXPECT_TRUE(got.diskFull);
  }
  // A missing folder is a failure as well, but must not be taken for a full disk.
  EXPECT_FALSE(download(server.url("/1"), m_dir / "no/such/folder/kit.zip").diskFull);
}

TEST_F(CurlHttpTest, DownloadsRunOneAfterAnother) {
  std::atomic<int> open = 0, most = 0;
  const LoopbackServer server([&](LoopbackServer::Peer peer) {
    most = std::max(most.load(), ++open);
    peer.receiveRequest();
    // Counted down before the answer goes out, because the client may start the next download as
    // soon as it has it, and the two would seem to overlap.
    --open;
    peer.send(answer(200, "x"));
  });
  std::string order;
  for (const char name : {'a', 'b', 'c', 'd'}) {
    m_http.download(
        server.url("/"), m_dir / std::string(1, name), kAny, m_owner, nullptr,
        [&, name](const HttpAnswer& answer) { order += answer.isSuccess() ? name : '-'; });
  }
  EXPECT_TRUE(runFramesUntil(*m_queue, [&] { return order.size() == 4; }));
  EXPECT_EQ(order, "abcd");
  EXPECT_EQ(most, 1);
}

TEST_F(CurlHttpTest, RequestsEndWithTheirOwner) {
  std::atomic<bool> begun = false, cut = false;
  const LoopbackServer server([&](LoopbackServer::Peer peer) {
    if (!peer.receiveRequest().starts_with("GET /endless ")) {
      peer.send(answer(200, ""));
      return;
    }
    // Announces 1000000 bytes and sends six, so the download stays open until the client gives it
    // up. The receive that follows comes back empty once that has happened.
    begun = peer.send(answer(200, "begins", 1'000'000));
    cut = peer.receive().empty();
  });
  int calls = 0;
  {
    // Ends with the block, while the download is still running, which must cut the connection and
    // silence the callback.
    const Owner screen;
    m_http.download(server.url("/endless"), m_dir / "kit.zip", kAny, screen, nullptr,
                    [&](const HttpAnswer&) { ++calls; });
    ASSERT_TRUE(runFramesUntil(*m_queue, [&] { return begun.load(); }));
  }
  ASSERT_TRUE(runFramesUntil(*m_queue, [&] { return cut.load(); }));
  // As downloads run one at a time, this succeeds only if the abandoned one has made way. Its
  // frames also give a late callback the chance to show up in calls.
  EXPECT_TRUE(download(server.url("/"), m_dir / "next").isSuccess());
  EXPECT_EQ(calls, 0);
  EXPECT_FALSE(std::filesystem::exists(m_dir / "kit.zip.part"));
}

TEST_F(CurlHttpTest, PostsAForm) {
  // A plain string written by the server's side. The test reads it only after whole is set, which
  // comes after the last change.
  std::string received;
  std::atomic<bool> whole = false;
  const LoopbackServer server([&](LoopbackServer::Peer peer) {
    while (!received.ends_with("data={}")) received += peer.receive();
    peer.send(answer(200, ""));
    whole = true;
  });
  m_http.post(server.url("/log"), "gameid=1&data={}");
  ASSERT_TRUE(runFramesUntil(*m_queue, [&] { return whole.load(); }));
  EXPECT_TRUE(received.starts_with("POST /log "));
  EXPECT_TRUE(received.ends_with("\r\n\r\ngameid=1&data={}"));
}

TEST(UrlEncodeTest, KeepsOnlyPlainLettersAndDigits) {
  // Encoding goes byte by byte, so the one character 仙 becomes the three bytes of its UTF-8 form.
  // A space turns into %20, not into a plus sign.
  EXPECT_EQ(urlEncode("aZ09-._~ &=/仙"), "aZ09-._~%20%26%3D%2F%E4%BB%99");
}

}  // namespace
}  // namespace plorx
