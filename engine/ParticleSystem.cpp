/*
 * Moves and gives off particles on the processor. StepAll hands the frame's time to each enabled
 * system's Advance, which first ages the live particles, then lets giveOff work out how many are
 * due and call add for each. Two values carry over between frames: time, the place in the round,
 * and owed, the fraction of a particle not yet given off. Play resets both, and Stop leaves the
 * live ones to age until they end.
 */
#include "engine/ParticleSystem.h"

#include <algorithm>
#include <cmath>

#include "engine/GameObject.h"
#include "engine/Time.h"

namespace Vesko {

VES_BEHAVIOURS(ParticleSystem)

namespace {

Color multiplied(const Color& a, const Color& b) {
  return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a};
}

// Evenly spread colours; white when there are none.
Color colorAt(const std::vector<Color>& colors, float progress) {
  if (colors.empty()) return {};
  // With three colours, progress 0.75 gives at = 1.5, halfway between the second and third. At
  // progress 1 the next index would be past the end, so it is held at the last.
  const float at = Clamp01(progress) * static_cast<float>(colors.size() - 1);
  const auto before = static_cast<std::size_t>(at);
  return Lerp(colors[before], colors[std::min(before + 1, colors.size() - 1)], at - static_cast<float>(before));
}

struct Birth {
  Vec3 position{0}, direction = kForward;
};

Birth birthIn(const ParticleSystem& system, RandomGenerator& random) {
  const Vec3 size = system.shapeSize;
  switch (system.shape) {
    case ParticleShape::Point:
      return {Vec3(0), random.OnUnitSphere()};
    case ParticleShape::Circle: {
      const Vec3 way(random.InsideUnitCircle(), 0);
      return {way * size.x, Normalized(way)};
    }
    case ParticleShape::Sphere: {
      const Vec3 way = random.OnUnitSphere();
      // The cube root spreads them evenly through the volume: a draw of 0.125 lands at half the
      // radius, which encloses an eighth of the sphere. Without it they would crowd at the centre.
      return {way * (size.x * std::cbrt(random.Value())), way};
    }
    case ParticleShape::Box:
      return {Vec3(random.Range(-size.x, size.x), random.Range(-size.y, size.y), random.Range(-size.z, size.z)),
              kForward};
    case ParticleShape::Cone: {
      const Vec3 way(random.InsideUnitCircle(), 0);
      // The lean grows with the distance from the axis: none in the middle, the full angle at the
      // rim.
      return {way * size.x, Normalized(kForward + way * std::tan(glm::radians(system.angle)))};
    }
  }
  return {};
}

}  // namespace

ActiveList<ParticleSystem>& ParticleSystem::Active() {
  static ActiveList<ParticleSystem> active;
  return active;
}

void ParticleSystem::StepAll() {
  Active().ForEach([](ParticleSystem& system) { system.Advance(Time::Delta()); });
}

void ParticleSystem::OnEnable() {
  Active().Add(*this);
  if (playOnAwake) Play(false);
}

void ParticleSystem::OnDisable() {
  Active().Remove(*this);
  Stop(false);
  live.clear();
}

void ParticleSystem::Play(bool withChildren) {
  if (withChildren) {
    for (ParticleSystem* one : Owner().AllInChildren<ParticleSystem>()) one->Play(false);
  } else if (!givesOff()) {
    // Reached only when nothing is being given off, so calling Play again does not restart a
    // running round. Particles left from an earlier round stay.
    playing = true;
    time = -delay;
    owed = 0;
  }
}

void ParticleSystem::Stop(bool withChildren) {
  if (withChildren)
    for (ParticleSystem* one : Owner().AllInChildren<ParticleSystem>()) one->Stop(false);
  playing = false;
}

void ParticleSystem::SetStartColor(Color color) {
  startColors = {color};
}

void SetStartColor(GameObject& object, Color color) {
  for (ParticleSystem* one : object.AllInChildren<ParticleSystem>(Inactive::Include)) one->SetStartColor(color);
}

void ParticleSystem::Advance(float delta) {
  if (delta <= 0) return;
  // Before giving off, so that new particles are not aged by the step that made them.
  age(delta);
  if (!playing) return;
  if (givesOff()) {
    const float from = time;
    time += delta;
    giveOff(from, std::min(time, seconds));
    if (loop && time >= seconds) {
      // With a round of 1, time 0.9 and delta 0.3, the first call covers 0.9 to 1; time then wraps
      // from 1.2 to 0.2, and the second covers 0 to 0.2.
      time = seconds > 0 ? std::fmod(time, seconds) : 0;
      giveOff(0, time);
    }
  }
  playing = givesOff() || !live.empty();
}

void ParticleSystem::giveOff(float from, float to) {
  if (to < 0) return;
  // No more than there is room for: an authored rate may be beyond all numbers of particles.
  owed = std::clamp(owed + rate * (to - std::max(from, 0.0f)), 0.0f, static_cast<float>(std::max(maxCount, 0)));
  // 64 bits, as the bursts added below may sum to more than an int holds.
  std::int64_t count = static_cast<int>(owed);
  owed -= static_cast<float>(count);
  // The start counts and the end does not, so a burst on the border of two steps fires once.
  for (const ParticleBurst& burst : bursts)
    if (burst.time >= from && burst.time < to) count += burst.count;
  for (std::int64_t i = std::min(count, maxCount - std::ssize(live)); i > 0; --i) add();
}

void ParticleSystem::add() {
  const auto draw = [this](Vec2 range) { return random.Range(range.x, range.y); };
  const auto drawFrom = [this](std::size_t size) { return random.Range(0, static_cast<int>(size)); };
  const Birth birth = birthIn(*this, random);
  Particle made;
  made.position = birth.position;
  made.velocity = birth.direction * draw(speed);
  made.lifetime = draw(lifetime);
  made.startSize = draw(size);
  made.rotation = draw(rotation);
  made.spin = draw(spin);
  made.look = drawFrom(sprites.size());
  if (!startColors.empty()) made.startColor = startColors[static_cast<std::size_t>(drawFrom(startColors.size()))];
  if (inWorld) {
    // Done once, at birth: the fourth component 1 lets the object's position count, 0 leaves it
    // out of the velocity.
    const Mat4& toWorld = transform().LocalToWorld();
    made.position = Vec3(toWorld * Vec4(made.position, 1));
    made.velocity = Vec3(toWorld * Vec4(made.velocity, 0));
    made.startSize *= transform().WorldScale().x;
  }
  made.size = made.startSize * ValueAt(sizeOverLife, 0);
  made.color = multiplied(made.startColor, colorAt(colorsOverLife, 0));
  live.push_back(made);
}

void ParticleSystem::age(float delta) {
  const Vec3 pull =
      inWorld ? kUp * (-gravity * transform().WorldScale().y) : transform().InverseTransformDirection(kUp) * -gravity;
  // Exponential, so two half steps slow a particle as much as one whole step.
  const float kept = std::exp(-drag * delta);
  for (Particle& one : live) {
    one.age += delta;
    one.velocity = (one.velocity + pull * delta) * kept;
    one.position += one.velocity * delta;
    one.rotation += one.spin * delta;
    const float progress = one.age / one.lifetime;
    one.size = one.startSize * ValueAt(sizeOverLife, progress);
    one.color = multiplied(one.startColor, colorAt(colorsOverLife, progress));
  }
  std::erase_if(live, [](const Particle& one) { return one.age >= one.lifetime; });
}

}  // namespace Vesko
