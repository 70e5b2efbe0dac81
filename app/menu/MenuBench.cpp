#include <benchmark/benchmark.h>

#include "Game-Meta/DailyQuests/QuestData.h"
#include "Game-Meta/MissionExpedition/ExpeditionData.h"
#include "app/ProgressData.h"
#include "engine/graphics/MeshRenderer.h"
#include "tests/Allocations.h"
#include "tests/MenuRun.h"

using namespace Vesko;

// The main menu of a beginner, and of somebody for whom all features are open and busy.
namespace Game {
namespace {

void Prepare(bool hasAll) {
  ProgressData::Get().lastUnlockedLevel = hasAll ? 70 : 4;
  if (!hasAll) return;
  QuestData& quests = QuestData::Get();
  for (const QuestCategory category : {QuestCategory::Daily, QuestCategory::Weekly}) quests.ResetToNewSession(category);
  MissionExpeditionData::Get().ResetToNewSession();
  quests.tutorialShown = MissionExpeditionData::Get().tutorialShown = true;
}

void EnterMenu(benchmark::State& state) {
  const DateTime now = TimeProvider::Now();
  Prepare(state.range(0));
  for (auto _ : state) MenuRun menu(now);
  App::Reset();
}
BENCHMARK(EnterMenu)->ArgName("all")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

void QuietMenuFrame(benchmark::State& state) {
  const DateTime now = TimeProvider::Now();
  Prepare(state.range(0));
  MenuRun menu(now);
  menu.Frames(60);
  const std::size_t before = AllocationCount();
  for (auto _ : state) {
    menu.Frames(1);
    benchmark::DoNotOptimize(SceneRenderer::BuildDrawList());
  }
  state.counters["allocations"] =
      static_cast<double>(AllocationCount() - before) / static_cast<double>(state.iterations());
  App::Reset();
}
BENCHMARK(QuietMenuFrame)->ArgName("all")->Arg(0)->Arg(1);

}  // namespace
}  // namespace Game
