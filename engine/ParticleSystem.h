#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/ActiveList.h"
#include "engine/Behaviour.h"
#include "engine/Curve.h"
#include "engine/Math.h"
#include "engine/Random.h"

namespace Vesko {

struct Particle {
  Vec3 position{0};  // in the object's space, or in the world's: see ParticleSystem::inWorld
  Vec3 velocity{0};
  float rotation = 0;  // degrees
  float size = 1;      // as it is now
  Color color;         // as it is now
  int look = 0;        // which of the system's sprites

  float age = 0, lifetime = 1;  // seconds
  float startSize = 1, spin = 0;
  Color startColor;
};

enum class ParticleShape : std::uint8_t { Point, Circle, Sphere, Box, Cone };
VES_ENUM(ParticleShape, Point, Circle, Sphere, Box, Cone)

struct ParticleBurst {
  float time = 0;  // seconds after the start of a round
  int count = 10;
};
VES_FIELDS(ParticleBurst, time, count)

// Many small things that fly for a moment: scraps of yarn, buttons, fluff. Pairs of numbers are a range to draw from.
class ParticleSystem : public BehaviourOf<ParticleSystem> {
 public:
  float seconds = 1;  // how long it gives off particles, or one round of a loop
  bool loop = false;
  bool playOnAwake = true;
  float delay = 0;
  float rate = 0;  // particles a second
  std::vector<ParticleBurst> bursts;
  int maxCount = 500;

  ParticleShape shape = ParticleShape::Point;
  Vec3 shapeSize{0.5f};  // half extents; x is the radius of the round ones
  float angle = 25;      // of a cone that opens along the object's forward

  Vec2 lifetime{1, 1}, speed{1, 1}, size{0.2f, 0.2f}, rotation{0, 0}, spin{0, 0};
  float gravity = 0;    // downwards, units a second each second
  float drag = 0;       // how strongly the air holds them back
  bool inWorld = true;  // false: live particles move with the object

  std::vector<Color> startColors;     // one of them each; white when empty
  std::vector<Color> colorsOverLife;  // multiplied with it, evenly spread over the lifetime
  Curve sizeOverLife;

  std::vector<std::string> sprites;  // one of them each
  std::string sortingLayer;          // of the sprites, inside the UI
  int sortingOrder = 0;
  bool drawn = true;  // false when something else draws the live particles

  void Play(bool withChildren = true);
  void Stop(bool withChildren = true);  // gives off nothing more; live ones end their way
  void Clear(bool withChildren = true);
  bool IsPlaying() const { return playing; }  // until it is stopped, or its last particle has gone
  void SetStartColor(Color);

  std::span<const Particle> Live() const { return live; }
  void Advance(float seconds);
  static void StepAll();  // for the frame loop
  static ActiveList<ParticleSystem>& Active();

  void OnEnable() override;
  void OnDisable() override;

 private:
  bool givesOff() const { return playing && (loop || time < seconds); }
  void giveOff(float from, float to);
  void add();
  void age(float delta);

  std::vector<Particle> live;
  RandomGenerator random{InstanceId()};  // of its own: sparks must not change what the game draws
  bool playing = false;
  float time = 0;  // in the round; negative during the delay
  float owed = 0;  // part of the next particle
};
VES_FIELDS(ParticleSystem, seconds, loop, playOnAwake, delay, rate, bursts, maxCount, shape, shapeSize, angle, lifetime,
           speed, size, rotation, spin, gravity, drag, inWorld, startColors, colorsOverLife, sizeOverLife, sprites,
           sortingLayer, sortingOrder, drawn)

// Every particle system on the object and its children.
void SetStartColor(GameObject&, Color);

}  // namespace Vesko
