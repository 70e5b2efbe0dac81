/*
 * Checks that a new rival gets a name nobody has while there is one, and that the names in the
 * settings need no shortening.
 */
#include "Game-Meta/Events/Rivals.h"

#include <gtest/gtest.h>

namespace Game {
namespace {

TEST(Rivals, EachHasANameOfItsOwnAsLongAsThereAreSome) {
  const BotUsernameContainer names{{"Ann", "Ben", "Cleo"}};
  // Only place 1 is free. A single draw could hit it by luck, so there are twenty.
  for (int i = 0; i < 20; ++i) EXPECT_EQ(names.GetRandomUsernameIndex({0, 2}), 1);
  EXPECT_EQ(names.GetRandomUsernameIndex({0, 1, 2}), 0);
  for (const int gone : {-1, 3}) EXPECT_EQ(names.GetUsername(gone), "Ann");
}

TEST(Rivals, HaveNamesThatFitNarrowColumns) {
  // A name that ShortName would cut, one of ten characters or more, fails here as soon as it is in
  // the settings.
  for (const std::string& name : BotUsernameContainer::Instance().usernames) EXPECT_EQ(ShortName(name), name);
  EXPECT_EQ(ShortName("Wolfgangus123"), "Wolfgang...");
}

}  // namespace
}  // namespace Game
