/*
 * Tests reading and seeding without starting the game: one long command line, the choice between a
 * new and a fixed seed, and a table of faulty lines with the beginning of the message that each
 * must give.
 */
#include "app/Switches.h"

#include <gtest/gtest.h>

#include <set>
#include <stdexcept>

using namespace Game;

namespace {

TEST(Switches, AreRead) {
  const Switches all = ReadSwitches(std::array{"--scene", "shapes", "--shot", "out.png", "--size", "1080x1920",
                                               "--data", "here", "--dev", "--input", "touches.txt"});
  EXPECT_EQ(all.scene, "shapes");
  EXPECT_EQ(all.picture, "out.png");
  // No --frames was given, so this number comes from --shot; the next to last line of this test
  // shows that a given 5 wins over it.
  EXPECT_EQ(all.frames, 60) << "a picture shows the 60th frame";
  EXPECT_EQ(all.size, Vesko::Vec2i(1080, 1920));
  EXPECT_EQ(all.data, "here");
  EXPECT_EQ(all.input, "touches.txt");
  EXPECT_TRUE(all.development);
  EXPECT_FALSE(all.headless);
  EXPECT_EQ(ReadSwitches(std::array{"--frames", "5", "--shot", "a.png"}).frames, 5);
}

TEST(Switches, ChanceIsNewEachTimeUnlessARunMustBeTheSame) {
  // The set drops equal numbers, so the test would fail only if all three draws were the same.
  const std::set<int> drawn{SeedOfChance({}), SeedOfChance({}), SeedOfChance({})};
  EXPECT_GT(drawn.size(), 1u);
  // Every line is read and seeded twice, and both seeds must agree. "--shot" belongs here through
  // the 60 frames it brings along.
  for (const std::vector<const char*>& fixed : std::vector<std::vector<const char*>>{
           {"--headless"}, {"--frames", "9"}, {"--shot", "a.png"}, {"--input", "touches.txt"}})
    EXPECT_EQ(SeedOfChance(ReadSwitches(fixed)), SeedOfChance(ReadSwitches(fixed))) << fixed[0];
}

TEST(Switches, ABadOneIsNamed) {
  // The rows include a value that is really the next switch, a number too big for int, and sizes
  // that break off, hold a zero or run on after the height.
  for (const auto& [arguments, fault] : std::vector<std::pair<std::vector<const char*>, std::string>>{
           {{"--fast"}, "--fast: no such switch"},
           {{"shapes"}, "shapes: no such switch"},
           {{"--scene"}, "--scene: a value is missing"},
           {{"--scene", "--dev"}, "--scene: a value is missing"},
           {{"--frames", "0"}, "--frames: a number from 1"},
           {{"--frames", "5x"}, "--frames: a number expected"},
           {{"--frames", "99999999999"}, "--frames: a number from 1"},
           {{"--size", "100"}, "--size: WIDTHxHEIGHT"},
           {{"--size", "100x0"}, "--size: a number from 1 to 8192"},
           {{"--size", "100x100x"}, "--size: WIDTHxHEIGHT"},
           {{"--headless", "--shot", "a.png"}, "--shot: there is no picture"}}) {
    try {
      ReadSwitches(arguments);
      // Reached only when nothing was thrown; it notes the failure and lets the remaining rows
      // run.
      ADD_FAILURE() << fault;
    } catch (const std::runtime_error& error) {
      // Compares just the beginning, so a row need not repeat the upper limit or the hint at the
      // end of a message.
      EXPECT_TRUE(std::string_view(error.what()).starts_with(fault)) << error.what();
    }
  }
}

}  // namespace
