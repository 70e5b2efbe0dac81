#pragma once
#include "engine/Routine.h"
#include "engine/ui/ScrollView.h"

// Lists in which somebody has got further.
namespace Vesko::UI::LeaderboardUtils {

struct MoveStyle {
  float speed = 900;            // canvas units a second
  float visibilityPadding = 0;  // how far from the viewport's edges the row should stay
  float preScrollDuration = 0;  // seconds for bringing the row into view first
};

// Lets a row of the list glide to another place while the others make room, and keeps it in view. However it ends, the
// list's layout is in charge again.
Routine AnimateMoveEntry(Ref<ScrollView>, Ref<RectTransform> row, int startIdx, int endIdx, MoveStyle = {});

// Brings the row into view at once, in the middle if the list is long enough.
void ShowEntry(ScrollView&, const RectTransform& row);

float SmootherStep01(float t);

}  // namespace Vesko::UI::LeaderboardUtils
