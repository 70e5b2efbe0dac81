/*
 * Checks the entity world through its public interface: handles, row order, singletons,
 * construction hooks, access by component id, injection and systems. Each test builds its own
 * World, whose first entity has index 1, so the expected numbers follow from the order of calls.
 * Outside an iteration a change is played back before the call returns, which lets the next line
 * check its result. Many expectations rest on two rules: the slot freed last is reused first, and
 * the last row of an archetype fills a gap.
 */
#include "ecs/World.h"

#include <gtest/gtest.h>

#include "ecs/System.h"
#include "ecs/TestComponents.h"

using namespace Vesko::Ecs;

namespace {

TEST(EcsWorld, HandlesTellOldEntitiesFromNewOnes) {
  World world;
  const Entity a = world.CreateEntity(), b = world.CreateEntity(), c = world.CreateEntity();
  EXPECT_EQ(a.id, (EntityId{1, 0}));
  b.Destroy();
  c.Destroy();
  // The first Destroy raised the slot's generation, so this one finds a dead handle and is
  // dropped. Otherwise slot 3 would stand in the free list twice and go to two entities.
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
  const Entity dead = world->CreateEntity(WormComp{1});
  dead.Destroy();
  const Entity heir = world->CreateEntity(WormComp{2});
  // Both handles have index 1 and differ only in generation, 0 and 1. Without the shared slot, the
  // loop below could not show that a stale handle leaves the new owner alone.
  ASSERT_EQ(heir.id.idx, dead.id.idx);
  const Entity bare = world->CreateEntity();

  auto ended = std::make_unique<World>();
  const Entity orphan = ended->CreateEntity(WormComp{3});
  // The world's entry in the table of worlds becomes nullptr and its number is not given out
  // again, so the orphan cannot reach a later world.
  ended.reset();

  for (Entity e : {dead, orphan, Entity(), Entity::Null}) {
    e.AddComponent(WormComp{9});
    e.AddComponent<AsleepComp>();
    e.RemoveComponent<WormComp>();
    e.Destroy();
    EXPECT_FALSE(e.IsAlive() || e.HasComponent<WormComp>()) << e.ToString();
    EXPECT_THROW(e.GetComponent<WormComp>(), std::logic_error) << e.ToString();
  }
  EXPECT_THROW(orphan.world(), std::logic_error);
  // Alive, but without an archetype: this fails for another reason than the dead handles do.
  EXPECT_THROW(bare.GetComponent<WormComp>(), std::logic_error);
  EXPECT_THROW(heir.GetComponent<BurrowComp>(), std::logic_error);
  EXPECT_EQ(heir.GetComponent<WormComp>().length, 2);
  EXPECT_FALSE(heir.HasComponent<AsleepComp>());
}

TEST(EcsWorld, TheLastRowFillsTheGap) {
  World world;
  std::vector<Entity> worms;
  // 130 rows fill two chunks of 64 and start a third.
  for (int i = 0; i < 130; ++i) worms.push_back(world.CreateEntity(WormComp{i}));
  WormComp& first = worms[0].GetComponent<WormComp>();
  world.CreateEntity(WormComp{130}).AddComponent<AsleepComp>();
  EXPECT_EQ(&first, &worms[0].GetComponent<WormComp>()) << "rows never move when others are appended";

  // Worm 129 moves from the last row to row 0, which leaves worm 128 last. When worm 5 then leaves
  // for another archetype, worm 128 fills row 5.
  worms[0].Destroy();
  worms[5].AddComponent<BurrowComp>();
  std::vector<int> order;
  world.Q().For([&](WormComp& worm) { order.push_back(worm.length); });
  EXPECT_EQ(order.size(), 130u);
  EXPECT_EQ(std::vector(order.begin(), order.begin() + 7), (std::vector{129, 1, 2, 3, 4, 128, 6}));
  EXPECT_EQ(std::vector(order.end() - 2, order.end()), (std::vector{130, 5})) << "archetypes in creation order";
  for (int i = 1; i < 130; ++i) EXPECT_EQ(worms[i].GetComponent<WormComp>().length, i);
}

TEST(EcsWorld, SingletonIsTheFirstRowOfTheFirstArchetypeWithEntities) {
  World world;
  EXPECT_FALSE(world.Q().Singleton<WormComp>());
  EXPECT_THROW(world.Q().Singleton<WormComp>().Get<WormComp>(), std::logic_error);
  EXPECT_EQ(world.Q().Include<WormComp>().Singleton(), Entity());

  const Entity a = world.CreateEntity(WormComp{1}, BurrowComp{"red"});
  const Entity b = world.CreateEntity(WormComp{2}, BurrowComp{"green"});
  const Entity c = world.CreateEntity(WormComp{3});
  const auto kept = world.Q().Singleton<BurrowComp, WormComp>();
  kept.Get<WormComp>().length = 7;
  EXPECT_EQ(a.GetComponent<WormComp>().length, 7);
  // The second entity moves up to row 0 of the archetype with both components.
  a.Destroy();
  EXPECT_EQ(kept.Get<BurrowComp>().colour, "green") << "a kept handle shows who is first now";
  // This empties the archetype with both components. The entity is appended to the one with only
  // WormComp, behind c, which therefore is the first there.
  b.RemoveComponent<BurrowComp>();
  EXPECT_EQ(kept.Get<BurrowComp>().colour, "blue") << "or the default value";
  EXPECT_EQ(world.Q().Include<WormComp>().Singleton(), c);
}

TEST(EcsWorld, RemovingTheLastComponentLeavesAnEntityThatQueriesSee) {
  World world;
  const Entity bare = world.CreateEntity(), stripped = world.CreateEntity(AsleepComp());
  stripped.RemoveComponent<AsleepComp>();
  // Returns early because the component is not there. A recorded removal would move the bare
  // entity into the archetype of the empty set, where queries would count it.
  bare.RemoveComponent<AsleepComp>();
  EXPECT_TRUE(stripped.IsAlive());
  EXPECT_EQ(world.Q().NumberOfEntities(), 1);
  EXPECT_EQ(world.Q().Singleton(), stripped);
}

TEST(EcsWorld, EntitiesCreatedWholeRunTheirHooks) {
  World world;
  std::string log;
  const Entity early = world.CreateEntity(WormComp{1});
  world.C().For([&](Entity e, WormComp& worm) { log += "worm " + std::to_string(e.id.idx), worm.length += 10; });
  world.C().Include<BurrowComp>().For([&](WormComp& worm) { log += " burrow " + std::to_string(worm.length); });
  EXPECT_EQ(log, "") << "not for entities that exist";

  EXPECT_EQ(world.CreateEntity(WormComp{2}).GetComponent<WormComp>().length, 12);
  // Both hooks match and run in the order they were added, so the second already sees 3 + 10 = 13.
  world.CreateEntity(BurrowComp(), WormComp{3});
  early.AddComponent<BurrowComp>();
  EXPECT_EQ(log, "worm 2worm 3 burrow 13") << "not for entities that grow";
}

TEST(EcsWorld, HooksMayChangeTheWorld) {
  World world;
  Entity victim = world.CreateEntity(WormComp{1});
  std::vector<int> seen;
  world.C().For([&](WormComp&) { victim.Destroy(); });  // the new entity takes the victim's row
  world.C().For([&](Entity e, WormComp& worm) {
    seen.push_back(worm.length);
    if (worm.length == 3) e.Destroy();
    if (worm.length == 4) throw std::runtime_error("hook");
  });
  world.C().For([&](WormComp& worm) { seen.push_back(-worm.length); });

  // The victim's end moves the new entity from row 1 to row 0. Its place is looked up again before
  // each hook, so the later hooks still get length 2.
  EXPECT_TRUE(world.CreateEntity(WormComp{2}).IsAlive());
  // The second hook ends the entity, so the third is skipped and no -3 is logged.
  EXPECT_FALSE(world.CreateEntity(WormComp{3}).IsAlive());
  // The entity has its row and values before the hooks run, so the exception only keeps the third
  // hook from running.
  EXPECT_THROW(world.CreateEntity(WormComp{4}), std::runtime_error);
  EXPECT_EQ(seen, (std::vector{2, -2, 3, 4}));
  EXPECT_EQ(world.Q().Include<WormComp>().NumberOfEntities(), 2) << "an entity stays when its hook fails";
}

TEST(EcsWorld, ToolsReachComponentsByTheirIds) {
  World world;
  const int burrow = ComponentInfo<BurrowComp>::Id();
  EXPECT_EQ(ComponentName(burrow), "BurrowComp");
  EXPECT_EQ(ComponentName(FindComponentId("BurrowComp")), "BurrowComp");
  EXPECT_EQ(FindComponentId("NoSuchComp"), 0);

  const Entity bare = world.CreateEntity();
  const BurrowComp red{"red"};
  world.Place(bare, ComponentSet().set(burrow).set(ComponentInfo<WormComp>::Id()), [&](Archetype& archetype, int row) {
    archetype.ColumnFor(burrow)->CopyIn(row, &red, true);
    archetype.Get<WormComp>(row).length = 4;
  });
  EXPECT_EQ(bare.GetComponent<BurrowComp>().colour, "red");
  // The entity already has two components, and Place accepts only a set that includes those
  // present.
  EXPECT_THROW(world.Place(bare, {}, [](Archetype&, int) {}), std::logic_error);

  const BurrowComp green{"green"};
  // The component is there already, so its value is replaced and the entity stays in its
  // archetype.
  bare.AddComponent(burrow, &green);
  EXPECT_EQ(static_cast<BurrowComp*>(bare.FindComponent(burrow))->colour, "green");
  bare.RemoveComponent(burrow);
  EXPECT_EQ(ToString(bare.Components()), "WormComp");
  for (int none : {0, -1, ComponentCount() + 1}) EXPECT_THROW(bare.AddComponent(none, &green), std::out_of_range);
}

TEST(EcsWorld, InjectsByExactType) {
  struct Base {};
  struct Derived : Base {};
  World world;
  Derived first, second;
  world.Inject(first);
  EXPECT_EQ(world.GetInjection<Derived>(), &first);
  // The key is the type named at the call. The object is kept as a void pointer, which could not
  // be converted to a base correctly.
  EXPECT_EQ(world.GetInjection<Base>(), nullptr);
  EXPECT_THROW(world.Inject(second), std::logic_error);
  EXPECT_EQ(world.GetInjection<Derived>(), &first);
}

struct CountSystem : SystemBase {
  int Worms() { return Q().Include<WormComp>().NumberOfEntities(); }
  CountSystem& Self() { return Get<CountSystem>(); }
};
// Get sets the manager only after the constructor returns, so Q() throws here.
struct HastySystem : SystemBase {
  HastySystem() { Q(); }
};

TEST(EcsSystem, IsMadeOnFirstRequestAndSeesOnlyWhatAPauseLeaves) {
  World world;
  SystemManager systems(world);
  int announced = 0;
  systems.onNewSystem.push_back(
      [&](SystemBase& system) { announced += dynamic_cast<CountSystem*>(&system) != nullptr; });
  world.CreateEntity(WormComp());
  world.CreateEntity(WormComp(), AsleepComp());

  CountSystem& count = systems.Get<CountSystem>();
  EXPECT_EQ(&count.Self(), &count);
  EXPECT_EQ(announced, 1);
  EXPECT_EQ(count.Worms(), 2);
  // Q() now starts by requiring AsleepComp, and Worms() adds WormComp to that: only the second
  // entity has both.
  count.componentMaskThatEffectsAllQueries = ComponentMask().Include<AsleepComp>();
  EXPECT_EQ(count.Worms(), 1);
  count.componentMaskThatEffectsAllQueries.reset();
  EXPECT_EQ(count.Worms(), 2);
  EXPECT_THROW(systems.Get<HastySystem>(), std::logic_error);
}

}  // namespace
