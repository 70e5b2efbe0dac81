#include <gtest/gtest.h>

#include "ecs/World.h"

using namespace Vesko::Ecs;

namespace {

struct SnakeComp {
  int length = 3;
};
struct HoleComp {
  std::string colour = "blue";
};
struct FrozenComp {};

// Writes down when its hooks run.
struct PopupComp {
  int value = 0;
  static inline std::string log;
  static void Assign(PopupComp& row, PopupComp value) {
    log += "assign " + std::to_string(value.value) + " over " + std::to_string(row.value) + "; ";
    row = value;
  }
  static void Reset(PopupComp& row) { log += "reset " + std::to_string(row.value) + "; "; }
};

std::vector<int> Lengths(World& world) {
  std::vector<int> lengths;
  world.Q().For([&](const SnakeComp& snake) { lengths.push_back(snake.length); });
  return lengths;
}

TEST(EcsIteration, SeesTheWorldAsItWasWhenItBegan) {
  World world;
  const Entity a = world.CreateEntity(SnakeComp{1}), b = world.CreateEntity(SnakeComp{2});
  int visits = 0;
  world.Q().For([&](Entity e, SnakeComp& snake) {
    ++visits;
    b.Destroy();
    a.RemoveComponent<SnakeComp>();
    e.AddComponent<FrozenComp>();
    world.CreateEntity(SnakeComp{snake.length + 10});
    world.CreateEntity(SnakeComp(), HoleComp());
    EXPECT_TRUE(b.IsAlive() && a.HasComponent<SnakeComp>());
    EXPECT_FALSE(e.HasComponent<FrozenComp>());
    snake.length *= 2;
  });
  EXPECT_EQ(visits, 2);
  EXPECT_FALSE(b.IsAlive() || a.HasComponent<SnakeComp>());
  EXPECT_TRUE(a.HasComponent<FrozenComp>());
  EXPECT_EQ(Lengths(world), (std::vector{11, 12, 3, 3}));
}

TEST(EcsIteration, ChangesWaitForTheOutermostIteration) {
  World world;
  const Entity a = world.CreateEntity(SnakeComp{1});
  world.Q().For([&](SnakeComp&) {
    world.Q().For([&](Entity e, SnakeComp&) { e.AddComponent<HoleComp>(); });
    world.Q().Include<SnakeComp>().RemoveComponentAll<SnakeComp>();
    EXPECT_TRUE(a.HasComponent<SnakeComp>() && !a.HasComponent<HoleComp>());
  });
  EXPECT_EQ(ToString(a.Components()), "HoleComp");
}

TEST(EcsIteration, ANestedOneOverTheSameMaskExtendsTheArchetypesAhead) {
  World world;
  world.CreateEntity(SnakeComp{1});
  world.CreateEntity(SnakeComp{2}, FrozenComp());
  std::vector<int> seen;
  world.Q().For([&](SnakeComp& snake) {
    seen.push_back(snake.length);
    if (snake.length != 1) return;
    world.CreateEntity(SnakeComp{3});
    world.CreateEntity(SnakeComp{4}, FrozenComp());
    EXPECT_FALSE(world.Q().Include<SnakeComp>().IsEmpty());
    EXPECT_EQ(Lengths(world).size(), 4u);
    world.CreateEntity(SnakeComp{5}, FrozenComp());
  });
  EXPECT_EQ(seen, (std::vector{1, 2, 4}));
}

TEST(EcsIteration, EndsAfterTheRowThatSaysSo) {
  World world;
  for (int i = 1; i <= 70; ++i) world.CreateEntity(SnakeComp{i});
  const Entity last = world.CreateEntity(SnakeComp{71}, FrozenComp());
  int visits = 0;
  world.Q().For([&](Iteration& it, Entity e, SnakeComp& snake) {
    ++visits;
    e.AddComponent<HoleComp>();
    it.done = snake.length == 66;
  });
  EXPECT_EQ(visits, 66);
  EXPECT_EQ(world.Q().Include<HoleComp>().NumberOfEntities(), 66);
  EXPECT_FALSE(last.HasComponent<HoleComp>());
}

TEST(EcsIteration, AnErrorInACallbackLeavesTheWorldWhole) {
  World world;
  const Entity a = world.CreateEntity(SnakeComp{1});
  const auto fail = [&] {
    world.Q().For([&](SnakeComp&) {
      world.Q().For([&](Entity e, SnakeComp&) {
        e.AddComponent<HoleComp>();
        throw std::runtime_error("callback");
      });
    });
  };
  EXPECT_THROW(fail(), std::runtime_error);
  EXPECT_TRUE(a.HasComponent<HoleComp>()) << "what was asked for before the error still happens";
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
    const Entity e = world.CreateEntity(SnakeComp());
    if (has) e.AddComponent(PopupComp{9});
    PopupComp::log.clear();
    world.Q().For([&](SnakeComp&) {
      int next = 0;
      for (const char* request = requests; *request; ++request) {
        if (*request == '+') e.AddComponent(PopupComp{++next});
        if (*request == '-') e.RemoveComponent<PopupComp>();
        if (*request == 'x') e.Destroy();
      }
      EXPECT_EQ(PopupComp::log, "");
    });
    EXPECT_EQ(e.HasComponent<PopupComp>() ? e.GetComponent<PopupComp>().value : 0, value) << has << requests;
    EXPECT_EQ(PopupComp::log, hooks) << has << requests;
  }
}

