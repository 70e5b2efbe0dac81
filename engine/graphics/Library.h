#pragma once
#include <memory>
#include <span>
#include <string_view>

#include "engine/Fields.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"

// Meshes and materials that authored files name. Whoever names the same one shares it.
//
//   "MeshRenderer": { "mesh": "box 0.92 0.44 0.92 0.19", "material": "Cushion" }
namespace Vesko {

// A word with its numbers. Library.cpp has the simple forms; others are entered beside their makers.
std::shared_ptr<Mesh> FindMesh(std::string_view text);  // throws std::runtime_error that says what is wrong

struct MeshWord {
  std::string_view word;
  // Their names; those in [] may be left out, "..." stands for any more. "around:3..200" says what it may be: whatever
  // is counted or looked up needs that. All others go from -100 to 100.
  std::string_view numbers;
  Mesh (*make)(std::span<const float> numbers);
};
bool EnterMeshWord(const MeshWord&);  // true, so that it can initialise a constant

// From the files of assets/materials, which name a record each, or from an entered source; nullptr when there is none.
std::shared_ptr<Material> FindMaterial(std::string_view name);
using MaterialSource = std::shared_ptr<Material> (*)(std::string_view name);
bool EnterMaterialSource(MaterialSource);

template <>
struct ReferenceTraits<std::shared_ptr<Mesh>> {
  static void Read(const Json&, void* reference);
  static constexpr ReferenceInfo info{"mesh", Read};
};
template <>
struct ReferenceTraits<std::shared_ptr<Material>> {  // a name, or a record for it alone
  static void Read(const Json&, void* reference);
  static constexpr ReferenceInfo info{"material", Read};
};

}  // namespace Vesko
