/*
 * Turns scene objects that carry a link into entities and keeps the two tied until one of them
 * goes. Links that wake gather in the pending list; a Binding takes the end of that list from a
 * given index, creates all entities first and then fills in each one's transform, link and
 * authored values. Both Instantiate functions note the list's length before they wake an object,
 * so they bind just what woke through them. The way back is Reset, which destroys the object of a
 * lost entity or keeps its view for InstantiatePooled.
 */
#include "ecs_bridge/GameObjectEntity.h"

#include <algorithm>
#include <unordered_map>

#include "engine/Log.h"
#include "engine/Templates.h"
#include "engine/TreeCopy.h"

namespace Vesko {

VES_COMPONENTS(TransformComp, GameObjectEntityComp)

VES_BEHAVIOURS(GameObjectEntity)

namespace {

// A static inside a function exists from the first call on, so components may enter from other
// files' static initialisers in whatever order these run.
auto& componentTypes() {
  static std::unordered_map<std::string_view, const AuthoredType*> byName;
  return byName;
}

std::string notEntered(std::string_view component) {
  return fmt::format("{0} is not entered: it needs VES_FIELDS({0}), and VES_COMPONENTS({0}) in its .cpp", component);
}

// Awake links without an entity, in the order in which they woke.
std::vector<Ref<GameObjectEntity>> pending;

// Switched-off views of all pooled templates; the latest is used first. They go with their scene.
std::vector<Ref<GameObjectEntity>> freeViews;

// The object must carry its link already. A component whose value is there is read over it,
// because AddValue hands back the existing one.
void readComponents(const Json& components, GameObject& object, NodeReader& reader) {
  auto& link = *object.Get<GameObjectEntity>();
  for (const auto& [name, json] : components.Members()) {
    const AuthoredType* component = FindComponentType(name);
    if (!component)
      json.Fail(Ecs::FindComponentId(name) ? notEntered(name) : fmt::format("there is no component '{}'", name));
    reader.ReadRecord(json, *component->type, link.AddValue(*component));
  }
}
const bool kWordIsEntered = EnterNodeWord("comps", &readComponents, &BehaviourTypeOf<GameObjectEntity>());

}  // namespace

bool Detail::EnterComponentType(const AuthoredType& type) {
  // An entry that exists stays: the same type may enter twice, while another type of that name
  // ends the program.
  const auto [entry, isNew] = componentTypes().emplace(type.name, &type);
  if (!isNew && entry->second != &type) {
    // Templates could not tell them apart. Nobody could catch an exception yet.
    fmt::print(stderr, "Two components are named {}: rename one.\n", type.name);
    std::abort();
  }
  return true;
}

const AuthoredType* FindComponentType(std::string_view name) {
  const auto found = componentTypes().find(name);
  return found == componentTypes().end() ? nullptr : found->second;
}

void* GameObjectEntity::findValue(const AuthoredType& component) {
  for (const Authored& one : authored)
    if (one.component == &component) return one.value.Data();
  return nullptr;
}

void* GameObjectEntity::AddValue(const AuthoredType& component) {
  if (void* value = findValue(component)) return value;
  if (!component.type) throw std::logic_error(notEntered(component.name));
  return authored.emplace_back(&component, AnyValue(*component.type)).value.Data();
}

void GameObjectEntity::removeValue(const AuthoredType& component) {
  std::erase_if(authored, [&](const Authored& one) { return one.component == &component; });
}

// The copied values still refer into the original's tree, so those with references are redirected
// to the copy's objects. The entity and the pool's template aren't taken over here.
void GameObjectEntity::OnCopied(const Behaviour& original, const TreeCopy& copy) {
  authored = static_cast<const GameObjectEntity&>(original).authored;
  for (const auto& [component, value] : authored)
    if (component->holdsReferences) copy.Redirect(*component->type, value.Data());
}

void GameObjectEntity::Awake() {
  if (spawnOnAwake) pending.push_back(*this);
}

// The flag also tells whether the link was queued. While it is false Awake doesn't queue, so this
// does so itself, after SetActive may have woken the object; once it is true a second call adds
// nothing.
void GameObjectEntity::Spawn() {
  Owner().SetActive(true);
  if (!spawnOnAwake) pending.push_back(*this);
  spawnOnAwake = true;
}

void GameObjectEntity::OnDestroy() {
  pooledFrom = {};  // a view that dies is not kept for reuse
  // This leads to Reset, which reads pooledFrom; hence the template had to be cleared before.
  entity.Destroy();
}

// One batch of links on its way to become entities. It is taken out of the pending list before anything happens, so an
// error inside leaves nothing behind, and what wakes meanwhile belongs to the next batch.
class Binding {
 public:
  explicit Binding(std::size_t firstPending) {
    for (std::size_t i = firstPending; i < pending.size(); ++i)
      if (GameObjectEntity* link = pending[i].Get(); link && !link->entity.IsAlive()) links.push_back({link, {}});
    // The list may have become shorter than the index when something bound all that was pending in
    // between; without min, resize would then add empty references.
    pending.resize(std::min(firstPending, pending.size()));
  }

