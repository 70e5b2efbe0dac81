#include "ecs/World.h"

#include <gtest/gtest.h>

#include "ecs/System.h"

using namespace Vesko::Ecs;

namespace {

struct SnakeComp {
  int length = 3;
};
struct HoleComp {
  std::string colour = "blue";
};
struct FrozenComp {};

TEST(EcsWorld, HandlesTellOldEntitiesFromNewOnes) {
  World world;
  const Entity a = world.CreateEntity(), b = world.CreateEntity(), c = world.CreateEntity();
  EXPECT_EQ(a.id, (EntityId{1, 0}));
  b.Destroy();
  c.Destroy();
  c.Destroy();
  EXPECT_EQ(world.CreateEntity().id, (EntityId{3, 1})) << "the slot freed last is used first";
  EXPECT_EQ(world.CreateEntity().id, (EntityId{2, 1}));
  EXPECT_EQ(world.CreateEntity().id, (EntityId{4, 0}));
  EXPECT_TRUE(a.IsAlive());
  EXPECT_FALSE(b.IsAlive());

  EXPECT_TRUE(Entity::Null.IsNull());
  EXPECT_FALSE(Entity().IsNull());
  EXPECT_FALSE(Entity::Null.IsAlive() || Entity().IsAlive());
  EXPECT_EQ(b.ToString() + ", " + Entity().ToString() + ", " + Entity::Null.ToString(),
            "Entity 2,0, Entity - Undefined, Entity.Null");
}

TEST(EcsWorld, DeadHandlesChangeNothing) {
  auto world = std::make_unique<World>();
  const Entity dead = world->CreateEntity(SnakeComp{1});
  dead.Destroy();
  const Entity heir = world->CreateEntity(SnakeComp{2});
  ASSERT_EQ(heir.id.idx, dead.id.idx);
  const Entity bare = world->CreateEntity();

  auto ended = std::make_unique<World>();
  const Entity orphan = ended->CreateEntity(SnakeComp{3});
  ended.reset();

  for (Entity e : {dead, orphan, Entity(), Entity::Null}) {
    e.AddComponent(SnakeComp{9});
    e.AddComponent<FrozenComp>();
    e.RemoveComponent<SnakeComp>();
    e.Destroy();
    EXPECT_FALSE(e.IsAlive() || e.HasComponent<SnakeComp>()) << e.ToString();
    EXPECT_THROW(e.GetComponent<SnakeComp>(), std::logic_error) << e.ToString();
  }
  EXPECT_THROW(orphan.world(), std::logic_error);
  EXPECT_THROW(bare.GetComponent<SnakeComp>(), std::logic_error);
  EXPECT_THROW(heir.GetComponent<HoleComp>(), std::logic_error);
  EXPECT_EQ(heir.GetComponent<SnakeComp>().length, 2);
  EXPECT_FALSE(heir.HasComponent<FrozenComp>());
}

TEST(EcsWorld, TheLastRowFillsTheGap) {
  World world;
  std::vector<Entity> snakes;
  for (int i = 0; i < 130; ++i) snakes.push_back(world.CreateEntity(SnakeComp{i}));
  SnakeComp& first = snakes[0].GetComponent<SnakeComp>();
  world.CreateEntity(SnakeComp{130}).AddComponent<FrozenComp>();
  EXPECT_EQ(&first, &snakes[0].GetComponent<SnakeComp>()) << "rows never move when others are appended";

  snakes[0].Destroy();
  snakes[5].AddComponent<HoleComp>();
  std::vector<int> order;
  world.Q().For([&](SnakeComp& snake) { order.push_back(snake.length); });
  EXPECT_EQ(order.size(), 130u);
  EXPECT_EQ(std::vector(order.begin(), order.begin() + 7), (std::vector{129, 1, 2, 3, 4, 128, 6}));
  EXPECT_EQ(std::vector(order.end() - 2, order.end()), (std::vector{130, 5})) << "archetypes in creation order";
  for (int i = 1; i < 130; ++i) EXPECT_EQ(snakes[i].GetComponent<SnakeComp>().length, i);
}

TEST(EcsWorld, SingletonIsTheFirstRowOfTheFirstArchetypeWithEntities) {
  World world;
  EXPECT_FALSE(world.Q().Singleton<SnakeComp>());
  EXPECT_THROW(world.Q().Singleton<SnakeComp>().Get<SnakeComp>(), std::logic_error);
  EXPECT_EQ(world.Q().Include<SnakeComp>().Singleton(), Entity());

  const Entity a = world.CreateEntity(SnakeComp{1}, HoleComp{"red"});
  const Entity b = world.CreateEntity(SnakeComp{2}, HoleComp{"green"});
  const Entity c = world.CreateEntity(SnakeComp{3});
  const auto kept = world.Q().Singleton<HoleComp, SnakeComp>();
  kept.Get<SnakeComp>().length = 7;
  EXPECT_EQ(a.GetComponent<SnakeComp>().length, 7);
  a.Destroy();
  EXPECT_EQ(kept.Get<HoleComp>().colour, "green") << "a kept handle shows who is first now";
  b.RemoveComponent<HoleComp>();
  EXPECT_EQ(kept.Get<HoleComp>().colour, "blue") << "or the default value";
  EXPECT_EQ(world.Q().Include<SnakeComp>().Singleton(), c);
}

TEST(EcsWorld, RemovingTheLastComponentLeavesAnEntityThatQueriesSee) {
  World world;
  const Entity bare = world.CreateEntity(), stripped = world.CreateEntity(FrozenComp());
  stripped.RemoveComponent<FrozenComp>();
  EXPECT_TRUE(stripped.IsAlive());
  EXPECT_EQ(world.Q().NumberOfEntities(), 1);
  EXPECT_EQ(world.Q().Singleton(), stripped);
  bare.RemoveComponent<FrozenComp>();
}

TEST(EcsWorld, EntitiesCreatedWholeRunTheirHooks) {
  World world;
  std::string log;
  const Entity early = world.CreateEntity(SnakeComp{1});
  world.C().For([&](Entity e, SnakeComp& snake) { log += "snake " + std::to_string(e.id.idx), snake.length += 10; });
  world.C().Include<HoleComp>().For([&](SnakeComp& snake) { log += " hole " + std::to_string(snake.length); });
  EXPECT_EQ(log, "") << "not for entities that exist";

  EXPECT_EQ(world.CreateEntity(SnakeComp{2}).GetComponent<SnakeComp>().length, 12);
  world.CreateEntity(HoleComp(), SnakeComp{3});
  early.AddComponent<HoleComp>();
  EXPECT_EQ(log, "snake 2snake 3 hole 13") << "not for entities that grow";
}

TEST(EcsWorld, HooksMayChangeTheWorld) {
  World world;
  Entity victim = world.CreateEntity(SnakeComp{1});
  std::vector<int> seen;
  world.C().For([&](SnakeComp&) { victim.Destroy(); });  // the new entity takes the victim's row
  world.C().For([&](Entity e, SnakeComp& snake) {
    seen.push_back(snake.length);
    if (snake.length == 3) e.Destroy();
    if (snake.length == 4) throw std::runtime_error("hook");
  });
  world.C().For([&](SnakeComp& snake) { seen.push_back(-snake.length); });

  EXPECT_TRUE(world.CreateEntity(SnakeComp{2}).IsAlive());
  EXPECT_FALSE(world.CreateEntity(SnakeComp{3}).IsAlive());
  EXPECT_THROW(world.CreateEntity(SnakeComp{4}), std::runtime_error);
  EXPECT_EQ(seen, (std::vector{2, -2, 3, 4}));
  EXPECT_EQ(world.Q().Include<SnakeComp>().NumberOfEntities(), 2) << "an entity stays when its hook fails";
}

TEST(EcsWorld, ToolsReachComponentsByTheirIds) {
  World world;
  const int hole = ComponentInfo<HoleComp>::Id();
  EXPECT_EQ(ComponentName(hole), "HoleComp");
  EXPECT_EQ(ComponentName(FindComponent("HoleComp")), "HoleComp");
  EXPECT_EQ(FindComponent("NoSuchComp"), 0);

  const Entity bare = world.CreateEntity();
  const HoleComp red{"red"};
  world.Place(bare, ComponentSet().set(hole).set(ComponentInfo<SnakeComp>::Id()), [&](Archetype& archetype, int row) {
    archetype.Set(hole, row, &red);
    archetype.Get<SnakeComp>(row).length = 4;
  });
  EXPECT_EQ(bare.GetComponent<HoleComp>().colour, "red");
  EXPECT_THROW(world.Place(bare, {}, [](Archetype&, int) {}), std::logic_error);

  const HoleComp green{"green"};
  bare.AddComponent(hole, &green);
  EXPECT_EQ(static_cast<HoleComp*>(bare.FindComponent(hole))->colour, "green");
  bare.RemoveComponent(hole);
  EXPECT_EQ(ToString(bare.Components()), "SnakeComp");
  for (int none : {0, -1, ComponentCount() + 1}) EXPECT_THROW(bare.AddComponent(none, &green), std::out_of_range);
}

TEST(EcsWorld, InjectsByExactType) {
  struct Base {};
  struct Derived : Base {};
  World world;
  Derived first, second;
  world.Inject(first);
  EXPECT_EQ(world.GetInjection<Derived>(), &first);
  EXPECT_EQ(world.GetInjection<Base>(), nullptr);
  EXPECT_THROW(world.Inject(second), std::logic_error);
  EXPECT_EQ(world.GetInjection<Derived>(), &first);
}

struct CountSystem : SystemBase {
  int Snakes() { return Q().Include<SnakeComp>().NumberOfEntities(); }
  CountSystem& Self() { return Get<CountSystem>(); }
};
struct HastySystem : SystemBase {
  HastySystem() { Q(); }
};

TEST(EcsSystem, IsMadeOnFirstRequestAndSeesOnlyWhatAPauseLeaves) {
  World world;
  SystemManager systems(world);
  int announced = 0;
  systems.onNewSystem.push_back(
      [&](SystemBase& system) { announced += dynamic_cast<CountSystem*>(&system) != nullptr; });
  world.CreateEntity(SnakeComp());
  world.CreateEntity(SnakeComp(), FrozenComp());

  CountSystem& count = systems.Get<CountSystem>();
  EXPECT_EQ(&count.Self(), &count);
  EXPECT_EQ(announced, 1);
  EXPECT_EQ(count.Snakes(), 2);
  count.componentMaskThatEffectsAllQueries = ComponentMask().Include<FrozenComp>();
  EXPECT_EQ(count.Snakes(), 1);
  count.componentMaskThatEffectsAllQueries.reset();
  EXPECT_EQ(count.Snakes(), 2);
  EXPECT_THROW(systems.Get<HastySystem>(), std::logic_error);
}

}  // namespace
