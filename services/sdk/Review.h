#pragma once
#include <functional>

#include "engine/Fields.h"
#include "services/sdk/Adapter.h"
#include "services/sdk/CallList.h"

namespace SDK {

enum class ReviewError { NoError, NotAvailable, Refused };
VES_ENUM(ReviewError, NoError, NotAvailable, Refused)

// The store's own question for a rating, without leaving the game. The store decides whether it is really shown.
class Review : public Adapter<Review> {
 public:
  static Review& Local();

  // One after the other: the second only after the first was answered without an error.
  virtual void RequestFlow(std::function<void(ReviewError)> onAnswer) = 0;
  virtual void LaunchFlow(std::function<void(ReviewError)> onAnswer) = 0;
};

class LocalReview final : public Review {
 public:
  void RequestFlow(std::function<void(ReviewError)> onAnswer) override;
  void LaunchFlow(std::function<void(ReviewError)> onAnswer) override;

  ReviewError requestError = ReviewError::NoError, launchError = ReviewError::NoError;  // what they will answer
  CallList calls;
};

}  // namespace SDK
