// Hundreds of thousands of random operations, nested iterations included, against a plain model of the rules.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <random>

#include "ecs/World.h"

using namespace Vesko::Ecs;

namespace {

struct PlainComp {
  int value = 0;
};
struct OwningComp {
  std::string text = "0";
};
struct HookedComp {
  std::shared_ptr<int> value;
  static inline int assigned = 0, reset = 0;
  static void Assign(HookedComp& row, HookedComp value) { row = std::move(value), ++assigned; }
  static void Reset(HookedComp&) { ++reset; }
};
struct TagComp {};

// The four types by number, as bits of a set.
enum Type { kPlain, kOwning, kHooked, kTag, kTypes };
using Set = unsigned;

void Add(Entity e, int type, int value) {
  if (type == kPlain) e.AddComponent(PlainComp{value});
  if (type == kOwning) e.AddComponent(OwningComp{std::to_string(value)});
  if (type == kHooked) e.AddComponent(HookedComp{std::make_shared<int>(value)});
  if (type == kTag) e.AddComponent(TagComp());
}
void Remove(Entity e, int type) {
  if (type == kPlain) e.RemoveComponent<PlainComp>();
  if (type == kOwning) e.RemoveComponent<OwningComp>();
  if (type == kHooked) e.RemoveComponent<HookedComp>();
  if (type == kTag) e.RemoveComponent<TagComp>();
}
std::map<int, int> ValuesOf(Entity e) {
  std::map<int, int> values;
  if (e.HasComponent<PlainComp>()) values[kPlain] = e.GetComponent<PlainComp>().value;
  if (e.HasComponent<OwningComp>()) values[kOwning] = std::stoi(e.GetComponent<OwningComp>().text);
  if (e.HasComponent<HookedComp>()) values[kHooked] = *e.GetComponent<HookedComp>().value;
  if (e.HasComponent<TagComp>()) values[kTag] = 0;
  return values;
}

struct Request {
  EntityId entity;
  int type;   // -1: destroy
  int value;  // -1: remove
  // Set by PlayBack: the component was absent at this request's turn, so the add calls Assign.
  bool isNew = false;
};

// Foretells ids, visiting order, values and hook counts for the requests that Player also sends to
// the world. Rows are kept in order, because iterations are compared entity by entity. Create acts
// at once; Ask queues while openIterations is above 0, and the caller must run PlayBack when it
// drops to 0.
class Model {
 public:
  struct Slot {
    int generation = 0;
    bool alive = false;
    // -1: in no archetype, as when dead or created without components
    int archetype = -1;
    std::map<int, int> values;
  };
  struct Archetype {
    Set set;
    std::vector<int> rows;
  };
  // Index 0 is never given out: it belongs to Entity().
  std::vector<Slot> slots = std::vector<Slot>(1);
  std::vector<int> freed;
  std::vector<Archetype> archetypes;
  // A map, since walks hold references to its values while nested ones add other masks.
  std::map<std::pair<Set, Set>, std::vector<int>> countsOfMask;
  std::vector<Request> requests;
  int openIterations = 0, assigned = 0, reset = 0;

