#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "Game-Meta/Events/Event.h"
#include "Game-Meta/Gifts/Gift.h"

// An hour of winning levels against others, once a week, with unlimited lives. Nothing in the game starts it yet: no
// table of the main menu names HeartRushSystem, and its record is not part of the player's document.
namespace Game {

struct HeartRushDuration {
  int days = 0, hours = 0, minutes = 0, seconds = 0;
  Vesko::TimeSpan Span() const;
};
VES_FIELDS(HeartRushDuration, days, hours, minutes, seconds)

struct HeartRushDayTime {
  Vesko::DayOfWeek dayOfWeek = Vesko::DayOfWeek::Sunday;
  HeartRushDuration duration;  // after midnight of that day
};
VES_FIELDS(HeartRushDayTime, dayOfWeek, duration)

struct HeartRushSettings {
  bool enabled = true;
  int unlockedReachLevel = 0, showAfterReachedLevel = 0;
  int participantCount = 0;  // with the player
  HeartRushDuration heartRushEventDuration;
  HeartRushDayTime heartRushEventStartDayTime, heartRushEventEndDayTime;  // when a race may be started
  HeartRushDuration easyRacerProfile, hardRacerProfile;                   // a rival's time for a win
  float maxRacerWinTimeGapMultiplier = 0.5f;  // how far it may be from the middle of both, in halves of their distance
  float difficulty = 0.5f;                    // 0 is easy
  GiftGroup heartRushReward;                  // for the first

  static const HeartRushSettings& Get();
};
VES_FIELDS(HeartRushSettings, enabled, unlockedReachLevel, showAfterReachedLevel, participantCount,
           heartRushEventDuration, heartRushEventStartDayTime, heartRushEventEndDayTime, easyRacerProfile,
           hardRacerProfile, maxRacerWinTimeGapMultiplier, difficulty, heartRushReward)

enum class HeartRushEventState { Idle, InProgress, Finished, FinishedWaitingForNext };

struct HeartRushRacer {
  int winPoint = 0;
  int nameIdx = 0, iconIdx = 0;  // of a rival
  bool isPlayer = false;
  Vesko::DateTimeTimer timer;  // until a rival's next win
  std::int64_t lastCompleteTicks = 0;
};

struct HeartRushData {
  HeartRushEventState eventState = HeartRushEventState::Idle;
  bool tutorialShown = false;
  std::int64_t eventStartTicks = 0;
  Vesko::DateTimeTimer eventTimer;
  std::vector<HeartRushRacer> racers;  // the first is ahead
  bool giftClaimed = false;

  static HeartRushData& Get();
  EventVisibility GetAvailableState() const;
  Vesko::TimeSpan GetEventRemainingTime() const;

  void StartHeartRush();
  void Update();
  void SortRacers();
  int PlayerStanding() const;  // from 1
  HeartRushRacer* GetPlayerRacer();
};

namespace HeartRushUtils {
bool InEventPeriod(Vesko::DateTime now);
Vesko::TimeSpan GetRacerWinTime();
std::string TimeSpanText(Vesko::TimeSpan);
}  // namespace HeartRushUtils

}  // namespace Game
