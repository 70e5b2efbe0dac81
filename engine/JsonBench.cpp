/*
 * Times writing and reading a map of record lists as Document text of at least 60,000 characters.
 * Both benchmarks build their input before the timed loop, so that work does not count.
 */
#include "engine/Json.h"

#include <benchmark/benchmark.h>

namespace {

struct Record {
  int level = 12;
  std::int64_t startTicks = 638000000000000000;
  float amount = 0.25f;
  std::string name = "daily quest";
  std::vector<int> counts{1, 20, 300};
};
VES_FIELDS(Record, level, startTicks, amount, name, counts)

using Document = std::map<std::string, std::vector<Record>>;

Document SixtyKilobytes() {
  Document document;
  // The whole document is written again after every ten added records, which is slow but happens
  // outside of the timed loops.
  while (Vesko::WriteJson(document, Vesko::Dialect::Document).size() < 60'000)
    document["feature" + std::to_string(document.size())].resize(10);
  return document;
}

void JsonWriteDocument(benchmark::State& state) {
  const Document document = SixtyKilobytes();
  for (auto _ : state) benchmark::DoNotOptimize(Vesko::WriteJson(document, Vesko::Dialect::Document));
}
BENCHMARK(JsonWriteDocument)->Unit(benchmark::kMicrosecond);

void JsonReadDocument(benchmark::State& state) {
  const std::string text = Vesko::WriteJson(SixtyKilobytes(), Vesko::Dialect::Document);
  for (auto _ : state) {
    Document document;
    Vesko::ReadJson(text, document, Vesko::Dialect::Document);
  }
}
BENCHMARK(JsonReadDocument)->Unit(benchmark::kMicrosecond);

}  // namespace
