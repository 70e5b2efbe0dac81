/*
 * Checks that a request is answered once, with a body or with an error, by running real transfers
 * against a local server that sends a fixed text. The helper turns the callback into a return
 * value by stepping the frame loop until the answer is there.
 */
#include "engine/Web.h"

#include <gtest/gtest.h>
#include <chrono>
#include <thread>

#include "engine/FrameLoop.h"
#include "tests/LocalServer.h"

using namespace Vesko;

namespace {

Web::Response get(const std::string& url, float timeout) {
  std::optional<Web::Response> found;
  Web::Get(url, timeout, [&](const Web::Response& response) {
    EXPECT_FALSE(found) << "answered twice";
    found = response;
  });
  // With a millisecond of sleep in each round this waits at least two seconds, longer than the
  // longest timeout used below.
  for (int i = 0; i < 2000 && !found; ++i) {
    FrameLoop::Step();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_TRUE(found) << "no answer, and no end either";
  return found.value_or(Web::Response{});
}

TEST(Web, EveryRequestEndsInABodyOrAReason) {
  struct Case {
    std::string answer;
    int status;
    std::string body, error;
  };
  for (const Case& expected : {Case{"HTTP/1.0 200 OK\r\n\r\n{\"lives\":5}", 200, "{\"lives\":5}", ""},
                               {"HTTP/1.0 404 Not Found\r\n\r\nno", 404, "no", "HTTP 404"},
                               {"HTTP/1.0 302 Found\r\nLocation: file:///etc/passwd\r\n\r\n", 302, "", "protocol"},
                               {"HTTP/1.0 200 OK\r\nContent-Length: 9\r\n\r\nhalf", 200, "half", "partial"},
                               {"", 0, "", "Timeout"}}) {
    const Server server(expected.answer);
    const auto response = get(server.url, 0.2f);
    EXPECT_EQ(response.status, expected.status) << expected.answer;
    EXPECT_EQ(response.body, expected.body) << expected.answer;
    // Curl words most of these errors, so only their presence and a fragment are compared.
    EXPECT_EQ(response.error.empty(), expected.error.empty()) << response.error;
    EXPECT_NE(response.error.find(expected.error), std::string::npos) << response.error;
  }
  // No server is started for these two: one has to fail at connecting, the other at the list of
  // allowed protocols.
  EXPECT_FALSE(get("http://127.0.0.1:1/", 1).error.empty());
  EXPECT_FALSE(get("file:///etc/passwd", 1).error.empty());
}

}  // namespace
