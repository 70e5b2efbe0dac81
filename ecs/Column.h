#pragma once
#include <algorithm>
#include <concepts>
#include <memory>
#include <span>
#include <stdexcept>
#include <utility>
#include <vector>

namespace Vesko::Ecs {

inline constexpr int kRowsInChunk = 64;

// Rows in chunks that never move and are never freed: a reference stays valid memory for the life of the world.
template <class T>
class Rows {
 public:
  Rows() { AddChunk(); }
  void AddChunk() { chunks.push_back(std::make_unique<T[]>(kRowsInChunk)); }
  T* Chunk(int index) const { return chunks[index].get(); }
  T& operator[](int row) const { return chunks[unsigned(row) / kRowsInChunk][unsigned(row) % kRowsInChunk]; }

 private:
  std::vector<std::unique_ptr<T[]>> chunks;
};

// Rows that are given up one after the other. Each time the last of the rows left moves into the gap.
struct Gaps {
  std::span<const int> rows;
  int end = 0;            // number of rows before
  bool allLeave = false;  // then nobody fills a gap
};

// Values that left their entities. They end when the world is whole again, for their destructors may change it, too.
using Remains = std::vector<std::shared_ptr<void>>;

// The values of one component type for the entities of one archetype, for code that does not know the type.
// Rows beyond the archetype's entities always hold the default value.
class Column {
 public:
  virtual ~Column() = default;
  virtual void AddChunk() = 0;
  virtual void* At(int row) = 0;

  // isNew: the entity did not have the component before, so the type's Assign hook stores the value.
  virtual void MoveIn(int row, void* value, bool isNew) = 0;
  virtual void CopyIn(int row, const void* value, bool isNew) = 0;

  // The entities in these rows take their values along, to rows from `to` on.
  virtual void TakeOver(int to, Column& source, const Gaps& gaps) = 0;
  // The entities in these rows lose their values.
  virtual void Drop(const Gaps& gaps, Remains& remains) = 0;
  virtual void Clear(int begin, int end) = 0;

  virtual bool HasResetHook() const = 0;
  virtual void CallResetHook(int row) = 0;
};

// A component type may declare two hooks:
//   static void Assign(XComp& row, XComp value)   stores a value that an entity newly gets
//   static void Reset(XComp& row)                 a value leaves its entity for good
// If it holds a container of things that cannot be copied (a vector of routines), it has to say so:
//   static constexpr bool kMoveOnly = true;
template <class T>
class ColumnOf final : public Column {
  static_assert(std::is_default_constructible_v<T> && std::is_move_assignable_v<T>,
                "A component needs a default value and must be movable.");

 public:
  Rows<T> rows;

  void AddChunk() override { rows.AddChunk(); }
  void* At(int row) override { return &rows[row]; }

  void MoveIn(int row, void* value, bool isNew) override { store(row, *static_cast<T*>(value), isNew); }
  void CopyIn(int row, const void* value, bool isNew) override {
    if constexpr (std::copy_constructible<T> && !requires { T::kMoveOnly; }) {
      T copy(*static_cast<const T*>(value));
      store(row, copy, isNew);
    } else {
      throw std::logic_error("This component cannot be copied: it owns something alone.");
    }
  }

  void TakeOver(int to, Column& source, const Gaps& gaps) override {
    static_cast<ColumnOf&>(source).close(gaps, [&](T& value) { rows[to++] = std::move(value); });
  }
  void Drop(const Gaps& gaps, Remains& remains) override {
    close(gaps, [&](T& value) {
      if constexpr (!std::is_trivially_destructible_v<T>) remains.push_back(std::make_shared<T>(std::move(value)));
    });
  }
  void Clear(int begin, int end) override {
    while (begin < end) {
      const int count = std::min(end - begin, kRowsInChunk - begin % kRowsInChunk);
      for (T& value : std::span(&rows[begin], count)) value = T();
      begin += count;
    }
  }

  bool HasResetHook() const override {
    return requires(T& row) { T::Reset(row); };
  }
  void CallResetHook(int row) override {
    if constexpr (requires { T::Reset(rows[row]); }) T::Reset(rows[row]);
  }

 private:
  // The old value comes back in `value`, so that it ends when the caller can bear what its destructor does.
  void store(int row, T& value, bool isNew) {
    if constexpr (requires { T::Assign(rows[row], std::move(value)); })
      if (isNew) return T::Assign(rows[row], std::move(value));
    std::swap(rows[row], value);
  }
  template <class Keep>
  void close(const Gaps& gaps, Keep keep) {
    int last = gaps.end;
    for (int row : gaps.rows) {
      T& gap = rows[row];
      keep(gap);
      --last;
      if (!gaps.allLeave && row != last) gap = std::move(rows[last]);
    }
    Clear(last, gaps.end);
  }
};

}  // namespace Vesko::Ecs
