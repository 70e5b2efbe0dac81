#pragma once
#include <string_view>
#include <vector>

#include "engine/Templates.h"
#include "engine/TreeCopy.h"

namespace Vesko {

// A node file on its way to a sleeping tree of objects; Templates.h describes the format.
//
// Files may name each other in circles: a shop's card names the shop as what its button opens. So objects and
// behaviours come first, for which only the files that this one is made of are needed, and their values later, when
// everything that they may name is there.
class NodeTree final : public NodeReader {
 public:
  explicit NodeTree(Json file) : json(std::move(file)) {}
  ~NodeTree();          // the objects go, unless they were taken
  void BuildObjects();  // this and the next throw JsonError
  void ReadValues();    // once; later calls do nothing

  GameObject* Root() const { return root.Get(); }
  GameObject& TakeRoot() { return *std::exchange(root, {}); }
  bool IsFaulty() const { return isFaulty; }

  void Read(const Json&, const Type&, void* reference) override;
  void ReadRecord(const Json&, const Type&, void* value) override;

 private:
  struct Node {
    const Json* json;
    GameObject* object;
  };

  GameObject& build(const Json& node, Transform* parent);
  void extend(const Json& node, GameObject& object);
  void readNode(const Json& node, GameObject& object);
  void takeNamed(const Field&, void* value);

  Json json;
  Ref<GameObject> root;
  bool isFaulty = false, isRead = false;
  std::vector<NodeTree*> madeOf;
  std::vector<TreeCopy> copies;
  std::vector<Node> nodes;
  GameObject* current = nullptr;  // whose values are being read
};

// The tree of a file in a folder of the assets, whose values may not have been read yet. nullptr when there is none or
// when it is faulty, which is logged.
NodeTree* FindNodeTree(std::string_view folder, std::string_view name, const TemplateArguments& = {});
// The same with all its values.
GameObject* FindTree(std::string_view folder, std::string_view name, const TemplateArguments& = {});

}  // namespace Vesko