  EntityId Create(std::map<int, int> values) {
    int idx = int(slots.size());
    if (freed.empty()) {
      slots.emplace_back();
    } else {
      idx = freed.back(), freed.pop_back();
      // Raised on reuse, not on destroying: index 5 comes back as {5, 1} after {5, 0}.
      ++slots[idx].generation;
    }
    slots[idx].alive = true;
    if (!values.empty()) Move(idx, ArchetypeOf(SetOf(values)));
    slots[idx].values = std::move(values);
    return {idx, slots[idx].generation};
  }
  void Ask(Request request) {
    const bool removes = request.type >= 0 && request.value < 0;
    // More than a shortcut: an entity created without components is in no archetype, and playing
    // this back would move it into the one for the empty set, where iterations find it. Asked
    // during an iteration, the same request does just that.
    if (openIterations == 0 && removes && !slots[request.entity.idx].values.count(request.type)) return;
    requests.push_back(request);
    if (openIterations == 0) PlayBack();
  }
  void PlayBack() {
    // Destroys come first whatever their place in the queue; a second one finds the entity dead.
    for (auto& request : requests)
      if (request.type < 0 && IsAlive(request.entity)) {
        Slot& slot = slots[request.entity.idx];
        reset += int(slot.values.count(kHooked));
        Move(request.entity.idx, -1);
        slot.values.clear();
        slot.alive = false;
        freed.push_back(request.entity.idx);
      }
    // Entities in the order of their first request. Moving them by index, as a loop over sets
    // would, leaves the rows in another order.
    std::vector<int> order;
    std::map<int, Set> sets;
    for (auto& [entity, type, value, isNew] : requests) {
      if (type < 0 || !IsAlive(entity)) continue;
      if (sets.emplace(entity.idx, SetOf(slots[entity.idx].values)).second) order.push_back(entity.idx);
      Set& set = sets[entity.idx];
      // Judged against the set as earlier requests left it: with the component present, - then +
      // makes the add new.
      isNew = !(set >> type & 1);
      set = value < 0 ? set & ~(1u << type) : set | 1u << type;
    }
    for (int idx : order) {
      const int to = ArchetypeOf(sets[idx]);
      if (to == slots[idx].archetype) continue;
      Move(idx, to);
      for (int type = 0; type < kTypes; ++type)
        if (!(sets[idx] >> type & 1)) reset += int(slots[idx].values.erase(type)) * (type == kHooked);
    }
    // Values are written after all moves, and only for components that stay. In +-+ both adds are
    // written and both count as assigned.
    for (auto& [entity, type, value, isNew] : requests) {
      if (type < 0 || value < 0 || !IsAlive(entity) || !(sets[entity.idx] >> type & 1)) continue;
      slots[entity.idx].values[type] = type == kTag ? 0 : value;
      assigned += type == kHooked && isNew;
    }
    requests.clear();
  }
  // The generation stays until the index is reused, so alone it would still match a destroyed
  // entity.
  bool IsAlive(EntityId id) const { return slots[id.idx].alive && slots[id.idx].generation == id.generationId; }

 private:
  static Set SetOf(const std::map<int, int>& values) {
    Set set = 0;
    for (auto [type, value] : values) set |= 1u << type;
    return set;
  }
  int ArchetypeOf(Set set) {
    for (size_t i = 0; i < archetypes.size(); ++i)
      if (archetypes[i].set == set) return int(i);
    archetypes.push_back({set, {}});
    return int(archetypes.size()) - 1;
  }
  void Move(int idx, int to) {
    // The last row fills the gap: 4, 7, 9 without 4 becomes 9, 7.
    if (const int from = slots[idx].archetype; from >= 0) {
      auto& rows = archetypes[from].rows;
      *std::ranges::find(rows, idx) = rows.back();
      rows.pop_back();
    }
    if (to >= 0) archetypes[to].rows.push_back(idx);
    slots[idx].archetype = to;
  }
};

// The entities that an iteration has to visit, one at a time.
class ModelWalk {
 public:
  // Recounts for every walk over this mask, outer ones included. Their own lists of archetypes
  // stay as they were; new archetypes are only appended, so positions in counts still agree.
  ModelWalk(Model& model, Set include, Set exclude) : model(model), counts(model.countsOfMask[{include, exclude}]) {
    counts.clear();
    for (size_t i = 0; i < model.archetypes.size(); ++i)
      if (Set set = model.archetypes[i].set; (set & include) == include && !(set & exclude)) {
        archetypes.push_back(int(i));
        counts.push_back(int(model.archetypes[i].rows.size()));
      }
  }
  int Next() {  // -1 at the end
    while (++row >= rows) {
      if (next == archetypes.size()) return -1;
      // Read only on reaching an archetype, so a recount changes those ahead and not the current
      // one. The loop passes over empty ones.
      rows = counts[next++], row = -1;
    }
    return model.archetypes[archetypes[next - 1]].rows[row];
  }

 private:
  Model& model;
  std::vector<int>& counts;  // shared by all walks over this mask
  std::vector<int> archetypes;
  size_t next = 0;
  int rows = 0, row = -1;
};

class Player {
 public:
  explicit Player(int seed) : random(seed) {}

  void Play(int operations) {
    for (int i = 0; i < operations && !testing::Test::HasFailure(); ++i) {
      Act(0);
      if (i % 16 == 0) Compare();
    }
  }

 private:
  std::mt19937 random;
  World world;
  Model model;
  std::vector<Entity> handles;  // old ones included

  // mt19937 and % give the same numbers everywhere, which the standard distributions do not
  // promise; so a seed repeats its run.
  int Below(int n) { return int(random() % unsigned(n)); }
  // One of the latest 300 handles, so that requests often hit the same entities, dead ones among
  // them.
  Entity AnyEntity() {
    return handles.empty() ? Entity() : handles[handles.size() - 1 - Below(std::min(300, int(handles.size())))];
  }

