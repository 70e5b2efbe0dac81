/*
 * Runs the frenzy's side of the main menu: it starts or ends the frenzy, teaches it once and keeps
 * the event button up to date. Awake clears a frenzy whose level was left, then Update activates
 * one as soon as the tokens reach the cost. The button shows the currency's display value instead
 * of the saved token count, so it can lag behind while tokens are still arriving.
 */
#include "Game-Meta/WinFrenzy/WinFrenzyMenu.h"

#include <algorithm>

#include "Game-Meta/Economy/Currency.h"
#include "Game-Meta/Events/EventButton.h"
#include "Game-Meta/WinFrenzy/WinFrenzyData.h"
#include "app/ProgressData.h"
#include "app/menu/MainMenuScheduleSystem.h"
#include "core/tutorial/Lesson.h"
#include "core/ui/UIState.h"
#include "engine/Log.h"
#include "engine/Templates.h"
#include "engine/Time.h"
#include "services/AnalyticsUtils.h"

namespace Game {

VES_COMPONENTS(EventButtonCompWinFrenzy, InfoPopupCompWinFrenzy, WinFrenzyEmblemComp)
SYSTEM_PHASES(WinFrenzyMainMenuSystem, Awake, Update, AskForLesson)
SYSTEM_PHASES(EventButtonSystemWinFrenzy, Update)

namespace {

constexpr const char* kEmblems[] = {"combo-clock", "time-jar", "power-ball", "wheel"};  // in the order of the kinds

bool isOpen() {
  return WinFrenzyData::EventState() == EventVisibility::ShowUnlocked;
}

int arrivedTokens() {
  return GetCurrency(CurrencyType::WinFrenzyToken).DisplayValue();
}

// The round ends of the bar hide the first and the last tenth.
float fillOfBar() {
  const float part =
      static_cast<float>(arrivedTokens()) / static_cast<float>(WinFrenzyData::Get().GetActiveTokenCost());
  // With 3 of 10 tokens the fill is 0.1 + 0.8 * 0.3 = 0.34. The limit keeps a surplus from going
  // past 0.9.
  return Lerp(0.1f, 0.9f, std::min(part, 1.0f));
}

}  // namespace

void EventButtonCompWinFrenzy::Bind(EventButtonCompWinFrenzy& button, GameObjectEntity&) {
  // Starting from the current count keeps the first Update from playing the animation for tokens
  // that were already there.
  button.lastDisplayToken = arrivedTokens();
  button.tokenFillImage->fillAmount = fillOfBar();
}

void InfoPopupCompWinFrenzy::Bind(InfoPopupCompWinFrenzy& popup, GameObjectEntity&) {
  std::string& text = popup.beatLevelText->text;
  // The text is its own pattern, so it is known only at run time, and it is gone once the number
  // is in.
  text = fmt::format(fmt::runtime(text), WinFrenzyData::Get().GetActiveTokenCost());
}

void WinFrenzyEmblemComp::Bind(WinFrenzyEmblemComp& emblem, GameObjectEntity&) {
  emblem.image->sprite = kEmblems[static_cast<std::size_t>(WinFrenzySettings::Get().winFrenzyType)];
}

// A level that was left without a win has ended the frenzy.
void WinFrenzyMainMenuSystem::Awake() {
  WinFrenzyData& data = WinFrenzyData::Get();
  // A closed event is reset too, so no tokens or running frenzy outlast it.
  if (isOpen() && !data.loseEvent) return;
  data.ResetSession();
  WinFrenzyData::Save();
}

void WinFrenzyMainMenuSystem::Update() {
  WinFrenzyData& data = WinFrenzyData::Get();
  if (!isOpen() || data.IsActive() || data.token < data.GetActiveTokenCost()) return;
  const WinFrenzySettings& settings = WinFrenzySettings::Get();
  data.state = WinFrenzyData::WinFrenzyState::Active;
  // No level has been won yet to fill the bank, so the first one begins with the full amount, 60
  // seconds by default.
  if (settings.winFrenzyType == WinFrenzyType::TimeBank) TimeBankData::Get().storedSeconds = settings.maxStoredTime;
  WinFrenzyData::Save();
  SDK::AnalyticsUtils::WinFrenzyActivated(LastUnlockedLevel(), NameOf(settings.winFrenzyType));
}

void WinFrenzyMainMenuSystem::AskForLesson() {
  if (isOpen() && !WinFrenzyData::Get().tutorialShown)
    Get<MainMenuScheduleSystem>().Request("WinFrenzyTutorialTaskId", showLesson());
}

Routine WinFrenzyMainMenuSystem::showLesson() {
  Log::Info("[WinFrenzy] First Season for the player started, tutorial started");
  Lesson lesson(world());
  const Entity button = Q().Include<EventButtonCompWinFrenzy>().Singleton();
  // The lesson waits for the popup itself, which EventButtonSystemWinFrenzy opens when the button
  // is clicked.
  co_await lesson.Point(GetGameObject(button), [this] { return !Q().Include<InfoPopupCompWinFrenzy>().IsEmpty(); });
  // Only from here on do won levels count, as CountWinFrenzyWin asks for this flag.
  WinFrenzyData::Get().tutorialShown = true;
  WinFrenzyData::Save();
  Log::Info("[WinFrenzy] Tutorial shown");
}

void EventButtonSystemWinFrenzy::Update() {
  Q().For([](Entity entity, EventButtonCompWinFrenzy& button, const EventButtonComp& look) {
    const WinFrenzySettings& settings = WinFrenzySettings::Get();
    const EventVisibility state = WinFrenzyData::EventState();
    look.Show(entity, state, settings.unlockReachedLevel);
    if (state != EventVisibility::ShowUnlocked) return;
    const int tokens = arrivedTokens();
    look.timerText->text = fmt::format("{0}/{1}", tokens, WinFrenzyData::Get().GetActiveTokenCost());
    if (entity.HasComponent<UI::ClickedComp>())
      Instantiate(entity.world(), GetTemplate(fmt::format("{}InfoPopup", NameOf(settings.winFrenzyType))));

    // It rises softly, and falls at once.
    const float wanted = fillOfBar(), shown = std::min(button.tokenFillImage->fillAmount, wanted);
    // At 60 frames a second each frame closes a thirtieth of the gap: from 0.1 towards 0.5 the
    // first step ends near 0.113. The limit of 1 stops a frame longer than half a second from
    // overshooting.
    button.tokenFillImage->fillAmount = Lerp(shown, wanted, std::min(2 * Time::Delta(), 1.0f));
    // Stores the new count and compares the old one in one step, so a change plays the animation
    // once, whether the count rises or falls.
    if (std::exchange(button.lastDisplayToken, tokens) != tokens)
      button.animator->Play("Base Layer.EventGettingCurrency", 0, 0);
  });
}

}  // namespace Game
