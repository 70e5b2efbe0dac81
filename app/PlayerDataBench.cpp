#include <benchmark/benchmark.h>

#include "app/PlayerData.h"
#include "app/PlayerStorage.h"
#include "engine/Files.h"
#include "engine/Log.h"

using namespace Game;

namespace {

// What a frame pays for a save: the document of somebody who played a hundred levels without seeing the main menu.
void PlayerDataSave(benchmark::State& state) {
  Vesko::Log::SetPrinting(false);
  Vesko::Files::SetDataFolder(std::filesystem::temp_directory_path() / "tovrifen-bench");
  PlayerData player;
  for (int level = 0; level < 100; ++level) {
    player.questLevelSummary.StartNewLevelData();
    for (int snake = 0; snake < 8; ++snake)
      player.questLevelSummary.GetCurrentLevelData().AddCollectedSnake(TovriType::Blue, 12.5f, true);
  }
  player.purchaseData.history.resize(50, {"tovrifen_coin_pack_1"});
  for (auto _ : state) {
    bool isDirty = true;
    PlayerStorage::SaveInBackground(player, isDirty);
    state.PauseTiming();
    PlayerStorage::Finish();
    state.ResumeTiming();
  }
}
BENCHMARK(PlayerDataSave)->Unit(benchmark::kMicrosecond);

}  // namespace
