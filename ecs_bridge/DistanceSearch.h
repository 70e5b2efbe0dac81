#pragma once
#include <limits>

#include "ecs_bridge/GameObjectEntity.h"

namespace Vesko {

struct DistanceSearchResult {
  Entity entity = Entity::Null;  // of equally far ones the first in the filter's order
  float distance = 0;
};

// The entity that is nearest, or farthest. Nothing in this game looks for it yet.
// `distanceTo(entity)` may measure anything; what is no number is never chosen.
template <class Filter, class DistanceTo>
DistanceSearchResult GetClosestEntity(const Filter& filter, const DistanceTo& distanceTo) {
  DistanceSearchResult closest{.distance = std::numeric_limits<float>::max()};
  filter.For([&](Entity entity) {
    const float distance = distanceTo(entity);
    if (distance < closest.distance) closest = {entity, distance};
  });
  return closest;
}

template <class Filter>
DistanceSearchResult GetClosestEntity(const Filter& filter, Vec3 position) {
  return GetClosestEntity(filter.template Include<TransformComp>(),
                          [=](Entity entity) { return glm::distance(GetTransform(entity).Position(), position); });
}
template <class Filter>
DistanceSearchResult GetFarthestEntity(const Filter& filter, Vec3 position) {
  const auto [entity, distance] = GetClosestEntity(filter.template Include<TransformComp>(), [=](Entity one) {
    return -glm::distance(GetTransform(one).Position(), position);
  });
  return {entity, -distance};
}

}  // namespace Vesko