  std::vector<Entity> Run(World& world) {
    sortByHierarchy();
    std::vector<Entity> entities;
    // All exist before the first is set up: their values may name each other.
    for (const Entry& one : links) entities.push_back(one.link->entity = world.CreateEntity());
    std::exception_ptr firstFault;
    for (const Entry& one : links) try {
        if (one.link->entity.IsAlive())
          setUp(world, *one.link);
        else
          one.link->Owner().Destroy();  // an earlier one's construction hook has ended it
      } catch (...) {                   // keeps no other from its turn
        // The first error is kept until the others have had their turn, and thrown after that.
        if (!firstFault) firstFault = std::current_exception();
      }
    if (firstFault) std::rethrow_exception(firstFault);
    return entities;
  }

 private:
  struct Entry {
    GameObjectEntity* link;
    std::vector<int> siblingIndexes;  // its own, then its parent's, up to the root
  };

  void sortByHierarchy() {
    if (links.size() < 2) return;
    for (Entry& one : links)
      for (const Transform* at = &one.link->transform(); at; at = at->Parent())
        one.siblingIndexes.push_back(at->SiblingIndex());
    // The depth decides first, so parents come before children. At equal depth a link's own place
    // among its siblings counts before its parent's: {0, 1, 0} precedes {1, 0, 0}, though the
    // parent of the latter stands first.
    std::sort(links.begin(), links.end(), [](const Entry& a, const Entry& b) {
      if (a.siblingIndexes.size() != b.siblingIndexes.size()) return a.siblingIndexes.size() < b.siblingIndexes.size();
      return a.siblingIndexes < b.siblingIndexes;
    });
  }

  static void setUp(World& world, GameObjectEntity& link) {
    Ecs::ComponentSet components = link.entity.Components();  // what an earlier one's construction hook gave it
    components.set(Ecs::ComponentInfo<TransformComp>::Id());
    components.set(Ecs::ComponentInfo<GameObjectEntityComp>::Id());
    for (const auto& one : link.authored) components.set(static_cast<std::size_t>(one.component->id()));
    world.Place(link.entity, components, [&](Ecs::Archetype& archetype, int row) {
      archetype.Get<TransformComp>(row).transform = &link.transform();
      archetype.Get<GameObjectEntityComp>(row).gameObjectEntity = link;
      for (const auto& [component, authored] : link.authored) {
        Ecs::Column& column = *archetype.ColumnFor(component->id());
        if (!component->holdsReferences && !component->bind) {
          column.CopyIn(row, authored.Data(), true);
          continue;
        }
        // Works on a temporary copy, since naming and Bind change the value while the authored one
        // must keep its scene references for the next binding. Names are resolved before Bind,
        // which thus sees entities.
        const AnyValue value = authored;
        nameEntities(*component->type, value.Data());
        if (component->bind) component->bind(value.Data(), link);
        column.MoveIn(row, value.Data(), true);
      }
    });
  }

  // Entity fields name scene objects until now.
  static void nameEntities(const Type& type, void* value) {
    WalkReferences(type, value, nullptr, [](void*, const Type& kind, void* at) {
      if (kind.reference != &ReferenceTraits<Entity>::info) return;
      const auto* named = static_cast<GameObject*>(ReferenceTraits<Entity>::info.get(at));
      if (!named) return;
      // Looks at the named object alone, not at its parents. Without a link, or with one that has
      // never been bound, the field becomes Null; links of the same batch have their entity by
      // now.
      const GameObjectEntity* link = named->Get<GameObjectEntity>();
      *static_cast<Entity*>(at) = link && link->entity.HasWorld() ? link->entity : Entity::Null;
    });
  }

