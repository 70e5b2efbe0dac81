/*
 * Plays the scenes of the WipeOut popup: the faces appearing, a won hop and a lost one.
 * NewSession, Win and Fail are coroutines that start tweens with staggered delays, wait for them
 * and then go on to the next part. They rely on the player's face being the last in
 * profileEntities, with the other players before it. Win and Fail send each face to an island or
 * into the water, let the island they came from sink, and close the popup after a touch.
 */
#include <fmt/format.h>

#include <algorithm>

#include "Game-Meta/WipeOut/WipeOutData.h"
#include "Game-Meta/WipeOut/WipeOutPopup.h"
#include "core/Coroutines.h"
#include "core/Sound.h"
#include "core/Words.h"
#include "core/input/FingerInput.h"
#include "core/tutorial/Highlight.h"
#include "core/tween/EntityTween.h"
#include "engine/Random.h"

namespace Game::WipeOutAnimations {

namespace {

constexpr float kJumpSeconds = 0.5f;

// Grows past full size, dips below it and settles, in 0.3 seconds after the delay.
void popUp(Entity profile, float delay) {
  Tween(profile)
      .SetScale(Vec3(0))
      .Wait(delay)
      .ScaleTo(0.1f, Vec3(1.2f))
      .ScaleTo(0.1f, Vec3(0.9f))
      .ScaleTo(0.1f, Vec3(1));
}

constexpr Vec3 kJumpHeight{0, 160, 0};  // more than the faces have

// As the profile's parent sees the place: the popup may still be growing.
Vec3 localPlaceFor(Entity profile, const Transform& place) {
  return GetTransform(profile).Parent()->InverseTransformPoint(place.Position());
}

void jumpTo(Entity profile, const Transform& place, float delay) {
  Tween(profile, Space::Local)
      .Wait(delay)
      .Callback([profile] { PlaySound(profile.world(), "island_jump"); })
      .JumpTo(kJumpSeconds, localPlaceFor(profile, place), kJumpHeight);
}

void fallTo(Entity profile, const Transform& place, float delay) {
  const auto splash = [profile] {
    World& world = profile.world();
    const Transform& fallen = GetTransform(profile);
    // The splash hangs on the face's parent, because the face itself is destroyed a moment later.
    Instantiate(world, *profile.GetComponent<ProfileCompWipeOut>().waterSplashEffect,
                {.parent = fallen.Parent(), .position = fallen.Position()});
    PlaySound(world, "water_splash");
    profile.Destroy();
  };
  const Quat turned =
      GetTransform(profile).LocalRotation() * AngleAxis(static_cast<float>(Random::Range(-35, 35)), kForward);
  // The turn runs beside the jump with the same delay and length, so both end together; the splash
  // waits only for the jump.
  Tween(profile, Space::Local)
      .Wait(delay)
      .JumpTo(kJumpSeconds, localPlaceFor(profile, place), kJumpHeight)
      .Callback(splash)
      .And(Space::Local)
      .Wait(delay)
      .RotateTo(kJumpSeconds, turned);
}

// When there are more players than faces, at most three of these fall.
int fallingFaces(const WipeOutPopupComp& popup, const Hop& hop) {
  // With 50 players before the hop, 30 after it and 10 faces, 20 fall but only 3 faces do. With a
  // face for each player the real number is used.
  const int falling = hop.before - hop.remaining;
  return std::ssize(popup.profileEntities) < hop.before ? std::min(falling, 3) : falling;
}

// The popup is taken by value, so the coroutine keeps its own copy while it waits. Faces that fell
// are destroyed by then, so each is asked whether it is alive before its tween is looked up.
Routine WaitUntilAllHaveLanded(const WipeOutPopupComp popup) {
  co_await WaitSeconds(1);
  co_await Until([&] {
    return std::ranges::none_of(popup.profileEntities, [](Entity one) { return one.IsAlive() && HasTween(one); });
  });
}

Routine Sink(const StepModelCompWipeOut island, World& world) {
  PlaySound(world, "island_sink");
  island.animator->Play("Base Layer.WipeOutStepSinking", 0, 0);
  island.animator->Advance(0.01f);
  co_await Until([&] { return island.animator->NormalizedTime() >= 0.99f; });
}

// The new text is put in when the old one is at its largest, half a second after the delay, and
// then shrinks back to normal size.
void change(const Ref<Text>& shown, std::string text, float delay) {
  if (!shown->Owner().ActiveInHierarchy()) return;  // of the other kind of session
  Tween(shown->transform())
      .Wait(delay)
      .ScaleTo(0.5f, Vec3(1.2f), Easing::SmoothStop2)
      .Callback([shown, text = std::move(text)] { shown->text = text; })
      .ScaleTo(0.5f, Vec3(1), Easing::SmoothStop2)
      .Run();
}

void sendToIsland(const WipeOutPopupComp& popup, int step, std::size_t face, std::size_t place, Vec2 delay) {
  popup.Island(step).signModel->SetActive(false);  // they will stand before it
  jumpTo(popup.profileEntities.at(face), *popup.Island(step).Places().at(place), Random::Range(delay.x, delay.y));
}

void sendToWater(const WipeOutPopupComp& popup, int step, std::size_t face, std::size_t place, Vec2 delay) {
  // The water places are used again when there are too few: with three of them, the fourth face
  // goes to the first.
  const std::vector<Transform*>& water = popup.Island(step).dropToWaterPositions->transform.Children();
  fallTo(popup.profileEntities.at(face), *water.at(place % water.size()), Random::Range(delay.x, delay.y));
}

// The prizes grow before the player's eyes.
Routine MultiplyPrizes(const WipeOutPopupComp popup) {
  const WipeOutSettings& settings = WipeOutSettings::Get();
  const auto forPrizes = [&](const auto& show) {
    for (int step = 1; step <= WipeOutSession::MaxStepCount; ++step)
      if (const int prize = settings.prizeArray.at(static_cast<std::size_t>(step) - 1); prize > 0)
        show(popup.Island(step), prize);
  };
  forPrizes([](const StepModelCompWipeOut& island, int prize) {
    island.stepPrizeText->text = std::to_string(prize);
    island.prizeSignAnimator->Play("Base Layer.WipeOutPrizeSignx2", 0, 0);
  });
  bool allHaveGrown = false;
  while (!allHaveGrown) {
    co_await Frame();
    // Assumed anew each frame until a sign proves otherwise. Each sign gets its multiplied number
    // when its own animation is nearly over, and the loop ends once none is left.
    allHaveGrown = true;
    forPrizes([&](const StepModelCompWipeOut& island, int prize) {
      if (island.prizeSignAnimator->NormalizedTime() > 0.99f)
        island.stepPrizeText->text = std::to_string(prize * settings.coinMultiplier);
      else
        allHaveGrown = false;
    });
  }
}

Routine EndWithTouch(Entity entity, const WipeOutPopupComp popup) {
  popup.tapToContinueText->SetActive(true);
  co_await UntilTouched();
  entity.Destroy();
}

}  // namespace

Routine NewSession(Entity entity) {
  const WipeOutPopupComp popup = entity.GetComponent<WipeOutPopupComp>();
  // Hidden at once, because popUp sets the scale to zero only when it is called, and the prizes
  // may be shown before that.
  for (const Entity profile : popup.profileEntities) GetTransform(profile).SetLocalScale(Vec3(0));
  if (WipeOutData::Get().activeSession->wipeOutVersion == WipeOutVersion::ExtraCoins) co_await MultiplyPrizes(popup);

  popUp(popup.profileEntities.back(), 0);
  co_await WaitSeconds(0.25f);
  const std::size_t count = popup.profileEntities.size();
  // The faces follow from the back: with four, the delays are 0.4, 0.3 and 0.2 seconds, so the one
  // next to the player comes first.
  for (std::size_t i = 0; i + 1 < count; ++i) popUp(popup.profileEntities[i], static_cast<float>(count - i) * 0.1f);
  co_await WaitSeconds(static_cast<float>(count) * 0.1f);
}

Routine Win(Entity entity, Hop hop, int share) {
  const WipeOutPopupComp popup = entity.GetComponent<WipeOutPopupComp>();
  World& world = entity.world();
  const std::size_t player = popup.profileEntities.size() - 1;
  // The player jumps first and takes the last place; the others fill the places from the front.
  sendToIsland(popup, hop.to, player, popup.Island(hop.to).Places().size() - 1, {1, 1});
  // With 10 faces of which 3 fall, player is 9 and staying is 6: faces 0 to 5 follow to the
  // island, and 6 to 8 fall into water places 0 to 2.
  const std::size_t staying = player - static_cast<std::size_t>(fallingFaces(popup, hop));
  for (std::size_t i = 0; i < staying; ++i) sendToIsland(popup, hop.to, i, i, {1.5f, 2});
  for (std::size_t i = staying; i < player; ++i) sendToWater(popup, hop.from, i, i - staying, {2.5f, 2.8f});
  for (const Ref<Text>& text : popup.competingPlayersTexts)
    change(text, fmt::format("{0} / {1}", hop.remaining, WipeOutSettings::Get().competingPlayerCount), 1);
  for (const Ref<Text>& text : popup.currentStepTexts)
    change(text, fmt::format("{0}/{1}", hop.to, WipeOutSession::MaxStepCount), 2);

  co_await WaitUntilAllHaveLanded(popup);
  // The start, step 0, doesn't sink.
  if (hop.from > 0) co_await Sink(popup.Island(hop.from), world);
  if (share == 0) {
    co_await EndWithTouch(entity, popup);
    co_return;
  }
  co_await WaitSeconds(1);
  const bool isLast = hop.to == WipeOutSession::MaxStepCount;
  const Entity prize =
      Instantiate(world, isLast ? *popup.lastCheckpointReachedPopupPrefab : *popup.checkpointReachedPopup);
  const auto& texts = prize.GetComponent<CheckpointReachedPopupCompWipeOut>();
  texts.earningPrizeText->text = fmt::format("<coin> {0}", share);
  // The player is among the remaining, so with 5 left the text speaks of 4 others.
  texts.sharingText->text = WithNumber(texts.sharingText->text, hop.remaining - 1);
  co_await UntilTouched();
  prize.Destroy();
  entity.Destroy();
}

Routine Fail(Entity entity, Hop hop) {
  const WipeOutPopupComp popup = entity.GetComponent<WipeOutPopupComp>();
  const std::size_t player = popup.profileEntities.size() - 1;
  sendToWater(popup, hop.from, player, 0, {2, 2.3f});
  // The hop must count the player among the fallen: the number is unsigned, and taking one from
  // zero would wrap around. With 10 faces of which 3 fall, faces 0 and 1 go down with the player,
  // and 2 to 8 jump on.
  const std::size_t falling = static_cast<std::size_t>(fallingFaces(popup, hop)) - 1;  // besides the player
  for (std::size_t i = 0; i < falling; ++i) sendToWater(popup, hop.from, i, i, {2, 2.3f});
  // Those who go on jump about a second before the others fall.
  for (std::size_t i = falling; i < player; ++i) sendToIsland(popup, hop.to, i, i, {1, 1.2f});

  co_await WaitUntilAllHaveLanded(popup);
  if (hop.from > 0) co_await Sink(popup.Island(hop.from), entity.world());
  co_await EndWithTouch(entity, popup);
}

}  // namespace Game::WipeOutAnimations
