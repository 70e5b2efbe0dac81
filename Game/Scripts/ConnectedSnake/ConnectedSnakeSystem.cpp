/*
 * Links in a level are checked, turned into connector objects, and on Awake into a
 * ConnectedSnakeComp on both snakes of each link, so that either can be reached from the other.
 * The joined ends are locked under one key, which later also tells whether a head is the joined
 * end. When a snake enters a hole, its links are cut on both sides and the rest of the chain is
 * snapped to the grid. Before rendering, each linked snake's body is laid along a line that is
 * stretched over the gap to its neighbour.
 */
#include <algorithm>

#include "Game/Scripts/ConnectedSnake/ConnectedSnake.h"
#include "Game/Scripts/Hole/Hole.h"
#include "Game/Scripts/Level/GameSettings.h"
#include "Game/Scripts/Level/LevelWords.h"
#include "Game/Scripts/Snake/LockConstants.h"
#include "Game/Scripts/Snake/SnakeSystem.h"
#include "Game/Scripts/SnakeKind/SnakeKind.h"

namespace Game {

// The component lives as long as a snake has at least one link. Losing it is what makes a snake
// ordinary again for the queries here.
VES_COMPONENTS(SnakeConnectorComp, ConnectedSnakeComp)
SYSTEM_PHASES(ConnectedSnakeSystem, Awake, OnEnteringHoleEvent, BeforeSnakeRender)

namespace {

constexpr auto kKey = LockConstants::ConnectedSnakeKey;

// The name is a view into the link's text, so it must not outlive the level's Json.
struct LinkedEnd {
  std::string_view snake;
  SnakePartType end;
  bool operator==(const LinkedEnd&) const = default;
};

// "a.tail b.head"
std::array<LinkedEnd, 2> parseLink(const Json& link) {
  // For "a.tail b.head" the space is at 6 and the first dot at 1, which gives "a" with End and "b"
  // with Start. Without a space the second part is empty, and without a dot the end is empty; both
  // run into the failure below. As the first dot counts, a snake with a dot in its name can't be
  // linked.
  const std::string_view text = link.AsText();
  const std::size_t space = std::min(text.find(' '), text.size());
  const auto parse = [&](std::string_view one) {
    const std::size_t dot = std::min(one.find('.'), one.size());
    const std::string_view end = one.substr(dot);
    if (end != ".head" && end != ".tail") link.Fail("a link is written \"a.tail b.head\"");
    return LinkedEnd{one.substr(0, dot), end == ".head" ? SnakePartType::Start : SnakePartType::End};
  };
  return {parse(text.substr(0, space)), parse(text.substr(std::min(space + 1, text.size())))};
}

// What follows relies on these checks: addLinks looks a snake up without asking whether it exists,
// and MouthThatHolds takes it that a joined head holds a tail. Fail must not return, as the snake
// is used right after it.
void checkLinks(const Json& links, const WordOwner& owner) {
  std::vector<LinkedEnd> seen;
  for (const Json& link : links.Items()) {
    const auto ends = parseLink(link);
    std::array<Vec2i, 2> cells;
    for (std::size_t i = 0; i < ends.size(); ++i) {
      const SnakeLine* snake = owner.level.FindSnake(ends[i].snake);
      if (!snake) link.Fail(fmt::format("there is no snake '{}'", ends[i].snake));
      // Only the touched snake of a chain is asked how it moves, and a half goes when it joins the other.
      for (const char* word : {"hollow", "straight", "sliced"})
        if (snake->words.Find(word)) link.Fail(fmt::format("a snake with \"{}\" can't be linked", word));
      // Each end takes part in one link at most, so a snake has two links at most, one by its head
      // and one by its tail. That is why the code below can tell its state from the size of the
      // list.
      if (std::ranges::find(seen, ends[i]) != seen.end()) link.Fail("this end is linked twice");
      seen.push_back(ends[i]);
      cells[i] = ends[i].end == SnakePartType::Start ? snake->cells.front() : snake->cells.back();
    }
    if (ends[0].snake == ends[1].snake) link.Fail("a snake can't be linked to itself");
    if (ends[0].end == SnakePartType::Start && ends[1].end == SnakePartType::Start)
      link.Fail("two heads can't be linked: a mouth holds a tail");
    // Comes last, because it needs the cells of both ends. A link of two heads is refused for
    // being that, even when they don't touch either.
    if (!IsNeighbor(cells[0], cells[1])) link.Fail("linked ends must touch");
  }
}

}  // namespace

// Reads the level's words, not components, so it can be asked before any entity exists. A level
// without "links" has no linked snakes.
bool IsLinked(const LevelFile& level, std::string_view snake) {
  const Json* links = level.words.Find("links");
  return links && std::ranges::any_of(links->Items(), [&](const Json& link) {
           const auto ends = parseLink(link);
           return ends[0].snake == snake || ends[1].snake == snake;
         });
}

namespace {

void addLinks(GameObject&, const Json& links, LevelBuilder& builder) {
  for (const Json& link : links.Items()) {
    SnakeConnectorComp connector;
    const auto ends = parseLink(link);
    for (std::size_t i = 0; i < ends.size(); ++i) {
      // Any part would do, as Awake asks it just for its owner.
      const std::vector<GameObject*>& parts = builder.snakeParts.find(ends[i].snake)->second;
      connector.connectedSnakeParts[i] = *parts.front();
      connector.ends[i] = ends[i].end;
    }
    GameObject::Create("Link").Add<GameObjectEntity>().Add(std::move(connector));
  }
}

// A joined end can't be held and enters no hole. What joins them is the mouth that holds a tail.
void setJoined(Entity snake, SnakePartType end, bool joined) {
  // All locks use kKey, so opening them here leaves alone what other mechanics have locked. Only
  // the tail's model is switched off: a joined head stays, for it is seen holding.
  SnakeInteractionComp& interaction = snake.GetComponent<SnakeInteractionComp>();
  if (end == SnakePartType::Start) {
    interaction.headEnterHoleLockers.Set(kKey, joined);
    interaction.headGrabLockers.Set(kKey, joined);
  } else {
    interaction.tailEnterHoleLockers.Set(kKey, joined);
    interaction.tailGrabLockers.Set(kKey, joined);
    snake.GetComponent<SnakeModelComp>().snakeModelActiveness.tailInActivators.Set(kKey, joined);
  }
}

// Frees the end of a snake that stays behind. The order matters: the mouth is chosen by the number
// of links before the leaving one is erased.
void letGo(Entity snake, SnakePartType end, Entity leaving) {
  setJoined(snake, end, false);
  SnakeModelComp& model = snake.GetComponent<SnakeModelComp>();
  auto& connections = snake.GetComponent<ConnectedSnakeComp>().snakeConnectionDataList;
  if (end == SnakePartType::Start) {
    model.headAnimator->CrossFadeOnce(StateHash("Base Layer.SnakeMouthClosing"), 0.2f);
    // The head was holding the one that leaves, so the mouth closes whatever the tail is joined
    // to.
    model.headAnimator->Advance(0.01f);
  } else if (connections.size() == 2) {
    // The tail came free, but a second link means that the head still holds somebody. It goes from
    // the state for two links to the one for a single link, the same choice as in MouthThatHolds.
    model.headAnimator->CrossFadeOnce(StateHash("Base Layer.SnakeMouthOpen"), 0.2f);
  }
  std::erase_if(connections, [&](const SnakeConnectionData& one) { return one.connectedOtherSnake == leaving; });
  if (!connections.empty()) return;
  // With its last link gone the snake is no longer stretched by BeforeSnakeRender, so its legs are
  // placed once more for its own length.
  snake.RemoveComponent<ConnectedSnakeComp>();
  model.PlaceLegs(PathMath::GetLength(snake.GetComponent<SnakeComp>().pointsWorld));
}

}  // namespace

LEVEL_WORDS({.place = kLevel,
             .word = "links",
             .value = Value::Own,
             .mechanic = MechanicType::ConnectedTovri,
             .check = checkLinks,
             .add = addLinks})

int ConnectedSnakesUtils::MouthThatHolds(Entity snake) {
  // The component alone isn't enough: a snake that is joined by its tail has it too, with its
  // mouth free. The lock on the head tells them apart.
  if (!snake.HasComponent<ConnectedSnakeComp>() ||
      !snake.GetComponent<SnakeInteractionComp>().headGrabLockers.Holds(kKey))
    return 0;
  return snake.GetComponent<ConnectedSnakeComp>().snakeConnectionDataList.size() > 1
             ? StateHash("Base Layer.SnakeMouthOpen2")
             : StateHash("Base Layer.SnakeMouthOpen");
}

void ConnectedSnakesUtils::GetConnectedSnakeEntities(Entity snake, std::vector<Entity>& connected) {
  // Goes depth first and skips whoever is in the list already, which ends the recursion, as every
  // link is stored on both sides. From a in the chain a-b-c: a is added, then b, whose link back
  // to a is skipped, then c.
  connected.push_back(snake);
  if (!snake.HasComponent<ConnectedSnakeComp>()) return;
  for (const SnakeConnectionData& connection : snake.GetComponent<ConnectedSnakeComp>().snakeConnectionDataList)
    if (std::ranges::find(connected, connection.connectedOtherSnake) == connected.end())
      GetConnectedSnakeEntities(connection.connectedOtherSnake, connected);
}

void ConnectedSnakesUtils::GetConnectedSnakesHoldingPartTypes(const std::vector<Entity>& connected,
                                                              std::vector<SnakePartType>& ends, SnakePartType held) {
  // Expects a list that was gathered from an end of the chain, where each one is linked to the one
  // before it. From a the order a, b, c gives one entry each; from the middle the order would be
  // b, a, c, and c has no link to a, so it would get no entry.
  ends.push_back(held);
  for (std::size_t i = 1; i < connected.size(); ++i)
    for (const SnakeConnectionData& connection :
         connected[i].GetComponent<ConnectedSnakeComp>().snakeConnectionDataList)
      if (connection.connectedOtherSnake == connected[i - 1]) ends.push_back(connection.connectedThisSnakePart);
}

void ConnectedSnakeSystem::Awake() {
  // The connectors are copied first, so that components are added outside of the query and can be
  // used at once.
  std::vector<SnakeConnectorComp> connectors;
  Q().For([&](const SnakeConnectorComp& connector) { connectors.push_back(connector); });
  for (const SnakeConnectorComp& connector : connectors) {
    std::array<Entity, 2> snakes;
    for (std::size_t i = 0; i < snakes.size(); ++i) {
      snakes[i] = EntityOf(*connector.connectedSnakeParts[i]).GetComponent<SnakePartComp>().ownerSnakeEntity;
      // The middle snake of a chain comes up in two connectors. The second one must find the
      // component with the first link still in it.
      if (!snakes[i].HasComponent<ConnectedSnakeComp>()) snakes[i].AddComponent<ConnectedSnakeComp>();
      setJoined(snakes[i], connector.ends[i], true);
    }
    // Each side stores the other. For "a.tail b.head", a gets b with Start there and End here, and
    // b gets a with End there and Start here.
    for (const std::size_t i : {0, 1})
      snakes[i].GetComponent<ConnectedSnakeComp>().snakeConnectionDataList.push_back(
          {snakes[1 - i], connector.ends[1 - i], connector.ends[i]});
  }
  // Mouths wait until all links are stored, since a head is held open differently when its snake
  // has one link or two.
  Q().Include<ConnectedSnakeComp>().For([](Entity snake, const SnakeModelComp& model) {
    if (const int mouth = ConnectedSnakesUtils::MouthThatHolds(snake)) model.headAnimator->Play(mouth);
  });
}

// Whoever goes home leaves the chain, and the others lie on their cells again.
void ConnectedSnakeSystem::OnEnteringHoleEvent() {
  Q().Include<SnakeEnteringHoleEventComp>().For([](Entity leaving, const ConnectedSnakeComp& connected) {
    std::vector<Entity> chain;
    // Gathered before any link is cut, or the others could no longer be reached from the leaving
    // one.
    ConnectedSnakesUtils::GetConnectedSnakeEntities(leaving, chain);
    for (const SnakeConnectionData& connection : connected.snakeConnectionDataList) {
      setJoined(leaving, connection.connectedThisSnakePart, false);
      letGo(connection.connectedOtherSnake, connection.connectedOtherSnakePart, leaving);
    }
    std::ranges::for_each(chain, SnakeUtils::SnapSnakeToGrid);
    // Removed last, because the loop above still reads the list in it.
    leaving.RemoveComponent<ConnectedSnakeComp>();
  });
}

// A head reaches over to the tail that it holds; two tails meet half-way.
void ConnectedSnakeSystem::BeforeSnakeRender() {
  const float spacing = GameSettings::Get().snakePointSampleDistance;
  Q().For([&](const ConnectedSnakeComp& connected, const SnakeComp& snake, SnakeModelComp& model) {
    // The points run from head to tail, so a neighbour's tail goes in front and a meeting point at
    // the back. A tail in a mouth adds nothing, as the other's head reaches over to it.
    line = snake.interpolatedPointsWorld;
    for (const SnakeConnectionData& connection : connected.snakeConnectionDataList) {
      const Vec3 otherTail = connection.connectedOtherSnake.GetComponent<SnakeComp>().interpolatedPointsWorld.back();
      if (connection.connectedThisSnakePart == SnakePartType::Start)
        line.insert(line.begin(), otherTail);
      else if (connection.connectedOtherSnakePart == SnakePartType::End)
        line.push_back((otherTail + snake.interpolatedPointsWorld.back()) * 0.5f);
    }
    const float length = PathMath::GetLength(line);
    // One point more than there are edges, as both ends of the line count.
    SnakeUtils::LayAlong(line, PathMath::GetStartWalker(line), SnakeUtils::EdgeCount(length) + 1, spacing,
                         SnakeUtils::Direction::Forward, sampled);
    SnakeSystem::LayBodyAlong(sampled, model);
    model.PlaceLegs(length);
  });
}

}  // namespace Game
