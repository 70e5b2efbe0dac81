// Every case stands beside the same work on hand-written arrays: the ratio means something on any machine.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <random>

#include "ecs/World.h"

using namespace Vesko::Ecs;

namespace {

struct Vector {
  float x = 0, y = 0, z = 0;
  void Add(const Vector& v, float factor) { x += v.x * factor, y += v.y * factor, z += v.z * factor; }
};
struct PositionComp : Vector {};
struct VelocityComp : Vector {};
struct PoseComp {
  float matrix[16] = {};
};
struct CounterComp {
  int value = 0;
};
// Four ints, 16 bytes. N only makes each a component type of its own, so many types can be had at
// the same cost for a row.
template <int N>
struct FieldComp {
  int value = 0, rest[3] = {};
};
struct MarkerComp {};

// ---- 500 entities, three components, two of them written ----

template <class Position, class Pose, class Counter>
void Step(Position& position, Pose& pose, const Counter& counter) {
  // Shared by both sides, so that only the way to the rows differs.
  position.x += pose.matrix[12] + float(counter.value);
  pose.matrix[0] += 1;
}

void EcsWalk500(benchmark::State& state) {
  World world;
  for (int i = 0; i < 500; ++i) world.CreateEntity(PositionComp(), PoseComp(), CounterComp{i});
  for (auto _ : state) {
    world.Q().For(
        [](PositionComp& position, PoseComp& pose, const CounterComp& counter) { Step(position, pose, counter); });
    // Makes the compiler treat memory as read and written here, so it has to carry out the stores
    // of each round.
    benchmark::ClobberMemory();
  }
}
BENCHMARK(EcsWalk500);

void EcsWalk500_Arrays(benchmark::State& state) {
  std::vector<PositionComp> positions(500);
  std::vector<PoseComp> poses(500);
  std::vector<CounterComp> counters(500);
  for (auto _ : state) {
    for (size_t i = 0; i < positions.size(); ++i) Step(positions[i], poses[i], counters[i]);
    benchmark::ClobberMemory();
  }
}
BENCHMARK(EcsWalk500_Arrays);

// ---- Many entities, little work ----

void EcsWalk100k(benchmark::State& state) {
  World world;
  for (int i = 0; i < 100'000; ++i) world.CreateEntity(PositionComp(), VelocityComp{{1, 2, 3}});
  for (auto _ : state) {
    world.Q().For([](PositionComp& position, const VelocityComp& velocity) { position.Add(velocity, 0.1f); });
    benchmark::ClobberMemory();
  }
}
BENCHMARK(EcsWalk100k);

void EcsWalk100k_Arrays(benchmark::State& state) {
  std::vector<PositionComp> positions(100'000);
  std::vector<VelocityComp> velocities(100'000, VelocityComp{{1, 2, 3}});
  for (auto _ : state) {
    for (size_t i = 0; i < positions.size(); ++i) positions[i].Add(velocities[i], 0.1f);
    benchmark::ClobberMemory();
  }
}
BENCHMARK(EcsWalk100k_Arrays);

// ---- The queries of a frame: 500 over 60 component types, of which most match nothing alive ----

constexpr int kQueries = 500, kFields = 60;

// A fixed scramble of the seed into 0 to below - 1. It is constexpr because the results choose
// template arguments, and unsigned because overflow then wraps instead of being undefined.
constexpr int Random(int seed, int below) {
  unsigned x = unsigned(seed) * 2654435761u + 12345;
  x = (x ^ (x >> 15)) * 2246822519u;
  x = (x ^ (x >> 13)) * 3266489917u;
  return int((x ^ (x >> 16)) % unsigned(below));
}
// Places lie 7 apart modulo 60, and 7 shares no factor with 60, so the fields of one query differ.
// If Random gives 50, places 0, 1, 2 and 5 are fields 50, 57, 4 and 25.
constexpr int FieldOf(int query, int place) {
  return (Random(query, kFields) + place * 7) % kFields;
}

template <int I>
void RunQuery(World& world) {
  constexpr int kIncluded = 1 + I % 3;
  const auto filter = [&] {
    if constexpr (I % 2)
      return world.Q().Exclude<FieldComp<FieldOf(I, 5)>>();
    else
      return world.Q();
  }();
  using A = FieldComp<FieldOf(I, 0)>;
  using B = FieldComp<FieldOf(I, 1)>;
  using C = FieldComp<FieldOf(I, 2)>;
  if constexpr (kIncluded == 1) filter.For([](A& a) { ++a.value; });
  if constexpr (kIncluded == 2) filter.For([](A& a, const B&) { ++a.value; });
  if constexpr (kIncluded == 3) filter.For([](A& a, const B&, const C&) { ++a.value; });
}

template <int... I>
void RunQueries(World& world, std::integer_sequence<int, I...>) {
  // A braced list is evaluated from left to right, which runs the queries in order; the zeros in
  // the array are of no interest.
  [[maybe_unused]] const int inOrder[] = {(RunQuery<I>(world), 0)...};
}

template <int... I>
ComponentSet Fields(const std::vector<int>& chosen, std::integer_sequence<int, I...>) {
  // Fields are chosen at run time but types at compile time, so this table leads from one to the
  // other. Arithmetic would not do: ids follow the names, where FieldComp<10> sorts before
  // FieldComp<2>. The ids must have been assigned, here by the World made earlier.
  const int ids[] = {ComponentInfo<FieldComp<I>>::Id()...};
  ComponentSet set;
  for (int field : chosen) set.set(ids[field]);
  return set;
}

// 200 archetypes of 2 to 5 fields. 150 entities live in the first 30, which share 18 fields.
std::vector<std::vector<int>> ArchetypesOfAFrame() {
  std::vector<std::vector<int>> archetypes(200);
  // Steps of 7 modulo 18 keep the fields of an archetype distinct. Archetypes 0 and 18 both begin
  // at field 0 but have 2 and 4 fields, {0, 7} and {0, 7, 14, 3}. Those from 30 on draw with seeds
  // above 1000, apart from the queries' 0 to 499.
  for (int i = 0; i < 200; ++i)
    for (int field = 0; field < 2 + i % 4; ++field)
      archetypes[i].push_back(i < 30 ? (i + field * 7) % 18 : FieldOf(1000 + i, field));
  return archetypes;
}

void EcsFrame500Queries(benchmark::State& state) {
  World world;
  const auto archetypes = ArchetypesOfAFrame();
  const auto place = [&](int i) {
    const Entity entity = world.CreateEntity();
    world.Place(entity, Fields(archetypes[i], std::make_integer_sequence<int, kFields>()), [](Archetype&, int) {});
    return entity;
  };
  // One entity of each kind comes and goes first, so that queries also meet archetypes without
  // entities; then the first 30 get five entities each.
  for (int i = 0; i < 200; ++i) place(i).Destroy();
  for (int i = 0; i < 150; ++i) place(i % 30);
  for (auto _ : state) {
    RunQueries(world, std::make_integer_sequence<int, kQueries>());
    benchmark::ClobberMemory();
  }
}
BENCHMARK(EcsFrame500Queries);

void EcsFrame500Queries_Arrays(benchmark::State& state) {
  const auto archetypes = ArchetypesOfAFrame();
  // Worked out ahead of the timed loop, by the same rule as in RunQuery. FieldComp<0> serves for
  // every field, as their layouts are equal.
  std::vector<std::vector<FieldComp<0>>> matches(kQueries);
  int empty = 0;
  for (int query = 0; query < kQueries; ++query) {
    for (int i = 0; i < 150; ++i) {
      const auto has = [&](int place) { return std::ranges::count(archetypes[i % 30], FieldOf(query, place)) > 0; };
      bool match = !(query % 2 && has(5));
      for (int place = 0; place <= query % 3; ++place) match = match && has(place);
      if (match) matches[query].emplace_back();
    }
    empty += matches[query].empty();
  }
  state.counters["empty"] = double(empty) / kQueries;
  for (auto _ : state) {
    for (auto& entities : matches)
      for (auto& entity : entities) ++entity.value;
    benchmark::ClobberMemory();
  }
}
BENCHMARK(EcsFrame500Queries_Arrays);

// ---- 100 entities of 12 components get a marker during a walk and lose it again ----

template <int... I>
void CreateLargeEntity(World& world, std::integer_sequence<int, I...>) {
  world.CreateEntity(FieldComp<I>()...);
}

void EcsMarkers(benchmark::State& state) {
  World world;
  for (int i = 0; i < 100; ++i) CreateLargeEntity(world, std::make_integer_sequence<int, 12>());
  for (auto _ : state) {
    world.Q().For([](Entity entity, FieldComp<0>& field) {
      ++field.value;
      // Adding a component moves the entity to another archetype, so during the walk it is only
      // recorded.
      entity.AddComponent<MarkerComp>();
    });
    world.Q().Include<MarkerComp>().RemoveComponentAll<MarkerComp>();
  }
}
BENCHMARK(EcsMarkers);

void EcsMarkers_Arrays(benchmark::State& state) {
  std::vector<FieldComp<0>> fields(100);
  // char, not bool: std::exchange needs a real reference, which vector<bool> does not give.
  std::vector<char> isMarked(100);
  std::vector<int> marked;  // so that whoever wants the marked ones need not search
  for (auto _ : state) {
    for (size_t i = 0; i < fields.size(); ++i) {
      ++fields[i].value;
      // An index enters the list only if its flag was still unset, so once a round.
      if (!std::exchange(isMarked[i], true)) marked.push_back(int(i));
    }
    benchmark::ClobberMemory();
    for (int i : marked) isMarked[i] = false;
    marked.clear();
    benchmark::ClobberMemory();
  }
}
BENCHMARK(EcsMarkers_Arrays);

// ---- 10,000 entities of five components come and go ----

constexpr int kCrowd = 10'000;

Entity CreateFive(World& world, int i) {
  return world.CreateEntity(FieldComp<0>{i}, FieldComp<1>{i}, FieldComp<2>{i}, FieldComp<3>{i}, FieldComp<4>{i});
}

// What a game without an ECS would write: rows, and handles that find them.
struct FiveArrays {
  std::vector<FieldComp<0>> columns[5];
  std::vector<int> rowOf, handleOf;

  void Create(int i) {
    for (auto& column : columns) column.push_back({i});
    // Runs before handleOf grows, so its size is the new row; the next line then takes the last
    // index of rowOf as the handle.
    rowOf.push_back(int(handleOf.size()));
    handleOf.push_back(int(rowOf.size()) - 1);
  }
  // The last row fills the gap. With handles 0, 1 and 2 in rows 0 to 2, destroying 0 puts the
  // values of 2 in row 0, so handleOf[0] becomes 2 and rowOf[2] becomes 0. The entry of a
  // destroyed handle stays in rowOf, so Create does not give its number out again.
  void Destroy(int handle) {
    const int row = rowOf[handle];
    for (auto& column : columns) {
      column[row] = column.back();
      column.pop_back();
    }
    handleOf[row] = handleOf.back();
    rowOf[handleOf[row]] = row;
    handleOf.pop_back();
  }
};

void EcsCreateDestroy(benchmark::State& state) {
  World world;
  for (auto _ : state) {
    for (int i = 0; i < kCrowd; ++i) CreateFive(world, i);
    world.Q().Include<FieldComp<0>>().DestroyAll();
  }
}
BENCHMARK(EcsCreateDestroy);

void EcsCreateDestroy_Arrays(benchmark::State& state) {
  FiveArrays arrays;
  for (auto _ : state) {
    for (int i = 0; i < kCrowd; ++i) arrays.Create(i);
    for (int i = 0; i < kCrowd; ++i) arrays.Destroy(i);
    // Lets handles start at 0 again, which the loops above count on when they pass i as a handle.
    arrays.rowOf.clear();
    benchmark::ClobberMemory();
  }
}
BENCHMARK(EcsCreateDestroy_Arrays);

// ---- One component of a random living entity ----

void EcsReadByHandle(benchmark::State& state) {
  World world;
  std::vector<Entity> entities;
  for (int i = 0; i < kCrowd; ++i) entities.push_back(CreateFive(world, i));
  // A shuffled order keeps the lookups from running straight through the rows. The array case uses
  // the same seed.
  std::ranges::shuffle(entities, std::mt19937(1));
  for (auto _ : state) {
    int sum = 0;
    for (Entity entity : entities) sum += entity.GetComponent<FieldComp<3>>().value;
    benchmark::DoNotOptimize(sum);
  }
}
BENCHMARK(EcsReadByHandle);

void EcsReadByHandle_Arrays(benchmark::State& state) {
  struct Handle {
    int index, generation;
  };
  std::vector<FieldComp<3>> values(kCrowd);
  std::vector<int> generations(kCrowd);
  std::vector<Handle> handles;
  for (int i = 0; i < kCrowd; ++i) handles.push_back({i, 0});
  std::ranges::shuffle(handles, std::mt19937(1));
  for (auto _ : state) {
    int sum = 0;
    for (Handle handle : handles) {
      // The price of a handle that may have outlived its entity: a bounds check by at() and a
      // comparison of generations.
      if (generations.at(handle.index) != handle.generation) throw std::logic_error("dead");
      sum += values[handle.index].value;
    }
    benchmark::DoNotOptimize(sum);
  }
}
BENCHMARK(EcsReadByHandle_Arrays);

// ---- Memory of an entity with five components of 16 bytes: see the counter ----

template <class Fill>
void CountBytes(benchmark::State& state, Fill fill) {
  for (auto _ : state) {
    const size_t before = mallinfo2().uordblks + mallinfo2().hblkhd;
    // Has to live until the second measurement, or its memory would count as free again. uordblks
    // covers bytes in use in the heap, hblkhd blocks that are mapped separately, where large
    // vectors may land.
    const auto filled = fill();
    state.counters["bytes"] = double(mallinfo2().uordblks + mallinfo2().hblkhd - before) / kCrowd;
  }
}

void EcsMemory(benchmark::State& state) {
  CountBytes(state, [] {
    auto world = std::make_unique<World>();
    for (int i = 0; i < kCrowd; ++i) CreateFive(*world, i);
    return world;
  });
}
// Averaging would add nothing: each round overwrites the counter.
BENCHMARK(EcsMemory)->Iterations(1);

void EcsMemory_Arrays(benchmark::State& state) {
  CountBytes(state, [] {
    auto arrays = std::make_unique<std::array<std::vector<FieldComp<0>>, 5>>();
    // Room is made in one step, so little is wasted: 5 times 16 bytes, near 80 for an entity.
    for (auto& column : *arrays) column.resize(kCrowd);
    return arrays;
  });
}
BENCHMARK(EcsMemory_Arrays)->Iterations(1);

template <int... I>
bool StoreFields(std::integer_sequence<int, I...>) {
  return StoreComponents<FieldComp<I>...>();
}
// Initialised before main, since the first World numbers the types and throws if one of them lacks
// a storage.
[[maybe_unused]] const bool kAreStored =
    StoreComponents<PositionComp, VelocityComp, PoseComp, CounterComp, MarkerComp>() &&
    StoreFields(std::make_integer_sequence<int, kFields>());

}  // namespace
