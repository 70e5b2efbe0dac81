/*
 * Runs HTTP transfers side by side on one curl multi handle. Get adds a transfer and returns
 * without waiting for it; Poll moves all of them on and collects those that are done. A finished
 * one leaves the list, gets its status and error filled in, and hands its callback to Post
 * together with the response. Transfers advance only within Poll, so it has to be called again and
 * again.
 */
#include "engine/Web.h"

#include <curl/curl.h>

#include <memory>
#include <utility>
#include <vector>

#include "engine/FrameLoop.h"
#include "engine/ProcessState.h"

namespace Vesko::Web {

namespace {

struct Request {
  std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> handle{curl_easy_init(), curl_easy_cleanup};
  std::function<void(const Response&)> onAnswer;
  Response response;
};

class Requests {
 public:
  Requests() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi = curl_multi_init();
  }
  ~Requests() {
    // Curl wants each easy handle out of the multi handle before it is freed, and its global state
    // goes last.
    for (const auto& request : running) curl_multi_remove_handle(multi, request->handle.get());
    running.clear();
    curl_multi_cleanup(multi);
    curl_global_cleanup();
  }

  void Start(const std::string& address, float timeoutSeconds, std::function<void(const Response&)> onAnswer) {
    Request& request = *running.emplace_back(std::make_unique<Request>());
    request.onAnswer = std::move(onAnswer);
    CURL* handle = request.handle.get();
    curl_easy_setopt(handle, CURLOPT_URL, address.c_str());
    curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(handle, CURLOPT_MAXREDIRS, 5L);
    // Curl takes whole milliseconds: 0.2 seconds become 200, and 0 means no limit.
    curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, static_cast<long>(timeoutSeconds * 1000));
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &request.response.body);
    curl_easy_setopt(
        handle, CURLOPT_WRITEFUNCTION, +[](char* data, std::size_t, std::size_t size, std::string* body) {
          body->append(data, size);
          return size;
        });
    curl_multi_add_handle(multi, handle);
  }

  void Poll() {
    if (running.empty()) return;
    int count = 0;
    curl_multi_perform(multi, &count);
    // The message does not survive curl_multi_remove_handle, so finish gets copies of its fields.
    while (const CURLMsg* message = curl_multi_info_read(multi, &count))
      if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
  }

 private:
  void finish(CURL* handle, CURLcode result) {
    const auto at = std::find_if(running.begin(), running.end(),
                                 [&](const auto& request) { return request->handle.get() == handle; });
    // Taken over before the erase, so that the handle lives on until its status is read below.
    const std::unique_ptr<Request> request = std::move(*at);
    running.erase(at);
    curl_multi_remove_handle(multi, handle);

    Response& response = request->response;
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    response.status = static_cast<int>(status);
    // A broken transfer counts first, even after a status of 200. To curl a complete 404 is a
    // success, so its error is made here, and its body is kept.
    if (result != CURLE_OK)
      response.error = curl_easy_strerror(result);
    else if (status >= 400)
      response.error = fmt::format("HTTP {}", status);
    Post([onAnswer = std::move(request->onAnswer), response = std::move(response)] { onAnswer(response); });
  }

  CURLM* multi;
  // Held by pointer: curl keeps the address of response.body while this vector grows and shrinks.
  std::vector<std::unique_ptr<Request>> running;
};

ProcessState<std::unique_ptr<Requests>> requests;  // from the first one on

}  // namespace

void Get(const std::string& address, float timeoutSeconds, std::function<void(const Response&)> onAnswer) {
  if (!*requests) *requests = std::make_unique<Requests>();
  (*requests)->Start(address, timeoutSeconds, std::move(onAnswer));
}

void Poll() {
  if (*requests) (*requests)->Poll();
}

}  // namespace Vesko::Web
