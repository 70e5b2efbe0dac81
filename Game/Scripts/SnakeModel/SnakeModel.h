#pragma once
#include <algorithm>
#include <array>
#include <vector>

#include "Game/Scripts/LineRenderer3D/TovriLineRenderer3D.h"
#include "core/KeyLocks.h"
#include "core/Timer.h"
#include "ecs/System.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/graphics/MeshRenderer.h"

// What a player sees of a snake: a head, a body, a tail and four legs along a line of points.
namespace Game {

using namespace Vesko;

// What is shown and what moves. Every feature that hides or halts something adds a key of its own.
struct SnakeModelActiveness {
  KeyLocks headInActivators, tailInActivators, frontLegInActivators, backLegInActivators;
  KeyLocks frontLegAnimatorsInActivators, backLegAnimatorsInActivators;
  KeyLocks headAnimatorLockers;
  KeyLocks eyeLockers;            // it keeps them closed while it waits
  std::vector<int> coveredCells;  // of its body, from the head: hidden with what it wears there, see ShowWorn

  bool IsCovered(int cell) const { return std::ranges::find(coveredCells, cell) != coveredCells.end(); }

  // Hidden legs don't step either, under a key of their own: steps alone can be withheld as well.
  void SetFrontLegInActivators(std::string_view key, bool lock);
  void SetBackLegInActivators(std::string_view key, bool lock);
  void SetAllLegInActivators(std::string_view key, bool lock);
  void SetAnimatorAllLegsInActivators(std::string_view key, bool lock);
};

struct SnakeModelComp {
  Ref<GameObject> snakeHeadModel;
  Ref<MeshRenderer> headRenderer;
  Ref<Animator> headAnimator;
  Ref<GameObject> eyebrowModel;        // some kinds have one
  Ref<GameObject> headBoneTransform;   // for what a snake wears
  float headDistanceFromStart = 0.1f;  // lengths along the line of points

  Ref<GameObject> snakeTailModel;
  Ref<MeshRenderer> tailRenderer;
  float tailDistanceFromEnd = 0.1f;

  Ref<TovriLineRenderer3D> snakeBodyLineRenderer3D;
  Ref<MeshRenderer> snakeBodyMeshRenderer;
  float bodyOffsetFromStart = 0;

  // front right, front left, back right, back left
  std::array<Ref<GameObject>, 4> snakeLegModels;
  std::array<Ref<Animator>, 4> snakeLegAnimators;
  std::array<float, 2> snakeLegPositionsT{0.25f, 0.75f};  // of the front and the back pair, as a part of the line
  float legOffset = 0.3f;
  float legAnimationSpeed = 1;  // seconds of a step for each unit that the head moves

  // What lies along its back leaves room for the rest that it wears from there on, and so much higher.
  float backFrom = 0, backHeight = 0;

  SnakeModelActiveness snakeModelActiveness;
  std::vector<Vec3> renderPointsWorld;  // head first
  Vec3 headLookTarget{0};               // set anew in every frame
  Vec3 oldHeadPos{0};
  float bodyLength = 0;  // of the line, as last drawn

  bool HasLine() const { return renderPointsWorld.size() >= 5; }  // a shorter one has no direction to go by
  void PlaceLegs(float length);                                   // of the line: one template serves all snakes

  static void Bind(SnakeModelComp&, GameObjectEntity&);
};
VES_FIELDS(SnakeModelComp, snakeHeadModel, headRenderer, headAnimator, eyebrowModel, headBoneTransform,
           headDistanceFromStart, snakeTailModel, tailRenderer, tailDistanceFromEnd, snakeBodyLineRenderer3D,
           snakeBodyMeshRenderer, bodyOffsetFromStart, snakeLegModels, snakeLegAnimators, snakeLegPositionsT, legOffset,
           legAnimationSpeed)

// Puts all parts of the models where the line of points wants them.
class SnakeModelSystem : public Ecs::SystemBase {
 public:
  void Render();

  static void UpdateHeadModel(SnakeModelComp&);
  static void UpdateSnakeBody(SnakeModelComp&);
  static void UpdateLegModel(SnakeModelComp&);
  static void UpdateTailModel(SnakeModelComp&);
};

// Turns heads, changes their idling, and lets legs step as far as the head moves.
class SnakeAnimationSystem : public Ecs::SystemBase {
 public:
  void Awake();  // heads begin already turned
  void SetHeadDefaultTargetPositions();
  void Update();
};

// A snake swells and shrinks back, some times over.
class SnakeScaleTweenSystem : public Ecs::SystemBase {
 public:
  void Update();

  static void AddSnakeScalePingPongTween(Entity snake, float factor, float seconds, int bounces);
  static void ForceCompleteSnakeScalePingPongTween(Entity snake);  // as before the swelling; nothing without one
};

struct SnakeScalePingPongTweenComp {
  Vec3 headStartScale{1}, headEndScale{1};
  float bodyStartRadius = 0, bodyEndRadius = 0;
  std::array<Vec3, 4> legStartScale, legEndScale;
  Timer timer;
  int bounceCount = 0;  // still to come, with this one
};

}  // namespace Game
