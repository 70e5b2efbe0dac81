/*
 * Turns a text of timed touches into a checked list and feeds it to Input. The constructor reads
 * line by line and stops at the first fault, so a finished script has rising frames and consistent
 * fingers. Play then relies on that order and moves a single cursor forward, which makes a script
 * good for one run.
 */
#include "engine/InputScript.h"

#include <algorithm>
#include <charconv>
#include <sstream>
#include <stdexcept>

namespace Vesko {

namespace {

int toNumber(const std::string& word) {
  int number = 0;
  const auto [end, failed] = std::from_chars(word.data(), word.data() + word.size(), number);
  // The whole word must be used up: "1.5" stops at the point and is refused, as is a number too
  // large for int.
  if (failed != std::errc() || end != word.data() + word.size())
    throw std::runtime_error("'" + word + "' is no whole number");
  return number;
}

}  // namespace

InputScript::InputScript(const Files::Path& path) {
  const auto text = Files::Read(path);
  if (!text) throw std::runtime_error(path.string() + ": cannot be read");
  std::istringstream lines(*text);
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    // Blank and comment lines count too, so the number in an error matches the file.
    ++number;
    try {
      read(line.substr(0, line.find('#')));
    } catch (const std::runtime_error& fault) {
      throw std::runtime_error(fmt::format("{}:{}: {}", path.string(), number, fault.what()));
    }
  }
}

void InputScript::read(const std::string& line) {
  std::istringstream stream(line);
  std::vector<std::string> words;
  for (std::string word; stream >> word;) words.push_back(word);
  if (words.empty()) return;

  const int frame = toNumber(words[0]);
  // Equal frames are allowed, so one finger may lift and another land in the same frame.
  if (frame < 1 || (!entries.empty() && frame < entries.back().frame))
    throw std::runtime_error("frames count from 1 and only go up");
  const std::string what = words.size() > 1 ? words[1] : "";
  if (what != "down" && what != "move" && what != "up") throw std::runtime_error("down, move or up expected");
  const bool hasPoint = words.size() >= 4;
  if (words.size() > 5 || words.size() == 3 || (!hasPoint && what != "up"))
    throw std::runtime_error("expected: frame, down, move or up, x, y, finger");

  Touch touch;
  touch.id = words.size() == 5 ? toNumber(words[4]) : 0;
  // The finger's latest entry, searched from the back, tells whether it is down.
  const auto last =
      std::find_if(entries.rbegin(), entries.rend(), [&](const Entry& entry) { return entry.touch.id == touch.id; });
  const bool isDown = last != entries.rend() && last->touch.phase != TouchPhase::Ended;
  if (isDown == (what == "down"))
    throw std::runtime_error(fmt::format("finger {} is {} down", touch.id, isDown ? "already" : "not"));
  // Only "up" may come without a point, and the check above has proved that its finger is down, so
  // `last` exists here. After "14 move 300 520", a bare "20 up" ends at 300, 520.
  touch.position = hasPoint ? Vec2(toNumber(words[2]), toNumber(words[3])) : last->touch.position;
  touch.phase = what == "down" ? TouchPhase::Began : what == "move" ? TouchPhase::Moved : TouchPhase::Ended;
  entries.push_back({frame, touch});
}

void InputScript::Play(int frame) {
  // Catches up on entries of skipped frames as well, in file order.
  for (; next < entries.size() && entries[next].frame <= frame; ++next) Input::Inject(entries[next].touch);
}

}  // namespace Vesko
