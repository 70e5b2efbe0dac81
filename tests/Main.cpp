#include <gtest/gtest.h>
#include <unistd.h>

#include <csignal>

#include "app/App.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/RunMode.h"
#include "tests/LogCapture.h"

// Read by the leak checker: what a graphics driver left behind when it was unloaded, and the system's list of devices.
extern "C" const char* __lsan_default_suppressions() {
  return "leak:<unknown module>\nleak:libudev\n";
}

// Each test is a new process of a new player.
struct NewPlayer : testing::EmptyTestEventListener {
  void OnTestEnd(const testing::TestInfo&) override {
    Game::App::Reset();
    Vesko::runMode = Vesko::RunMode::Device;
    std::filesystem::remove_all(Vesko::Files::PersistentFolder());
  }
  // Not after each test: some suites open one window for all of theirs.
  void OnTestSuiteEnd(const testing::TestSuite&) override { Vesko::Screen::Set({540, 960}); }
};

// Else nobody learns which test it was.
void tellWhoCrashed(int signal) {
  if (const auto* test = testing::UnitTest::GetInstance()->current_test_info())
    std::fprintf(stderr, "[  CRASHED ] %s.%s\n", test->test_suite_name(), test->name());
  std::signal(signal, SIG_DFL);
  std::raise(signal);  // into the usual end
}

void watchForCrashes() {
  static char room[1 << 16];  // an endless recursion leaves no other
  const stack_t stack{.ss_sp = room, .ss_flags = 0, .ss_size = sizeof(room)};
  sigaltstack(&stack, nullptr);
  struct sigaction action{};
  action.sa_handler = tellWhoCrashed;
  action.sa_flags = SA_ONSTACK;
  for (const int signal : {SIGABRT, SIGBUS, SIGFPE, SIGILL, SIGSEGV}) sigaction(signal, &action, nullptr);
}

int main(int argc, char** argv) {
#if !__has_feature(address_sanitizer)  // which says more
  watchForCrashes();
#endif
  testing::InitGoogleTest(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new NewPlayer);
  Game::App::Start();

  // Never the player's own data; and in memory, as tests write more often than a disk likes.
  const std::filesystem::path memory = "/dev/shm";
  const auto folder =
      (exists(memory) ? memory : std::filesystem::temp_directory_path()) / fmt::format("tovrifen-tests-{}", getpid());
  Vesko::Files::SetDataFolder(folder);

  Vesko::Log::SetPrinting(false);
  // The game logs a fault and goes on; a test must not pass over it.
  Vesko::Log::AddHook([](Vesko::Log::Level level, std::string_view message, std::string_view stack) {
    if (level >= Vesko::Log::Level::Error && !LogCapture::IsActive()) ADD_FAILURE() << message << "\n" << stack;
  });

  const int result = RUN_ALL_TESTS();
  Vesko::StopEngine();
  std::error_code ignored;
  std::filesystem::remove_all(folder, ignored);
  return result;
}
