/*
 * Reaches the count and the lesson flag of each tool through one table of member pointers, so that
 * no method needs a case per type. A type outside the table reads as 0 or false, and writing to it
 * changes nothing. The same table tells the settings check which tools must be there.
 */
#include "Game/Scripts/Tool/ToolData.h"

#include <algorithm>

#include "engine/Log.h"
#include "services/Settings.h"

using namespace Vesko;

namespace Game {

namespace {

struct Place {
  ToolType type;
  int ToolData::* count;
  bool ToolData::* tutorialShown;
};
constexpr Place kPlaces[] = {
    {ToolType::Hammer, &ToolData::hammerToolCount, &ToolData::hammerTutorialShown},
    {ToolType::FreezeTime, &ToolData::freezeTimeToolCount, &ToolData::freezeTimeTutorialShown},
    {ToolType::Picker, &ToolData::pickerToolCount, &ToolData::pickerTutorialShown},
};

// ranges::find on an array gives a pointer; its end becomes nullptr, which each caller tests.
const Place* placeOf(ToolType type) {
  const auto* found = std::ranges::find(kPlaces, type, &Place::type);
  return found == std::end(kPlaces) ? nullptr : found;
}

}  // namespace

int ToolData::GetToolCount(ToolType type) const {
  const Place* place = placeOf(type);
  return place ? this->*place->count : 0;
}

void ToolData::IncreaseToolCount(ToolType type, int amount) {
  Log::Info("[ToolData] {0} tool increased by {1}", NameOf(type), amount);
  if (const Place* place = placeOf(type)) this->*place->count += amount;
}

void ToolData::DecreaseToolCount(ToolType type, int amount) {
  Log::Info("{0} tool used", NameOf(type));
  // Taking 5 from 3 gives -2, which max lifts to 0.
  if (const Place* place = placeOf(type)) this->*place->count = std::max(this->*place->count - amount, 0);
}

bool ToolData::IsTutorialShown(ToolType type) const {
  const Place* place = placeOf(type);
  return place && this->*place->tutorialShown;
}

void ToolData::SetTutorialShown(ToolType type) {
  if (const Place* place = placeOf(type)) this->*place->tutorialShown = true;
}

const ToolSettings& ToolSettings::Get() {
  return GlobalSettings<ToolSettings>::Instance();
}

void ToolSettings::Check() const {
  RefuseNegativeNumbers(*this);
  // GetToolSettingsData uses at(), which throws for a type that is missing.
  for (const Place& place : kPlaces) Refuse(!toolSettingsData.contains(place.type), "a tool is missing");
}

}  // namespace Game
