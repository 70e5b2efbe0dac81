#pragma once
#include <string>
#include <string_view>
#include <vector>

// Collects what is logged while it lives. Errors fail the running test unless one of these expects them.
class LogCapture {
 public:
  LogCapture();
  ~LogCapture();
  LogCapture(const LogCapture&) = delete;

  bool Has(std::string_view part) const { return Count(part) > 0; }
  int Count(std::string_view part) const;  // of lines that contain it
  std::vector<std::string> lines;

  static bool IsActive();

 private:
  int hook;
};
