/*
 * Turns the words of authored files into shared meshes and materials. FindMesh looks a text up in
 * its table; for a new one, make splits it into word and numbers, checkNumbers holds these against
 * the entry's names, and only then does the entry's maker run. FindMaterial looks through the
 * records of the material files, then asks the entered sources. The two Read functions join this
 * to the JSON reader and turn a complaint about a name into a failure of the value that held it.
 * Words and sources must be entered before anything looks for them.
 */
#include "engine/graphics/Library.h"

#include <fmt/format.h>

#include <charconv>
#include <map>
#include <stdexcept>

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/graphics/MeshShapes.h"

namespace Vesko {

namespace {

using namespace MeshShapes;

// Numbers at the end that make no whole point are dropped: seven numbers give two points.
std::vector<Vec3> places(std::span<const float> n) {  // x y z x y z ...
  std::vector<Vec3> all;
  for (std::size_t i = 0; i + 2 < n.size(); i += 3) all.emplace_back(n[i], n[i + 1], n[i + 2]);
  return all;
}

// The list lives in a function so that it exists as soon as a static initialiser elsewhere enters
// a word, whichever file is initialised first. The makers index into `n` without asking its size,
// because checkNumbers has seen to it that the numbers named before "[" or "..." are there.
std::vector<MeshWord>& words() {
  static std::vector<MeshWord> all{
      {"box", "width height depth radius [segments:1..30]",
       [](std::span<const float> n) { return RoundedBox({n[0], n[1], n[2]}, n[3], n.size() > 4 ? int(n[4]) : 4); }},
      {"sphere", "around:3..200 rows:2..200", [](std::span<const float> n) { return Sphere(1, int(n[0]), int(n[1])); }},
      {"dome", "around:3..200 rows:1..200", [](std::span<const float> n) { return Dome(int(n[0]), int(n[1])); }},
      {"torus", "ring tube around:3..200 across:3..200 [flatness]",
       [](std::span<const float> n) { return Torus(n[0], n[1], int(n[2]), int(n[3]), n.size() > 4 ? n[4] : 1); }},
      {"lathe", "around:3..200 radius height radius height ...",
       [](std::span<const float> n) {
         std::vector<Vec2> profile;
         for (std::size_t i = 1; i + 1 < n.size(); i += 2) profile.emplace_back(n[i], n[i + 1]);
         return Lathe(profile, int(n[0]));
       }},
      {"cord", "radius bend x y z x y z ...",
       [](std::span<const float> n) { return Cord(places(n.subspan(2)), n[0], n[1]); }},
      {"chain", "linkLength thickness bend x y z x y z ...",
       [](std::span<const float> n) { return Chain(places(n.subspan(3)), n[0], n[1], n[2]); }},
      {"plate", "thickness bevel bend x z x z x z ...",
       [](std::span<const float> n) {
         std::vector<Vec2> outline;
         for (std::size_t i = 3; i + 1 < n.size(); i += 2) outline.emplace_back(n[i], n[i + 1]);
         return Plate(outline, n[0], n[1], n[2]);
       }},
      {"quad", "width depth", [](std::span<const float> n) { return Quad({n[0] / 2, n[1] / 2}); }},
  };
  return all;
}

std::vector<MaterialSource>& sources() {
  static std::vector<MaterialSource> all;
  return all;
}

using Materials = std::map<std::string, std::shared_ptr<Material>, std::less<>>;

Materials readMaterials() {
  Materials all;
  for (const std::string& name : Files::AssetNames("materials")) {
    const auto text = Files::Read(*Files::FindAsset("materials", name));
    std::map<std::string, Material> some;
    // A fault in one file is logged, and the other files are still read.
    try {
      if (text) ReadJson(*text, some, Dialect::Authored, Fill::Fresh, "materials/" + name);
    } catch (const JsonError& fault) {
      Log::Error("{}", fault.what());
    }
    // When two files use the same key, the one read later wins.
    for (auto& [key, material] : some) all[key] = std::make_shared<Material>(material);
  }
  return all;
}

// Throws what is wrong with the numbers of a mesh, before anything is made of them.
void checkNumbers(std::string_view mesh, std::span<const float> given, std::string_view names) {
  // `left` loses one name for each number. At "..." it stays as it is, so that all further numbers
  // are nameless and get the default range.
  std::string_view left = names;
  for (const float number : given) {
    const std::string_view name = left.starts_with('.') ? "" : left.substr(0, left.find(' '));
    left.remove_prefix(std::min(name.size() + !name.empty(), left.size()));
    float least = -100, most = 100;
    if (const std::size_t colon = name.find(':'); colon != name.npos) {
      const std::size_t dots = name.find("..", colon);
      // Of "[segments:1..30]" this reads 1, up to the dots, and then 30, where from_chars stops at
      // the bracket.
      std::from_chars(name.data() + colon + 1, name.data() + dots, least);
      std::from_chars(name.data() + dots + 2, name.data() + name.size(), most);
    }
    if (!(number >= least && number <= most))  // nor is it "nan"
      throw std::runtime_error(
          fmt::format("mesh '{}': {} can't be {}", mesh, name.empty() ? "a number" : name, number));
  }
  // Names that remain mean too few numbers, unless the next one is optional or the dots are
  // reached. "box 1 2" leaves "depth radius ..." and is refused.
  if (!left.empty() && !left.starts_with('.') && !left.starts_with('['))
    throw std::runtime_error(fmt::format("mesh '{}': it needs {}", mesh, names));
}

Mesh make(std::string_view text) {
  const std::string_view word = text.substr(0, text.find(' '));
  std::vector<float> numbers;
  // `at` stands on the blank before a number and ++at steps over it. from_chars skips no blanks,
  // so a second blank, or one at the very end, is a fault.
  for (const char *at = word.data() + word.size(), *end = text.data() + text.size(); at < end;) {
    float number = 0;
    const auto [next, fault] = std::from_chars(++at, end, number);
    if (fault != std::errc() || (next < end && *next != ' '))
      throw std::runtime_error(fmt::format("mesh '{}': numbers with one blank between them are needed", text));
    numbers.push_back(number);
    at = next;
  }
  // The first entry with this word is taken; the same word entered again later is never reached.
  for (const MeshWord& one : words()) {
    if (one.word != word) continue;
    checkNumbers(text, numbers, one.numbers);
    return one.make(numbers);
  }
  throw std::runtime_error(fmt::format("there is no mesh '{}'", text));
}

}  // namespace

// The entry is copied, but its string_views still point at the caller's characters, which must
// live as long as meshes are looked up.
bool EnterMeshWord(const MeshWord& word) {
  words().push_back(word);
  return true;
}

// The key is the text as written, so "quad 1 1" and "quad 1.0 1" become two meshes. When make
// throws, nothing is stored, and the same text complains again the next time.
std::shared_ptr<Mesh> FindMesh(std::string_view text) {
  static std::map<std::string, std::shared_ptr<Mesh>, std::less<>> made;
  const auto found = made.find(text);
  if (found != made.end()) return found->second;
  return made.emplace(text, std::make_shared<Mesh>(make(text))).first->second;
}

bool EnterMaterialSource(MaterialSource source) {
  sources().push_back(source);
  return true;
}

std::shared_ptr<Material> FindMaterial(std::string_view name) {
  static Materials known = readMaterials();
  if (const auto found = known.find(name); found != known.end()) return found->second;
  // Sources are asked in the order they were entered, until one answers. The answer is not kept
  // here, so a source that wants its material shared has to hand out the same pointer itself.
  for (const MaterialSource source : sources())
    if (auto made = source(name)) return made;
  return nullptr;
}

void ReferenceTraits<std::shared_ptr<Mesh>>::Read(const Json& json, void* reference) {
  auto& mesh = *static_cast<std::shared_ptr<Mesh>*>(reference);
  if (json.IsNull()) return mesh.reset();
  try {
    mesh = FindMesh(json.AsText());
  } catch (const JsonError&) {
    // This goes on unchanged; only the plain complaints of FindMesh still have to be tied to the
    // value by json.Fail.
    throw;
  } catch (const std::runtime_error& fault) {
    json.Fail(fault.what());
  }
}

void ReferenceTraits<std::shared_ptr<Material>>::Read(const Json& json, void* reference) {
  auto& material = *static_cast<std::shared_ptr<Material>*>(reference);
  if (json.IsText()) {
    material = FindMaterial(json.AsText());
    if (!material) json.Fail(fmt::format("there is no material '{}'", json.AsText()));
  } else if (json.IsNull()) {
    material.reset();
  } else {
    // A record in place of a name is read over a default Material and entered nowhere, so no
    // lookup by name finds it.
    Material own;
    ReadJsonOver(json, TypeOf<Material>(), &own, Dialect::Authored);
    material = std::make_shared<Material>(own);
  }
}

}  // namespace Vesko
