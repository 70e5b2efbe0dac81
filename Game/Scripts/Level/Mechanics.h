#pragma once
#include <vector>

#include "Game/Scripts/Level/LevelData.h"

// What a level can bring that is new to the player. Few files need to know them all: each new one compiles those again.
namespace Game {

enum class MechanicType {
  ColoredPath,
  ColoredStone,
  ConnectedTovri,
  Crate,
  DirtyTovri,
  FrozenTovri,
  FrozenHole,
  HiddenTovri,
  KeyLock,
  MatryoshkaTovri,
  MovableBox,
  MultiHole,
  MultiStackedTovri,
  PermanentHole,
  ScissorRope,
  SkateTovri,
  SlicedTovri,
  SlidingGate,
  StackedTovri,
  StoneWall,
  StraightTovri,
  TimeBonus,
  MaskedTovri,
  BomberTovri,
  FireworkTovri,
  TailStick,
  TiedTovri,
  MotherTovri,
  WorkerTovri,
  MedicAndSickTovri,
  HollowTovri,
  HoleCarrierTovri,
  RopeCarrierTovri,
  Apple,
  VacuumCleaner,
  Turret,
  RoyalTovri,
  TwinHole
};
VES_ENUM(MechanicType, ColoredPath, ColoredStone, ConnectedTovri, Crate, DirtyTovri, FrozenTovri, FrozenHole,
         HiddenTovri, KeyLock, MatryoshkaTovri, MovableBox, MultiHole, MultiStackedTovri, PermanentHole, ScissorRope,
         SkateTovri, SlicedTovri, SlidingGate, StackedTovri, StoneWall, StraightTovri, TimeBonus, MaskedTovri,
         BomberTovri, FireworkTovri, TailStick, TiedTovri, MotherTovri, WorkerTovri, MedicAndSickTovri, HollowTovri,
         HoleCarrierTovri, RopeCarrierTovri, Apple, VacuumCleaner, Turret, RoyalTovri, TwinHole)

// What the level lists know of a level without reading its file.
struct LevelDataExtracted {
  LevelSettings levelSettings;
  bool hasTutorial = false;
  std::vector<MechanicType> mechanics;
};
VES_FIELDS(LevelDataExtracted, levelSettings, hasTutorial, mechanics)

}  // namespace Game
