/*
 * A child process takes the player's folder and is killed; the parent is refused the folder while
 * the child lives and gets it afterwards.
 */
#include "app/DataFolder.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

namespace Game {
namespace {

TEST(DataFolder, IsTakenByOneProcessUntilThatIsGone) {
  int answers[2];
  ASSERT_EQ(pipe(answers), 0);
  const pid_t first = fork();
  if (first == 0) {
    const bool isTaken = TakeDataFolder();
    if (write(answers[1], &isTaken, 1) == 1) pause();
    _exit(1);
  }
  bool isTaken = false;
  // Blocks until the child has its answer, so the parent cannot ask first.
  ASSERT_EQ(read(answers[0], &isTaken, 1), 1);
  EXPECT_TRUE(isTaken);
  EXPECT_FALSE(TakeDataFolder());
  kill(first, SIGKILL);
  waitpid(first, nullptr, 0);
  EXPECT_TRUE(TakeDataFolder());
}

}  // namespace
}  // namespace Game
