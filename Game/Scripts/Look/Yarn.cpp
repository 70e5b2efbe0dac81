/*
 * Makes the materials for the yarn parts of snakes and holes and shares them. A material is asked
 * for by type and part, directly or by a name such as "Red Body"; the first request builds it from
 * the colours in the settings, later ones get the same object from a cache. Dyeing relies on that
 * sharing: it recognises a part by the cached material it wears, and swaps in the one for the same
 * part in another type.
 */
#include "Game/Scripts/Look/Yarn.h"

#include <optional>

#include "services/Settings.h"

namespace Game {

using namespace Vesko;

namespace {

constexpr Color kWhite, kNight{0.07f, 0.04f, 0.13f}, kBlush{1, 0.37f, 0.54f};
constexpr Vec3 kRound{-3, 4, 0.9f};   // strands a turn, strands a unit of length, how deep they are
constexpr float kRimLength = 2.482f;  // of the ring in Hole.json: a whole number of strands closes it
constexpr Vec3 kRimStrands{3, 15 / kRimLength, 0.8f};

Vec4 cueOf(YarnCue cue, bool onRim) {
  switch (cue) {
    case YarnCue::None:
      return Vec4(0);
    case YarnCue::Strand:
      return {1, 0, 0, 0};
    case YarnCue::Bands:
      // On the rim a whole number of bands, 4, goes round the ring, as with the 8 of the dots
      // below, so that the pattern meets itself.
      return {2, 0, onRim ? 4 / kRimLength : 1.6f, 0.4f};
    case YarnCue::Dots:
      return onRim ? Vec4(3, 2, 8 / kRimLength, 0.3f) : Vec4(3, 4, 2.2f, 0.3f);
  }
  return Vec4(0);
}

Material makeMaterial(const YarnColor& yarn, YarnPart part) {
  Material made;
  const auto wool = [&](Color color, Color groove, Vec3 strands) {
    // This replaces the whole material, so the cue and its colour have to be set after the call.
    made = {.kind = Material::Kind::Yarn,
            .color = color,
            .color2 = groove,
            .color3 = color,
            .specular = 0.07f,
            .gloss = 14,
            .rim = 0.16f,
            .strands = strands};
  };
  const Color groove = Lerp(yarn.body, yarn.dark, 0.8f);
  switch (part) {
    case YarnPart::Body:
    case YarnPart::Rim:
      wool(yarn.body, groove, part == YarnPart::Rim ? kRimStrands : kRound);
      if (yarn.cue != YarnCue::None) made.color3 = yarn.cueColor;
      made.cue = cueOf(yarn.cue, part == YarnPart::Rim);
      break;
    case YarnPart::Coil:  // walls and mats
      wool(yarn.body, groove, {3, 9, 0.9f});
      if (yarn.cue != YarnCue::None) made.color3 = yarn.cueColor;
      // Doubles the two middle numbers and keeps the kind and the last: dots go from 4 and 2.2 to
      // 8 and 4.4.
      made.cue = cueOf(yarn.cue, false) * Vec4(1, 2, 2, 1);
      break;
    case YarnPart::Head:
      wool(yarn.body, groove, {0, 6.2f, 0.7f});
      break;
    case YarnPart::Lid:
      wool(Lerp(yarn.body, yarn.dark, 0.25f), groove, {0, 6.2f, 0.7f});
      break;
    case YarnPart::Pompom:
      wool(Lerp(yarn.body, kWhite, 0.42f), Lerp(yarn.body, yarn.dark, 0.15f), {0, 6, 0.9f});
      break;
    case YarnPart::Cheek:
      made = {.color = Lerp(yarn.body, kBlush, 0.6f), .specular = 0.02f, .rim = 0};
      break;
    case YarnPart::Brow:
      made = {.color = yarn.dark, .specular = 0};
      break;
    case YarnPart::Feet:
      made = {.color = yarn.dark, .specular = 0.12f, .gloss = 20, .rim = 0.12f};
      break;
    case YarnPart::HoleWall:
      made = {.kind = Material::Kind::HoleWall,
              .color = Lerp(yarn.dark, kNight, 0.05f),
              .color2 = Lerp(yarn.dark, kNight, 0.86f),
              .specular = 0,
              .rim = 0,
              .strands = {0.95f, 0, 0},
              .castsShadow = false,
              .doubleSided = true};
      // Returns before the sink is set below: the hole itself keeps the default.
      return made;
    case YarnPart::HoleDepth:  // as dark as the wall's lower end, though it faces the light
      made = {.color = Lerp(Color{0, 0, 0, 1}, Lerp(yarn.dark, kNight, 0.86f), 0.62f),
              .specular = 0,
              .rim = 0,
              .castsShadow = false};
      return made;
  }
  made.sink = 1;  // what slides into a hole goes dark
  return made;
}

using Place = std::pair<TovriType, YarnPart>;
auto& materials() {
  static std::map<Place, std::shared_ptr<Material>> all;
  return all;
}

std::optional<Place> placeOf(std::string_view name) {
  const std::size_t blank = name.find(' ');
  if (blank == name.npos) return std::nullopt;
  const auto type = ValueOf<TovriType>(name.substr(0, blank));
  const auto part = ValueOf<YarnPart>(name.substr(blank + 1));
  return type && part ? std::optional(Place(*type, *part)) : std::nullopt;
}

// Runs during static initialisation. A name that isn't a type, a blank and a part yields null.
const bool kIsEntered = EnterMaterialSource([](std::string_view name) {
  const auto place = placeOf(name);
  return place ? YarnMaterial(place->first, place->second) : nullptr;
});

}  // namespace

const YarnColor& YarnOf(TovriType type) {
  const auto& colors = GlobalSettings<YarnSettings>::Instance().colors;
  static const YarnColor kNone{{0.6f, 0.6f, 0.65f}, {0.35f, 0.35f, 0.4f}};
  const auto found = colors.find(type);
  return found == colors.end() ? kNone : found->second;
}

// One material for each pair, so a change made through the pointer shows on everything that shares
// it. Colours changed in the settings later don't reach one already made.
std::shared_ptr<Material> YarnMaterial(TovriType type, YarnPart part) {
  std::shared_ptr<Material>& material = materials()[{type, part}];
  if (!material) material = std::make_shared<Material>(makeMaterial(YarnOf(type), part));
  return material;
}

void Dye(GameObject& object, TovriType type) {
  for (MeshRenderer* one : object.AllInChildren<MeshRenderer>(Inactive::Include))
    for (const auto& [place, material] : materials())
      if (one->material == material) {
        // This may add an entry to the map being walked; std::map keeps its iterators valid then.
        // Leaving the loop at once keeps the new material from being matched again.
        one->material = YarnMaterial(type, place.second);
        break;
      }
}

}  // namespace Game
