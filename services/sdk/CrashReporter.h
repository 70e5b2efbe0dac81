#pragma once
#include <map>
#include <mutex>
#include <string>
#include <string_view>

#include "services/sdk/Adapter.h"
#include "services/sdk/CallList.h"

namespace SDK {

// What a report of a crash will say besides where it happened.
class CrashReporter : public Adapter<CrashReporter> {
 public:
  static CrashReporter& Local();
  virtual void SetKey(std::string_view key, std::string_view value) = 0;
  virtual void Log(std::string_view line) = 0;  // from any thread
};

// Writes crash.txt.
class LocalCrashReporter final : public CrashReporter {
 public:
  void SetKey(std::string_view key, std::string_view value) override;
  void Log(std::string_view line) override;

  std::map<std::string, std::string, std::less<>> keys;
  CallList calls{"crash.txt"};

 private:
  std::mutex writing;
};

}  // namespace SDK
