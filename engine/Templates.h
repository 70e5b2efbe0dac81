#pragma once
#include <map>
#include <string>
#include <string_view>

#include "engine/GameObject.h"
#include "engine/Json.h"

namespace Vesko {

// Authored trees of objects: the files under assets/templates and assets/scenes. A template is a sleeping object tree;
// `Clone` makes living copies of it. Fields of type Ref<GameObject> name templates and scene objects alike.
//
//   { "name": "ShopPopup", "extends": "Popup",                  // everything of that file, then what follows here
//     "parts": { "Canvas": {"mode": "Overlay"} },                // behaviours by class name, with their fields
//     "comps": { "PopupComp": {"closeButton": "@Panel/Close"} }, // a word entered by another layer, see EnterNodeWord
//     "children": [
//       { "name": "Panel", "position": [0, 1, 0], "rotation": [0, 90, 0], "scale": 2, "active": false, "tag": "Box" },
//       { "template": "CloseButton", "name": "Close", "args": {"color": "Red"}, "parts": {...} } ] }
//
// A child that has the name of one that came with "extends" or "template" changes that one. "$color" in a text stands
// for the argument of that name; "args" on the root gives the defaults. Every part can have "enabled": false.
//
// References: a plain text names a template. "@Panel/Close" looks for that node below the one that holds the field,
// then below its parents; "@" is the node itself. What is left out takes what bears the field's name, whatever its
// first letter's case: a behaviour beside it ("animator"), a node below, or for a list the nodes name0, name1 and so
// on, or else the children of the node with its name.
using TemplateArguments = std::map<std::string, Json, std::less<>>;

// Read once. nullptr when there is none, or when its file is faulty, which is logged.
GameObject* FindTemplate(std::string_view name, const TemplateArguments& = {});
GameObject& GetTemplate(std::string_view name, const TemplateArguments& = {});  // throws an error that names it

// Builds the tree of a text; throws JsonError with file and place. `origin` names the file in errors.
GameObject& ReadTemplate(std::string_view text, std::string_view origin, const TemplateArguments& = {});

// Reads a record of a node: references as said above, and no member that the record lacks.
class NodeReader : public ReferenceReader {
 public:
  virtual void ReadRecord(const Json&, const Type&, void* value) = 0;

 protected:
  ~NodeReader() = default;
};

// A word of the node format that another layer understands, like "comps". `part`: what the node gets by it, so that
// references find it before the word is read.
using NodeWord = void (*)(const Json& value, GameObject&, NodeReader&);
bool EnterNodeWord(std::string_view word, NodeWord, const BehaviourType* part = nullptr);

void ForgetTemplates();  // everything is read anew when it is next asked for

}  // namespace Vesko
