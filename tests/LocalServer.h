/*
 * Serves a single connection from a thread of its own, so a test can make a real web request
 * without a network. The constructor returns with url ready for use; the destructor waits for the
 * thread.
 */
#pragma once
#include <arpa/inet.h>
#include <fmt/format.h>
#include <sys/socket.h>
#include <unistd.h>

#include <string>
#include <thread>

// Answers one request on this machine with a text, or with silence.
class Server {
 public:
  explicit Server(std::string answer) {
    // Port 0 lets the system pick a free one, which getsockname then reads back for url.
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    bind(listener, reinterpret_cast<sockaddr*>(&address), size);
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    // Listening starts before the thread does, so a client may connect as soon as the constructor
    // returns.
    listen(listener, 1);
    url = fmt::format("http://127.0.0.1:{}", ntohs(address.sin_port));
    thread = std::thread([this, answer = std::move(answer)] {
      const int connection = accept(listener, nullptr, nullptr);
      char request[1000];
      if (recv(connection, request, sizeof request, 0) > 0 && !answer.empty())
        send(connection, answer.data(), answer.size(), 0);
      else
        recv(connection, request, sizeof request, 0);  // until the other side gives up
      close(connection);
    });
  }
  ~Server() {
    // The thread waits in accept until a client connects, so a test has to make its request before
    // this object goes.
    thread.join();
    close(listener);
  }
  std::string url;

 private:
  const int listener = socket(AF_INET, SOCK_STREAM, 0);
  std::thread thread;
};
