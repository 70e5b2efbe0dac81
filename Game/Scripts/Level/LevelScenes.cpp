/*
 * Offers the level files to the engine as scenes: names() lists them, and buildFromFile() reads,
 * parses and builds the one asked for. Build() clones the template LevelScene under the scene and
 * moves the parsed level into its controller.
 */
#include "Game/Scripts/Level/LevelScenes.h"

#include <algorithm>
#include <iterator>

#include "Game/Scripts/Level/LevelController.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Scenes.h"
#include "engine/Templates.h"

namespace Game::LevelScenes {

using namespace Vesko;

namespace {

constexpr auto kLevels = "levels", kBoards = "boards";  // the second are for who makes levels: none is in the game

std::vector<std::string> names() {
  std::vector<std::string> names = Files::AssetNames(kLevels);
  std::ranges::copy(Files::AssetNames(kBoards), std::back_inserter(names));
  return names;
}

bool buildFromFile(std::string_view name, GameObject& scene) {
  // A name that is in both folders opens the file from levels.
  const auto level = Files::FindAsset(kLevels, name), path = level ? level : Files::FindAsset(kBoards, name);
  const auto text = path ? Files::Read(*path) : std::nullopt;
  if (!text) return false;
  // A file that doesn't parse is logged and ends in false, just like one that can't be found or
  // read.
  try {
    Build(ParseLevel(*text, path->filename().string()), scene);
    return true;
  } catch (const std::exception& fault) {
    Log::Error("{}", fault.what());
    return false;
  }
}

}  // namespace

void Build(LevelFile level, GameObject& scene) {
  GameObject& root = Clone(GetTemplate("LevelScene"), {.parent = &scene.transform});
  root.GetInChildren<LevelController>(Inactive::Include)->level = std::move(level);
}

void Start() {
  Scenes::AddSource(&names, &buildFromFile);
}

}  // namespace Game::LevelScenes
