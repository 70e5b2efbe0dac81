#pragma once
#include <functional>
#include <string>

namespace Vesko::Web {

struct Response {
  int status = 0;  // of HTTP; 0 when nothing answered
  std::string body;
  std::string error;  // empty for an answer that is not itself an error
};

// Asks an http(s) address. The answer, or the reason why there is none, arrives once, at the start of a later frame.
void Get(const std::string& address, float timeoutSeconds, std::function<void(const Response&)> onAnswer);

void Poll();  // only the frame loop calls this

}  // namespace Vesko::Web
