/*
 * Measures what it costs to enter the main menu and to keep it open, each with a bare and a full
 * set of features. Prepare builds the state outside the timed loop, and App::Reset clears up after
 * it, because the library may call a benchmark function several times with growing iteration
 * counts.
 */
#include <benchmark/benchmark.h>

#include "Game-Meta/DailyQuests/QuestData.h"
#include "Game-Meta/MissionExpedition/ExpeditionData.h"
#include "Game-Meta/SeasonPass/SeasonPassData.h"
#include "engine/graphics/MeshRenderer.h"
#include "tests/AllEvents.h"
#include "tests/Allocations.h"

using namespace Vesko;

// The main menu of a beginner, and the same with quests, expedition, season and all events going on. Whoever adds a
// feature to the menu adds it here.
namespace Game {
namespace {

void Prepare(bool hasAll) {
  if (!hasAll) return;
  // The settings are opened first, then the sessions are started on top of them.
  OpenAlone<QuestSettings>();
  OpenAlone<MissionExpeditionSettings>();
  OpenAlone<SeasonPassSettings>();
  SeasonPassData::Get().tutorialShown = true;
  SeasonPassData::Get().StartNewSeason();
  JoinAllEvents();
  QuestData& quests = QuestData::Get();
  for (const QuestCategory category : {QuestCategory::Daily, QuestCategory::Weekly}) quests.ResetToNewSession(category);
  MissionExpeditionData::Get().ResetToNewSession();
  quests.tutorialShown = MissionExpeditionData::Get().tutorialShown = true;
}

void EnterMenu(benchmark::State& state) {
  const DateTime now = TimeProvider::Now();
  Prepare(state.range(0));
  // The menu lives for one pass of the loop, so both building it and tearing it down are timed.
  // All passes enter at the same moment, and what one leaves in the data is there for the next.
  for (auto _ : state) MenuRun menu(now);
  App::Reset();
}
BENCHMARK(EnterMenu)->ArgName("all")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

void QuietMenuFrame(benchmark::State& state) {
  const DateTime now = TimeProvider::Now();
  Prepare(state.range(0));
  MenuRun menu(now);
  // These frames let the work of opening settle before the count is taken.
  menu.Frames(60);
  const std::size_t before = AllocationCount();
  for (auto _ : state) {
    menu.Frames(1);
    benchmark::DoNotOptimize(SceneRenderer::BuildDrawList());
  }
  // An average per frame, including the draw list: 300 allocations in 100 iterations give 3.
  state.counters["allocations"] =
      static_cast<double>(AllocationCount() - before) / static_cast<double>(state.iterations());
  App::Reset();
}
BENCHMARK(QuietMenuFrame)->ArgName("all")->Arg(0)->Arg(1);

}  // namespace
}  // namespace Game