  void Act(int depth) {
    const int what = Below(100), type = Below(kTypes), value = Below(1000);
    if (what < 8) {
      Created(world.CreateEntity(), {});
    } else if (what < 14) {
      Created(world.CreateEntity(PlainComp{value}), {{kPlain, value}});
    } else if (what < 20) {
      // Given in another order than the numbers of the types; the archetype must be the same.
      Created(world.CreateEntity(TagComp(), OwningComp{std::to_string(value)}, PlainComp{value}),
              {{kPlain, value}, {kOwning, value}, {kTag, 0}});
    } else if (handles.empty()) {
      return;
    } else if (what < 38) {
      const Entity e = AnyEntity();
      e.Destroy();
      model.Ask({e.id, -1, 0});
    } else if (what < 70) {
      const Entity e = AnyEntity();
      Add(e, type, value);
      model.Ask({e.id, type, value});
    } else if (what < 90) {
      const Entity e = AnyEntity();
      Remove(e, type);
      model.Ask({e.id, type, -1});
    } else if (depth < 3) {
      Iterate(depth);
    }
  }

  void Created(Entity e, std::map<int, int> values) {
    EXPECT_EQ(e.id, model.Create(std::move(values)));
    handles.push_back(e);
  }

  void Iterate(int depth) {
    const auto walk = [&](auto filter, Set include, Set exclude) {
      // Has to count before For begins and the callback creates entities.
      ModelWalk expected(model, include, exclude);
      ++model.openIterations;
      // 0 never equals ++visits, so such a walk runs to its end.
      const int stop = Below(60);
      int visits = 0;
      filter.For([&](Iteration& it, Entity e) {
        EXPECT_EQ(e.id.idx, expected.Next());
        EXPECT_EQ(ValuesOf(e), model.slots[e.id.idx].values);
        if (Below(8) == 0) Act(depth + 1);
        it.done = ++visits == stop || testing::Test::HasFailure();
      });
      // Asked before PlayBack, which changes the rows that expected reads.
      if (visits != stop) EXPECT_EQ(expected.Next(), -1);
      if (--model.openIterations == 0) model.PlayBack();
    };
    switch (Below(6)) {
      case 0:
        return walk(world.Q(), 0, 0);
      case 1:
        return walk(world.Q().Include<PlainComp>(), 1 << kPlain, 0);
      case 2:
        // The same mask as in case 1, but known only at run time. Both must share one query, as
        // the model shares their counts.
        return walk(world.Q(ComponentMask().Include<PlainComp>()), 1 << kPlain, 0);
      case 3:
        return walk(world.Q().Exclude<OwningComp>().Include<PlainComp>(), 1 << kPlain, 1 << kOwning);
      case 4:
        return walk(world.Q().Exclude<TagComp, HookedComp>(), 0, 1 << kTag | 1 << kHooked);
      case 5:
        return walk(world.Q().Include<OwningComp, TagComp>(), 1 << kOwning | 1 << kTag, 0);
    }
  }

  void Compare() {
    for (Entity e : handles) EXPECT_EQ(e.IsAlive(), model.IsAlive(e.id)) << e.ToString();
    // Some dead handles stay for a while, so that later requests also go to reused indexes.
    std::erase_if(handles, [&](Entity e) { return !e.IsAlive() && Below(4) == 0; });
    ModelWalk expected(model, 0, 0);
    world.Q().For([&](Entity e) {
      EXPECT_EQ(e.id.idx, expected.Next());
      EXPECT_EQ(ValuesOf(e), model.slots[e.id.idx].values);
    });
    EXPECT_EQ(expected.Next(), -1);
    EXPECT_EQ(std::pair(HookedComp::assigned, HookedComp::reset), std::pair(model.assigned, model.reset));
  }
};

TEST(EcsRandom, FollowsTheModel) {
  for (int seed = 1; seed <= 4 && !HasFailure(); ++seed) {
    SCOPED_TRACE(seed);
    // Static, so they outlive a Player, while each new Model counts from 0.
    HookedComp::assigned = HookedComp::reset = 0;
    Player(seed).Play(40'000);
  }
}

[[maybe_unused]] const bool kAreStored = StoreComponents<PlainComp, OwningComp, HookedComp, TagComp>();

}  // namespace
