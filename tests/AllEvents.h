#pragma once
#include "Game-Meta/AdventurersGift/AdventurersGift.h"
#include "Game-Meta/AppleHunt/AppleHuntData.h"
#include "Game-Meta/WinFrenzy/WinFrenzyData.h"
#include "Game-Meta/WipeOut/WipeOutData.h"
#include "app/ProgressData.h"
#include "tests/MenuRun.h"

namespace Game {

// A player in the middle of all events in which losing a level costs something, with two levels won in a row.
inline void JoinAllEvents() {
  OpenAlone<AppleHuntSettings>();
  OpenAlone<WinFrenzySettings>();
  OpenAlone<WipeOutSettings>();
  Vesko::GlobalSettings<AdventurersGiftSettings>::Instance().unlockLevel = 1;

  ProgressData::Get().winStreakCount = 2;
  AppleHuntData& hunt = AppleHuntData::Get();
  hunt.StartNewSession();
  hunt.sessionData.streakIdx = 2;
  AdventurersGiftData::Get().currentAdventurersGiftStepIndex = 2;
  WinFrenzyData& frenzy = WinFrenzyData::Get();
  frenzy.GetActiveTokenCost();
  frenzy.state = WinFrenzyData::WinFrenzyState::Active;
  frenzy.winCountAfterActive = 2;
  WipeOutData& pond = WipeOutData::Get();
  pond.StartNewSession(WipeOutVersion::Default);
  pond.activeSession->currentStep = 2;
  hunt.tutorialShown = AdventurersGiftData::Get().tutorialShown = frenzy.tutorialShown = pond.tutorialShown = true;
}

}  // namespace Game
