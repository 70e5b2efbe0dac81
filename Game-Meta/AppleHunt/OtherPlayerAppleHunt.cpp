#include <algorithm>

#include "Game-Meta/AppleHunt/AppleHuntData.h"
#include "engine/Random.h"

using namespace Vesko;

namespace Game {

using enum OtherPlayerStateAppleHunt;

void OtherPlayerAppleHunt::Simulate(DateTime now, const BotSettingsAppleHunt& settings) {
  lastUpdateTimeTick = std::min(lastUpdateTimeTick, now.ticks);  // the clock may have gone back
  while (now.ticks > lastUpdateTimeTick) {
    switch (state) {
      case NotStarted:
        if (!rest(firstSessionTimerTick, now, settings)) return;
        break;
      case Idle:
        if (!rest(betweenSessionTimerTick, now, settings)) return;
        break;
      case Playing:
        // A level that was begun in time is played to its end.
        play(std::min(now.ticks - lastUpdateTimeTick, playTimeTimerTick >= 1 ? playTimeTimerTick : levelTimerTick),
             settings);
        break;
      case Finished:
      default:  // a damaged document may have any number
        return;
    }
  }
}

// True when he sits down to play.
bool OtherPlayerAppleHunt::rest(std::int64_t& timer, DateTime now, const BotSettingsAppleHunt& settings) {
  const std::int64_t step = std::clamp<std::int64_t>(timer, 0, now.ticks - lastUpdateTimeTick);
  lastUpdateTimeTick += step;
  timer -= step;
  if (timer > 0) return false;
  timer = -1;
  state = Playing;
  ++currentSessionCount;
  playTimeTimerTick = TimeSpan::FromMinutes(settings.playTimeRangeEachSessionMin.Random()).ticks;
  return true;
}

void OtherPlayerAppleHunt::play(std::int64_t budget, const BotSettingsAppleHunt& settings) {
  while (budget >= 1) {
    // A second at the least: with none he would win for ever in one frame.
    if (levelTimerTick <= 0)
      levelTimerTick = TimeSpan::FromSeconds(std::max(settings.levelDurationRangeSeconds.Random(), 1.0f)).ticks;
    const std::int64_t step = std::min(budget, levelTimerTick);
    playTimeTimerTick -= step;
    levelTimerTick -= step;
    budget -= step;
    lastUpdateTimeTick += step;
    if (levelTimerTick <= 0) endLevel(settings);
  }
  if (playTimeTimerTick > 0 || levelTimerTick > 0) return;
  playTimeTimerTick = levelTimerTick = -1;
  state = currentSessionCount < totalSessionCount ? Idle : Finished;
  if (state == Idle)
    betweenSessionTimerTick = TimeSpan::FromMinutes(settings.timeRangeBetweenSessionsMin.Random()).ticks;
}

void OtherPlayerAppleHunt::endLevel(const BotSettingsAppleHunt& settings) {
  levelTimerTick = -1;
  if (Random::Value() > settings.WinProbability(streakIdx) / 100) {
    streakIdx = 0;
    return;
  }
  const AppleHuntSettings& hunt = AppleHuntSettings::Get();
  collectedApple += hunt.Multiplier(streakIdx);
  streakIdx = std::min(streakIdx + 1, hunt.LastStreakIdx());
}

}  // namespace Game
