#pragma once
#include <functional>

#include "ecs/System.h"

// A popup lives no longer than what it shows: an event's day, a season, a stage. Who opens it says when that is over:
//
//   CloseWhen(popup, [] { return QuestData::Get().IsSessionOver(QuestCategory::Daily); });
//
// Then it closes by itself, once it is the topmost one.
namespace Game {

struct EventPopupComp {
  std::function<bool()> isOver;
};

void CloseWhen(Vesko::Ecs::Entity popup, std::function<bool()> isOver);

// Ask before anything is joined or begun from a popup: its end may lie in this very frame. And while it is not known
// how late it is, what begins may be over at once.
bool MayBegin(Vesko::Ecs::Entity popup);

class EventPopupSystem : public Vesko::Ecs::SystemBase {
 public:
  void Update();
};

}  // namespace Game
