#pragma once
#include <fmt/format.h>

#include "engine/Math.h"

// Under which keys features withhold something: see KeyLocks. One place, so that no two use the same.
namespace Game::LockConstants {

// Snakes: their ends, their input, parts of their models.
inline constexpr auto SlicedSnakeKey = "SlicedSnakeKey";
inline constexpr auto StackedSnakeKey = "StackedSnakeKey";
inline constexpr auto ConnectedSnakeKey = "ConnectedSnakeKey";
inline constexpr auto CrateSnakeKey = "CrateSnakeKey";
inline constexpr auto SingleDirectionSnakeKey = "SingleDirectionSnakeKey";
inline constexpr auto SkateSnakeKey = "SkateSnakeKey";
inline constexpr auto SnakeHoleDetectionKey = "SnakeHoleDetectionKey";
inline constexpr auto SnakeMoveToHoleKey = "SnakeMoveToHoleKey";
inline constexpr auto HiddenSnakeKey = "HiddenSnakeKey";
inline constexpr auto FrozenSnakeKey = "FrozenSnakeKey";
inline constexpr auto DirtySnakeKey = "DirtySnakeKey";
inline constexpr auto SnakeLockKey = "SnakeLockKey";
inline constexpr auto MatryoshkaSnakeKey = "MatryoshkaSnakeKey";
inline constexpr auto MotherSnakeKey = "MotherSnakeKey";
inline constexpr auto TiedSnakeKey = "TiedSnakeKey";
inline constexpr auto HeadOnlySnakeKey = "HeadOnlySnakeKey";
inline constexpr auto SickSnakeKey = "SickSnakeKey";
inline constexpr auto MedicSnakeKey = "MedicSnakeKey";
inline constexpr auto HollowSnakeKey = "HollowSnakeKey";
inline constexpr auto HoleCarrierSnakeKey = "HoleCarrierSnakeKey";
inline constexpr auto AppleSnakeKey = "AppleSnakeKey";
inline constexpr auto TurretKey = "TurretKey";
inline constexpr auto TerrariumSnakeKey = "main_menu_snake";

// Holes
inline constexpr auto SnakeEnterHoleKey = "SnakeEnterHoleKey";
inline constexpr auto HoleDestroying = "HoleDestroying";
inline constexpr auto InfiniteHoleDisabled = "InfiniteHoleDisabled";
inline constexpr auto HoleSpawnAnimation = "HoleSpawnAnimation";
inline constexpr auto HoleSwitch = "HoleSwitch";
inline constexpr auto FrozenHoleKey = "FrozenHoleKey";
inline constexpr auto HoleBlockedByCrate = "HoleBlockedByCrate";
inline constexpr auto HoleLockedByApple = "HoleLockedByApple";
inline constexpr auto RoyalSnakeBlockerKey = "HoleLockedByRoyal";

// The level's clock
inline constexpr auto OnGamePauseKey = "OnGamePause";
inline constexpr auto OnTimerFreezeKey = "OnTimerFreeze";
inline constexpr auto OnLevelStartedKey = "OnLevelStarted";

// Smoke lies on many cells, and a snake may lie under several of them.
inline std::string GetSmokeKey(Vesko::Vec2i cell) {
  return fmt::format("SmokeKey_{0}_{1}", cell.x, cell.y);
}

}  // namespace Game::LockConstants
