#pragma once

namespace Game {

// What reports of a level say about the events that the player is in.
struct EventsInReports {
  int adventurersGiftStep = 0;
  bool isWipeOutActive = false;
  int wipeOutStep = 0;

  static EventsInReports Now();
};

}  // namespace Game
