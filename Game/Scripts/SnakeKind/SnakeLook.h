#pragma once
#include <memory>

#include "core/Timer.h"
#include "ecs/World.h"
#include "engine/graphics/Library.h"

namespace Game {

// What the parts of a snake are covered with.
struct SnakeLook {
  std::shared_ptr<Vesko::Material> body, head, feet, tail;
  std::shared_ptr<Vesko::Material> trim;          // brows, and the edges of what is sewn on in the yarn's dark
  std::shared_ptr<Vesko::Material> lids, cheeks;  // in a disguise like the head: their colour would tell

  static SnakeLook Of(Vesko::Ecs::Entity snake);
  void PutOn(Vesko::Ecs::Entity snake) const;  // parts for which it has nothing stay as they are
};
VES_FIELDS(SnakeLook, body, head, feet, tail, trim)

// As `own`, but still more or less in the colours of `from`.
std::shared_ptr<Vesko::Material> MixedMaterial(const Vesko::Material& from, const Vesko::Material& own, float part);

// A disguised snake shows its colours: at once on its head and its feet, and soon on all of it.
struct LookReveal {
  SnakeLook disguise, own;
  Vesko::Timer timer{0.2f};

  bool Update(Vesko::Ecs::Entity snake, float seconds);  // true when it looks like itself
};

}  // namespace Game
