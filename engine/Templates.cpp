/*
 * Turns authored JSON files into object trees and keeps one for each folder, name and set of
 * arguments. The work has two passes: `build` fills in arguments and makes the objects, and
 * `ReadValues` sets their fields later. Because of this gap two files may name each other, since
 * both trees exist before either one's values are read. `FindNodeTree` does the first pass and
 * queues the tree; `FindTree` and `ReadTemplate` empty the queue before they hand out a root.
 */
#include "engine/Templates.h"

#include <fmt/format.h>

#include <cctype>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/NodeTree.h"

namespace Vesko {

namespace {

// An entry made for "TestPane" with turns 9 has the key "templates/TestPane&turns=9".
std::map<std::string, std::unique_ptr<NodeTree>> trees;  // by folder, name and arguments; nullptr: faulty or on its way
std::vector<NodeTree*> waitingForValues;

// Puts the argument of its name in the place of every "$name"; a text that is nothing else becomes whatever it is.
void putArguments(Json& json, const TemplateArguments& arguments) {
  // "The $title" with Hall gives "The Hall", while "$turns" alone with 3 becomes the number 3.
  // What is put in is not searched again for "$".
  const std::string text = json.AsText();
  std::string filled;
  for (std::size_t at = 0; at < text.size();) {
    std::size_t end = at + 1;
    const auto is = [&](auto kind) { return end < text.size() && kind(static_cast<unsigned char>(text[end])); };
    if (text[at] == '$' && is(isalpha))  // "$9.99" is a price
      while (is(isalnum)) ++end;
    if (text[at] != '$' || end == at + 1) {
      filled += text[at++];
      continue;
    }
    const std::string name = text.substr(at + 1, end - at - 1);
    const auto found = arguments.find(name);
    if (found == arguments.end()) json.Fail(fmt::format("there is no argument '{}'", name));
    if (end - at == text.size() && !found->second.IsText()) {
      json = found->second;
      return;
    }
    filled += found->second.IsText() ? found->second.AsText() : found->second.Write();
    at = end;
  }
  if (filled != text) const_cast<std::string&>(json.AsText()) = filled;  // errors still name where it stands
}

std::unique_ptr<NodeTree> build(std::string_view text, std::string_view origin, TemplateArguments arguments) {
  Json json = Json::Parse(text, origin, Json::Syntax::Authored);
  if (const Json* defaults = json.Find("args")) {
    // `emplace` leaves what is there, so arguments of the caller win over defaults.
    for (const auto& [name, value] : defaults->Members()) arguments.emplace(name, value);
    json.Remove("args");
  }
  json.ForEachText([&](Json& one) { putArguments(one, arguments); });
  if (json.Find("extends")) {  // which may want them too
    Json& all = json.Set("args", Json::MakeObject());
    for (const auto& [name, value] : arguments) all.Set(name, value);
  }
  auto tree = std::make_unique<NodeTree>(std::move(json));
  tree->BuildObjects();
  return tree;
}

void readWaiting() {
  while (!waitingForValues.empty()) {
    NodeTree* one = waitingForValues.back();
    // Taken off before it is read, so that a nested call can't read the same tree twice.
    waitingForValues.pop_back();
    try {
      one->ReadValues();
    } catch (const std::exception& fault) {
      Log::Error("{}", fault.what());
    }
  }
}

}  // namespace

NodeTree* FindNodeTree(std::string_view folder, std::string_view name, const TemplateArguments& arguments) {
  std::string key = fmt::format("{}/{}", folder, name);
  for (const auto& [argument, value] : arguments) key += fmt::format("&{}={}", argument, value.Write());
  // The entry holds nullptr while its file is built. A file that includes itself finds that
  // nullptr instead of recursing without end. A missing file keeps it too, and is not looked for
  // again until `ForgetTemplates`.
  const auto [entry, isNew] = trees.try_emplace(std::move(key));
  std::unique_ptr<NodeTree>& tree = entry->second;
  if (!isNew) return tree.get();

  const auto path = Files::FindAsset(folder, name);
  const auto text = path ? Files::Read(*path) : std::nullopt;
  if (!text) return nullptr;
  try {
    tree = build(*text, fmt::format("{}/{}", folder, path->filename().string()), arguments);
    if (tree->Root()->name.empty()) tree->Root()->name = name;
    waitingForValues.push_back(tree.get());
  } catch (const std::exception& fault) {
    Log::Error("{}", fault.what());
  }
  return tree.get();
}

GameObject* FindTree(std::string_view folder, std::string_view name, const TemplateArguments& arguments) {
  const NodeTree* tree = FindNodeTree(folder, name, arguments);
  readWaiting();
  return tree && !tree->IsFaulty() ? tree->Root() : nullptr;
}

GameObject* FindTemplate(std::string_view name, const TemplateArguments& arguments) {
  return FindTree("templates", name, arguments);
}

GameObject& GetTemplate(std::string_view name, const TemplateArguments& arguments) {
  if (GameObject* const found = FindTemplate(name, arguments)) return *found;
  throw std::runtime_error(fmt::format("There is no template '{}', or its file is faulty.", name));
}

GameObject& ReadTemplate(std::string_view text, std::string_view origin, const TemplateArguments& arguments) {
  const std::unique_ptr<NodeTree> tree = build(text, origin, arguments);
  // Called directly, so that faults in this text reach the caller; those in queued trees are
  // logged.
  tree->ReadValues();
  readWaiting();
  return tree->TakeRoot();
}

void ForgetTemplates() {
  trees.clear();
}

}  // namespace Vesko
