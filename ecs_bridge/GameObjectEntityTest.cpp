/*
 * Checks the tie between scene objects and entities on one small template: a lamp whose shade
 * holds two moths, three linked objects in all, since the shade has no link. Each test gets its
 * own world and reads the template anew. Hooks set with world.C() run while a batch is being
 * bound; the tests use them to record the order, throw, destroy, add components and bind again
 * inside a binding. Destroyed objects go only in FrameLoop::Step, so the tests step before they
 * look for what is gone.
 */
#include "ecs_bridge/GameObjectEntity.h"

#include <gtest/gtest.h>

#include "ecs_bridge/DistanceSearch.h"
#include "engine/FrameLoop.h"
#include "engine/Templates.h"

namespace Vesko {
namespace {

struct LampComp {
  int watts = 40;
  Entity socket;
  std::vector<Entity> moths;
  Ref<GameObject> shade;
};
VES_FIELDS(LampComp, watts, socket, moths, shade)
VES_COMPONENTS(LampComp)

struct MothComp {
  // Takes the index of the link's entity, which shows that the entity exists before Bind runs.
  int boundAs = 0;
  static void Bind(MothComp& moth, GameObjectEntity& link) { moth.boundAs = link.entity.id.idx; }
};
VES_FIELDS(MothComp)
VES_COMPONENTS(MothComp)

struct ForgottenComp {};
// Each of the next three lacks one macro: here VES_COMPONENTS, then VES_FIELDS, last
// VES_BEHAVIOURS.
VES_FIELDS(ForgottenComp)
struct BareComp {};
VES_COMPONENTS(BareComp)
class Forgotten : public BehaviourOf<Forgotten> {};
VES_FIELDS(Forgotten)

template <class Do>
std::string ErrorOf(Do&& call) {
  try {
    call();
  } catch (const std::exception& fault) {
    return fault.what();
  }
  return "no error";
}

class Bridge : public testing::Test {
 protected:
  Bridge()
      : lamp(ReadTemplate(
            R"({"name": "Lamp", "comps": {"LampComp": {"watts": 60, "moths": ["@Shade/Moth0", "@Shade/Moth1"]}},
          "children": [{"name": "Shade", "children": [{"name": "Moth0", "comps": {"MothComp": {}}},
                                                      {"name": "Moth1", "comps": {"MothComp": {}}}]}]})",
            "lamp.json")) {}
  ~Bridge() override {
    lamp.Destroy();
    // Destroying just asks for the end, so each round steps once before it looks again. The world
    // is a member and still exists here, which the links need when they end their entities.
    for (; GameObject* left = FindObject("Lamp"); FrameLoop::Step()) left->Destroy();
  }

  GameObject& lamp;
  World world;
};

TEST_F(Bridge, ATemplateBecomesEntitiesWhoseValuesNameEachOther) {
  std::vector<std::string> constructed;
  // The moths lie at equal depth, so their order here comes from their sibling indexes, 0 and 1.
  world.C().For([&](Entity entity, MothComp&) { constructed.push_back(GetGameObject(entity).name); });
  const Entity root = Instantiate(world, lamp, {.position = Vec3(1, 2, 3)}, [](GameObject& copy) {
    copy.Get<GameObjectEntity>()->Find<LampComp>()->watts = 100;
  });
  const LampComp& value = root.GetComponent<LampComp>();
  EXPECT_EQ(value.watts, 100);
  EXPECT_EQ(GetTransform(root).Position(), Vec3(1, 2, 3));
  EXPECT_EQ(value.shade.Get(), GetGameObject(root).FindChild("Shade"));
  ASSERT_EQ(value.moths.size(), 2u);
  EXPECT_EQ(GetGameObject(value.moths[1]).name, "Moth1");
  EXPECT_EQ(value.moths[1].GetComponent<MothComp>().boundAs, value.moths[1].id.idx);
  EXPECT_FALSE(value.socket.IsAlive());
  EXPECT_EQ(constructed, (std::vector<std::string>{"Moth0", "Moth1"}));
  EXPECT_EQ(lamp.Get<GameObjectEntity>()->Find<LampComp>()->watts, 60);
  EXPECT_EQ(BindNewGameObjectsToEntities(world), 0);
  // The shade has no link, so the search goes up to the lamp.
  EXPECT_EQ(EntityOf(*GetGameObject(root).FindChild("Shade")), root);
}

