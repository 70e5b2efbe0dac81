/*
 * Keeps one heart rush race and moves it along by the clock. A race goes from Idle to InProgress
 * when it is started, to Finished when its timer is done, perhaps to FinishedWaitingForNext once
 * the player has seen or claimed the result, and back to Idle on a later day. Rivals are not
 * simulated: Update works out from the time passed how many wins each has made. The racers are
 * sorted after that, and a player's place is his position in the list.
 */
#include "Game-Meta/HeartRush/HeartRushData.h"

#include <algorithm>
#include <cmath>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Events/Rivals.h"
#include "app/profile/ProfileAvatar.h"
#include "engine/ProcessState.h"
#include "engine/Random.h"

using namespace Vesko;

namespace Game {

using enum HeartRushEventState;

namespace {

// Null as long as no race has set up the racers. The pointer leads into the list, so it must not
// be kept over a sort or a new start.
int* playersPoints() {
  HeartRushRacer* player = HeartRushData::Get().GetPlayerRacer();
  return player ? &player->winPoint : nullptr;
}

// The nearest day with that name, backwards or forwards, at midnight; it may be the same.
DateTime searchForWeekDay(DayOfWeek weekday, DateTime date, int direction) {
  while (date.WeekDay() != weekday) date = date.AddDays(direction);
  return date.Date();
}

struct Window {
  DateTime start, end;
};
// The end is looked for first, from now on, and the start backwards from that end. With Friday
// 10:00 to Sunday 20:00, a Saturday gives the window around it. On Sunday at 21:00 it gives the
// one that has just closed, so now lies outside.
Window windowAround(DateTime now) {
  const HeartRushSettings& settings = HeartRushSettings::Get();
  const HeartRushDayTime &from = settings.heartRushEventStartDayTime, &to = settings.heartRushEventEndDayTime;
  const DateTime end = searchForWeekDay(to.dayOfWeek, now, 1) + to.duration.Span();
  return {searchForWeekDay(from.dayOfWeek, end, -1) + from.duration.Span(), end};
}

}  // namespace

CURRENCY(HeartRushWinPoint, playersPoints())

TimeSpan HeartRushDuration::Span() const {
  // The parts are simply added up: 90 minutes are the same as 1 hour and 30 minutes.
  return {days * TimeSpan::kDay + hours * TimeSpan::kHour + minutes * TimeSpan::kMinute + seconds * TimeSpan::kSecond};
}

const HeartRushSettings& HeartRushSettings::Get() {
  return GlobalSettings<HeartRushSettings>::Instance();
}

bool HeartRushUtils::InEventPeriod(DateTime now) {
  const auto [start, end] = windowAround(now);
  // Both ends belong to the period.
  return start <= now && now <= end;
}

TimeSpan HeartRushUtils::GetRacerWinTime() {
  const HeartRushSettings& settings = HeartRushSettings::Get();
  const double easy = settings.easyRacerProfile.Span().TotalSeconds();
  const double hard = settings.hardRacerProfile.Span().TotalSeconds();
  // With 600 seconds for easy, 200 for hard, and 0.5 for both difficulty and multiplier, the
  // middle is 400 and the gap 100, so a win takes 300 to 500 seconds. At difficulty 1 the middle
  // is 200, and the limits cut the range to 200 to 300.
  const double middle = std::nearbyint(easy + (hard - easy) * Clamp01(settings.difficulty));
  const double gap = std::trunc(settings.maxRacerWinTimeGapMultiplier * std::abs(easy - hard) / 2);
  const auto [shortest, longest] = std::minmax(easy, hard);
  return TimeSpan::FromSeconds(Random::Range(static_cast<int>(std::max(shortest, middle - gap)),
                                             static_cast<int>(std::min(longest, middle + gap))));
}

std::string HeartRushUtils::TimeSpanText(TimeSpan time) {
  if (time.Days() >= 1) return fmt::format("{0}d {1}h", time.Days(), time.Hours());
  return fmt::format("{0:02}:{1:02}:{2:02}", time.Hours(), time.Minutes(), time.Seconds());
}

HeartRushData& HeartRushData::Get() {
  static ProcessState<HeartRushData> data;
  return *data;
}

EventVisibility HeartRushData::GetAvailableState() const {
  const HeartRushSettings& settings = HeartRushSettings::Get();
  const DateTime now = TimeProvider::Now();
  // A race begun now must end before midnight. If it lasts an hour, none is offered from 23:00 on.
  const bool endsToday = (now + settings.heartRushEventDuration.Span()).Date() == now.Date();
  const bool mayBeSeen = HeartRushUtils::InEventPeriod(now) && endsToday && eventState != FinishedWaitingForNext;
  return VisibilityAt(settings.enabled && mayBeSeen, settings.showAfterReachedLevel, settings.unlockedReachLevel);
}

TimeSpan HeartRushData::GetEventRemainingTime() const {
  if (eventState == InProgress) return eventTimer.GetTimeLeftOfFirst();
  if (eventState != Idle) return {};
  const DateTime now = TimeProvider::Now();
  // Before a race this is the time left to start one, not the length of the race.
  return windowAround(now).end - now;
}

void HeartRushData::StartHeartRush() {
  const HeartRushSettings& settings = HeartRushSettings::Get();
  giftClaimed = false;
  eventState = InProgress;
  eventStartTicks = TimeProvider::Now().ticks;
  eventTimer.Start(settings.heartRushEventDuration.Span());
  // The player is the first entry and counts as a participant: with five there are four rivals.
  // Racers of an earlier race are dropped.
  racers = {{.isPlayer = true}};
  std::vector<int> takenNames;
  while (std::ssize(racers) < settings.participantCount) {
    HeartRushRacer& rival = racers.emplace_back();
    rival.nameIdx = BotUsernameContainer::Instance().GetRandomUsernameIndex(takenNames);
    takenNames.push_back(rival.nameIdx);
    rival.iconIdx = ProfileAvatar::GetRandomOtherPlayerAvatarIndex();
    rival.timer.Start(HeartRushUtils::GetRacerWinTime());
    rival.lastCompleteTicks = eventStartTicks;
  }
}

void HeartRushData::Update() {
  const DateTime now = TimeProvider::Now();
  if (eventStartTicks > now.ticks) {  // the clock has gone back: all that runs begins now
    eventStartTicks = now.ticks;
    eventTimer.Restart();
    for (HeartRushRacer& rival : racers) {
      rival.timer.Restart();
      rival.lastCompleteTicks = now.ticks;
    }
  }
  if (eventState == Finished || eventState == FinishedWaitingForNext) {
    // The day of the start decides, so a second race cannot begin on the same date.
    if (now.Date() > DateTime{eventStartTicks}.Date()) eventState = Idle;
    return;
  }
  if (eventState == Idle) return;
  // No return here: the rivals still get the wins that fall before the end, even if the game was
  // away when the time ran out.
  if (eventTimer.IsDone()) eventState = Finished;
  const std::int64_t end = eventStartTicks + eventTimer.durationTicks;
  for (HeartRushRacer& rival : racers) {
    if (rival.isPlayer || rival.lastCompleteTicks >= end) continue;
    // The wins that still fit in before the end, at the rival's present pace. If his last one was
    // 10 minutes before it and he needs 4 minutes, he gets 2 at most, however long the game was
    // away. The lower limit of 1 keeps an empty timer from dividing by zero.
    const std::int64_t untilEnd =
        (end - rival.lastCompleteTicks) / std::max<std::int64_t>(1, rival.timer.durationTicks);
    const auto wins = std::min<std::int64_t>(rival.timer.GetTimePassed().numberOfTimesCompleted, untilEnd);
    if (wins <= 0) continue;
    rival.winPoint += static_cast<int>(wins);
    rival.timer.Start(HeartRushUtils::GetRacerWinTime());
    rival.lastCompleteTicks = now.ticks;
  }
  SortRacers();
}

// Of those who have as many points the player is ahead.
void HeartRushData::SortRacers() {
  // Rivals with equal points keep their order, so they do not change places from one update to the
  // next.
  std::ranges::stable_sort(racers, [](const HeartRushRacer& a, const HeartRushRacer& b) {
    return a.winPoint != b.winPoint ? a.winPoint > b.winPoint : a.isPlayer && !b.isPlayer;
  });
}

int HeartRushData::PlayerStanding() const {
  const auto player = std::ranges::find(racers, true, &HeartRushRacer::isPlayer);
  // Gives -1 when there is no player in the list, which is never taken for the first place.
  return player == racers.end() ? -1 : static_cast<int>(player - racers.begin()) + 1;
}

HeartRushRacer* HeartRushData::GetPlayerRacer() {
  const auto player = std::ranges::find(racers, true, &HeartRushRacer::isPlayer);
  return player == racers.end() ? nullptr : &*player;
}

}  // namespace Game
