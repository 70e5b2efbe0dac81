#pragma once
#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "core/PathMath.h"
#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Signal.h"

// The board: cells count x from the left and y from the bottom. It lies in the plane z = 0 of its transform, centred on
// the transform's origin.
namespace Vesko {

struct GridDescription {
  Vec2i size{3, 3};
  Vec2 cellSize{1};

  Vec2 Size() const { return cellSize * Vec2(size); }
  Vec2 BottomLeftGridCenter() const { return cellSize * 0.5f - Size() * 0.5f; }
  Vec2 GridPosToLocalPos(Vec2i cell) const { return cellSize * Vec2(cell) + BottomLeftGridCenter(); }
  Vec2i LocalPosToGridPos(Vec2 point) const;  // an edge belongs to the cell with the even number; not clamped
  Vec2 SnapLocalPos(Vec2 point) const { return GridPosToLocalPos(LocalPosToGridPos(point)); }
  // (0, 0) is the cell's bottom left corner, (1, 1) its top right one.
  Vec2 GetCellNormalizedLocal(Vec2i cell, Vec2 part) const {
    return GridPosToLocalPos(cell) + (part - 0.5f) * cellSize;
  }

  int CellCount() const { return size.x * size.y; }
  int GridPosToIdx(Vec2i cell) const { return cell.x + cell.y * size.x; }
  Vec2i IdxToGridPos(int idx) const { return {idx % size.x, idx / size.x}; }  // 0 to CellCount - 1: row after row

  bool IsOutOfBounds(Vec2i cell) const { return cell.x < 0 || cell.y < 0 || cell.x >= size.x || cell.y >= size.y; }
  Vec2i ClampGridPos(Vec2i cell) const { return glm::clamp(cell, Vec2i(0), size - 1); }
  bool IsCorner(Vec2i cell) const {
    return (cell.x == 0 || cell.x == size.x - 1) && (cell.y == 0 || cell.y == size.y - 1);
  }
};
VES_FIELDS(GridDescription, size, cellSize)

// Neighbours, also outside of the board. The order decides ties in the rules.
inline constexpr std::array<Vec2i, 4> kSideOffsets{{{-1, 0}, {0, 1}, {1, 0}, {0, -1}}};  // left, up, right, down
inline constexpr std::array<Vec2i, 8> kAllOffsets{
    {{-1, 0}, {-1, 1}, {0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}}};  // clockwise from the left

template <std::size_t N>
std::array<Vec2i, N> AddTo(Vec2i cell, std::array<Vec2i, N> offsets) {
  for (Vec2i& offset : offsets) offset += cell;
  return offsets;
}
inline std::array<Vec2i, 4> IterateNeighborPositions(Vec2i cell) {
  return AddTo(cell, kSideOffsets);
}
inline std::array<Vec2i, 8> IterateNeighborPositionsAll(Vec2i cell) {
  return AddTo(cell, kAllOffsets);
}
inline bool IsNeighbor(Vec2i a, Vec2i b) {
  return std::abs(a.x - b.x) + std::abs(a.y - b.y) == 1;
}
inline bool IsNeighborAll(Vec2i a, Vec2i b) {
  return a != b && std::abs(a.x - b.x) <= 1 && std::abs(a.y - b.y) <= 1;
}

inline Vec2i VesRotateClockwise90(Vec2i v) {
  return {v.y, -v.x};
}
inline Vec2i VesRotateCounterClockwise90(Vec2i v) {
  return {-v.y, v.x};
}

void LogOutOfBoundsCell(Vec2i cell);

// One value a cell.
template <class T>
struct GridContainer {
  GridDescription description;
  std::vector<T> cells;

  GridContainer() = default;
  explicit GridContainer(const GridDescription& of, T value = T())
      : description(of), cells(static_cast<std::size_t>(of.CellCount()), value) {}

