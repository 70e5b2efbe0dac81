#pragma once
#include <utility>
#include <vector>

#include "engine/GameObject.h"

namespace Vesko {

// A sleeping copy of an object with its children, and which of its parts stands for which of the original's.
class TreeCopy {
 public:
  TreeCopy(const GameObject& original, Transform* parent);  // copies objects and behaviours, but not what they hold
  void CopyValues();

  GameObject& Root() const { return *pairs.front().second; }

  // Makes the references inside a copied value that name parts of the original name those of the copy.
  void Redirect(const Type&, void* value) const;

 private:
  void copyObject(const GameObject& original, std::vector<Transform*>& siblings, Transform* parent);
  Object* counterpart(Object* original) const;

  std::vector<std::pair<const GameObject*, GameObject*>> pairs;  // original and copy, in hierarchy order
};

}  // namespace Vesko
