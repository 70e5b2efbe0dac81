#pragma once
#include <functional>
#include <span>
#include <vector>

#include "engine/graphics/Mesh.h"

namespace Game {

// The centre line of a tube and the frames of its segments: each one's forward runs along it.
struct TubePath {
  std::vector<Vesko::Vec3> positions;  // neighbours may coincide
  std::vector<Vesko::Vec3> forwards;
  std::vector<Vesko::Quat> loopRotations;
  std::vector<float> lengths;
  float totalLength = 0;

  // Upright: every segment keeps its up, so that a body's wool doesn't turn when another part of it bends.
  // Carried: each frame is the one before, turned as little as possible, so that a rope doesn't twist.
  enum class Frames { Upright, Carried };
  void Measure(Frames);
};

struct TubeForm {
  enum class Ends { Open, Round, Flat };

  int verticesPerLoop = 10;  // the last one lies on the first
  int cornerLoops = 1;       // more of them round off the corners
  float angleOffset = 0;     // degrees, of faceted ones
  bool faceted = false;
  Ends ends = Ends::Round;
  float lengthToUV = 1;
  bool wrapsTexture = false;       // keeps its length coordinate within 0..1
  std::span<const int> gaps = {};  // segments without triangles; not with corner loops
};

// Makes tubes that change in every frame: as long as they have as many points, nothing but their vertices is written,
// and nothing is allocated.
class TubeBuilder {
 public:
  using Radius = std::function<float(float distance)>;  // from the start of the path
  void Build(Vesko::Mesh&, const TubePath&, const TubeForm&, const Radius&);

 private:
  struct Direction {
    float part;  // of a turn
    Vesko::Vec2 way, faceBefore, faceAfter;
  };
  struct Ring {
    Vesko::Vec3 center;
    Vesko::Quat rotation;
    float distance, radius;
  };
  // What decides which vertices form triangles.
  struct Pattern {
    int rings = 0, verticesPerLoop = 0;
    bool faceted = false;
    TubeForm::Ends ends = TubeForm::Ends::Open;
    std::vector<int> gaps;
    bool operator==(const Pattern&) const = default;
  };

  void lookUpDirections(const TubeForm&);
  void layRings(const TubePath&, const TubeForm&, const Radius&);
  void writeIndices(Vesko::Mesh&) const;

  std::vector<Direction> directions;
  float angleOffset = 0;
  std::vector<Ring> rings;
  Pattern pattern, newPattern;
  const Vesko::Mesh* builtMesh = nullptr;
};

}  // namespace Game
