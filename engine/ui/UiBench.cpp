/*
 * Measures layout and hit testing on a screen of cards: a layout pass with nothing changed since
 * the last, a forced rebuild, and a search for what lies under a point. Each benchmark builds its
 * screen before the timed loop and destroys it after, so objects of one run do not weigh on the
 * next.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "engine/GameObject.h"
#include "engine/Input.h"
#include "engine/Lifecycle.h"
#include "engine/Templates.h"
#include "engine/ui/Events.h"
#include "engine/ui/Layout.h"

namespace Vesko {
namespace {

// A scrolling list of cards: 300 elements, of which each third is a text.
GameObject& makeScreen() {
  Screen::Set({1080, 1920});
  GameObject& screen = Clone(GetTemplate("Screen"));
  GameObject& list = Clone(GetTemplate("List"), {.parent = &screen.transform});
  for (int i = 0; i < 99; ++i)
    Clone(GetTemplate("Card", {{"text", fmt::format("+{}", i)}}), {.parent = &list.FindChild("Content")->transform});
  // The first layout is done here, outside the timed loops.
  UpdateAllLayouts();
  return screen;
}

void LayoutOf300Elements(benchmark::State& state) {
  makeScreen();
  for (auto _ : state) UpdateAllLayouts();
  Lifecycle::DestroyAll();
}
BENCHMARK(LayoutOf300Elements);

void RebuiltLayoutOf300Elements(benchmark::State& state) {
  GameObject& screen = makeScreen();
  for (auto _ : state) RebuildLayoutNow(*screen.transform.rect);
  Lifecycle::DestroyAll();
}
BENCHMARK(RebuiltLayoutOf300Elements);

void HitTestAmong300Elements(benchmark::State& state) {
  makeScreen();
  for (auto _ : state) benchmark::DoNotOptimize(UiEvents::TopHit({540, 960}));
  Lifecycle::DestroyAll();
}
BENCHMARK(HitTestAmong300Elements);

}  // namespace
}  // namespace Vesko
