#include <gtest/gtest.h>

#include "Game-Meta/Economy/HeartData.h"
#include "Game/Scripts/LevelEnd/LevelEndDetectionSystem.h"
#include "app/CustomSceneManager.h"
#include "app/ProgressData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/ui/Popups.h"
#include "engine/Random.h"
#include "engine/ui/Events.h"
#include "tests/LevelRun.h"
#include "tests/MenuRun.h"

using namespace Vesko;

namespace Game {
namespace {

constexpr auto kOneSnake = R"({ "name": "One snake", "time": 20, "difficulty": "Easy",
  "board": ["..R", "...", "..."], "legend": { "R": {"hole": "Red"} },
  "snakes": [ {"id": "a", "type": "Red", "body": "1,0 L"} ] })";

// Comes now and then for a year, wins and loses, and presses whatever can be pressed until the menu is quiet.
class Player {
 public:
  void PlayLevel() {
    HeartData::Get().currentAmount = 5;
    LevelRun run(kOneSnake);
    const float luck = random.Value();
    if (luck < 0.8f) return run.Drag("a.head 2,2");
    run.Drag("a.head 1,1");
    if (luck < 0.9f) return;  // he closes the game
    LevelEndDetectionSystem::ForceFail(run.GetWorld());
    run.Frames(90);
    for (int page = 0; page < 6 && FindObject("giveUpButton"); ++page) {
      run.Click("giveUpButton");
      run.Frames(20);
    }
  }

  void VisitMenu(DateTime now) {
    constexpr int kPatience = 6000, kQuiet = 60;  // frames
    MenuRun menu(now);
    int quiet = 0, frame = 0;
    for (; frame < kPatience && quiet < kQuiet; ++frame) {
      if (CustomSceneManager::IsSceneLoading()) return;
      const bool isBusy =
          UI::PopupStack::Count(menu.GetWorld()) > 0 || menu.Systems().Get<MainMenuScheduleSystem>().HasRunningTask();
      quiet = isBusy ? 0 : quiet + 1;
      if (isBusy && frame % 20 == 0) press();
      menu.Frames(1);
    }
    const Entity top = UI::PopupStack::Topmost(menu.GetWorld());
    EXPECT_LT(frame, kPatience) << "never quiet at level " << ProgressData::Get().lastUnlockedLevel << ": "
                                << (top.IsAlive() ? GetGameObject(top).name : "no popup") << ", last pressed "
                                << lastPressed;
  }

  RandomGenerator random{3};

 private:
  static Vec2 middleOf(const Button& button) {
    const auto corners = RectOf(button.Owner()).WorldCorners();
    return button.Owner().GetInParents<Canvas>()->RootCanvas().WorldToScreen((corners[0] + corners[2]) * 0.5f);
  }

  // Of all that a finger would meet; mostly what closes the popup. Without any button, the middle of the screen.
  void press() {
    constexpr std::string_view kNever[] = {"PlayButton", "Silence"};  // leaves the menu; an ad that never answers
    constexpr std::string_view kOften[] = {"CloseButton", "Confirm"};
    const auto isOneOf = [](const auto& names, const Button& button) {
      return std::ranges::find(names, button.Owner().name) != std::end(names);
    };
    std::vector<Button*> all;
    for (Behaviour* one : FindBehaviours(BehaviourTypeOf<Button>())) {
      auto& button = static_cast<Button&>(*one);
      const GameObject* hit = button.IsInteractable() ? UiEvents::TopHit(middleOf(button)) : nullptr;
      if (!hit || hit->GetInParents<Button>() != &button || isOneOf(kNever, button)) continue;
      all.insert(all.end(), isOneOf(kOften, button) ? 5 : 1, &button);
    }
    Vec2 place = Vec2(Screen::Size()) * 0.5f;
    lastPressed = "the middle";
    if (!all.empty()) {
      Button& chosen = *all[static_cast<std::size_t>(random.Range(0, static_cast<int>(all.size())))];
      place = middleOf(chosen);
      lastPressed = chosen.Owner().name;
    }
    for (const auto phase : {TouchPhase::Began, TouchPhase::Ended}) {
      Input::Inject({0, place, phase});
      MenuRun::Frames(1);
    }
  }

  std::string lastPressed;
};

TEST(Year, NoEventKeepsTheMenuBusyForEver) {
  Player player;
  DateTime now = DateTime::FromDate(2026, 3, 1, 9);
  ProgressData::Get().lastUnlockedLevel = ProgressData::Get().realLastUnlockedLevel = 20;
  for (int visit = 0; visit < 60; ++visit) {
    TestTimeProvider::SetDateTime(now);
    for (int level = player.random.Range(0, 4); level > 0; --level) player.PlayLevel();
    ProgressData::Get().lastUnlockedLevel += 2;  // the test's own level is in no list
    player.VisitMenu(now);
    now = now + TimeSpan{player.random.Range(1, 60) * TimeSpan::kHour};
    if (visit % 15 == 14) now = now.AddDays(40);  // away
    if (visit % 20 == 19) now = now.AddDays(-6);  // the clock was ahead
  }
}

}  // namespace
}  // namespace Game
