/*
 * Builds a sleeping tree of objects from a parsed node file in two passes. BuildObjects makes the
 * objects and parts, copies the trees of named templates and notes which object each node became.
 * ReadValues must come after it: the templates read their values first, these go into the copies,
 * and this file's own are laid over them. Records are read by the fields of the type, not of the
 * file, so that a reference left out can be looked up by its field's name. Such searches start at
 * `current`.
 */
#include "engine/NodeTree.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "engine/Lifecycle.h"
#include "engine/Log.h"

namespace Vesko {

namespace {

struct Word {
  NodeWord read;
  const BehaviourType* part;
};
// Made on first use, so words can be entered while other files' globals are still being set up.
// The keys are views: the text behind a word must live as long as the map.
auto& words() {
  static std::map<std::string_view, Word> all;
  return all;
}

constexpr std::string_view kOwnWords[] = {"name",     "extends",  "template", "args",  "tag",     "active",
                                          "position", "rotation", "scale",    "parts", "children"};

// A type without `create` counts as no part. Fail must not return, as the type is dereferenced
// right after.
const BehaviourType& partType(const std::string& name, const Json& value) {
  const BehaviourType* type = FindBehaviourType(name);
  if (!type || !type->create)
    value.Fail(fmt::format("there is no part '{0}'. Is it not entered: VES_BEHAVIOURS({0}) in its .cpp?", name));
  return *type;
}

Behaviour* findPart(const GameObject& object, const BehaviourType& type) {
  for (const auto& one : object.Behaviours())
    if (&one->Kind() == &type) return one.get();
  return nullptr;
}

// "closeButton" and "CloseButton" are the same name.
bool isNamed(std::string_view name, std::string_view wanted) {
  return name.size() == wanted.size() && !name.empty() && (name[0] | 32) == (wanted[0] | 32) &&
         name.substr(1) == wanted.substr(1);
}

// The first below an object, depth first, for which `get` gives something.
template <class Get>
Object* firstBelow(const GameObject& object, const Get& get) {
  for (const Transform* child : object.transform.Children()) {
    if (Object* found = get(child->gameObject)) return found;
    if (Object* found = firstBelow(child->gameObject, get)) return found;
  }
  return nullptr;
}

// What a reference of that kind may name on this object.
Object* partFor(const SceneReferenceInfo& reference, GameObject& object) {
  if (reference.className == "GameObject") return &object;
  const BehaviourType* type = FindBehaviourType(reference.className);
  return type ? object.GetBehaviour(*type) : nullptr;
}

Object* findNamed(const SceneReferenceInfo& reference, GameObject& from, std::string_view name) {
  // A field named like its class takes the part beside it first: `witness` of class Witness finds
  // a Witness on this very object. After that, objects below with the field's name are tried, and
  // one that lacks the part is passed over.
  if (isNamed(reference.className, name))
    if (Object* beside = partFor(reference, from)) return beside;
  return firstBelow(from, [&](GameObject& one) { return isNamed(one.name, name) ? partFor(reference, one) : nullptr; });
}

// Searches below the starting object, then below its parent and so on up, so the nearest scope
// wins. For "Panel/Title" an object called Panel is looked for, and its FindChild gets "Title".
// Here the case of the first letter counts. An empty path, a bare '@' in the file, means the
// starting object itself.
Object* findPath(const SceneReferenceInfo& reference, GameObject& from, std::string_view path) {
  if (path.empty()) return partFor(reference, from);
  const std::string_view first = path.substr(0, path.find('/'));
  for (const Transform* scope = &from.transform; scope; scope = scope->Parent()) {
    Object* found = firstBelow(scope->gameObject, [&](GameObject& one) -> Object* {
      if (one.name != first) return nullptr;
      GameObject* end = first.size() == path.size() ? &one : one.FindChild(path.substr(first.size() + 1));
      return end ? partFor(reference, *end) : nullptr;
    });
    if (found) return found;
  }
  return nullptr;
}

}  // namespace

bool EnterNodeWord(std::string_view word, NodeWord read, const BehaviourType* part) {
  words()[word] = {read, part};
  return true;
}

NodeTree::~NodeTree() {
  if (root) root->Destroy();
}

void NodeTree::BuildObjects() {
  build(json, nullptr);
}

GameObject& NodeTree::build(const Json& node, Transform* parent) {
  const Json* original = node.Find("extends");
  if (!original) original = node.Find("template");
  GameObject* made = nullptr;
  if (original) {
    const Json* given = node.Find("args");
    const TemplateArguments arguments =
        given ? TemplateArguments(given->Members().begin(), given->Members().end()) : TemplateArguments();
    NodeTree* tree = FindNodeTree("templates", original->AsText(), arguments);
    if (!tree) original->Fail(fmt::format("there is no sound template '{}'", original->AsText()));
    // Only its objects are needed so far; ReadValues has its values read before they are copied.
    madeOf.push_back(tree);
    made = &copies.emplace_back(*tree->Root(), parent).Root();
  } else {
    made = &GameObject::Create({}, parent);
  }
  if (parent) {
    made->Wake();  // as far as the tree is awake
  } else {
    Lifecycle::TakeOutOfScene(*made);
    // Set before extend, which may throw: the destructor then still finds the half-built tree.
    root = made;
  }
  extend(node, *made);
  return *made;
}

void NodeTree::extend(const Json& node, GameObject& object) {
  // Parents are noted before their children and read in that order. The pointers lead into `json`,
  // which must stay untouched until ReadValues is done.
  nodes.push_back({&node, &object});
  if (const Json* name = node.Find("name")) object.name = name->AsText();
  const auto addPart = [&](const BehaviourType& type) {
    if (!findPart(object, type)) object.AddBehaviour(type);
  };
  for (const auto& [name, value] : node.Members()) {
    const auto word = words().find(name);
    if (word == words().end() && std::ranges::find(kOwnWords, name) == std::end(kOwnWords))
      value.Fail(fmt::format("unknown word '{}'", name));
    if (word != words().end() && word->second.part) addPart(*word->second.part);
  }
  if (const Json* parts = node.Find("parts"))
    for (const auto& [name, value] : parts->Members()) addPart(partType(name, value));

  const Json* children = node.Find("children");
  if (!children) return;
  // A copy, so that a child built below isn't taken for an inherited one by a later sibling of the
  // same name.
  std::vector<Transform*> inherited = object.transform.Children();
  for (const Json& child : children->Items()) {
    const Json* name = child.Find("name");
    // Each inherited child is changed at most once. With two called Lid, the first node of that
    // name changes the first, the next one the second, and a third builds a new object.
    const auto changed = std::ranges::find_if(inherited, [&](const Transform* one) {
      return name && !child.Find("template") && one->gameObject.name == name->AsText();
    });
    if (changed == inherited.end()) {
      build(child, &object.transform);
    } else {
      extend(child, (*changed)->gameObject);
      inherited.erase(changed);
    }
  }
}

void NodeTree::ReadValues() {
  if (isRead) return;
  // An attempt that threw leaves the tree faulty for good, and whatever is made of it throws in
  // turn.
  if (isFaulty) throw JsonError(fmt::format("'{}' is made of a faulty template", root->name));
  isFaulty = true;  // unless all goes well
  // Copying before the source is read would carry over unfinished values, and reading the own
  // nodes before copying would have them overwritten.
  for (NodeTree* one : madeOf) one->ReadValues();
  for (TreeCopy& copy : copies) copy.CopyValues();
  for (const Node& node : nodes) readNode(*node.json, *node.object);
  isFaulty = false;
  isRead = true;
  madeOf.clear();
  copies.clear();
  nodes.clear();
  json = {};
}

void NodeTree::readNode(const Json& node, GameObject& object) {
  current = &object;
  Transform& transform = object.transform;
  const auto readVector = [](const Json& from, Vec3 value) {
    ReadJsonOver(from, TypeOf<Vec3>(), &value, Dialect::Authored);
    return value;
  };
  if (const Json* tag = node.Find("tag")) object.tag = tag->AsText();
  if (const Json* active = node.Find("active")) object.SetActive(active->AsBool());
  if (const Json* position = node.Find("position"))
    transform.SetLocalPosition(readVector(*position, transform.LocalPosition()));
  if (const Json* rotation = node.Find("rotation"))
    transform.SetLocalEuler(readVector(*rotation, transform.LocalEuler()));
  if (const Json* scale = node.Find("scale"))
    transform.SetLocalScale(scale->IsNumber() ? Vec3(scale->AsFloat()) : readVector(*scale, transform.LocalScale()));

  // Comes before the parts, so a field set both ways ends with the value under "parts".
  for (const auto& [name, value] : node.Members())
    if (const auto word = words().find(name); word != words().end()) word->second.read(value, object, *this);
  if (const Json* parts = node.Find("parts"))
    for (const auto& [name, value] : parts->Members()) {
      const BehaviourType& type = partType(name, value);
      // Never null: extend has added each part listed here.
      Behaviour& part = *findPart(object, type);
      ReadRecord(value, *type.fields, type.record(part));
      if (const Json* enabled = value.Find("enabled")) part.SetEnabled(enabled->AsBool());
    }
}

void NodeTree::ReadRecord(const Json& record, const Type& type, void* value) {
  for (const auto& [name, member] : record.Members())
    if (!FindField(type, name) && name != "enabled") member.Fail(fmt::format("{} has no '{}'", type.name, name));
  for (const Field& field : type.Fields()) {
    void* at = static_cast<char*>(value) + field.offset;
    const Json* member = record.Find(field.name);
    const bool isRecord = field.type->kind == TypeKind::Record && !field.type->isVector;
    // A nested record is entered even when the file leaves it out, with an empty object in its
    // stead, so that references inside it are still looked up.
    if (isRecord && (!member || member->IsObject()))
      ReadRecord(member ? *member : Json::MakeObject(), *field.type, at);
    else if (member)
      ReadJsonOver(*member, *field.type, at, Dialect::Authored, Fill::Fresh, this);
    else
      takeNamed(field, at);
  }
}

void NodeTree::Read(const Json& value, const Type& type, void* at) {
  const SceneReferenceInfo* reference = AsSceneReference(type);
  if (!reference) value.Fail("this reference can't be read from a file");
  // Emptied first, so that an inherited reference doesn't survive a null in the file or a name
  // that isn't found.
  reference->set(at, nullptr);
  if (value.IsNull()) return;
  const std::string_view name = value.AsText();
  Object* named = nullptr;
  if (name.starts_with('@')) {
    named = findPath(*reference, *current, name.substr(1));
  } else if (const NodeTree* tree = FindNodeTree("templates", name)) {
    named = partFor(*reference, *tree->Root());
  }
  reference->set(at, named);
  if (!named) Log::Warning("{}: found no {} '{}'", value.Place(), reference->className, name);
}

// A reference that the file leaves out: Templates.h says what it takes.
void NodeTree::takeNamed(const Field& field, void* value) {
  if (const SceneReferenceInfo* reference = AsSceneReference(*field.type)) {
    // A reference already filled, say by a template, stays as it is.
    if (!reference->get(value)) reference->set(value, findNamed(*reference, *current, field.name));
    return;
  }
  if (field.type->kind != TypeKind::List) return;
  const SceneReferenceInfo* reference = AsSceneReference(*field.type->element);
  const ContainerOps& list = *field.type->container;
  if (!reference || !list.append || list.count(value) > 0) return;
  const auto add = [&](Object* found) {
    if (found) reference->set(list.append(value), found);
    return found != nullptr;
  };
  // For a field `slots` this takes slots0, slots1 and so on up to the first gap. Without a slots0,
  // the children of an object named `slots` are taken in order, leaving out those that lack the
  // part.
  int count = 0;
  while (add(findNamed(*reference, *current, fmt::format("{}{}", field.name, count)))) ++count;
  if (count > 0) return;
  static constexpr SceneReferenceInfo kAnyObject = ReferenceTraits<Ref<GameObject>>::info;
  if (auto* parent = static_cast<GameObject*>(findNamed(kAnyObject, *current, field.name)))
    for (const Transform* child : parent->transform.Children()) add(partFor(*reference, child->gameObject));
}

}  // namespace Vesko
