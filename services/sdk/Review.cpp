/*
 * Plays the two steps of asking for a rating, each of which notes its call and answers later with
 * a preset error.
 */
#include "services/sdk/Review.h"

#include "engine/FrameLoop.h"
#include "engine/ProcessState.h"
#include "services/sdk/OutsidePage.h"

namespace SDK {

Review& Review::Local() {
  static Vesko::ProcessState<LocalReview> local;
  return *local;
}

void LocalReview::RequestFlow(std::function<void(ReviewError)> onAnswer) {
  calls.Add("request");
  // The error is copied now, so changing requestError later does not alter an answer under way.
  Vesko::Post([onAnswer = std::move(onAnswer), error = requestError] { onAnswer(error); });
}

void LocalReview::LaunchFlow(std::function<void(ReviewError)> onAnswer) {
  calls.Add("launch");
  // Only the first button answers; any other closes the page and onAnswer is not called.
  OutsidePage::Open("ReviewPage", {[onAnswer = std::move(onAnswer), error = launchError] { onAnswer(error); }});
}

}  // namespace SDK
