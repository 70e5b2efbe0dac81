#pragma once
#include <map>
#include <memory>

#include "Game/Scripts/Level/LevelData.h"
#include "engine/GameObject.h"
#include "engine/graphics/MeshRenderer.h"

// The yarns that snakes and holes are made of.
namespace Game {

// Beside its colour each yarn has a second sign, so that those who mix up two colours still tell them apart.
enum class YarnCue { None, Strand, Bands, Dots };
VES_ENUM(YarnCue, None, Strand, Bands, Dots)

struct YarnColor {
  Vesko::Color body, dark;
  YarnCue cue = YarnCue::None;
  Vesko::Color cueColor;
};
VES_FIELDS(YarnColor, body, dark, cue, cueColor)

struct YarnSettings {
  std::map<TovriType, YarnColor> colors;
};
VES_FIELDS(YarnSettings, colors)

// What of a snake or a hole a material is for. Template files write "Red Body".
enum class YarnPart { Body, Head, Lid, Cheek, Brow, Pompom, Feet, Rim, HoleWall, HoleDepth, Coil };
VES_ENUM(YarnPart, Body, Head, Lid, Cheek, Brow, Pompom, Feet, Rim, HoleWall, HoleDepth, Coil)

const YarnColor& YarnOf(TovriType);  // grey when it has none
std::shared_ptr<Vesko::Material> YarnMaterial(TovriType, YarnPart);

// Gives everything on the object and its children that is of some yarn that of another colour.
void Dye(Vesko::GameObject&, TovriType);

}  // namespace Game