  std::vector<Entry> links;
};

void GameObjectEntityComp::Reset(GameObjectEntityComp& comp) {
  // Emptied before anything is destroyed, so that a second call on the same component finds
  // nothing to do.
  GameObjectEntity* link = std::exchange(comp.gameObjectEntity, {}).Get();
  if (!link) return;
  GameObject& object = link->Owner();
  if (!link->pooledFrom || object.IsDestroyRequested()) return object.Destroy();
  link->entity = Entity::Null;
  object.SetActive(false);
  freeViews.push_back(link);
  if (auto* handler = object.Get<PooledObjectReleaseHandler>()) handler->OnRelease();
}

int BindNewGameObjectsToEntities(World& world) {
  return static_cast<int>(Binding(0).Run(world).size());
}

int CountNewGameObjects() {
  return static_cast<int>(std::count_if(pending.begin(), pending.end(), [](const auto& link) { return bool(link); }));
}

static Entity first(const std::vector<Entity>& entities) {
  return entities.empty() ? Entity::Null : entities.front();
}

// The copy sleeps while `prepare` runs, so changed values are in place before its links queue. The
// index is taken after that: other objects that `prepare` wakes stay pending for a later binding.
Entity Instantiate(World& world, const GameObject& prefab, const Placement& placement, const Prepare& prepare) {
  GameObject& copy = CloneAsleep(prefab, placement);
  if (prepare) prepare(copy);
  const std::size_t firstPending = pending.size();
  copy.Wake();
  return first(Binding(firstPending).Run(world));
}

GameObjectEntity* GameObjectEntity::takeFreeView(const GameObject& prefab) {
  std::erase_if(freeViews, [](const auto& view) { return !view || view->Owner().IsDestroyRequested(); });
  const auto found = std::find_if(freeViews.rbegin(), freeViews.rend(),
                                  [&](const auto& view) { return view->pooledFrom.Get() == &prefab; });
  if (found == freeViews.rend()) return nullptr;
  GameObjectEntity* view = found->Get();
  // A reverse iterator's base lies one element further on, hence the step: with two views and the
  // last one found, next(found).base() is index 1, that same view.
  freeViews.erase(std::next(found).base());
  return view;
}

Entity InstantiatePooled(World& world, const GameObject& prefab, const Placement& placement) {
  if (!prefab.Get<GameObjectEntity>())
    throw std::invalid_argument(fmt::format("Template '{}' cannot be pooled: its root has no components", prefab.name));
  GameObjectEntity* view = GameObjectEntity::takeFreeView(prefab);
  if (!view)
    return Instantiate(world, prefab, placement,
                       [&](GameObject& copy) { copy.Get<GameObjectEntity>()->pooledFrom = prefab; });
  Transform& transform = view->transform();
  // The parent comes first, so rotation and position are set below the new one. What the placement
  // leaves out stays as it was in the view's last use.
  if (placement.parent) transform.SetParent(placement.parent, false);
  if (placement.rotation) transform.SetRotation(*placement.rotation);
  if (placement.position) transform.SetPosition(*placement.position);
  const std::size_t firstPending = pending.size();
  pending.push_back(view);  // it wakes only once in its life
  view->Owner().SetActive(true);
  return first(Binding(firstPending).Run(world));
}

Entity BindToEntity(GameObject& object, World& world) {
  // An existing link is not bound here: its entity comes back as it is, without a world if it
  // still waits.
  if (const GameObjectEntity* link = object.Get<GameObjectEntity>()) return link->entity;
  const std::size_t firstPending = pending.size();
  object.Add<GameObjectEntity>();
  return first(Binding(firstPending).Run(world));
}

void UnBindGameObject(Entity entity) {
  // Both sides forget each other before either goes; otherwise Reset would take the object along
  // with the entity.
  GameObjectEntity* link = std::exchange(entity.GetComponent<GameObjectEntityComp>().gameObjectEntity, {}).Get();
  if (link) {
    link->entity = Entity::Null;
    link->Owner().Remove(*link);
  }
  entity.Destroy();
}

Transform& GetTransform(Entity entity) {
  return *entity.GetComponent<TransformComp>().transform;
}

GameObject& GetGameObject(Entity entity) {
  return GetTransform(entity).gameObject;
}

Entity EntityOf(const GameObject& object) {
  const GameObjectEntity* link = object.GetInParents<GameObjectEntity>();
  return link ? link->entity : Entity::Null;
}

}  // namespace Vesko
