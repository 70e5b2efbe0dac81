#pragma once
#include <vector>

#include "engine/GameObject.h"

namespace Game {

// Lays a snake that no level moves: on popups, in the menu, in scenes to look at. Its parts are those of the template
// SnakeLook.
class SnakePose : public Vesko::BehaviourOf<SnakePose> {
 public:
  std::vector<Vesko::Vec3> path;  // corners from the head to the tail, in this object's space
  float bend = 0.5f;              // radius of the bends
  Vesko::Vec3 headForward{0};     // where the head looks, if not along the body
  bool standing = true;           // on the ground, with its legs; false: it lies on something or hangs

  void Awake() override { Lay(); }
  void Lay();  // after the path has changed
};
VES_FIELDS(SnakePose, path, bend, headForward, standing)

}  // namespace Game
