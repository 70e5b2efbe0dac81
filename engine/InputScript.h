#pragma once
#include <vector>

#include "engine/Files.h"
#include "engine/Input.h"

namespace Vesko {

// Touches written down by frame, for pictures and trials without a hand:
//
//   # frame  what  x    y      pixels from the bottom left
//   10       down  270  480
//   14       move  300  520
//   20       up                stays where it was, unless a point follows
//   20       down  90   90  1  the last number is the finger, 0 when left out
class InputScript {
 public:
  InputScript() = default;
  explicit InputScript(const Files::Path&);  // throws std::runtime_error with file and line

  void Play(int frame);  // call it before each frame, in order

 private:
  struct Entry {
    int frame;
    Touch touch;
  };
  void read(const std::string& line);

  std::vector<Entry> entries;
  std::size_t next = 0;
};

}  // namespace Vesko
