#pragma once
#include "engine/Fields.h"
#include "services/Settings.h"

namespace Game {

// The last bit of the way into a hole, which is not quite straight.
struct SnakePathParameters {
  float pathSamplerStepLenght = 0.1f;
  int nIterations = 4;
  float distanceConstraintStrength = 1;
  float frequency = 6;
  float pathHalfWidth = 0.08f;
};
VES_FIELDS(SnakePathParameters, pathSamplerStepLenght, nIterations, distanceConstraintStrength, frequency,
           pathHalfWidth)

// How snakes feel in the hand. Lengths are world units, and a cell is one.
struct GameSettings {
  float snakeMovementSpeed = 20;  // a second
  float snakePointSampleDistance = 0.1f;
  float snakeMoveHoleSpeed = 8;
  float snakePointsSmoothSpeed = 20;  // the part of its gap that a drawn point closes in a second
  SnakePathParameters snakePathGeneratorParameter;
  float shadowDistanceMargin = 5;

  static const GameSettings& Get() { return Vesko::GlobalSettings<GameSettings>::Instance(); }
};
VES_FIELDS(GameSettings, snakeMovementSpeed, snakePointSampleDistance, snakeMoveHoleSpeed, snakePointsSmoothSpeed,
           snakePathGeneratorParameter, shadowDistanceMargin)

}  // namespace Game
