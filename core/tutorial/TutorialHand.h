#pragma once
#include <string_view>

#include "ecs_bridge/GameObjectEntity.h"
#include "engine/Animator.h"
#include "engine/ui/RectTransform.h"

namespace Vesko::Tutorial {

struct TutorialHandComp {
  Ref<RectTransform> rectTransform;
  Ref<GameObject> fingerGO;  // what is shown and hidden
  Ref<Animator> animator;
};
VES_FIELDS(TutorialHandComp, rectTransform, fingerGO, animator)

// The hand that points at what to press: every one in the world does what these say.
namespace TutorialHand {
void Show(World&);
void Hide(World&);
void PlayClickAnimationLooped(World&);
void PlayFingerDownAnimation(World&);
void PlayFingerUpAnimation(World&);
void SetAnimatorSpeed(World&, float);
void MoveToScreenPos(World&, Vec2 screenPoint);
void MoveToRectWorldPos(World&, Vec3 point);  // as other rectangles give it
// Where on the hand's canvas a place of the scene is seen; for MoveToRectWorldPos. Zero without a hand.
Vec3 CalculateWorldToScreenPos(World&, Vec3 scenePoint);
void ChangeSortingOrder(World&, std::string_view sortingLayer, int sortingOrder);
void ResetSortingOrder(World&);
void SetScale(World&, Vec3);
void SetRotation(World&, float degrees);
}  // namespace TutorialHand

}  // namespace Vesko::Tutorial
