/*
 * Teaches the level format two words for a snake, "key" and "lock", and runs the systems behind
 * them. Each word is checked against the whole level, then hangs a component on the head that
 * refers to a template dressed for its type. A type is free text: the order in which a level first
 * names its types decides how they look.
 */
#include <algorithm>

#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/SnakeLocking/SnakeLocking.h"

namespace Game {

VES_COMPONENTS(KeyHolderSnakeComp, SnakeKeyComp, LockedSnakeComp, SnakeLockComp, KeyMoveToLockComp, DestroyChainComp,
               LockWarningAnimComp)
SYSTEM_PHASES(SnakeLockingSystem, Awake, Update)

namespace {

// Whose keys and locks are told apart by their looks.
std::vector<std::string> types(const LevelFile& level) {
  std::vector<std::string> types;
  // A type is listed once, at its first mention; within one snake the key is read before the lock.
  for (const SnakeLine& snake : level.snakes)
    for (const char* word : {"key", "lock"})
      if (const Json* type = snake.words.Find(word); type && std::ranges::find(types, type->AsText()) == types.end())
        types.push_back(type->AsText());
  return types;
}

TemplateArguments lookOf(const Json& type, const LevelFile& level) {
  // With types k and m found in that order, k gets Gold and RoundSign, m gets Steel and HeartSign.
  // front() needs a list that is not empty, so some snake of the level has to name a type.
  const bool isFirst = types(level).front() == type.AsText();
  return {
      {"type", type.AsText()}, {"material", isFirst ? "Gold" : "Steel"}, {"sign", isFirst ? "RoundSign" : "HeartSign"}};
}

void checkTypes(const Json& type, const WordOwner& owner) {
  // A third type would get the same look as the second.
  if (types(owner.level).size() > 2) type.Fail("there are only two looks of keys and locks");
}

void checkKey(const Json& type, const WordOwner& owner) {
  checkTypes(type, owner);
  const auto isItsLock = [&](const SnakeLine& snake) {
    const Json* lock = snake.words.Find("lock");
    return lock && lock->AsText() == type.AsText();
  };
  if (std::ranges::none_of(owner.level.snakes, isItsLock)) type.Fail("this key has no lock");
}

}  // namespace

LEVEL_WORDS({.place = kSnake,
             .word = "key",
             .value = Value::Text,
             .mechanic = MechanicType::KeyLock,
             .check = checkKey,
             .add =
                 [](GameObject& head, const Json& type, LevelBuilder& builder) {
                   GameObject& key = LevelBuilder::Template("SnakeKey", lookOf(type, builder.level));
                   head.Get<GameObjectEntity>()->Add(KeyHolderSnakeComp{key});
                 }},
            {.place = kSnake,
             .word = "lock",
             .value = Value::Text,
             .mechanic = MechanicType::KeyLock,
             .check = checkTypes,
             .add = [](GameObject& head, const Json& type, LevelBuilder& builder) {
               GameObject& lock = LevelBuilder::Template("SnakeLock", lookOf(type, builder.level));
               head.Get<GameObjectEntity>()->Add(LockedSnakeComp{lock});
             }})

void SnakeLockingSystem::Awake() {
  Get<SnakeKeySystem>().Awake();
  Get<SnakeLockSystem>().Awake();
}

// Keys go first, so that locks can see in the same frame what the keys have done.
void SnakeLockingSystem::Update() {
  Get<SnakeKeySystem>().Update();
  Get<SnakeLockSystem>().Update();
}

}  // namespace Game