  // A cell outside of the board is logged, then nothing is written, and T() is read.
  void SetCell(Vec2i cell, T value) {
    if (IsInside(cell)) cells[Index(cell)] = std::move(value);
  }
  T GetCell(Vec2i cell) const { return IsInside(cell) ? cells[Index(cell)] : T(); }
  T& At(Vec2i cell) { return cells.at(Index(cell)); }  // of the board
  const T* TryGetCell(Vec2i cell) const { return description.IsOutOfBounds(cell) ? nullptr : &cells[Index(cell)]; }

 private:
  std::size_t Index(Vec2i cell) const { return static_cast<std::size_t>(description.GridPosToIdx(cell)); }
  bool IsInside(Vec2i cell) const {
    if (!description.IsOutOfBounds(cell)) return true;
    LogOutOfBoundsCell(cell);
    return false;
  }
};

struct CellChangedEvent {
  Ecs::Entity gridEntity;
  Vec2i gridPos{0};
  Ecs::Entity oldEntity, newEntity;
};

// A grid on which entities stand, one a cell. Copies share the cells and the listeners.
struct GridComp {
  GridDescription description;  // authored; the cells are made from it when the grid becomes an entity
  std::shared_ptr<GridContainer<Ecs::Entity>> gridContainer;
  Transform* gridTransform = nullptr;
  Ecs::Entity gridEntity;
  std::shared_ptr<Signal<const CellChangedEvent&>> onCellChangedEvent;  // before `SetCell` writes

  struct HitInfo {
    Ecs::Entity entity = Ecs::Entity::Null;
    Vec2i entityGridPos{0};
  };

  void InitializeCells();  // all empty

  Vec3 GridPosToWorldPos(Vec2i cell) const { return LocalToWorld(description.GridPosToLocalPos(cell)); }
  Vec2i WorldPosToGridPos(Vec3 world) const { return description.LocalPosToGridPos(ToLocal(world)); }
  Vec3 SnapWorldPos(Vec3 world) const { return LocalToWorld(description.SnapLocalPos(ToLocal(world))); }
  Vec3 LocalToWorld(Vec2 local) const { return gridTransform->TransformPoint(Vec3(local, 0)); }
  Vec3 RaycastToWorldPos(const Ray& ray) const {  // where a ray meets the board's plane
    return VectorMath::RayPointOnPlane(ray, gridTransform->Position(), gridTransform->Forward());
  }
  Vec2i RaycastToGridPos(const Ray& ray) const { return WorldPosToGridPos(RaycastToWorldPos(ray)); }

  Ecs::Entity GetCell(Vec2i cell) const;  // Entity::Null outside of the board, which is logged
  void SetCell(Ecs::Entity, Vec2i cell) const;
  void SetEmpty(Vec2i cell) const { gridContainer->SetCell(cell, Ecs::Entity::Null); }
  bool IsEmpty(Vec2i cell) const { return GetCell(cell).IsNull(); }  // false also for a dead entity's cell

  // The first cell from `startPos` in steps of `dir` that is not empty; false when there is none up to the edge.
  bool RayCast(Vec2i startPos, Vec2i dir, HitInfo& hitInfo, bool ignoreStartPos) const;

  static void Bind(GridComp&, GameObjectEntity&);

 private:
  Vec2 ToLocal(Vec3 world) const { return Vec2(gridTransform->InverseTransformPoint(world)); }
};
VES_FIELDS(GridComp, description)

// Frees the cell, unless somebody else has taken it meanwhile.
inline void Release(const GridComp& grid, Ecs::Entity entity, Vec2i cell) {
  if (grid.GetCell(cell) == entity) grid.SetEmpty(cell);
}

struct GridPositionComp {
  Ecs::Entity gridEntity;  // the grid on which it stands
  Vec2i gridPos{0};
};
VES_FIELDS(GridPositionComp, gridEntity, gridPos)

struct GridNodeComp {};
VES_FIELDS(GridNodeComp)

}  // namespace Vesko
