#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/GameObject.h"
#include "engine/Json.h"

namespace Vesko {

// Authored trees of objects: the files under assets/templates and assets/scenes. A template is a sleeping object tree;
// `Clone` makes living copies of it. Fields of type Ref<GameObject> name templates and scene objects alike.
//
//   { "name": "ShopPopup", "extends": "Popup",                 // everything of that file, then what follows here
//     "parts": { "Canvas": {"mode": "Overlay"} },               // behaviours by class name, with their fields
//     "comps": { "PopupComp": {"closeButton": "@Panel/Close"} },// read by whoever has entered that word
//     "children": [
//       { "name": "Panel", "position": [0, 1, 0], "active": false },
//       { "template": "CloseButton", "name": "Close", "args": {"color": "Red"}, "parts": {...} } ] }
//
// "$color" in a text stands for the argument of that name; "args" on the root gives the defaults. A reference that is
// left out takes the descendant named like the field, an array takes name0 to nameN or else the children of the node
// with its name; "@path" says another node, seen from the node that holds the field; a plain text names a template.
using TemplateArguments = std::map<std::string, std::string, std::less<>>;

GameObject* FindTemplate(std::string_view name, const TemplateArguments& = {});  // read once; nullptr when absent

// Builds the tree of a text; throws JsonError with file and place. `origin` names the file in errors.
GameObject& ReadTemplate(std::string_view text, std::string_view origin, const TemplateArguments& = {});

// What was named in the files of a tree but found by no reference, a line each: for tests.
std::vector<std::string> UnresolvedReferences(const GameObject& tree);

// A word of the node format that another layer understands, like "comps". It gets the node's value and its object, and
// tells which values it has read from what, so that references left out there are found like those of behaviours.
struct ReadValue {
  const Type* type;
  void* value;
  const Json* from;
};
using NodeWord = std::vector<ReadValue> (*)(const Json& value, GameObject& object, ReferenceReader&);
bool EnterNodeWord(std::string_view word, NodeWord);

void ForgetTemplates();  // a new process's start: everything is read anew

}  // namespace Vesko