TEST_F(Bridge, NamesATypeThatNobodyHasEntered) {
  GameObject& object = GetGameObject(Instantiate(world, lamp));
  EXPECT_EQ(
      ErrorOf([&] { object.Get<GameObjectEntity>()->Add<ForgottenComp>(); }),
      "ForgottenComp is not entered: it needs VES_FIELDS(ForgottenComp), and VES_COMPONENTS(ForgottenComp) in its .cpp");
  EXPECT_NE(ErrorOf([] { ReadTemplate(R"({"comps": {"BareComp": {}}})", "lamp.json"); }).find("VES_FIELDS(BareComp)"),
            std::string::npos);
  EXPECT_EQ(ErrorOf([&] { object.Add<Forgotten>(); }),
            "Forgotten is not entered: VES_BEHAVIOURS(Forgotten) in its .cpp");
}

TEST_F(Bridge, EntityAndObjectGoTogether) {
  const Entity first = Instantiate(world, lamp), second = Instantiate(world, lamp);
  const Ref<GameObject> firstObject = GetGameObject(first);
  const Entity moth = first.GetComponent<LampComp>().moths[0];
  first.Destroy();
  GetGameObject(second).Destroy();
  // Both are only marked so far: the object outlives its entity, and the entity its object, until
  // the frame ends.
  EXPECT_TRUE(firstObject);
  EXPECT_TRUE(second.IsAlive());
  FrameLoop::Step();
  EXPECT_FALSE(firstObject);
  EXPECT_FALSE(moth.IsAlive());
  EXPECT_FALSE(second.IsAlive());

  const Entity freed = Instantiate(world, lamp);
  GameObject& kept = GetGameObject(freed);
  UnBindGameObject(freed);
  FrameLoop::Step();
  EXPECT_FALSE(freed.IsAlive());
  EXPECT_FALSE(kept.IsDestroyRequested());
  // Unbinding removed the link, so this adds a new one.
  EXPECT_TRUE(BindToEntity(kept, world).HasComponent<TransformComp>());
}

TEST_F(Bridge, AnErrorWhileBindingLeavesNothingBehind) {
  // The lamp is the shallowest and fails first; the moths must still be set up after it.
  world.C().For([&](Entity, LampComp&) { throw std::runtime_error("burnt out"); });
  EXPECT_THROW(Instantiate(world, lamp), std::runtime_error);
  EXPECT_EQ(BindNewGameObjectsToEntities(world), 0);
  EXPECT_EQ(world.Q().Include<MothComp>().NumberOfEntities(), 2) << "the others are whole";
}

TEST_F(Bridge, LinksAreBoundOnceAndOnlyWhileTheyLive) {
  GameObject& late = CloneAsleep(lamp);
  GameObjectEntity& link = *late.Get<GameObjectEntity>();
  link.spawnOnAwake = false;
  late.Wake();
  EXPECT_EQ(BindNewGameObjectsToEntities(world), 2);  // the moths
  link.Spawn();
  // The first call has set the flag, so this one queues nothing and the count below is one.
  link.Spawn();
  EXPECT_EQ(BindNewGameObjectsToEntities(world), 1);
  const Entity bound = link.entity;
  link.Spawn();
  EXPECT_EQ(BindNewGameObjectsToEntities(world), 0);
  EXPECT_EQ(link.entity, bound);

  // An awake copy that goes before any binding leaves dead references in the list, which count as
  // none.
  Clone(lamp).Destroy();
  FrameLoop::Step();
  EXPECT_EQ(CountNewGameObjects(), 0);
  EXPECT_EQ(BindNewGameObjectsToEntities(world), 0);
}

TEST_F(Bridge, AConstructionHookMayEndOneThatIsYetToCome) {
  // The lamp's turn comes first, when the moth has an entity but no components yet. The binding
  // then finds it dead and destroys its object.
  world.C().For([](Entity, LampComp& value) { value.moths[0].Destroy(); });
  const Entity root = Instantiate(world, lamp);
  const GameObject& shade = *GetGameObject(root).FindChild("Shade");
  FrameLoop::Step();
  EXPECT_FALSE(shade.FindChild("Moth0"));
  EXPECT_EQ(EntityOf(*shade.FindChild("Moth1")), root.GetComponent<LampComp>().moths[1]);
  EXPECT_TRUE(root.GetComponent<LampComp>().moths[1].HasComponent<MothComp>());
}

