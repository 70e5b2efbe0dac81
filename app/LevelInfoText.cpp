/*
 * Builds a one-line summary of a level as rich text with color tags. The two colorOf overloads
 * choose a tag color for the difficulty and for each mechanic. GetExtractedLevelDataInfoText puts
 * these together with the time and the tutorial mark, then appends what the list entry overrides.
 */
#include <array>

#include "app/LevelList.h"

using namespace Vesko;

namespace Game {

namespace {

std::string_view colorOf(LevelDifficulty difficulty) {
  switch (difficulty) {
    case LevelDifficulty::None:
      return "white";
    case LevelDifficulty::Easy:
      return "green";
    case LevelDifficulty::Medium:
      return "orange";
    case LevelDifficulty::Hard:
      return "#ff0000";
    case LevelDifficulty::VeryHard:
      return "#ff0084";
  }
  // The switch has no default, so a compiler can warn about an enumerator without a case. Only a
  // value outside the listed ones gets here.
  throw std::invalid_argument("no such difficulty");
}

// The remainder keeps the index inside the table whatever the enum value: 27 takes the last color,
// 28 starts again at the first. So a color need not be unique to one mechanic.
std::string_view colorOf(MechanicType mechanic) {
  static constexpr std::array<std::string_view, 28> kColors{
      "#ffcc99", "#99ccff", "#ffccff", "#ffff99", "#ff99cc", "#ff9999", "#ccccff", "#ffb3b3", "#ffb3ff", "#ffdb99",
      "#ffd1dc", "#c1e1ff", "#ffb366", "#ff6666", "#ffcc66", "#ffcce0", "#cc99ff", "#ffcc66", "#ff9966", "#ff99ff",
      "#99ffcc", "#ccff99", "#ffcc33", "#ff6699", "#66ccff", "#ffb380", "#d1cfff", "#ff80b3"};
  return kColors[static_cast<std::size_t>(mechanic) % kColors.size()];
}

}  // namespace

std::string LevelSample::GetExtractedLevelDataInfoText() const {
  // These are the values from the level's file. The overrides are shown separately below, so both
  // can be compared.
  const auto& [levelTime, difficulty] = extractedData.levelSettings;
  std::string mechanics;
  for (const MechanicType mechanic : extractedData.mechanics)
    mechanics +=
        fmt::format("{}<color={}>{}</color>", mechanics.empty() ? "" : ",", colorOf(mechanic), NameOf(mechanic));
  std::string text = fmt::format("[{0}]<color={1}>{2}</color>{3}-{4}", levelTime, colorOf(difficulty),
                                 NameOf(difficulty), extractedData.hasTutorial ? "-<color=yellow>TUTORIAL</color>" : "",
                                 mechanics.empty() ? "None" : mechanics);
  if (levelSettingsOverride.difficulty != LevelDifficulty::None)
    text += fmt::format("Override Difficulty: {0}", NameOf(levelSettingsOverride.difficulty));
  if (levelSettingsOverride.levelTime > 0) text += fmt::format("Override Time: {0}", levelSettingsOverride.levelTime);
  return text;
}

}  // namespace Game
