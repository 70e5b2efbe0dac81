#include "app/PlayerData.h"

#include <algorithm>
#include <optional>

#include "app/PlayerStorage.h"
#include "engine/GameObject.h"
#include "services/Clock.h"

using namespace Vesko;

namespace Game {

namespace {

std::optional<PlayerData> live;
bool isDirty = false;

// Writes the document after all updates of a frame, at most once.
class PlayerDataSaveOnceMono : public BehaviourOf<PlayerDataSaveOnceMono> {
 public:
  static constexpr int kLateUpdateOrder = 2;  // after the drivers of the scenes
  void LateUpdate() override {
    if (isDirty) isDirty = !PlayerStorage::Save(*live);
  }
};
VES_FIELDS(PlayerDataSaveOnceMono)

}  // namespace

PlayerData& PlayerData::Get() {
  if (live) return *live;
  GameObject& saver = GameObject::Create("PlayerDataSaveOnceMonoGO");
  saver.KeepAcrossScenes();
  saver.Add<PlayerDataSaveOnceMono>();
  live.emplace();  // before it is filled: what follows asks for its records
  PlayerStorage::Load(*live);
  isDirty = true;
  return *live;
}

bool PlayerData::IsLoaded() {
  return live.has_value();
}

std::byte* LiveDocument() {
  return reinterpret_cast<std::byte*>(&PlayerData::Get());
}

std::size_t PlaceInDocument(const Type& type) {
  return std::ranges::find(TypeOf<PlayerData>().Fields(), &type, &Field::type)->offset;
}

void MarkDocument() {
  isDirty = true;
}

int InstallInformation::GetDaysSinceInstall() const {
  return (TimeProvider::Now() - GetInstallDate()).Days();
}

}  // namespace Game
