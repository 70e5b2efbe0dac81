#pragma once
#include <vector>

#include "Game/Scripts/Tool/Tool.h"

namespace Game {

// Says what to tap, while a tool waits for it.
struct ToolDescriptionComp {
  Ref<UI::ButtonMono> toolDescriptionCloseButtonMono;
  Ref<GameObject> goldenToolDescriptionGo;  // a use counts twice
  Ref<GameObject> whatToTap, nothingToTap;  // texts: the second while there is no target
};
VES_FIELDS(ToolDescriptionComp, toolDescriptionCloseButtonMono, goldenToolDescriptionGo, whatToTap, nothingToTap)

// On the button of a tool that waits for a tap on the board.
struct AimedToolComp {
  struct Marker {
    Entity target, entity;
  };

  Ref<GameObject> descriptionEntityPrefab;
  Ref<GameObject> markerEntityPrefab;  // on everything that can be tapped
  std::vector<Marker> markers;
  Entity descriptionEntity;

  void ClearMarkers();
};
VES_FIELDS(AimedToolComp, descriptionEntityPrefab, markerEntityPrefab)

// On that button while the tool waits.
struct ToolOnUseComp {
  int useCount = 1;  // taps that are left
  ToolUseType useType = ToolUseType::NormalUse;
  bool isUsed = false;  // from the first tap on it can't be called off
  bool isPaid = false;  // because the level ended before the last one
};

// What hammer and picker share: a panel says what to do, markers show where, and a tap on a target is a use.
class AimedToolSystem : public Ecs::SystemBase {
 public:
  virtual std::vector<Entity> FindTargets() = 0;  // as things stand now; the same board gives the same order

 protected:
  void UpdateTool(Entity button);  // once a frame

  virtual void PlaceMarker(Transform& marker, Entity target) = 0;   // each frame
  virtual Entity FindTapped(const AimedToolComp&, Vec3 point) = 0;  // it need not be a target
  virtual void UseOn(Entity target, Entity marker) = 0;             // what becomes of the marker, too

 private:
  void arm(Entity button);
  void aim(Entity button);
  void mark(AimedToolComp&);
  bool useAt(Vec3 point, AimedToolComp&);
  void putDown(Entity button);
};

}  // namespace Game