TEST(EcsIteration, ListsAndDestroysWhatMatches) {
  World world;
  std::vector<Entity> snakes;
  for (int i = 0; i < 3; ++i) snakes.push_back(world.CreateEntity(SnakeComp{i}));
  for (int i = 0; i < 2; ++i) snakes.push_back(world.CreateEntity(SnakeComp{i}, FrozenComp()));
  const Entity hole = world.CreateEntity(HoleComp());

  std::vector<Entity> found(8);
  const auto filter = world.Q().Include<SnakeComp>();
  EXPECT_EQ(filter.GetEntities(found), 5);
  EXPECT_TRUE(std::equal(snakes.begin(), snakes.end(), found.begin()));
  EXPECT_EQ(found[5], Entity());
  EXPECT_EQ(filter.GetEntities(std::span(found).first(4)), 4);
  EXPECT_EQ(filter.Exclude<FrozenComp>().NumberOfEntities(), 3) << "a kept filter still asks for the same";
  EXPECT_TRUE(filter.Exclude<SnakeComp>().IsEmpty());

  world.Q().For([&](HoleComp&) {
    filter.DestroyAll();
    EXPECT_EQ(filter.NumberOfEntities(), 5);
  });
  EXPECT_TRUE(filter.IsEmpty());
  EXPECT_TRUE(hole.IsAlive());
}

// Owns another entity, as a routine may own what it spawned.
struct OwnerComp {
  struct End {
    Entity owned;
    ~End() {
      owned.Destroy();
      if (owned.IsAlive()) owned.world().CreateEntity(OwnerComp(), SnakeComp{7});
    }
  };
  std::shared_ptr<End> end;
};

TEST(EcsIteration, ValuesMayChangeTheWorldWhenTheyEnd) {
  World world;
  std::vector<Entity> chain{world.CreateEntity(OwnerComp(), SnakeComp{0})};
  for (int i = 1; i < 5; ++i)
    chain.push_back(world.CreateEntity(OwnerComp{std::make_shared<OwnerComp::End>(chain.back())}, SnakeComp{i}));
  const Entity other = world.CreateEntity(OwnerComp(), SnakeComp{8});

  chain.back().Destroy();
  for (Entity e : chain) EXPECT_FALSE(e.IsAlive());
  EXPECT_EQ(Lengths(world), (std::vector{7, 7, 7, 7, 8}));
  other.AddComponent(OwnerComp{std::make_shared<OwnerComp::End>(other)});
  other.RemoveComponent<OwnerComp>();
  EXPECT_FALSE(other.IsAlive());
}

}  // namespace