TEST_F(Bridge, AConstructionHookMayGiveComponentsToAllOfItsCopy) {
  int count = 0;
  world.C().For([](Entity own, LampComp& value) {
    value.moths[1].AddComponent<BareComp>();  // it is yet to come
    // Adding to its own entity changes its component set in the middle of the hooks; the second
    // hook must run all the same.
    own.AddComponent<BareComp>();
  });
  world.C().For([&](Entity, LampComp&) { ++count; });
  const Entity root = Instantiate(world, lamp);
  EXPECT_EQ(count, 1) << "the next hook has its turn";
  EXPECT_TRUE(root.HasComponent<BareComp>());
  const Entity moth = root.GetComponent<LampComp>().moths[1];
  EXPECT_TRUE(moth.HasComponent<BareComp>());
  EXPECT_EQ(moth.GetComponent<MothComp>().boundAs, moth.id.idx);
}

TEST_F(Bridge, WhatIsBoundInsideABindingIsWholeAtOnce) {
  int nested = 0;
  // The inner lamp binds only what it woke, as the outer batch has left the pending list already.
  // Two hook calls and twice two moths follow.
  world.C().For([&](Entity, LampComp&) {
    if (nested++ == 0) EXPECT_TRUE(Instantiate(world, lamp).HasComponent<LampComp>());
  });
  Instantiate(world, lamp);
  EXPECT_EQ(nested, 2);
  EXPECT_EQ(world.Q().Include<MothComp>().NumberOfEntities(), 4);
}

TEST_F(Bridge, PooledViewsAreUsedAgain) {
  GameObject& moth = *lamp.FindChild("Shade/Moth0");
  const Entity a = InstantiatePooled(world, moth), b = InstantiatePooled(world, moth);
  GameObject &viewA = GetGameObject(a), &viewB = GetGameObject(b);
  a.Destroy();
  // Both views are free now, the second as the latest. Once that one is destroyed the search
  // passes it over and hands out the first.
  b.Destroy();
  EXPECT_FALSE(viewA.ActiveSelf());
  FrameLoop::Step();
  viewB.Destroy();  // one that dies is never handed out
  GameObject& garden = GameObject::Create("Garden");
  const Entity c = InstantiatePooled(world, moth, {.parent = &garden.transform, .position = Vec3(4)});
  EXPECT_EQ(&GetGameObject(c), &viewA);
  EXPECT_EQ(viewA.transform.Parent(), &garden.transform);
  EXPECT_TRUE(viewA.ActiveInHierarchy());
  EXPECT_EQ(GetTransform(c).Position(), Vec3(4));
  EXPECT_EQ(c.GetComponent<MothComp>().boundAs, c.id.idx);
  EXPECT_NE(&GetGameObject(InstantiatePooled(world, moth)), &viewB);
  viewA.Destroy();
  FrameLoop::Step();
  EXPECT_FALSE(c.IsAlive());
}

TEST_F(Bridge, FindsTheNearestAndTheFarthest) {
  const Entity near = Instantiate(world, lamp, {.position = Vec3(1, 0, 0)});
  // As far from the origin as the first one, at distance 1; the first in order must win.
  const Entity alsoNear = Instantiate(world, lamp, {.position = Vec3(-1, 0, 0)});
  const Entity far = Instantiate(world, lamp, {.position = Vec3(0, 5, 0)});
  const auto lamps = world.Q().Include<LampComp>();
  EXPECT_EQ(GetClosestEntity(lamps, Vec3(0)).entity, near);
  EXPECT_EQ(GetClosestEntity(lamps, [&](Entity one) { return one == alsoNear ? 2.0f : 3.0f; }).entity, alsoNear);
  EXPECT_EQ(GetFarthestEntity(lamps, Vec3(0)).entity, far);
  // The search takes the smallest of -1, -1 and -5 and the sign is turned back, which gives 5.
  EXPECT_EQ(GetFarthestEntity(lamps, Vec3(0)).distance, 5);
  // Including and excluding the same component matches nothing, so the default result comes back.
  EXPECT_TRUE(GetClosestEntity(lamps.Exclude<TransformComp>(), Vec3(0)).entity.IsNull());
}

}  // namespace
}  // namespace Vesko
