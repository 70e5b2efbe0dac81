#pragma once
#include <fstream>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace SDK {

// What a local stand-in was asked to do, a line for each call. With a file name they are also written to that file of
// the player's folder, which each run begins anew.
class CallList {
 public:
  explicit CallList(std::string_view fileName = {}) : fileName(fileName) {}

  void Add(std::string line);  // from any thread
  std::string Last() const { return lines.empty() ? "" : lines.back(); }
  bool Has(std::string_view part) const;  // in one of the lines

  std::vector<std::string> lines;

 private:
  std::string fileName;
  std::ofstream file;
  std::mutex writing;
};

}  // namespace SDK
