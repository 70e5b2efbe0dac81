/*
 * Changes worlds while an iteration over them is open, and checks what can be seen before and
 * after the outermost For ends. Callbacks ask for changes, playback carries them out once that For
 * returns or throws, and hooks and destructors that run meanwhile may ask for more. Lengths is
 * itself an iteration, so calling it in a callback nests one. NoteComp::log is static and has to
 * be cleared before each use.
 */
#include <gtest/gtest.h>

#include "ecs/TestComponents.h"
#include "ecs/World.h"

using namespace Vesko::Ecs;

namespace {

// Writes down when its hooks run.
struct NoteComp {
  int value = 0;
  static inline std::string log;
  static void Assign(NoteComp& row, NoteComp value) {
    log += "assign " + std::to_string(value.value) + " over " + std::to_string(row.value) + "; ";
    row = value;
  }
  static void Reset(NoteComp& row) { log += "reset " + std::to_string(row.value) + "; "; }
};

std::vector<int> Lengths(World& world) {
  std::vector<int> lengths;
  world.Q().For([&](const WormComp& worm) { lengths.push_back(worm.length); });
  return lengths;
}

TEST(EcsIteration, SeesTheWorldAsItWasWhenItBegan) {
  World world;
  const Entity a = world.CreateEntity(WormComp{1}), b = world.CreateEntity(WormComp{2});
  int visits = 0;
  world.Q().For([&](Entity e, WormComp& worm) {
    ++visits;
    // Destroying and changing components wait, creating does not: the visits add 11 and 12 at
    // once, but behind the two rows that the iteration set out with.
    b.Destroy();
    a.RemoveComponent<WormComp>();
    e.AddComponent<AsleepComp>();
    world.CreateEntity(WormComp{worm.length + 10});
    world.CreateEntity(WormComp(), BurrowComp());
    EXPECT_TRUE(b.IsAlive() && a.HasComponent<WormComp>());
    EXPECT_FALSE(e.HasComponent<AsleepComp>());
    worm.length *= 2;
  });
  EXPECT_EQ(visits, 2);
  EXPECT_FALSE(b.IsAlive() || a.HasComponent<WormComp>());
  EXPECT_TRUE(a.HasComponent<AsleepComp>());
  // Rows were a, b, 11, 12. Destroying b moves 12 into its row, then a leaves and 11 fills the
  // first: 11, 12. The 3s are the default lengths of the two worms with a burrow.
  EXPECT_EQ(Lengths(world), (std::vector{11, 12, 3, 3}));
}

TEST(EcsIteration, ChangesWaitForTheOutermostIteration) {
  World world;
  const Entity a = world.CreateEntity(WormComp{1});
  world.Q().For([&](WormComp&) {
    world.Q().For([&](Entity e, WormComp&) { e.AddComponent<BurrowComp>(); });
    // RemoveComponentAll is a nested iteration too; neither its end nor that of the one above may
    // apply anything.
    world.Q().Include<WormComp>().RemoveComponentAll<WormComp>();
    EXPECT_TRUE(a.HasComponent<WormComp>() && !a.HasComponent<BurrowComp>());
  });
  EXPECT_EQ(ToString(a.Components()), "BurrowComp");
}

TEST(EcsIteration, ANestedOneOverTheSameMaskExtendsTheArchetypesAhead) {
  World world;
  world.CreateEntity(WormComp{1});
  world.CreateEntity(WormComp{2}, AsleepComp());
  std::vector<int> seen;
  world.Q().For([&](WormComp& worm) {
    seen.push_back(worm.length);
    if (worm.length != 1) return;
    world.CreateEntity(WormComp{3});
    world.CreateEntity(WormComp{4}, AsleepComp());
    EXPECT_FALSE(world.Q().Include<WormComp>().IsEmpty());
    // This iteration counts the rows afresh, and the outer one shares the counts: the sleepers
    // ahead of it grow from one to two, so 4 is visited. 3 is not, as the count for the current
    // archetype was already taken, nor is 5, made after the recount.
    EXPECT_EQ(Lengths(world).size(), 4u);
    world.CreateEntity(WormComp{5}, AsleepComp());
  });
  EXPECT_EQ(seen, (std::vector{1, 2, 4}));
}

TEST(EcsIteration, EndsAfterTheRowThatSaysSo) {
  World world;
  for (int i = 1; i <= 70; ++i) world.CreateEntity(WormComp{i});
  const Entity last = world.CreateEntity(WormComp{71}, AsleepComp());
  int visits = 0;
  world.Q().For([&](Iteration& it, Entity e, WormComp& worm) {
    ++visits;
    e.AddComponent<BurrowComp>();
    // Ends after this row, whose own request still counts, and skips later archetypes too, so last
    // stays untouched.
    it.done = worm.length == 66;
  });
  EXPECT_EQ(visits, 66);
  EXPECT_EQ(world.Q().Include<BurrowComp>().NumberOfEntities(), 66);
  EXPECT_FALSE(last.HasComponent<BurrowComp>());
}

TEST(EcsIteration, AnErrorInACallbackLeavesTheWorldWhole) {
  World world;
  const Entity a = world.CreateEntity(WormComp{1});
  const auto fail = [&] {
    world.Q().For([&](WormComp&) {
      world.Q().For([&](Entity e, WormComp&) {
        e.AddComponent<BurrowComp>();
        // Passes through two open iterations; both must be closed on the way, or the Destroy after
        // them would go on waiting.
        throw std::runtime_error("callback");
      });
    });
  };
  EXPECT_THROW(fail(), std::runtime_error);
  EXPECT_TRUE(a.HasComponent<BurrowComp>()) << "what was asked for before the error still happens";
  a.Destroy();
  EXPECT_FALSE(a.IsAlive()) << "later changes act at once again";
}

TEST(EcsIteration, PlaysBackInAFixedOrder) {
  // + adds the next value, - removes, x destroys; the entity has the value 9 before, or not.
  struct Case {
    bool has;
    const char* requests;
    int value;  // 0: without the component afterwards
    const char* hooks;
  };
  // Destroys come first, then each entity moves once to its final components, then values are
  // written in the order asked. Assign runs only for an add that found the component absent at its
  // turn: in +-+ both adds do, while in +++ the later two just overwrite. With 9 present, -+ ends
  // where it began, so nothing is reset and 1 is assigned over 9.
  for (auto [has, requests, value, hooks] : {
           Case{false, "+", 1, "assign 1 over 0; "},
           Case{false, "+++", 3, "assign 1 over 0; "},
           Case{false, "+-", 0, ""},
           Case{false, "-+", 1, "assign 1 over 0; "},
           Case{false, "+-+", 2, "assign 1 over 0; assign 2 over 1; "},
           Case{false, "-", 0, ""},
           Case{false, "+x", 0, ""},
           Case{true, "+", 1, ""},
           Case{true, "-", 0, "reset 9; "},
           Case{true, "--", 0, "reset 9; "},
           Case{true, "+-", 0, "reset 9; "},
           Case{true, "-+", 1, "assign 1 over 9; "},
           Case{true, "-+x", 0, "reset 9; "},
           Case{true, "xx", 0, "reset 9; "},
       }) {
    World world;
    const Entity e = world.CreateEntity(WormComp());
    if (has) e.AddComponent(NoteComp{9});
    NoteComp::log.clear();
    world.Q().For([&](WormComp&) {
      int next = 0;
      for (const char* request = requests; *request; ++request) {
        if (*request == '+') e.AddComponent(NoteComp{++next});
        if (*request == '-') e.RemoveComponent<NoteComp>();
        if (*request == 'x') e.Destroy();
      }
      EXPECT_EQ(NoteComp::log, "");
    });
    EXPECT_EQ(e.HasComponent<NoteComp>() ? e.GetComponent<NoteComp>().value : 0, value) << has << requests;
    EXPECT_EQ(NoteComp::log, hooks) << has << requests;
  }
}

struct FragileComp {
  static void Reset(FragileComp&) { throw std::runtime_error("reset"); }
};
struct GreedyComp {
  Entity friendly;
  int value = 0;
  static void Assign(GreedyComp& row, GreedyComp value) {
    // Changes another entity from inside the hook, while row is still to be written.
    value.friendly.AddComponent<AsleepComp>();
    row = value;
  }
};

TEST(EcsIteration, AnErrorInAHookStopsNoOtherHook) {
  World world;
  const Entity fragile = world.CreateEntity(FragileComp()), greedy = world.CreateEntity(WormComp());
  const Entity friendly = world.CreateEntity(WormComp());
  const auto change = [&] {
    world.Q().For([&](FragileComp&) {
      // The Reset that throws runs first, as destroys are played back before adds; the rest must
      // still happen before the error reaches the caller.
      fragile.Destroy();
      greedy.AddComponent(GreedyComp{friendly, 5});
    });
  };
  EXPECT_THROW(change(), std::runtime_error);
  EXPECT_FALSE(fragile.IsAlive());
  EXPECT_TRUE(friendly.HasComponent<AsleepComp>());
  EXPECT_EQ(greedy.GetComponent<GreedyComp>().value, 5);
}

TEST(EcsIteration, ListsAndDestroysWhatMatches) {
  World world;
  std::vector<Entity> worms;
  for (int i = 0; i < 3; ++i) worms.push_back(world.CreateEntity(WormComp{i}));
  for (int i = 0; i < 2; ++i) worms.push_back(world.CreateEntity(WormComp{i}, AsleepComp()));
  const Entity burrow = world.CreateEntity(BurrowComp());

  std::vector<Entity> found(8);
  const auto filter = world.Q().Include<WormComp>();
  EXPECT_EQ(filter.GetEntities(found), 5);
  EXPECT_TRUE(std::equal(worms.begin(), worms.end(), found.begin()));
  EXPECT_EQ(found[5], Entity());
  EXPECT_EQ(filter.GetEntities(std::span(found).first(4)), 4);
  EXPECT_EQ(filter.Exclude<AsleepComp>().NumberOfEntities(), 3) << "a kept filter still asks for the same";
  EXPECT_TRUE(filter.Exclude<WormComp>().IsEmpty());

  world.Q().For([&](BurrowComp&) {
    filter.DestroyAll();
    EXPECT_EQ(filter.NumberOfEntities(), 5);
  });
  EXPECT_TRUE(filter.IsEmpty());
  EXPECT_TRUE(burrow.IsAlive());
}

// Owns another entity, as a routine may own what it spawned.
struct OwnerComp {
  struct End {
    Entity owned;
    ~End() {
      owned.Destroy();
      // Still alive after Destroy means that the destroy had to wait; then a creation is tried at
      // that moment too. The check also keeps world() from throwing inside a destructor once the
      // world has ended.
      if (owned.IsAlive()) owned.world().CreateEntity(OwnerComp(), WormComp{7});
    }
  };
  static constexpr bool kMoveOnly = true;
  // Behind unique_ptr, so that moving the component between rows does not run ~End.
  std::vector<std::unique_ptr<End>> ends;
};
OwnerComp OwnerOf(Entity owned) {
  OwnerComp owner;
  owner.ends.push_back(std::make_unique<OwnerComp::End>(owned));
  return owner;
}

TEST(EcsIteration, ValuesMayChangeTheWorldWhenTheyEnd) {
  World world;
  std::vector<Entity> chain{world.CreateEntity(OwnerComp(), WormComp{0})};
  for (int i = 1; i < 5; ++i) chain.push_back(world.CreateEntity(OwnerOf(chain.back()), WormComp{i}));
  const Entity other = world.CreateEntity(OwnerComp(), WormComp{8});

  chain.back().Destroy();
  for (Entity e : chain) EXPECT_FALSE(e.IsAlive());
  // Four links own the one before them and each End leaves a 7; the first link owns nothing.
  EXPECT_EQ(Lengths(world), (std::vector{7, 7, 7, 7, 8}));
  // Owns itself: removing the component ends a value that destroys the very entity being changed.
  other.AddComponent(OwnerOf(other));
  other.RemoveComponent<OwnerComp>();
  EXPECT_FALSE(other.IsAlive());
}

[[maybe_unused]] const bool kAreStored = StoreComponents<NoteComp, FragileComp, GreedyComp, OwnerComp>();

}  // namespace
