/*
 * Turns the command line into Switches or throws one line that names the bad switch. ReadSwitches
 * goes through the arguments once; the small readers throw the bare reason, and a single catch
 * puts the name before it. Conflicts between switches are tested after the loop, so their order on
 * the command line does not matter. SeedOfChance then works on the finished result.
 */
#include "app/Switches.h"

#include <charconv>
#include <random>
#include <stdexcept>

namespace Game {

namespace {

// A number from the front of the text; throws when there is none or it lies outside the range.
int takeNumber(std::string_view& text, int most) {
  int number = 0;
  // Stops at the first character that is no digit: "1080x1920" gives 1080 and leaves "x1920" to
  // the caller.
  const auto [end, failed] = std::from_chars(text.data(), text.data() + text.size(), number);
  // A number too big for int sets failed, so 99999999999 gets the same message as 0.
  if (failed != std::errc() || number < 1 || number > most)
    throw std::runtime_error(fmt::format("a number from 1 to {} expected", most));
  text.remove_prefix(static_cast<std::size_t>(end - text.data()));
  return number;
}

int readFrames(std::string_view text) {
  const int frames = takeNumber(text, 1'000'000'000);
  // takeNumber is content with the 5 of "5x"; the rest is refused here.
  if (!text.empty()) throw std::runtime_error("a number expected");
  return frames;
}

Vesko::Vec2i readSize(std::string_view text) {
  constexpr int kMost = 8192;
  const int width = takeNumber(text, kMost);
  if (!text.starts_with('x')) throw std::runtime_error("WIDTHxHEIGHT expected, such as 1080x1920");
  text.remove_prefix(1);
  const int height = takeNumber(text, kMost);
  if (!text.empty()) throw std::runtime_error("WIDTHxHEIGHT expected, such as 1080x1920");
  return {width, height};
}

}  // namespace

int SeedOfChance(const Switches& switches) {
  // A run with --shot counts as well, since ReadSwitches has given it a number of frames above 0.
  const bool isRepeatable = switches.headless || switches.frames > 0 || switches.input;
  return isRepeatable ? 1 : static_cast<int>(std::random_device()());
}

Switches ReadSwitches(std::span<const char* const> arguments) {
  constexpr int kFramesOfPicture = 60;
  Switches result;
  for (std::size_t i = 0; i < arguments.size(); ++i) {
    const std::string name = arguments[i];
    // Moves i on to the value, so the loop's own step then passes over it. As a following "--dev"
    // means that the value is missing, no value can begin with two dashes.
    const auto value = [&]() -> std::string {
      if (i + 1 == arguments.size() || std::string_view(arguments[i + 1]).starts_with("--"))
        throw std::runtime_error("a value is missing");
      return arguments[++i];
    };
    try {
      if (name == "--scene")
        result.scene = value();
      else if (name == "--headless")
        result.headless = true;
      else if (name == "--frames")
        result.frames = readFrames(value());
      else if (name == "--shot")
        result.picture = value();
      else if (name == "--size")
        result.size = readSize(value());
      else if (name == "--data")
        result.data = value();
      else if (name == "--dev")
        result.development = true;
      else if (name == "--input")
        result.input = value();
      else if (name == "--replay")
        result.replay = value();
      else if (name == "--autoplay")
        result.autoplay = value();
      else
        throw std::runtime_error("no such switch; README.md lists them");
    } catch (const std::runtime_error& fault) {
      // Makes, for example, "--size: a number from 1 to 8192 expected".
      throw std::runtime_error(name + ": " + fault.what());
    }
  }
  if (result.replay && result.input) throw std::runtime_error("--input: the recording says where its fingers were");
  if (result.picture && result.headless) throw std::runtime_error("--shot: there is no picture with --headless");
  // A count given with --frames is kept. With 0 the run would last until the player leaves.
  if (result.picture && result.frames == 0) result.frames = kFramesOfPicture;
  return result;
}

}  // namespace Game
