#pragma once
#include "engine/graphics/MeshRenderer.h"

namespace Game {

// Leaves out the mesh beside it beyond a line: `direction` times the place in its own space is at most `distance`.
// Two of them with opposite directions make a thing of two colours, whose border an animation can move.
class MeshCut : public Vesko::BehaviourOf<MeshCut> {
 public:
  Vesko::Vec3 direction{1, 0, 0};
  float distance = 0;

  void Awake() override { LateUpdate(); }
  void LateUpdate() override;
};
VES_FIELDS(MeshCut, direction, distance)

// Lies as in its file however its parents are turned: the boards of a crate's pieces.
class KeepsDirection : public Vesko::BehaviourOf<KeepsDirection> {
 public:
  void Start() override;
};
VES_FIELDS(KeepsDirection)

// Gives each mesh below it a plain colour of its own: by them tools/make_season_pictures.py finds the outlines of a
// sewing pattern.
class OutlineColors : public Vesko::BehaviourOf<OutlineColors> {
 public:
  void LateUpdate() override;
};
VES_FIELDS(OutlineColors)

}  // namespace Game
