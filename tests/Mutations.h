/*
 * Builds copies of a text, each put through a few random edits: a byte overwritten, a piece erased
 * or a piece copied in.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/Random.h"

// Damaged versions of a text, the same ones in each run.
inline std::vector<std::string> Mutations(const std::string& sound, int count) {
  Vesko::RandomGenerator random(5);
  std::vector<std::string> all;
  while (static_cast<int>(all.size()) < count) {
    std::string text = sound;
    // An erase can empty the text, which ends its edits early.
    for (int changes = random.Range(1, 4); changes > 0 && !text.empty(); --changes) {
      const auto at = static_cast<std::size_t>(random.Range(0, static_cast<int>(text.size())));
      const auto length = static_cast<std::size_t>(random.Range(1, 9));
      switch (random.Range(0, 3)) {
        case 0:
          text[at] = static_cast<char>(random.Range(0, 256));
          break;
        case 1:
          text.erase(at, length);
          break;
        case 2:
          // With 10 characters and at = 3 the piece starts at 7, so at most 3 are copied.
          text.insert(at, text.substr(text.size() - at, length));
          break;
      }
    }
    all.push_back(std::move(text));
  }
  return all;
}
