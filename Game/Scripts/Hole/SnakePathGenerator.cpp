/*
 * Computes the points on which a snake travels to a hole. CreatePath samples a line at even steps,
 * then in each round pulls the points towards a sine wave and evens out their spacing again.
 * CreateBezierPath samples a curve that rises between two points.
 */
#include "Game/Scripts/Hole/SnakePathGenerator.h"

#include <limits>

namespace Game::SnakePathGenerator {

void CreatePath(Path line, std::vector<Vec3>& result, const SnakePathParameters& parameters) {
  const float step = parameters.pathSamplerStepLenght;
  std::vector<Vec3> straight;
  PathWalker walker = PathMath::GetStartWalker(line);
  // The loop stores the place before each step, so the end of the line has to be added after it.
  for (bool atEnd = false; !atEnd; atEnd = PathMath::Walk(line, walker, step))
    straight.push_back(walker.currentPosition);
  straight.push_back(walker.currentPosition);

  std::vector<Vec3> bent = straight;
  const std::size_t count = bent.size();
  for (int round = 0; round < parameters.nIterations; ++round) {
    for (std::size_t i = 1; i + 1 < count; ++i) {
      const Vec3 along = Normalized(straight[i] - straight[i - 1]) + Normalized(straight[i + 1] - straight[i]);
      const Vec3 side = Normalized(AngleAxis(90, kUp) * along);
      const float wave = std::sin(step * static_cast<float>(i) * parameters.frequency) * parameters.pathHalfWidth;
      bent[i] = Lerp(bent[i], straight[i] + side * wave, 0.5f);
    }
    for (std::size_t i = 1; i < count; ++i) {
      const Vec3 way = bent[i] - bent[i - 1];
      // The lower bound avoids a division by zero when two points coincide; the correction is then
      // zero.
      const float length = std::max(glm::length(way), std::numeric_limits<float>::min());
      // With step 0.1, length 0.14 and strength 1, both points move 0.02 towards each other.
      const Vec3 correction = way / length * (step - length) * 0.5f * parameters.distanceConstraintStrength;
      bent[i] += correction;
      bent[i - 1] -= correction;
    }
  }
  result.insert(result.end(), bent.begin(), bent.end());
}

void CreateBezierPath(Vec3 from, Vec3 to, std::vector<Vec3>& result) {
  const float distance = glm::distance(from, to);
  const Vec3 top = (from + to) * 0.5f + kUp * std::max(distance, 2.0f);
  // A distance of 2.35 gives 24 points, a distance of zero none.
  const int count = static_cast<int>(std::ceil(10 * distance));
  for (int i = 0; i < count; ++i)
    result.push_back(BezierMath::GetPoint3(from, top, to, static_cast<float>(i) / static_cast<float>(count)));
}

}  // namespace Game::SnakePathGenerator
